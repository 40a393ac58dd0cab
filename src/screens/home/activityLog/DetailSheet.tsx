/*
 * Shows one entry in a sheet from the bottom: what was done, by whom and when, the old and new
 * value or the amount, and a button to the record where there is one. The parent opens it by
 * passing a row and closes it by passing null. DetailSheet remembers the last row for the closing
 * animation, and Detail draws whatever row it is given.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { BottomSheet } from '@/ui/BottomSheet';
import { IconBadge } from '@/ui/badges';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { ACTIVITY_ICONS, amountColor } from './ActivityRowView';
import { type ActivityRow, whenLabel } from './activity';
import { recordLink } from './recordLink';

interface DetailSheetProps {
  /**
   * Null means closed; there is no separate flag.
   */
  row: ActivityRow | null;
  businessId: string;
  userId: string;
  onClose: () => void;
}

/** One entry of the log, with the way to its record. */
export function DetailSheet({ row, onClose, ...person }: DetailSheetProps) {
  // The sheet keeps its content while it goes down.
  const [last, setLast] = useState(row);
  // Setting state while rendering makes React render again at once, before anything is drawn. The
  // comparison ends that after one round, and a null row leaves the last one in place.
  if (row && row !== last) setLast(row);
  // Null until a first row has come, and then the sheet has no content to draw.
  const shown = row ?? last;
  return (
    <BottomSheet visible={row !== null} onClose={onClose}>
      {shown && <Detail row={shown} onClose={onClose} {...person} />}
    </BottomSheet>
  );
}

/**
 * A change with both values takes the place of the amount. The row's sub is left out as well,
 * because for a price it would say the same again: "1 500 F → 2 000 F" under the two boxes with 1
 * 500 F and 2 000 F.
 */
function Detail({ row, businessId, userId, onClose }: DetailSheetProps & { row: ActivityRow }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const { entry, actor, amount, before, after } = row;
  // Gives a function that goes to the record, or nothing, and then the button is left out.
  const openRecord = recordLink(entry, { businessId, userId });
  return (
    <View style={{ alignItems: 'center', gap: 10 }}>
      <IconBadge d={ACTIVITY_ICONS[row.d]} tone={row.tone} size={60} />
      <AText w={700} size="title" accessibilityRole="header" style={styles.centred}>
        {row.title}
      </AText>
      <AText size="message" style={{ color: palette.muted }}>
        {`${actor} · ${whenLabel(entry.action_date, t, language).toLowerCase()}`}
      </AText>
      {before && after ? (
        <View style={styles.change}>
          <Value label={t('activityLog.v2.before')} value={before} />
          <Icon d={icons.forward} color={palette.muted} size={20} stroke={2} />
          <Value label={t('activityLog.v2.after')} value={after} />
        </View>
      ) : (
        amount && (
          <AText w={700} size="headline" style={{ color: amountColor(palette, amount.tone) }}>
            {amount.text}
          </AText>
        )
      )}
      {row.sub && !before && (
        <AText w={500} size="message" style={styles.centred}>
          {row.sub}
        </AText>
      )}
      <AText size="detail" style={[styles.centred, { color: palette.muted, lineHeight: 20 }]}>
        {t('activityLog.v2.detailNote', { name: actor })}
      </AText>
      <View style={{ alignSelf: 'stretch', gap: 10, marginTop: 8 }}>
        {openRecord && (
          <HeroButton
            label={t('activityLog.v2.seeRecord')}
            onPress={() => {
              // Closing comes first, so that the log is not left behind with its sheet still open.
              onClose();
              openRecord(navigation);
            }}
          />
        )}
        <OutlineButton label={t('pedigreeTree.closeButton')} onPress={onClose} />
      </View>
    </View>
  );
}

/**
 * The two boxes share the width equally, so a long name or amount shrinks to stay on its single
 * line.
 */
function Value({ label, value }: { label: string; value: string }) {
  const { palette } = useAube();
  return (
    <View style={[styles.value, { backgroundColor: palette.hairline }]}>
      <AText size="caption" style={{ color: palette.muted }}>
        {label}
      </AText>
      <AText w={700} size="lead" numberOfLines={1} adjustsFontSizeToFit>
        {value}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  centred: { textAlign: 'center' },
  change: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', gap: 8 },
  value: { flex: 1, borderRadius: 18, padding: 14, alignItems: 'center', gap: 2 },
});
