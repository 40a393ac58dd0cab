import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { signupPseudo } from '@/api/auth';
import { saveSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import { getUserById } from '@/services/accounts/users';
import { getArticleById } from '@/services/catalogue/articles';
import { getExpenses, updateExpenseCategory } from '@/services/catalogue/expenses';
import { addNeighbourhood, DEMO_PLACE, neighbourId } from '../../../local-service/network/neighbourhood';
import { changeRecord } from '../../../local-service/records';
import { emptyDatabase } from '../../../tests/support/database';
import { openScreen, press, waitUntilGone } from '../../../tests/support/screen';
import { withService } from '../../../tests/support/service';
import { openTradingShop, type TradingShop } from '../../../tests/support/shop';
import { ArticleBatchScreen } from './articleBatch/ArticleBatchScreen';
import { ExpenseHistoryScreen } from './expenseHistory/ExpenseHistoryScreen';
import { ReapproEntryScreen } from './reapproEntry/ReapproEntryScreen';

const service = withService();
let shop: TradingShop;
const session = () => ({ businessId: shop.businessId, userId: shop.userId });
const ofArticle = () => ({ params: { ...session(), articleId: shop.articles[0]!.id }, session: session() });

beforeEach(async () => {
  const db = await emptyDatabase();
  addNeighbourhood(service.db);
  shop = await openTradingShop();
  await db.run('UPDATE businesses SET latitude = ?, longitude = ?', [
    DEMO_PLACE.latitude,
    DEMO_PLACE.longitude,
  ]);
  const { token, pseudo } = await signupPseudo('Awa Mensah', 'Secret1!');
  await saveSession(token!, '', pseudo);
});

test('an expense is filed on the spot; the same press takes the category off', async () => {
  const [one, other] = await getExpenses(shop.businessId);
  await updateExpenseCategory(other!.id, null, shop.userId);
  openScreen('ExpenseHistory', ExpenseHistoryScreen, { session: session() });
  expect(await screen.findAllByText('Riz parfumé 1 kg')).toHaveLength(2);
  const filed = async () => (await getExpenses(shop.businessId)).map(({ categoryName }) => categoryName);

  await press('Choisir une catégorie');
  await press('Transport');
  await waitFor(async () => expect(await filed()).toContain('Transport'));
  await press('Transport');
  await press('+ Ajouter');
  fireEvent.changeText(await screen.findByPlaceholderText('Nouvelle catégorie'), 'Port');
  await press('Confirmer');
  await waitFor(async () => expect(await filed()).toContain('Port'));
  expect(await filed()).toContain(one!.categoryName);
});

test.each([
  ['XOF', '100', /^1\s106\sF$/, 1106],
  // Below a hundred, a whole cedi is more than what there is to earn.
  ['GHS', '78333', /^1,41\sGH₵$/, 1.41],
])(
  'the fair price follows from what was paid, and is kept once applied: %s',
  async (currency, units, shown, kept) => {
    await (await getDatabase()).run('UPDATE articles SET selling_price = 1');
    const { params, session } = ofArticle();
    openScreen('ArticleBatch', ArticleBatchScreen, { params, session: { ...session, currency } });
    const quantity = await screen.findByLabelText(/^Combien de/);
    fireEvent.changeText(quantity, units);
    await press('Découvrir mon vrai coût');
    // 94,000 for all, and 15 % of the price to keep.
    expect(await screen.findByText(shown)).toBeTruthy();
    await press('Fixer ce nouveau prix');
    await waitFor(async () => expect((await getArticleById(shop.articles[0]!.id))!.selling_price).toBe(kept));
  },
);

test.each([
  ['every purchase, all by the kilo', 0, 'Kg', '54'],
  ['some of the purchases', 1, 'Kg', ''],
  ['every purchase, with sacks among them', 0, 'Sac', ''],
])('whoever sees %s', async (_, hidden, unit, quantity) => {
  const db = await getDatabase();
  await db.run(`UPDATE reappro_orders SET unit_label = ? WHERE unit_label = 'Sac'`, [unit]);
  await db.run('DELETE FROM expenses WHERE id IN (SELECT id FROM expenses LIMIT ?)', [hidden]);
  openScreen('ArticleBatch', ArticleBatchScreen, ofArticle());
  expect((await screen.findByLabelText(/^Combien de/)).props.value).toBe(quantity);
});

test('suppliers side by side: one that is sold out is left for another found by a search', async () => {
  changeRecord(
    service.db,
    'STOCK_MOVEMENT',
    neighbourId('Grossiste Akossombo', 'Riz parfumé 25 kg, counted'),
    {
      quantity: 0,
    },
  );
  openScreen('ReapproEntry', ReapproEntryScreen, ofArticle());
  expect(await screen.findByText(/^Ce fournisseur est en rupture/)).toBeTruthy();
  await press('Retirer', 'link');
  await waitUntilGone(() => screen.queryByText(/^Ce fournisseur est en rupture/));

  fireEvent.changeText(screen.getByPlaceholderText(/^Nom du fournisseur/), 'lait');
  await press(/^Lait concentré/);
  const shopOpened = await screen.findByText(/^Boutique \{/);
  expect(JSON.parse(String(shopOpened.props.children).slice('Boutique '.length))).toMatchObject({
    slug: 'grossiste-akossombo',
    linkArticleFor: { articleId: shop.articles[0]!.id },
  });
  expect((await getUserById(shop.userId))!.active_reseau_identity_id).toBeNull();
});
