import type { QuotesParams } from '../params/quotes';
import type { Routes } from './route';

export const quotesRoutes: Routes<QuotesParams> = {
  Quotes: () => require('@/screens/quotes/quotes/QuotesScreen').QuotesScreen,
  QuoteForm: () => require('@/screens/quotes/quoteForm/QuoteFormScreen').QuoteFormScreen,
  QuoteDetail: () => require('@/screens/quotes/quoteDetail/QuoteDetailScreen').QuoteDetailScreen,
  QuoteResourceLink: () =>
    require('@/screens/quotes/quoteResourceLink/QuoteResourceLinkScreen').QuoteResourceLinkScreen,
  QuotePdfViewer: () => require('@/screens/quotes/quotePdfViewer/QuotePdfViewerScreen').QuotePdfViewerScreen,
};
