import type { DebtPaymentResult } from '@/services/sales/debts';
import type { ChangeHandling, Encaissement } from '@/services/sales/saleMoney';
import type { SaleOrigin } from '@/services/sales/saleOrigin';
import type { CreateSaleResult, SaleItemInput, SaleLine } from '@/services/sales/sales';

// What the screens of a sale hand each other, from the cart to the receipt.

/** One article of a sale that is being made, at its selling price or the one agreed with the customer. */
export type CartLine = SaleItemInput;

interface Seller {
  userId: string;
  businessId: string;
}

export interface VenteParams extends Seller {
  /** The cart starts with one of it, unless there are prefilled lines. */
  prefillArticle?: CartLine['article'];
  prefillCartLines?: CartLine[];
  /** The conversation message whose order the sale fulfils. */
  sourceMessageId?: string;
  /** The deposit that the customer has paid for it online. */
  paidOnline?: number;
}

export interface PaymentParams extends Seller {
  items: CartLine[];
  totalAmount: number;
  sourceMessageId?: string;
  paidOnline?: number;
  /** A customer known before the payment. */
  customerId?: string;
}

/** Why a customer is asked for. */
export type CustomerIdReason = 'DEBT' | 'CHANGE_DUE' | 'REGULAR';

export interface CustomerIdParams extends Omit<PaymentParams, 'customerId'> {
  encaissements: Encaissement[];
  reason: CustomerIdReason;
  changeHandling?: ChangeHandling;
  debtDueDate?: string;
}

export interface ReceiptParams extends Seller {
  saleId: string;
  businessName: string;
  saleNumber: string;
  receiptNumber: string;
  saleDate: string;
  lines: SaleLine[];
  totalAmount: number;
  /** As the customer handed them over. */
  payments: CreateSaleResult['payments'];
  debtAmount: number;
  changeDueAmount: number;
  customerName: string | null;
  customerPhone: string | null;
  isFirstSale: boolean;
  soldByName: string | null;
}

export interface ClientDetailParams extends Seller {
  customerId: string;
}

export interface DebtDetailParams extends Seller {
  debtId: string;
}

export interface DebtReceiptParams extends Seller, SaleOrigin {
  receiptNumber: string;
  amountPaid: number;
  originalAmount: number;
  totalRepaid: number;
  remainingDue: number;
  debtStatus: DebtPaymentResult['debtStatus'];
  changeExcess: number;
  generatedAt: string;
}

export interface ChangeReturnReceiptParams extends Seller, SaleOrigin {
  receiptNumber: string;
  amountReturned: number;
  remainingDue: number;
  generatedAt: string;
  /** Given when the change was paid into the customer's wallet. */
  walletRecipientName?: string;
  walletCommission?: number;
  walletNetAmount?: number;
}

export type SalesParams = {
  Vente: VenteParams;
  Payment: PaymentParams;
  CustomerId: CustomerIdParams;
  Receipt: ReceiptParams;
  SalesHistory: undefined;
  SaleDetail: Seller & { saleId: string };
  ClientDetail: ClientDetailParams;
  ClientNotes: ClientDetailParams & { customerName: string };
  Debts: undefined;
  DebtDetail: DebtDetailParams;
  DebtReceipt: DebtReceiptParams;
  ChangeDueDetail: Seller & { changeDueId: string };
  ChangeReturnReceipt: ChangeReturnReceiptParams;
};
