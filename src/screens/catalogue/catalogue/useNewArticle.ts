import { useState } from 'react';
import {
  type ArticleForm,
  articleFromForm,
  canSaveArticle,
  emptyArticleForm,
  offeredUnit,
} from '@/screens/catalogue/articleForm';
import { useKnownColorsAndSizes, useKnownUnits } from '@/screens/catalogue/useKnownValues';
import { useSession } from '@/services/accounts/session';
import { createArticle } from '@/services/catalogue/articles';
import { isSameData } from '@/services/sameData';
import { useSubmission } from '@/ui/useSubmission';

/** The form that adds an article. Closing it keeps what was typed; saving empties it. */
export function useNewArticle(reloadCatalogue: () => Promise<void>) {
  const { businessId, userId } = useSession();
  const [open, setOpen] = useState(false);
  const [form, setForm] = useState({ ...emptyArticleForm, unit: '' });
  const { busy, error, submit } = useSubmission();

  const change = (part: Partial<ArticleForm>) => setForm((typed) => ({ ...typed, ...part }));
  const units = useKnownUnits(businessId, form.type, (offered) =>
    setForm((typed) => ({ ...typed, unit: offeredUnit(typed.unit, offered) })),
  );
  const { colors, sizes } = useKnownColorsAndSizes(businessId);

  const save = () =>
    submit(async () => {
      await createArticle({ ...articleFromForm(form), businessId, createdByUserId: userId });
      setForm(emptyArticleForm);
      setOpen(false);
      void reloadCatalogue();
    });

  /** The first unit on offer is chosen by itself. */
  const withoutUnit = (article: ArticleForm) => ({ ...article, unit: '' });
  return {
    open,
    setOpen,
    form,
    isBegun: open && !isSameData(withoutUnit(form), withoutUnit(emptyArticleForm)),
    change,
    units,
    colors,
    sizes,
    busy,
    error,
    canSave: canSaveArticle(form),
    save,
  };
}

export type NewArticle = ReturnType<typeof useNewArticle>;
