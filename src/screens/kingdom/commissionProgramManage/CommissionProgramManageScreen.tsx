/*
 * Lets a business manage its commission programs and answer invitations to those of others. One
 * `mode` decides whether the list, the form for a new program or the page of a single program is
 * drawn, all inside the same screen. The programs come from a single `usePrograms`, which `List`
 * receives as a prop, so a reload after a creation, an edit or an archiving refreshes what each
 * part shows. Going back from the form or a program leads to the list first, and only from there
 * out of the screen.
 */
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { OwnProgram, ProgramInvitation } from '@/api/commissions';
import { useTranslation } from '@/i18n/I18nProvider';
import { useBackKey } from '@/navigation/useBackKey';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { HeroButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { BusinessLogo } from '@/ui/LetterTile';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { OfflineBanner } from '@/ui/OfflineBanner';
import { Press } from '@/ui/press';
import { AubeScreen } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { NoConnection } from '../NoConnection';
import { ProgramFields } from './ProgramFields';
import { ProgramPage } from './ProgramPage';
import { rateLabelOf } from './rate';
import { useMaySetRate, useProgramForm, usePrograms } from './usePrograms';

/** The list, the form for a new program, or one of them by its id. */
type Mode = 'LIST' | 'NEW' | { programId: string };

/** What the business pays to those who recommend it. */
export function CommissionProgramManageScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  // Without this right the bar holds a sentence saying that only the owner creates programs, in
  // place of the button.
  const maySetRate = useMaySetRate();
  // Keeps the id and not the program, so that after a reload the page shows the new name and rate
  // rather than an old copy.
  const [mode, setMode] = useState<Mode>('LIST');
  const known = usePrograms();
  // Lives here and not beside the fields, so a half-typed program is still there after a trip to
  // the list. The rate is text, as the field edits it.
  const form = useProgramForm({ name: '', rate: '0.1' });
  // Forgets the error but keeps the typed name and rate; only a finished creation resets those.
  const goToList = () => {
    form.forgetError();
    setMode('LIST');
  };
  const isList = mode === 'LIST';
  // Outside the list the phone's back key does the same as the header's arrow. In the list there
  // is no step to take back, so null is passed.
  useBackKey(isList ? null : goToList);

  // Looked up at each render. It is false in LIST and NEW, and undefined while the programs are
  // unknown or don't hold the id, so `open` serves below both as the test and as the program.
  const open = typeof mode === 'object' && known.programs?.find(({ id }) => id === mode.programId);
  // An open program lends its own name to the header; otherwise the title depends on whether a new
  // program is being made.
  const title = open
    ? open.name
    : t(mode === 'NEW' ? 'commissionProgram.newProgramTitle' : 'commissionProgram.title');
  return (
    <AubeScreen>
      <AubeHeader title={title} screen="CommissionProgramManage" onBack={isList ? undefined : goToList} />
      {isList && (
        <FormFrame
          bar={
            maySetRate ? (
              <HeroButton label={t('commissionProgram.newProgramButton')} onPress={() => setMode('NEW')} />
            ) : (
              <AText size="detail" style={{ color: palette.muted, textAlign: 'center' }}>
                {t('commissionProgram.onlyOwner')}
              </AText>
            )
          }
        >
          <List known={known} onOpen={({ id }) => setMode({ programId: id })} />
        </FormFrame>
      )}
      {mode === 'NEW' && (
        <FormFrame
          bar={
            <HeroButton
              label={t('commissionProgram.createButton')}
              disabled={!form.name.trim()}
              loading={form.busy}
              onPress={() =>
                form.create(() => {
                  // The form outlives its page, so without this the next new program would begin
                  // with the name and rate of this one.
                  form.reset();
                  goToList();
                  // Not awaited: the list is back at once, and the new program joins it when the
                  // reload is done.
                  void known.reload();
                })
              }
            />
          }
        >
          <ProgramFields form={form} hint={t('commissionProgram.rateHint')} />
        </FormFrame>
      )}
      {open && (
        <ProgramPage
          key={open.id}
          program={open}
          onChanged={known.reload}
          onArchived={() => {
            // Leaves the page before the reload: once the list no longer holds the id, there would
            // be no program left to draw.
            goToList();
            void known.reload();
          }}
        />
      )}
    </AubeScreen>
  );
}

interface ListProps {
  /**
   * Taken from the hook itself, so the prop follows when `usePrograms` changes what it returns.
   */
  known: ReturnType<typeof usePrograms>;
  /**
   * Gets the whole program, of which the screen keeps only the id.
   */
  onOpen: (program: OwnProgram) => void;
}

/**
 * Tells three cases of `programs` apart. Missing while loading gives a spinner, missing after
 * loading gives `NoConnection`, and an empty array says that there is no program yet. Testing only
 * for emptiness would tell an offline user that they have none. A program without a member count
 * is shown with 0.
 */
function List({ known, onOpen }: ListProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  // Handed to MesProgrammes, which lists under the same business.
  const { businessId } = useParams<'CommissionProgramManage'>();
  // `invitations` is read without a check, unlike `programs`, so the hook has to give an array
  // even when nothing could be loaded; with an empty one the whole section is left out.
  const { programs, invitations, loading } = known;
  return (
    <>
      {programs && known.isStale && <OfflineBanner readAt={known.readAt} />}
      <AText size="message" style={[styles.subtitle, { color: palette.muted }]}>
        {t('commissionProgram.subtitle')}
      </AText>
      <ListCard>
        <ListRow
          wraps
          title={t('commissionProgram.memberOfLink')}
          onPress={() => navigation.navigate('MesProgrammes', { businessId })}
        />
      </ListCard>
      {invitations.length > 0 && (
        <>
          <SectionLabel>{t('commissionProgram.invitationsReceivedTitle')}</SectionLabel>
          <ListCard mt={8}>
            {invitations.map((invitation) => (
              <Invitation
                key={invitation.id}
                invitation={invitation}
                isBusy={known.answering === invitation.id}
                onAnswer={(accept) => known.respond(invitation, accept)}
              />
            ))}
          </ListCard>
        </>
      )}
      <SectionLabel>{t('commissionProgram.myProgramsTitle')}</SectionLabel>
      {loading && <ActivityIndicator color={palette.brand} style={styles.waiting} />}
      {!loading && !programs && <NoConnection />}
      {programs?.length === 0 && <EmptyList>{t('commissionProgram.noProgramsYet')}</EmptyList>}
      {programs && programs.length > 0 && (
        <ListCard mt={8}>
          {programs.map((program) => (
            <ListRow
              key={program.id}
              title={program.name}
              subtitle={`${rateLabelOf(program.commission_rate)} · ${t(
                'commissionProgram.memberCountSuffix',
                {
                  count: program.member_count ?? 0,
                },
              )}`}
              onPress={() => onOpen(program)}
            />
          ))}
        </ListCard>
      )}
    </>
  );
}

interface InvitationProps {
  invitation: ProgramInvitation;
  /**
   * True for the invitation whose id is `known.answering`. A spinner then stands in for both
   * buttons, so the same invitation can't be answered twice meanwhile.
   */
  isBusy: boolean;
  /**
   * True accepts, false declines; the caller adds the invitation itself.
   */
  onAnswer: (accept: boolean) => void;
}

/**
 * The two buttons show only an icon, so their labels carry the action and the business name. That
 * tells several invitations apart for a screen reader, and the tests press them by labels such as
 * "Accepter, Chez Kofi".
 */
function Invitation({ invitation, isBusy, onAnswer }: InvitationProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { inviting_business_name: name } = invitation;
  return (
    <View style={styles.invitation}>
      <BusinessLogo name={name} logoUri={invitation.inviting_business_logo_uri} size={42} />
      <View style={styles.fill}>
        <AText w={700} size="body" numberOfLines={2}>
          {name}
        </AText>
        <AText size="detail" style={{ color: palette.muted }}>
          {`${invitation.program_name} · ${rateLabelOf(invitation.commission_rate)}`}
        </AText>
      </View>
      {isBusy ? (
        <ActivityIndicator color={palette.brand} />
      ) : (
        <>
          <Press
            label={`${t('interactionDetail.acceptButton')}, ${name}`}
            onPress={() => onAnswer(true)}
            style={[styles.answer, { backgroundColor: palette.brand }]}
          >
            <Icon d={icons.check} color={palette.bg} size={20} stroke={2.4} />
          </Press>
          <Press
            label={`${t('interactionDetail.declineButton')}, ${name}`}
            onPress={() => onAnswer(false)}
            style={[styles.answer, styles.no, { borderColor: palette.border }]}
          >
            <Icon d={icons.close} color={palette.red.accent} size={20} stroke={2.4} />
          </Press>
        </>
      )}
    </View>
  );
}

/**
 * `answer` is a circle, its radius of 22 being half of its 44 by 44. `fill` takes the remaining
 * width, so a long business name is cut after two lines and leaves the buttons their place.
 */
const styles = StyleSheet.create({
  fill: { flex: 1, gap: 2 },
  subtitle: { marginTop: 14, marginHorizontal: 26, lineHeight: 21 },
  waiting: { marginTop: 20 },
  invitation: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 10 },
  answer: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  no: { borderWidth: 1.5 },
});
