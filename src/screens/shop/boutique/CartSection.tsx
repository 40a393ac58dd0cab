/*
 * Shows the cart as a card among the articles, where quantities can be changed or lines removed,
 * and ends it with the button that carries it on. Changes go up through updateQuantity, and the
 * new cart comes back as a prop, so no copy of it is kept here. When the route names a
 * recommendation program, the caller's action gives way to making a link from the cart and then
 * sending it. That link is held by the caller, which lets it survive this card being unmounted.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createCommissionProgramLink } from '@/api/commissions';
import { BOUTIQUE_BASE_URL } from '@/api/config';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { shareText } from '@/platform/share';
import { type CartLine, getCartTotal, lineTotal } from '@/services/shop/cart';
import { AInput } from '@/ui/fields';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { Press } from '@/ui/press';
import { AText, ItemName } from '@/ui/text';
import { textSize } from '@/ui/tokens';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { LookButton, LookCard, LookText, useLook } from './look';

interface CartSectionProps {
  cart: readonly CartLine[];
  updateQuantity: (articleId: string, quantity: number) => void;
  /** What its button says and does, but where the cart is recommended. */
  action: { label: string; onPress: () => void };
  /** The link that recommends a cart, once it is made. */
  link: string | null;
  /**
   * The caller has to store the link and pass it back as link; only then do the sharing buttons
   * appear.
   */
  onLink: (link: string) => void;
}

/** The cart among the articles: what is in it, and how it goes on. */
export function CartSection({ cart, updateQuantity, action, link, onLink }: CartSectionProps) {
  const { t } = useTranslation();
  const format = useAmountFormat();
  const look = useLook();
  // Its presence alone decides what the foot of the card offers: recommending the cart, or the
  // caller's action.
  const { recommendationProgramId } = useParams<'Boutique'>();
  return (
    <LookCard style={{ marginHorizontal: 16, marginTop: 14 }}>
      <LookText w={700} size="lead" accessibilityRole="header">
        {t('commander.cartSectionTitle')}
      </LookText>
      {cart.map((line) => {
        // The id keys the line and addresses each change to it, so the cart is expected to hold an
        // article on one line only. Removing is a change of quantity to 0, with no callback of its
        // own.
        const { id, name, selling_price: price } = line.article;
        return (
          <View key={id} style={[styles.line, { borderColor: look.hair }]}>
            <View style={styles.row}>
              <ItemName w={600} size="body" style={{ color: look.ink, flex: 1 }}>
                {name}
              </ItemName>
              <Press
                label={`${t('commander.removeLine')}, ${name}`}
                hitSlop={14}
                onPress={() => updateQuantity(id, 0)}
              >
                <LookText w={600} size="detail" tone="accent">
                  {t('commander.removeLine')}
                </LookText>
              </Press>
            </View>
            <View style={styles.row}>
              <LookText size="detail" tone="muted" style={{ flex: 1 }}>
                {t('commander.perUnit', { amount: format(price) })}
              </LookText>
              <QuantityControl line={line} onChange={(quantity) => updateQuantity(id, quantity)} />
            </View>
            <LookText size="detail" style={{ textAlign: 'right' }}>
              {t('vente.subtotal', { amount: format(lineTotal(line)) })}
            </LookText>
          </View>
        );
      })}
      <View style={[styles.row, styles.total]}>
        <LookText w={700} size="lead" style={{ flex: 1 }}>
          {t('commander.totalLabel')}
        </LookText>
        <LookText w={700} size="lead" tone="accent">
          {format(getCartTotal(cart))}
        </LookText>
      </View>
      {recommendationProgramId ? (
        <RecommendActions programId={recommendationProgramId} cart={cart} link={link} onLink={onLink} />
      ) : (
        <LookButton main large {...action} />
      )}
    </LookCard>
  );
}

interface QuantityControlProps {
  line: CartLine;
  onChange: (quantity: number) => void;
}

/**
 * The field has no draft: each keystroke goes to the cart at once and the field shows what comes
 * back. What isn't a digit is stripped first, so "1 2a" becomes 12 and neither a sign nor a
 * decimal point can get through. Six characters at most can be typed, which makes 999999 the
 * largest number entered by hand.
 */
function QuantityControl({ line, onChange }: QuantityControlProps) {
  const { t } = useTranslation();
  const look = useLook();
  const { quantity, article } = line;
  // Both buttons send a whole new quantity: from 3 they send 2 or 4, and minus at 1 sends 0, as
  // the remove button does.
  const step = (sign: string, label: string, next: number) => (
    <Press
      label={`${label}, ${article.name}`}
      repeats
      hitSlop={4}
      onPress={() => onChange(next)}
      style={[styles.step, { backgroundColor: look.soft }]}
    >
      <AText w={700} size="lead" style={{ color: look.softInk }}>
        {sign}
      </AText>
    </Press>
  );
  return (
    <View style={styles.control}>
      {step('−', t('boutique.less'), quantity - 1)}
      <AInput
        aria-label={`${t('boutique.quantity')}, ${article.name}`}
        value={String(quantity)}
        // Whoever types replaces the number: an emptied field takes the line out of the cart.
        selectTextOnFocus
        keyboardType="number-pad"
        maxLength={6}
        onChangeText={(text) => onChange(Number(text.replace(/\D/g, '')))}
        style={[styles.quantity, { color: look.ink }]}
      />
      {step('+', t('boutique.more'), quantity + 1)}
    </View>
  );
}

/** Makes a link that holds the cart as it is now, and sends it. */
function RecommendActions({
  programId,
  cart,
  link,
  onLink,
}: Pick<CartSectionProps, 'cart' | 'link' | 'onLink'> & { programId: string }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { slug, recommendationIdentityId } = useParams<'Boutique'>();
  const { tellFailure } = useOutcomeDialogs();
  // Drives the button's loading state during the request.
  const [busy, setBusy] = useState(false);

  const recommend = async () => {
    setBusy(true);
    // Only ids and quantities are sent, no prices or names: two units of article "a" go out as {
    // articleId: 'a', quantity: 2 }.
    const items = cart.map(({ article, quantity }) => ({ articleId: article.id, quantity }));
    const { data, errorMessage } = await createCommissionProgramLink(
      programId,
      items,
      recommendationIdentityId,
    );
    setBusy(false);
    // The link leads back to this same shop by its slug, with the token in rec standing for the
    // cart. A token "abc" gives an address ending in ?rec=abc. On failure onLink isn't called, so
    // the recommend button stays and can be pressed again.
    if (data) onLink(`${BOUTIQUE_BASE_URL}/boutique/${slug}?rec=${data.linkToken}`);
    else void tellFailure(errorMessage);
  };

  // A link in hand replaces the button that makes one, so going back and forth between tabs
  // doesn't create a second.
  if (!link) {
    return <LookButton main large label={t('boutique.recommendButton')} loading={busy} onPress={recommend} />;
  }
  return (
    <View style={[styles.row, { gap: 10 }]}>
      <LookButton
        main
        label={t('receipt.send')}
        onPress={() => navigation.navigate('ShareToConversation', { content: link })}
        style={{ flex: 1 }}
      />
      <LookButton
        label={t('boutique.shareButton')}
        onPress={() => {
          // A share that is rejected ends here without a message. The link is still held, so the
          // buyer can press again or send it in a conversation.
          shareText(link).catch(() => {});
        }}
        style={{ flex: 1 }}
      />
    </View>
  );
}

/**
 * The step circles of 38 reach 46 with their hitSlop of 4 on each side. The quantity field drops
 * its vertical padding because Android's default would cut into the digits at a fixed height.
 */
const styles = StyleSheet.create({
  line: { borderBottomWidth: 1, paddingVertical: 12, gap: 6 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  total: { paddingVertical: 14 },
  control: { flexDirection: 'row', alignItems: 'center' },
  step: { width: 38, height: 38, borderRadius: 19, alignItems: 'center', justifyContent: 'center' },
  quantity: { width: 68, height: 44, textAlign: 'center', fontSize: textSize.item, paddingVertical: 0 },
});
