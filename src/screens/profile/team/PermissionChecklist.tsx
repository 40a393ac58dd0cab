/*
 * Draws a checkbox for each right in the service's catalogue that is not reserved to the owner,
 * and a notice when nothing at all is granted. It holds no ticks of its own: the caller owns the
 * list, hands it in, and gets a complete new list back at each press. The catalogue comes by
 * request through an exported hook, so the rows may appear after the heading.
 */
import { StyleSheet, View } from 'react-native';
import { getPermissionCatalog, type PermissionCatalogEntry } from '@/api/team';
import { useTranslation } from '@/i18n/I18nProvider';
import { CheckMark } from '@/ui/CheckMark';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useReplies } from '@/ui/useReplies';

/** Everything that can be granted, in the service's order. */
export function usePermissionCatalog(): PermissionCatalogEntry[] {
  const { replies } = useReplies('permission-catalog', { permissions: getPermissionCatalog });
  // Until a reply is there the catalogue is empty, so callers need no case for a missing one.
  return replies.permissions?.catalog ?? [];
}

interface PermissionChecklistProps {
  /** The codes that are granted; others than those of the catalogue stay among them unseen. */
  checked: string[];
  onChange: (checked: string[]) => void;
}

/** What the holders of a role may do. */
export function PermissionChecklist({ checked, onChange }: PermissionChecklistProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const catalog = usePermissionCatalog();
  // With ['A', 'B'] granted, a press on 'A' reports ['B'] and a press on 'C' reports ['A', 'B',
  // 'C']. The filter runs over `checked` and not over the rows, which is what keeps the codes
  // without a row. Both ways build a new array, so the caller's own is left as it was.
  const toggle = (code: string) =>
    onChange(checked.includes(code) ? checked.filter((other) => other !== code) : [...checked, code]);
  return (
    <>
      <AText w={600} size="caption" style={{ letterSpacing: 1.4, color: palette.muted, marginBottom: 6 }}>
        {t('inviteEmployeeForm.permissionsSectionLabel')}
      </AText>
      {checked.length === 0 && (
        <AText size="detail" style={{ color: palette.muted, marginBottom: 6 }}>
          {t('inviteEmployeeForm.noPermissionsNotice')}
        </AText>
      )}
      {catalog
        .filter((entry) => !entry.ownerOnly)
        .map(({ code, label, description }) => (
          <Press
            key={code}
            role="checkbox"
            label={`${label}, ${description}`}
            aria-checked={checked.includes(code)}
            onPress={() => toggle(code)}
            style={[styles.row, { borderTopColor: palette.hairline }]}
          >
            <CheckMark checked={checked.includes(code)} />
            <View style={{ flex: 1 }}>
              <AText w={500} size="body">
                {label}
              </AText>
              <AText size="detail" style={{ color: palette.muted, lineHeight: 19 }}>
                {description}
              </AText>
            </View>
          </Press>
        ))}
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 58,
    paddingVertical: 9,
    borderTopWidth: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
  },
});
