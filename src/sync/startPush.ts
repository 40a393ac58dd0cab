import { httpTransport } from './httpTransport';
import { startPass } from './pushPass';

/** For what can leave now though nobody has written anything, as after a sign-in. What is written leaves by itself. */
export function startPush(): void {
  startPass(httpTransport);
}
