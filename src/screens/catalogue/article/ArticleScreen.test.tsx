import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { pickPicture } from '@/platform/pictures';
import type { Session } from '@/services/accounts/session';
import { getArticleCategories } from '@/services/catalogue/articleCategories';
import { getArticleCustomFields } from '@/services/catalogue/articleQuestions';
import { createArticle, getArticleById, getCurrentStock, updateArticle } from '@/services/catalogue/articles';
import { correctStock } from '@/services/catalogue/stock';
import { httpTransport } from '@/sync/httpTransport';
import { sendWhatIsWritten } from '@/sync/written';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { ArticleScreen } from './ArticleScreen';

jest.mock('@/platform/pictures', () => ({ pickPicture: jest.fn() }));
const gallery = jest.mocked(pickPicture);

const server = withScriptedServer();

let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
});

async function openArticle(
  article: Partial<Parameters<typeof createArticle>[0]> = {},
  session: Partial<Session> = {},
): Promise<string> {
  const { id } = await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name: 'Robe',
    sellingPrice: 8000,
    ...article,
  });
  openScreen('Article', ArticleScreen, {
    params: { ...shop, articleId: id },
    session: { ...shop, ...session },
  });
  await screen.findByText('Robe');
  return id;
}

const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const edit = () => press(/^Modifier les informations/);
const picture = (photo: string) => ({ outcome: 'picked' as const, read: async () => photo });

test('a new photo leaves what is typed and chosen in the open form', async () => {
  const id = await openArticle({ availableColors: 'Rouge, Bleu' });
  await edit();
  type('Nom', 'Robe de fête');
  type('Prix de vente', '9 500,5');
  await press('Bleu');
  gallery.mockResolvedValue(picture('data:image/jpeg;base64,AAAA'));
  await press('Ajouter une photo');
  expect(await screen.findByRole('button', { name: 'Retirer la photo' })).toBeTruthy();
  expect(screen.getByLabelText('Nom').props.value).toBe('Robe de fête');

  await press('Enregistrer');
  expect(await screen.findByText('Robe de fête')).toBeTruthy();
  expect(await getArticleById(id)).toMatchObject({
    name: 'Robe de fête',
    selling_price: 9500.5,
    available_colors: 'Rouge',
    photo_uri: 'data:image/jpeg;base64,AAAA',
  });
});

test('a price that another phone has changed meanwhile survives a new name', async () => {
  const id = await openArticle();
  await edit();
  await updateArticle(id, { sellingPrice: 9000 }, shop.userId);
  type('Nom', 'Robe de fête');
  await press('Enregistrer');
  expect(await screen.findByText(/^9\s000\sF$/)).toBeTruthy();
  expect(await getArticleById(id)).toMatchObject({ name: 'Robe de fête', selling_price: 9000 });
});

test('the card shows the new price while the push still waits for the server', async () => {
  sendWhatIsWritten(httpTransport);
  await saveSession('token', '+22890112233');
  server.answer = () => new Promise(() => {});
  await openArticle();
  await edit();
  type('Prix de vente', '9500');
  await press('Enregistrer');
  expect(await screen.findByText(/^9\s500\sF$/)).toBeTruthy();
  await waitFor(() => expect(server.requests).not.toHaveLength(0));
});

test('a colour that is typed but not added is saved; one left behind by a cancelled form is not', async () => {
  const id = await openArticle();
  const typeColour = async (colour: string) => {
    await edit();
    fireEvent.press(screen.getAllByRole('button', { name: '+ Ajouter' })[0]!);
    type('Ajouter une couleur', colour);
  };
  await typeColour('Vert');
  await press('Annuler', 'link');
  await typeColour('Rouge');
  await press('Enregistrer');
  await screen.findByRole('button', { name: /^Modifier les informations/ });
  expect((await getArticleById(id))?.available_colors).toBe('Rouge');
});

test('a colour that was renamed is still chosen after the form was cancelled, and can be taken off', async () => {
  const id = await openArticle({ availableColors: 'Rouge, Bleu' });
  await edit();
  const rename = async (from: string, to: string) => {
    fireEvent(await screen.findByRole('button', { name: from }), 'longPress');
    fireEvent.changeText(await screen.findByDisplayValue(from), to);
    await press('Confirmer');
    await screen.findByRole('button', { name: to });
  };
  await rename('Rouge', 'Bordeaux');
  await press('Annuler', 'link');
  await edit();
  expect(await screen.findByRole('button', { name: 'Bordeaux' })).toBeSelected();

  await rename('Bordeaux', 'Lie de vin');
  await press('Lie de vin');
  await press('Enregistrer');
  await screen.findByRole('button', { name: /^Modifier les informations/ });
  expect((await getArticleById(id))?.available_colors).toBe('Bleu');
});

test('a category and a question that were typed and not confirmed are saved, once', async () => {
  const id = await openArticle();
  await edit();
  const [, , addCategory, , addQuestion] = screen.getAllByRole('button', { name: '+ Ajouter' });
  fireEvent.press(addQuestion!);
  fireEvent.press(addCategory!);
  type('Nouvelle catégorie', 'Fêtes');
  type('Ex : Numéro de chambre', 'Taille du col');
  await db.exec(
    `CREATE TRIGGER full BEFORE INSERT ON article_history BEGIN SELECT RAISE(ABORT, 'Mémoire pleine'); END`,
  );
  await press('Enregistrer');
  await screen.findByText('Mémoire pleine');
  await db.exec('DROP TRIGGER full');
  await press('Enregistrer');
  await screen.findByRole('button', { name: /^Modifier les informations/ });
  const [category, ...others] = await getArticleCategories(shop.businessId);
  expect(others).toEqual([]);
  expect(await getArticleById(id)).toMatchObject({ category_id: category!.id });
  expect(await getArticleCustomFields(id)).toMatchObject([{ label: 'Taille du col' }]);
});

test('what was cancelled is not written by the next save', async () => {
  const id = await openArticle();
  await edit();
  type('Prix de vente', '80');
  await press('Annuler', 'link');
  await edit();
  expect(screen.getByLabelText('Prix de vente')).toHaveProp('value', '8 000');
  type('Nom', 'Robe de fête');
  await press('Enregistrer');
  await screen.findByText('Robe de fête');
  expect((await getArticleById(id))?.selling_price).toBe(8000);
});

test('a failed save keeps the form and says why', async () => {
  await openArticle();
  await edit();
  type('Nom', 'Robe de fête');
  await db.exec(
    `CREATE TRIGGER full BEFORE INSERT ON sync_queue BEGIN SELECT RAISE(ABORT, 'Mémoire pleine'); END`,
  );
  await press('Enregistrer');
  expect(await screen.findByText('Mémoire pleine')).toBeTruthy();
  await db.exec('DROP TRIGGER full');
  expect(screen.getByLabelText('Nom').props.value).toBe('Robe de fête');
  await press('Enregistrer');
  expect(await screen.findByText('Robe de fête')).toBeTruthy();
});

test.each([
  [{ outcome: 'denied' as const }, /^Accès aux photos refusé/],
  [{ outcome: 'blocked' as const }, /^L'accès aux photos a été bloqué/],
  [picture('A'.repeat(1_500_001)), /^Cette photo est trop volumineuse/],
  [{ outcome: 'picked' as const, read: () => Promise.reject(new Error('illisible')) }, /\(illisible\)/],
])('a photo that can not be used is explained: %j', async (picked, message) => {
  const id = await openArticle();
  gallery.mockResolvedValue(picked);
  await press('Ajouter une photo');
  expect(await screen.findByText(message)).toBeTruthy();
  expect((await getArticleById(id))?.photo_uri).toBeNull();
});

test('a product goes into stock only with a threshold, and never with less than nothing', async () => {
  const id = await openArticle();
  await press(/^Intégrer au stock/);
  const confirm = () => screen.getByRole('button', { name: "Confirmer l'intégration" });
  expect(confirm()).toBeDisabled();
  type("Seuil d'alerte", '5');
  type('Quantité de départ', '-2');
  expect(confirm()).toBeDisabled();
  type('Quantité de départ', '2,5');
  await press('Kg');
  await press("Confirmer l'intégration");
  expect(await screen.findByText('2.5 Kg')).toBeTruthy();
  expect(screen.getByText('Stock bas')).toBeTruthy();
  expect(await getCurrentStock(id)).toBe(2.5);
});

test('a form of integration that is confirmed as it opened does not undo what another phone has counted since', async () => {
  const id = await openArticle();
  await press(/^Intégrer au stock/);
  await correctStock(id, 47, shop.userId);
  type("Seuil d'alerte", '5');
  await press("Confirmer l'intégration");
  expect(await screen.findByText('47 Unité')).toBeTruthy();
});

test.each([
  { articleType: 'PRODUCT', permissions: ['STOCK_MOUVEMENTS_FAIRE'], actions: ['Intégrer au stock'] },
  {
    articleType: 'PRODUCT',
    permissions: ['REAPPRO_GERER'],
    actions: ['Prix juste', 'Modifier les informations'],
  },
  { articleType: 'SERVICE', permissions: ['REAPPRO_GERER'], actions: ['Modifier les informations'] },
  { articleType: 'SERVICE', permissions: ['STOCK_MOUVEMENTS_FAIRE'], actions: [] },
] as const)(
  '$permissions may do with a $articleType: $actions',
  async ({ articleType, permissions, actions }) => {
    await openArticle({ articleType }, { isOwner: false, permissions: [...permissions] });
    const offered = ['Gérer le stock', 'Intégrer au stock', 'Prix juste', 'Modifier les informations'].filter(
      (label) => screen.queryByText(label),
    );
    expect(offered).toEqual(actions);
  },
);

test('questions and links are written at once and stay after the form is left', async () => {
  const id = await openArticle({ articleType: 'SERVICE' });
  await edit();
  await press('+ Ajouter un lien');
  type('URL', ' https://exemple.test/robe ');
  await press('Ajouter');
  expect(await screen.findByText('https://exemple.test/robe')).toBeTruthy();
  await press('Position GPS');
  await press('Annuler', 'link');
  expect(await screen.findByText('1 photo(s)/contenu(s)')).toBeTruthy();
  expect((await getArticleById(id))?.requires_gps).toBe(0);
});
