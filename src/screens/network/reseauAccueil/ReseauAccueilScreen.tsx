/*
 * Draws the entry page of the network, with a switch of identity in its header, a button to
 * discovery and a round one to the messages. Each time the page gains focus it also calls for the
 * user's economic identity to be ensured. The identity button and list sit under one
 * `ReseauIdentityProvider`, and the page itself holds only whether the list is open.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ensureEconomicIdentity } from '@/api/network';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { ReseauIdentityProvider } from '@/services/accounts/reseauIdentity';
import { HeroButton } from '@/ui/buttons';
import { TitleHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AubeScreen, useScrollEnd } from '@/ui/screen';
import { IdentityButton, IdentityList } from '../identities';

/** The network's own front door, which no screen opens. */
export function ReseauAccueilScreen() {
  const { userId } = useParams<'ReseauAccueil'>();
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [isOpen, setIsOpen] = useState(false);
  const bottom = useScrollEnd();
  // `useFocusEffect` runs its function again whenever that function changes. Without `useCallback`
  // each render in focus, such as opening the list, would send the request again.
  useFocusEffect(
    useCallback(() => {
      // Not awaited: the page is drawn without waiting for the outcome.
      void ensureEconomicIdentity(userId);
    }, [userId]),
  );
  // With `pop` the way to the messages goes back to main tabs already in the stack instead of
  // putting a second set on top.
  return (
    <ReseauIdentityProvider userId={userId}>
      <AubeScreen>
        <TitleHeader title={t('reseau.accueilTitle')}>
          <IdentityButton size={36} isOpen={isOpen} onPress={() => setIsOpen(!isOpen)} />
        </TitleHeader>
        {isOpen && (
          <IdentityList personalTag={t('reseau.personalIdentityTag')} onDone={() => setIsOpen(false)} />
        )}
        <HeroButton
          label={t('reseau.discoverTabLabel')}
          onPress={() => navigation.navigate('ReseauTabs', { screen: 'Decouverte' })}
          style={styles.discover}
        />
        <View style={[styles.corner, { bottom }]}>
          <Press
            label={t('nav.messages')}
            onPress={() => navigation.navigate('MainTabs', { screen: 'Messagerie' }, { pop: true })}
            style={styles.messages}
          >
            <Icon d={icons.message} color="#FFFFFF" size={26} />
          </Press>
        </View>
      </AubeScreen>
    </ReseauIdentityProvider>
  );
}

/**
 * `corner` is placed absolutely, so the round button keeps its place when the identity list opens
 * and pushes the rest down.
 */
const styles = StyleSheet.create({
  discover: { marginHorizontal: 20, marginTop: 22 },
  corner: { position: 'absolute', right: 20 },
  messages: {
    width: 60,
    height: 60,
    borderRadius: 30,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#0F6E56',
  },
});
