/*
 * Shows one program with its rate, its members and the means to invite a person by phone number or
 * a business by search. `useOpenProgram` holds the members, the chosen tab, both inputs and the
 * state of the invitation, and the parts of the page read and change that one object. The program
 * itself belongs to the parent: after an edit or an archiving the page only calls back, and the
 * parent reloads or leaves. Everything above the members is the header of their list, so it
 * scrolls along with them.
 */
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { OwnProgram, ProgramMember } from '@/api/commissions';
import { useTranslation } from '@/i18n/I18nProvider';
import { BottomBar } from '@/ui/BottomBar';
import { BottomSheet } from '@/ui/BottomSheet';
import { Avatar, IconBadge } from '@/ui/badges';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { DialogFrame, DialogTitle } from '@/ui/dialogs';
import { EmptyList } from '@/ui/EmptyList';
import { Field, FieldError } from '@/ui/fields';
import { icons } from '@/ui/icons';
import { BusinessLogo } from '@/ui/LetterTile';
import { LongListCard } from '@/ui/ListCard';
import { OfflineBanner } from '@/ui/OfflineBanner';
import { PhoneNumberInput } from '@/ui/PhoneNumberInput';
import { Press } from '@/ui/press';
import { AboveKeyboard, GlassCard } from '@/ui/screen';
import { Pill, Tag } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { NoConnection } from '../NoConnection';
import { ProgramFields } from './ProgramFields';
import { rateLabelOf, rateText } from './rate';
import { type OpenProgram, useOpenProgram, useProgramForm } from './usePrograms';

interface ProgramPageProps {
  program: OwnProgram;
  /**
   * Called once an edit is saved. The page draws the name and rate from `program`, so they change
   * only when the parent passes a new one.
   */
  onChanged: () => void;
  /**
   * Handed to `useOpenProgram`, which also provides the `archive` action; the parent goes back to
   * its list here.
   */
  onArchived: () => void;
}

/** One program: what it pays, whom it is for, and who is invited. */
export function ProgramPage({ program, onChanged, onArchived }: ProgramPageProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // `BusinessSearch` gets this same object, so both tabs share one busy state and one error line,
  // and a change of tab goes through `setTab`.
  const open = useOpenProgram(program, onArchived);
  // The sheet is mounted only while this is true, so each opening starts from the program's
  // current name and rate, and cancelled changes are gone.
  const [editing, setEditing] = useState(false);
  // Unknown is not zero: when the members could not be read, a dash stands for their number and
  // `NoConnection` takes the place of the empty list. Otherwise pending members count too, so two
  // active and one pending make 3.
  const count = open.isUnknown ? '–' : open.members.length;
  // The list header is passed as an element. An inline component would be a new type at each
  // render, which would remount the inputs and lose the keyboard after one character. The invite
  // button in the bar belongs to the PERSON tab and waits for 6 characters after trimming: "12345"
  // leaves it disabled, "123456" enables it. In the BUSINESS tab each business found has its own
  // button.
  return (
    <AboveKeyboard>
      <LongListCard
        data={open.members}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <Member member={item} />}
        contentContainerStyle={{ paddingBottom: 24 }}
        ListHeaderComponent={
          <>
            {open.isStale && !open.isUnknown && <OfflineBanner readAt={open.readAt} />}
            <GlassCard style={styles.terms}>
              <View style={styles.fill}>
                <AText w={700} style={[styles.rate, { color: palette.brand }]}>
                  {rateLabelOf(program.commission_rate)}
                </AText>
                <AText size="detail" style={{ color: palette.muted }}>
                  {`${t('commissionProgram.rateOfCommission')} · ${t('commissionProgram.memberCountSuffix', { count })}`}
                </AText>
              </View>
              <Press
                label={t('commissionProgram.editButton')}
                onPress={() => setEditing(true)}
                style={[styles.small, { backgroundColor: palette.brandSoft }]}
              >
                <AText w={600} size="message" style={{ color: palette.brand }}>
                  {t('commissionProgram.editButton')}
                </AText>
              </Press>
            </GlassCard>
            <View style={styles.tabs}>
              <Pill
                label={t('commissionProgram.personTab')}
                selected={open.tab === 'PERSON'}
                onPress={() => open.setTab('PERSON')}
              />
              <Pill
                label={t('commissionProgram.businessTab')}
                selected={open.tab === 'BUSINESS'}
                onPress={() => open.setTab('BUSINESS')}
              />
            </View>
            <GlassCard style={styles.invite}>
              {open.tab === 'PERSON' ? (
                <>
                  <AText w={600} size="detail">
                    {t('commissionProgram.invitePersonLabel')}
                  </AText>
                  <PhoneNumberInput value={open.phone} onChangeValue={open.setPhone} />
                </>
              ) : (
                <BusinessSearch open={open} />
              )}
              <FieldError>{open.error}</FieldError>
            </GlassCard>
            <SectionLabel>{t('commissionProgram.membersTitle')}</SectionLabel>
          </>
        }
        ListEmptyComponent={
          open.isUnknown ? <NoConnection /> : <EmptyList>{t('commissionProgram.noMembersYet')}</EmptyList>
        }
      />
      <BottomBar>
        {open.tab === 'PERSON' && (
          <HeroButton
            label={t('commissionProgram.inviteButton')}
            disabled={open.phone.trim().length < 6}
            loading={open.busy}
            onPress={open.invitePerson}
            style={styles.main}
          />
        )}
        <OutlineButton danger label={t('commissionProgram.archiveProgramButton')} onPress={open.archive} />
      </BottomBar>
      {editing && (
        <EditSheet
          program={program}
          onClose={() => setEditing(false)}
          onSaved={() => {
            // The sheet closes before the reload is asked for, so the page may show the old rate
            // for a moment, until the new program arrives.
            setEditing(false);
            onChanged();
          }}
        />
      )}
      <DialogFrame visible={open.isSent} onBack={open.closeSent}>
        <IconBadge d={icons.check} size={56} />
        <DialogTitle>{t('commissionProgram.invitationSentTitle')}</DialogTitle>
        <AText size="body" style={styles.centred}>
          {t('commissionProgram.invitationSentBody')}
        </AText>
        <HeroButton label={t('commissionProgram.okButton')} onPress={open.closeSent} style={styles.ok} />
      </DialogFrame>
    </AboveKeyboard>
  );
}

/**
 * Each change of the text goes to `open.search`, and whatever the hook has found is listed below.
 * Pressing a button invites that business at once, without a further confirmation. While one
 * invitation is being sent the buttons of all businesses found are disabled and faded, so two
 * can't be sent side by side.
 */
function BusinessSearch({ open }: { open: OpenProgram }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <>
      <Field
        label={t('commissionProgram.searchBusinessLabel')}
        placeholder={t('commissionProgram.searchBusinessPlaceholder')}
        value={open.query}
        onChangeText={open.search}
      />
      {open.searching && <ActivityIndicator size="small" color={palette.brand} />}
      {open.found.map(({ id, business_name: name, logo_uri, city }) => (
        <View key={id} style={styles.row}>
          <BusinessLogo name={name} logoUri={logo_uri} size={40} />
          <View style={styles.fill}>
            <AText w={600} size="body" numberOfLines={1}>
              {name}
            </AText>
            {city && (
              <AText size="detail" style={{ color: palette.muted }}>
                {city}
              </AText>
            )}
          </View>
          <Press
            label={`${t('commissionProgram.inviteButton')}, ${name}`}
            disabled={open.busy}
            onPress={() => open.inviteBusiness(id)}
            style={[styles.small, { backgroundColor: palette.brandSoft }, open.busy && { opacity: 0.5 }]}
          >
            <AText w={600} size="message" style={{ color: palette.brand }}>
              {t('commissionProgram.inviteButton')}
            </AText>
          </Press>
        </View>
      ))}
    </>
  );
}

/**
 * A business name is what makes a member a business: it selects the logo over the avatar and the
 * wording of the second line.
 */
function Member({ member }: { member: ProgramMember }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // Any status other than ACTIVE gets the amber pending tag, so a status added later would read as
  // pending until it has a case here.
  const { business_name: business, first_name: person, phone_number: number, status } = member;
  // `||` also passes over an empty text, which `??` would keep. A member with neither a business
  // name nor a first name is shown by phone number.
  const name = business || person || number;
  return (
    <View style={styles.row}>
      {business ? (
        <BusinessLogo name={name} logoUri={member.business_logo_uri} size={40} />
      ) : (
        <Avatar name={name} photoUri={member.user_photo_uri} size={40} />
      )}
      <View style={styles.fill}>
        <AText w={600} size="body" numberOfLines={1}>
          {name}
        </AText>
        <AText size="detail" style={{ color: palette.muted }}>
          {t(business ? 'commissionProgram.businessTypeLabel' : 'commissionProgram.personLabel')}
        </AText>
      </View>
      {status === 'ACTIVE' ? (
        <Tag label={t('commissionProgram.statusActive')} />
      ) : (
        <Tag label={t('commissionProgram.statusPending')} tone="amber" />
      )}
    </View>
  );
}

interface EditSheetProps {
  program: OwnProgram;
  /**
   * Serves the cancel button and the closing of the sheet itself; neither saves anything.
   */
  onClose: () => void;
  /**
   * Passed to `form.update` as its callback, and so kept apart from `onClose`, which doesn't lead
   * to a reload.
   */
  onSaved: () => void;
}

/**
 * Has a form of its own, separate from the one for a new program, so editing here leaves a
 * half-typed new program alone. The fields lock the rate by themselves for whoever may not set it,
 * which leaves the name to edit.
 */
function EditSheet({ program, onClose, onSaved }: EditSheetProps) {
  const { t } = useTranslation();
  // The program stores its rate as a number while the form edits text, so `rateText` converts it
  // for the field.
  const form = useProgramForm({ name: program.name, rate: rateText(program.commission_rate) });
  return (
    <BottomSheet visible onClose={onClose}>
      <AText w={700} size="title" accessibilityRole="header">
        {t('commissionProgram.editProgramTitle')}
      </AText>
      <View style={styles.sheet}>
        <ProgramFields form={form} />
      </View>
      <HeroButton
        label={t('commissionProgram.saveButton')}
        loading={form.busy}
        onPress={() => form.update(program.id, onSaved)}
      />
      <OutlineButton label={t('commissionProgram.cancelButton')} onPress={onClose} style={styles.ok} />
    </BottomSheet>
  );
}

/**
 * The negative margins of `sheet` widen the fields by 20 on each side, against the padding around
 * them. `small` has a radius of half its minimum height, which gives it round ends. `ok` serves
 * the dialog's button and the sheet's cancel button alike, so a change there touches both.
 */
const styles = StyleSheet.create({
  fill: { flex: 1, gap: 2 },
  terms: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  rate: { fontSize: 30 },
  small: { minHeight: 44, borderRadius: 22, justifyContent: 'center', paddingHorizontal: 16 },
  tabs: { flexDirection: 'row', gap: 8, marginTop: 14, marginHorizontal: 20 },
  invite: { gap: 10 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  main: { marginBottom: 10 },
  centred: { textAlign: 'center', marginTop: 8 },
  ok: { alignSelf: 'stretch', marginTop: 14 },
  sheet: { marginHorizontal: -20, marginBottom: 16 },
});
