import { fireEvent, screen } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press, waitUntilGone } from '../../../../tests/support/screen';
import { type ScriptedReply, withScriptedServer } from '../../../../tests/support/scriptedServer';
import { MonPedigreScreen } from './MonPedigreScreen';

const server = withScriptedServer();
let userId = 'user 0';
/** Who holds a code, by code; `null` for the user themself. */
let own: string | null;
let taken: string[];
/** What the next creation is answered, instead of the service's own reply. */
let creation: ScriptedReply | undefined;
let check: ScriptedReply | undefined;

beforeEach(async () => {
  await emptyDatabase();
  userId = `user ${Number(userId.split(' ')[1]) + 1}`;
  await saveSession('token', userId);
  [own, taken, creation, check] = [null, [], undefined, undefined];
  server.answer = ({ path, method, body }) => {
    if (path === '/me/referral-code' && method === 'POST') {
      const { code } = body as { code: string };
      if (creation !== undefined) return creation;
      if (taken.includes(code)) return { status: 409, body: { error: 'Code deja utilise' } };
      own = code;
      return { body: {} };
    }
    if (path === '/me/referral-code') return { body: { hasCode: own !== null, code: own } };
    const checked = path.match(/^\/referral-code\/(.+)\/check$/)?.[1];
    if (checked && check !== undefined) return check;
    if (checked) return { body: { available: !taken.includes(decodeURIComponent(checked)) } };
    return { status: 500, body: {} };
  };
});

const open = () => openScreen('MonPedigree', MonPedigreScreen, { params: { userId }, session: { userId } });
const type = async (label: string, text: string) =>
  fireEvent.changeText(await screen.findByLabelText(label), text);
const created = () => server.requests.filter(({ method }) => method === 'POST').map(({ body }) => body);

async function nameSponsor(code: string): Promise<void> {
  await press('Oui');
  await type('Code de votre parrain', code);
  await press('Valider mon parrain');
}

test('a sponsor is named by their code, then an own code is created', async () => {
  taken = ['AB12'];
  open();
  await nameSponsor(' ab12 ');
  await type('Choisissez votre code', 'moi');
  await press('Créer mon code');
  await screen.findByText('Code MOI');
  screen.getByText('Mon arbre');
  expect(created()).toEqual([{ code: 'MOI', sponsorCode: 'AB12' }]);
});

test.each<[string, ScriptedReply | undefined, RegExp]>([
  ['nobody holds it', undefined, /^Code de parrain introuvable/],
  ['the line is dead', null, /^Connexion impossible/],
  ['the service fails', { status: 503, body: {} }, /^Erreur serveur/],
])('a sponsor is looked for again when %s', async (_case, reply, message) => {
  check = reply;
  open();
  await nameSponsor('AB12');
  await screen.findByText(message);
  [check, taken] = [undefined, ['AB12']];
  await press('Valider mon parrain');
  await screen.findByRole('button', { name: 'Créer mon code' });
});

test('an own code whose first reply was lost is not "taken"', async () => {
  open();
  await press('Non');
  await screen.findByText('Le Système SORIMO devient votre parrain.');
  await type('Choisissez votre code', 'AWA25');
  creation = null;
  own = 'AWA25';
  await press('Créer mon code');
  await screen.findByText('Code AWA25');
  expect(created()).toEqual([{ code: 'AWA25' }]);
});

test('of a taken code, the free variants are offered', async () => {
  taken = ['ABCD', 'ABCD5'];
  open();
  await press('Non');
  await type('Choisissez votre code', 'abcd');
  await press('Créer mon code');
  await screen.findByText('Déjà pris.');
  await screen.findByRole('button', { name: 'ABCDX' });
  expect(screen.queryByRole('button', { name: 'ABCD5' })).toBeNull();
  await press('ABCD2');
  expect(screen.queryByText('Déjà pris.')).toBeNull();
  await press('Créer mon code');
  await screen.findByText('Code ABCD2');
});

test('who holds a code is never asked for one because the service fails', async () => {
  server.answer = () => ({ status: 500, body: {} });
  open();
  await screen.findByText('Pas de connexion');
  await waitUntilGone(() => screen.queryByText('Avez-vous un parrain ?'));
});
