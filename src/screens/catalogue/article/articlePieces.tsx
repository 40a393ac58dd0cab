import type { ReactNode } from 'react';
import { View } from 'react-native';
import { FormFrame } from '@/ui/FormFrame';
import { BackButton, HeaderRow } from '@/ui/header';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** The frame of the forms that the article's screen opens. */
export function ArticleFormFrame({
  title,
  subtitle,
  children,
  error,
  bar,
}: {
  title: string;
  subtitle?: string;
  children: ReactNode;
  error?: string | null;
  bar?: ReactNode;
}) {
  const { palette } = useAube();
  return (
    <>
      <HeaderRow>
        <BackButton />
        <View style={{ flex: 1, marginLeft: 12 }}>
          <AText w={600} accessibilityRole="header" numberOfLines={1} size="header">
            {title}
          </AText>
          {subtitle && (
            <AText numberOfLines={1} size="message" style={{ color: palette.muted }}>
              {subtitle}
            </AText>
          )}
        </View>
      </HeaderRow>
      <FormFrame error={error} bar={bar}>
        {children}
      </FormFrame>
    </>
  );
}

/** Why the last change of the photo came to nothing. */
export function PhotoMessage({ children }: { children: string }) {
  const { palette } = useAube();
  if (!children) return null;
  return (
    <AText
      accessibilityRole="alert"
      size="message"
      style={{
        marginTop: 12,
        marginHorizontal: 28,
        lineHeight: 21,
        textAlign: 'center',
        color: palette.red.accent,
      }}
    >
      {children}
    </AText>
  );
}
