/*
 * Draws the floating bars that carry a filled cart onward from the shop page. Two of them, for
 * ordering and for filling a quote, put their own texts into one shared dark bar; the third shows
 * a recommended cart as a card that folds into a single line. The cart and the callbacks come from
 * the caller, and the only state held here is whether the card is folded. Each bar places itself
 * absolutely above the bottom inset, so the page beneath must leave room at its end.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/I18nProvider';
import { type CartLine, getCartCount, getCartTotal } from '@/services/shop/cart';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AText, getTextScale, ItemName } from '@/ui/text';
import { colors } from '@/ui/tokens';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { ArticlePhoto, LookButton } from './look';

/** What a page under a bar leaves free at its end. */
export const BAR_HEIGHT = 84;

/**
 * The texts arrive already translated and formatted, so the bar itself knows nothing of carts.
 */
interface CartBarProps {
  text: string;
  /**
   * Left out by ResourceBar, which shows a count and no price.
   */
  amount?: string;
  action: string;
  onPress: () => void;
}

/** The dark bar over the end of the page that carries the cart on. */
function CartBar({ text, amount, action, onPress }: CartBarProps) {
  // Lifts the bar clear of the system's bottom area. At its least height of 60 it ends 12 + 60 =
  // 72 above that inset, which leaves 12 of the 84 in BAR_HEIGHT as space between the page's end
  // and the bar.
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.float, styles.bar, { bottom: bottom + 12 }]}>
      <View style={styles.barTexts}>
        <AText w={600} size="message" style={styles.white}>
          {text}
        </AText>
        {amount && (
          <AText w={700} size="message" style={styles.white}>
            {amount}
          </AText>
        )}
      </View>
      <LookButton main label={action} onPress={onPress} style={{ flexShrink: 1 }} />
    </View>
  );
}

/**
 * Nothing here looks at whether the cart is empty: the caller mounts a bar only when there are
 * lines in it.
 */
interface CartProps {
  cart: readonly CartLine[];
  onConfirm: () => void;
}

export function OrderBar({ cart, onConfirm }: CartProps) {
  const { t } = useTranslation();
  // Follows the currency set around the shop by AmountsIn, so the bar has to be rendered inside it
  // to show the business's own currency.
  const format = useAmountFormat();
  return (
    <CartBar
      text={`Panier · ${getCartCount(cart)}`}
      amount={format(getCartTotal(cart))}
      action={t('commander.submitButton')}
      onPress={onConfirm}
    />
  );
}

/** Gives the cart to the quote for which it was filled. */
export function ResourceBar({ cart, onConfirm }: CartProps) {
  // The count goes into the translation as a parameter, which lets each language place it and
  // choose its plural.
  const { t } = useTranslation();
  return (
    <CartBar
      text={t('quoteForm.resourceCartLabel', { count: getCartCount(cart) })}
      action={t('quoteForm.validateResourceCartButton')}
      onPress={onConfirm}
    />
  );
}

interface RecommendedCartProps extends CartProps {
  /**
   * Takes the new quantity itself and not a difference.
   */
  updateQuantity: (articleId: string, quantity: number) => void;
}

/** The cart that somebody has recommended, in the app's own colours: it doesn't come from the shop. */
export function RecommendedCart({ cart, updateQuantity, onConfirm }: RecommendedCartProps) {
  const { t } = useTranslation();
  const format = useAmountFormat();
  const { bottom } = useSafeAreaInsets();
  // Starts unfolded so that the buyer sees what was recommended before paying. The choice lasts
  // while the card is mounted: once the cart is emptied the caller removes the card, and the next
  // one starts open again.
  const [collapsed, setCollapsed] = useState(false);
  // Formatted once for the folded line and the open card, so both show the same amount.
  const total = format(getCartTotal(cart));
  // Shared by both forms, which keeps the bottom edge still when the card folds.
  const place = [styles.float, { bottom: bottom + 12 }];

  if (collapsed) {
    // Counts lines, not units: one line with a quantity of 5 reads "1 article", two lines read "2
    // articles". The sparkle is added only to the visible text, so a screen reader hears the plain
    // summary.
    const summary = `${cart.length} article${cart.length > 1 ? 's' : ''} · ${total}`;
    return (
      <View style={[place, styles.folded]}>
        <Press
          label={summary}
          aria-expanded={false}
          onPress={() => setCollapsed(false)}
          style={styles.foldedText}
        >
          <AText w={600} size="message" numberOfLines={1} style={styles.white}>
            {`✨ ${summary}`}
          </AText>
        </Press>
        <Press label={t('boutique.pay')} onPress={onConfirm} style={[styles.pay, { paddingHorizontal: 22 }]}>
          <AText w={700} size="message" style={styles.white}>
            {t('boutique.pay')}
          </AText>
        </Press>
      </View>
    );
  }

  // The translated title serves as the spoken label as it is; only the drawn text is put in
  // capitals, since some screen readers spell capitals out.
  const title = t('boutique.recommendedCart');
  return (
    <View style={[place, styles.card]}>
      <Press label={title} aria-expanded onPress={() => setCollapsed(true)} style={styles.head}>
        <AText size="body">✨</AText>
        <AText w={700} size="caption" style={[styles.white, { flex: 1, letterSpacing: 1 }]}>
          {title.toUpperCase()}
        </AText>
        <Icon d={icons.down} color="#FFFFFF" size={20} stroke={2.2} />
      </Press>
      <ScrollView style={{ maxHeight: 210 }} keyboardShouldPersistTaps="handled">
        {cart.map((line, index) => (
          <RecommendedLine
            key={index}
            line={line}
            onChange={(quantity) => updateQuantity(line.article.id, quantity)}
          />
        ))}
      </ScrollView>
      <View style={styles.total}>
        <AText size="body" style={{ color: colors.text, flex: 1 }}>
          Total
        </AText>
        <AText w={700} size="figure" style={{ color: colors.text }}>
          {total}
        </AText>
      </View>
      <Press label={t('boutique.payNow')} onPress={onConfirm} style={[styles.pay, { margin: 14 }]}>
        <AText w={700} size="item" style={styles.white}>
          {t('boutique.payNow')}
        </AText>
      </Press>
    </View>
  );
}

interface RecommendedLineProps {
  line: CartLine;
  onChange: (quantity: number) => void;
}

/**
 * Keeps no quantity of its own: it shows the cart's and passes the wanted one up, then is drawn
 * again with the result. With no state here, keys by position in the list above carry nothing over
 * from a removed line to the one that takes its place.
 */
function RecommendedLine({ line: { article, quantity }, onChange }: RecommendedLineProps) {
  const { t } = useTranslation();
  const format = useAmountFormat();
  // The next quantity is worked out from the one on screen. At 3 the buttons ask for 2 and 4; at 1
  // the minus asks for 0, the same value with which CartSection's remove button takes a line out.
  // The article's name is in the label because the signs alone would sound the same on each line.
  const step = (sign: string, label: string, next: number) => (
    <Press label={`${label}, ${article.name}`} repeats onPress={() => onChange(next)} style={styles.step}>
      <AText w={700} size="lead" style={{ color: colors.primary }}>
        {sign}
      </AText>
    </Press>
  );
  return (
    <View style={styles.line}>
      <View style={styles.photo}>
        <ArticlePhoto article={article} letterSize={18} plain={colors.primary} />
      </View>
      <View style={{ flex: 1 }}>
        <ItemName w={600} size="message" style={{ color: colors.text }}>
          {article.name}
        </ItemName>
        <AText size="caption" style={{ color: '#6B6B72' }}>
          {`${format(article.selling_price)} / unité`}
        </AText>
      </View>
      <View style={styles.steps}>
        {step('−', t('boutique.less'), quantity - 1)}
        <AText w={600} size="message" style={{ color: colors.text, minWidth: 22, textAlign: 'center' }}>
          {quantity}
        </AText>
        {step('+', t('boutique.more'), quantity + 1)}
      </View>
    </View>
  );
}

/**
 * The shadow properties are for iOS, and elevation gives Android its own shadow.
 */
const shadow = {
  shadowColor: '#000000',
  shadowOpacity: 0.22,
  shadowRadius: 14,
  shadowOffset: { width: 0, height: 6 },
  elevation: 8,
};

/**
 * Built once when the module loads, so the text scale used in barTexts is read at that moment. The
 * basis of 78 grows with it: at a scale of 1.5 it is 117, and the amount wraps under the count
 * sooner. The head repeats the card's radius of 24 on its top corners because the card doesn't
 * clip its content.
 */
const styles = StyleSheet.create({
  white: { color: '#FFFFFF' },
  float: { position: 'absolute', left: 12, right: 12, ...shadow },
  bar: {
    minHeight: 60,
    borderRadius: 30,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: 20,
    paddingRight: 8,
    paddingVertical: 8,
    backgroundColor: '#1B1530',
  },
  /** On a narrow phone a large amount goes under the count. */
  barTexts: {
    flexGrow: 1,
    flexBasis: 78 * getTextScale(),
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: 8,
  },
  folded: {
    minHeight: 56,
    borderRadius: 28,
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: 6,
    backgroundColor: colors.primary,
  },
  foldedText: { flex: 1, minHeight: 56, justifyContent: 'center', paddingHorizontal: 20 },
  pay: {
    minHeight: 44,
    borderRadius: 26,
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: 8,
    backgroundColor: colors.accent,
  },
  card: { borderRadius: 24, backgroundColor: '#FFFFFF' },
  head: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    backgroundColor: colors.primary,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 14, paddingVertical: 8 },
  photo: { width: 44, height: 44, borderRadius: 12, overflow: 'hidden' },
  steps: { flexDirection: 'row', alignItems: 'center', borderRadius: 20, backgroundColor: '#EEF0EA' },
  step: { width: 38, height: 40, alignItems: 'center', justifyContent: 'center' },
  total: {
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: 14,
    paddingTop: 10,
    borderTopWidth: 1,
    borderStyle: 'dashed',
    borderColor: colors.border,
  },
});
