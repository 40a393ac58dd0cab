import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { trackExternalContentOpen } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { WebPage } from '@/platform/webPage';
import { EmptyList } from '@/ui/EmptyList';
import { AubeHeader } from '@/ui/header';
import { AubeScreen, usePhoneButtons } from '@/ui/screen';
import { useAube } from '@/ui/theme';
import { isOnHosts, secureAddress, secureHost } from './webHosts';

/** A page of the web: what an article links to, a way on a map, or the page where a card is charged. */
export function ExternalContentBrowserScreen() {
  const { url, externalContentId, payment = false } = useParams<'ExternalContentBrowser'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  // A page that asks for money has its button at its foot.
  const buttons = usePhoneButtons();
  const address = secureAddress(url);
  const host = secureHost(address);
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  /** Those that were named and reached. Sites send phones on to other hosts before they show anything. */
  const [hosts, setHosts] = useState<readonly string[]>(host ? [host] : []);

  const mayOpen = (next: string) =>
    secureHost(next) !== null && (payment || state === 'loading' || isOnHosts(next, hosts));

  const show = (reached: string) => {
    if (state !== 'loading') return;
    setState((now) => (now === 'failed' ? now : 'shown'));
    const reachedHost = secureHost(reached);
    if (reachedHost) setHosts((known) => [...known, reachedHost]);
    if (externalContentId && !payment) void trackExternalContentOpen(externalContentId);
  };

  return (
    <AubeScreen>
      <AubeHeader title={host ?? 'Lien'} screen="ExternalContentBrowser" />
      {host === null || state === 'failed' ? (
        <EmptyList>{t('externalContent.unavailableOffline')}</EmptyList>
      ) : (
        <View style={[styles.page, { paddingBottom: buttons }]}>
          <WebPage
            url={address}
            mayOpen={mayOpen}
            payment={payment}
            onLoaded={show}
            onFailed={() => setState('failed')}
          />
          {state === 'loading' && (
            <View style={[StyleSheet.absoluteFill, styles.loading, { backgroundColor: palette.bg }]}>
              <ActivityIndicator size="large" color={palette.brand} />
            </View>
          )}
        </View>
      )}
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, marginTop: 12 },
  loading: { alignItems: 'center', justifyContent: 'center' },
});
