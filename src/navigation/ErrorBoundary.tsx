import { NavigationContext } from '@react-navigation/native';
import { Component, type ReactNode, useContext } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { icons } from '@/ui/icons';
import { ScreenMessage } from '@/ui/ScreenMessage';
import { AubeScreen } from '@/ui/screen';
import { forgetShown } from '@/ui/useCachedLoad';
import { navigationRef } from './navigationRef';

interface ErrorBoundaryProps {
  children: ReactNode;
}

/** Holds what breaks while one screen is drawn: the others, and the tab bar, go on. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { isBroken: boolean }> {
  override state = { isBroken: false };

  static getDerivedStateFromError() {
    return { isBroken: true };
  }

  retry = () => {
    forgetShown();
    this.setState({ isBroken: false });
  };

  override render() {
    return this.state.isBroken ? <BrokenScreen onRetry={this.retry} /> : this.props.children;
  }
}

function BrokenScreen({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation();
  const navigation = useContext(NavigationContext);
  const leave = () => {
    if (navigation?.canGoBack()) navigation.goBack();
    // The first screen of all: the start decides anew what stands there.
    else navigationRef.reset({ index: 0, routes: [{ name: 'Bootstrap' }] });
  };
  return (
    <AubeScreen>
      <ScreenMessage icon={icons.warning} title={t('screenFrame.broken')}>
        <HeroButton label={t('common.retry')} onPress={onRetry} style={styles.button} />
        <OutlineButton label={t('common.back')} onPress={leave} style={styles.button} />
      </ScreenMessage>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  button: { alignSelf: 'stretch', marginTop: 14 },
});
