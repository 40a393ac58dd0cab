import { join } from 'node:path';
import BetterSqlite from 'better-sqlite3';
import { loadStoredConversation } from '@/api/conversations';
import { saveRead } from '@/api/offlineCache';
import { readCacheFile } from '@/api/readCacheFile';
import { loadSession, saveSession } from '@/api/sessionStorage';
import { keepSqliteIn } from '@/platform/sqlite.node';
import { takeNews } from '@/screens/network/interactionDetail/messages';
import { aMessage } from '../../tests/support/messages';
import type { MakeMeasure } from '../run';

const MESSAGES = 5_000;
const PATH = '/network/interactions/talk';
const FILE = join(__dirname, '../../.local/bench/cache.db');

const message = (_: unknown, number: number) =>
  aMessage(`5d0c7a52-3f1e-4b0a-9c55-${String(number).padStart(12, '0')}`, {
    content: `Bonjour, il me faut encore ${number} sacs de riz pour samedi, merci.`,
  });

const measure: MakeMeasure = async () => {
  keepSqliteIn('sorimo_cache.db', FILE);
  if (!(await loadSession())) await saveSession('token', '+22890112233');
  await readCacheFile();
  await saveRead(PATH, { id: 'talk', participantIds: ['awa', 'kofi'] });
  await saveRead(`${PATH}/messages`, { messages: Array.from({ length: MESSAGES }, message) });
  const bare = new BetterSqlite(FILE);
  const read = bare.prepare<string[], { body: string }>('SELECT body FROM read_cache WHERE k LIKE ?');
  return {
    name: `Opening a conversation of ${MESSAGES} messages`,
    app: async () => {
      const { messages } = await loadStoredConversation('talk');
      return takeNews(null, messages!);
    },
    bare: () => read.all(`%|${PATH}%`).map(({ body }) => JSON.parse(body)),
  };
};

export default measure;
