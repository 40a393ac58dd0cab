import { act, renderHook, waitFor } from '@testing-library/react-native';
import { AccessibilityInfo, useColorScheme } from 'react-native';
import { deleteItem, readItem, writeItem } from '@/platform/storage';
import { AubeThemeProvider, useAube } from './theme';

const KEY = 'sorimo.apparence.v1';
const phoneScheme = jest.mocked(useColorScheme);
const theme = () => renderHook(useAube, { wrapper: AubeThemeProvider });

beforeEach(async () => {
  await deleteItem(KEY);
  phoneScheme.mockReturnValue('light');
});

test.each([
  ['{"mode":"nuit","followSystem":false}', 'light', 'nuit'],
  ['{"mode":"nuit","followSystem":true}', 'light', 'clair'],
  ['{"mode":"clair","followSystem":true}', 'dark', 'nuit'],
  ['{"mode":"eco","followSystem":true}', 'dark', 'eco'],
  ['{"mode":"toString","followSystem":true}', 'dark', 'clair'],
  ['{"mode":"nu', 'dark', 'clair'],
  ['null', 'dark', 'clair'],
] as const)('%s on a %s phone shows %s', async (stored, scheme, shown) => {
  await writeItem(KEY, stored);
  phoneScheme.mockReturnValue(scheme);
  const { result } = theme();
  await act(async () => {});
  expect(result.current.mode).toBe(shown);
  expect(result.current.palette.mode).toBe(shown);
});

test('who asked the phone for less motion gets it in every theme', async () => {
  jest.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockResolvedValue(true);
  const { result } = theme();
  await waitFor(() => expect(result.current.palette).toMatchObject({ mode: 'clair', animations: false }));
});

test('two changes in one go are both kept, on screen and for the next start', async () => {
  const { result } = theme();
  await act(async () => {
    result.current.setMode('nuit');
    result.current.setFollowSystem(true);
  });
  expect(result.current).toMatchObject({ mode: 'clair', followSystem: true });
  expect(JSON.parse((await readItem(KEY))!)).toEqual({ mode: 'nuit', followSystem: true });

  phoneScheme.mockReturnValue('dark');
  const nextStart = theme().result;
  await waitFor(() => expect(nextStart.current.mode).toBe('nuit'));
});
