import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { APP_DOWNLOAD_URL } from '@/api/config';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { shareText } from '@/platform/share';
import { initialOf } from '@/services/initial';
import { Avatar, IconBadge } from '@/ui/badges';
import { EmptyList } from '@/ui/EmptyList';
import { AubeHeader } from '@/ui/header';
import { icons } from '@/ui/icons';
import { LongList } from '@/ui/LongList';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { AText, ItemName, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useContactRequest, type WriteTarget } from './useContactRequest';
import { type Contact, useContacts } from './useContacts';
import { WriteSheet } from './WriteSheet';

/** Who of the phone's contacts can be written to on the network, and who can be invited. */
export function ContactsSorimoScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { userId } = useParams<'ContactsSorimo'>();
  const contacts = useContacts();
  const request = useContactRequest(userId);
  return (
    <AubeScreen>
      <AubeHeader title={t('contactsSorimo.title')} screen="ContactsSorimo" />
      {contacts.state === 'loading' && (
        <ActivityIndicator size="large" color={palette.brand} style={{ flex: 1 }} />
      )}
      {contacts.state === 'unavailable' && (
        <View style={styles.middle}>
          <IconBadge d={icons.people} size={84} />
          <EmptyList>{t('contactsSorimo.permissionText')}</EmptyList>
        </View>
      )}
      {contacts.state === 'ready' && <ContactList contacts={contacts} onWrite={request.write} />}
      <WriteSheet request={request} />
    </AubeScreen>
  );
}

type Row = { caption: string } | { contact: Contact; target?: WriteTarget };

interface ContactListProps {
  contacts: Extract<ReturnType<typeof useContacts>, { state: 'ready' }>;
  onWrite: (target: WriteTarget) => void;
}

function ContactList({ contacts, onWrite }: ContactListProps) {
  const { t } = useTranslation();
  const scrollEnd = useScrollEnd();
  const { matched, others, areCompared } = contacts;
  const rows: Row[] = [
    ...(matched.length > 0 ? [{ caption: t('contactsSorimo.onSorimoLabel') }] : []),
    ...matched.map(({ contact, match }) => ({
      contact,
      target: { userId: match.userId, name: match.name || contact.name },
    })),
    ...(others.length > 0 && areCompared ? [{ caption: t('contactsSorimo.notOnSorimoLabel') }] : []),
    ...others.map((contact) => ({ contact })),
  ];
  return (
    <LongList
      data={rows}
      keyExtractor={(_, index) => String(index)}
      renderItem={({ item, index }) =>
        'caption' in item ? (
          <SectionLabel>{item.caption}</SectionLabel>
        ) : item.target ? (
          <Friend target={item.target} index={index} onWrite={onWrite} />
        ) : (
          <Stranger name={item.contact.name} />
        )
      }
      ListEmptyComponent={<EmptyList>{t('contactsSorimo.noContactsFound')}</EmptyList>}
      contentContainerStyle={{ paddingBottom: scrollEnd }}
    />
  );
}

interface FriendProps {
  target: WriteTarget;
  index: number;
  onWrite: (target: WriteTarget) => void;
}

function Friend({ target, index, onWrite }: FriendProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const label = t('contactsSorimo.writeButton');
  return (
    <GlassCard pad={[12, 14]} mt={10} style={styles.row}>
      <Avatar name={target.name} index={index} />
      <ItemName w={600} size="item" style={styles.name}>
        {target.name}
      </ItemName>
      <Press
        label={`${label}, ${target.name}`}
        onPress={() => onWrite(target)}
        style={[styles.button, { backgroundColor: palette.brand, borderColor: palette.brand }]}
      >
        <AText w={600} size="message" style={{ color: palette.bg }}>
          {label}
        </AText>
      </Press>
    </GlassCard>
  );
}

function Stranger({ name }: { name: string }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const label = t('contactsSorimo.inviteButton');
  const invite = () => {
    const invitation = `Bonjour ${name}, je vous invite à rejoindre SORIMO, le réseau économique local. Téléchargez l'application ici : ${APP_DOWNLOAD_URL}`;
    // Whoever closes the share sheet has changed their mind.
    shareText(invitation).catch(() => {});
  };
  return (
    <GlassCard pad={[12, 14]} mt={10} style={styles.row}>
      <View style={[styles.letter, { backgroundColor: palette.hairline }]}>
        <AText w={600} size="lead" allowFontScaling={false} style={{ color: palette.muted }}>
          {initialOf(name)}
        </AText>
      </View>
      <ItemName w={600} size="item" style={styles.name}>
        {name}
      </ItemName>
      <Press
        label={`${label}, ${name}`}
        onPress={invite}
        style={[styles.button, { borderColor: palette.border2 }]}
      >
        <AText w={600} size="message">
          {label}
        </AText>
      </Press>
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  row: { borderRadius: 22, flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1 },
  letter: { width: 46, height: 46, borderRadius: 23, alignItems: 'center', justifyContent: 'center' },
  button: {
    minHeight: 44,
    borderRadius: 22,
    borderWidth: 1.5,
    paddingHorizontal: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
