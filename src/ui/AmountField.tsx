import { type ComponentProps, useRef } from 'react';
import type { TextInput } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { Field } from './fields';
import { amountText, groupDigits, readAmount } from './typedAmounts';

type InputProps = ComponentProps<typeof TextInput>;

interface AmountInput extends Pick<InputProps, 'onBlur' | 'onSelectionChange'> {
  value: string;
  onChangeText: (text: string) => void;
}

/** A field for money. Its text is read with `readAmount`, and begins with `amountText`. */
export const AmountField = ({
  value,
  onChangeText,
  onBlur,
  onSelectionChange,
  ...field
}: Omit<ComponentProps<typeof Field>, keyof AmountInput> & AmountInput) => (
  <Field {...field} {...useAmountInput({ value, onChangeText, onBlur, onSelectionChange })} />
);

/**
 * What makes an input one for money. Once left, it shows the amount as it was read. While somebody types, blanks are
 * only put in as long as the cursor is at the end: a text written anew moves a cursor that stands further left.
 */
export function useAmountInput({ value, onChangeText, onBlur, onSelectionChange }: AmountInput) {
  const { language } = useTranslation();
  const cursor = useRef<number | null>(null);
  return {
    keyboardType: 'decimal-pad',
    // Who corrects an amount types the whole of it anew.
    selectTextOnFocus: true,
    value,
    onChangeText: (text) => {
      const isAtEnd = cursor.current === null || cursor.current >= value.length;
      onChangeText(isAtEnd ? groupDigits(text) : text);
    },
    onSelectionChange: (event) => {
      cursor.current = event.nativeEvent.selection.end;
      onSelectionChange?.(event);
    },
    onBlur: (event) => {
      const amount = readAmount(value);
      const text = amount === null ? value : amountText(amount, language);
      // A form that is drawn anew for nothing keeps the press waiting that has ended the typing.
      if (text !== value) onChangeText(text);
      onBlur?.(event);
    },
  } satisfies InputProps;
}
