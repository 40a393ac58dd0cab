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
  /** What the screen was opened with: something else may well be drawn. */
  params?: object;
  children: ReactNode;
}

interface ErrorBoundaryState {
  isBroken: boolean;
  params?: object;
}

/** Holds what breaks while one screen is drawn: the others, and the tab bar, go on. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  override state: ErrorBoundaryState = { isBroken: false, params: this.props.params };

  static getDerivedStateFromError() {
    return { isBroken: true };
  }

  static getDerivedStateFromProps({ params }: ErrorBoundaryProps, last: ErrorBoundaryState) {
    return params === last.params ? null : { isBroken: false, params };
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
        <HeroButton label={t('common.retry')} onPress={onRetry} style={[styles.button, { marginTop: 28 }]} />
        <OutlineButton label={t('common.back')} onPress={leave} style={styles.button} />
      </ScreenMessage>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  button: { alignSelf: 'stretch', marginTop: 14 },
});
