import type { ReseauIdentity } from '@/services/accounts/reseauIdentity';
import { getOtherIdentity, getSpeakingIdentity } from './speakingIdentity';

const identity = (id: string, isOwned: boolean): ReseauIdentity => ({
  id,
  isOwned,
  name: id,
  isPersonal: id === 'awa',
  logoUri: null,
  canNavigate: true,
});
const awa = identity('awa', true);
const shop = identity('shop', true);
const depot = identity('depot', true);
const employer = identity('employer', false);

test('whoever opens one of the two sides from a list speaks as that one', () => {
  const speakers = {
    userId: 'awa',
    businessId: 'shop',
    activeIdentity: shop,
    availableIdentities: [awa, shop],
  };
  const speaksAs = (chosenId: string) => getSpeakingIdentity(['awa', 'shop'], { ...speakers, chosenId });
  expect(['awa', 'shop', 'kofi'].map(speaksAs)).toEqual(['awa', 'shop', 'shop']);
});

test.each([
  ['a shop that is not the active one', ['shop', 'kofi'], awa, 'shop', 'shop', 'kofi'],
  ['the person, while a shop is active', ['kofi', 'awa'], shop, 'shop', 'awa', 'kofi'],
  ['an employee with the employer', ['employer', 'awa'], employer, 'employer', 'awa', 'employer'],
  ['an employee in the name of the employer', ['kofi', 'employer'], awa, 'shop', 'employer', 'kofi'],
  ['two own shops, the second one active', ['shop', 'depot'], depot, 'shop', 'depot', 'shop'],
  ['two own shops, neither active', ['shop', 'depot'], awa, 'depot', 'depot', 'shop'],
  ['two own shops, neither open', ['shop', 'depot'], awa, 'employer', 'shop', 'depot'],
  ['the person with an own shop', ['awa', 'shop'], shop, 'shop', 'shop', 'awa'],
  ['nobody of the user', ['kofi', 'ama'], shop, 'shop', 'shop', 'kofi'],
])('%s', (_case, participants, activeIdentity, businessId, speaks, other) => {
  const speakers = {
    userId: 'awa',
    businessId,
    activeIdentity,
    availableIdentities: [awa, shop, depot, employer],
  };
  expect(getSpeakingIdentity(participants, speakers)).toBe(speaks);
  expect(getOtherIdentity(participants, speaks, speakers)).toBe(other);
});
