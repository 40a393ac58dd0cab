import { StyleSheet, View } from 'react-native';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { ArticlePicture } from '@/ui/ArticlePicture';
import { IconBadge } from '@/ui/badges';
import { LinkText, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame } from '@/ui/FormFrame';
import { FieldError } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { icons } from '@/ui/icons';
import { LetterTile } from '@/ui/LetterTile';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { Toggle } from '@/ui/Toggle';
import { AText, ItemName, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useFilteredPages } from '@/ui/useFilteredPages';
import { ArticleSettingsSheet } from './ArticleSettingsSheet';
import { SocialCard } from './SocialCard';
import { type BoutiqueManage, useBoutiqueManage } from './useBoutiqueManage';

/** Where a business keeps its online shop. */
export function BoutiqueManageScreen() {
  const { t } = useTranslation();
  const shop = useBoutiqueManage();
  const { business } = shop;
  return (
    <AubeScreen>
      <AubeHeader title={t('boutiqueManage.title')} screen="BoutiqueManage" />
      {!business ? (
        <LoadingBars />
      ) : (
        <FormFrame>
          <Overview business={business} shop={shop} />
          <MobileCard business={business} shop={shop} />
          <Links />
          <Articles shop={shop} />
          <SocialCard business={business} onSave={shop.saveSocial} />
        </FormFrame>
      )}
      {business && <ArticleSettingsSheet business={business} shop={shop} />}
    </AubeScreen>
  );
}

interface SectionProps {
  business: BusinessRow;
  shop: BoutiqueManage;
}

function Overview({ business, shop }: SectionProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { push } = useNavigation();
  const slug = business.boutique_slug;
  return (
    <GlassCard>
      <ItemName w={700} size="heading">
        {business.business_name}
      </ItemName>
      <AText size="detail" style={{ color: palette.muted }}>
        {t('boutiqueManage.stats', { count: shop.articles.length, categories: shop.categoryCount })}
      </AText>
      {slug && (
        <OutlineButton
          icon={icons.eye}
          label={t('boutiqueManage.previewButton')}
          onPress={() => push('Boutique', { slug })}
          style={styles.button}
        />
      )}
    </GlassCard>
  );
}

function MobileCard({ business, shop }: SectionProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const isOn = business.mobile_mode_enabled !== 0;
  const status = !isOn
    ? 'mobileInactive'
    : business.mobile_latitude === null
      ? 'mobileActiveNoPosition'
      : 'mobileActiveWithPosition';
  return (
    <GlassCard>
      <View style={styles.line}>
        <View style={styles.fill}>
          <AText w={600} size="item">
            {t('boutiqueManage.mobileLabel')}
          </AText>
          <AText size="detail" style={{ color: isOn ? palette.brand : palette.muted }}>
            {t(`boutiqueManage.${status}`)}
          </AText>
        </View>
        <Toggle
          label={t('boutiqueManage.mobileEnableToggle')}
          value={isOn}
          disabled={shop.mobileBusy}
          onValueChange={shop.toggleMobileMode}
        />
      </View>
      {isOn && (
        <>
          <View style={[styles.line, styles.available, { borderTopColor: palette.hairline }]}>
            <AText style={styles.fill}>{t('boutiqueManage.mobileAvailableToggle')}</AText>
            <Toggle
              label={t('boutiqueManage.mobileAvailableToggle')}
              value={business.mobile_availability !== 0}
              disabled={shop.mobileBusy}
              onValueChange={shop.toggleAvailability}
            />
          </View>
          <OutlineButton
            label={shop.mobileBusy ? '…' : t('boutiqueManage.mobileRefreshButton')}
            disabled={shop.mobileBusy}
            onPress={shop.refreshPosition}
            style={styles.button}
          />
        </>
      )}
      <FieldError>{shop.mobileError}</FieldError>
    </GlassCard>
  );
}

function Links() {
  const { t } = useTranslation();
  const { navigate } = useNavigation();
  const person = useParams<'BoutiqueManage'>();
  return (
    <ListCard>
      <ListRow
        wraps
        picture={<IconBadge d={icons.calendar} tone="green" size={42} />}
        title={t('boutiqueManage.calendarTitle')}
        subtitle={t('boutiqueManage.viewCalendar')}
        onPress={() => navigate('Calendar', person)}
      />
      <ListRow
        wraps
        picture={<IconBadge d={icons.star} tone="amber" size={42} />}
        title={t('boutiqueManage.customerReviewsTitle')}
        subtitle={t('boutiqueManage.viewAndReplyReviews')}
        onPress={() => navigate('ReviewsManagement', { businessId: person.businessId })}
      />
      <ListRow
        wraps
        picture={<IconBadge d={icons.eye} tone="blue" size={42} />}
        title={t('visage.title')}
        subtitle={t('visage.subtitle')}
        onPress={() => navigate('VisageBoutique', person)}
      />
    </ListCard>
  );
}

/** In pages, as thousands of them would hide what stands below. */
function Articles({ shop: { articles, select } }: { shop: BoutiqueManage }) {
  const { t } = useTranslation();
  const pages = useFilteredPages({}, () => articles);
  return (
    <>
      <SectionLabel>{t('boutiqueManage.articlesLabel')}</SectionLabel>
      {articles.length === 0 ? (
        <EmptyList>{t('boutique.noArticles')}</EmptyList>
      ) : (
        <ListCard mt={4}>
          {pages.entries.map((article) => (
            <ListRow
              key={article.id}
              picture={
                <ArticlePicture
                  article={article}
                  size={42}
                  without={<LetterTile name={article.name} size={42} />}
                />
              }
              title={article.name}
              tags={[
                article.category_name
                  ? { label: article.category_name, tone: 'green' }
                  : { label: t('boutique.assignCategory'), tone: 'grey' },
              ]}
              onPress={() => select(article.id)}
            />
          ))}
        </ListCard>
      )}
      {pages.remaining > 0 && (
        <View style={styles.more}>
          <LinkText
            label={t('boutiqueManage.moreArticles', { count: pages.remaining })}
            onPress={pages.showMore}
          />
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  available: { marginTop: 12, paddingTop: 12, borderTopWidth: 1 },
  button: { marginTop: 12 },
  more: { marginTop: 14 },
});
