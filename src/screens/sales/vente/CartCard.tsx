/*
 * Draws the cart as a card with a line for each entry: name, unit price, subtotal and the controls
 * for its quantity. The cart itself is not kept here: a change goes up with the position of its
 * line, and the new quantity comes back down in `cart`. The only state a line has is the raw text
 * of its field, which covers the cart's number until the field is left or a button is pressed.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { AInput } from '@/ui/fields';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { ListCard } from '@/ui/ListCard';
import { Press, type PressProps } from '@/ui/press';
import { AText, getTextScale } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { outfit, textSize } from '@/ui/tokens';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { type Cart, type CartLine, lineTotal, readQuantity, unitPriceOf } from './cart';

interface CartCardProps {
  cart: Cart;
  /**
   * Takes the whole new quantity, not a difference: the remove button sends 0.
   */
  changeQuantity: (position: number, quantity: number) => void;
  /** The same while it is being typed: a line of nothing stays. */
  typeQuantity: (position: number, quantity: number) => void;
}

/**
 * The key joins position and id because two lines can hold the same article, so the id alone could
 * repeat. When a line leaves, those below it get new keys and start afresh, without any text still
 * held in their fields.
 */
export const CartCard = ({ cart, changeQuantity, typeQuantity }: CartCardProps) => (
  <ListCard>
    {cart.map((line, position) => (
      <Line
        key={`${position}:${line.article.id}`}
        line={line}
        position={position}
        changeQuantity={changeQuantity}
        typeQuantity={typeQuantity}
      />
    ))}
  </ListCard>
);

interface LineProps extends Omit<CartCardProps, 'cart'> {
  line: CartLine;
  position: number;
}

/** Only the line whose quantity changes is drawn again, so each gets the same function: carts can be long. */
function Line({ line, position, changeQuantity, typeQuantity }: LineProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  const { article, quantity } = line;
  /** What stands in the field until it is left. */
  const [typed, setTyped] = useState<string | null>(null);
  // Dropping the typed text lets the field show the cart's number again. Without that, pressing
  // plus after typing "12" would leave "12" in the field while 13 was asked for. Leaving the field
  // also comes through here, with the quantity unchanged, so that a line typed down to nothing is
  // reported as a final change.
  const change = (next: number) => {
    setTyped(null);
    changeQuantity(position, next);
  };
  const { name } = article;
  return (
    <View style={styles.line}>
      <View style={styles.row}>
        <AText w={600} numberOfLines={2} style={styles.name}>
          {name}
        </AText>
        <Press label={t('vente.removeArticle', { name })} onPress={() => change(0)} hitSlop={14}>
          <AText w={500} size="detail" style={{ color: palette.red.accent }}>
            {t('inviteEmployee.removeButton')}
          </AText>
        </Press>
      </View>
      <View style={[styles.row, styles.amounts]}>
        <View style={styles.prices}>
          <AText size="detail" style={{ color: palette.muted }}>
            {format(unitPriceOf(line))} / unité
          </AText>
          <AText w={600} size="message" style={{ marginTop: 2 }}>
            {t('vente.subtotal', { amount: format(lineTotal(line)) })}
          </AText>
        </View>
        <View style={styles.row}>
          <Step
            d={icons.minus}
            label={t('vente.oneLess', { name })}
            repeats={quantity > 1}
            onPress={() => change(quantity - 1)}
          />
          <AInput
            aria-label={t('vente.quantityOf', { name })}
            keyboardType="number-pad"
            selectTextOnFocus
            value={typed ?? String(quantity)}
            onChangeText={(text) => {
              // The field keeps the text as typed while the cart gets the number read from it. An
              // emptied field stays empty, since `??` only falls back on null, and the cart is
              // told 0; "3,5" stays visible while the cart is told 3.
              setTyped(text);
              typeQuantity(position, readQuantity(text));
            }}
            onBlur={() => typed !== null && change(quantity)}
            style={[styles.quantity, { backgroundColor: palette.white, borderColor: palette.border }]}
          />
          <Step
            d={icons.plus}
            label={t('vente.oneMore', { name })}
            repeats
            onPress={() => change(quantity + 1)}
          />
        </View>
      </View>
    </View>
  );
}

/**
 * The style comes after the spread, so one passed in by a caller would be replaced.
 */
function Step({ d, ...button }: { d: string } & PressProps) {
  const { palette } = useAube();
  return (
    <Press {...button} style={[styles.step, { backgroundColor: palette.brandSoft }]}>
      <Icon d={d} color={palette.brand} size={20} stroke={2.4} />
    </Press>
  );
}

/**
 * The text scale is read once, when the module loads. At a scale of 1.5 the prices ask for 165
 * instead of 110, so the steps wrap below them sooner.
 */
const styles = StyleSheet.create({
  line: { paddingVertical: 12, gap: 6 },
  row: { flexDirection: 'row', alignItems: 'center' },
  // On a narrow screen, or with large text, the steps go below the prices.
  amounts: { flexWrap: 'wrap', justifyContent: 'flex-end', rowGap: 8 },
  prices: { flexGrow: 1, flexShrink: 1, flexBasis: 110 * getTextScale() },
  name: { flex: 1, fontSize: textSize.item, marginRight: 12 },
  step: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  quantity: {
    width: 56,
    height: 44,
    marginHorizontal: 8,
    paddingVertical: 0,
    borderWidth: 1.5,
    borderRadius: 14,
    textAlign: 'center',
    fontFamily: outfit(600),
    fontSize: textSize.lead,
  },
});
