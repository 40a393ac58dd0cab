import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { type EntityAuditEntry, getAuditLogForEntity } from '@/services/accounts/auditLog';
import { formatDateTime } from '@/services/dates';
import { Press } from './press';
import { computeChanges, type FieldChange } from './recordChanges';
import { surfaceStyle } from './shadow';
import { showAnswer } from './showAnswer';
import { AText } from './text';
import { useAube } from './theme';
import { textSize } from './tokens';

interface TraceabilityHistoryProps {
  entityType: string;
  entityId: string;
  /** What to call a column; others show their own name. */
  fieldLabels?: Record<string, string>;
  /** Columns to leave out, besides those that never show. */
  technicalFields?: readonly string[];
  createdAt?: string;
  /** Starts folded behind a link. */
  collapsible?: boolean;
}

/** What was changed in a record, and when. It is light in every theme. */
export function TraceabilityHistory({
  entityType,
  entityId,
  fieldLabels,
  technicalFields,
  createdAt,
  collapsible = false,
}: TraceabilityHistoryProps) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const [unfolded, setUnfolded] = useState(false);
  const updates = useUpdates(entityType, entityId);
  const open = unfolded || !collapsible;
  const link = t(open ? 'traceability.hideLink' : 'traceability.showLink');

  const blocks = updates
    .map((entry) => ({ ...entry, changes: computeChanges(entry, fieldLabels, technicalFields) }))
    .filter(({ changes }) => changes.length > 0);
  return (
    <View style={[styles.card, surfaceStyle(palette)]}>
      {collapsible ? (
        <Press label={link} onPress={() => setUnfolded(!unfolded)} hitSlop={12}>
          <AText w={600} style={styles.heading}>
            {link}
          </AText>
        </Press>
      ) : (
        <AText w={600} accessibilityRole="header" style={styles.heading}>
          {t('traceability.title')}
        </AText>
      )}
      {open && createdAt && (
        <AText style={styles.date}>
          {t('traceability.enteredOn', { date: formatDateTime(createdAt, language) })}
        </AText>
      )}
      {open &&
        blocks.map(({ id, action_date, changes }) => (
          <View key={id} style={styles.block}>
            <AText style={styles.date}>{formatDateTime(action_date, language)}</AText>
            {changes.map((change) => (
              <Change key={change.label} {...change} />
            ))}
          </View>
        ))}
    </View>
  );
}

function Change({ label, before, after }: FieldChange) {
  return (
    <AText style={styles.change}>
      <AText w={700} style={styles.change}>
        {label}
      </AText>
      {` : ${before} → ${after}`}
    </AText>
  );
}

/** The record's later changes, newest first; none while they can't be read. */
function useUpdates(entityType: string, entityId: string): EntityAuditEntry[] {
  const [updates, setUpdates] = useState<EntityAuditEntry[]>([]);
  useEffect(() => {
    setUpdates([]);
    return showAnswer(getAuditLogForEntity(entityType, entityId), (entries) =>
      setUpdates(entries.filter(({ action_type }) => action_type === 'UPDATE')),
    );
  }, [entityType, entityId]);
  return updates;
}

const styles = StyleSheet.create({
  card: {
    borderRadius: 26,
    paddingVertical: 16,
    paddingHorizontal: 18,
    backgroundColor: 'rgba(255, 255, 255, 0.96)',
  },
  heading: { fontSize: textSize.body, color: '#0F6E56' },
  date: { fontSize: textSize.caption, color: '#5E5E63', marginTop: 6 },
  block: { marginTop: 12, paddingTop: 6, borderTopWidth: 1, borderTopColor: '#EEF0EA' },
  change: { fontSize: textSize.message, lineHeight: 22, color: '#14231E' },
});
