/*
 * Opens the complaints screen for three identities against a scripted server and checks what comes
 * out of their merged replies. One identity is under watch and another one's complaints fail, so a
 * single run covers the notice, the order across lists and the failure.
 */
import { screen } from '@testing-library/react-native';
import type { Complaint } from '@/api/complaints';
import { saveSession } from '@/api/sessionStorage';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { ComplaintsListScreen } from './ComplaintsListScreen';

const server = withScriptedServer();

/**
 * The day must have one digit, as the zero before it is fixed.
 */
const about = (businessName: string, day: number): Partial<Complaint> => ({
  id: businessName,
  reasonCategory: 'AUTRE',
  status: 'OUVERTE',
  businessName,
  createdAt: `2026-03-0${day}T10:00:00.000Z`,
});

test('the complaints of all the identities, latest first; one that cannot be read hides no other', async () => {
  await emptyDatabase();
  await saveSession('token', '+22890112233');
  const complaints: Record<string, Partial<Complaint>[]> = {
    awa: [about('Tissus Kofi', 4), about('Maquis Afi', 1)],
    shop: [about('Dépôt Nord', 3)],
  };
  server.answer = ({ path }) => {
    if (path.endsWith('/trust-status'))
      return { body: { trustLevel: path.includes('shop') ? 'WATCHED' : 'NONE' } };
    // No list is kept for "depot", so its complaints are answered with a 500 while its trust
    // status still arrives.
    const list = complaints[path.split('identityId=')[1]!];
    return list ? { body: { complaints: list } } : { status: 500, body: {} };
  };
  openScreen('MyComplaints', ComplaintsListScreen, {
    params: { identityId: 'awa', otherIdentityIds: ['shop', 'depot'] },
  });
  await screen.findByText(/^Votre compte fait l'objet d'une surveillance/);
  // A dash followed by a digit picks out the line of a card that holds the business name and the
  // date; the name is what stands before the dash.
  const names = screen.getAllByText(/ — \d/).map(({ props }) => String(props.children).split(' — ')[0]);
  // Days 4, 3 and 1: the shop's complaint comes between the two of "awa", which merely joining the
  // lists would not give.
  expect(names).toEqual(['Tissus Kofi', 'Dépôt Nord', 'Maquis Afi']);
});
