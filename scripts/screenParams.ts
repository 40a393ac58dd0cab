import { findAccount } from '../local-service/accounts/accounts';
import type { ServiceDatabase } from '../local-service/database';
import { DEMO_OWNER } from '../local-service/demo/people';
import { listConversations } from '../local-service/network/messages';
import { neighbourId } from '../local-service/network/neighbourhood';
import { listEmployments } from '../local-service/profile/team';
import { findRecord, listRecords } from '../local-service/records';
import { describeShop } from '../local-service/shop/publicShop';
import { listBudgets } from '../local-service/shop/startupBudgets';
import { walletPage } from '../local-service/wallet/statements';
import type { EntityType } from '../src/db/syncQueue';
import type { RouteName } from '../src/navigation/params';
import type {
  CartLine,
  ChangeReturnReceiptParams,
  DebtReceiptParams,
  PaymentParams,
  ReceiptParams,
} from '../src/navigation/params/sales';
import type { OfferDraft } from '../src/services/offers/offers';
import { quotePaper } from '../tests/support/quotePaper';

const SUPPLIER = 'Grossiste Akossombo';

/** What a screen needs to be opened with in the demo shop; most need to know only who acts where. */
export function screenParams(db: ServiceDatabase, route: string): object {
  const userId = findAccount(db, 'pseudo', DEMO_OWNER.pseudo)!.user_id;
  const membership = db
    .prepare<[string], { owner_id: string }>(
      `SELECT owner_id FROM records WHERE type = 'BUSINESS_USER' AND body ->> 'user_id' = ?`,
    )
    .get(userId);
  const person = { userId, businessId: membership!.owner_id };
  const rows = (type: EntityType) => listRecords(db, type, person.businessId);

  const items = rows('ARTICLE')
    .slice(0, 3)
    .map((article) => ({ article, quantity: 2 }) as unknown as CartLine);
  const totalAmount = items.reduce((sum, line) => sum + line.article.selling_price * line.quantity, 0);
  const payment: PaymentParams = { ...person, items, totalAmount };
  const ofArticle = { ...person, articleId: items[0]!.article.id };

  const first = <Type extends EntityType>(type: Type) => listRecords(db, type, person.businessId)[0]!;
  const saleOnCredit = first('CUSTOMER_DEBT');
  const ofCustomer = { ...person, customerId: saleOnCredit.customer_id };

  const owed = {
    ...person,
    customerName: 'Koffi Adjovi',
    customerPhone: '+22890112233',
    saleNumber: 'V-2026-A1B2-000012',
    saleReceiptNumber: 'R-2026-A1B2-000012',
    saleDate: '2026-12-01T10:00:00.000Z',
    articlesSummary: 'Riz parfumé 5 kg, Huile végétale 1 L',
    receiptNumber: 'R-2026-A1B2-000031',
    generatedAt: '2026-12-20T16:30:00.000Z',
  };

  const seller = listEmployments(db, 'business_id', person.businessId)[0]!;

  /** The owner's own one that holds every kind of message. */
  const conversation = () =>
    listConversations(db, userId, { origin: '', identityId: userId }).find(
      ({ otherName }) => otherName === 'Chez Maman Riz',
    )!;

  const reservation = () =>
    db
      .prepare<[string], { id: string }>(
        'SELECT id FROM orders WHERE business_id = ? AND contract IS NOT NULL',
      )
      .get(person.businessId)!;

  /** What the demo has for the owner on the network. */
  const idOf = (table: 'capacities' | 'found_opportunities' | 'processes') =>
    db.prepare<[], string>(`SELECT id FROM ${table} ORDER BY rowid LIMIT 1`).pluck().get();

  /** What the checkouts are told of a neighbour, with two of each thing that it sells in the cart. */
  const shopOf = (name: string) => {
    const business = findRecord(db, 'BUSINESS', neighbourId(name))!.row;
    const { articles } = describeShop(db, business, '');
    const cart = articles.map((article) => ({ article, quantity: 2 }));
    return { businessId: business.id, businessName: name, certificationStatus: 'CERTIFIED', cart };
  };

  const budgetPurchase = () => {
    const budget = listBudgets(db, person.businessId).find(({ items: wanted }) => wanted.length > 0)!;
    const resource = budget.items[0]!;
    return {
      ...person,
      ...resource.suppliers[0]!,
      escrowId: budget.escrowId,
      availableAmount: budget.availableAmount,
      quoteItemId: resource.id,
      resourceName: resource.name,
    };
  };

  const special: Partial<Record<RouteName, () => object>> = {
    Article: () => ofArticle,
    StockCard: () => ofArticle,
    ReapproEntry: () => ofArticle,
    ArticleBatch: () => ofArticle,
    QuoteDetail: () => ({ ...person, quoteId: rows('QUOTE').at(-1)!.id }),
    QuoteForm: () => ({ ...person, quoteId: rows('QUOTE').at(-1)!.id }),
    QuotePdfViewer: () => ({ quotePdfData: quotePaper(4) }),
    ExpenseDetail: () => ({ ...person, expenseId: first('EXPENSE').id }),
    Payment: () => payment,
    CustomerId: () => ({
      ...payment,
      reason: 'DEBT',
      encaissements: [{ method: 'CASH', amount: Math.round(totalAmount / 2) }],
    }),
    Receipt: () => receipt(),
    ClientDetail: () => ofCustomer,
    ClientNotes: () => ({ ...ofCustomer, customerName: 'Koffi Adjovi' }),
    DebtDetail: () => ({ ...person, debtId: saleOnCredit.id }),
    ChangeDueDetail: () => ({ ...person, changeDueId: first('CHANGE_DUE').id }),
    DebtReceipt: (): DebtReceiptParams => ({
      ...owed,
      amountPaid: 15_000,
      originalAmount: 30_000,
      totalRepaid: 30_000,
      remainingDue: 0,
      debtStatus: 'PAID',
      changeExcess: 5000,
    }),
    ChangeReturnReceipt: (): ChangeReturnReceiptParams => ({
      ...owed,
      amountReturned: 1000,
      remainingDue: 250,
      walletRecipientName: 'Koffi Adjovi',
      walletCommission: 50,
      walletNetAmount: 950,
    }),
    SaleDetail: () => ({ ...person, saleId: saleOnCredit.sale_id }),
    InteractionDetail: () => ({ ...person, interactionId: conversation().interactionId }),
    ContactProfile: () => ({ ...person, interactionId: conversation().interactionId }),
    OrderStatus: () => ({ orderId: reservation().id }),
    Livraison: () => ({ orderId: reservation().id }),
    ShareLocation: () => ({ interactionId: conversation().interactionId, myIdentityId: userId }),
    Complaint: () => ({
      businessId: person.businessId,
      sourceType: 'RESERVATION',
      sourceEntityId: reservation().id,
      plaintiffIdentityId: userId,
    }),
    MyComplaints: () => ({ identityId: userId }),
    CapaciteDetail: () => ({ ...person, capacityId: idOf('capacities') }),
    OpportuniteDetail: () => ({ ...person, opportunityId: idOf('found_opportunities') }),
    ProcessusDetail: () => ({ ...person, processId: idOf('processes') }),
    ProfilPublic: () => ({ ...person, identityId: userId }),
    ShareToConversation: () => ({ content: 'Reçu R-2026-A1B2-000012 — Vente V-2026-A1B2-000012' }),
    EmployeeProfile: () => ({ ...person, employeeUserId: seller.user_id }),
    EditEmployeeRole: () => ({ ...person, roleId: seller.role_id, roleName: 'Vendeur' }),
    LeaveReview: () => ({
      businessName: SUPPLIER,
      boutiqueSlug: 'grossiste-akossombo',
      saleId: '',
      employeeName: 'Yawa',
      lines: [{ articleId: '1', articleName: 'Riz parfumé 25 kg' }],
    }),
    OpportunityDetail: () => ({ userId, opportunityId: neighbourId(SUPPLIER, 'Riz et huile à petit prix') }),
    OpportunityPreview: () => ({ draft: draft() }),
    RoyaumeBusinessProfile: () => ({ memberId: neighbourId('Plomberie Express') }),
    Boutique: () => ({ slug: 'grossiste-akossombo' }),
    Commander: () => {
      const { cart, ...shop } = shopOf(SUPPLIER);
      return { ...shop, cartLines: cart.slice(0, 2) };
    },
    DemanderCheckout: () => {
      const { cart, ...shop } = shopOf('Plomberie Express');
      return { ...shop, serviceLines: cart.filter(({ article }) => article.reservation_price) };
    },
    ExternalContentBrowser: () => ({ url: 'https://carte.invalid/paiement', payment: true }),
    StartupBudgetAchat: () => budgetPurchase(),
    OperationPm: () => ({ entry: walletPage(db, userId, { filter: 'all', before: '' }).entries[2] }),
    CodeSecret: () => ({ mode: 'create' }),
    Otp: () => ({ phoneNumber: DEMO_OWNER.phoneNumber }),
    PasswordLogin: () => ({ phoneNumber: DEMO_OWNER.phoneNumber }),
  };

  function draft(): OfferDraft {
    return {
      businessId: person.businessId,
      createdByUserId: userId,
      type: 'PROMOTION',
      title: 'Promotion de la semaine',
      dateStart: '2026-12-20T10:00:00.000Z',
      dateEnd: '2026-12-27T22:59:59.999Z',
      locationType: 'MY_BUSINESS',
      priceType: 'PAID',
      actionType: 'COMMANDER',
      items: items.map(({ article }) => ({
        articleId: article.id,
        articleName: article.name,
        priceAmount: article.selling_price * 0.9,
        originalPrice: article.selling_price,
      })),
    };
  }

  function receipt(): ReceiptParams {
    const sale = rows('SALE').at(-1)!;
    return {
      ...person,
      saleId: sale.id,
      businessName: String(rows('BUSINESS')[0]?.business_name),
      saleNumber: String(sale.sale_number),
      receiptNumber: String(rows('RECEIPT').at(-1)!.receipt_number),
      saleDate: String(sale.created_at),
      lines: items.map(({ article, quantity }) => ({
        article_type: article.article_type,
        article_id: article.id,
        article_name: article.name,
        quantity,
        unit_price: article.selling_price,
        line_total: article.selling_price * quantity,
      })),
      totalAmount,
      payments: [{ method: 'CASH', amount: totalAmount }],
      debtAmount: 0,
      changeDueAmount: 0,
      customerName: 'Koffi Adjovi',
      customerPhone: null,
      isFirstSale: false,
      soldByName: DEMO_OWNER.firstName,
    };
  }

  return special[route as RouteName]?.() ?? person;
}
