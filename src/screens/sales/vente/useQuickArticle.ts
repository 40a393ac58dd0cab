import { useState } from 'react';
import { useParams } from '@/navigation/useNavigation';
import {
  type ArticleForm,
  articleFromForm,
  canSaveArticle,
  emptyArticleForm,
  offeredUnit,
} from '@/screens/catalogue/articleForm';
import { useKnownColorsAndSizes, useKnownUnits } from '@/screens/catalogue/useKnownValues';
import { addArticleCustomField } from '@/services/catalogue/articleQuestions';
import { createArticle } from '@/services/catalogue/articles';
import { isSameData } from '@/services/sameData';
import { useSubmission } from '@/ui/useSubmission';
import { type CartArticle, readQuantity } from './cart';

interface QuickArticleForm extends ArticleForm {
  quantity: string;
  /** What else the customer is asked for who orders the article. */
  questions: string[];
  /** One that was typed and not confirmed. */
  typedQuestion: string;
}

const emptyForm: QuickArticleForm = { ...emptyArticleForm, quantity: '', questions: [], typedQuestion: '' };

/** Creates a missing article without leaving the sale. What is typed stays until it is saved. */
export function useQuickArticle(
  isOpen: boolean,
  onCreated: (article: CartArticle, quantity: number) => void,
) {
  const { businessId, userId } = useParams<'Vente'>();
  const [form, setForm] = useState(emptyForm);
  const [lostQuestions, setLostQuestions] = useState<string[]>([]);
  const { busy, error, submit } = useSubmission();
  // Most sales never open the form: its choices would keep them waiting.
  const [wasOpened, setWasOpened] = useState(isOpen);
  if (isOpen && !wasOpened) setWasOpened(true);
  const offering = wasOpened ? businessId : null;
  const units = useKnownUnits(offering, form.type);
  const { colors, sizes } = useKnownColorsAndSizes(offering);
  const unit = offeredUnit(form.unit, units.items);

  const save = () =>
    submit(async () => {
      setLostQuestions([]);
      const article = await createArticle({
        ...articleFromForm({ ...form, unit }),
        businessId,
        createdByUserId: userId,
      });
      // From here on the article exists: whatever happens to its questions, nobody may create it again.
      const quantity = form.type === 'PRODUCT' ? readQuantity(form.quantity) : 1;
      onCreated(article, quantity || 1);
      setForm(emptyForm);
      setLostQuestions(await storeQuestions(article.id));
    });

  /** Returns the questions that could not be stored. */
  const storeQuestions = async (articleId: string): Promise<string[]> => {
    const lost: string[] = [];
    const typed = form.typedQuestion.trim();
    for (const question of new Set(typed ? [...form.questions, typed] : form.questions)) {
      await addArticleCustomField(businessId, articleId, userId, question).catch(() => lost.push(question));
    }
    return lost;
  };

  return {
    form: { ...form, unit },
    isBegun: !isSameData(form, emptyForm),
    change: (part: Partial<QuickArticleForm>) => setForm((typed) => ({ ...typed, ...part })),
    units,
    colors,
    sizes,
    canSave: canSaveArticle(form),
    save,
    busy,
    error,
    lostQuestions,
  };
}

export type QuickArticle = ReturnType<typeof useQuickArticle>;
