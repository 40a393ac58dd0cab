import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import {
  type ArticleExternalContent,
  addArticleExternalContent,
  type ExternalContentType,
  getArticleExternalContents,
  removeArticleExternalContent,
} from '@/services/catalogue/articleLinks';
import { type Article, updateArticle } from '@/services/catalogue/articles';
import { BottomSheet } from '@/ui/BottomSheet';
import { LinkText } from '@/ui/buttons';
import { CategoryChips } from '@/ui/CategoryChips';
import { FieldError, FormLabel } from '@/ui/fields';
import { friendlyError } from '@/ui/friendlyError';
import { MediaLinks } from '@/ui/MediaLinks';
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useSubmission } from '@/ui/useSubmission';
import { BookingTerms } from './BookingTerms';
import type { BoutiqueManage } from './useBoutiqueManage';

interface ArticleSettingsSheetProps {
  business: BusinessRow;
  shop: BoutiqueManage;
}

/** How one article stands in the shop: its category, its media and, for a service, how it is booked. */
export function ArticleSettingsSheet({ business, shop }: ArticleSettingsSheetProps) {
  const { t } = useTranslation();
  const { selected } = shop;
  const [mediaType, setMediaType] = useState<ExternalContentType>('VIDEO');
  const close = () => shop.select(null);
  return (
    <BottomSheet visible={selected !== null} onClose={close}>
      {selected && (
        <View style={styles.sheet}>
          <AText w={700} size="heading">
            {selected.name}
          </AText>
          <Category key={`category ${selected.id}`} article={selected} shop={shop} onDone={close} />
          <Media key={`media ${selected.id}`} article={selected} type={mediaType} onType={setMediaType} />
          {selected.article_type === 'SERVICE' && (
            <BookingTerms
              key={selected.id}
              article={selected}
              certified={business.certification_status === 'CERTIFIED'}
              onSaved={() => shop.showSaved(selected.id)}
            />
          )}
          <LinkText label={t('common.cancel')} onPress={close} />
        </View>
      )}
    </BottomSheet>
  );
}

interface CategoryProps {
  article: Article;
  shop: BoutiqueManage;
  onDone: () => void;
}

function Category({ article, shop, onDone }: CategoryProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { businessId, userId } = useParams<'BoutiqueManage'>();
  const { submit, busy, error } = useSubmission();
  const assignCategory = (categoryId: string) =>
    submit(async () => {
      // Nothing else: the rest of the article may have changed since this sheet was opened.
      await updateArticle(article.id, { categoryId }, userId);
      await shop.reload();
      onDone();
    });
  return (
    <View>
      <FormLabel>{t('boutiqueManage.categoryLabel')}</FormLabel>
      <CategoryChips
        businessId={businessId}
        categoryId={article.category_id}
        onChoose={assignCategory}
        onRenamed={shop.reload}
      />
      {busy && <ActivityIndicator color={palette.brand} />}
      <FieldError>{error}</FieldError>
    </View>
  );
}

interface MediaProps {
  article: Article;
  type: ExternalContentType;
  onType: (type: ExternalContentType) => void;
}

function Media({ article: { id: articleId }, type, onType }: MediaProps) {
  const { t } = useTranslation();
  const { businessId, userId } = useParams<'BoutiqueManage'>();
  const [links, setLinks] = useState<ArticleExternalContent[]>([]);
  const [error, setError] = useState<string | null>(null);
  useEffect(() => showAnswer(getArticleExternalContents(articleId), setLinks), [articleId]);

  const remove = async (linkId: string) => {
    setError(null);
    const before = links;
    setLinks((listed) => listed.filter(({ id }) => id !== linkId));
    try {
      await removeArticleExternalContent(businessId, linkId);
    } catch (failure) {
      setError(friendlyError(failure));
      setLinks(before);
    }
  };

  return (
    <View>
      <FormLabel>{t('article.externalContentLabel')}</FormLabel>
      <MediaLinks
        links={links}
        firstType={type}
        onType={onType}
        onAdd={async (url, kind) => {
          const added = await addArticleExternalContent(businessId, articleId, url, kind, userId);
          setLinks((listed) => [...listed, added]);
        }}
        onRemove={remove}
      />
      <FieldError>{error}</FieldError>
    </View>
  );
}

const styles = StyleSheet.create({ sheet: { gap: 12 } });
