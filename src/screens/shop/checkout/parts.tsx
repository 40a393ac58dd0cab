import { ActivityIndicator, StyleSheet, type TextInputProps, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useFirstPage } from '@/navigation/firstPage';
import { useBackKey } from '@/navigation/useBackKey';
import { useNavigation } from '@/navigation/useNavigation';
import { BottomBar } from '@/ui/BottomBar';
import { Avatar, IconBadge } from '@/ui/badges';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { FieldInput } from '@/ui/fields';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { Place } from './useBuyer';
import type { useQuestions } from './useQuestions';
import type { Buyer } from './WithBuyer';

interface SellerCardProps {
  name: string;
  /** How much is ordered, in words. */
  count: string;
  certificationStatus?: string | null;
}

export function SellerCard({ name, count, certificationStatus }: SellerCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <GlassCard style={styles.seller}>
      <Avatar name={name} index={2} size={46} />
      <View style={styles.fill}>
        <AText w={700} numberOfLines={2} size="item">
          {name}
        </AText>
        <AText size="detail" style={{ color: palette.muted }}>
          {count}
        </AText>
      </View>
      {certificationStatus === 'CERTIFIED' && <Tag label={t('checkout.verified')} tone="blue" />}
    </GlassCard>
  );
}

interface PlaceCardProps {
  place: Place;
  buyer: Buyer;
  /** What it says of a place just captured, and of none. */
  capturedLabel: string;
  emptyLabel: string;
}

/** Where to deliver; a press takes the phone's position. */
export function PlaceCard({ place, buyer, capturedLabel, emptyLabel }: PlaceCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { place: point, isFromProfile, capturing, capture } = place;
  const saved = t(buyer.isPersonal ? 'location.fromSettingsShort' : 'location.fromSettingsBusinessShort');
  const label = isFromProfile ? saved : point ? capturedLabel : emptyLabel;
  return (
    <Press label={label} disabled={capturing} onPress={capture}>
      <GlassCard style={[styles.seller, isFromProfile && { borderWidth: 2, borderColor: palette.brand }]}>
        <IconBadge d={icons.pin} size={40} />
        <View style={styles.fill}>
          <AText w={600} size="message">
            {label}
          </AText>
          {isFromProfile && (
            <AText w={600} size="detail" style={{ color: palette.brand }}>
              {t('location.useAnotherLink')}
            </AText>
          )}
        </View>
        {capturing ? (
          <ActivityIndicator color={palette.brand} />
        ) : (
          point && <Icon d={icons.check} color={palette.brand} size={22} stroke={2.4} />
        )}
      </GlassCard>
    </Press>
  );
}

interface QuestionProps extends Pick<TextInputProps, 'multiline' | 'placeholder' | 'value' | 'onChangeText'> {
  label: string;
}

export const Question = ({ label, ...input }: QuestionProps) => (
  <>
    <SectionLabel>{label}</SectionLabel>
    <View style={styles.typed}>
      <FieldInput aria-label={label} {...input} />
    </View>
  </>
);

/** What the seller asks about these articles. */
export const Questions = ({ questions, answers, answer }: ReturnType<typeof useQuestions>) =>
  questions.map((question) => (
    <Question
      key={question}
      label={question}
      value={answers[question] ?? ''}
      onChangeText={(text) => answer(question, text)}
    />
  ));

/** For a wallet that holds too little: the cart is still there afterwards. */
export function AddMoneyButton() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  return (
    <OutlineButton
      label={t('demanderCheckout.addMoney')}
      onPress={() => navigation.navigate('AjouterArgent')}
      style={styles.add}
    />
  );
}

interface DoneViewProps {
  title: string;
  children: string;
  /** The cart behind it has just been ordered, so the phone's back key goes the same way. */
  onConfirm: () => void;
  /** The order, once it is known. */
  orderId?: string;
}

/** Stands in place of the checkout once the service has accepted everything. */
export function DoneView({ title, children, onConfirm, orderId }: DoneViewProps) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { palette } = useAube();
  useBackKey(onConfirm);
  return (
    <AubeScreen>
      <View style={styles.done} accessibilityRole="alert" accessibilityLiveRegion="polite">
        <IconBadge d={icons.check} size={84} />
        <AText w={700} size="title" style={styles.centred}>
          {title}
        </AText>
        <AText size="body" style={[styles.centred, { color: palette.muted }]}>
          {children}
        </AText>
        {orderId && (
          <LinkText
            label={t('checkout.seeOrder')}
            color={palette.brand}
            onPress={() => navigation.navigate('OrderStatus', { orderId })}
          />
        )}
      </View>
      <BottomBar>
        <HeroButton label={t('common.confirm')} onPress={onConfirm} />
      </BottomBar>
    </AubeScreen>
  );
}

/** Back to the first screen of all: the network, for who only buys. */
export function useLeaveShop(): () => void {
  const navigation = useNavigation();
  const page = useFirstPage();
  return () => (page ? navigation.popTo(page) : navigation.popToTop());
}

const styles = StyleSheet.create({
  fill: { flex: 1, gap: 2 },
  seller: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  done: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 },
  typed: { marginTop: 8, marginHorizontal: 20 },
  add: { marginTop: 12, marginHorizontal: 20 },
  centred: { textAlign: 'center' },
});
