/*
 * The sheet opens on the node it is given and combines two sources: what the tree already knows,
 * shown at once, and a detail read from the server, which adds the certified tag and a business's
 * sales. From there the user can write to a person, visit a business, or open and close the
 * branch. Each of these ends by calling onClose, the message only once it has been sent. The root
 * gets neither figures nor contact buttons, as it stands for the top of the tree itself.
 */
import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { getPedigreeNode, type PedigreeNode } from '@/api/kingdom';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { useFirstMessage } from '@/screens/network/useFirstMessage';
import { BottomSheet } from '@/ui/BottomSheet';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { FieldInput } from '@/ui/fields';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { Figure } from './Figure';
import { NodePicture } from './NodePicture';
import type { PedigreeNodeLayout } from './treeLayout';

interface NodeSheetProps {
  /** Whose sheet is open. */
  node: PedigreeNodeLayout | null;
  myUserId: string;
  /**
   * Opens the branch of this id, or closes it if it is open.
   */
  onToggle: (id: string) => void;
  onClose: () => void;
}

/** What one person or business of the tree has brought, and what can be done about it. */
export function NodeSheet({ node, ...rest }: NodeSheetProps) {
  // The sheet keeps its content while it goes down.
  const [last, setLast] = useState(node);
  // Setting state while rendering makes React render again at once, before the sheet is drawn with
  // old content. The comparison with last is what ends this: without it each render would ask for
  // another. A null node is not stored, so last still has something to show during the closing.
  if (node && node !== last) setLast(node);
  return (
    <BottomSheet visible={node !== null} onClose={rest.onClose}>
      {last && <Content node={node ?? last} {...rest} />}
    </BottomSheet>
  );
}

/**
 * The node type is narrowed here: the caller passes node ?? last and mounts this only when last
 * exists, so no null check is needed below.
 */
function Content({ node, myUserId, onToggle, onClose }: NodeSheetProps & { node: PedigreeNodeLayout }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  // Swaps the row of buttons for the message field. Nothing sets it back, as the composer's way
  // out is closing the sheet.
  const [isComposing, setIsComposing] = useState(false);
  const { detail, isReading } = useDetail(node.id);
  const isBusiness = node.sourceType === 'BUSINESS';
  // Count and commission come from the tree and need no waiting. Sales join them only for a
  // business whose detail has arrived with an amount; the loose comparison leaves out null and
  // undefined alike but keeps a sale total of 0.
  const figures = [
    { label: t('monPedigree.godchildrenLabel'), value: String(node.godchildCount) },
    {
      label: t('pedigreeTree.commissionLabel'),
      value: francs(node.commissionGenerated),
      color: palette.brand,
    },
    ...(isBusiness && detail?.salesGenerated != null
      ? [{ label: t('pedigreeTree.salesLabel'), value: francs(detail.salesGenerated) }]
      : []),
  ];
  // The picture's isRoot comes after the spread and overrides the node's own value, so here even
  // the root's initials have the colours of the others. For the root the only possible action is
  // the branch button, and that too needs children to show.
  return (
    <>
      <View style={styles.head}>
        <NodePicture {...node} isRoot={false} size={52} />
        <View style={styles.fill}>
          <AText w={700} accessibilityRole="header" size="title">
            {node.name}
          </AText>
          <AText size="detail" style={{ color: palette.muted }}>
            {`${isBusiness ? 'Commerce' : 'Utilisateur'} · ${node.isActive ? 'actif récemment' : 'inactif'}`}
          </AText>
        </View>
      </View>
      {!node.isRoot && (
        <View style={styles.row}>
          {figures.map((figure) => (
            <Figure
              key={figure.label}
              {...figure}
              size="item"
              style={[styles.figure, { backgroundColor: palette.hairline }]}
            />
          ))}
        </View>
      )}
      {detail?.isCertified && (
        <View style={styles.certified}>
          <AText w={600} size="message" style={styles.certifiedText}>
            {t('pedigreeTree.certifiedTag')}
          </AText>
        </View>
      )}
      {isReading && <ActivityIndicator size="small" color={palette.brand} style={styles.spinner} />}
      {isComposing ? (
        <Composer toUserId={node.id} myUserId={myUserId} onSent={onClose} />
      ) : (
        <View style={styles.row}>
          {!node.isRoot && !isBusiness && (
            <OutlineButton
              label={t('monPedigree.messageButton')}
              onPress={() => setIsComposing(true)}
              style={styles.fill}
            />
          )}
          {!node.isRoot && isBusiness && (
            <OutlineButton
              label={t('pedigreeTree.viewBusinessButton')}
              onPress={() => {
                // The sheet closes before the profile opens, so it is not left open on the screen
                // the user returns to.
                onClose();
                navigation.navigate('RoyaumeBusinessProfile', { memberId: node.id });
              }}
              style={styles.fill}
            />
          )}
          {node.hasChildrenToShow && (
            <OutlineButton
              label={node.isExpanded ? 'Replier' : 'Descendre'}
              onPress={() => {
                // The toggle changes the tree behind the sheet, and the closing lets the user see
                // the result.
                onToggle(node.id);
                onClose();
              }}
              style={styles.fill}
            />
          )}
        </View>
      )}
      <View style={styles.close}>
        <LinkText label={t('pedigreeTree.closeButton')} onPress={onClose} />
      </View>
    </>
  );
}

/** Read afresh for each opening; an answer that comes after the sheet has closed is dropped. */
function useDetail(identityId: string) {
  // Starts as reading, so the spinner is there from the first render and not only once the effect
  // has run.
  const [state, setState] = useState<{ detail: PedigreeNode | null; isReading: boolean }>({
    detail: null,
    isReading: true,
  });
  // The arrow function returns what showAnswer returns, and React uses that as the effect's
  // cleanup; braces without a return would lose it. An answer without data still ends the spinner
  // and leaves detail null, so the tag and the sales stay away.
  useEffect(
    () =>
      showAnswer(getPedigreeNode(identityId), ({ data }) =>
        setState({ detail: data ?? null, isReading: false }),
      ),
    [identityId],
  );
  return state;
}

interface ComposerProps {
  toUserId: string;
  myUserId: string;
  onSent: () => void;
}

/**
 * The field is locked while a message is on its way, so the text cannot change under the sending.
 * A message of nothing but spaces keeps the button disabled.
 */
function Composer({ toUserId, myUserId, onSent }: ComposerProps) {
  const { t } = useTranslation();
  const { tellFailure } = useOutcomeDialogs();
  // The hook holds the text and the busy state; send gets the recipient, what to do on success,
  // which closes the sheet, and how to tell of a failure.
  const { message, setMessage, busy, send } = useFirstMessage(myUserId);
  const label = t('monPedigree.messagePlaceholder');
  return (
    <View style={styles.composer}>
      <FieldInput
        multiline
        autoFocus
        aria-label={label}
        placeholder={label}
        value={message}
        onChangeText={setMessage}
        editable={!busy}
      />
      <HeroButton
        label={t('receipt.send')}
        disabled={!message.trim()}
        loading={busy}
        onPress={() => send(toUserId, onSent, tellFailure)}
      />
    </View>
  );
}

/**
 * Made once for the module, as building a formatter costs far more than using it. At most three
 * decimals are kept: 1500.1236 becomes 1 500,124 F.
 */
const amounts = new Intl.NumberFormat('fr-FR', { maximumFractionDigits: 3 });

const francs = (amount: number): string => `${amounts.format(amount)} F`;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  row: { flexDirection: 'row', gap: 10, marginTop: 18 },
  figure: { borderRadius: 16, paddingVertical: 12, paddingHorizontal: 6 },
  certified: { marginTop: 14, borderRadius: 14, padding: 12, backgroundColor: '#EAF3DE' },
  certifiedText: { textAlign: 'center', color: '#3B6D11' },
  spinner: { marginTop: 14 },
  composer: { marginTop: 18, gap: 12 },
  close: { marginTop: 20 },
});
