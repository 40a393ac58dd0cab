/*
 * Draws the form for creating an article in the middle of a sale. It holds none of the typed
 * values: the fields read them from `article.form` and send partial updates through
 * `article.change`, which merges them into the rest. The chosen type decides what is offered: a
 * product has a quantity, colors and sizes, while a service has extra chips among its questions.
 * Saving is held back until `canSave`, both on the button and in what the keyboard handling
 * receives.
 */
import { useRef } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { ColorAndSizeChoice, UnitChoice } from '@/screens/catalogue/ValueChoices';
import type { ArticleType } from '@/services/catalogue/articles';
import { AmountField } from '@/ui/AmountField';
import { HeroButton } from '@/ui/buttons';
import { FormStep, showEnd } from '@/ui/FormFrame';
import { Field, FormLabel } from '@/ui/fields';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { RenamableChipRow } from '@/ui/RenamableChipRow';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useNextKey } from '@/ui/useNextKey';
import type { QuickArticle } from './useQuickArticle';

/** The form of an article that is created during a sale. */
export function QuickArticleForm({ article }: { article: QuickArticle }) {
  const { t } = useTranslation();
  // Shared by the frame and the description field, whose focus passes it to `showEnd` because that
  // field stands near the end of the form.
  const scroll = useRef<ScrollView>(null);
  const { form, change } = article;
  // The names follow the order of the fields on screen and must match the `next(...)` calls below.
  // The quantity field exists only for a product, so for a service the price comes last. While the
  // form can't be saved, the second argument is false instead of the save function.
  const next = useNextKey(
    form.type === 'PRODUCT' ? ['name', 'price', 'quantity'] : ['name', 'price'],
    article.canSave && article.save,
  );
  return (
    <FormStep
      ref={scroll}
      error={article.error}
      bar={
        <HeroButton
          label={t('vente.addToSale')}
          onPress={article.save}
          disabled={!article.canSave}
          loading={article.busy}
        />
      }
    >
      <GlassCard pad={[8, 18, 20, 18]}>
        <Field
          {...next('name')}
          autoFocus
          label={t('vente.name')}
          placeholder={t('vente.name')}
          value={form.name}
          onChangeText={(name) => change({ name })}
        />
        <View style={styles.pair}>
          <TypeTile type="PRODUCT" article={article} />
          <TypeTile type="SERVICE" article={article} />
        </View>
        <View style={styles.pair}>
          <AmountField
            {...next('price')}
            label={t('vente.sellingPrice')}
            placeholder="0"
            value={form.price}
            onChangeText={(price) => change({ price })}
            style={styles.half}
          />
          {form.type === 'PRODUCT' && (
            <Field
              {...next('quantity')}
              label={t('vente.quantityOptional')}
              placeholder="1"
              selectTextOnFocus
              keyboardType="number-pad"
              value={form.quantity}
              onChangeText={(quantity) => change({ quantity })}
              style={styles.half}
            />
          )}
        </View>
        <UnitChoice {...article} label={t('catalogue.unitLabel')} />
        <FormLabel>{t('catalogue.demanderParamsTitle')}</FormLabel>
        <Questions article={article} />
        <Field
          multiline
          label={t('vente.descriptionOptional')}
          placeholder={t('vente.descriptionPlaceholder')}
          value={form.description}
          onChangeText={(description) => change({ description })}
          onFocus={() => showEnd(scroll)}
          style={{ marginTop: 16 }}
        />
        {form.type === 'PRODUCT' && <ColorAndSizeChoice {...article} />}
      </GlassCard>
    </FormStep>
  );
}

/**
 * A press changes the type and nothing else, so what was entered for the other type stays in the
 * form. A quantity of 5 typed for a product is back after a switch to service and back again;
 * saved as a service, the article goes into the cart with a quantity of 1 instead.
 */
function TypeTile({ type, article }: { type: ArticleType; article: QuickArticle }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const selected = article.form.type === type;
  const label = t(type === 'PRODUCT' ? 'vente.product' : 'vente.service');
  const color = selected ? palette.brand : palette.muted;
  return (
    <Press
      label={label}
      selected={selected}
      onPress={() => article.change({ type })}
      style={[
        styles.tile,
        selected
          ? { backgroundColor: palette.brandSoft, borderColor: palette.brand }
          : { backgroundColor: palette.white, borderColor: palette.border },
      ]}
    >
      <Icon d={type === 'PRODUCT' ? icons.box : icons.tool} color={color} size={22} />
      <AText w={600} size="body" style={{ color }}>
        {label}
      </AText>
    </Press>
  );
}

/** What a customer is asked for who orders the article in the online shop. */
function Questions({ article }: { article: QuickArticle }) {
  const { t } = useTranslation();
  const { form, change } = article;
  const { questions, requests } = form;
  const asksPosition = requests.includes('requiresGps');
  // Offered for a service only. Date, time and comment carry no `onPress`, so they merely show
  // what is asked; the position is the one that can be switched on and off.
  const always = [
    { key: 'date', label: t('catalogue.paramDate') },
    { key: 'time', label: t('catalogue.paramTime') },
    { key: 'comment', label: t('catalogue.paramComment') },
    {
      key: 'position',
      label: t('catalogue.paramGps'),
      selected: asksPosition,
      // Replaces the whole list of requests, which therefore holds either this one entry or
      // nothing.
      onPress: () => change({ requests: asksPosition ? [] : ['requiresGps'] }),
    },
  ];
  // The Set drops repeats and keeps the first place of each: renaming "B" to "A" in A, B, C gives
  // A, C. Questions are removed and renamed by their text, so two equal ones could not be told
  // apart.
  const set = (changed: string[]) => change({ questions: [...new Set(changed)] });
  // The items and the selected items are the same list, so a toggle can only take a question away.
  // Text still being typed is stored separately through `onType`, because saving also includes a
  // question that was never confirmed.
  return (
    <RenamableChipRow
      extraChips={form.type === 'SERVICE' ? always : []}
      items={questions}
      selectedItems={questions}
      onToggle={(question) => set(questions.filter((other) => other !== question))}
      onRename={(from, to) => set(questions.map((question) => (question === from ? to : question)))}
      onAdd={(question) => set([...questions, question])}
      onType={(typedQuestion) => change({ typedQuestion })}
      addPlaceholder={t('catalogue.customFieldPlaceholder')}
    />
  );
}

const styles = StyleSheet.create({
  // A label of two lines must not push its input below the other one.
  pair: { flexDirection: 'row', alignItems: 'flex-end', gap: 10 },
  half: { flex: 1 },
  tile: {
    flex: 1,
    marginTop: 14,
    height: 54,
    borderRadius: 18,
    borderWidth: 1.5,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
  },
});
