import { AppState, type AppStateStatus } from 'react-native';

/** For a test in which somebody looks into another app, or comes back: call it before anything listens. */
export function withOtherApps(): (state: 'active' | 'background') => void {
  const listeners = new Set<(state: AppStateStatus) => void>();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_event, listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) } as unknown as ReturnType<
      typeof AppState.addEventListener
    >;
  });
  return (state) => {
    AppState.currentState = state;
    for (const listener of [...listeners]) listener(state);
  };
}
