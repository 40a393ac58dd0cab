import type { QuotesParams } from '../params/quotes';
import type { Routes } from './route';

export const quotesRoutes: Routes<QuotesParams> = {
  Quotes: {
    right: 'DEVIS_GERER',
    screen: () => require('@/screens/quotes/quotes/QuotesScreen').QuotesScreen,
  },
  QuoteForm: {
    right: 'DEVIS_GERER',
    screen: () => require('@/screens/quotes/quoteForm/QuoteFormScreen').QuoteFormScreen,
  },
  QuoteDetail: {
    right: 'DEVIS_GERER',
    screen: () => require('@/screens/quotes/quoteDetail/QuoteDetailScreen').QuoteDetailScreen,
  },
  QuoteResourceLink: () =>
    require('@/screens/quotes/quoteResourceLink/QuoteResourceLinkScreen').QuoteResourceLinkScreen,
  QuotePdfViewer: () => require('@/screens/quotes/quotePdfViewer/QuotePdfViewerScreen').QuotePdfViewerScreen,
};
