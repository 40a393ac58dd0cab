import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { Field } from '@/ui/fields';
import { Notice } from '@/ui/notices';
import { GlassCard } from '@/ui/screen';
import { Pill } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useCodeCreation } from './useCodeCreation';

/** Two steps: who sponsored the person, then the code that will be theirs. */
export function CodeCreation({ onCreated }: { onCreated: (code: string) => void }) {
  const creation = useCodeCreation(onCreated);
  return creation.step === 'choose-code' ? (
    <CodeStep creation={creation} />
  ) : (
    <SponsorStep creation={creation} />
  );
}

type StepProps = { creation: ReturnType<typeof useCodeCreation> };

function SponsorStep({ creation }: StepProps) {
  const { t } = useTranslation();
  const { step, sponsorInput, setSponsorInput, error, busy } = creation;
  return (
    <FormFrame>
      <GlassCard pad={[18, 18]}>
        <StepTitle label={t('monPedigree.step1Label')} question={t('monPedigree.hasReferrerQuestion')} />
        <View style={styles.choices}>
          <Pill
            label={t('monPedigree.yesButton')}
            selected={step === 'sponsor-input'}
            onPress={creation.nameSponsor}
          />
          <Pill label={t('monPedigree.noButton')} onPress={creation.goWithoutSponsor} />
        </View>
        {step === 'sponsor-input' && (
          <>
            <Field
              label={t('monPedigree.referrerCodeQuestion')}
              placeholder={t('monPedigree.referrerCodePlaceholder')}
              value={sponsorInput}
              onChangeText={setSponsorInput}
              autoCapitalize="characters"
              autoCorrect={false}
              error={error}
              style={styles.field}
            />
            <HeroButton
              label={t('monPedigree.validateReferrerButton')}
              disabled={!sponsorInput.trim()}
              loading={busy}
              onPress={creation.validateSponsor}
            />
          </>
        )}
      </GlassCard>
    </FormFrame>
  );
}

function CodeStep({ creation }: StepProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { sponsor, codeInput, setCodeInput, suggestions, error, busy } = creation;
  return (
    <FormFrame
      bar={
        <HeroButton
          label={t('monPedigree.createCodeButton')}
          disabled={!codeInput.trim()}
          loading={busy}
          onPress={creation.createCode}
        />
      }
    >
      {!sponsor && <Notice tone="green">{t('monPedigree.systemBecomesReferrerNotice')}</Notice>}
      <GlassCard pad={[18, 18]}>
        <StepTitle label={t('monPedigree.step2Label')} question={t('monPedigree.chooseCodeQuestion')} />
        <Field
          label={t('monPedigree.chooseCodeQuestion')}
          placeholder={t('monPedigree.desiredCodePlaceholder')}
          value={codeInput}
          onChangeText={setCodeInput}
          autoCapitalize="characters"
          autoCorrect={false}
          error={error}
          style={styles.field}
        />
        {suggestions.length > 0 && (
          <>
            <AText size="detail" style={{ color: palette.muted }}>
              {t('monPedigree.tryLabel')}
            </AText>
            <View style={styles.choices}>
              {suggestions.map((code) => (
                <Pill key={code} label={code} onPress={() => creation.takeSuggestion(code)} />
              ))}
            </View>
          </>
        )}
      </GlassCard>
    </FormFrame>
  );
}

function StepTitle({ label, question }: { label: string; question: string }) {
  const { palette } = useAube();
  return (
    <>
      <AText w={600} size="caption" style={{ letterSpacing: 1.4, color: palette.muted }}>
        {label.toUpperCase()}
      </AText>
      <AText w={700} accessibilityRole="header" size="heading" style={styles.question}>
        {question}
      </AText>
    </>
  );
}

const styles = StyleSheet.create({
  question: { marginTop: 4 },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginTop: 14 },
  field: { marginTop: 18, marginBottom: 16 },
});
