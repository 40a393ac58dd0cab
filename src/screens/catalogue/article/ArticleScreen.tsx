import { ActivityIndicator, View } from 'react-native';
import { useParams } from '@/navigation/useNavigation';
import { useKnownUnits } from '@/screens/catalogue/useKnownValues';
import { updateArticlePhoto } from '@/services/catalogue/articles';
import { BackButton, HeaderRow } from '@/ui/header';
import { AubeScreen } from '@/ui/screen';
import { useAube } from '@/ui/theme';
import { usePhotoChange } from '@/ui/usePhotoChange';
import { ArticleCard } from './ArticleCard';
import { ArticleEditForm } from './ArticleEditForm';
import { IntegrateForm } from './IntegrateForm';
import { type ShownArticle, useArticle } from './useArticle';

/** One article: its card, and the forms that change it. */
export function ArticleScreen() {
  const state = useArticle(useParams<'Article'>());
  const { shown } = state;
  return <AubeScreen>{shown ? <Loaded state={{ ...state, shown }} /> : <Loading />}</AubeScreen>;
}

function Loaded({ state }: { state: ShownArticle }) {
  const { businessId, articleId } = useParams<'Article'>();
  const photo = usePhotoChange({
    kind: 'article',
    save: (picture) => updateArticlePhoto(articleId, picture),
    reload: state.reload,
  });
  const known = useKnownUnits(businessId, state.shown.article.article_type);
  const units = state.renaming('unit', known);
  switch (state.shown.step) {
    case 'view':
      return <ArticleCard state={state} photo={photo} />;
    case 'edit':
      return <ArticleEditForm state={state} photo={photo} units={units} />;
    case 'integrate':
      return <IntegrateForm state={state} units={units} />;
  }
}

function Loading() {
  const { palette } = useAube();
  return (
    <>
      <HeaderRow>
        <BackButton />
      </HeaderRow>
      <View style={{ flex: 1, justifyContent: 'center' }}>
        <ActivityIndicator size="large" color={palette.brand} />
      </View>
    </>
  );
}
