import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { TitleHeader } from '@/ui/header';
import { IdentityButton, IdentityList } from '../identities';

/** Stands above each tab of the network, also above one that the active identity may not use: it leads to another. */
export function ReseauHeader() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [isOpen, setIsOpen] = useState(false);
  // Without `pop` a second set of the main tabs would stand on top of these.
  const goHome = () => navigation.navigate('MainTabs', { screen: 'Accueil' }, { pop: true });
  return (
    <>
      <TitleHeader title={t('reseau.eyebrow')} onBack={goHome}>
        <IdentityButton isOpen={isOpen} onPress={() => setIsOpen(!isOpen)} />
      </TitleHeader>
      {isOpen && <IdentityList personalTag="Moi" onDone={() => setIsOpen(false)} />}
    </>
  );
}
