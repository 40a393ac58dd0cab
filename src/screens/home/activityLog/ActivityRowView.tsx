/*
 * Draws one row of the journal, the same way in the list and in the box of things to watch. The
 * caller says whether a day heading stands above; from that follows whether the row shows a time
 * or a whole date, and where. The icon table and the colour rule are shared with the detail sheet,
 * so an entry looks alike in both.
 */
import { useTranslation } from '@/i18n/I18nProvider';
import { formatTime } from '@/services/dates';
import { IconBadge } from '@/ui/badges';
import { icons } from '@/ui/icons';
import { ListRow } from '@/ui/ListRow';
import type { AubePalette } from '@/ui/palettes';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { type ActivityIcon, type ActivityRow, whenLabel } from './activity';

/**
 * Being a Record, it must name an icon for each ActivityIcon, or the types fail.
 */
export const ACTIVITY_ICONS: Record<ActivityIcon, string> = {
  cart: icons.cart,
  tag: icons.tag,
  coin: icons.cash,
  up: icons.trendUp,
  alert: icons.alert,
  user: icons.person,
  shop: icons.shop,
  doc: icons.document,
  stock: icons.bars,
  warn: icons.warning,
};

export const amountColor = (palette: AubePalette, tone: 'green' | 'red' | 'amber'): string =>
  tone === 'green' ? palette.brand : palette[tone].accent;

interface ActivityRowViewProps {
  row: ActivityRow;
  card?: boolean;
  /** Where the day does not stand above. */
  dated?: boolean;
  onPress: () => void;
}

export function ActivityRowView({ row, card, dated, onPress }: ActivityRowViewProps) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  // The rest of the sentence brings its own leading space, as in " a changé le prix de « Riz »":
  // the spoken label joins it to the actor as it is, and the subtitle trims it.
  const { actor, rest, sub, amount, entry } = row;
  const when = dated ? whenLabel(entry.action_date, t, language) : formatTime(entry.action_date, language);
  return (
    <ListRow
      card={card}
      wraps
      picture={<IconBadge d={ACTIVITY_ICONS[row.d]} tone={row.tone} size={40} />}
      label={[`${actor}${rest}`, sub, amount?.text, when].filter(Boolean).join(', ')}
      title={actor}
      subtitle={rest.trim()}
      amount={amount?.text}
      amountStyle={amount && { color: amountColor(palette, amount.tone) }}
      note={dated ? null : when}
      onPress={onPress}
    >
      {sub && (
        <AText w={500} size="detail">
          {sub}
        </AText>
      )}
      {/* A whole date beside the sentence would leave it no room. */}
      {dated && (
        <AText size="caption" style={{ color: palette.muted }}>
          {when}
        </AText>
      )}
    </ListRow>
  );
}
