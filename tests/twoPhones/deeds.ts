import type { Random } from '../../local-service/seededRandom';
import type { Actor, Area } from './area';
import { AREAS } from './areas';

/** What the app does by itself, and whoever leaves it. */
const OWN: Area['deeds'] = {
  push: [5, ({ app }) => app.runSyncCycle(app.httpTransport)],
  pull: [4, ({ app, userId, businessId }) => app.pullForUser(businessId, userId)],
  'pull everything': [1, ({ app, userId, businessId }) => app.forceFullResync(businessId, userId)],
  'sign out': [1, ({ app }) => app.clearStoredSession()],
};

const DEEDS = Object.assign({}, ...AREAS.map((area) => area.deeds), OWN) as NonNullable<Area['deeds']>;

const EVERY_DEED = Object.entries(DEEDS).flatMap(([name, [weight]]) => Array<string>(weight).fill(name));

/** Something that the person's screens let them do. */
export async function chooseDeed({ app, businessId, userId }: Actor, random: Random): Promise<string> {
  const access = await app.getAccess(businessId, userId);
  const mayDo = (name: string) => {
    const right = DEEDS[name]![2];
    return !right || app.hasGrantedPermission(access, right);
  };
  return random.pick(EVERY_DEED.filter(mayDo))!;
}

export const doDeed = (name: string, actor: Actor, random: Random): Promise<unknown> =>
  DEEDS[name]![1](actor, random);
