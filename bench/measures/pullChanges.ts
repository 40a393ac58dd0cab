import type { ArticleRow } from '@/db/rows';
import { applyPulledRows } from '@/sync/applyRows';
import type { MakeMeasure } from '../run';

const CHANGES = 100;

const measure: MakeMeasure = ({ bare }) => {
  const articles = bare.prepare(`SELECT * FROM articles LIMIT ${CHANGES}`).all() as ArticleRow[];
  let hour = 0;
  const changed = () => {
    const updated_at = new Date(Date.UTC(2030, 0, 1, hour++)).toISOString();
    return articles.map((article) => ({ ...article, selling_price: hour, updated_at }));
  };
  const names = Object.keys(articles[0]!);
  const upsert = `INSERT INTO articles (${names}) VALUES (${names.map(() => '?')})
    ON CONFLICT (id) DO UPDATE SET ${names.map((name) => `${name} = excluded.${name}`)}`;
  return {
    name: `Store ${CHANGES} changed rows in the full shop`,
    app: () => applyPulledRows({ ARTICLE: changed() }, async () => {}),
    bare: () => {
      bare.exec('BEGIN');
      const statement = bare.prepare(upsert);
      for (const row of changed()) statement.run(Object.values(row));
      bare.exec('COMMIT');
    },
  };
};

export default measure;
