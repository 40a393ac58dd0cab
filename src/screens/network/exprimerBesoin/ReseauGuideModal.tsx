import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { HeroButton } from '@/ui/buttons';
import { DialogFrame, DialogTitle } from '@/ui/dialogs';
import { Glyph, type GlyphName } from '@/ui/glyph';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { swatch } from '@/ui/tokens';

interface Step {
  icon: GlyphName;
  tint: string;
  title: string;
  text: string;
}

/** Only in French, for now. */
const STEPS: readonly Step[] = [
  {
    icon: 'map-outline',
    tint: swatch.green[1],
    title: 'Bienvenue sur le Réseau SORIMO',
    text: 'Avant de chercher loin, découvrez ce qui existe déjà autour de vous. Le Réseau vous connecte aux commerces et personnes proches de vous, pour de vrais échanges locaux.',
  },
  {
    icon: 'search-outline',
    tint: swatch.blue[1],
    title: "Dites simplement ce qu'il vous faut",
    text: '"Un plombier", "du riz", "un Iphone 13"... SORIMO cherche pour vous les commerces les plus proches capables de répondre à votre besoin.',
  },
  {
    icon: 'chatbubbles-outline',
    tint: swatch.orange[1],
    title: 'Connectez-vous, discutez, achetez',
    text: 'Une fois le bon commerce trouvé, échangez directement avec lui, sauvegardez vos favoris, et faites vos achats en toute confiance.',
  },
  {
    icon: 'cash-outline',
    tint: swatch.amber[1],
    title: 'Chaque achat vous fait gagner un peu',
    text: 'Sur chaque achat que vous faites dans un commerce certifié SORIMO, vous récupérez 0,1% du montant — un vrai petit geste en retour, à chaque fois.',
  },
  {
    icon: 'shield-checkmark-outline',
    tint: swatch.red[1],
    title: 'Achète en confiance',
    text: 'Privilégiez les commerces certifiés SORIMO, ou ceux que vous connaissez déjà physiquement. Le Réseau vous montre ce qui est proche de vous — à vous de vérifier ce que vous ne connaissez pas encore.',
  },
];

interface ReseauGuideModalProps {
  visible: boolean;
  /** Read to its end, or closed before. */
  onDone: () => void;
}

/** What the network is for, in five steps. */
export function ReseauGuideModal({ visible, onDone }: ReseauGuideModalProps) {
  const { palette } = useAube();
  const [position, setPosition] = useState(0);
  const { icon, tint, title, text } = STEPS[position]!;
  const isLast = position === STEPS.length - 1;
  return (
    <DialogFrame visible={visible} onBack={onDone}>
      <View style={styles.bars}>
        {STEPS.map((step, index) => (
          <View
            key={step.icon}
            style={[styles.bar, { backgroundColor: index <= position ? palette.brand : palette.border2 }]}
          />
        ))}
      </View>
      <View style={[styles.badge, { backgroundColor: tint }]}>
        <Glyph name={icon} size={38} color="#FFFFFF" />
      </View>
      <DialogTitle>{title}</DialogTitle>
      <AText size="body" style={[styles.text, { color: palette.ink2 }]}>
        {text}
      </AText>
      <HeroButton
        label={isLast ? 'Commencer à explorer' : 'Suivant'}
        onPress={isLast ? onDone : () => setPosition(position + 1)}
        style={styles.button}
      />
    </DialogFrame>
  );
}

const styles = StyleSheet.create({
  bars: { alignSelf: 'stretch', flexDirection: 'row', gap: 6 },
  bar: { flex: 1, height: 5, borderRadius: 3 },
  badge: {
    width: 76,
    height: 76,
    borderRadius: 38,
    marginTop: 26,
    alignItems: 'center',
    justifyContent: 'center',
  },
  text: { lineHeight: 24, textAlign: 'center', marginTop: 10 },
  button: { alignSelf: 'stretch', marginTop: 24 },
});
