import { routes } from './routes';
import { loaderOf } from './routes/route';

// A misspelt component is only noticed when somebody opens the screen.
test.each(Object.entries(routes))('%s has its screen', (_, route) => {
  expect(loaderOf(route)()).toBeInstanceOf(Function);
});
