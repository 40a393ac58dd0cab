import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useBackKey } from '@/navigation/useBackKey';
import { openDialler } from '@/services/dialler';
import { Avatar } from '@/ui/badges';
import { SearchBar } from '@/ui/fields';
import { BackButton, HeaderRow, RoundButton } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { MessageSearch } from './useMessageSearch';

interface ConversationHeaderProps {
  other: { displayName: string | null; photoUri: string | null; phoneNumber: string | null } | undefined;
  onOpenProfile: () => void;
  onSearch: () => void;
}

/** Whom one talks with. */
export function ConversationHeader({ other, onOpenProfile, onSearch }: ConversationHeaderProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const name = other?.displayName || t('reseau.opportuniteViewProfileButton');
  const phoneNumber = other?.phoneNumber;
  return (
    <HeaderRow>
      <BackButton />
      <Press label={name} onPress={onOpenProfile} style={styles.other}>
        <Avatar name={other?.displayName} photoUri={other?.photoUri} index={1} size={40} />
        <AText
          w={600}
          size="lead"
          numberOfLines={2}
          adjustsFontSizeToFit
          maxFontSizeMultiplier={1.1}
          style={{ flexShrink: 1 }}
        >
          {name}
        </AText>
      </Press>
      <View style={styles.buttons}>
        <RoundButton label={t('interactionDetail.searchButton')} onPress={onSearch}>
          <Icon d={icons.search} color={palette.ink} size={20} stroke={2} />
        </RoundButton>
        {phoneNumber && (
          <RoundButton label={t('interactionDetail.callButton')} onPress={() => openDialler(phoneNumber)}>
            <Icon d={icons.call} color={palette.ink} size={20} stroke={2} />
          </RoundButton>
        )}
      </View>
    </HeaderRow>
  );
}

/** Takes the header's place while messages are searched. */
export function SearchHeader({ search }: { search: MessageSearch }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  useBackKey(search.close);
  return (
    <HeaderRow>
      <BackButton onPress={search.close} />
      <SearchBar
        autoFocus
        value={search.query}
        onChangeText={search.setQuery}
        placeholder={t('reseau.searchInConversationPlaceholder')}
        style={styles.search}
      />
      {search.count > 0 && (
        <View style={styles.buttons}>
          <AText w={600} size="detail" accessibilityLiveRegion="polite" style={{ color: palette.muted }}>
            {`${search.current + 1}/${search.count}`}
          </AText>
          <RoundButton repeats label={t('interactionDetail.previousMatch')} onPress={search.goToPrevious}>
            <Icon d={icons.up} color={palette.ink} size={20} stroke={2.2} />
          </RoundButton>
          <RoundButton repeats label={t('interactionDetail.nextMatch')} onPress={search.goToNext}>
            <Icon d={icons.down} color={palette.ink} size={20} stroke={2.2} />
          </RoundButton>
        </View>
      )}
    </HeaderRow>
  );
}

const styles = StyleSheet.create({
  other: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    marginHorizontal: 12,
    minHeight: 44,
  },
  buttons: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  search: { flex: 1, height: 44, marginTop: 0, marginHorizontal: 10, paddingHorizontal: 14 },
});
