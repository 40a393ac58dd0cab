import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { Avatar } from '@/ui/badges';
import { DiagonalFill } from '@/ui/gradient';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { ListRow } from '@/ui/ListRow';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, ItemName } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { CustomerCard, QuoteDetailState } from './useQuoteDetail';

/** For whom the quote is: in full colour once it has become a sale. */
export function QuoteCustomer({ state: { customer, shown, openCustomer } }: { state: QuoteDetailState }) {
  const { t } = useTranslation();
  const { customer_name: name, customer_phone: phone, lifecycle_status: status } = shown!.detail.quote;
  if (!customer) {
    return (
      <GlassCard>
        <AText w={600} size="item">
          {name || '—'}
        </AText>
        {phone ? <AText size="message">{phone}</AText> : null}
      </GlassCard>
    );
  }
  const { customerId } = customer;
  const open = customerId ? () => openCustomer(customerId) : undefined;
  if (status === 'LOCKED') return <BuyerCard buyer={customer} onPress={open} />;
  return (
    <ListRow
      card
      picture={<Avatar name={customer.name} photoUri={customer.photoUri} />}
      title={customer.name}
      subtitle={customer.phone}
      tags={customer.isLinked ? [{ label: t('clientDetail.linkedSorimoAccount'), tone: 'green' }] : []}
      end={open ? undefined : null}
      disabled={!open}
      onPress={() => open?.()}
    />
  );
}

function BuyerCard({ buyer, onPress }: { buyer: CustomerCard; onPress?: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { name, phone, photoUri, isLinked } = buyer;
  return (
    <Press
      label={[name, phone].filter(Boolean).join(', ')}
      disabled={!onPress}
      onPress={onPress}
      style={[styles.buyer, { backgroundColor: palette.hero.colors[0] }]}
    >
      <DiagonalFill {...palette.hero} flat={palette.hero.colors[0]} />
      <Avatar name={name} photoUri={photoUri} />
      <View style={styles.texts}>
        <ItemName w={600} size="item" style={styles.white}>
          {name}
        </ItemName>
        {phone && (
          <AText size="detail" style={styles.white}>
            {phone}
          </AText>
        )}
        {isLinked && <Tag label={t('clientDetail.linkedSorimoAccount')} tone="green" />}
      </View>
      {onPress && <Icon d={icons.forward} color="#FFFFFF" size={18} stroke={2} />}
    </Press>
  );
}

const styles = StyleSheet.create({
  buyer: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 20,
    marginTop: 10,
    padding: 14,
    borderRadius: 22,
    overflow: 'hidden',
  },
  texts: { flex: 1, gap: 2, alignItems: 'flex-start' },
  white: { color: '#FFFFFF' },
});
