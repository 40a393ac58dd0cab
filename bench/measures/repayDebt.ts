import { getOpenDebts, recordDebtPayment } from '@/services/sales/debts';
import { recordBare } from '../replay';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = async (shop) => {
  const debts = await getOpenDebts(shop.businessId);
  const repay = () =>
    recordDebtPayment({
      debtId: debts.pop()!.id,
      amountReceived: 10,
      paymentMethod: 'CASH',
      createdByUserId: shop.userId,
    });
  return { name: 'Repayment of a debt', app: repay, bare: await recordBare(shop, repay) };
};

export default measure;
