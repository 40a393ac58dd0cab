import { parseCommaList } from '@/services/catalogue/commaList';
import { RenamableChipRow } from '@/ui/RenamableChipRow';
import type { KnownValues } from './useKnownValues';

interface ChipsProps<Chosen> {
  known: KnownValues;
  chosen: Chosen;
  onChange: (chosen: Chosen) => void;
  /** Told what is typed as a new one and not added yet. */
  onType: (text: string) => void;
  addPlaceholder: string;
}

/** One of the known texts, such as the unit. */
export const SingleChoiceChips = ({ known, chosen, onChange, ...input }: ChipsProps<string>) => (
  <RenamableChipRow
    items={known.items}
    selectedItems={[chosen]}
    onToggle={onChange}
    onRename={async (from, to) => {
      await known.rename(from, to);
      if (chosen === from) onChange(to);
    }}
    onAdd={(item) => {
      known.add(item);
      onChange(item);
    }}
    {...input}
  />
);

/** Any number of the known texts, such as the colours. */
export const MultipleChoiceChips = ({ known, chosen, onChange, ...input }: ChipsProps<string[]>) => (
  <RenamableChipRow
    items={known.items}
    selectedItems={chosen}
    onToggle={(item) =>
      onChange(chosen.includes(item) ? chosen.filter((other) => other !== item) : [...chosen, item])
    }
    onRename={async (from, to) => {
      await known.rename(from, to);
      onChange([...new Set(chosen.map((item) => (item === from ? to : item)))]);
    }}
    onAdd={(typed) => {
      const items = parseCommaList(typed); // As they will be read once they are stored.
      items.forEach(known.add);
      onChange([...new Set([...chosen, ...items])]);
    }}
    {...input}
  />
);
