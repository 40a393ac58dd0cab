import { useTranslation } from '@/i18n/I18nProvider';
import { useCurrency } from '@/ui/displayCurrency';
import { AText } from '@/ui/text';

interface ApproxAmountProps {
  amountF: number;
  color: string;
  align?: 'left' | 'right' | 'center';
  showRate?: boolean;
  size?: number;
}

/** What an amount in F is worth in the person's display currency; nothing while no rate is known. */
export function ApproxAmount({
  amountF,
  color,
  align = 'left',
  showRate = true,
  size = 13,
}: ApproxAmountProps) {
  const { t } = useTranslation();
  const { convert, rateLine } = useCurrency();
  const converted = convert(amountF);
  if (!converted) return null;
  const rate = showRate && rateLine();
  return (
    <AText style={{ fontSize: size, color, textAlign: align, marginTop: 2 }}>
      {`≈ ${converted}${rate ? ` · ${t('wallet.rate')} ${rate}` : ''}`}
    </AText>
  );
}
