import type { Article } from '@/services/catalogue/articles';
import { matches } from '@/services/search';

interface Search {
  /** As typed. */
  text: string;
  /** Null for all of them. */
  categoryId: string | null;
}

/** What the home screen lists: the most sold articles, or all of them once something is searched for. */
export function shownArticles(all: Article[], mostSold: Article[], { text, categoryId }: Search): Article[] {
  return (text.trim() ? all : mostSold).filter(
    (article) => matches(article.name, text) && (!categoryId || article.category_id === categoryId),
  );
}

/** The articles in the places where they stood: whoever is on the way to one with a finger meets no other. */
export function keepPlaces<Item extends { id: string }>(articles: Item[], places: readonly string[]): Item[] {
  const placeOf = new Map(places.map((id, place) => [id, place]));
  const last = places.length;
  return [...articles].sort((a, b) => (placeOf.get(a.id) ?? last) - (placeOf.get(b.id) ?? last));
}
