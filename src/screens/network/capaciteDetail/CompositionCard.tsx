import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type CapabilityArticle, setCapabilityArticles } from '@/api/capacities';
import { CONNECTION_FAILED } from '@/api/replies';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { DialogFrame, DialogTitle } from '@/ui/dialogs';
import { EmptyList } from '@/ui/EmptyList';
import { LongList } from '@/ui/LongList';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { Press } from '@/ui/press';
import { AText, ItemName } from '@/ui/text';
import { colors } from '@/ui/tokens';
import { useSubmission } from '@/ui/useSubmission';
import { MutedText, PlainCard } from '../PlainPage';
import type { Capacite } from './useCapacite';

/** The articles that the capacity is made of. */
export function CompositionCard({ capacite }: { capacite: Capacite }) {
  const { t } = useTranslation();
  const composition = useComposition(capacite);
  const { articles, catalogue } = capacite;
  return (
    <PlainCard>
      <AText w={600} size="item">
        {t('reseau.composedArticlesLabel')}
      </AText>
      {articles.length === 0 && <MutedText>{t('reseau.composedArticlesEmpty')}</MutedText>}
      {articles.map((article) => (
        <View key={article.id} style={styles.row}>
          <NameAndPrice article={article} />
        </View>
      ))}
      <OutlineButton
        label={t('reseau.composeArticlesButton')}
        disabled={composition.busy}
        onPress={composition.open}
      />
      <DialogFrame visible={composition.isOpen} onBack={composition.close} hasList>
        <DialogTitle>{t('reseau.composeArticlesButton')}</DialogTitle>
        {catalogue.length === 0 ? (
          <EmptyList>{t('reseau.composeArticlesCatalogueEmpty')}</EmptyList>
        ) : (
          <LongList
            data={catalogue}
            extraData={composition.selected}
            keyExtractor={({ id }) => id}
            style={styles.list}
            renderItem={({ item }) => (
              <Choice
                article={item}
                isSelected={composition.selected.includes(item.id)}
                onPress={composition.toggle}
              />
            )}
          />
        )}
        <HeroButton
          label={t('common.save')}
          loading={composition.busy}
          onPress={composition.save}
          style={styles.save}
        />
        <LinkText label={t('common.cancel')} onPress={composition.close} />
      </DialogFrame>
    </PlainCard>
  );
}

function useComposition({ loadArticles, load }: Capacite) {
  const { capacityId } = useParams<'CapaciteDetail'>();
  const { tellFailure } = useOutcomeDialogs();
  const { busy, submit } = useSubmission();
  const [isOpen, setOpen] = useState(false);
  const [selected, setSelected] = useState<string[]>([]);

  const show = (chosen: CapabilityArticle[]) => {
    setSelected(chosen.map(({ id }) => id));
    setOpen(true);
  };

  return {
    busy,
    isOpen,
    /** Saving replaces the whole list: it begins with what the service has now, also from other phones. */
    open: () =>
      submit(async () => {
        const { data, offline, errorMessage } = await loadArticles();
        if (data && !offline) show(data.articles);
        else await tellFailure(offline ? CONNECTION_FAILED : errorMessage);
      }),
    close: () => setOpen(false),
    selected,
    toggle: (id: string) =>
      setSelected((chosen) =>
        chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id],
      ),
    save: () =>
      submit(async () => {
        const { success, errorMessage } = await setCapabilityArticles(capacityId, selected);
        if (!success) return void (await tellFailure(errorMessage));
        setOpen(false);
        await load.reload();
      }),
  };
}

interface ChoiceProps {
  article: CapabilityArticle;
  isSelected: boolean;
  onPress: (id: string) => void;
}

const Choice = ({ article, isSelected, onPress }: ChoiceProps) => (
  <Press
    label={article.name}
    role="checkbox"
    aria-checked={isSelected}
    onPress={() => onPress(article.id)}
    style={styles.row}
  >
    <View style={[styles.box, isSelected && styles.checked]}>
      <AText w={700} allowFontScaling={false} style={{ color: '#FFFFFF' }}>
        {isSelected ? '✓' : ''}
      </AText>
    </View>
    <NameAndPrice article={article} />
  </Press>
);

const NameAndPrice = ({ article }: { article: CapabilityArticle }) => (
  <>
    <ItemName size="body" style={{ flex: 1 }}>
      {article.name}
    </ItemName>
    <AText w={600} size="body">
      {String(article.selling_price)}
    </AText>
  </>
);

const styles = StyleSheet.create({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  list: { alignSelf: 'stretch', maxHeight: 280, marginTop: 12, flexGrow: 0 },
  box: {
    width: 24,
    height: 24,
    borderRadius: 8,
    borderWidth: 1.5,
    borderColor: colors.textMuted,
    alignItems: 'center',
    justifyContent: 'center',
  },
  checked: { borderColor: colors.primary, backgroundColor: colors.primary },
  save: { alignSelf: 'stretch', marginVertical: 18 },
});
