import { useFocusEffect } from '@react-navigation/native';
import { type ReactNode, useCallback, useState } from 'react';
import { Image, View } from 'react-native';
import type { ArticleType } from '@/services/catalogue/articles';
import { loadArticlePhoto } from './articlePhotoLoader';
import { Icon } from './icon';
import { icons } from './icons';
import { showAnswer } from './showAnswer';
import { useAube } from './theme';
import { pictureGround } from './tokens';

interface ArticlePictureProps {
  article: { id: string; article_type: ArticleType };
  size?: number;
  /** Stands in for a missing photo, in place of the drawing. */
  without?: ReactNode;
}

/** An article's photo in a list, or the drawing of its type. Lists hold no photos: each row shown reads its own. */
export function ArticlePicture({ article, size = 52, without }: ArticlePictureProps) {
  const { palette } = useAube();
  const photo = useArticlePhoto(article.id);
  const look = { width: size, height: size, borderRadius: size * 0.3 };
  if (photo) {
    const style = [look, { backgroundColor: pictureGround }];
    return <Image source={{ uri: photo }} resizeMethod="resize" style={style} />;
  }
  if (without) return without;
  const isProduct = article.article_type === 'PRODUCT';
  const { bg, tx } = isProduct ? { bg: palette.brandSoft, tx: palette.brand } : palette.blue;
  return (
    <View style={[look, { alignItems: 'center', justifyContent: 'center', backgroundColor: bg }]}>
      <Icon d={isProduct ? icons.box : icons.tool} color={tx} size={size / 2} />
    </View>
  );
}

function useArticlePhoto(articleId: string): string | null {
  const [photo, setPhoto] = useState<string | null>(null);
  useFocusEffect(useCallback(() => showAnswer(loadArticlePhoto(articleId), setPhoto), [articleId]));
  return photo;
}
