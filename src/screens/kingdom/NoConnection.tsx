import { useTranslation } from '@/i18n/I18nProvider';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface NoConnectionProps {
  /** What can't be shown. */
  what?: 'Page' | 'Kingdom' | 'Businesses' | 'Sheet';
}

/** Stands for what the server alone knows, when it was never read on this phone. */
export function NoConnection({ what = 'Page' }: NoConnectionProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <GlassCard pad={[20, 20]}>
      <AText w={700} accessibilityRole="header" size="lead">
        {t('royaume.offlineTitle')}
      </AText>
      <AText size="body" style={{ marginTop: 8, lineHeight: 23, color: palette.muted }}>
        {t(`royaume.offline${what}`)}
      </AText>
    </GlassCard>
  );
}
