import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import type { ApiResult } from '@/api/client';
import { getBusinessBalance, getWalletOverview } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import type { GeoPoint } from '@/platform/mapTypes';
import { findPosition } from '@/platform/position';
import { getBusinessById } from '@/services/accounts/businesses';
import { getUserById } from '@/services/accounts/users';
import type { StructuredOrder } from '@/services/shop/structuredOrder';
import { useSorimoConfirm } from '@/ui/confirm';
import { showAnswer } from '@/ui/showAnswer';
import { useRecords } from '@/ui/useRecords';
import { useTellRoughPlace } from '@/ui/useTellRoughPlace';
import type { Buyer } from './WithBuyer';

/** How the service is told who orders. */
export const orderingAs = ({ id, isPersonal }: Buyer): StructuredOrder['buyer'] => ({
  type: isPersonal ? 'USER' : 'BUSINESS',
  id,
});

/** What the phone knows of the buyer; empty where it knows nothing. */
export async function readBuyer({ id, isPersonal }: Buyer) {
  const row = isPersonal ? await getUserById(id) : await getBusinessById(id);
  const name =
    row && ('business_name' in row ? row.business_name : `${row.first_name} ${row.last_name ?? ''}`);
  return {
    name: name?.trim() ?? '',
    phone: row?.phone_number ?? '',
    place:
      row?.latitude != null && row.longitude != null
        ? { latitude: row.latitude, longitude: row.longitude }
        : null,
  };
}

/** The money that the service holds for the buyer; undefined until it has said so on this visit. */
export function useBalance({ id, isPersonal }: Buyer): number | undefined {
  const [balance, setBalance] = useState<number>();
  useFocusEffect(
    useCallback(() => {
      const asked: Promise<ApiResult<{ balance: number }>> = isPersonal
        ? getWalletOverview()
        : getBusinessBalance(id);
      return showAnswer(asked, ({ data }) => {
        if (data) setBalance(data.balance);
      });
    }, [id, isPersonal]),
  );
  return balance;
}

/** Where the goods or the service go: the place saved for the buyer, or where the phone is now. */
export function usePlace(buyer: Buyer, capturedText: string) {
  const { t } = useTranslation();
  const confirm = useSorimoConfirm();
  const tellRoughPlace = useTellRoughPlace();
  const { data: saved } = useRecords(`buyer's place:${buyer.id}`, async () => (await readBuyer(buyer)).place);
  const [captured, setCaptured] = useState<GeoPoint | null>(null);
  const [capturing, setCapturing] = useState(false);

  const capture = async () => {
    setCapturing(true);
    const fix = await findPosition('exact');
    if (fix.outcome === 'rough') await tellRoughPlace();
    if (fix.outcome === 'found') {
      setCaptured(fix.point);
      await confirm({
        icon: 'checkmark-circle-outline',
        tone: 'success',
        title: t('demanderCheckout.locationCapturedTitle'),
        message: capturedText,
        confirmLabel: t('common.ok'),
      });
    }
    setCapturing(false);
  };

  return {
    place: captured ?? saved ?? null,
    isFromProfile: !captured && Boolean(saved),
    capturing,
    capture,
  };
}

export type Place = ReturnType<typeof usePlace>;
