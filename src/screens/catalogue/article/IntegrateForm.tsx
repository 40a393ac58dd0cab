import { useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import type { KnownValues } from '@/screens/catalogue/useKnownValues';
import { UnitChoice } from '@/screens/catalogue/ValueChoices';
import { HeroButton, LinkText } from '@/ui/buttons';
import { Field } from '@/ui/fields';
import { Notice } from '@/ui/notices';
import { readNumber, readUnsigned } from '@/ui/readNumber';
import { GlassCard } from '@/ui/screen';
import { useNextKey } from '@/ui/useNextKey';
import { ArticleFormFrame } from './articlePieces';
import type { ShownArticle } from './useArticle';

/** Puts a product under stock control with what is on the shelf. */
export function IntegrateForm({ state, units }: { state: ShownArticle; units: KnownValues }) {
  const { t } = useTranslation();
  const [typedQuantity, setTypedQuantity] = useState<string | null>(null);
  const { article, stock, edit } = state.shown;
  // Left as it is shown, it is no count: another phone may have counted since.
  const quantity = typedQuantity === null ? null : (readNumber(typedQuantity) ?? 0);
  const threshold = readUnsigned(edit.threshold);
  const canConfirm = threshold !== null && (quantity ?? 0) >= 0;
  const confirm = () => threshold !== null && state.integrate(quantity, threshold);
  const next = useNextKey(['quantity', 'threshold'], canConfirm && confirm);
  return (
    <ArticleFormFrame title={t('article.integrateTitle')} subtitle={article.name}>
      <GlassCard pad={[8, 16, 18]}>
        <Field
          {...next('quantity')}
          selectTextOnFocus
          label={t('article.initialQuantity')}
          keyboardType="decimal-pad"
          value={typedQuantity ?? String(stock)}
          onChangeText={setTypedQuantity}
        />
        <UnitChoice label={t('article.unitOfMeasure')} units={units} form={edit} change={state.change} />
        <Field
          {...next('threshold')}
          selectTextOnFocus
          label={t('article.thresholdLabel')}
          placeholder={t('article.thresholdPlaceholder')}
          keyboardType="decimal-pad"
          value={edit.threshold}
          onChangeText={(text) => state.change({ threshold: text })}
          error={threshold === null ? t('article.thresholdRequired') : null}
          style={{ marginTop: 16 }}
        />
      </GlassCard>
      {state.error && <Notice>{state.error}</Notice>}
      <View style={{ marginHorizontal: 20, marginTop: 20, gap: 16 }}>
        <HeroButton
          label={t('article.confirmIntegration')}
          disabled={!canConfirm}
          loading={state.saving}
          onPress={confirm}
        />
        <LinkText label={t('common.cancel')} onPress={() => !state.saving && state.goTo('view')} />
      </View>
    </ArticleFormFrame>
  );
}
