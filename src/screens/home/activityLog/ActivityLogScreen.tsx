/*
 * Shows the journal of one business when the route names it, or else of the businesses that the
 * user owns, with a pill for each if there are several. Both ways end in Log, which asks useLog
 * for the entries of a business and hands them to BusinessLog, or shows a spinner or a refusal in
 * its place. The chosen filter and the opened days are kept at the top, so they outlive a change
 * of business or of day.
 */
import { useState } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { getBusinessesByOwner, isBusinessOwner } from '@/services/accounts/businesses';
import { dayKey } from '@/services/dates';
import { IconBadge } from '@/ui/badges';
import { EmptyList } from '@/ui/EmptyList';
import { AubeHeader } from '@/ui/header';
import { icons } from '@/ui/icons';
import { AubeScreen } from '@/ui/screen';
import { FilterRow, Pill } from '@/ui/tags';
import { useAube } from '@/ui/theme';
import { AmountsIn } from '@/ui/useAmountFormat';
import { useRecords } from '@/ui/useRecords';
import { useReturnToApp } from '@/ui/useReturnToApp';
import { BusinessLog, type LogView } from './BusinessLog';
import { useLog } from './useLog';

/** The owner's journal: who did what in the business, or in each business that the user owns. */
export function ActivityLogScreen() {
  const { t } = useTranslation();
  const { businessId, userId } = useParams<'ActivityLog'>();
  // What was chosen stays when another business is.
  const [view, setView] = useState<LogView>({ filter: 'ALL', openedDays: [] });
  // A part replaces just the fields it names: { filter: 'WATCH' } leaves openedDays as they were.
  const reader = { userId, view, change: (part: Partial<LogView>) => setView({ ...view, ...part }) };
  return (
    <AubeScreen>
      <AubeHeader title={t('activityLog.title')} screen="ActivityLog" />
      {businessId ? (
        <Log {...reader} businessId={businessId} mayRead={() => isBusinessOwner(businessId, userId)} />
      ) : (
        <OwnLogs {...reader} />
      )}
    </AubeScreen>
  );
}

interface LogReader {
  userId: string;
  view: LogView;
  change: (part: Partial<LogView>) => void;
}

/**
 * Lets the owner pick a business and shows its log in its own currency. The key on Log mounts a
 * new one for each business, so nothing loaded for one shows under another. No ownership check is
 * needed here, as the list holds the user's own businesses.
 */
function OwnLogs(reader: LogReader) {
  const { userId } = reader;
  const { data: businesses } = useRecords(`ownBusinesses:${userId}`, () => getBusinessesByOwner(userId));
  const [selectedId, select] = useState<string | null>(null);
  if (!businesses) return <Waiting />;
  // Before a choice, or when the chosen id is not in the list, the first business stands in; an
  // empty list leaves nothing to show and ends in the refusal.
  const shown = businesses.find(({ id }) => id === selectedId) ?? businesses[0];
  if (!shown) return <Refusal />;
  return (
    <>
      {businesses.length > 1 && (
        <View>
          <FilterRow>
            {businesses.map(({ id, business_name: name }) => (
              <Pill key={id} label={name} selected={id === shown.id} onPress={() => select(id)} />
            ))}
          </FilterRow>
        </View>
      )}
      <AmountsIn currency={shown.default_currency}>
        <Log key={shown.id} {...reader} businessId={shown.id} mayRead={async () => true} />
      </AmountsIn>
    </>
  );
}

interface LogProps extends LogReader {
  businessId: string;
  /**
   * Asked through useLog; a log that comes back empty-handed becomes the refusal.
   */
  mayRead: () => Promise<boolean>;
}

function Log({ mayRead, ...reader }: LogProps) {
  // Left open over night, it would still count yesterday's sales as today's.
  const [today, setToday] = useState(() => dayKey(Date.now()));
  // A return on the same day gives the same key, and nothing is mounted anew.
  useReturnToApp(() => setToday(dayKey(Date.now())));
  const { log, loading } = useLog(reader.businessId, today, mayRead);
  if (loading) return <Waiting />;
  // The day as key mounts BusinessLog afresh after midnight, which also drops an open detail
  // sheet. The filter survives, because it lives above.
  return log ? <BusinessLog key={today} {...reader} log={log} /> : <Refusal />;
}

function Waiting() {
  const { palette } = useAube();
  return <ActivityIndicator size="large" color={palette.brand} style={{ marginTop: 80 }} />;
}

function Refusal() {
  const { t } = useTranslation();
  return (
    <View style={{ marginTop: 90, alignItems: 'center' }}>
      <IconBadge d={icons.lock} tone="orange" size={84} />
      <EmptyList>{t('activityLog.deniedText')}</EmptyList>
    </View>
  );
}
