import { render, screen, waitFor } from '@testing-library/react-native';
import { App } from '@/App';
import { navigationRef } from '@/navigation/navigationRef';

jest.mock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);
// Its timer would keep the test process alive.
jest.mock('@/sync/periodic');

// The whole app changes by itself all the time, not only when a test acts.
beforeAll(() => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
});

/** Starts the whole app, as a tap on its icon does. */
export function startApp(): void {
  render(<App />);
}

/** The screens of the stack from the bottom up, each with its parameters. */
export const getStack = () =>
  navigationRef.isReady()
    ? navigationRef.getRootState()?.routes.map(({ name, params }) => (params ? [name, params] : [name]))
    : [];

export const findMainTabs = () => waitFor(() => expect(getStack()?.[0]).toEqual(['MainTabs']));
export const findSignUp = () => screen.findByText('Creez votre compte');
