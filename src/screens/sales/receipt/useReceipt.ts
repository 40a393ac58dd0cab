import { useEffect, useState } from 'react';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useBackKey } from '@/navigation/useBackKey';
import { useReceiptDocument } from '@/navigation/useDocument';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { shareText } from '@/platform/share';
import { getBusinessById } from '@/services/accounts/businesses';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { getReceiptLine, getResult, getReviewUrl, type Reader, toReceiptPdf } from './receipt';

/** A sale that has just been recorded, and what can be done with its receipt. */
export function useReceipt() {
  const navigation = useNavigation();
  const sale = useParams<'Receipt'>();
  const { t, language } = useTranslation();
  const format = useAmountFormat();
  const [business, setBusiness] = useState<BusinessRow | null>(null);
  const paper = useReceiptDocument((detail, action) =>
    action === 'send' ? 'Erreur lors de la generation du PDF.' : t('receipt.shareFailed', { detail }),
  );

  useEffect(() => {
    getBusinessById(sale.businessId).then(setBusiness, () => {});
  }, [sale.businessId]);

  const reader: Reader = {
    t,
    language,
    format: (amount) => format(amount, business?.default_currency),
  };
  const reviewUrl = getReviewUrl(sale.saleId, business);

  const goHome = () => navigation.reset({ index: 0, routes: [{ name: 'MainTabs' }] });
  useBackKey(goHome);

  const send = () =>
    paper.send(toReceiptPdf(sale, business, reader), {
      content: getReceiptLine(sale, t),
      attachmentFileName: `recu-${sale.receiptNumber}.pdf`,
      reviewData: reviewUrl
        ? {
            businessName: sale.businessName,
            boutiqueSlug: business?.boutique_slug,
            saleId: sale.saleId,
            employeeName: sale.soldByName || null,
            lines: sale.lines.map((line) => ({
              articleId: line.article_id,
              articleName: line.article_name,
            })),
          }
        : undefined,
    });

  const share = () =>
    paper.share(toReceiptPdf(sale, business, reader), async () => {
      if (reviewUrl) {
        const message = { businessName: sale.businessName, url: reviewUrl };
        await shareText(t('receipt.reviewShareMessage', message)).catch(() => {});
      }
      // By now the next sale may have begun, and its cart would be lost.
      if (navigation.isFocused()) goHome();
    });

  return {
    sale,
    business,
    reader,
    result: getResult(sale, reader),
    busy: paper.busy,
    error: paper.error,
    send,
    share,
    goHome,
    sellAgain: () => navigation.navigate('Vente', { userId: sale.userId, businessId: sale.businessId }),
  };
}

export type Receipt = ReturnType<typeof useReceipt>;
