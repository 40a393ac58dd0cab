import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import type { DashboardSummary, Period } from '@/services/home/figures';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { surfaceStyle } from '@/ui/shadow';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { amountParts } from './amountParts';
import { type MoneySlide, RotatingMoneyCard } from './RotatingMoneyCard';

interface FiguresProps {
  summary: DashboardSummary;
  period: Period;
  periodLabel: string;
  onlineBalance?: number;
}

/** The money of a period; each figure leads to what it is made of. */
export function Figures({ summary, period, periodLabel, onlineBalance }: FiguresProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { businessId } = useSession();
  const navigation = useNavigation();
  const formatAmount = useAmountFormat();
  const formatF = useAmountFormat('XOF');
  const amountOf = (amount: number) => amountParts(formatAmount(amount));
  const change = amountOf(summary.monnaiesEnCours);
  const slides: MoneySlide[] = [
    {
      key: 'shop',
      colors: ['#5E3C05', '#8A5A0B', '#A8701A'],
      shadow: '#8A5A0B',
      title: `${t('dashboard.moneyShopTitle')} · ${periodLabel.toLowerCase()}`,
      ...amountOf(summary.encaisse),
      sub: t('dashboard.moneyShopSub'),
      hint: t('dashboard.moneyShopHint'),
    },
  ];
  if (onlineBalance !== undefined) {
    slides.push({
      key: 'online',
      colors: ['#0B5C47', '#0F6E56', '#12856A'],
      shadow: '#0F6E56',
      title: t('dashboard.moneyOnlineTitle'),
      ...amountParts(formatF(onlineBalance)),
      sub: t('dashboard.moneyOnlineSub'),
      hint: t('dashboard.moneyOnlineHint'),
    });
  }
  return (
    <>
      <RotatingMoneyCard
        slides={slides}
        onPress={() => navigation.navigate('BusinessBalance', { businessId })}
      />
      <View style={styles.tiles}>
        <FigureTile
          icon={icons.arrowUp}
          chip={{ bg: palette.orange.bg, accent: palette.orange.tx }}
          title={t('dashboard.expenses')}
          amount={amountOf(summary.depenses)}
          caption={t('dashboard.capExpenses')}
          onPress={() => navigation.navigate('ExpenseHistory', { initialPeriod: period })}
        />
        <FigureTile
          icon={icons.person}
          chip={palette.red}
          title={t('dashboard.debtsInProgress')}
          amount={amountOf(summary.dettesEnCours)}
          caption={t('dashboard.capDebts')}
          onPress={() => navigation.navigate('Debts')}
        />
      </View>
      <Press
        label={`${t('dashboard.changeDueInProgress')}, ${t('dashboard.capChange')}, ${change.number} ${change.unit}`}
        onPress={() =>
          navigation.navigate('MainTabs', { screen: 'Clients', params: { initialFilter: 'CHANGE' } })
        }
        style={[
          styles.surface,
          styles.changeRow,
          { backgroundColor: palette.amber.bg },
          surfaceStyle(palette),
        ]}
      >
        <Chip icon={icons.refresh} bg={palette.amber.bg2} accent={palette.amber.accent} />
        <View style={{ flex: 1 }}>
          <AText w={600} size="item">
            {t('dashboard.changeDueInProgress')}
          </AText>
          <AText size="detail" style={{ color: palette.amber.tx }}>
            {t('dashboard.capChange')}
          </AText>
        </View>
        <Amount {...change} color={palette.amber.accent} />
      </Press>
    </>
  );
}

interface FigureTileProps {
  icon: string;
  chip: { bg: string; accent: string };
  title: string;
  amount: ReturnType<typeof amountParts>;
  caption: string;
  onPress: () => void;
}

function FigureTile({ icon, chip, title, amount, caption, onPress }: FigureTileProps) {
  const { palette } = useAube();
  return (
    <Press
      label={`${title}, ${amount.number} ${amount.unit}, ${caption}`}
      onPress={onPress}
      style={[styles.surface, styles.tile, { backgroundColor: palette.glass }, surfaceStyle(palette)]}
    >
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10 }}>
        <Chip icon={icon} {...chip} />
        <AText w={600} size="body" numberOfLines={1} adjustsFontSizeToFit style={{ flex: 1 }}>
          {title}
        </AText>
      </View>
      <Amount {...amount} color={chip.accent} />
      <AText size="detail" style={{ color: palette.muted }}>
        {caption}
      </AText>
    </Press>
  );
}

const Chip = ({ icon, bg, accent }: { icon: string; bg: string; accent: string }) => (
  <View style={[styles.chip, { backgroundColor: bg }]}>
    <Icon d={icon} color={accent} size={20} stroke={2.2} />
  </View>
);

/** Where letters are this large, an amount of millions needs smaller ones. */
const LONG_NUMBER = 9;

const Amount = ({ number, unit, color }: { number: string; unit: string; color: string }) => (
  <AText
    w={700}
    numberOfLines={1}
    adjustsFontSizeToFit
    style={{ color, fontSize: textSize[number.length > LONG_NUMBER ? 'heading' : 'amount'], lineHeight: 34 }}
  >
    {number}
    <AText w={600} size="detail" style={{ color }}>{`\u00a0${unit}`}</AText>
  </AText>
);

export function FiguresPlaceholder() {
  const { palette } = useAube();
  return (
    <View accessibilityRole="progressbar" aria-busy style={[styles.tiles, { flexWrap: 'wrap' }]}>
      {[1, 0.9, 0.8, 0.7].map((opacity) => (
        <View key={opacity} style={[styles.placeholder, { opacity, backgroundColor: palette.hairline }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', gap: 12, marginHorizontal: 20, marginTop: 12 },
  surface: { borderRadius: 24 },
  tile: { flex: 1, padding: 14, gap: 6 },
  chip: { width: 36, height: 36, borderRadius: 18, alignItems: 'center', justifyContent: 'center' },
  changeRow: {
    marginHorizontal: 20,
    marginTop: 12,
    padding: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  placeholder: { flexBasis: '47%', flexGrow: 1, height: 110, borderRadius: 24 },
});
