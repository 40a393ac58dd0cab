/*
 * Draws supplier cards as an overlapping hand with a row of dots below. The caller holds the index
 * in front: a swipe or a touch only asks for another one through `onChangeFront`. When the new
 * `front` comes back, each card's offset from it is computed again, `handSlot` turns that offset
 * into a place, and the card springs there or jumps if the theme has animations off. Touching the
 * card already in front calls `onFrontPress` instead.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useNativeDriver } from './motion';
import type { AubePalette } from './palettes';
import { Press } from './press';
import { shadowStyle } from './shadow';
import { frontAfterSwipe, handSlot, offsetFromFront } from './supplierHandSlots';
import { Tag, type TagTone } from './tags';
import { AText } from './text';
import { useAube } from './theme';
import { type SwatchTone, swatch } from './tokens';
import { useSidewaysDrag } from './useSidewaysDrag';

/**
 * `id` is the React key of both the card and its dot, so it must be unique within the hand. It
 * also lets a card keep its running animation when the order of the items changes.
 */
export interface SupplierCard {
  id: string;
  tone: TagTone;
  initial: string;
  name: string;
  subtitle?: string;
  priceLabel: string;
  availLabel: string;
}

interface SupplierHandProps {
  items: SupplierCard[];
  /** The index of the card in front; the caller keeps it. */
  front: number;
  /**
   * Has to lead to a new `front`, otherwise the hand stays as it is.
   */
  onChangeFront: (index: number) => void;
  onFrontPress: (item: SupplierCard, index: number) => void;
  primaryLabel: string;
  /** The card that carries it, when that isn't always the one in front. */
  primary?: number;
}

/** The suppliers of an article as a hand of cards: a swipe brings the next one to the front, a touch any other. */
export function SupplierHand({
  items,
  front,
  onChangeFront,
  onFrontPress,
  primaryLabel,
  primary = front,
}: SupplierHandProps) {
  const swipe = useSidewaysDrag({
    onEnd: (way) => {
      // Null means that the swipe leads to no other card, and the caller is not told.
      const next = frontAfterSwipe(way, front, items.length);
      if (next !== null) onChangeFront(next);
    },
  });
  const { palette } = useAube();
  // Stands below the hooks because React needs them to run in the same order on each render, also
  // when an empty list is filled later.
  if (items.length === 0) return null;
  return (
    <View>
      <View style={styles.stage} {...swipe.handlers}>
        {items.map((item, index) => {
          // An offset of 0 is the front card. It decides both the place in the hand and what a
          // press does.
          const offset = offsetFromFront(index, front, items.length);
          const isFront = offset === 0;
          return (
            <HandCard
              key={item.id}
              offset={offset}
              label={[item.name, item.subtitle, item.priceLabel, item.availLabel].filter(Boolean).join(', ')}
              onPress={() => (isFront ? onFrontPress(item, index) : onChangeFront(index))}
            >
              {index === primary && <Tag label={primaryLabel} tone="orange" style={styles.primary} />}
              <CardContent item={item} />
            </HandCard>
          );
        })}
      </View>
      <View style={styles.dots}>
        {items.map((item, index) => (
          <View
            key={item.id}
            style={[
              styles.dot,
              index === front
                ? { width: 18, backgroundColor: swatch.orange[1] }
                : { width: 6, backgroundColor: palette.hairline },
            ]}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * `offset` is the distance from the front as `handSlot` understands it, not an index into the
 * items.
 */
interface HandCardProps {
  offset: number;
  /** What a screen reader calls the card when it can be pressed. */
  label?: string;
  onPress?: () => void;
  children: ReactNode;
}

/** A card at its place in the hand. */
export function HandCard({ offset, label = '', onPress, children }: HandCardProps) {
  const { palette } = useAube();
  // The stacking order is taken straight from the slot and changes at once, while position, angle,
  // size and opacity travel there in `useSlotMotion`. Android also orders views by elevation, so
  // it gets the same number as `zIndex`.
  const slot = handSlot(offset);
  // Shared by the pressable and the plain card, so that both look the same.
  const look = [
    styles.card,
    { backgroundColor: palette.glassStrong, borderColor: palette.border2 },
    shadowStyle(palette, palette.shadowSoft),
  ];
  return (
    <Animated.View style={[styles.place, { zIndex: slot.z, elevation: slot.z }, useSlotMotion(offset)]}>
      {onPress ? (
        <Press label={label} onPress={onPress} style={look}>
          {children}
        </Press>
      ) : (
        <View style={look}>{children}</View>
      )}
    </Animated.View>
  );
}

/**
 * These names must exist both in a slot and among the animated values below, since the effect uses
 * them to index both.
 */
const movingParts = ['x', 'y', 'rotate', 'scale', 'opacity'] as const;

/**
 * Returns the animated style for a slot and moves it whenever the offset changes.
 */
function useSlotMotion(offset: number) {
  const slot = handSlot(offset);
  const { palette } = useAube();
  // The lazy initial state creates the animated values once per mounted card. They begin at the
  // card's first slot, so a new card appears in place; recreating them on each render would lose
  // the motion.
  const [now] = useState(() => ({
    x: new Animated.Value(slot.x),
    y: new Animated.Value(slot.y),
    rotate: new Animated.Value(slot.rotate),
    scale: new Animated.Value(slot.scale),
    opacity: new Animated.Value(slot.opacity),
  }));
  useEffect(() => {
    // Jumps to the slot without a spring. The effect also depends on this setting, so switching it
    // takes hold at once.
    if (!palette.animations) {
      for (const part of movingParts) now[part].setValue(slot[part]);
      return;
    }
    // One spring per part, all with the same friction and tension, so that the parts move as one.
    const springs = movingParts.map((part) =>
      Animated.spring(now[part], { toValue: slot[part], friction: 9, tension: 60, useNativeDriver }),
    );
    const together = Animated.parallel(springs);
    together.start();
    // Stops the springs before the next target is set, or when the card goes away. They then go on
    // from where they stand, so a quick second swipe does not make a card jump.
    return () => together.stop();
  }, [offset, palette.animations]);
  // A rotation in a transform needs a string with its unit: the number -12 becomes "-12deg".
  const rotate = now.rotate.interpolate({ inputRange: [-180, 180], outputRange: ['-180deg', '180deg'] });
  return {
    opacity: now.opacity,
    transform: [{ translateX: now.x }, { translateY: now.y }, { rotate }, { scale: now.scale }],
  };
}

/** A tone's surface and what is written on it: the night theme's own colours are light. */
function toneColors(palette: AubePalette, tone: TagTone): { surface: string; text: string } {
  // These tones follow the theme and take its button text colour. The others use the second colour
  // of their swatch with white text.
  const themed = { green: palette.brand, red: palette.red.accent, grey: palette.muted };
  // The casts below rest on this test, as TypeScript does not narrow `tone` by it. A new tone must
  // be found either in `themed` or in `swatch`, otherwise reading `[1]` would throw.
  return tone in themed
    ? { surface: themed[tone as keyof typeof themed], text: palette.inkButton.fg }
    : { surface: swatch[tone as SwatchTone][1], text: '#FFFFFF' };
}

function CardContent({ item }: { item: SupplierCard }) {
  const { palette } = useAube();
  const { surface, text } = toneColors(palette, item.tone);
  // The initial's disc and the availability label share this surface, so they match on each card.
  const tone = { backgroundColor: surface };
  return (
    <>
      <View style={styles.row}>
        <View style={[styles.disc, tone]}>
          <AText w={700} allowFontScaling={false} style={{ fontSize: 12, color: text }}>
            {item.initial}
          </AText>
        </View>
        <AText w={700} numberOfLines={1} size="detail" style={{ flex: 1 }}>
          {item.name}
        </AText>
      </View>
      {item.subtitle ? (
        <AText numberOfLines={1} style={{ fontSize: 11, color: palette.muted, marginTop: 6 }}>
          {item.subtitle}
        </AText>
      ) : null}
      <View style={[styles.row, styles.bottom]}>
        <AText w={700} size="item">
          {item.priceLabel}
        </AText>
        <View style={[styles.availability, tone]}>
          <AText w={700} numberOfLines={1} style={{ fontSize: 10, color: text }}>
            {item.availLabel}
          </AText>
        </View>
      </View>
    </>
  );
}

/**
 * Cards are positioned absolutely and add no height, hence the fixed height of the stage. `left:
 * '50%'` with a margin of minus half the width centres them: on a stage 390 wide, 195 - 93 = 102
 * leaves 102 on either side of a card of 186.
 */
const styles = StyleSheet.create({
  stage: { height: 226 },
  place: { position: 'absolute', left: '50%', top: 34, marginLeft: -93, width: 186 },
  card: { minHeight: 164, borderRadius: 20, borderWidth: 1, padding: 14, paddingTop: 22 },
  // Over the card's edge, and never over its texts or the screen's title.
  primary: { marginTop: -28, marginBottom: 6 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  disc: { width: 27, height: 27, borderRadius: 13.5, alignItems: 'center', justifyContent: 'center' },
  // Large text pushes the availability onto a line of its own: a price is never cut.
  bottom: { flexWrap: 'wrap', rowGap: 2, justifyContent: 'space-between', marginTop: 'auto' },
  availability: { borderRadius: 999, paddingHorizontal: 8, paddingVertical: 3 },
  dots: { flexDirection: 'row', justifyContent: 'center', gap: 6 },
  dot: { height: 6, borderRadius: 3 },
});
