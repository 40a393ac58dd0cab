import { type Employee, getEmployees, getPermissionRoles } from '@/api/team';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { Avatar } from '@/ui/badges';
import { HeroButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { AubeScreen } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useReplies } from '@/ui/useReplies';
import { describeWork, isWide, scopeTone } from './scope';

/** Who works in the business, and the way to invite somebody. */
export function InviteEmployeeScreen() {
  const { businessId, userId } = useParams<'InviteEmployee'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const { replies, loading } = useReplies(`team:${businessId}`, {
    team: () => getEmployees(businessId),
    rights: () => getPermissionRoles(businessId),
  });
  const employees = replies.team?.employees.filter(({ status }) => status === 'ACTIVE') ?? [];
  const wideRoles = replies.rights?.roles.filter(isWide).map(({ id }) => id) ?? [];
  return (
    <AubeScreen>
      <AubeHeader title={t('team.title')} screen="InviteEmployee" />
      <FormFrame
        bar={
          <HeroButton
            label={t('team.inviteButton')}
            onPress={() => navigation.navigate('InviteEmployeeForm', { businessId, userId })}
          />
        }
      >
        <SectionLabel>{`${employees.length} ${t('team.activeMembers')}`}</SectionLabel>
        {loading && <LoadingBars />}
        {!loading && employees.length === 0 && <EmptyList>{t('inviteEmployee.noEmployees')}</EmptyList>}
        {employees.length > 0 && (
          <ListCard mt={6}>
            {employees.map((employee, index) => (
              <EmployeeRow
                key={employee.id}
                employee={employee}
                index={index}
                wide={employee.role_id !== null && wideRoles.includes(employee.role_id)}
                onPress={() =>
                  navigation.navigate('EmployeeProfile', {
                    businessId,
                    userId,
                    employeeUserId: employee.user_id,
                  })
                }
              />
            ))}
          </ListCard>
        )}
        <AText
          size="detail"
          style={{ marginHorizontal: 26, marginTop: 16, lineHeight: 20, color: palette.muted }}
        >
          {t('team.scopeNotice')}
        </AText>
      </FormFrame>
    </AubeScreen>
  );
}

interface EmployeeRowProps {
  employee: Employee;
  index: number;
  wide: boolean;
  onPress: () => void;
}

function EmployeeRow({ employee, index, wide, onPress }: EmployeeRowProps) {
  const { t } = useTranslation();
  const name = employee.first_name || employee.phone_number;
  return (
    <ListRow
      picture={<Avatar name={name} photoUri={employee.photo_uri} index={index} />}
      title={name}
      subtitle={
        describeWork(employee.position_label_snapshot, employee.role_name) || t('inviteEmployee.roleLabel')
      }
      tags={[{ label: t(wide ? 'team.wideScope' : 'team.limitedScope'), tone: scopeTone(wide) }]}
      onPress={onPress}
    />
  );
}
