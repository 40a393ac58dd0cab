import { useEffect, useState } from 'react';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useBackKey } from '@/navigation/useBackKey';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { shareText } from '@/platform/share';
import { getBusinessById } from '@/services/accounts/businesses';
import { useSession } from '@/services/accounts/session';
import { generateAndShareReceiptPdf, generateReceiptPdf } from '@/services/documents/receiptPdf';
import { startPush } from '@/sync/startPush';
import { friendlyError } from '@/ui/friendlyError';
import { useSubmission } from '@/ui/useSubmission';
import { getReceiptLine, getResult, getReviewUrl, toReceiptPdf } from './receipt';

/** A sale that has just been recorded, and what can be done with its receipt. */
export function useReceipt() {
  const navigation = useNavigation();
  const sale = useParams<'Receipt'>();
  const { t, language } = useTranslation();
  const session = useSession();
  const [business, setBusiness] = useState<BusinessRow | null>(null);
  const { busy, error, submit } = useSubmission();

  useEffect(() => {
    startPush();
    getBusinessById(sale.businessId).then(setBusiness, () => {});
  }, [sale.businessId]);

  const reader = { t, language, currency: business?.default_currency ?? session.currency };
  const document = () => toReceiptPdf(sale, business, reader);
  const reviewUrl = getReviewUrl(sale.saleId, business);

  const goHome = () => navigation.reset({ index: 0, routes: [{ name: 'MainTabs' }] });
  useBackKey(goHome);

  const print = async () => {
    try {
      return await generateReceiptPdf(document());
    } catch {
      throw new Error('Erreur lors de la generation du PDF.');
    }
  };

  const send = () =>
    submit(async () => {
      const { uri } = await print();
      if (!navigation.isFocused()) return;
      navigation.navigate('ShareToConversation', {
        content: getReceiptLine(sale, t),
        attachmentUri: uri,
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
    });

  const share = () =>
    submit(async () => {
      try {
        await generateAndShareReceiptPdf(document());
      } catch (failure) {
        throw new Error(t('receipt.shareFailed', { detail: friendlyError(failure) }));
      }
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
    busy,
    error,
    send,
    share,
    goHome,
    sellAgain: () => navigation.navigate('Vente', { userId: sale.userId, businessId: sale.businessId }),
  };
}

export type Receipt = ReturnType<typeof useReceipt>;
