import { render } from '@testing-library/react-native';
import { Linking } from 'react-native';
import { createOnShouldStartLoadWithRequest } from 'react-native-webview/lib/WebViewShared';

const mockShown = jest.fn((_props: object) => null);
jest.mock('react-native-webview', () => ({ WebView: mockShown }));

test('a received page opens nothing, neither in its frame nor in other apps', () => {
  const { PagePreview } = jest.requireActual('./pagePreview.tsx');
  render(<PagePreview title="" html="<p>Bonjour</p>" />);
  const { originWhitelist, onShouldStartLoadWithRequest } = mockShown.mock.lastCall![0] as never;
  const openOther = jest.spyOn(Linking, 'canOpenURL').mockResolvedValue(false);
  const load = jest.fn();
  // What the library does with each address.
  const decide = createOnShouldStartLoadWithRequest(load, originWhitelist, onShouldStartLoadWithRequest);
  const follow = (url: string) => decide({ nativeEvent: { url, lockIdentifier: 1 } } as never);
  for (const url of ['about:blank', 'https://example.com', 'tel:+22890112233', 'intent://pay']) follow(url);
  expect(load.mock.calls.map(([isLoaded]) => isLoaded)).toEqual([true, false, false, false]);
  expect(openOther).not.toHaveBeenCalled();
});
