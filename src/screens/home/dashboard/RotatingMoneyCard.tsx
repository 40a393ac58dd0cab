import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { DiagonalFill } from '@/ui/gradient';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { useInFront, useNativeDriver } from '@/ui/motion';
import { Press } from '@/ui/press';
import { shadowStyle } from '@/ui/shadow';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

export interface MoneySlide {
  key: 'shop' | 'online';
  colors: [string, string, string];
  shadow: string;
  title: string;
  number: string;
  unit: string;
  sub: string;
  hint: string;
}

interface RotatingMoneyCardProps {
  slides: MoneySlide[];
  onPress: () => void;
  intervalMs?: number;
}

const FADE_MS = 260;

/** Shows one slide after another, and holds still under a finger. Where nothing may move, all stand one under the other. */
export function RotatingMoneyCard({ slides, onPress, intervalMs = 3000 }: RotatingMoneyCardProps) {
  const { palette } = useAube();
  const [pressed, setPressed] = useState(false);
  const rotates = palette.animations && slides.length > 1;
  const { index, opacity } = useRotation(rotates && !pressed, intervalMs);
  const shown = palette.animations ? [slides[index % slides.length]!] : slides;
  return (
    <View style={{ marginTop: 14, marginHorizontal: 20, gap: 12 }}>
      {shown.map((slide) => (
        <Press
          key={rotates ? 'rotating' : slide.key}
          label={`${slide.title} ${slide.number} ${slide.unit}. ${slide.hint}`}
          onPress={onPress}
          onPressIn={() => setPressed(true)}
          onPressOut={() => setPressed(false)}
          style={[
            styles.card,
            shadowStyle(palette, { color: slide.shadow, opacity: 0.3, radius: 24, y: 10 }),
          ]}
        >
          <View style={[StyleSheet.absoluteFill, styles.panel]}>
            <DiagonalFill colors={slide.colors} flat={slide.colors[0]} />
          </View>
          <Animated.View style={{ opacity }}>
            <SlideContent slide={slide} />
          </Animated.View>
          {rotates && <Dots count={slides.length} current={index % slides.length} />}
        </Press>
      ))}
    </View>
  );
}

function useRotation(running: boolean, intervalMs: number) {
  const [index, setIndex] = useState(0);
  const [opacity] = useState(() => new Animated.Value(1));
  const moving = useInFront() && running;
  useEffect(() => {
    if (!moving) return;
    const fade = (toValue: number) =>
      Animated.timing(opacity, { toValue, duration: FADE_MS, useNativeDriver, isInteraction: false });
    const timer = setInterval(() => {
      fade(0).start(({ finished }) => {
        if (!finished) return;
        setIndex((current) => current + 1);
        fade(1).start();
      });
    }, intervalMs);
    return () => {
      clearInterval(timer);
      opacity.stopAnimation();
      opacity.setValue(1);
    };
  }, [moving, intervalMs, opacity]);
  return { index, opacity };
}

function SlideContent({ slide }: { slide: MoneySlide }) {
  return (
    <>
      <AText w={600} size="message" numberOfLines={1} adjustsFontSizeToFit style={styles.white}>
        {slide.title}
      </AText>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
        <AText w={700} numberOfLines={1} adjustsFontSizeToFit style={[styles.white, styles.amount]}>
          {slide.number}
          <AText w={600} size="title" style={styles.white}>{`\u00a0${slide.unit}`}</AText>
        </AText>
        <Icon d={icons.forward} color="#FFFFFF" size={22} stroke={2.2} />
      </View>
      <AText w={500} size="detail" numberOfLines={1} adjustsFontSizeToFit style={styles.white}>
        {slide.sub}
      </AText>
      <AText size="caption" numberOfLines={1} adjustsFontSizeToFit style={[styles.white, { marginTop: 8 }]}>
        {slide.hint}
      </AText>
    </>
  );
}

const Dots = ({ count, current }: { count: number; current: number }) => (
  <View style={styles.dots}>
    {Array.from({ length: count }, (_, index) => (
      <View key={index} style={[styles.dot, index === current && styles.currentDot]} />
    ))}
  </View>
);

const styles = StyleSheet.create({
  card: { borderRadius: 28, padding: 20 },
  panel: { borderRadius: 28, overflow: 'hidden' },
  white: { color: '#FFFFFF' },
  amount: { flex: 1, fontSize: 38, lineHeight: 50, letterSpacing: -0.5 },
  dots: { flexDirection: 'row', gap: 6, marginTop: 12 },
  dot: { width: 7, height: 7, borderRadius: 4, backgroundColor: 'rgba(255, 255, 255, .5)' },
  currentDot: { width: 20, backgroundColor: '#FFFFFF' },
});
