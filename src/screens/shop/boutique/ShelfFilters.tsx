import { ScrollView, StyleSheet, View } from 'react-native';
import type { PublicBoutiqueArticle } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { AInput } from '@/ui/fields';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { LookText, useLook } from './look';
import { listCategories } from './shelves';

interface ShelfFiltersProps {
  articles: readonly PublicBoutiqueArticle[];
  searchText: string;
  onSearch: (text: string) => void;
  /** Null for all. */
  categoryId: string | null;
  onCategory: (id: string | null) => void;
}

export function ShelfFilters({ articles, searchText, onSearch, categoryId, onCategory }: ShelfFiltersProps) {
  const { t } = useTranslation();
  const look = useLook();
  const placeholder = t('boutique.searchArticle');
  return (
    <>
      <View style={[styles.search, { backgroundColor: look.card, borderColor: look.cardBorder }]}>
        <Icon d={icons.search} color={look.muted} size={20} stroke={2} />
        <AInput
          accessibilityRole="search"
          aria-label={placeholder}
          placeholder={placeholder}
          placeholderTextColor={look.muted}
          returnKeyType="search"
          value={searchText}
          onChangeText={onSearch}
          style={[styles.input, { color: look.ink }]}
        />
      </View>
      <CategoryChips articles={articles} categoryId={categoryId} onCategory={onCategory} />
    </>
  );
}

/** Apart from the search: a letter there leaves them alone. */
function CategoryChips({
  articles,
  categoryId,
  onCategory,
}: Pick<ShelfFiltersProps, 'articles' | 'categoryId' | 'onCategory'>) {
  const { t } = useTranslation();
  const look = useLook();
  const categories = listCategories(articles);
  if (categories.length === 0) return null;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={{ marginTop: 12, flexGrow: 0 }}
      contentContainerStyle={{ paddingHorizontal: 16, gap: 8 }}
    >
      {[{ id: null, name: t('boutique.allCategories') }, ...categories].map(({ id, name }) => {
        const isChosen = id === categoryId;
        return (
          <Press
            key={id}
            label={name}
            selected={isChosen}
            repeats
            onPress={() => onCategory(id)}
            style={[
              styles.chip,
              { backgroundColor: isChosen ? look.accent : look.card, borderColor: look.cardBorder },
            ]}
          >
            <LookText
              w={isChosen ? 700 : 500}
              size="message"
              tone="muted"
              style={isChosen && { color: look.dark ? look.bg : '#FFFFFF' }}
            >
              {name}
            </LookText>
          </Press>
        );
      })}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  search: {
    marginTop: 14,
    marginHorizontal: 16,
    height: 50,
    borderRadius: 25,
    borderWidth: 1,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  input: { flex: 1, minWidth: 0, alignSelf: 'stretch', paddingVertical: 0, fontSize: 16 },
  chip: { minHeight: 44, borderRadius: 22, borderWidth: 1, paddingHorizontal: 16, justifyContent: 'center' },
});
