/**
 * Brings the open quotes that hold this article to its new price. `updateArticle` calls it after each change of price.
 * No quote can be made yet, so there is nothing to bring up to date.
 */
export async function refreshQuoteLivePricesForArticle(_articleId: string, _userId: string): Promise<void> {}
