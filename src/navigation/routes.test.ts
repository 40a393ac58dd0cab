import { routes } from './routes';

const built = Object.entries(routes).flatMap(([name, route]) =>
  typeof route === 'function' ? [{ name, route }] : [],
);

// A misspelt component is only noticed when somebody opens the screen.
test.each(built)('$name has its screen', ({ route }) => {
  expect(route()).toBeInstanceOf(Function);
});
