import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import type { StockCardDetail, StockCardMovement } from '@/services/catalogue/stock';
import { formatDateTime } from '@/services/dates';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { Field } from '@/ui/fields';
import { DiagonalFill } from '@/ui/gradient';
import { AubeHeader } from '@/ui/header';
import { LongListCard } from '@/ui/ListCard';
import { LoadingBars } from '@/ui/LoadingBars';
import { Notice } from '@/ui/notices';
import { AboveKeyboard, AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { unitLabel } from '@/ui/unitLabel';
import { useBusinessPermission } from '@/ui/useBusinessPermission';
import { useNextKey } from '@/ui/useNextKey';
import { STOCK_STATES, stockColors } from './stockStates';
import { type StockCard, useStockCard } from './useStockCard';

/** One product's stock, what was moved, and the ways to change it. */
export function StockCardScreen() {
  const { t } = useTranslation();
  const card = useStockCard(useParams<'StockCard'>());
  const { detail } = card;
  const scrollEnd = useScrollEnd();
  if (!detail) {
    return (
      <AubeScreen>
        <AubeHeader title={t('stock.title')} screen="StockCard" />
        <LoadingBars count={1} height={180} />
      </AubeScreen>
    );
  }
  return (
    <AubeScreen>
      <AubeHeader title={detail.article.name} screen="StockCard" />
      <AboveKeyboard>
        <LongListCard
          data={detail.movements}
          keyExtractor={(movement) => movement.id}
          renderItem={({ item }) => <MovementRow movement={item} />}
          contentContainerStyle={{ paddingBottom: scrollEnd }}
          ListHeaderComponent={
            <>
              <StockBlock detail={detail} />
              {card.adjusting ? <Adjustment card={card} /> : <Actions card={card} />}
              {card.error && <Notice>{card.error}</Notice>}
              <SectionLabel>{t('stockCard.movementsHistory')}</SectionLabel>
            </>
          }
          ListEmptyComponent={<EmptyList>{t('stockCard.emptyMovements')}</EmptyList>}
        />
      </AboveKeyboard>
    </AubeScreen>
  );
}

function StockBlock({ detail }: { detail: StockCardDetail }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { article, currentStock, state } = detail;
  const { text, fill } = stockColors(palette, state);
  return (
    <View style={styles.block}>
      <DiagonalFill colors={fill} flat={fill[0]} />
      <AText w={500} size="message" style={{ color: palette.ink2 }}>
        {t('stockCard.availableQuantity')}
      </AText>
      <AText w={700} style={{ fontSize: 46, lineHeight: 56, color: text }}>
        {currentStock}
        <AText w={600} size="heading" style={{ color: text }}>
          {` ${unitLabel(article.unit_of_measure, t)}`}
        </AText>
      </AText>
      <View style={styles.blockFoot}>
        <Tag
          label={t(STOCK_STATES[state].text)}
          tone={STOCK_STATES[state].tone}
          style={{ backgroundColor: palette.glass }}
        />
        {article.low_stock_threshold !== null && (
          <AText w={500} size="message" style={{ color: palette.ink2 }}>
            {`${t('stockCard.thresholdLabel')} : ${article.low_stock_threshold}`}
          </AText>
        )}
      </View>
    </View>
  );
}

function Actions({ card }: { card: StockCard }) {
  const { t } = useTranslation();
  const { businessId, userId, articleId } = useParams<'StockCard'>();
  const navigation = useNavigation();
  const mayRestock = useBusinessPermission(businessId, userId, 'REAPPRO_GERER').allowed;
  const mayAdjust = useBusinessPermission(businessId, userId, 'STOCK_MOUVEMENTS_FAIRE').allowed;
  if (!mayRestock && !mayAdjust) return null;
  return (
    <GlassCard pad={[16, 16]} style={{ gap: 12 }}>
      {mayRestock && (
        <HeroButton
          label={t('stockCard.reapproButton')}
          onPress={() => {
            card.setAdjusting(false);
            navigation.navigate('ReapproEntry', { businessId, userId, articleId });
          }}
        />
      )}
      {mayAdjust && (
        <OutlineButton label={t('stockCard.adjustButton')} onPress={() => card.setAdjusting(true)} />
      )}
    </GlassCard>
  );
}

function Adjustment({ card }: { card: StockCard }) {
  const { t } = useTranslation();
  const next = useNextKey(['quantity', 'threshold'], card.canConfirm && card.confirm);
  return (
    <GlassCard pad={[8, 16, 18]}>
      <Field
        {...next('quantity')}
        autoFocus
        selectTextOnFocus
        label={t('stockCard.actualQuantity')}
        keyboardType="decimal-pad"
        value={card.quantity}
        onChangeText={card.setQuantity}
      />
      <Field
        {...next('threshold')}
        selectTextOnFocus
        label={t('stockCard.thresholdLabel')}
        keyboardType="decimal-pad"
        value={card.threshold}
        onChangeText={card.setThreshold}
        error={card.thresholdMissing ? t('stockCard.thresholdRequired') : null}
      />
      <View style={{ marginTop: 18, gap: 16 }}>
        <HeroButton
          label={t('stockCard.confirmAdjust')}
          disabled={!card.canConfirm}
          loading={card.busy}
          onPress={card.confirm}
        />
        <LinkText label={t('common.cancel')} onPress={() => !card.busy && card.setAdjusting(false)} />
      </View>
    </GlassCard>
  );
}

const MOVEMENT_TEXTS = {
  SALE: 'stockCard.movementSale',
  INITIAL_STOCK: 'stockCard.movementStockIn',
  RESTOCK: 'stockCard.movementStockIn',
  CORRECTION: 'stockCard.movementCorrection',
  SALE_CANCELLATION: 'stockCard.movementSaleCancellation',
} as const;

function MovementRow({ movement }: { movement: StockCardMovement }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const isIn = movement.direction === 'IN';
  return (
    <View style={styles.movement}>
      <View style={{ flex: 1, gap: 2 }}>
        <AText w={600} size="body">
          {t(MOVEMENT_TEXTS[movement.movement_type])}
        </AText>
        <AText size="caption" style={{ color: palette.muted }}>
          {`${formatDateTime(movement.movement_date, language)} · ${t('stockCard.after', { value: movement.quantityAfter })}`}
        </AText>
      </View>
      <AText w={700} size="lead" style={{ color: isIn ? palette.brand : palette.red.accent }}>
        {`${isIn ? '+' : '−'}${movement.quantity}`}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  block: {
    marginTop: 16,
    marginHorizontal: 20,
    borderRadius: 26,
    overflow: 'hidden',
    paddingVertical: 18,
    paddingHorizontal: 20,
  },
  blockFoot: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12, marginTop: 6 },
  movement: {
    paddingVertical: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
});
