/*
 * Draws a full page with a lock message and, unless told otherwise, a header above it. It checks
 * no permission itself: whoever renders it has already decided that the user may not go on.
 */
import { useTranslation } from '@/i18n/I18nProvider';
import { AubeHeader } from './header';
import { ScreenMessage } from './ScreenMessage';
import { AubeScreen } from './screen';
import { AText } from './text';
import { useAube } from './theme';
import { textSize } from './tokens';

interface AccessDeniedViewProps {
  /** The guide of the screen that this one stands for. */
  screen: string;
  /**
   * Handed to the header as it is, also when it is left out.
   */
  onBack?: () => void;
  /**
   * Without the header, `screen` and `onBack` have no effect, since nothing else here uses them.
   */
  hideHeader?: boolean;
}

/** Shown in place of a screen that the user may not open. */
export function AccessDeniedView({ screen, onBack, hideHeader = false }: AccessDeniedViewProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const title = t('permissions.accessDeniedTitle');
  return (
    <AubeScreen>
      {!hideHeader && <AubeHeader title={title} screen={screen} onBack={onBack} />}
      <ScreenMessage icon="M12 15v2M7 11V8a5 5 0 0 1 10 0v3|M5 11h14v9H5z" title={title}>
        <AText
          style={{
            fontSize: textSize.body,
            lineHeight: 24,
            textAlign: 'center',
            marginTop: 10,
            color: palette.muted,
          }}
        >
          {t('permissions.accessDeniedMessage')}
        </AText>
      </ScreenMessage>
    </AubeScreen>
  );
}
