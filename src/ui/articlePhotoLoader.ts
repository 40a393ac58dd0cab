import { getArticlePhotos } from '@/services/catalogue/articles';

let next: { ids: Set<string>; photos: Promise<Map<string, string>> } | null = null;

/** The photo of one article. The rows that a list draws together are read together. */
export async function loadArticlePhoto(articleId: string): Promise<string | null> {
  if (!next) {
    const ids = new Set<string>();
    const photos = Promise.resolve().then(() => {
      next = null;
      return getArticlePhotos([...ids]);
    });
    next = { ids, photos };
  }
  next.ids.add(articleId);
  return (await next.photos).get(articleId) ?? null;
}
