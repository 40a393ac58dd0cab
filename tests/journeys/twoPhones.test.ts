import { randomUUID } from 'node:crypto';
import type { EntityType } from '@/db/syncQueue';
import { addDemoShop } from '../../local-service/demo/shop';
import { changeRecord, listRecords, saveRecord } from '../../local-service/records';
import { openDemoOwner } from './support/employees';
import { button, read, type } from './support/screen';
import { openRoute, openService, type Phone, photograph, pullNow, syncNow, waitUntil } from './support/world';

// Two phones of one shop: `behind` has no line while `ahead` works, and knows nothing of it.

const press = ({ page }: Phone, name: string | RegExp) => page.getByRole('button', { name }).first().click();

let ahead: Phone;
let behind: Phone;
let person: { businessId: string; userId: string };

const rowsOf = async <Type extends EntityType>(entityType: Type) =>
  listRecords((await openService()).db, entityType, person.businessId);

async function openDemoShop(): Promise<Phone> {
  const phone = await openDemoOwner();
  await syncNow(phone);
  return phone;
}

beforeAll(async () => {
  const { db } = await openService();
  await addDemoShop(db);
  const businessId = db
    .prepare(`SELECT id FROM records WHERE type = 'BUSINESS' AND body ->> 'business_name' = 'Boutique Awa'`)
    .pluck()
    .get() as string;
  person = { businessId, userId: String(listRecords(db, 'BUSINESS', businessId)[0]!.owner_user_id) };
  ahead = await openDemoShop();
  behind = await openDemoShop();
}, 240_000);

/** Each time anew: a screen reads its records when it comes into view. */
async function open(phone: Phone, route: string, params: object): Promise<void> {
  await openRoute(phone, 'MainTabs');
  await openRoute(phone, route, { ...person, ...params });
}

async function meetAgain(): Promise<void> {
  await syncNow(ahead);
  await behind.setOnline(true);
  await syncNow(behind);
  await pullNow(ahead);
  await pullNow(behind);
}

async function readOnBoth(route: string, params: object, texts: (string | RegExp)[]): Promise<void> {
  for (const phone of [ahead, behind]) {
    await open(phone, route, params);
    for (const text of texts) await read(phone, text);
  }
}

test('nobody takes back what the other has changed', async () => {
  const { db } = await openService();
  // The one that stands first in the list.
  const [offer] = (await rowsOf('OPPORTUNITY'))
    .filter(
      ({ status, date_end }) => status === 'ACTIVE' && !(date_end && date_end < new Date().toISOString()),
    )
    .sort((one, other) => other.created_at.localeCompare(one.created_at));
  const article = (await rowsOf('ARTICLE'))[0]!;
  const quote = (await rowsOf('QUOTE')).find((row) => row.lifecycle_status === 'OPEN')!;
  await behind.setOnline(false);

  const edit = async (phone: Phone, route: string, params: object, field: string | RegExp, text: string) => {
    await open(phone, route, params);
    if (route === 'Article') await press(phone, /^Modifier les informations/);
    await type(phone, field, text);
    await press(phone, 'Enregistrer');
    await phone.page.getByRole('button', { name: 'Enregistrer' }).waitFor({ state: 'hidden' });
  };
  await edit(ahead, 'Article', { articleId: article.id }, 'Prix de vente', '17250');
  await edit(ahead, 'BusinessProfile', { initialMode: 'EDIT' }, 'Ville', 'Kpalimé');
  changeRecord(db, 'OPPORTUNITY', offer!.id, { status: 'CANCELLED' });
  changeRecord(db, 'QUOTE', quote.id, { lifecycle_status: 'LOCKED' });

  await edit(behind, 'Article', { articleId: article.id }, 'Nom', 'Riz de Kpalimé');
  await edit(behind, 'BusinessProfile', { initialMode: 'EDIT' }, 'Adresse', 'Rue du Marché');
  await open(behind, 'OpportunityHistory', {});
  await press(behind, 'Modifier');
  await type(behind, 'Titre', 'Grand marché');
  await press(behind, 'Enregistrer');
  await open(behind, 'QuoteForm', { quoteId: quote.id });
  await press(behind, /: un de plus$/);
  await press(behind, 'Enregistrer les modifications');
  await read(behind, 'Partager (PDF)');
  await photograph(behind, 'quote-behind');
  await meetAgain();

  await readOnBoth('Article', { articleId: article.id }, ['Riz de Kpalimé', /17\s250\sF/]);
  await readOnBoth('BusinessProfile', {}, [/Rue du Marché/, /Kpalimé/]);
  await readOnBoth('QuoteDetail', { quoteId: quote.id }, [
    new RegExp(`^${quote.total_amount.toLocaleString('fr-FR').replace(/\s/g, '\\s')}\\sF$`),
  ]);
  await photograph(behind, 'quote-sold');
  expect((await rowsOf('OPPORTUNITY')).find(({ id }) => id === offer!.id)).toMatchObject({
    status: 'CANCELLED',
    title: 'Grand marché',
  });
});

test('a debt that both collect becomes change due, and change that both return is told', async () => {
  const debt = (await rowsOf('CUSTOMER_DEBT')).find((row) => row.debt_status === 'OPEN')!;
  await behind.setOnline(false);
  for (const phone of [ahead, behind]) {
    await open(phone, 'DebtDetail', { debtId: debt.id });
    await press(phone, 'Encaisser');
    await press(phone, "Confirmer l'encaissement");
    await read(phone, 'Dette entièrement remboursée');
  }
  await meetAgain();
  const due = (await rowsOf('CHANGE_DUE')).find((row) => row.sale_id === debt.sale_id)!;
  expect(due.amount_due).toBe(debt.original_amount);
  await open(ahead, 'ClientDetail', { customerId: debt.customer_id });
  await read(ahead, 'Monnaie à rendre');
  await photograph(ahead, 'collected-twice');

  await behind.setOnline(false);
  for (const phone of [ahead, behind]) {
    await open(phone, 'ChangeDueDetail', { changeDueId: due.id });
    await press(phone, 'Rendre la monnaie');
    await press(phone, 'Confirmer la restitution');
    await read(phone, 'Engagement clôturé');
  }
  await meetAgain();
  await readOnBoth('ChangeDueDetail', { changeDueId: due.id }, [/rendus en trop$/]);
  await photograph(ahead, 'change-returned-twice');
  await readOnBoth('SaleDetail', { saleId: debt.sale_id }, [/rendus en trop$/]);
  await photograph(behind, 'sale-returned-twice');
});

test('who counts the shelf just after a colleague has sold from it finds what was counted', async () => {
  const article = (await rowsOf('ARTICLE')).find(({ name }) => name === 'Pain sucré')!;
  await open(behind, 'StockCard', { articleId: article.id });
  await press(behind, 'Ajuster le stock');
  await open(ahead, 'Vente', { prefillArticle: article });
  await press(ahead, /^Valider/);
  await type(ahead, 'Montant reçu', '250');
  await press(ahead, 'Encaisser');
  await read(ahead, 'Paiement complet');
  await syncNow(ahead);

  await type(behind, 'Quantité réellement disponible', '40');
  await press(behind, 'Enregistrer le stock');
  await behind.page.getByRole('button', { name: 'Enregistrer le stock' }).waitFor({ state: 'hidden' });
  await meetAgain();
  await readOnBoth('StockCard', { articleId: article.id }, [/^40 /]);
  await photograph(behind, 'counted-after-sale');
});

test('who takes a sale back reads what a colleague has just collected for it', async () => {
  const debt = (await rowsOf('CUSTOMER_DEBT')).find((row) => row.debt_status === 'OPEN')!;
  await open(behind, 'SaleDetail', { saleId: debt.sale_id });
  await read(behind, 'Dette client en cours');
  const paid = (await rowsOf('SALE')).find(({ id }) => id === debt.sale_id)!.paid_amount;
  await open(ahead, 'DebtDetail', { debtId: debt.id });
  await press(ahead, 'Encaisser');
  await press(ahead, "Confirmer l'encaissement");
  await read(ahead, /^Reçu d'encaissement/);
  await syncNow(ahead);

  const service = await openService();
  service.fail({ path: '/sync/pull', delayMs: 1000 });
  await press(behind, 'Annuler cette vente');
  await press(behind, "Confirmer l'annulation");
  const back = (paid + debt.original_amount).toLocaleString('fr-FR').replace(/\s/g, '\\s');
  await read(behind, new RegExp(`^• ${back}\\sF déjà encaissé`));
  service.recover();
  await photograph(behind, 'cancelled-after-collecting');
  await press(behind, "Confirmer l'annulation");
  await read(behind, 'Vente annulée');
  await meetAgain();
  expect((await rowsOf('CHANGE_DUE')).filter((due) => due.sale_id === debt.sale_id)).toEqual([]);
});

test('what a colleague changes shows where it lies open, and moves nothing', async () => {
  await openRoute(behind, 'MainTabs');
  const article = (await rowsOf('ARTICLE')).find(({ name }) => name === 'Pain sucré')!;
  await read(behind, 'Pain sucré');
  await open(ahead, 'Article', { articleId: article.id });
  await press(ahead, /^Modifier les informations/);
  await type(ahead, 'Prix de vente', '275');
  await press(ahead, 'Enregistrer');
  await syncNow(ahead);
  await pullNow(behind);
  await read(behind, /^275\sF$/);
  await press(behind, /^Pain sucré/);
  await read(behind, /^275\sF$/);

  await open(behind, 'SalesHistory', {});
  const list = behind.page.getByRole('button', { name: /F$/ });
  await list.nth(12).scrollIntoViewIfNeeded();
  await behind.page.mouse.move(195, 500);
  await behind.page.mouse.wheel(0, 900);
  await behind.page.waitForTimeout(500);
  const rowAt = () =>
    behind.page.evaluate(() =>
      document.elementFromPoint(195, 500)?.closest('button')?.getAttribute('aria-label'),
    );
  const before = await rowAt();
  expect(before).toBeTruthy();
  for (let sale = 0; sale < 3; sale++) {
    await openRoute(ahead, 'MainTabs');
    await openRoute(ahead, 'Vente', { ...person, prefillArticle: article });
    await press(ahead, /^Valider/);
    await type(ahead, 'Montant reçu', '250');
    await press(ahead, 'Encaisser');
    await read(ahead, 'Paiement complet');
  }
  await syncNow(ahead);
  await pullNow(behind);
  await behind.page.waitForTimeout(1000);
  expect(await rowAt()).toBe(before);
  await photograph(behind, 'history-in-place');
});

test('what a colleague has done while somebody confirms is in view, on a small phone', async () => {
  const { db } = await openService();
  const debt = (await rowsOf('CUSTOMER_DEBT')).find(({ debt_status }) => debt_status === 'OPEN')!;
  // Many small repayments stand between the sum and the end of the page.
  for (let repayment = 1; repayment <= 8; repayment++) {
    const at = new Date(Date.parse(debt.created_at) + repayment).toISOString();
    const row = {
      id: randomUUID(),
      business_id: person.businessId,
      sale_id: debt.sale_id,
      amount: 1,
      payment_method: 'CASH',
      payment_date: at,
      created_by_user_id: person.userId,
      created_at: at,
    };
    saveRecord(db, 'SALE_PAYMENT', { ownerId: person.businessId, row });
  }
  const phone = await openDemoOwner({ viewport: { width: 360, height: 600 } });
  await syncNow(phone);
  await openRoute(phone, 'DebtDetail', { ...person, debtId: debt.id });
  await press(phone, 'Encaisser');
  await button(phone, "Confirmer l'encaissement").waitFor();
  const remaining_amount = debt.remaining_amount - 100;
  changeRecord(db, 'CUSTOMER_DEBT', debt.id, { remaining_amount, debt_status: 'PARTIALLY_PAID' });
  await press(phone, "Confirmer l'encaissement");
  await button(phone, 'Encaisser').waitFor();
  const sum = phone.page.getByText('Reste dû', { exact: true }).last();
  await waitUntil(async () => {
    const box = await sum.boundingBox();
    return box !== null && box.y > 60 && box.y < 350;
  });
  await photograph(phone, 'debt-changed-meanwhile');

  await openRoute(phone, 'SaleDetail', { ...person, saleId: debt.sale_id });
  await press(phone, 'Annuler cette vente');
  await button(phone, "Confirmer l'annulation").waitFor();
  changeRecord(db, 'SALE', debt.sale_id, { sale_status: 'CANCELLED' });
  await press(phone, "Confirmer l'annulation");
  await read(phone, 'Cette vente est déjà annulée.');
  await photograph(phone, 'sale-cancelled-meanwhile');
});
