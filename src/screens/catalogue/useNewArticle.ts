/*
 * Keeps the state of the form for a new article and turns a filled form into a stored one. What is
 * typed gathers in one object through `change`, and the units on offer follow the type chosen in
 * it. The step goes from closed to entry to saving; a save that fails leads back to entry with the
 * text kept, while one that succeeds empties the form, closes it and then reloads the catalogue.
 */
import { useState } from 'react';
import { createArticle } from '@/services/articles';
import { useSession } from '@/services/session';
import { friendlyError } from '@/ui/friendlyError';
import { useSubmitGuard } from '@/ui/useSubmitGuard';
import {
  type ArticleForm,
  articleFromForm,
  canSaveArticle,
  emptyArticleForm,
  offeredUnit,
} from './articleForm';
import { useKnownColorsAndSizes, useKnownUnits } from './useKnownValues';

/** The form that adds an article. Closing it keeps what was typed; saving empties it. */
export function useNewArticle(reloadCatalogue: () => Promise<void>) {
  const { businessId, userId } = useSession();
  const [step, setStep] = useState<'closed' | 'entry' | 'saving'>('closed');
  const [form, setForm] = useState({ ...emptyArticleForm, unit: '' });
  const [error, setError] = useState('');
  const guard = useSubmitGuard();

  const change = (part: Partial<ArticleForm>) => setForm((typed) => ({ ...typed, ...part }));
  // When units are read, the chosen one is settled against them by `offeredUnit`. The updater
  // works on the latest form, so text typed while the read was under way is kept.
  const units = useKnownUnits(businessId, form.type, (offered) =>
    setForm((typed) => ({ ...typed, unit: offeredUnit(typed.unit, offered) })),
  );
  const { colors, sizes } = useKnownColorsAndSizes(businessId);

  const save = () =>
    guard(async () => {
      setStep('saving');
      setError('');
      try {
        await createArticle({ ...articleFromForm(form), businessId, createdByUserId: userId });
      } catch (failure) {
        setError(friendlyError(failure));
        setStep('entry');
        return;
      }
      setForm(emptyArticleForm);
      setStep('closed');
      await reloadCatalogue();
    });

  return {
    step,
    form,
    change,
    units,
    colors,
    sizes,
    error,
    canSave: canSaveArticle(form),
    save,
    open: () => setStep('entry'),
    close: () => setStep('closed'),
  };
}

export type NewArticle = ReturnType<typeof useNewArticle>;
