import { type ReactNode, useEffect, useRef, useState } from 'react';
import {
  FlatList,
  KeyboardAvoidingView,
  type LayoutChangeEvent,
  ScrollView,
  StyleSheet,
  View,
} from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { SearchBar } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LetterTile } from '@/ui/LetterTile';
import { Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { AubeScreen } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { CartCard } from './CartCard';
import type { CartArticle } from './cart';
import { QuickArticleForm } from './QuickArticleForm';
import { type QuickArticle, useQuickArticle } from './useQuickArticle';
import { useVente, type Vente } from './useVente';

/** The first step of a sale: its cart. */
export function VenteScreen() {
  const { t } = useTranslation();
  const vente = useVente();
  const article = useQuickArticle(vente.addCreated);
  return (
    <AubeScreen>
      <AubeHeader
        title={t(vente.mode === 'create' ? 'vente.newArticle' : 'vente.title')}
        screen="Vente"
        onBack={vente.goBack}
      />
      <KeyboardAvoidingView behavior="padding" style={styles.fill}>
        {vente.mode === 'create' ? (
          <>
            <QuickArticleForm article={article} />
            {article.error && <Notice>{article.error}</Notice>}
            <BottomBar>
              <HeroButton
                label={t('vente.addToSale')}
                onPress={article.save}
                disabled={!article.canSave}
                loading={article.busy}
              />
            </BottomBar>
          </>
        ) : (
          <Selling vente={vente} article={article} />
        )}
      </KeyboardAvoidingView>
    </AubeScreen>
  );
}

function Selling({ vente, article }: { vente: Vente; article: QuickArticle }) {
  const { t } = useTranslation();
  const isEmpty = vente.cart.length === 0;
  const cart = (
    <>
      {article.lostQuestions.length > 0 && (
        <Notice tone="amber">
          {t('vente.questionsNotStored', { questions: article.lostQuestions.join(', ') })}
        </Notice>
      )}
      {!isEmpty && <CartCard cart={vente.cart} onChangeQuantity={vente.changeQuantity} />}
    </>
  );
  if (vente.mode === 'search') return <ArticleList vente={vente} above={cart} searching />;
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
  return (
    <>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={styles.fill}
        contentContainerStyle={styles.content}
      >
        {cart}
        <View style={styles.ways}>
          <OutlineButton label={t('vente.searchShort')} onPress={vente.openSearch} style={styles.fill} />
          <OutlineButton label={t('vente.newArticle')} onPress={vente.openCreation} style={styles.fill} />
        </View>
      </ScrollView>
      <BottomBar>
        <Total amount={vente.total} />
        <HeroButton label={t('vente.validateSale')} onPress={vente.validate} />
      </BottomBar>
    </>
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
        <AText w={700} style={{ fontSize: 18, lineHeight: 23 }}>
          {t('vente.emptyTitle')}
        </AText>
        <AText style={{ fontSize: 14, lineHeight: 19, marginTop: 2, color: palette.muted }}>
          {t('vente.emptyState')}
        </AText>
      </View>
    </View>
  );
}

/** What the card above the search field throws below itself. */
const SHADOW = 8;

interface ArticleListProps {
  vente: Vente;
  above: ReactNode;
  /** Opened to search: the field has the focus and stands at the top, with what is above it scrolled away. */
  searching?: boolean;
}

function ArticleList({ vente, above, searching = false }: ArticleListProps) {
  const { t } = useTranslation();
  const list = useRef<FlatList>(null);
  const [heights, setHeights] = useState({ list: 0, above: 0 });
  const measure = (part: keyof typeof heights) => (event: LayoutChangeEvent) => {
    const { height } = event.nativeEvent.layout;
    setHeights((known) => ({ ...known, [part]: height }));
  };
  useEffect(() => {
    if (searching) list.current?.scrollToOffset({ offset: heights.above + SHADOW, animated: false });
  }, [searching, heights]);
  return (
    <FlatList
      ref={list}
      data={vente.found}
      keyExtractor={({ article }) => article.id}
      renderItem={({ item }) => <ArticleRow article={item.article} onPress={() => vente.add(item.article)} />}
      keyboardShouldPersistTaps="handled"
      onLayout={measure('list')}
      style={styles.fill}
      contentContainerStyle={[
        styles.content,
        searching && { minHeight: heights.list + heights.above + SHADOW },
      ]}
      ListHeaderComponent={
        <>
          <View onLayout={measure('above')}>{above}</View>
          <SearchBar
            autoFocus={searching}
            placeholder={t('vente.searchArticle')}
            value={vente.query}
            onChangeText={vente.setQuery}
            style={{ marginBottom: 4 }}
          />
        </>
      }
      ListEmptyComponent={vente.catalogueIsEmpty ? <EmptyList>{t('vente.emptyCatalogue')}</EmptyList> : null}
    />
  );
}

function ArticleRow({ article, onPress }: { article: CartArticle; onPress: () => void }) {
  const { palette } = useAube();
  const price = useAmountFormat()(article.selling_price);
  return (
    <Press
      label={`${article.name}, ${price}`}
      onPress={onPress}
      style={[styles.article, { backgroundColor: palette.glass }]}
    >
      <LetterTile name={article.name} size={42} />
      <AText w={500} numberOfLines={1} ellipsizeMode="middle" style={{ flex: 1, fontSize: 16 }}>
        {article.name}
      </AText>
      <AText w={600} style={{ fontSize: 16, color: palette.brand }}>
        {price}
      </AText>
    </Press>
  );
}

function Total({ amount }: { amount: number }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  return (
    <View style={styles.total}>
      <AText w={500} style={{ fontSize: 17, color: palette.muted }}>
        {t('vente.total')}
      </AText>
      <AText w={700} style={{ fontSize: 26 }}>
        {format(amount)}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingBottom: 24 },
  ways: { flexDirection: 'row', gap: 10, marginHorizontal: 20, marginTop: 16 },
  empty: { flexDirection: 'row', alignItems: 'center', gap: 14, marginTop: 16, marginHorizontal: 24 },
  emptyDisc: { width: 68, height: 68, borderRadius: 34, alignItems: 'center', justifyContent: 'center' },
  article: {
    marginHorizontal: 20,
    marginTop: 8,
    minHeight: 58,
    borderRadius: 20,
    paddingVertical: 8,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  total: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    paddingHorizontal: 6,
    paddingBottom: 8,
  },
});
