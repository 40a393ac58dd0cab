import { useEffect, useRef } from 'react';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { getBusinessById } from '@/services/accounts/businesses';
import { getUserById } from '@/services/accounts/users';
import { getCustomerById } from '@/services/sales/customers';
import { type CreateSaleInput, createSale, isBusinessFirstSale } from '@/services/sales/sales';
import { checkOrder } from '@/sync/checkOrder';

const readOccasion = (businessId: string, userId: string) =>
  Promise.all([getBusinessById(businessId), getUserById(userId), isBusinessFirstSale(businessId)]);

/** Records a sale and opens its receipt in place of every screen before it. */
export function useRecordSale() {
  const navigation = useNavigation();
  const { businessId, userId } = useParams<'Payment' | 'CustomerId'>();
  const occasion = useRef<ReturnType<typeof readOccasion>>(null);
  useEffect(() => {
    // Read while the customer looks for the money. One that fails is read again with the sale.
    const reading = readOccasion(businessId, userId);
    occasion.current = reading;
    reading.catch(() => {
      occasion.current = null;
    });
  }, [businessId, userId]);

  return async (input: CreateSaleInput): Promise<void> => {
    // What can fail comes first: once the sale is recorded, pressing again must not be needed.
    const [business, seller, isFirstSale] = await (occasion.current ?? readOccasion(businessId, userId));
    const customer = input.customerId ? await getCustomerById(input.customerId) : null;
    // Found a moment ago, and gone with the right to see the customers of others.
    if (input.customerId && !customer) throw new Error('Client introuvable.');
    if (input.sourceMessageId) {
      await checkOrder(input.sourceMessageId, {
        businessId: input.businessId,
        userId: input.createdByUserId,
      });
    }
    const { sale, receipt, ...recorded } = await createSale(input);
    const params = {
      ...recorded,
      businessId: input.businessId,
      userId: input.createdByUserId,
      saleId: sale.id,
      businessName: business?.business_name ?? '',
      saleNumber: sale.sale_number,
      saleDate: sale.sale_date,
      receiptNumber: receipt.receipt_number,
      totalAmount: sale.total_amount,
      isFirstSale,
      soldByName: seller?.first_name ?? null,
      customerName: customer?.full_name ?? null,
      customerPhone: customer?.phone_number ?? null,
    };
    navigation.reset({ index: 0, routes: [{ name: 'Receipt', params }] });
  };
}
