/*
 * Lays out a certification view as a header, a scrolling body and an optional bar below it that
 * does not scroll away.
 */
import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { BottomBar } from '@/ui/BottomBar';
import { AubeHeader } from '@/ui/header';
import { AubeScreen } from '@/ui/screen';

interface PageProps {
  /**
   * Left out, it falls back to "certification.sellFast".
   */
  titleKey?: 'certification.title' | 'certification.sellFast';
  /**
   * Null leaves out the whole bottom bar, as while loading.
   */
  bar: ReactNode;
  children: ReactNode;
}

/** What the views have in common. */
export function CertificationPage({ titleKey = 'certification.sellFast', bar, children }: PageProps) {
  const { t } = useTranslation();
  return (
    <AubeScreen>
      <AubeHeader title={t(titleKey)} screen="Certification" />
      <ScrollView style={{ flex: 1 }} contentContainerStyle={{ paddingBottom: 20 }}>
        {children}
      </ScrollView>
      {bar && <BottomBar>{bar}</BottomBar>}
    </AubeScreen>
  );
}
