import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { BottomSheet } from '@/ui/BottomSheet';
import { IconBadge } from '@/ui/badges';
import { HeroButton, LinkText } from '@/ui/buttons';
import { FieldError } from '@/ui/fields';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { PasswordField, usePasswordMask } from '@/ui/PasswordField';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { useNextKey } from '@/ui/useNextKey';
import { usePasswordSheet } from './usePasswordSheet';

interface PasswordSheetProps {
  visible: boolean;
  userId: string;
  title: string;
  /** There is a password already: it is asked for too. */
  hasPassword?: boolean;
  onClose: () => void;
  onSaved: () => void;
}

export function PasswordSheet({
  visible,
  userId,
  title,
  hasPassword = false,
  onClose,
  onSaved,
}: PasswordSheetProps) {
  const { palette } = useAube();
  const { t } = useTranslation();
  const sheet = usePasswordSheet({ userId, hasPassword, onClose, onSaved });
  const mask = usePasswordMask();
  const next = useNextKey(['current', 'typed', 'repeated'], sheet.save);
  const close = () => {
    if (!sheet.busy) onClose();
  };
  return (
    <BottomSheet visible={visible} onClose={close}>
      <View style={styles.head}>
        <IconBadge d={icons.shield} size={52} />
        <AText w={700} accessibilityRole="header" style={styles.title}>
          {title}
        </AText>
      </View>
      {hasPassword && (
        <View style={{ marginBottom: 12 }}>
          <PasswordField
            mask={mask}
            placeholder={t('settings.passwordCurrentPlaceholder')}
            value={sheet.current}
            onChangeText={sheet.setCurrent}
            autoFocus
            {...next('current')}
          />
        </View>
      )}
      <PasswordField
        mask={mask}
        placeholder={t('accueil.passwordNewPlaceholder')}
        value={sheet.typed}
        onChangeText={sheet.setTyped}
        autoFocus={!hasPassword}
        {...next('typed')}
      />
      <AText style={[styles.hint, { color: palette.muted }]}>{t('accueil.passwordRuleHint')}</AText>
      <PasswordField
        mask={mask}
        placeholder={t('accueil.passwordConfirmPlaceholder')}
        value={sheet.repeated}
        onChangeText={sheet.setRepeated}
        {...next('repeated')}
      />
      {sheet.repeated.trim() !== '' && <Comparison matches={sheet.matches} />}
      <FieldError>{sheet.error}</FieldError>
      <HeroButton
        label={t('common.confirm')}
        onPress={sheet.save}
        loading={sheet.busy}
        style={{ marginTop: 18, marginBottom: 18 }}
      />
      <LinkText label={t('common.cancel')} onPress={close} />
    </BottomSheet>
  );
}

function Comparison({ matches }: { matches: boolean }) {
  const { palette } = useAube();
  const { t } = useTranslation();
  const color = matches ? palette.brand : palette.red.accent;
  return (
    <View style={styles.comparison}>
      <Icon d={matches ? icons.check : icons.close} color={color} size={18} stroke={2.2} />
      <AText w={500} size="detail" style={{ color }}>
        {t(matches ? 'accueil.passwordMatch' : 'accueil.passwordMismatch')}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 14, marginBottom: 20 },
  title: { flex: 1, fontSize: textSize.title },
  hint: { fontSize: textSize.caption, lineHeight: 18, marginTop: 6, marginBottom: 12 },
  comparison: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 10 },
});
