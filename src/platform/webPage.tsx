import { WebView } from 'react-native-webview';
import type { WebPageProps } from './webPageTypes';

/** A page of the web inside the app, which reaches neither the phone's files nor the app. */
export const WebPage = ({ url, mayOpen, payment = false, onLoaded, onFailed }: WebPageProps) => (
  <WebView
    source={{ uri: url }}
    // Compares only beginnings, and hands what it refuses to other apps: the next two decide instead.
    originWhitelist={['*']}
    onShouldStartLoadWithRequest={(request) => mayOpen(request.url)}
    setSupportMultipleWindows={false}
    allowFileAccess={false}
    allowFileAccessFromFileURLs={false}
    allowUniversalAccessFromFileURLs={false}
    sharedCookiesEnabled={false}
    thirdPartyCookiesEnabled={payment}
    domStorageEnabled
    // Not `onLoadEnd`, which comes after a failure too.
    onLoad={({ nativeEvent }) => onLoaded(nativeEvent.url)}
    onError={onFailed}
    onHttpError={onFailed}
    style={{ flex: 1 }}
  />
);
