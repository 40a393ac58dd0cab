/*
 * Keeps the state of the quote form and turns it into a new quote or into a set of changes. An
 * existing quote is read once with its supplier links and copied into the fields and lines; the
 * originals stay aside for comparison at save time. Other screens hand over resources and
 * suppliers through route params, which are merged into the lines and then cleared. Saving drops
 * emptied lines, asks for prices again, refuses a line without a price, writes, and then opens the
 * quote.
 */
import { useRoute } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { generateId } from '@/db/ids';
import type { CustomerRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import type { RootParams } from '@/navigation/params';
import type { ResourceSupplier } from '@/navigation/params/quotes';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { getArticlesByBusiness } from '@/services/catalogue/articles';
import { getSupplierLinksForQuoteItem } from '@/services/catalogue/supplierLinks';
import { createQuote, editQuote, getQuoteDetail, type QuoteDetail } from '@/services/quotes/quotes';
import { searchCustomers } from '@/services/sales/customers';
import { matches } from '@/services/search';
import { keepPlaces } from '@/ui/keepOrder';
import { showAnswer, useLatestAnswer } from '@/ui/showAnswer';
import { amountText } from '@/ui/typedAmounts';
import { useAfterPull } from '@/ui/useAfterPull';
import { useSubmission } from '@/ui/useSubmission';
import {
  addArticle,
  addResources,
  countedLines,
  findUnpriced,
  itemOf,
  lineChanges,
  lineTotalOf,
  supplierChanges,
} from './formLines';
import { changedHeader, fieldsOf, type HeaderFields, headerOf } from './header';
import { askNewestOffers, suppliersOf } from './supplierOffers';
import { useFormLines } from './useFormLines';

/** How many articles a search draws at once: one letter can fit thousands. */
const PAGE = 30;

/**
 * Missing names and ids become empty strings here; suppliersOf skips a supplier with an empty
 * article id, so no offer is asked for it.
 */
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

/** A new quote, or changes to an open one. */
export function useQuoteForm() {
  const { t, language } = useTranslation();
  const { currency } = useSession();
  const navigation = useNavigation();
  const params = useRoute().params as RootParams['QuoteForm'];
  const { businessId, userId, quoteId } = params;
  const [stored, setStored] = useState<QuoteDetail | null>(null);
  // The links as they were read, against which save works out the suppliers added and removed. A
  // ref is enough, as nothing on the screen is drawn from it.
  const storedLinks = useRef(new Map<string, ResourceSupplier[]>());
  const { lines, setLines, offers, lineActions } = useFormLines(businessId, userId);
  const [fields, setFields] = useState<HeaderFields>({
    customerId: params.prefillCustomerId ?? null,
    customerName: params.prefillCustomerName ?? '',
    customerPhone: params.prefillCustomerPhone ?? '',
    validUntil: null,
    comment: '',
    terms: '',
  });
  /** The number came with the chosen customer, and goes with them. */
  const [hasTheirPhone, setTheirPhone] = useState(true);
  const [articles, setArticles] = useState<Awaited<ReturnType<typeof getArticlesByBusiness>>>([]);
  const [query, setQuery] = useState('');
  const [pages, setPages] = useState(1);
  const [customers, setCustomers] = useState<CustomerRow[]>([]);
  const showCustomers = useLatestAnswer();
  const saving = useSubmission();

  useEffect(() => showAnswer(getArticlesByBusiness(businessId), setArticles), [businessId]);
  useAfterPull(async () => {
    const latest = await getArticlesByBusiness(businessId);
    setArticles((shown) => keepPlaces(latest, shown));
  });

  // For a new quote this does nothing, and the prefilled customer stays. For an existing one it
  // fills fields and lines from the same read, so both start from one state.
  useEffect(() => {
    if (!quoteId) return;
    return showAnswer(readQuote(quoteId, userId), (read) => {
      if (!read) return;
      const { detail, links } = read;
      storedLinks.current = links;
      setStored(detail);
      setFields(fieldsOf(detail.quote));
      // A number stored without a linked customer was entered by itself, so a later change of the
      // name must not empty it.
      setTheirPhone(detail.quote.customer_id !== null);
      // The stored unit price stands in as selling price, so a line without an offer keeps the
      // price it was quoted at. A line without an article takes its own id as article id; with an
      // article, tapping that article again raises this line instead of adding a second.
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
  // Each draft gets a fresh key, so two resources of the same name stay two lines. Clearing the
  // param afterwards keeps the same drafts from being added again.
  useEffect(() => {
    if (draftResourceLines?.length) {
      setLines((before) => addResources(before, draftResourceLines, () => `resource-${generateId()}`));
      navigation.setParams({ draftResourceLines: undefined });
    }
  }, [draftResourceLines]);
  useEffect(() => {
    // An empty list is truthy and passes, so taking the last supplier off a line arrives here too.
    if (updatedSuppliers && updatedSuppliersForLineKey) {
      lineActions.change(updatedSuppliersForLineKey, { suppliers: updatedSuppliers });
      navigation.setParams({ updatedSuppliers: undefined, updatedSuppliersForLineKey: undefined });
    }
  }, [updatedSuppliers, updatedSuppliersForLineKey]);

  const change = (changes: Partial<HeaderFields>) => setFields((before) => ({ ...before, ...changes }));

  // A blank query finds nothing, rather than the whole catalogue.
  const found = query.trim() ? articles.filter(({ name }) => matches(name, query)) : [];

  return {
    isEdit: Boolean(quoteId),
    isEmpty: countedLines(lines).length === 0,
    loading: Boolean(quoteId) && !stored,
    lines,
    offers,
    fields,
    change,
    lineActions,
    total: lines.reduce((sum, line) => sum + lineTotalOf(line, offers), 0),
    query,
    // A new search starts again at the first page, or it would draw as many rows as the previous
    // one had been opened to.
    setQuery: (text: string) => {
      setQuery(text);
      setPages(1);
    },
    found: found.slice(0, pages * PAGE),
    notShown: Math.max(found.length - pages * PAGE, 0),
    // With 70 matches, the first page shows 30 and leaves 40 unshown; after two more presses all
    // 70 are there and notShown is 0.
    showMore: () => setPages(pages + 1),
    add: (article: (typeof articles)[number]) => {
      setLines((before) => addArticle(before, article));
      setQuery('');
    },
    customers: fields.customerId ? [] : customers,
    // Typing a name lets go of the chosen customer, since the text may now mean somebody else.
    // Their number goes too, but one typed by hand stays.
    nameCustomer: (customerName: string) => {
      change({
        customerName,
        customerId: null,
        ...(hasTheirPhone && { customerPhone: '' }),
      });
      // Without this the next letter of the name would empty the number again, even one typed in
      // between.
      setTheirPhone(false);
      showCustomers(searchCustomers(businessId, customerName), setCustomers);
    },
    chooseCustomer: (customer: CustomerRow) => {
      change({
        customerId: customer.id,
        customerName: customer.full_name,
        customerPhone: customer.phone_number ?? '',
      });
      setTheirPhone(true);
      setCustomers([]);
    },
    // From here on the number belongs to whoever typed it, and survives a change of name. The
    // customer stays linked.
    typePhone: (customerPhone: string) => {
      change({ customerPhone });
      setTheirPhone(false);
    },
    searchResources: () => navigation.navigate('QuoteResourceLink', { businessId, userId }),
    saving: saving.busy,
    error: saving.error,
    save: () =>
      saving.submit(async () => {
        // A stored line emptied to zero is missing from this list, and lineChanges therefore
        // removes it from the quote.
        const counted = countedLines(lines);
        // Only new lines are asked about again: lineChanges leaves a stored line its unit price
        // unless another one was typed.
        const asked = suppliersOf(counted.filter((line) => !line.lineId));
        const fresh = await askNewestOffers(asked, currency, offers);
        // Checked against the newest offers, as one may have turned to another currency since it
        // was shown. Throwing here comes before the write, so nothing is half saved.
        const unpriced = findUnpriced(counted, fresh);
        if (unpriced) throw new Error(t('quoteForm.priceMissing', { name: unpriced.article.name }));
        const { quote } =
          quoteId && stored
            ? await editQuote(quoteId, userId, {
                header: changedHeader(stored.quote, fields),
                lines: lineChanges(stored.lines, counted, fresh),
                suppliers: supplierChanges(storedLinks.current, counted),
              })
            : await createQuote({
                ...headerOf(fields),
                businessId,
                createdByUserId: userId,
                items: counted.map((line) => ({ ...itemOf(line, fresh), suppliers: line.suppliers })),
              });
        // Replacing the form means that going back from the quote doesn't lead into the form that
        // was just saved.
        navigation.replace('QuoteDetail', { businessId, userId, quoteId: quote.id });
      }),
  };
}

/**
 * Returns null for a quote that isn't found, and the form is then left as it is.
 */
async function readQuote(quoteId: string, userId: string) {
  const detail = await getQuoteDetail(quoteId, userId);
  if (!detail) return null;
  const links = new Map<string, ResourceSupplier[]>();
  for (const line of detail.lines) {
    if (line.article_type !== 'RESOURCE') continue;
    const suppliers = await storedSuppliers(line.id);
    // Lines without links get no entry; supplierChanges reads a missing entry as an empty list.
    if (suppliers.length > 0) links.set(line.id, suppliers);
  }
  return { detail, links };
}

export type QuoteForm = ReturnType<typeof useQuoteForm>;
