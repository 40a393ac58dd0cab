/*
 * Shows the larger shared widgets in a column, for the gallery page to include. Those that need a
 * choice or an answer sit in small components of their own, which hold the state the widget
 * reports to; the others are placed directly with fixed properties. What is renamed, added or
 * picked here lives in that state and is gone when the gallery closes.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { dayKey } from '@/services/dates';
import { AccessDeniedView } from '@/ui/AccessDeniedView';
import { CertificationBadge } from '@/ui/CertificationBadge';
import { type ConfirmRequest, useSorimoConfirm } from '@/ui/confirm';
import { DateCalendarPicker } from '@/ui/DateCalendarPicker';
import { OfflineBanner } from '@/ui/OfflineBanner';
import { RenamableChipRow } from '@/ui/RenamableChipRow';
import { GlassCard } from '@/ui/screen';
import { TimeRangeSlider } from '@/ui/TimeRangeSlider';
import { TraceabilityHistory } from '@/ui/TraceabilityHistory';
import { Pill } from '@/ui/tags';
import { SectionLabel } from '@/ui/text';

/** The widgets that forms and records share, for the gallery. */
export function Widgets() {
  // The refused access view gets a height of 360 because the page around it scrolls and gives it
  // no height to fill.
  return (
    <>
      <SectionLabel>Confirmation</SectionLabel>
      <Questions />
      <SectionLabel>Choix à renommer</SectionLabel>
      <Units />
      <SectionLabel>Jour et heures</SectionLabel>
      <Moments />
      <SectionLabel>Historique</SectionLabel>
      <View style={{ marginHorizontal: 20, marginTop: 14 }}>
        <TraceabilityHistory
          entityType="ARTICLE"
          entityId="gallery"
          fieldLabels={{ selling_price: 'Prix' }}
          createdAt="2026-03-02T09:30:00.000Z"
          collapsible
        />
      </View>
      <SectionLabel>Hors connexion</SectionLabel>
      <OfflineBanner readAt={null} />
      <SectionLabel>Commerce certifié</SectionLabel>
      <GlassCard style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
        <CertificationBadge size={10} />
        <CertificationBadge />
        <CertificationBadge size={40} />
      </GlassCard>
      <SectionLabel>Accès refusé</SectionLabel>
      <View style={{ height: 360, marginTop: 14 }}>
        <AccessDeniedView screen="Gallery" hideHeader />
      </View>
    </>
  );
}

/**
 * From fullest to barest: the second request has no cancel label, the third neither tone nor icon.
 * Titles must differ, as they are also the keys and labels of the pills.
 */
const questions: ConfirmRequest[] = [
  {
    tone: 'danger',
    icon: 'trash-outline',
    title: 'Supprimer cette note ?',
    message: 'Elle ne pourra pas être retrouvée.',
    confirmLabel: 'Supprimer',
    cancelLabel: 'Annuler',
  },
  { tone: 'success', icon: 'checkmark-circle-outline', title: 'Vente enregistrée', confirmLabel: 'OK' },
  { title: 'Se déconnecter ?', confirmLabel: 'Se déconnecter', cancelLabel: 'Annuler' },
];

function Questions() {
  // The answer to a question is not used; the pills only bring the dialog up.
  const confirm = useSorimoConfirm();
  return (
    <GlassCard style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 10 }}>
      {questions.map((request) => (
        <Pill key={request.title} label={request.title} onPress={() => confirm(request)} />
      ))}
    </GlassCard>
  );
}

function Units() {
  const [units, setUnits] = useState(['Sac', 'Carton', 'Bouteille']);
  const [chosen, setChosen] = useState(['Sac']);
  // Several units can be chosen at once. From ['Sac'], toggling 'Carton' gives ['Sac', 'Carton'];
  // toggling 'Sac' then leaves ['Carton'].
  const toggle = (unit: string) =>
    setChosen(chosen.includes(unit) ? chosen.filter((other) => other !== unit) : [...chosen, unit]);
  return (
    <GlassCard>
      <RenamableChipRow
        items={units}
        selectedItems={chosen}
        onToggle={toggle}
        onRename={(from, to) => setUnits(units.map((unit) => (unit === from ? to : unit)))}
        onAdd={(unit) => {
          // Throwing refuses the text before the list is touched, so adding cannot put the same
          // unit in twice.
          if (units.includes(unit)) throw new Error('Cette unité existe déjà.');
          setUnits([...units, unit]);
        }}
        addPlaceholder="Nouvelle unité"
        extraChips={[{ key: 'all', label: 'Toutes' }]}
      />
    </GlassCard>
  );
}

function Moments() {
  // Undefined until a day is picked, so the calendar starts with no selection.
  const [day, setDay] = useState<Date>();
  // Minutes since midnight: 480 is 08:00 and 1080 is 18:00. `as const` makes this a pair and not a
  // list of any length, matching the two arguments that `onChange` gathers into `range`.
  const [[start, end], setHours] = useState([8 * 60, 18 * 60] as const);
  return (
    <View style={{ marginHorizontal: 20, marginTop: 14 }}>
      <DateCalendarPicker
        selectedDate={day}
        onSelectDate={setDay}
        markedDates={new Set([dayKey(new Date())])}
      />
      <View style={{ marginTop: 18 }}>
        <TimeRangeSlider startMinutes={start} endMinutes={end} onChange={(...range) => setHours(range)} />
      </View>
    </View>
  );
}
