import { routes } from './routes';
import { loaderOf } from './routes/route';

const built = Object.entries(routes).flatMap(([name, route]) => {
  const load = loaderOf(route);
  return load ? [{ name, load }] : [];
});

// A misspelt component is only noticed when somebody opens the screen.
test.each(built)('$name has its screen', ({ load }) => {
  expect(load()).toBeInstanceOf(Function);
});
