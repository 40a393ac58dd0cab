import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { hasPermission, useSession } from '@/services/accounts/session';
import { computeState } from '@/services/catalogue/stock';
import { BackButton, HeaderRow, RoundButton } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { AmountRow, Notice } from '@/ui/notices';
import { GlassCard } from '@/ui/screen';
import { TraceabilityHistory } from '@/ui/TraceabilityHistory';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { unitLabel } from '@/ui/unitLabel';
import { useAmountFormat } from '@/ui/useAmountFormat';
import type { PhotoChange } from '@/ui/usePhotoChange';
import { ActionCard } from './ActionCard';
import { ArticlePhoto } from './ArticlePhoto';
import { PhotoMessage } from './articlePieces';
import { BookingDeposit } from './BookingDeposit';
import { StatusPill } from './StatusPill';
import type { ShownArticle } from './useArticle';

/** Changes of these columns stay out of the history: it tells of names and prices. */
const UNTOLD_COLUMNS = [
  'description',
  'unit_of_measure',
  'low_stock_threshold',
  'requires_date',
  'requires_time',
  'requires_gps',
  'requires_people_count',
  'requires_duration',
  'requires_comment',
  'available_colors',
  'available_sizes',
  'category_id',
];

/** What an article is, and what can be done with it. */
export function ArticleCard({ state, photo }: { state: ShownArticle; photo: PhotoChange }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { bottom } = useSafeAreaInsets();
  const format = useAmountFormat();
  const { article, stock, tracked } = state.shown;
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: bottom + 32 }}>
      <Picture state={state} photo={photo} />
      <PhotoMessage>{photo.message}</PhotoMessage>
      <Pills state={state} />
      {state.error && <Notice>{state.error}</Notice>}
      <GlassCard>
        <Caption>{t('article.priceLabel')}</Caption>
        <AText w={700} style={{ fontSize: 32, color: palette.brand }}>
          {format(article.selling_price)}
        </AText>
      </GlassCard>
      {article.description ? (
        <GlassCard>
          <Caption>{t('article.descriptionLabel')}</Caption>
          <AText size="body" style={{ lineHeight: 23 }}>
            {article.description}
          </AText>
        </GlassCard>
      ) : null}
      {tracked && (
        <GlassCard>
          <Caption>{t('article.stockTitle')}</Caption>
          <AmountRow
            label={t('article.availableQuantity')}
            value={`${stock} ${unitLabel(article.unit_of_measure, t)}`}
          />
          {article.low_stock_threshold !== null && (
            <AmountRow label={t('article.thresholdLabel')} value={String(article.low_stock_threshold)} />
          )}
        </GlassCard>
      )}
      <Actions state={state} />
      <View style={{ marginHorizontal: 20, marginTop: 20 }}>
        <TraceabilityHistory
          key={article.updated_at}
          collapsible
          entityType="ARTICLE"
          entityId={article.id}
          createdAt={article.created_at}
          fieldLabels={{ name: t('article.nameLabel'), selling_price: t('catalogue.pricePlaceholder') }}
          technicalFields={UNTOLD_COLUMNS}
        />
      </View>
    </ScrollView>
  );
}

function Caption({ children }: { children: string }) {
  const { palette } = useAube();
  return (
    <AText w={600} style={[styles.caption, { color: palette.muted }]}>
      {children.toUpperCase()}
    </AText>
  );
}

function Picture({ state, photo }: { state: ShownArticle; photo: PhotoChange }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { article } = state.shown;
  return (
    <ArticlePhoto article={article} style={styles.picture}>
      <HeaderRow>
        <BackButton />
        <View style={{ flex: 1 }} />
        <RoundButton
          label={t(article.photo_uri ? 'article.replacePhoto' : 'article.addPhoto')}
          onPress={photo.pick}
          disabled={photo.busy}
        >
          {photo.busy ? (
            <ActivityIndicator size={20} color={palette.brand} />
          ) : (
            <Icon d={icons.camera} color={palette.ink} size={21} stroke={2} />
          )}
        </RoundButton>
      </HeaderRow>
      <View style={styles.foot}>
        <AText w={700} accessibilityRole="header" style={styles.name}>
          {article.name}
        </AText>
        <AText w={500} style={styles.type}>
          {t(article.article_type === 'PRODUCT' ? 'vente.product' : 'vente.service')}
        </AText>
      </View>
    </ArticlePhoto>
  );
}

const STOCK_PILLS = {
  OUT: { text: 'catalogue.stockOut', tone: 'amber' },
  LOW: { text: 'catalogue.stockLow', tone: 'amber' },
  NORMAL: { text: 'catalogue.stockOk', tone: 'green' },
} as const;

function Pills({ state }: { state: ShownArticle }) {
  const { t } = useTranslation();
  const { article, stock, tracked, links } = state.shown;
  const stockPill = tracked
    ? STOCK_PILLS[computeState(stock, article.low_stock_threshold)]
    : ({ text: 'catalogue.notIntegrated', tone: 'grey' } as const);
  const visible = article.boutique_visible !== 0;
  return (
    <View style={styles.pills}>
      {article.article_type === 'PRODUCT' && (
        <StatusPill icon={icons.box} label={t(stockPill.text)} tone={stockPill.tone} />
      )}
      <StatusPill
        icon={visible ? icons.eye : icons.eyeOff}
        label={t(visible ? 'article.statusPublic' : 'article.statusPrivate')}
        tone={visible ? 'green' : 'grey'}
        onPress={state.toggleVisible}
        busy={state.switching}
      />
      <StatusPill icon={icons.picture} label={t('article.mediaCount', { count: links.length })} tone="grey" />
    </View>
  );
}

function Actions({ state }: { state: ShownArticle }) {
  const { t } = useTranslation();
  const session = useSession();
  const navigation = useNavigation();
  const params = useParams<'Article'>();
  const isProduct = state.shown.article.article_type === 'PRODUCT';
  const mayMoveStock = hasPermission(session, 'STOCK_MOUVEMENTS_FAIRE');
  const mayEdit = hasPermission(session, 'REAPPRO_GERER');

  return (
    <>
      {isProduct && mayMoveStock && state.shown.tracked && (
        <ActionCard
          icon={icons.box}
          tone="green"
          label={t('article.manageStock')}
          subtitle={t('article.manageStockSub')}
          onPress={() => navigation.navigate('StockCard', params)}
        />
      )}
      {isProduct && mayMoveStock && !state.shown.tracked && (
        <ActionCard
          icon={icons.plus}
          tone="green"
          label={t('article.integrateAction')}
          subtitle={t('article.integrateActionSub')}
          onPress={() => state.goTo('integrate')}
        />
      )}
      {isProduct && mayEdit && (
        <ActionCard
          icon={icons.tag}
          tone="amber"
          label={t('articleRecipe.title')}
          subtitle={t('article.priceJusteSub')}
          onPress={() => navigation.navigate('ArticleBatch', params)}
        />
      )}
      {!isProduct && hasPermission(session, 'BOUTIQUE_GERER') && <BookingDeposit state={state} />}
      {mayEdit && (
        <ActionCard
          icon={icons.edit}
          tone="blue"
          label={t('article.editButton')}
          subtitle={t('article.editButtonSub')}
          onPress={() => state.goTo('edit')}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  picture: { minHeight: 320 },
  // However long the name is, it begins below the drawing.
  foot: { marginTop: 'auto', paddingTop: 148, paddingHorizontal: 20, paddingBottom: 18, gap: 2 },
  name: { fontSize: textSize.headline, lineHeight: 34, color: '#FFFFFF' },
  type: { fontSize: textSize.body, color: 'rgba(255, 255, 255, .88)' },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginHorizontal: 20, marginTop: 16 },
  caption: { fontSize: textSize.small, letterSpacing: 1.2, marginBottom: 4 },
});
