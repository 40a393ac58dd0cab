/*
 * Lays out the first step of a sale and chooses its content from the mode and from whether the
 * cart has lines. The cart and the mode come from `useVente`, the creation form from
 * `useQuickArticle`, and the screen joins them: an article saved in the form is handed to
 * `vente.addCreated`. In create mode the form replaces everything below the header; otherwise the
 * user sees the search, the catalogue under an empty cart, or the filled cart with its total.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useAskBeforeLeaving } from '@/navigation/useAskBeforeLeaving';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { FormStep } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Notice } from '@/ui/notices';
import { AboveKeyboard, AubeScreen } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { ArticleList } from './ArticleList';
import { CartCard } from './CartCard';
import { QuickArticleForm } from './QuickArticleForm';
import { type QuickArticle, useQuickArticle } from './useQuickArticle';
import { useVente, type Vente } from './useVente';

/** The first step of a sale: its cart. */
export function VenteScreen() {
  const { t } = useTranslation();
  const vente = useVente();
  // Called here and not in the form, so that typed values and the list of lost questions outlive
  // the form when it leaves the screen. It needs the mode and `addCreated`, so `useVente` has to
  // run first.
  const article = useQuickArticle(vente.mode === 'create', vente.addCreated);
  // Either reason is enough. An article that was begun counts even when its form is out of view: a
  // name typed before going back to the cart is still kept, and leaving would lose it.
  useAskBeforeLeaving(vente.hasOwnChoices || article.isBegun, {
    title: t('vente.discardQuestion'),
    stay: t('vente.continue'),
    leave: t('common.discard'),
  });
  return (
    <AubeScreen>
      <AubeHeader
        title={t(vente.mode === 'create' ? 'vente.newArticle' : 'vente.title')}
        screen="Vente"
        onBack={vente.goBack}
      />
      <AboveKeyboard>
        {vente.mode === 'create' ? (
          <QuickArticleForm article={article} />
        ) : (
          <Selling vente={vente} article={article} />
        )}
      </AboveKeyboard>
    </AubeScreen>
  );
}

function Selling({ vente, article }: { vente: Vente; article: QuickArticle }) {
  const { t } = useTranslation();
  // Counts lines, not pieces. A line whose quantity is 0 while it is being typed still keeps the
  // card, and with it the focused field, on screen.
  const isEmpty = vente.cart.length === 0;
  // Shared by all the views below, so the notice about questions that weren't stored shows in each
  // of them. With an empty cart it holds that notice at most.
  const cart = (
    <>
      {article.lostQuestions.length > 0 && (
        <Notice tone="amber">
          {t('vente.questionsNotStored', { questions: article.lostQuestions.join(', ') })}
        </Notice>
      )}
      {!isEmpty && <CartCard {...vente} />}
    </>
  );
  // Tested before the empty cart, so searching looks the same with or without lines.
  if (vente.mode === 'search') return <ArticleList vente={vente} above={cart} searching />;
  // With nothing to sell yet, the catalogue itself is the view. `searching` is left out, so the
  // field doesn't take the focus and the list isn't scrolled past the empty cart's message.
  if (isEmpty) {
    return (
      <>
        <ArticleList
          vente={vente}
          above={
            <>
              {cart}
              <EmptyCart />
            </>
          }
        />
        <BottomBar>
          <HeroButton label={`+ ${t('vente.newArticle')}`} onPress={vente.openCreation} />
        </BottomBar>
      </>
    );
  }
  // Once there are lines, the catalogue gives way to them, and the two outlined buttons switch the
  // mode to get more articles.
  return (
    <FormStep
      bar={
        <>
          <Total amount={vente.total} />
          <HeroButton
            label={t('vente.validateSale')}
            onPress={vente.validate}
            disabled={!vente.canValidate}
          />
        </>
      }
    >
      {cart}
      <View style={styles.ways}>
        <OutlineButton label={t('vente.searchShort')} onPress={vente.openSearch} style={styles.fill} />
        <OutlineButton label={t('vente.newArticle')} onPress={vente.openCreation} style={styles.fill} />
      </View>
    </FormStep>
  );
}

/** Leaves most of the screen to the articles. */
function EmptyCart() {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <View style={styles.empty}>
      <View style={[styles.emptyDisc, { backgroundColor: palette.brandSoft }]}>
        <Icon d={icons.cart} color={palette.brand} size={32} />
      </View>
      <View style={styles.fill}>
        <AText w={700} size="lead" style={{ lineHeight: 23 }}>
          {t('vente.emptyTitle')}
        </AText>
        <AText size="detail" style={{ lineHeight: 19, marginTop: 2, color: palette.muted }}>
          {t('vente.emptyState')}
        </AText>
      </View>
    </View>
  );
}

/**
 * The automatic margin pushes the amount to the right edge, also when a long one wraps below its
 * label.
 */
function Total({ amount }: { amount: number }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  return (
    <View style={styles.total}>
      <AText w={500} size="item" style={{ color: palette.muted }}>
        {t('vente.total')}
      </AText>
      <AText w={700} size="amount" style={{ marginLeft: 'auto' }}>
        {format(amount)}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  ways: { flexDirection: 'row', gap: 10, marginHorizontal: 20, marginTop: 16 },
  empty: { flexDirection: 'row', alignItems: 'center', gap: 14, marginTop: 16, marginHorizontal: 24 },
  emptyDisc: { width: 68, height: 68, borderRadius: 34, alignItems: 'center', justifyContent: 'center' },
  total: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    columnGap: 12,
    paddingHorizontal: 6,
    paddingBottom: 8,
  },
});
