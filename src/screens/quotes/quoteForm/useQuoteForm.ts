import { useRoute } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { getSupplierArticleOffer } from '@/api/discovery';
import { generateId } from '@/db/ids';
import type { CustomerRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import type { RootParams } from '@/navigation/params';
import type { ResourceSupplier } from '@/navigation/params/quotes';
import { useNavigation } from '@/navigation/useNavigation';
import { getArticlesByBusiness } from '@/services/catalogue/articles';
import { getSupplierLinksForQuoteItem } from '@/services/catalogue/supplierLinks';
import { createQuote, editQuote, getQuoteDetail, type QuoteDetail } from '@/services/quotes/quotes';
import { searchCustomers } from '@/services/sales/customers';
import { matches } from '@/services/search';
import { showAnswer, useLatestAnswer } from '@/ui/showAnswer';
import { amountText } from '@/ui/typedAmounts';
import { useSubmission } from '@/ui/useSubmission';
import {
  addArticle,
  addResources,
  itemOf,
  lineChanges,
  lineTotalOf,
  type Offers,
  type QuoteFormLine,
  setQuantity,
  supplierChanges,
} from './formLines';

/** How many articles a search shows at most: one letter can fit thousands. */
const MOST_FOUND = 30;

interface Fields {
  customerId: string | null;
  customerName: string;
  customerPhone: string;
  validUntil: string | null;
  comment: string;
  terms: string;
}

const storedSuppliers = async (lineId: string): Promise<ResourceSupplier[]> =>
  (await getSupplierLinksForQuoteItem(lineId)).map((link) => ({
    supplierBusinessId: link.supplier_business_id,
    supplierBusinessName: link.supplier_business_name ?? '',
    supplierArticleId: link.supplier_article_id ?? '',
    supplierArticleLabel: link.supplier_article_label ?? '',
    packagingUnitLabel: link.packaging_unit_label,
    commissionProgramId: link.commission_program_id,
    commissionLinkToken: link.commission_link_token,
  }));

/** Today's prices of the given suppliers; who doesn't answer keeps the last one. */
async function askOffers(suppliers: ResourceSupplier[], known: Offers): Promise<Offers> {
  const offers = new Map(known);
  await Promise.all(
    suppliers.map(async ({ supplierBusinessId, supplierArticleId }) => {
      const { success, data } = await getSupplierArticleOffer(supplierBusinessId, supplierArticleId);
      if (success && data?.found && data.sellingPrice != null) {
        offers.set(supplierArticleId, Number(data.sellingPrice));
      }
    }),
  );
  return offers;
}

const suppliersOf = (lines: QuoteFormLine[]): ResourceSupplier[] =>
  lines.flatMap((line) => (line.suppliers ?? []).filter((supplier) => supplier.supplierArticleId));

const orNull = (text: string): string | null => text.trim() || null;

/** A new quote, or changes to an open one. */
export function useQuoteForm() {
  const { language } = useTranslation();
  const navigation = useNavigation();
  const params = useRoute().params as RootParams['QuoteForm'];
  const { businessId, userId, quoteId } = params;
  const [stored, setStored] = useState<QuoteDetail | null>(null);
  const storedLinks = useRef(new Map<string, ResourceSupplier[]>());
  const [lines, setLines] = useState<QuoteFormLine[]>([]);
  const [fields, setFields] = useState<Fields>({
    customerId: params.prefillCustomerId ?? null,
    customerName: params.prefillCustomerName ?? '',
    customerPhone: params.prefillCustomerPhone ?? '',
    validUntil: null,
    comment: '',
    terms: '',
  });
  const [articles, setArticles] = useState<Awaited<ReturnType<typeof getArticlesByBusiness>>>([]);
  const [query, setQuery] = useState('');
  const [customers, setCustomers] = useState<CustomerRow[]>([]);
  const [offers, setOffers] = useState<Offers>(new Map());
  const showCustomers = useLatestAnswer();
  const saving = useSubmission();

  useEffect(() => showAnswer(getArticlesByBusiness(businessId), setArticles), [businessId]);

  useEffect(() => {
    if (!quoteId) return;
    return showAnswer(readQuote(quoteId, userId), (read) => {
      if (!read) return;
      const { detail, links } = read;
      storedLinks.current = links;
      setStored(detail);
      setFields({
        customerId: detail.quote.customer_id,
        customerName: detail.quote.customer_name ?? '',
        customerPhone: detail.quote.customer_phone ?? '',
        validUntil: detail.quote.valid_until,
        comment: detail.quote.comment ?? '',
        terms: detail.quote.terms ?? '',
      });
      setLines(
        detail.lines.map((line) => ({
          uiKey: line.id,
          lineId: line.id,
          article: {
            id: line.article_id ?? line.id,
            name: line.article_name,
            article_type: line.article_type,
            selling_price: line.unit_price,
          },
          quantity: line.quantity,
          discount: line.discount > 0 ? amountText(line.discount, language) : '',
          suppliers: links.get(line.id),
        })),
      );
    });
  }, [quoteId, userId]);

  // What the search for resources returns is taken once.
  const { draftResourceLines, updatedSuppliers, updatedSuppliersForLineKey } = params;
  useEffect(() => {
    if (draftResourceLines?.length) {
      setLines((before) => addResources(before, draftResourceLines, () => `resource-${generateId()}`));
      navigation.setParams({ draftResourceLines: undefined });
    }
  }, [draftResourceLines]);
  useEffect(() => {
    if (updatedSuppliers && updatedSuppliersForLineKey) {
      setLines((before) =>
        before.map((line) =>
          line.uiKey === updatedSuppliersForLineKey ? { ...line, suppliers: updatedSuppliers } : line,
        ),
      );
      navigation.setParams({ updatedSuppliers: undefined, updatedSuppliersForLineKey: undefined });
    }
  }, [updatedSuppliers, updatedSuppliersForLineKey]);

  // Asked once for each supplier: what a keystroke changes is no new question.
  const asked = useRef(new Set<string>());
  useEffect(() => {
    const unknown = suppliersOf(lines).filter(
      ({ supplierArticleId: id }) => !offers.has(id) && !asked.current.has(id),
    );
    if (unknown.length === 0) return;
    for (const { supplierArticleId } of unknown) asked.current.add(supplierArticleId);
    askOffers(unknown, new Map()).then((found) => {
      for (const { supplierArticleId } of unknown) asked.current.delete(supplierArticleId);
      if (found.size > 0) setOffers((known) => new Map([...known, ...found]));
    });
  }, [lines]);

  const change = (changes: Partial<Fields>) => setFields((before) => ({ ...before, ...changes }));
  const changeLine = (uiKey: string, changes: Partial<QuoteFormLine>) =>
    setLines((before) => before.map((line) => (line.uiKey === uiKey ? { ...line, ...changes } : line)));

  const header = {
    customerId: fields.customerId,
    customerName: orNull(fields.customerName),
    customerPhone: orNull(fields.customerPhone),
    validUntil: fields.validUntil,
    comment: orNull(fields.comment),
    terms: orNull(fields.terms),
  };

  return {
    isEdit: Boolean(quoteId),
    loading: Boolean(quoteId) && !stored,
    lines,
    offers,
    fields,
    change,
    changeLine,
    total: lines.reduce((sum, line) => sum + lineTotalOf(line, offers), 0),
    setQuantity: (uiKey: string, quantity: number) => setLines(setQuantity(lines, uiKey, quantity)),
    remove: (uiKey: string) => setLines(lines.filter((line) => line.uiKey !== uiKey)),
    query,
    setQuery,
    found: query.trim() ? articles.filter(({ name }) => matches(name, query)).slice(0, MOST_FOUND) : [],
    add: (article: (typeof articles)[number]) => {
      setLines(addArticle(lines, article));
      setQuery('');
    },
    customers: fields.customerId ? [] : customers,
    nameCustomer: (customerName: string) => {
      change({ customerName, customerId: null });
      showCustomers(searchCustomers(businessId, customerName), setCustomers);
    },
    chooseCustomer: (customer: CustomerRow) => {
      change({
        customerId: customer.id,
        customerName: customer.full_name,
        customerPhone: customer.phone_number ?? '',
      });
      setCustomers([]);
    },
    searchResources: () => navigation.navigate('QuoteResourceLink', { businessId, userId }),
    manageSuppliers: ({ uiKey, article, quantity, suppliers = [] }: QuoteFormLine) =>
      navigation.navigate('QuoteResourceLink', {
        businessId,
        userId,
        manageSuppliersFor: { lineKey: uiKey, resourceName: article.name, quantity, suppliers },
      }),
    saving: saving.busy,
    error: saving.error,
    save: () =>
      saving.submit(async () => {
        const fresh = await askOffers(suppliersOf(lines.filter((line) => !line.lineId)), offers);
        const { quote } =
          quoteId && stored
            ? await editQuote(quoteId, userId, {
                header,
                lines: lineChanges(stored.lines, lines, fresh),
                suppliers: supplierChanges(storedLinks.current, lines),
              })
            : await createQuote({
                ...header,
                businessId,
                createdByUserId: userId,
                items: lines.map((line) => ({ ...itemOf(line, fresh), suppliers: line.suppliers })),
              });
        navigation.replace('QuoteDetail', { businessId, userId, quoteId: quote.id });
      }),
  };
}

async function readQuote(quoteId: string, userId: string) {
  const detail = await getQuoteDetail(quoteId, userId);
  if (!detail) return null;
  const links = new Map<string, ResourceSupplier[]>();
  for (const line of detail.lines) {
    if (line.article_type !== 'RESOURCE') continue;
    const suppliers = await storedSuppliers(line.id);
    if (suppliers.length > 0) links.set(line.id, suppliers);
  }
  return { detail, links };
}

export type QuoteForm = ReturnType<typeof useQuoteForm>;
