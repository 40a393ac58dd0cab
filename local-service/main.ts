import { parseArgs } from 'node:util';
import { startService } from './service';

async function main(): Promise<void> {
  const { values } = parseArgs({
    options: { port: { type: 'string', default: '8082' }, data: { type: 'string' } },
  });
  const service = await startService({
    port: Number(values.port),
    dataFile: values.data,
    code: process.env.SORIMO_CODE,
    sendCode: (phoneNumber, code) => console.log(`[service] ${phoneNumber}: code ${code}`),
  });
  console.log(`[service] ${service.address}`);
  for (const signal of ['SIGINT', 'SIGTERM']) {
    process.once(signal, () => service.close().then(() => process.exit()));
  }
}

main().catch((error) => {
  console.error(`[service] ${error.message}`);
  process.exit(1);
});
