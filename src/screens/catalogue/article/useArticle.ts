import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent, useRef, useState } from 'react';
import type { ArticleRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import type { Language } from '@/i18n/translate';
import type { ArticleParams } from '@/navigation/params/catalogue';
import { useNewsFirst } from '@/navigation/useNewsFirst';
import { withTyped } from '@/screens/catalogue/articleForm';
import type { KnownValues } from '@/screens/catalogue/useKnownValues';
import { createArticleCategory, getArticleCategories } from '@/services/catalogue/articleCategories';
import {
  type ArticleExternalContent,
  addArticleExternalContent,
  type ExternalContentType,
  getArticleExternalContents,
  removeArticleExternalContent,
} from '@/services/catalogue/articleLinks';
import {
  type ArticleQuestion,
  addArticleCustomField,
  getArticleCustomFields,
  removeArticleCustomField,
  renameArticleCustomField,
} from '@/services/catalogue/articleQuestions';
import {
  getArticleById,
  getCurrentStock,
  setArticleBoutiqueVisible,
  updateArticle,
} from '@/services/catalogue/articles';
import { integrateIntoStock, isArticleStockTracked } from '@/services/catalogue/stock';
import { useAfterPull } from '@/ui/useAfterPull';
import { useSubmission } from '@/ui/useSubmission';
import { type ArticleEdit, canSaveEdit, changesOf, editOf, withRenamed } from './articleEdit';

interface LoadedArticle {
  article: ArticleRow;
  stock: number;
  tracked: boolean;
  links: ArticleExternalContent[];
  questions: ArticleQuestion[];
}

interface Shown extends LoadedArticle {
  step: 'view' | 'edit' | 'integrate';
  edit: ArticleEdit;
  /** What the form began with. */
  opened: ArticleEdit;
}

const newForm = (article: ArticleRow, language: Language): Pick<Shown, 'edit' | 'opened'> => {
  const opened = editOf(article, language);
  return { edit: opened, opened };
};

async function loadArticle(articleId: string): Promise<LoadedArticle | null> {
  const article = await getArticleById(articleId);
  if (!article) return null;
  const [stock, tracked, links, questions] = await Promise.all([
    getCurrentStock(articleId),
    isArticleStockTracked(articleId),
    getArticleExternalContents(articleId),
    getArticleCustomFields(articleId),
  ]);
  return { article, stock, tracked, links, questions };
}

/** One article, the form that changes it, and what is written at once while the form is open. */
export function useArticle({ businessId, userId, articleId }: ArticleParams) {
  const { language } = useTranslation();
  const [shown, setShown] = useState<Shown | null>(null);
  const form = useSubmission();
  const instant = useSubmission();

  const latestLoad = useRef(0);
  /** A failed read changes nothing; the article is read again when it next comes into view. */
  const reload = async () => {
    const load = ++latestLoad.current;
    const loaded = await loadArticle(articleId).catch(() => null);
    if (!loaded || load !== latestLoad.current) return;
    setShown((before) =>
      before && before.step !== 'view'
        ? { ...before, ...loaded } // What is typed in an open form stays.
        : { step: 'view', ...loaded, ...newForm(loaded.article, language) },
    );
  };
  const reloadOnFocus = useEffectEvent(reload);
  useFocusEffect(
    useCallback(() => {
      void reloadOnFocus();
    }, [articleId]),
  );

  useAfterPull(reload);

  const goTo = (step: Shown['step']) => {
    form.showError(null);
    instant.showError(null);
    // Each form begins with what is stored: what was cancelled is gone.
    setShown((before) => before && { ...before, step, ...newForm(before.article, language) });
  };

  const closeSavedForm = async () => {
    await reload();
    setShown((before) => before && { ...before, step: 'view', ...newForm(before.article, language) });
  };

  /** Who saves again after a failure, or has just confirmed what is typed, wants it once. Returns the category. */
  const storeTyped = async (edit: ArticleEdit): Promise<string | null> => {
    const question = edit.typedQuestion.trim();
    const questions = await getArticleCustomFields(articleId);
    if (question && !questions.some(({ label }) => label === question)) {
      await addArticleCustomField(businessId, articleId, userId, question);
    }
    const name = edit.typedCategory.trim();
    if (!name) return edit.categoryId;
    const known = (await getArticleCategories(businessId)).find((category) => category.name === name);
    return (known ?? (await createArticleCategory(businessId, name))).id;
  };

  const save = () =>
    form.submit(async () => {
      const { edit, opened, article, tracked } = shown!;
      const categoryId = await storeTyped(edit);
      const changes = changesOf({ ...edit, categoryId }, opened, { type: article.article_type, tracked });
      await updateArticle(articleId, changes, userId);
      await closeSavedForm();
    });

  const hearNews = useNewsFirst({
    businessId,
    userId,
    question: shown?.step === 'integrate' ? 'count' : null,
  });
  const integrate = (initialQuantity: number | null, lowStockThreshold: number) =>
    form.submit(async () => {
      await hearNews();
      const { edit, opened } = shown!;
      const { unit } = withTyped(edit);
      await integrateIntoStock({
        articleId,
        initialQuantity,
        unitOfMeasure: unit === opened.unit ? undefined : unit,
        lowStockThreshold,
        actingUserId: userId,
      });
      await closeSavedForm();
    });

  /** Texts that the article shares with others. A new name is stored at once, here as well. */
  const renaming = (field: 'unit' | 'colors' | 'sizes', known: KnownValues): KnownValues => ({
    ...known,
    rename: async (...names) => {
      await known.rename(...names);
      setShown((before) => before && { ...before, opened: withRenamed(before.opened, field, names) });
      await reload();
    },
  });

  return {
    shown,
    reload,
    renaming,
    goTo,
    change: (part: Partial<ArticleEdit>) =>
      setShown((before) => before && { ...before, edit: { ...before.edit, ...part } }),
    canSave: shown !== null && canSaveEdit(shown.edit, shown.tracked),
    save,
    integrate,
    saving: form.busy,
    switching: instant.busy,
    error: form.error ?? instant.error,

    toggleVisible: () =>
      instant.submit(() =>
        setArticleBoutiqueVisible(articleId, shown!.article.boutique_visible === 0).then(reload),
      ),
    addLink: (url: string, type: ExternalContentType) =>
      addArticleExternalContent(businessId, articleId, url, type, userId).then(reload),
    removeLink: (id: string) =>
      instant.submit(() => removeArticleExternalContent(businessId, id).then(reload)),
    addQuestion: (label: string) => addArticleCustomField(businessId, articleId, userId, label).then(reload),
    renameQuestion: (id: string, label: string) =>
      renameArticleCustomField(businessId, id, label).then(reload),
    removeQuestion: (id: string) =>
      instant.submit(() => removeArticleCustomField(businessId, id).then(reload)),
  };
}

export type ArticleState = ReturnType<typeof useArticle>;
/** The same once the article is there. */
export type ShownArticle = ArticleState & { shown: Shown };
