import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent, useRef, useState } from 'react';
import type { ArticleRow } from '@/db/rows';
import {
  type ArticleExternalContent,
  addArticleExternalContent,
  type ExternalContentType,
  getArticleExternalContents,
  removeArticleExternalContent,
} from '@/services/articleLinks';
import {
  type ArticleQuestion,
  addArticleCustomField,
  getArticleCustomFields,
  removeArticleCustomField,
  renameArticleCustomField,
} from '@/services/articleQuestions';
import {
  getArticleById,
  getCurrentStock,
  setArticleBoutiqueVisible,
  updateArticle,
} from '@/services/articles';
import { integrateIntoStock, isArticleStockTracked } from '@/services/stock';
import { startPush } from '@/sync/startPush';
import { friendlyError } from '@/ui/friendlyError';
import { useSubmitGuard } from '@/ui/useSubmitGuard';
import { type ArticleEdit, canSaveEdit, changesOf, editOf } from './articleEdit';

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
}

interface ArticleParams {
  businessId: string;
  userId: string;
  articleId: string;
}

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
  const [shown, setShown] = useState<Shown | null>(null);
  const [busy, setBusy] = useState<'saving' | 'visibility' | null>(null);
  const [error, setError] = useState('');
  const guard = useSubmitGuard();

  const latestLoad = useRef(0);
  const reload = async () => {
    const load = ++latestLoad.current;
    const loaded = await loadArticle(articleId);
    if (!loaded || load !== latestLoad.current) return;
    setShown((before) =>
      before && before.step !== 'view'
        ? { ...before, ...loaded } // What is typed in an open form stays.
        : { step: 'view', ...loaded, edit: editOf(loaded.article) },
    );
  };
  const reloadOnFocus = useEffectEvent(reload);
  useFocusEffect(
    useCallback(() => {
      reloadOnFocus().catch(() => {});
    }, [articleId]),
  );

  const goTo = (step: Shown['step']) => {
    setError('');
    setShown((before) => before && { ...before, step });
  };

  /** Runs a write and says why it failed. */
  const attempt = async (task: () => Promise<unknown>) => {
    setError('');
    try {
      await task();
    } catch (failure) {
      setError(friendlyError(failure));
    }
  };

  /** The same for what a button waits for: a second press is dropped. */
  const submit = (kind: typeof busy, task: () => Promise<unknown>) =>
    guard(async () => {
      setBusy(kind);
      await attempt(task);
      setBusy(null);
    });

  /** Shows the card as it is now stored. */
  const closeSavedForm = async () => {
    await reload();
    setShown((before) => before && { ...before, step: 'view', edit: editOf(before.article) });
  };

  const save = () =>
    submit('saving', async () => {
      const { edit, article, tracked } = shown!;
      await updateArticle(articleId, changesOf(edit, { type: article.article_type, tracked }), userId);
      startPush();
      await closeSavedForm();
    });

  const integrate = (initialQuantity: number, lowStockThreshold: number) =>
    submit('saving', async () => {
      await integrateIntoStock({
        articleId,
        initialQuantity,
        unitOfMeasure: shown!.edit.unit,
        lowStockThreshold,
        actingUserId: userId,
      });
      await closeSavedForm();
    });

  const toggleVisible = () =>
    submit('visibility', async () => {
      await setArticleBoutiqueVisible(articleId, shown!.article.boutique_visible === 0);
      await reload();
    });

  const links = {
    add: async (url: string, type: ExternalContentType) => {
      const link = await addArticleExternalContent(businessId, articleId, url, type, userId);
      setShown((before) => before && { ...before, links: [...before.links, link] });
      startPush();
    },
    remove: (id: string) =>
      attempt(async () => {
        await removeArticleExternalContent(businessId, id);
        setShown((before) => before && { ...before, links: before.links.filter((link) => link.id !== id) });
      }),
  };

  const setQuestions = (change: (questions: ArticleQuestion[]) => ArticleQuestion[]) => {
    setShown((before) => before && { ...before, questions: change(before.questions) });
    startPush();
  };
  const questions = {
    add: async (label: string) => {
      const question = await addArticleCustomField(shown!.article.business_id, articleId, userId, label);
      setQuestions((asked) => [...asked, question]);
    },
    rename: async (id: string, label: string) => {
      await renameArticleCustomField(shown!.article.business_id, id, label);
      setQuestions((asked) =>
        asked.map((question) => (question.id === id ? { ...question, label } : question)),
      );
    },
    remove: (id: string) =>
      attempt(async () => {
        await removeArticleCustomField(shown!.article.business_id, id);
        setQuestions((asked) => asked.filter((question) => question.id !== id));
      }),
  };

  return {
    shown,
    reload,
    busy,
    error,
    goTo,
    change: (part: Partial<ArticleEdit>) =>
      setShown((before) => before && { ...before, edit: { ...before.edit, ...part } }),
    canSave: shown !== null && canSaveEdit(shown.edit, shown.tracked),
    save,
    integrate,
    toggleVisible,
    links,
    questions,
  };
}

export type ArticleState = ReturnType<typeof useArticle>;
/** The same once the article is there. */
export type ShownArticle = ArticleState & { shown: Shown };
