/*
 * Holds the state of the invitation form and sends it in up to three steps: a role, a position
 * that uses it, and the invitation to that position. A press on send checks the input, lets
 * `preparePosition` make or adapt what is needed, and invites with the id it returns. Each
 * finished step is written back into `positions` and `choice`, so a later press finds it done. The
 * creating requests go through `askOnce` with a wish describing their content, which lets a repeat
 * be recognised even after the form was closed.
 */
import { useRef, useState } from 'react';
import type { ApiResult } from '@/api/client';
import { forget, HOUR_MS, type Wish } from '@/api/once';
import {
  createJobPosition,
  createPermissionRole,
  getJobPositions,
  inviteEmployee,
  type JobPosition,
  updateJobPosition,
} from '@/api/team';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { useAskOnce } from '@/ui/useAskOnce';
import { useSubmission } from '@/ui/useSubmission';
import { useRoleChange, withTicks } from './useRoleChange';
import { useServerRead } from './useServerRead';

/** Chosen in place of a position that exists. */
export const NEW_POSITION = '__new__';

/**
 * An invitation to a position, whose role is made to hold what is ticked. That takes several requests: whatever the
 * server has done of it is kept here, so that the next press goes on from there.
 */
export function useInvitation(businessId: string) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { tellSuccess } = useOutcomeDialogs();
  const { busy, error, submit } = useSubmission();
  const askOnce = useAskOnce();
  const changeRole = useRoleChange(businessId);
  const [phoneNumber, setPhoneNumber] = useState('');
  const [positions, setPositions] = useState<JobPosition[]>([]);
  const [choice, setChoice] = useState<string | null>(null);
  const [name, setName] = useState('');
  const [checked, setChecked] = useState<string[]>([]);
  // Whether the positions last shown came from an old copy. A ref will do, as nothing is drawn
  // from it.
  const wasCopy = useRef(false);

  // Ticks follow the position: choosing one replaces whatever was ticked before. With no position
  // at all, both are cleared.
  const choose = (position: JobPosition | undefined) => {
    setChoice(position?.id ?? null);
    setChecked(position?.default_role_permissions ?? []);
  };

  const { loading, failure, load } = useServerRead(
    () => getJobPositions(businessId),
    ({ positions: listed }, isCopy) => {
      setPositions(listed);
      // On the first read nothing is chosen yet, so the first position is taken. A later fresh
      // read leaves choice and ticks alone if the position is still listed and was not chosen from
      // a copy; a new position being typed is left alone too.
      const chosen = listed.find(({ id }) => id === choice);
      // What was ticked over an old copy could take away what has been granted since.
      if (choice !== NEW_POSITION && (!chosen || wasCopy.current)) choose(chosen ?? listed[0]);
      wasCopy.current = isCopy;
    },
  );

  // Turns a failed reply into an exception, which skips the remaining steps and carries the
  // server's own words to the form.
  const accept = <Data>({ success, data, errorMessage }: ApiResult<Data>): Data => {
    if (!success) throw new Error(errorMessage ?? t('inviteEmployee.genericError'));
    return data as Data;
  };

  const keep = (position: JobPosition) => {
    setPositions((held) =>
      held.some(({ id }) => id === position.id)
        ? held.map((one) => {
            if (one.id === position.id) return position;
            // Rights belong to the role, so other positions with the same role have changed as
            // well. Without this, choosing one of them would start from outdated ticks.
            const sharesRole = one.default_role_id === position.default_role_id;
            return sharesRole ? { ...one, default_role_permissions: position.default_role_permissions } : one;
          })
        : [...held, position],
    );
    setChoice(position.id);
  };

  const wishFor = (purpose: string, ...thing: string[]): Wish => ({
    purpose,
    subject: businessId,
    content: thing.join('\n'),
    lastsMs: HOUR_MS,
    needsReply: true,
  });

  /** A role serves a position: until one has it, the next press gets the same role again. */
  const giveRole = async <Given>(name: string, give: (roleId: string) => Promise<Given>): Promise<Given> => {
    // The ticked codes are part of the content: 'Livreur' with SOLDES_VOIR is one wish, and the
    // same name with other ticks is another and gets its own role.
    const wish = { ...wishFor('role', name, ...checked), isStep: true };
    const role = accept(await askOnce(wish, (key) => createPermissionRole(businessId, name, checked, key)));
    const given = await give(role.id);
    // Reached only if `give` went through. When it throws, the wish is kept, and the next press is
    // led back to the role that still serves no position.
    await forget(wish);
    return given;
  };

  const preparePosition = async (): Promise<string> => {
    const position = positions.find(({ id }) => id === choice);
    if (!position) {
      // Trimmed first, so that a stray space doesn't turn a repeat into a new wish.
      const label = name.trim();
      return giveRole(label, async (roleId) => {
        // The role's id belongs to the content, so a repeat is recognised here only because the
        // role before it came back with the same id.
        const wish = wishFor('job-position', label, roleId);
        const { id } = accept(
          await askOnce(wish, (key) => createJobPosition(businessId, label, roleId, key)),
        );
        // Kept before the invitation goes out: if that fails, the choice is already the finished
        // position, and the next press doesn't create it again.
        keep({ id, label, default_role_id: roleId, default_role_permissions: checked });
        return id;
      });
    }
    const { id, label, default_role_id: roleId, default_role_permissions: before } = position;
    if (!roleId) {
      // A position without a role gets one of its own, named after it.
      await giveRole(label, async (newRoleId) => {
        accept(await updateJobPosition(businessId, id, { roleId: newRoleId }));
        keep({ ...position, default_role_id: newRoleId, default_role_permissions: checked });
      });
    } else if (!holdSame(checked, before)) {
      // The result can hold more than was ticked. From ['A'] to ['A', 'B'], with 'C' granted
      // elsewhere meanwhile, the role ends up with ['A', 'C', 'B'].
      const given = await changeRole(roleId, before, checked);
      keep({ ...position, default_role_permissions: given });
      // Also what was ticked while the service worked.
      setChecked((now) => withTicks(given, checked, now));
    }
    return id;
  };

  const send = () =>
    submit(async () => {
      // All input is checked before the first request, so that a missing number or name leaves no
      // role behind.
      const number = phoneNumber.trim();
      if (number.length < 6) throw new Error(t('inviteEmployee.invalidPhone'));
      if (choice === null) throw new Error(t('inviteEmployeeForm.selectPositionFirst'));
      if (choice === NEW_POSITION && !name.trim()) throw new Error(t('positions.roleRequired'));
      const positionId = await preparePosition();
      accept(await inviteEmployee(businessId, number, positionId));
      setPhoneNumber('');
      await tellSuccess(t('inviteEmployee.invitedTitle'), t('inviteEmployee.invitedBody'));
      if (navigation.isFocused()) navigation.goBack();
    });

  return {
    phoneNumber,
    setPhoneNumber,
    positions,
    choice,
    choose,
    chooseNew: () => {
      // Name and ticks start empty, so the new role takes over nothing from the position chosen
      // before.
      setChoice(NEW_POSITION);
      setName('');
      setChecked([]);
    },
    name,
    setName,
    checked,
    setChecked,
    loading,
    failure,
    load,
    busy,
    error,
    send,
  };
}

/**
 * Order doesn't matter: ['A', 'B'] equals ['B', 'A']. Comparing lengths and one direction is
 * enough as long as no code is repeated.
 */
const holdSame = (some: string[], others: string[]): boolean =>
  some.length === others.length && some.every((code) => others.includes(code));
