/*
 * Starts the local service from command-line options and environment settings, prints its address
 * and can fill it with demo data. The options go into startService first; the demo steps come
 * after it because they write through the database of the running service. An error on the way
 * ends in the catch at the bottom, which prints its message and exits with code 1.
 */
import { parseArgs } from 'node:util';
import { DEMO_OWNER, DEMO_SELLER } from './demo/people';
import { FAMILIES } from './families';
import type { Administrator } from './family';
import { addManyMembers } from './kingdom/demo';
import { startService } from './service';

/** None without all of name, password and code: there are no built-in ones. */
function readAdministrator(settings: NodeJS.ProcessEnv): Administrator | undefined {
  const { ADMIN_USERNAME: username, ADMIN_PASSWORD: password, ADMIN_PIN: pin } = settings;
  if (!username || !password || !pin) return undefined;
  return { username, password, pin, phoneNumber: settings.ADMIN_PHONE };
}

async function main(): Promise<void> {
  const { values } = parseArgs({
    options: {
      port: { type: 'string', default: '8082' },
      data: { type: 'string' },
      demo: { type: 'boolean' },
      members: { type: 'string' },
    },
  });
  const service = await startService({
    port: Number(values.port),
    dataFile: values.data,
    code: process.env.SORIMO_CODE,
    administrator: readAdministrator(process.env),
    sendCode: (phoneNumber, code) => console.log(`[service] ${phoneNumber}: code ${code}`),
  });
  console.log(`[service] ${service.address}`);
  if (values.demo) {
    const { addDemoShop } = await import('./demo/shop');
    await addDemoShop(service.db);
    // Counts only together with --demo: --members alone adds nobody.
    if (values.members) addManyMembers(service.db, Number(values.members));
    // Families without a playDemo are passed over at each turn.
    setInterval(() => {
      for (const { playDemo } of FAMILIES) playDemo?.(service.db);
    }, 2_000);
    for (const { firstName, pseudo, phoneNumber, password } of [DEMO_OWNER, DEMO_SELLER]) {
      console.log(`[service] ${firstName}: ${pseudo} or ${phoneNumber}, password ${password}`);
    }
  }
  for (const signal of ['SIGINT', 'SIGTERM']) {
    // With once, the handler is gone after the first signal, so a second one of the same kind
    // doesn't call close() again.
    process.once(signal, () => service.close().then(() => process.exit()));
  }
}

main().catch((error) => {
  console.error(`[service] ${error.message}`);
  process.exit(1);
});
