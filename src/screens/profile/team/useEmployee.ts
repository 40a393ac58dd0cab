/*
 * Gathers what the profile of one employee shows and does: their record, their role, their
 * figures, and the two actions of writing to them and ending their work. Three reads run under one
 * key, and the employee and the role are derived from the replies at each render. Both actions
 * pass through the same submit guard, tell a failure in a dialog, and check that the screen is
 * still in front before they navigate.
 */
import { useState } from 'react';
import { startConversationWithEmployee } from '@/api/conversations';
import {
  type Employee,
  getEmployeeStats,
  getEmployees,
  getPermissionRoles,
  updateEmployee,
} from '@/api/team';
import { useTranslation } from '@/i18n/I18nProvider';
import type { ProfileParams } from '@/navigation/params/profile';
import { useNavigation } from '@/navigation/useNavigation';
import { useSorimoConfirm } from '@/ui/confirm';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { useReplies } from '@/ui/useReplies';
import { useSubmitGuard } from '@/ui/useSubmitGuard';

/** One employee, with what the manager can do about their work. */
export function useEmployee({ businessId, userId, employeeUserId }: ProfileParams['EmployeeProfile']) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const confirm = useSorimoConfirm();
  const { tellFailure } = useOutcomeDialogs();
  const guard = useSubmitGuard();
  const [writing, setWriting] = useState(false);
  const { replies, loading } = useReplies(`employee:${businessId}:${employeeUserId}`, {
    team: () => getEmployees(businessId),
    rights: () => getPermissionRoles(businessId),
    stats: () => getEmployeeStats(businessId, employeeUserId),
  });
  const employee = findEmployee(replies.team?.employees ?? [], employeeUserId);
  // While either reply is missing this is undefined, as is the employee, so the screen has to cope
  // without both.
  const role = replies.rights?.roles.find(({ id }) => id === employee?.role_id);

  const write = () =>
    guard(async () => {
      setWriting(true);
      const reply = await startConversationWithEmployee(businessId, employeeUserId);
      setWriting(false);
      // Who has left the screen meanwhile is neither taken to the conversation nor told of a
      // failure.
      if (!navigation.isFocused()) return;
      if (!reply.data) await tellFailure(reply.errorMessage);
      else navigation.push('InteractionDetail', { businessId, userId, interactionId: reply.data.id });
    });

  // Takes the record rather than the user, since the id to update is that of the period of work,
  // and one user can have several.
  const remove = ({ id }: Employee) =>
    guard(async () => {
      const confirmed = await confirm({
        icon: 'alert-circle-outline',
        tone: 'danger',
        title: t('team.removeConfirmTitle'),
        message: t('team.removeConfirmBody'),
        confirmLabel: t('inviteEmployee.removeButton'),
        cancelLabel: t('common.cancel'),
      });
      if (!confirmed) return;
      const reply = await updateEmployee(businessId, id, { status: 'INACTIVE' });
      // A failure is told wherever the user is by now, but going back from another screen would
      // close the wrong one.
      if (!reply.success) await tellFailure(reply.errorMessage);
      else if (navigation.isFocused()) navigation.goBack();
    });

  return { employee, role, stats: replies.stats, loading, writing, write, remove };
}

/** Of somebody who came back, the work that lasts. */
const findEmployee = (employees: Employee[], userId: string): Employee | undefined => {
  const records = employees.filter(({ user_id }) => user_id === userId);
  // With an INACTIVE record followed by an ACTIVE one, the second is returned. If none is active
  // the first serves, so a former employee can still be shown; without any record the result is
  // undefined.
  return records.find(({ status }) => status === 'ACTIVE') ?? records[0];
};
