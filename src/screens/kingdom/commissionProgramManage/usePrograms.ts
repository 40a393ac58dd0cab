import { useState } from 'react';
import type { ApiResult } from '@/api/client';
import {
  addCommissionProgramMember,
  archiveCommissionProgram,
  type BusinessNameMatch,
  createCommissionProgram,
  getBusinessCommissionInvitationsReceived,
  getBusinessCommissionPrograms,
  getCommissionProgramMembers,
  type OwnProgram,
  type ProgramInvitation,
  respondToProgramInvitation,
  searchBusinessesByName,
  updateCommissionProgram,
} from '@/api/commissions';
import { askOnce, HOUR_MS } from '@/api/once';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { useSorimoConfirm } from '@/ui/confirm';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { useLatestAnswer } from '@/ui/showAnswer';
import { useBusinessPermission } from '@/ui/useBusinessPermission';
import { useReplies } from '@/ui/useReplies';
import { useSubmission } from '@/ui/useSubmission';
import { useSubmitGuard } from '@/ui/useSubmitGuard';
import { readRate } from './rate';

/** A program pays out of what the business earns. */
export function useMaySetRate(): boolean {
  const { businessId, userId } = useParams<'CommissionProgramManage'>();
  return useBusinessPermission(businessId, userId, 'TRESORERIE_GERER').allowed;
}

/** What a business pays for recommendations, and the programs of others to which it is invited. */
export function usePrograms() {
  const { businessId } = useParams<'CommissionProgramManage'>();
  const { replies, isStale, readAt, loading, reload } = useReplies(`programs:${businessId}`, {
    own: () => getBusinessCommissionPrograms(businessId),
    received: () => getBusinessCommissionInvitationsReceived(businessId),
  });
  const { tellFailure } = useOutcomeDialogs();
  const guard = useSubmitGuard();
  const [answering, setAnswering] = useState<string | null>(null);

  const respond = ({ id, program_id }: ProgramInvitation, accept: boolean) =>
    guard(async () => {
      setAnswering(id);
      const { success, errorMessage } = await respondToProgramInvitation(program_id, accept, businessId);
      setAnswering(null);
      if (!success) await tellFailure(errorMessage);
      // Also after a failure: the answer may have arrived, and only the reply been lost.
      await reload();
    });

  return {
    loading,
    isStale,
    readAt,
    /** Undefined while nobody knows. */
    programs: replies.own?.programs,
    invitations: replies.received?.invitations ?? [],
    answering,
    respond,
    reload,
  };
}

/** The name and the rate of a program, new or changed. */
export function useProgramForm(program: { name: string; rate: string }) {
  const { businessId } = useParams<'CommissionProgramManage'>();
  const { t } = useTranslation();
  const { busy, error, submit, showError } = useSubmission();
  const [fields, setFields] = useState(program);

  const save = (send: (name: string, rate: number) => Promise<ApiResult>, then: () => void) =>
    submit(async () => {
      const name = fields.name.trim();
      const rate = readRate(fields.rate);
      if (!name) throw new Error(t('commissionProgram.missingName'));
      if (rate === null) throw new Error(t('commissionProgram.invalidRate'));
      const { success, errorMessage } = await send(name, rate);
      if (!success) throw new Error(errorMessage ?? t('commissionProgram.genericError'));
      then();
    });

  return {
    ...fields,
    busy,
    error,
    forgetError: () => showError(null),
    change: (part: Partial<typeof fields>) => setFields((typed) => ({ ...typed, ...part })),
    reset: () => setFields(program),
    create: (then: () => void) =>
      save((name, rate) => {
        const wish = {
          purpose: 'program',
          subject: businessId,
          content: `${rate} ${name}`,
          lastsMs: HOUR_MS,
        };
        return askOnce(wish, (key) => createCommissionProgram(businessId, name, rate, key));
      }, then),
    update: (programId: string, then: () => void) =>
      save((name, rate) => updateCommissionProgram(programId, name, rate), then),
  };
}

export type ProgramForm = ReturnType<typeof useProgramForm>;

export type InviteTab = 'PERSON' | 'BUSINESS';

/** One program with its members. It is drawn anew for each program, so that no answer stands under another one. */
export function useOpenProgram(program: OwnProgram, onArchived: () => void) {
  const { businessId } = useParams<'CommissionProgramManage'>();
  const { t } = useTranslation();
  const { tellFailure } = useOutcomeDialogs();
  const confirm = useSorimoConfirm();
  const { busy, error, submit } = useSubmission();
  const latest = useLatestAnswer();
  const guard = useSubmitGuard();
  const [tab, setTab] = useState<InviteTab>('PERSON');
  const [phone, setPhone] = useState('');
  const [query, setQuery] = useState('');
  const [found, setFound] = useState<BusinessNameMatch[]>([]);
  const [searching, setSearching] = useState(false);
  const [isSent, setIsSent] = useState(false);
  const { replies, isStale, readAt, loading, reload } = useReplies(`members:${program.id}`, {
    all: () => getCommissionProgramMembers(program.id),
  });

  const search = (text: string) => {
    setQuery(text);
    const isWorthIt = text.trim().length >= 2;
    setSearching(isWorthIt);
    if (!isWorthIt) setFound([]);
    latest(isWorthIt ? searchBusinessesByName(text.trim(), businessId) : Promise.resolve(null), (reply) => {
      setSearching(false);
      if (reply?.data) setFound(reply.data.businesses);
    });
  };

  const invite = (member: Parameters<typeof addCommissionProgramMember>[1], clear: () => void) =>
    submit(async () => {
      const wish = {
        purpose: 'program-member',
        subject: program.id,
        content: JSON.stringify(member),
        lastsMs: HOUR_MS,
      };
      const { success, errorMessage } = await askOnce(wish, (key) =>
        addCommissionProgramMember(program.id, member, key),
      );
      if (!success) throw new Error(errorMessage ?? t('commissionProgram.genericError'));
      clear();
      setIsSent(true);
      await reload();
    });

  const archive = () =>
    guard(async () => {
      const isSure = await confirm({
        icon: 'archive-outline',
        tone: 'danger',
        title: t('commissionProgram.archiveConfirmTitle'),
        message: t('commissionProgram.archiveConfirmBody', { name: program.name }),
        confirmLabel: t('commissionProgram.archiveButton'),
        cancelLabel: t('commissionProgram.cancelButton'),
      });
      if (!isSure) return;
      const { success, errorMessage } = await archiveCommissionProgram(program.id);
      if (!success) await tellFailure(errorMessage);
      // The list says whether it is gone: only the reply may have been lost.
      onArchived();
    });

  return {
    members: replies.all?.members ?? [],
    /** The service has not said who takes part, and this phone never knew. */
    isUnknown: !loading && !replies.all,
    isStale,
    readAt,
    tab,
    setTab,
    phone,
    setPhone,
    query,
    search,
    searching,
    found,
    busy,
    error,
    invitePerson: () => {
      const phoneNumber = phone.trim();
      if (phoneNumber.length >= 6) void invite({ phoneNumber }, () => setPhone(''));
    },
    inviteBusiness: (id: string) => invite({ businessId: id }, () => search('')),
    isSent,
    closeSent: () => setIsSent(false),
    archive,
  };
}

export type OpenProgram = ReturnType<typeof useOpenProgram>;
