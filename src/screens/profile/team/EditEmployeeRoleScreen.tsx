import { useState } from 'react';
import { getPermissionRoles } from '@/api/team';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { LoadingBars } from '@/ui/LoadingBars';
import { Notice } from '@/ui/notices';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { useSubmission } from '@/ui/useSubmission';
import { PermissionChecklist } from './PermissionChecklist';
import { useRoleChange } from './useRoleChange';
import { useServerRead } from './useServerRead';

/** Changes what all the holders of a role may do. */
export function EditEmployeeRoleScreen() {
  const { businessId, roleId, roleName } = useParams<'EditEmployeeRole'>();
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { busy, error, submit } = useSubmission();
  /** Null without the role: saved like that, it would take every right from its holders. */
  const [checked, setChecked] = useState<string[] | null>(null);
  /** What it held before anything was ticked here. */
  const [held, setHeld] = useState<string[]>([]);
  const changeRole = useRoleChange(businessId);
  const { loading, failure, load } = useServerRead(
    () => getPermissionRoles(businessId),
    ({ roles }) => {
      const role = roles.find(({ id }) => id === roleId);
      setChecked(role?.permissions ?? null);
      setHeld(role?.permissions ?? []);
    },
  );

  const save = () =>
    submit(async () => {
      await changeRole(roleId, held, checked ?? held);
      if (navigation.isFocused()) navigation.goBack();
    });

  const isMissing = !loading && !failure && !checked;
  return (
    <AubeScreen>
      <AubeHeader title={roleName} screen="EditEmployeeRole" />
      <FormFrame
        error={error ?? failure ?? (isMissing ? t('editEmployeeRole.missing') : null)}
        bar={
          failure ? (
            <HeroButton label={t('common.retry')} onPress={load} />
          ) : (
            <HeroButton label={t('common.save')} disabled={!checked} loading={busy} onPress={save} />
          )
        }
      >
        {loading && <LoadingBars />}
        {checked && (
          <>
            <GlassCard>
              <PermissionChecklist checked={checked} onChange={setChecked} />
            </GlassCard>
            <Notice tone="amber">{t('editEmployeeRole.notice')}</Notice>
          </>
        )}
      </FormFrame>
    </AubeScreen>
  );
}
