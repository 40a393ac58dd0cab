import type { AnyParams } from './any';

export type QuotesParams = {
  Quotes: AnyParams;
  QuoteForm: AnyParams;
  QuoteDetail: AnyParams;
  QuoteResourceLink: AnyParams;
  QuotePdfViewer: AnyParams;
};
