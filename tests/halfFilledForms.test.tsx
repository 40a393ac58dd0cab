/*
 * Takes seven forms through up to three visits: one left untouched, one filled in and abandoned
 * after a first refusal, and one filled in and sent. The forms are plain data in a table, and a
 * single test walks through them, so a new form needs only a new entry. The visits of one case
 * share the shop, the session and the server's answer that the setup makes anew for each case.
 * Between visits the screen is unmounted, so what was typed before must not help the next one.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { ComponentType } from 'react';
import { saveSession } from '@/api/sessionStorage';
import type { RootParams, RouteName } from '@/navigation/params';
import { ComplaintScreen } from '@/screens/network/complaint/ComplaintScreen';
import { OpportunityHistoryScreen } from '@/screens/offers/opportunityHistory/OpportunityHistoryScreen';
import { ReferenceEventScreen } from '@/screens/offers/referenceEvent/ReferenceEventScreen';
import { ReferencePromotionScreen } from '@/screens/offers/referencePromotion/ReferencePromotionScreen';
import { BusinessProfileScreen } from '@/screens/profile/business/BusinessProfileScreen';
import { LeaveReviewScreen } from '@/screens/shop/leaveReview/LeaveReviewScreen';
import { createOpportunity } from '@/services/offers/offers';
import { createShop, emptyDatabase, type Shop } from './support/database';
import { openScreen, press } from './support/screen';
import { withScriptedServer } from './support/scriptedServer';

// Whoever leaves a form with something in it is asked first; an empty one, or one that was sent, is left at once.

const server = withScriptedServer();
let shop: Shop;
beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
  // The correction case needs a published offer, for its form opens from an entry of the history.
  await createOpportunity({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    type: 'OTHER',
    title: 'Foire',
    locationType: 'MY_BUSINESS',
    priceType: 'FREE',
    actionType: 'CONTACTER',
  });
  // No token yet: the complaint case saves one just before it sends.
  await saveSession(null, '+22890112233');
  server.answer = () => ({ body: { success: true } });
});

/**
 * Without `begin` the form is open as soon as the screen is, and without `send` the case ends
 * after the second visit.
 */
interface Form {
  route: RouteName;
  Screen: ComponentType;
  /**
   * Laid over the shop's own ids, so a key given here wins: the complaint's `businessId` is 'kofi'
   * and not the shop that was created.
   */
  params?: object;
  /** What leads from the screen into the form. */
  begin?: string;
  /** The field that is filled in, by its label or by what stands in it. */
  field: string | RegExp;
  /** What leads out of the form, and what is seen there. */
  leave: string;
  outside: string | RegExp;
  send?: () => Promise<void>;
}

const review = { businessName: 'Chez Kofi', boutiqueSlug: 'kofi', saleId: 'sale', employeeName: null };
const order = {
  businessId: 'kofi',
  sourceType: 'ORDER',
  sourceEntityId: 'order',
  plaintiffIdentityId: 'awa',
};
/**
 * Waits for the thanks, so that the review has gone out before the test tries to leave; until then
 * the form still holds something unsent.
 */
const sendReview = async () => {
  await press('4');
  await press('Confirmer');
  await screen.findByText('Merci pour votre avis !');
};

const forms: [string, Form][] = [
  [
    'a review, by its last button',
    {
      route: 'LeaveReview',
      Screen: LeaveReviewScreen,
      params: { ...review, lines: [] },
      field: /^Votre commentaire/,
      leave: 'Terminer',
      outside: /^MainTabs/,
      send: sendReview,
    },
  ],
  [
    'a review, by a step back',
    {
      route: 'LeaveReview',
      Screen: LeaveReviewScreen,
      params: { ...review, lines: [] },
      field: /^Votre commentaire/,
      leave: 'Retour',
      outside: /^MainTabs/,
      send: sendReview,
    },
  ],
  [
    'a complaint',
    {
      route: 'Complaint',
      Screen: ComplaintScreen,
      params: order,
      field: /^Décrivez brièvement/,
      leave: 'Retour',
      outside: /^MainTabs/,
      send: async () => {
        await saveSession('token', '+22890112233');
        // Pressed strictly one after another, since a later name may appear only once the one
        // before it was pressed.
        for (const name of ['Choisissez un motif', 'Autre problème', 'Envoyer le signalement', 'OK']) {
          await press(name);
        }
      },
    },
  ],
  [
    'an offer',
    {
      route: 'ReferenceEvent',
      Screen: ReferenceEventScreen,
      field: "Nom de l'événement",
      leave: 'Retour',
      outside: /^MainTabs/,
    },
  ],
  [
    'an offer of several articles',
    {
      route: 'ReferencePromotion',
      Screen: ReferencePromotionScreen,
      field: 'Nom de la vente',
      leave: 'Retour',
      outside: /^MainTabs/,
    },
  ],
  [
    'the correction of a published offer',
    {
      route: 'OpportunityHistory',
      Screen: OpportunityHistoryScreen,
      begin: 'Modifier',
      field: 'Titre',
      leave: 'Retour',
      outside: 'Mes référencements',
      send: () => press('Enregistrer'),
    },
  ],
  [
    "the shop's profile",
    {
      route: 'BusinessProfile',
      Screen: BusinessProfileScreen,
      params: { initialMode: 'EDIT' },
      field: 'Ville',
      leave: 'Retour',
      outside: 'Modifier le profil',
      send: () => press('Enregistrer'),
    },
  ],
];

/**
 * Fits 'Abandonner cet avis ?' and 'Abandonner la saisie ?'. The anchors keep out the button that
 * says just 'Abandonner'.
 */
const ASKED = /^Abandonner (cet avis|la saisie) \?$/;

test.each(forms)('%s', async (_, { route, Screen, params, begin, field, leave, outside, send }) => {
  const open = async () => {
    // `from` names MainTabs, which is also the text that the cases leaving their screen altogether
    // look for.
    openScreen(route, Screen, {
      params: { ...shop, ...params } as RootParams[typeof route],
      session: shop,
      from: 'MainTabs',
    });
    if (begin) await press(begin);
  };
  // The query gives null when no label fits, and only then is the placeholder tried. That second
  // search throws if it finds nothing either, which makes `waitFor` try again until the field is
  // there.
  const findField = () => waitFor(() => screen.queryByLabelText(field) ?? screen.getByPlaceholderText(field));
  const fillIn = async () => fireEvent.changeText(await findField(), 'Lomé');

  await open();
  // The field must be there before the way out is pressed; otherwise the test might leave a screen
  // whose form had not opened yet.
  await findField();
  await press(leave);
  await screen.findByText(outside);
  expect(screen.queryByText(ASKED)).toBeNull();
  screen.unmount();

  await open();
  await fillIn();
  await press(leave);
  await screen.findByText(ASKED);
  await press('Continuer');
  // Looked up afresh, because the form may have been drawn again since the question. Staying must
  // keep what was typed.
  expect((await findField()).props.value).toBe('Lomé');
  await press(leave);
  await press('Abandonner');
  await screen.findByText(outside);
  if (!send) return;
  screen.unmount();

  await open();
  await fillIn();
  await send();
  // Some forms close themselves once sent and others stay open. The way out is pressed only if the
  // outside is not in sight yet, and in both cases no question may come.
  if (!screen.queryByText(outside)) await press(leave);
  await screen.findByText(outside);
  expect(screen.queryByText(ASKED)).toBeNull();
});
