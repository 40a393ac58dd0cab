import { useState } from 'react';
import { getArticleCustomFields } from '@/services/catalogue/articleQuestions';
import type { CartLine } from '@/services/shop/cart';
import { useRecords } from '@/ui/useRecords';

/** What a seller asks about the articles of a cart, with the buyer's answers. */
export interface Answered {
  questions: readonly string[];
  answers: Readonly<Record<string, string>>;
}

export const answersOf = ({ questions, answers }: Answered) =>
  questions.map((question) => [question, answers[question]] as const);

/** Each question once, though several articles have it. */
export function useQuestions(lines: readonly CartLine[]) {
  const { data: questions = [] } = useRecords(
    `questions:${lines.map(({ article }) => article.id)}`,
    async () => {
      const asked = await Promise.all(lines.map(({ article }) => questionsOf(article)));
      return [...new Set(asked.flat())];
    },
  );
  const [answers, setAnswers] = useState<Record<string, string>>({});
  return {
    questions,
    answers,
    answer: (question: string, text: string) => setAnswers((known) => ({ ...known, [question]: text })),
  };
}

/** An older service doesn't name them: then only who sells the article knows them. */
const questionsOf = async ({ id, questions }: CartLine['article']): Promise<readonly string[]> =>
  questions ?? (await getArticleCustomFields(id)).map(({ label }) => label);
