import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useAskBeforeDiscarding } from '@/navigation/useAskBeforeLeaving';
import { useParams } from '@/navigation/useNavigation';
import { type KnownValues, useKnownColorsAndSizes } from '@/screens/catalogue/useKnownValues';
import { ColorAndSizeChoice, UnitChoice } from '@/screens/catalogue/ValueChoices';
import { isSameData } from '@/services/sameData';
import { AmountField } from '@/ui/AmountField';
import { HeroButton, LinkText } from '@/ui/buttons';
import { CategoryChips } from '@/ui/CategoryChips';
import { Field, FormLabel } from '@/ui/fields';
import { icons } from '@/ui/icons';
import { MediaLinks } from '@/ui/MediaLinks';
import { Press } from '@/ui/press';
import { RenamableChipRow } from '@/ui/RenamableChipRow';
import { readUnsigned } from '@/ui/readNumber';
import { AText } from '@/ui/text';
import { useNextKey } from '@/ui/useNextKey';
import type { PhotoChange } from '@/ui/usePhotoChange';
import { ArticlePhoto } from './ArticlePhoto';
import { ArticleFormFrame, PhotoMessage } from './articlePieces';
import { SectionCard } from './SectionCard';
import type { ShownArticle } from './useArticle';

interface ArticleEditFormProps {
  state: ShownArticle;
  photo: PhotoChange;
  units: KnownValues;
}

/** Changes an article. Its photo, links, questions and categories are written at once, the rest by the button. */
export function ArticleEditForm({ state, photo, units }: ArticleEditFormProps) {
  const { t } = useTranslation();
  const { edit, opened } = state.shown;
  useAskBeforeDiscarding(!isSameData(edit, opened));
  return (
    <ArticleFormFrame
      title={t('article.editTitle')}
      error={state.error}
      bar={
        <View style={styles.buttons}>
          <HeroButton
            label={t('common.save')}
            disabled={!state.canSave}
            loading={state.saving}
            onPress={state.save}
          />
          <LinkText label={t('common.cancel')} onPress={() => !state.saving && state.goTo('view')} />
        </View>
      }
    >
      <PhotoBlock state={state} photo={photo} />
      <PhotoMessage>{photo.message}</PhotoMessage>
      <Information state={state} />
      <SectionCard
        icon={icons.picture}
        tone="blue"
        title={t('article.sectionPresentationTitle')}
        hint={t('article.sectionPresentationHint')}
      >
        <MediaLinks links={state.shown.links} onAdd={state.addLink} onRemove={state.removeLink} />
      </SectionCard>
      {state.shown.article.article_type === 'PRODUCT' && <ColorsAndSizes state={state} />}
      <CategoryAndUnit state={state} units={units} />
      <Questions state={state} />
    </ArticleFormFrame>
  );
}

function PhotoBlock({ state, photo }: { state: ShownArticle; photo: PhotoChange }) {
  const { t } = useTranslation();
  const { article } = state.shown;
  return (
    <ArticlePhoto article={article} style={styles.photo}>
      <View style={styles.photoBar}>
        <Press
          label={t(article.photo_uri ? 'article.replacePhoto' : 'article.addPhoto')}
          onPress={photo.pick}
          disabled={photo.busy}
          style={styles.photoButton}
        >
          {photo.busy ? (
            <ActivityIndicator size={18} color="#0F6E56" />
          ) : (
            <AText w={600} size="message" style={{ color: '#14231E' }}>
              {t(article.photo_uri ? 'article.replacePhoto' : 'article.addPhoto')}
            </AText>
          )}
        </Press>
        {article.photo_uri && (
          <Press
            label={t('article.removePhoto')}
            onPress={photo.remove}
            disabled={photo.busy}
            style={styles.photoButton}
          >
            <AText w={600} size="message" style={{ color: '#B3361F' }}>
              {t('article.removePhoto')}
            </AText>
          </Press>
        )}
      </View>
    </ArticlePhoto>
  );
}

function Information({ state }: { state: ShownArticle }) {
  const { t } = useTranslation();
  const { edit, tracked } = state.shown;
  const next = useNextKey(
    tracked ? ['name', 'price', 'threshold'] : ['name', 'price'],
    state.canSave && state.save,
  );
  return (
    <SectionCard
      icon={icons.info}
      tone="green"
      title={t('article.sectionInfoTitle')}
      hint={t('article.sectionInfoHint')}
    >
      <Field
        {...next('name')}
        label={t('article.nameLabel')}
        value={edit.name}
        onChangeText={(name) => state.change({ name })}
      />
      <AmountField
        {...next('price')}
        label={t('article.priceLabel')}
        value={edit.price}
        onChangeText={(price) => state.change({ price })}
      />
      <Field
        multiline
        label={t('article.descriptionLabel')}
        value={edit.description}
        onChangeText={(description) => state.change({ description })}
      />
      {tracked && (
        <Field
          {...next('threshold')}
          selectTextOnFocus
          label={t('article.thresholdLabel')}
          keyboardType="decimal-pad"
          value={edit.threshold}
          onChangeText={(threshold) => state.change({ threshold })}
          error={readUnsigned(edit.threshold) === null ? t('article.thresholdRequired') : null}
        />
      )}
    </SectionCard>
  );
}

function ColorsAndSizes({ state }: { state: ShownArticle }) {
  const { t } = useTranslation();
  const { businessId } = useParams<'Article'>();
  const { colors, sizes } = useKnownColorsAndSizes(businessId);
  return (
    <SectionCard icon={icons.tag} tone="orange" title={t('article.sectionColorsSizesTitle')}>
      <ColorAndSizeChoice
        colors={state.renaming('colors', colors)}
        sizes={state.renaming('sizes', sizes)}
        form={state.shown.edit}
        change={state.change}
      />
    </SectionCard>
  );
}

function CategoryAndUnit({ state, units }: { state: ShownArticle; units: KnownValues }) {
  const { t } = useTranslation();
  const { businessId } = useParams<'Article'>();
  const { edit } = state.shown;
  return (
    <SectionCard icon={icons.list} tone="amber" title={t('article.sectionCategoryUnitTitle')}>
      <FormLabel>{t('boutiqueManage.categoryLabel')}</FormLabel>
      <CategoryChips
        businessId={businessId}
        categoryId={edit.categoryId ?? null}
        onChoose={(categoryId) => state.change({ categoryId })}
        onType={(typedCategory) => state.change({ typedCategory })}
      />
      <UnitChoice label={t('article.unitOfMeasure')} units={units} form={edit} change={state.change} />
    </SectionCard>
  );
}

function Questions({ state }: { state: ShownArticle }) {
  const { t } = useTranslation();
  const { article, edit, questions } = state.shown;
  const asked = (label: string) => questions.find((question) => question.label === label)!.id;
  const alwaysAsked = [
    { key: 'date', label: t('catalogue.paramDate') },
    { key: 'time', label: t('catalogue.paramTime') },
    { key: 'comment', label: t('catalogue.paramComment') },
    {
      key: 'position',
      label: t('catalogue.paramGps'),
      selected: edit.asksPosition,
      onPress: () => state.change({ asksPosition: !edit.asksPosition }),
    },
  ];
  return (
    <SectionCard icon={icons.message} tone="green" title={t('article.sectionDemandTitle')}>
      <RenamableChipRow
        extraChips={article.article_type === 'SERVICE' ? alwaysAsked : []}
        items={[...new Set(questions.map((question) => question.label))]}
        selectedItems={questions.map((question) => question.label)}
        onToggle={(label) => state.removeQuestion(asked(label))}
        onRename={(from, to) => state.renameQuestion(asked(from), to)}
        onAdd={state.addQuestion}
        onType={(typedQuestion) => state.change({ typedQuestion })}
        addPlaceholder={t('catalogue.customFieldPlaceholder')}
      />
    </SectionCard>
  );
}

const styles = StyleSheet.create({
  photo: { height: 244, marginTop: 16, marginHorizontal: 20, borderRadius: 26 },
  photoBar: { position: 'absolute', left: 14, right: 14, bottom: 14, flexDirection: 'row', gap: 10 },
  photoButton: {
    flex: 1,
    minHeight: 46,
    borderRadius: 23,
    backgroundColor: 'rgba(255, 255, 255, .94)',
    alignItems: 'center',
    justifyContent: 'center',
  },
  buttons: { gap: 14 },
});
