import type { ReactNode } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/I18nProvider';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { AText, type ATextProps } from '@/ui/text';
import { PaperTheme } from '@/ui/theme';
import { colors, spacing } from '@/ui/tokens';
import { ReceiptLogo } from '../receipt/ReceiptLogo';
import type { IssuedReceipt, ReceiptContent } from './useIssuedReceipt';

interface IssuedReceiptPageProps {
  receipt: IssuedReceipt;
  content: ReceiptContent;
  /** The cards between the business's name and the signature. */
  children: ReactNode;
}

/** A receipt as it will be on paper: light in every theme, its buttons too. */
export const IssuedReceiptPage = (page: IssuedReceiptPageProps) => (
  <PaperTheme>
    <Paper {...page} />
  </PaperTheme>
);

function Paper({ receipt, content, children }: IssuedReceiptPageProps) {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  const { business, busy, error } = receipt;
  if (business === undefined) {
    return (
      <View style={[styles.page, styles.loading]}>
        <ActivityIndicator size="large" color={colors.primary} />
      </View>
    );
  }
  return (
    <View style={styles.page}>
      <ScrollView contentContainerStyle={[styles.content, { paddingTop: Math.max(top, 20) + spacing.md }]}>
        <ReceiptLogo logoUri={business?.logo_uri} />
        {business && (
          <PaperText w={700} size="heading" style={{ textAlign: 'center' }}>
            {business.business_name}
          </PaperText>
        )}
        <PaperText w={600} accessibilityRole="header" size="item" style={{ textAlign: 'center' }}>
          {content.title}
        </PaperText>
        <PaperText size="detail" style={styles.muted}>
          {receipt.date}
        </PaperText>
        {children}
        <PaperText size="detail" style={[styles.muted, { marginTop: spacing.md }]}>
          {t('receipt.signature')}
        </PaperText>
        {error && (
          <PaperText accessibilityRole="alert" accessibilityLiveRegion="polite" style={styles.error}>
            {error}
          </PaperText>
        )}
      </ScrollView>
      <BottomBar color={colors.background}>
        <HeroButton
          label={t(busy ? 'receipt.sharing' : 'receipt.send')}
          disabled={busy}
          onPress={() => receipt.send(content)}
        />
        <View style={styles.others}>
          <OutlineButton
            label={t(busy ? 'receipt.sharing' : 'receipt.share')}
            disabled={busy}
            onPress={() => receipt.share(content)}
            style={{ flex: 1 }}
          />
          <OutlineButton label={t('receipt.newSale')} onPress={receipt.goHome} style={{ flex: 1 }} />
        </View>
      </BottomBar>
    </View>
  );
}

export const PaperText = ({ size = 'body', style, ...text }: ATextProps) => (
  <AText {...text} size={size} style={[{ color: colors.text }, style]} />
);

export const PaperCard = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.card}>
    <PaperText w={600} accessibilityLabel={title} size="small" style={styles.title}>
      {title.toUpperCase()}
    </PaperText>
    {children}
  </View>
);

export const PaperAmount = ({ children }: { children: string }) => (
  <PaperText w={700} style={{ fontSize: 32, color: colors.primary }}>
    {children}
  </PaperText>
);

/** What the operation left: nothing any more, or something still open. */
export const PaperBadge = ({ children, isSettled }: { children: string; isSettled: boolean }) => (
  <View style={[styles.badge, isSettled ? styles.settled : styles.open]}>
    <PaperText w={600} style={{ color: isSettled ? colors.success : OPEN_INK }}>
      {children}
    </PaperText>
  </View>
);

const OPEN_INK = '#8A5A0B';

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.background },
  loading: { alignItems: 'center', justifyContent: 'center' },
  content: { alignItems: 'center', paddingHorizontal: 20, paddingBottom: spacing.md },
  muted: { textAlign: 'center', color: '#5E5E63' },
  error: { marginTop: spacing.sm, textAlign: 'center', color: '#B3361F' },
  card: {
    alignSelf: 'stretch',
    marginTop: spacing.md - 4,
    padding: spacing.md,
    gap: 4,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: colors.border,
    backgroundColor: colors.card,
  },
  title: { letterSpacing: 1.2, color: '#5E5E63' },
  badge: { marginTop: spacing.md - 4, borderRadius: 14, paddingVertical: 10, paddingHorizontal: 16 },
  settled: { backgroundColor: '#DDF4E9' },
  open: { backgroundColor: '#FFF6DA' },
  others: { flexDirection: 'row', gap: 10, marginTop: 12 },
});
