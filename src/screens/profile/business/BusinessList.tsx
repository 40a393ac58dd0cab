/*
 * Lists the user's businesses and lets them open another or create one. The list, the name being
 * typed, the busy state and the error all come from useBusinessSwitcher; this component adds only
 * whether the creation form is open. A row leads to switchTo, or back if it is the current
 * business, and the form leads to create. Errors of either way appear in the same notice above the
 * list.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { Field } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { BusinessLogo } from '@/ui/LetterTile';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { roleLabel } from '../work/roleLabel';
import { useBusinessSwitcher } from './useBusinessSwitcher';

interface BusinessListProps {
  /** Begins with the name of a new one. */
  creates: boolean;
  /**
   * Called by the header and also by a press on the current business, which needs no switch.
   */
  onBack: () => void;
}

/** The user's businesses: opens another one, or a new one. */
export function BusinessList({ creates, onBack }: BusinessListProps) {
  const { businessId, userId } = useParams<'BusinessProfile'>();
  const { palette } = useAube();
  const { t } = useTranslation();
  const switcher = useBusinessSwitcher(userId);
  // The prop only sets the start: changing it later has no effect, and once open the form stays
  // open as long as this component is mounted.
  const [creating, setCreating] = useState(creates);
  // The defaults hold while the switcher gives no value: no list is drawn, and the limit text
  // doesn't appear before the limit is known to be reached.
  const { businesses = [], canCreateMore = true } = switcher;
  // An open creation form goes before the limit. If the limit is reached while a name is being
  // typed, the form and its name stay, rather than giving way to the limit text.
  return (
    <AubeScreen>
      <AubeHeader title={t('businessProfile.yourBusinesses')} screen="BusinessProfile" onBack={onBack} />
      <FormFrame>
        {switcher.error && <Notice>{switcher.error}</Notice>}
        {businesses.length > 0 && (
          <ListCard>
            {businesses.map((business) => {
              // Compared with the business in the route's params. The result marks the row, adds
              // the tag and turns its press into a way back.
              const isCurrent = business.id === businessId;
              return (
                <ListRow
                  key={business.id}
                  picture={
                    <BusinessLogo name={business.business_name} logoUri={business.logo_uri} size={42} />
                  }
                  title={business.business_name || t('businessProfile.unnamed')}
                  subtitle={business.role === 'OWNER' ? null : roleLabel(business.role, t)}
                  end={isCurrent ? <Tag label={t('businessProfile.currentTag')} /> : null}
                  selected={isCurrent}
                  disabled={switcher.busy}
                  onPress={() => (isCurrent ? onBack() : switcher.switchTo(business))}
                />
              );
            })}
          </ListCard>
        )}
        {creating ? (
          <NewBusiness {...switcher} />
        ) : canCreateMore ? (
          <GlassCard pad={[0, 16]}>
            <Press
              label={t('businessProfile.createNew')}
              onPress={() => setCreating(true)}
              style={styles.line}
            >
              <AText w={600} size="body" style={{ color: palette.brand }}>
                {t('businessProfile.createNew')}
              </AText>
            </Press>
          </GlassCard>
        ) : (
          <AText style={[styles.limit, { color: palette.muted }]}>{t('businessProfile.limitReached')}</AText>
        )}
      </FormFrame>
    </AubeScreen>
  );
}

/**
 * Takes the types from the hook's result, so a change there is noticed here by the type checker.
 * The whole switcher is spread into the component, but only these four are read.
 */
type NewBusinessProps = Pick<
  ReturnType<typeof useBusinessSwitcher>,
  'newName' | 'setNewName' | 'busy' | 'create'
>;

/**
 * The name is held by the switcher and not here, so a failed creation leaves it in the field for
 * another try. The button needs a name that isn't only spaces, and shows the busy state while the
 * creation runs.
 */
function NewBusiness({ newName, setNewName, busy, create }: NewBusinessProps) {
  const { t } = useTranslation();
  return (
    <GlassCard pad={[8, 16, 18]}>
      <Field
        label={t('businessProfile.newBusinessNameLabel')}
        value={newName}
        onChangeText={setNewName}
        onSubmitEditing={create}
        autoFocus
      />
      <HeroButton
        label={t('businessProfile.createAndOpen')}
        onPress={create}
        disabled={!newName.trim()}
        loading={busy}
        style={{ marginTop: 16 }}
      />
    </GlassCard>
  );
}

/**
 * The 60 of minHeight keeps the line for a new business easy to press, though it holds only one
 * short text.
 */
const styles = StyleSheet.create({
  line: { minHeight: 60, paddingVertical: 8, flexDirection: 'row', alignItems: 'center', gap: 12 },
  limit: { fontSize: textSize.detail, textAlign: 'center', marginTop: 20, marginHorizontal: 24 },
});
