/*
 * Runs the phone's picker with both native libraries replaced, to see which format a picture is
 * saved in. The fake save gives the format's name in place of the picture, so the returned address
 * shows the choice and the common start at once.
 */
import { launchImageLibraryAsync } from 'expo-image-picker';
import { pickPicture } from './pictures';

const mockPicture = { width: 800, height: 600, release: () => {} };
/**
 * Each step returns the same object, which is enough for the chain of `crop` and `resize`.
 */
const mockWork = {
  crop: () => mockWork,
  resize: () => mockWork,
  release: () => {},
  renderAsync: async () => ({
    ...mockPicture,
    saveAsync: async ({ format }: { format: string }) => ({ base64: `<${format}>` }),
  }),
};
// Jest lifts this above the imports; `mockWork` is read only when `manipulate` is called, by which
// time it is set.
jest.mock('expo-image-manipulator', () => ({
  ImageManipulator: { manipulate: () => mockWork },
  SaveFormat: { JPEG: 'jpeg', WEBP: 'webp' },
}));
jest.mock('expo-image-picker', () => ({
  requestMediaLibraryPermissionsAsync: async () => ({ granted: true }),
  launchImageLibraryAsync: jest.fn(),
}));

test.each([
  ['image/png', 'webp'],
  ['image/webp', 'webp'],
  ['image/jpeg', 'jpeg'],
  ['image/heic', 'jpeg'],
  [undefined, 'jpeg'],
])('what was picked as %s is kept as %s, behind the same words', async (mimeType, format) => {
  const asset = { uri: 'file:///picked', width: 800, height: 600, mimeType };
  jest.mocked(launchImageLibraryAsync).mockResolvedValue({ canceled: false, assets: [asset] });
  const picked = await pickPicture({ aspect: [1, 1], maxWidth: 100 });
  expect(picked.outcome === 'picked' && (await picked.read())).toBe(`data:image/jpeg;base64,<${format}>`);
});
