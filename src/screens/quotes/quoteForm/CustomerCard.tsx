import { useTranslation } from '@/i18n/I18nProvider';
import { Avatar } from '@/ui/badges';
import { ListRow } from '@/ui/ListRow';
import { useIdentityOf } from '@/ui/useIdentityOf';

/** The chosen customer, with the face that goes with the number on the network. */
export function CustomerCard({ name, phone }: { name: string; phone: string }) {
  const { t } = useTranslation();
  const identity = useIdentityOf(phone || null, name);
  return (
    <ListRow
      picture={<Avatar name={name} photoUri={identity?.photoUri} />}
      title={name}
      subtitle={phone}
      tags={identity ? [{ label: t('clientDetail.linkedSorimoAccount'), tone: 'green' }] : []}
      end={null}
      disabled
      onPress={() => {}}
    />
  );
}
