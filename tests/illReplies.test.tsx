/*
 * Crosses four kinds of bad reply with thirteen screens and expects each screen to say that
 * something is missing. The local database and the read cache are emptied before the screen opens,
 * so nothing stored can stand in for the reply. The scripted server gives the bad reply to all
 * paths but the one for the referral code.
 */
import { screen } from '@testing-library/react-native';
import { clearReadCache } from '@/api/offlineCache';
import { saveSession } from '@/api/sessionStorage';
import type { RootParams, RouteName } from '@/navigation/params';
import { routes } from '@/navigation/routes';
import { loaderOf } from '@/navigation/routes/route';
import { emptyDatabase } from './support/database';
import { openScreen } from './support/screen';
import { type ScriptedReply, withScriptedServer } from './support/scriptedServer';

// What a screen says while the service is unwell, when this phone has never heard from it.

const server = withScriptedServer();

/**
 * The first is a success without any of its fields, and the last ends in the middle of its JSON,
 * so it cannot be parsed.
 */
const ILL: [string, ScriptedReply][] = [
  ['{}', { body: {} }],
  ['a 404', { status: 404, body: {} }],
  ['a 500', { status: 500, body: {} }],
  ['half a reply', { body: '{"items": [{"id"' }],
];

const business = { businessId: 'shop', userId: 'awa' };
const NO_LINE = /^Pas de connexion/;
/**
 * The mapped type ties the params to their route. Where a pattern has two texts, either will do
 * for any of the replies.
 */
const SCREENS: { [Name in RouteName]?: [RootParams[Name], RegExp] } = {
  Royaume: [{ userId: 'awa' }, NO_LINE],
  RoyaumeMesCommerces: [{ userId: 'awa' }, NO_LINE],
  RoyaumeBusinessProfile: [{ memberId: 'shop' }, /^Pas de connexion|^Commerce introuvable/],
  AchatsReseau: [{ userId: 'awa' }, NO_LINE],
  MesCommissions: [{ userId: 'awa' }, NO_LINE],
  MesProgrammes: [{ userId: 'awa' }, NO_LINE],
  CommissionProgramManage: [business, NO_LINE],
  ProfilPublic: [{ ...business, identityId: 'kofi' }, /^Ce profil est introuvable/],
  ContactProfile: [{ ...business, interactionId: 'talk' }, /introuvable/],
  MyComplaints: [{ identityId: 'awa' }, /^Vous n'avez encore fait aucun signalement/],
  ShareToConversation: [{ content: 'Reçu' }, /^Aucune conversation/],
  OpportunityDetail: [{ userId: 'awa', opportunityId: 'offer' }, /^Connexion impossible|^Erreur serveur/],
  ReviewsManagement: [{ businessId: 'shop' }, /^Réessayer/],
};

describe.each(ILL)('after %s', (kind, reply) => {
  test.each(Object.entries(SCREENS))('%s shows no figure and nobody', async (name, [params, text]) => {
    await emptyDatabase();
    await clearReadCache();
    await saveSession('token', '+22890112233');
    // Without a code there is no kingdom to look at.
    server.answer = ({ path }) =>
      path === '/me/referral-code' ? { body: { hasCode: true, code: 'AWA' } } : reply;
    const route = name as RouteName;
    openScreen(route, loaderOf(routes[route])(), {
      params: params as never,
      // Nobody who has seen the screen before.
      session: { ...business, userId: `awa ${kind}` },
    });
    await screen.findAllByText(text);
    // Finds '0 F' standing alone or after a space, as in 'Total 0 F', but not '500 F'. A zero
    // would pass off a failed reply as a real amount.
    expect(screen.queryByText(/(^|\s)0\sF/)).toBeNull();
  });
});
