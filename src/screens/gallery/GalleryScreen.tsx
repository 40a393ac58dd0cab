/*
 * Lays out samples of the interface kit on one scrolling page, with made-up names and amounts.
 * `GalleryScreen` stacks the sections and lets the theme be switched above them, so the same
 * samples can be compared in the three modes. A section that needs a choice, a typed text or an
 * open dialog keeps that state itself, so a press in one does not redraw the others. `Row` gives
 * the sections a common wrapping layout, and `nothing` stands in wherever a press has no effect to
 * show.
 */
import { type ReactNode, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { AubePageTitle } from '@/navigation/AubePageTitle';
import { BottomSheet } from '@/ui/BottomSheet';
import { Avatar, IconBadge, Sparkle } from '@/ui/badges';
import { SorimoMark, SorimoWord } from '@/ui/brand';
import { AccentButton, HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { DuplicatePhoneDialog, IdentifiantCreeDialog } from '@/ui/dialogs';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame } from '@/ui/FormFrame';
import { Field, FormLabel, SearchBar } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LetterTile } from '@/ui/LetterTile';
import { ListCard, LongListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { AmountRow, Notice } from '@/ui/notices';
import { PasswordField } from '@/ui/PasswordField';
import { PhoneNumberInput } from '@/ui/PhoneNumberInput';
import type { ThemeMode } from '@/ui/palettes';
import { type SupplierCard, SupplierHand } from '@/ui/SupplierHand';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { FilterChip, FilterRow, Pill, Tag, type TagTone } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { type FontWeight, type SwatchTone, type TextSize, textSize } from '@/ui/tokens';
import { Widgets } from './Widgets';

/** Each piece of the kit in each of its states. Development builds only. */
export function GalleryScreen() {
  // The selected chip is worked out from the theme's own mode, with no copy kept here, so the
  // chips cannot disagree with the colours on screen. `satisfies` checks that the three names are
  // theme modes and keeps their exact types for `apply`. It does not check that the list is
  // complete: a mode added to `ThemeMode` has to be added here by hand.
  const { mode, apply } = useAube();
  return (
    <AubeScreen>
      <AubeHeader title="Galerie" screen="Gallery" />
      <Row style={{ marginHorizontal: 20, marginTop: 12 }}>
        {(['clair', 'nuit', 'eco'] satisfies ThemeMode[]).map((name) => (
          <FilterChip key={name} label={name} selected={name === mode} onPress={() => apply(name, false)} />
        ))}
      </Row>
      <ScrollView contentContainerStyle={{ paddingBottom: 60 }} keyboardShouldPersistTaps="handled">
        <Buttons />
        <Choices />
        <Labels />
        <Fields />
        <Lists />
        <Messages />
        <Suppliers />
        <Widgets />
        <Words />
        <Icons />
      </ScrollView>
    </AubeScreen>
  );
}

/**
 * Samples drawn as loading or disabled get no handler at all, which also shows that the buttons
 * accept its absence.
 */
const nothing = () => {};

/**
 * Children that do not fit move to a new line instead of running off a narrow screen. The given
 * style comes last in the array and therefore wins: the icon grid passes a gap of 4, which
 * replaces the 10 set here, while the other defaults stay.
 */
function Row({ children, style }: { children: ReactNode; style?: object }) {
  return (
    <View style={[{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 }, style]}>
      {children}
    </View>
  );
}

/**
 * Shows the button kinds side by side with the states they can take. The two disabled or loading
 * variants of a kind keep its label, so a change of size between states is easy to spot. The
 * accent button appears with a caption and without one, because the caption changes how much room
 * the text needs.
 */
function Buttons() {
  // These buttons stand straight on the page and not in a card, so they bring their own side
  // margins. The link is given no style and gets its space from a `View` around it.
  const side = { marginHorizontal: 20, marginTop: 12 };
  return (
    <>
      <SectionLabel>Boutons</SectionLabel>
      <HeroButton label="Encaisser" onPress={nothing} style={side} />
      <HeroButton label="Encaisser" loading style={side} />
      <HeroButton label="Encaisser" disabled style={side} />
      <AccentButton label="Commander" caption="Livraison demain matin" onPress={nothing} style={side} />
      <AccentButton label="Commander" loading style={side} />
      <AccentButton label="Commander" caption="Rupture de stock" disabled style={side} />
      <OutlineButton label="Annuler" onPress={nothing} style={side} />
      <OutlineButton label="Supprimer la vente" danger onPress={nothing} style={side} />
      <OutlineButton label="Supprimer la vente" danger disabled style={side} />
      <View style={{ marginTop: 18 }}>
        <LinkText label="J'ai déjà un compte" onPress={nothing} />
      </View>
    </>
  );
}

/**
 * Two rows in which one label is chosen at a time. The label itself is the state, the key and the
 * value compared, so the labels within a row must differ: two equal ones would light up together
 * and share a key.
 */
function Choices() {
  const methods = ['Espèces', 'Mobile money', 'Virement', 'Autre'];
  const periods = ["Aujourd'hui", '7 jours', 'Mois', 'Tout'];
  // Both rows start on their first label. Pressing the selected one sets the same value again, so
  // a choice can be moved but not cleared.
  const [method, setMethod] = useState(methods[0]);
  const [period, setPeriod] = useState(periods[0]);
  return (
    <>
      <SectionLabel>Choix et filtres</SectionLabel>
      <GlassCard>
        <Row>
          {methods.map((label) => (
            <Pill key={label} label={label} selected={label === method} onPress={() => setMethod(label)} />
          ))}
        </Row>
      </GlassCard>
      <Row style={{ marginHorizontal: 20, marginTop: 14 }}>
        {periods.map((label) => (
          <FilterChip
            key={label}
            label={label}
            selected={label === period}
            onPress={() => setPeriod(label)}
          />
        ))}
      </Row>
    </>
  );
}

/**
 * Shows the tones of tags and badges, then avatars for several shapes of name. The tone serves as
 * key in the first two rows, so a tone may stand only once in each list.
 */
function Labels() {
  // The tuple type ties each label to a known tone, so a misspelt tone fails to compile. The
  // badges below have a tone type of their own and are listed separately.
  const tags: [TagTone, string][] = [
    ['green', 'Payé'],
    ['orange', 'Principal'],
    ['blue', 'Service'],
    ['amber', 'En attente'],
    ['red', 'En retard'],
    ['grey', 'Archivé'],
  ];
  const tones: [SwatchTone, string][] = [
    ['green', icons.wallet],
    ['orange', icons.cart],
    ['blue', icons.gear],
    ['red', icons.warning],
    ['amber', icons.crown],
  ];
  // The names cover different cases: two words, one word, no text at all, and a small accented
  // first letter. The position is the key, which works because the list is fixed and never
  // reordered; it is also handed to `Avatar` as its index.
  const people = ['Awa Traoré', 'Kossi', 'Ibrahim', '', 'élise'];
  return (
    <>
      <SectionLabel>Étiquettes et pastilles</SectionLabel>
      <GlassCard>
        <Row>
          {tags.map(([tone, label]) => (
            <Tag key={tone} tone={tone} label={label} />
          ))}
        </Row>
        <Row style={{ marginTop: 16 }}>
          {tones.map(([tone, d]) => (
            <IconBadge key={tone} tone={tone} d={d} />
          ))}
          <Sparkle />
          <Sparkle size={24} />
        </Row>
        <Row style={{ marginTop: 16 }}>
          {people.map((name, index) => (
            <Avatar key={index} name={name} index={index} />
          ))}
        </Row>
      </GlassCard>
    </>
  );
}

/**
 * Mixes two ways of filling a field. The search, the article name and the phone number are held in
 * state and passed back as values; the other fields keep their own text, some beginning with a
 * default. The form frame sits in a box 330 high because the page scrolls: inside a scroll view
 * the height has no limit, so a frame meant to fill its parent needs one set for it.
 */
function Fields() {
  // Without the setter passed along with it, a field given a `value` would fall back to that value
  // after each key press.
  const [query, setQuery] = useState('');
  const [name, setName] = useState('Riz parfumé 25 kg');
  const [phone, setPhone] = useState('');
  return (
    <>
      <SectionLabel>Saisie</SectionLabel>
      <SearchBar value={query} onChangeText={setQuery} placeholder="Chercher un article" />
      <GlassCard>
        <Field label="Nom de l'article" value={name} onChangeText={setName} />
        <Field label="Prix de vente" placeholder="0" keyboardType="numeric" />
        <Field
          label="Téléphone"
          defaultValue="90 12"
          keyboardType="phone-pad"
          error="Ce numéro est trop court."
        />
        <Field label="Remarque" placeholder="Ce que le client a demandé" multiline />
        <PasswordField label="Mot de passe" defaultValue="Secret1!" />
        <FormLabel>Numéro du client</FormLabel>
        <PhoneNumberInput value={phone} onChangeValue={setPhone} />
      </GlassCard>
      <SectionLabel>Formulaire</SectionLabel>
      <View style={{ height: 330 }}>
        <FormFrame error="Ce nom est déjà pris." bar={<HeroButton label="Enregistrer" onPress={nothing} />}>
          <GlassCard>
            <Field label="Nom du poste" defaultValue="Vendeuse" />
            <Field label="Description" multiline />
          </GlassCard>
        </FormFrame>
      </View>
    </>
  );
}

/**
 * Puts list rows through their combinations: with and without picture, tags, note, amount or a
 * piece at the end, inside a card and as a card alone. The long list has its own scrolling
 * switched off, since it lies in a page that already scrolls the same way and the two would
 * compete for the gesture. The filter chips are a still picture: the first is always the selected
 * one, and pressing another changes nothing.
 */
function Lists() {
  // The palette is needed for the amounts: one takes the red accent, and that of the cancelled
  // sale is muted and struck through. Read from the theme, both follow a change of mode.
  const { palette } = useAube();
  return (
    <>
      <SectionLabel>Listes</SectionLabel>
      <FilterRow>
        {['Tous', 'Produits', 'Services', 'Au stock', 'Hors stock'].map((label, index) => (
          <FilterChip key={label} label={label} selected={index === 0} onPress={nothing} />
        ))}
      </FilterRow>
      <ListCard mt={6}>
        <ListRow
          wraps
          picture={<IconBadge d={icons.wallet} size={42} />}
          title="Ventes"
          subtitle="Celles du jour et les autres"
          onPress={nothing}
        />
        <ListRow
          picture={<Avatar name="Awa" size={42} />}
          title="Awa Traoré"
          subtitle="01 •• •• •• 78"
          tags={[
            { label: 'Dette : 2 500 F', tone: 'red' },
            { label: 'Monnaie à rendre : 300 F', tone: 'amber' },
          ]}
          note="12 mars"
          onPress={nothing}
        />
        <ListRow
          picture={<Avatar name="Kossi" index={1} size={42} />}
          title="Kossi et fils"
          subtitle="Riz parfumé, huile de palme, savon"
          amount="16 500 F"
          amountStyle={{ color: palette.red.accent }}
          note="Il y a 3 jours"
          onPress={nothing}
        />
        <ListRow
          title="Riz parfumé × 2"
          subtitle="Awa Traoré · 12 mars, 10:42"
          end={<Tag label="Annulée" tone="red" />}
          amount="33 000 F"
          amountStyle={{ color: palette.muted, textDecorationLine: 'line-through' }}
          onPress={nothing}
        />
      </ListCard>
      <ListRow
        card
        picture={<LetterTile name="Riz" size={52} />}
        title="Riz parfumé, sac de 25 kg de la dernière récolte"
        subtitle="12 ventes"
        tags={[{ label: 'Stock OK' }]}
        amount="16 500 F"
        onPress={nothing}
      />
      <LongListCard
        data={['Adjoua', 'Brou', 'Cissé']}
        scrollEnabled={false}
        renderItem={({ item, index }) => (
          <ListRow picture={<Avatar name={item} index={index} size={42} />} title={item} onPress={nothing} />
        )}
      />
      <LoadingBars count={2} />
      <EmptyList>Aucun article ne porte ce nom.</EmptyList>
    </>
  );
}

/**
 * Shows notices and amount rows in place, and opens the dialogs and the bottom sheet on demand.
 * The three overlays stay in the tree the whole time; only their `visible` flag changes.
 */
function Messages() {
  const { palette } = useAube();
  // One value serves the three overlays, so two can never be open together. Pressing the first
  // pill sets 'phone', which makes only the duplicate number dialog visible; null hides them all.
  const [dialog, setDialog] = useState<'phone' | 'pseudo' | 'sheet' | null>(null);
  // Both answers of the phone dialog end here, as do the sheet and the login name dialog. An
  // overlay that did not call this would stay open, since nothing else sets the state back to
  // null.
  const close = () => setDialog(null);
  return (
    <>
      <SectionLabel>Messages et montants</SectionLabel>
      <Notice>Le montant reçu est inférieur au total.</Notice>
      <Notice tone="amber">Il ne reste que 3 sacs en stock.</Notice>
      <Notice tone="green">Vente enregistrée.</Notice>
      <GlassCard>
        <AmountRow label="Sous-total" value="12 500 F" />
        <AmountRow label="Reste à payer" value="2 500 F" color={palette.red.accent} />
        <AmountRow label="Total" value="15 000 F" big />
      </GlassCard>
      <Row style={{ marginHorizontal: 20, marginTop: 14 }}>
        <Pill label="Numéro en double" onPress={() => setDialog('phone')} />
        <Pill label="Identifiant créé" onPress={() => setDialog('pseudo')} />
        <Pill label="Feuille" onPress={() => setDialog('sheet')} />
      </Row>
      <DuplicatePhoneDialog
        visible={dialog === 'phone'}
        title="Ce numéro existe déjà"
        message="Il appartient à Awa Traoré. Voulez-vous utiliser sa fiche ?"
        useLabel="Utiliser cette fiche"
        cancelLabel="Annuler"
        onUseExisting={close}
        onCancel={close}
      />
      <BottomSheet visible={dialog === 'sheet'} onClose={close}>
        <Field label="Nouvelle catégorie" />
        <HeroButton label="Ajouter" onPress={close} style={{ marginTop: 18 }} />
      </BottomSheet>
      <IdentifiantCreeDialog visible={dialog === 'pseudo'} pseudo="awa.traore" onContinue={close} />
    </>
  );
}

/**
 * The cards differ on purpose in tone, name length and availability, and only the first has a
 * subtitle. A price that is not known is given as a dash, because `priceLabel` is ready-made text
 * and not a number. The list lives outside the component, so `SupplierHand` receives the same
 * array at each render. The ids must stay distinct.
 */
const suppliers: SupplierCard[] = [
  {
    id: 'a',
    tone: 'green',
    initial: 'D',
    name: 'Dépôt Adjamé',
    subtitle: 'Riz parfumé, sac de 25 kg',
    priceLabel: '14 500 F',
    availLabel: 'En stock',
  },
  {
    id: 'b',
    tone: 'blue',
    initial: 'K',
    name: 'Kossi et fils',
    priceLabel: '14 200 F',
    availLabel: '2 jours',
  },
  { id: 'c', tone: 'amber', initial: 'M', name: 'Marché central', priceLabel: '15 000 F', availLabel: 'Peu' },
  { id: 'd', tone: 'red', initial: 'S', name: 'Sahel Négoce', priceLabel: '13 900 F', availLabel: 'Rupture' },
  { id: 'e', tone: 'grey', initial: 'T', name: 'Tout pour tous', priceLabel: '—', availLabel: 'Inconnu' },
];

function Suppliers() {
  // A position in `suppliers`, from 0 to 4, and not an id: 0 puts the first card in front.
  // `SupplierHand` reports a new position and gets it back as `front`, so the card changes only
  // through this state.
  const [front, setFront] = useState(0);
  return (
    <>
      <SectionLabel>Fournisseurs</SectionLabel>
      <SupplierHand
        items={suppliers}
        front={front}
        onChangeFront={setFront}
        onFrontPress={nothing}
        primaryLabel="Principal"
      />
    </>
  );
}

/**
 * Shows the page title, the text sizes, the weights and the brand marks. The sizes come from the
 * tokens themselves, so a new one appears here without a change; the cast is needed because
 * `Object.keys` returns plain strings.
 */
function Words() {
  // The weights are a type and leave nothing to loop over at run time, so they are written out. A
  // weight added to `FontWeight` must be added here too.
  const weights: FontWeight[] = [400, 500, 600, 700];
  return (
    <>
      <SectionLabel>Textes et marque</SectionLabel>
      <AubePageTitle before="Bonjour Awa" title="Ma " accent="journée" suffix="👋" screen="Gallery" />
      <GlassCard>
        {(Object.keys(textSize) as TextSize[]).map((size) => (
          <AText key={size} size={size}>
            {size} {textSize[size]}
          </AText>
        ))}
        {weights.map((w) => (
          <AText key={w} w={w} size="item">
            Outfit {w} : 125 000 F à encaisser
          </AText>
        ))}
        <Row style={{ marginTop: 14 }}>
          <SorimoMark />
          <SorimoWord />
          <SorimoMark size={90} />
        </Row>
      </GlassCard>
    </>
  );
}

/**
 * Draws the whole icon set by looping over it, so a new icon shows up with its name as soon as it
 * is added. Cells have a fixed width and names are held to one line, which keeps the columns
 * straight whatever the length of a name. Five cells in a row take 5 × 58 + 4 × 4 = 306.
 */
function Icons() {
  const { palette } = useAube();
  return (
    <>
      <SectionLabel>Icônes</SectionLabel>
      <GlassCard>
        <Row style={{ gap: 4 }}>
          {Object.entries(icons).map(([name, d]) => (
            <View key={name} style={{ width: 58, alignItems: 'center', paddingVertical: 6 }}>
              <Icon d={d} color={palette.ink} />
              <AText numberOfLines={1} style={{ fontSize: 10, color: palette.muted }}>
                {name}
              </AText>
            </View>
          ))}
        </Row>
      </GlassCard>
    </>
  );
}
