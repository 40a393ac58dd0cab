import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { REQUESTS } from '@/screens/catalogue/articleForm';
import { ColorAndSizeChoice, UnitChoice } from '@/screens/catalogue/ValueChoices';
import { AmountField } from '@/ui/AmountField';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton, LinkText } from '@/ui/buttons';
import { Field, FormLabel } from '@/ui/fields';
import { Notice } from '@/ui/notices';
import { GlassCard } from '@/ui/screen';
import { Pill } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useNextKey } from '@/ui/useNextKey';
import type { NewArticle } from './useNewArticle';

const REQUEST_TEXTS = {
  requiresDate: 'catalogue.paramDate',
  requiresTime: 'catalogue.paramTime',
  requiresGps: 'catalogue.paramGps',
  requiresPeopleCount: 'catalogue.paramPeopleCount',
  requiresDuration: 'catalogue.paramDuration',
  requiresComment: 'catalogue.paramComment',
} as const;

export function NewArticleForm({ article }: { article: NewArticle }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { form, change } = article;
  const next = useNextKey(['name', 'price'], article.canSave && article.save);
  return (
    <GlassCard pad={[18, 18]} mt={20}>
      <AText w={700} accessibilityRole="header" size="heading">
        {t('catalogue.addTitle')}
      </AText>
      <AText size="detail" style={{ lineHeight: 19, color: palette.muted, marginTop: 4 }}>
        {t('catalogue.addHint')}
      </AText>
      <Field
        {...next('name')}
        autoFocus
        label={t('catalogue.namePlaceholder')}
        value={form.name}
        onChangeText={(name) => change({ name })}
      />
      <View style={[styles.choices, { marginTop: 14 }]}>
        <Pill
          label={t('vente.product')}
          selected={form.type === 'PRODUCT'}
          onPress={() => change({ type: 'PRODUCT' })}
        />
        <Pill
          label={t('vente.service')}
          selected={form.type === 'SERVICE'}
          onPress={() => change({ type: 'SERVICE' })}
        />
      </View>
      <UnitChoice {...article} label={t('catalogue.unitLabel')} />
      {form.type === 'SERVICE' && <RequestChoices article={article} />}
      <AmountField
        {...next('price')}
        label={t('catalogue.pricePlaceholder')}
        value={form.price}
        onChangeText={(price) => change({ price })}
      />
      <Field
        multiline
        label={t('catalogue.descriptionPlaceholder')}
        value={form.description}
        onChangeText={(description) => change({ description })}
      />
      {form.type === 'PRODUCT' && <ColorAndSizeChoice {...article} />}
    </GlassCard>
  );
}

/** What stays in reach while the form scrolls. */
export function NewArticleBar({ article }: { article: NewArticle }) {
  const { t } = useTranslation();
  return (
    <>
      {article.error && <Notice>{article.error}</Notice>}
      <BottomBar>
        <HeroButton
          label={t('common.save')}
          disabled={!article.canSave}
          loading={article.busy}
          onPress={article.save}
        />
        <View style={styles.cancel}>
          <LinkText label={t('common.cancel')} onPress={() => article.setOpen(false)} />
        </View>
      </BottomBar>
    </>
  );
}

function RequestChoices({ article }: { article: NewArticle }) {
  const { t } = useTranslation();
  const { requests } = article.form;
  return (
    <>
      <FormLabel>{t('catalogue.demanderParamsTitle')}</FormLabel>
      <View style={styles.choices}>
        {REQUESTS.map((request) => (
          <Pill
            key={request}
            label={t(REQUEST_TEXTS[request])}
            selected={requests.includes(request)}
            onPress={() =>
              article.change({
                requests: requests.includes(request)
                  ? requests.filter((other) => other !== request)
                  : [...requests, request],
              })
            }
          />
        ))}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  cancel: { marginTop: 14 },
});
