/*
 * Runs the resource screen against a local service with a demo shop, from a supplier's cart or a
 * line's suppliers to the params handed back to the quote form. The shop, its position and the
 * session are set up once and shared by the tests. Each test opens the screen with its own params,
 * presses buttons by their French labels and reads what arrives at the form.
 */
import { fireEvent, screen, within } from '@testing-library/react-native';
import { loginPseudo } from '@/api/auth';
import { saveSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import { findAccount } from '../../../../local-service/accounts/accounts';
import { DEMO_OWNER } from '../../../../local-service/demo/people';
import { addDemoShop } from '../../../../local-service/demo/shop';
import { DEMO_PLACE, neighbourId } from '../../../../local-service/network/neighbourhood';
import { changeRecord } from '../../../../local-service/records';
import { openScreen, press } from '../../../../tests/support/screen';
import { withService } from '../../../../tests/support/service';
import { QuoteResourceLinkScreen } from './QuoteResourceLinkScreen';

const service = withService();
const SUPPLIER = 'Grossiste Akossombo';
const SUGAR = 'Sucre en poudre 50 kg';
let shop: { businessId: string; userId: string };

// The order counts: the shop is looked up through its owner, who exists once the demo data is in,
// and the login needs that same account.
beforeAll(async () => {
  await addDemoShop(service.db);
  const userId = findAccount(service.db, 'pseudo', DEMO_OWNER.pseudo)!.user_id;
  const owned = service.db
    .prepare(`SELECT id FROM records WHERE type = 'BUSINESS' AND body ->> 'owner_user_id' = ?`)
    .get(userId) as { id: string };
  shop = { businessId: owned.id, userId };
  const db = await getDatabase();
  // Gives the shop a position; the last test expects a found supplier to be shown with its
  // distance in kilometres.
  await db.run('UPDATE businesses SET latitude = ?, longitude = ? WHERE id = ?', [
    DEMO_PLACE.latitude,
    DEMO_PLACE.longitude,
    shop.businessId,
  ]);
  const { token } = await loginPseudo(DEMO_OWNER.pseudo, DEMO_OWNER.password);
  await saveSession(token!, '', DEMO_OWNER.pseudo);
}, 120_000);

/**
 * The price is a parameter so that a test can pass one that is plainly out of date. The quantity
 * of 2 should come back unchanged.
 */
const cart = (unitPrice: number) => ({
  supplierBusinessId: neighbourId(SUPPLIER),
  supplierBusinessName: SUPPLIER,
  items: [
    {
      supplierArticleId: neighbourId(SUPPLIER, SUGAR),
      supplierArticleLabel: SUGAR,
      unitPrice,
      packagingUnitLabel: 'Sac',
      quantity: 2,
    },
  ],
});

/**
 * Waits for the text that stands for the form, its name followed by its params as JSON, and parses
 * what comes after the name. A null price survives this, so a test can tell it from a number.
 */
const returned = async () => {
  const shown = await screen.findByText(/^QuoteForm \{/);
  return JSON.parse(String(shown.props.children).slice('QuoteForm '.length));
};

test('a cart comes back at the live price, with the commission that was chosen', async () => {
  // The cart says 1, so the 27 000 expected below can't have come from it.
  openScreen('QuoteResourceLink', QuoteResourceLinkScreen, {
    params: { ...shop, chosenSupplierCart: cart(1) },
    session: shop,
  });
  await press('Utiliser (5.0%)');
  expect(await screen.findByText('Commission 5.0% appliquée')).toBeTruthy();
  expect(await screen.findByText(/^27\s000\sF$/)).toBeTruthy();
  await press('Ajouter ces ressources au devis');
  expect((await returned()).draftResourceLines).toMatchObject([
    {
      resourceName: SUGAR,
      quantity: 2,
      unitPrice: 27_000,
      suppliers: [
        { supplierBusinessName: SUPPLIER, commissionLinkToken: expect.stringMatching(/^[\da-f]{32}$/) },
      ],
    },
  ]);
});

test('euros are shown as euros, and are no price of the quote', async () => {
  // Changes the supplier's currency in the service itself. The data is shared between the tests,
  // which is why the franc is put back at the end.
  const currencyOf = (default_currency: string) =>
    changeRecord(service.db, 'BUSINESS', neighbourId(SUPPLIER), { default_currency });
  currencyOf('EUR');
  openScreen('QuoteResourceLink', QuoteResourceLinkScreen, {
    params: { ...shop, chosenSupplierCart: cart(1) },
    session: shop,
  });
  await press('Ne pas utiliser', 'link');
  expect(await screen.findByText(/^€27\s000$/)).toBeTruthy();
  await press('Ajouter ces ressources au devis');
  // The amount on the screen isn't carried over as francs. With a null price, addResources gives
  // the line an empty typed price, and the form asks for one.
  expect((await returned()).draftResourceLines).toMatchObject([{ quantity: 2, unitPrice: null }]);
  currencyOf('XOF');
});

test('a line keeps its suppliers, takes one more, and the search finds others', async () => {
  const known = {
    ...cart(1).items[0]!,
    supplierBusinessId: 'b',
    supplierBusinessName: 'Marché',
    supplierArticleId: 'x',
  };
  // Both params at once: the line to manage, with one supplier already, and a cart that offers a
  // second.
  openScreen('QuoteResourceLink', QuoteResourceLinkScreen, {
    params: {
      ...shop,
      manageSuppliersFor: { lineKey: 'line', resourceName: SUGAR, quantity: 2, suppliers: [known] },
      chosenSupplierCart: cart(1),
    },
    session: shop,
  });
  await press('Ne pas utiliser', 'link');
  await press('Ajouter ce fournisseur');
  // Looked at from the front or not, the quote keeps the first one.
  const primary = () => within(screen.getByRole('button', { name: /^Marché, / })).queryByText('Principal');
  // Opens the second supplier; primary is a function, so the label is looked up again after this
  // press.
  await press(new RegExp(`^${SUPPLIER}, `));
  expect(primary()).toBeTruthy();
  fireEvent.changeText(await screen.findByPlaceholderText(/^Nom du fournisseur/), 'lait');
  const found = within(await screen.findByRole('button', { name: /^Lait concentré/ }));
  expect(found.getByText(/^(Ouvert|Fermé)$/)).toBeTruthy();
  // The rating is optional: 'à 1.2 km' fits, and so does 'à 1.2 km · ★ 4.5 (12)'.
  expect(found.getByText(/^à \d+\.\d km( · ★ \d\.\d \(\d+\))?$/)).toBeTruthy();
  await press('Enregistrer');
  // The key must come back as it was sent, since the form finds the line by it. The known supplier
  // stays in front of the new one, and that order matters: the form takes its price from the
  // first.
  const { updatedSuppliersForLineKey, updatedSuppliers } = await returned();
  expect(updatedSuppliersForLineKey).toBe('line');
  expect(updatedSuppliers.map((one: typeof known) => one.supplierBusinessName)).toEqual(['Marché', SUPPLIER]);
});
