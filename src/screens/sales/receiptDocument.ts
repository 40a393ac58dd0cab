import { API_BASE_URL, APP_DOWNLOAD_URL } from '@/api/config';
import type { BusinessRow } from '@/db/rows';
import type { Translate } from '@/i18n/translate';
import type { ReceiptPdfInput } from '@/services/documents/receiptPdf';
import { allBusinessPhones } from '@/services/phoneNumbers';

/** What each printed receipt says of the business that issues it, and of the app that made it. */
export const issuedBy = (business: BusinessRow | null | undefined, t: Translate) =>
  ({
    businessName: business?.business_name ?? '',
    businessPhone: allBusinessPhones(business?.phone_number, business?.extra_phone_numbers),
    businessAddress: business?.address,
    businessCity: business?.city,
    logoUri: business?.logo_uri,
    isOwnBusiness: true,
    customMessage: business?.custom_receipt_message,
    footerSignature: t('receipt.signature'),
    footerLinkLabel: t('receipt.downloadFooterLabel'),
    downloadUrl: APP_DOWNLOAD_URL,
  }) satisfies Partial<ReceiptPdfInput>;

/** Where anybody can check a receipt, by the record that it was issued for. */
export const verifyUrlOf = (sourceId: string | null | undefined): string | null =>
  sourceId ? `${API_BASE_URL}/v/r/${sourceId}` : null;
