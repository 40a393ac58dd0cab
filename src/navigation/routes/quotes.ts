import type { QuotesParams } from '../params/quotes';
import type { Routes } from './route';

export const quotesRoutes: Routes<QuotesParams> = {
  Quotes: { fr: 'Devis', en: 'Quotes' },
  QuoteForm: { fr: 'Devis', en: 'Quote' },
  QuoteDetail: { fr: 'Détail du devis', en: 'Quote details' },
  QuoteResourceLink: { fr: 'Ressource du réseau', en: 'Network resource' },
  QuotePdfViewer: { fr: 'Devis', en: 'Quote' },
};
