import { StyleSheet, View } from 'react-native';
import type { EmployeeStats, PermissionRole } from '@/api/team';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { formatMonthYear } from '@/services/dates';
import { Avatar } from '@/ui/badges';
import { LinkText, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LoadingBars } from '@/ui/LoadingBars';
import { StatTile, StatTiles } from '@/ui/StatTile';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { usePermissionCatalog } from './PermissionChecklist';
import { describeWork, isWide, scopeTone } from './scope';
import { useEmployee } from './useEmployee';

/** One employee: figures, rights, and the end of the work. */
export function EmployeeProfileScreen() {
  const params = useParams<'EmployeeProfile'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const { employee, role, stats, loading, writing, write, remove } = useEmployee(params);
  if (!employee) {
    return (
      <AubeScreen>
        <AubeHeader title={t('team.title')} screen="InviteEmployee" />
        {loading ? <LoadingBars /> : <EmptyList>{t('employeeProfile.notFound')}</EmptyList>}
      </AubeScreen>
    );
  }
  const name = employee.first_name || employee.phone_number;
  const work = describeWork(employee.position_label_snapshot, role?.name);
  const wide = role !== undefined && isWide(role);
  return (
    <AubeScreen>
      <AubeHeader title={t('team.title')} screen="InviteEmployee" />
      <FormFrame>
        <View style={styles.person}>
          <Avatar name={name} photoUri={employee.photo_uri} size={92} index={1} />
          <AText w={700} size="headline" style={styles.name}>
            {name}
          </AText>
          {work !== '' && <AText size="body">{work}</AText>}
          <AText size="detail" style={{ color: palette.muted }}>
            {`${t('employeeProfile.memberSincePrefix')} ${formatMonthYear(employee.created_at)}`}
          </AText>
          <Tag
            label={t(wide ? 'team.wideScope' : 'team.limitedScope')}
            tone={scopeTone(wide)}
            style={styles.scope}
          />
        </View>
        <Figures stats={stats} />
        <View style={styles.actions}>
          <OutlineButton
            label={writing ? '…' : t('employeeProfile.messageButton')}
            disabled={writing}
            onPress={write}
            style={{ flex: 1 }}
          />
          <OutlineButton
            label={t('employeeProfile.editRoleButton')}
            disabled={!role}
            onPress={() =>
              role &&
              navigation.navigate('EditEmployeeRole', {
                businessId: params.businessId,
                userId: params.userId,
                roleId: role.id,
                roleName: role.name,
              })
            }
            style={{ flex: 1 }}
          />
        </View>
        <Permissions role={role} />
        {employee.status === 'ACTIVE' && (
          <View style={{ marginTop: 24 }}>
            <LinkText
              label={t('employeeProfile.removeLink')}
              color={palette.red.accent}
              onPress={() => remove(employee)}
            />
          </View>
        )}
      </FormFrame>
    </AubeScreen>
  );
}

function Figures({ stats }: { stats?: EmployeeStats }) {
  const { t } = useTranslation();
  const rating = stats && stats.reviewCount > 0 ? stats.averageRating.toFixed(1) : '—';
  return (
    <StatTiles>
      <StatTile label={t('employeeProfile.salesCountLabel')} value={stats?.salesCount ?? '—'} />
      <StatTile label={t('employeeProfile.clientsServedLabel')} value={stats?.clientsServed ?? '—'} />
      <StatTile label={t('employeeProfile.averageRatingLabel')} value={rating} />
    </StatTiles>
  );
}

function Permissions({ role }: { role?: PermissionRole }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const catalog = usePermissionCatalog();
  return (
    <GlassCard>
      <AText w={600} size="lead" accessibilityRole="header">
        {t('employeeProfile.permissionsTitle')}
      </AText>
      {role && (
        <AText size="detail" style={{ color: palette.muted, marginTop: 2 }}>
          {`« ${role.name} » · version ${role.version_number}`}
        </AText>
      )}
      {catalog.map(({ code, label }) => {
        const granted = role?.permissions.includes(code) ?? false;
        const color = granted ? palette.brand : palette.muted;
        return (
          <View key={code} style={styles.permission}>
            <Icon d={granted ? icons.check : icons.close} color={color} size={18} stroke={2.2} />
            <AText size="body" style={[{ flex: 1 }, !granted && { color: palette.muted }]}>
              {label}
            </AText>
          </View>
        );
      })}
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  person: { alignItems: 'center', marginTop: 18, marginHorizontal: 24, gap: 4 },
  name: { marginTop: 10, textAlign: 'center' },
  scope: { alignSelf: 'center', marginTop: 6 },
  actions: { flexDirection: 'row', gap: 10, marginHorizontal: 20, marginTop: 14 },
  permission: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 12 },
});
