import { BOUTIQUE_BASE_URL } from '@/api/config';

export interface RecommendationLink {
  slug: string;
  token: string;
}

const SHOPS = `${BOUTIQUE_BASE_URL}/boutique/`;
const MARK = '?rec=';

/** The first link to a recommended cart in a text. */
export function parseRecLink(text: string): RecommendationLink | null {
  const start = text.indexOf(SHOPS);
  if (start < 0) return null;
  const link = text.slice(start + SHOPS.length);
  const mark = link.indexOf(MARK);
  const token = mark < 0 ? undefined : /^[A-Za-z0-9]+/.exec(link.slice(mark + MARK.length))?.[0];
  return mark > 0 && token ? { slug: link.slice(0, mark), token } : null;
}
