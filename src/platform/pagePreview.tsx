import { StyleSheet } from 'react-native';
import { WebView } from 'react-native-webview';
import { AS_DESIGNED } from './print';

/** Shows a page made on the phone, closed in on itself: no script, no file, no address but its own. */
export const PagePreview = ({ html }: { title: string; html: string }) => (
  <WebView
    source={{ html }}
    // What the list refuses is handed to other apps, without a tap: the next line decides instead.
    originWhitelist={['*']}
    onShouldStartLoadWithRequest={({ url }) => url.startsWith('about:')}
    javaScriptEnabled={false}
    domStorageEnabled={false}
    allowFileAccess={false}
    allowFileAccessFromFileURLs={false}
    allowUniversalAccessFromFileURLs={false}
    sharedCookiesEnabled={false}
    textZoom={AS_DESIGNED}
    style={StyleSheet.absoluteFill}
  />
);
