import { useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { BookingTerms } from '@/screens/shop/boutiqueManage/BookingTerms';
import { getBusinessById } from '@/services/accounts/businesses';
import { BottomSheet } from '@/ui/BottomSheet';
import { LinkText } from '@/ui/buttons';
import { icons } from '@/ui/icons';
import { AText } from '@/ui/text';
import { useRecords } from '@/ui/useRecords';
import { ActionCard } from './ActionCard';
import type { ShownArticle } from './useArticle';

/** What a customer pays to book the service: the same terms as in the settings of the shop, where nobody looks first. */
export function BookingDeposit({ state }: { state: ShownArticle }) {
  const { t } = useTranslation();
  const { article } = state.shown;
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  const { data: business } = useRecords(`business:${article.business_id}`, () =>
    getBusinessById(article.business_id),
  );
  return (
    <>
      <ActionCard
        icon={icons.calendar}
        tone="green"
        label={t('article.bookingDeposit')}
        subtitle={t('article.bookingDepositSub')}
        onPress={() => setOpen(true)}
      />
      <BottomSheet visible={open} onClose={close}>
        <View style={{ gap: 12 }}>
          <AText w={700} size="heading">
            {article.name}
          </AText>
          <BookingTerms
            article={article}
            certified={business?.certification_status === 'CERTIFIED'}
            onSaved={state.reload}
          />
          <LinkText label={t('common.cancel')} onPress={close} />
        </View>
      </BottomSheet>
    </>
  );
}
