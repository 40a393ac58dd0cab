/*
 * Picks one of several views of a business from a single mode state, which starts from the route's
 * initialMode and falls back to VIEW. The chosen child gets view or setMode as its way to change
 * that state, so moving between card, editor and business list needs no navigation here. All hooks
 * run before the early returns, which keeps their order the same on each render.
 */
import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { AccessDeniedView } from '@/ui/AccessDeniedView';
import { AubeHeader } from '@/ui/header';
import { LoadingBars } from '@/ui/LoadingBars';
import { AubeScreen } from '@/ui/screen';
import { BusinessList } from './BusinessList';
import { ProfileEditor } from './ProfileEditor';
import { ProfileView } from './ProfileView';
import { useBusinessProfile } from './useBusinessProfile';

/** A business's card, its editor, and the way to the user's other businesses. */
export function BusinessProfileScreen() {
  const { businessId, userId, initialMode = 'VIEW' } = useParams<'BusinessProfile'>();
  const { t } = useTranslation();
  const [mode, setMode] = useState(initialMode);
  const profile = useBusinessProfile(businessId, userId);
  const view = () => setMode('VIEW');

  if (mode === 'SWITCHER' || mode === 'CREATE') {
    return <BusinessList key={mode} creates={mode === 'CREATE'} onBack={view} />;
  }
  const { business, mayEdit } = profile;
  if (mode === 'EDIT' && !mayEdit.loading && !mayEdit.allowed) {
    return <AccessDeniedView screen="BusinessProfile" onBack={view} />;
  }
  // Viewing waits only for the business row, while editing also waits for the permission, so the
  // form is not drawn before the right to edit is known.
  if (!business || (mode === 'EDIT' && mayEdit.loading)) {
    return (
      <AubeScreen>
        <AubeHeader title={t('businessProfile.title')} screen="BusinessProfile" />
        <LoadingBars count={4} height={130} />
      </AubeScreen>
    );
  }
  return (
    <AubeScreen>
      {mode === 'EDIT' ? (
        <ProfileEditor business={business} reload={profile.reload} onClose={view} />
      ) : (
        <ProfileView business={business} profile={profile} onMode={setMode} />
      )}
    </AubeScreen>
  );
}
