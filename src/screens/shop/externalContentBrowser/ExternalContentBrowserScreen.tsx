import { useEffect, useEffectEvent } from 'react';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { openAddress } from '@/platform/links';
import { AubeHeader } from '@/ui/header';
import { AubeScreen } from '@/ui/screen';

/** A page of the web. For now the phone's own browser shows it, and this screen is only passed through. */
export function ExternalContentBrowserScreen() {
  const { url } = useParams<'ExternalContentBrowser'>();
  const navigation = useNavigation();
  const passOn = useEffectEvent(() => {
    // Addresses come from other people: any other scheme could start something on the phone.
    if (url.startsWith('https://')) openAddress(url).catch(() => {});
    navigation.goBack();
  });
  useEffect(() => passOn(), []);
  return (
    <AubeScreen>
      <AubeHeader title="" screen="ExternalContentBrowser" />
    </AubeScreen>
  );
}
