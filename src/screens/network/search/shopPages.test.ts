import type { PublicBoutique } from '@/api/shop';
import { createShopPages } from './shopPages';

test('reads each shop once, and four at a time', async () => {
  const answers: (() => void)[] = [];
  const asked: string[] = [];
  const pages = createShopPages((slug) => {
    asked.push(slug);
    return new Promise((resolve) =>
      answers.push(() => resolve({ success: true, data: { business: { name: slug } } as PublicBoutique })),
    );
  });
  const wanted = ['a', 'b', 'c', 'd', 'e', 'f', 'a'].map(pages);
  await Promise.resolve();
  expect(asked).toEqual(['a', 'b', 'c', 'd']);
  while (answers.length > 0) {
    answers.shift()!();
    await new Promise((resolve) => setTimeout(resolve));
  }
  expect((await Promise.all(wanted)).map((shop) => shop?.business.name).join('')).toBe('abcdefa');
  expect(asked).toHaveLength(6);
});

test('asks again for a shop that could not be read', async () => {
  const replies = [
    { success: false },
    { success: true, data: { business: { name: 'a' } } as PublicBoutique },
  ];
  const pages = createShopPages(async () => replies.shift()!);
  expect([await pages('a'), (await pages('a'))?.business.name, (await pages('a'))?.business.name]).toEqual([
    null,
    'a',
    'a',
  ]);
});
