/*
 * The screen first finds out through useReferralCode whether the member has a code. Until an
 * answer is held it shows loading bars or the lack of a connection; then it shows either
 * CodeCreation or the pedigree itself. The pedigree reads its network figures separately, so its
 * offline banner has to weigh two replies, that of the code and that of the figures. The tree and
 * the page around it both react to a finger, and a flag set by the tree decides which of them
 * moves.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { getNetworkStats, type NetworkStats } from '@/api/kingdom';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { shareText } from '@/platform/share';
import { OutlineButton } from '@/ui/buttons';
import { AubeHeader } from '@/ui/header';
import { LoadingBars } from '@/ui/LoadingBars';
import { OfflineBanner } from '@/ui/OfflineBanner';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { oldestOf, useReplies } from '@/ui/useReplies';
import { figureOf } from '../figures';
import { NoConnection } from '../NoConnection';
import { useReferralCode } from '../useReferralCode';
import { CodeCreation } from './CodeCreation';
import { Figure } from './Figure';
import { PedigreeTreeView } from './PedigreeTreeView';

/** Where a person takes their place among those who bring others in, and then sees whom they brought. */
export function MonPedigreScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  // What is left after the three names goes down to Pedigree as one object, which needs its
  // isStale and readAt for the banner. keepCreated goes to CodeCreation, to be called once a code
  // has been made.
  const { own, loading, keepCreated, ...ofCode } = useReferralCode();
  // The suffix picks between two sets of texts: monPedigree.title for who has a code,
  // monPedigree.titleCreate for who has none. While nothing has been read, own is empty and the
  // title is the Create one.
  const create = own?.hasCode ? '' : 'Create';
  return (
    <AubeScreen>
      <AubeHeader title={t(`monPedigree.title${create}`)} screen="MonPedigree" />
      {loading && <LoadingBars count={2} height={150} />}
      {!loading && !own && <NoConnection />}
      {own && (
        <AText style={[styles.subtitle, { color: palette.muted }]}>
          {t(`monPedigree.subtitle${create}`)}
        </AText>
      )}
      {own &&
        (own.hasCode ? (
          <Pedigree code={own.code} ofCode={ofCode} />
        ) : (
          <CodeCreation onCreated={keepCreated} />
        ))}
    </AubeScreen>
  );
}

/**
 * The card's style and the tree's width calculation must use the same margin. In a window 390 wide
 * the tree counts on 390 - 2 * 20 = 350 points, which is the room the card leaves it.
 */
const MARGIN = 20;

interface PedigreeProps {
  /**
   * May be null even though hasCode is true: the header then leaves out the code and the figures,
   * and the row of buttons is not drawn.
   */
  code: string | null;
  ofCode: Pick<ReturnType<typeof useReferralCode>, 'isStale' | 'readAt'>;
}

/**
 * Mounted only when a code exists, so the network figures are not requested for somebody who still
 * has to create one.
 */
function Pedigree({ code, ofCode }: PedigreeProps) {
  const { userId } = useParams<'MonPedigree'>();
  // The member's id is part of the key, which keeps the replies for one pedigree apart from those
  // for another.
  const { replies, ...ofStats } = useReplies(`pedigree:${userId}`, { stats: () => getNetworkStats(userId) });
  const scrollEnd = useScrollEnd();
  // True from the first touch on the tree until the finger lifts or the touch is cancelled.
  // Scrolling is off meanwhile; otherwise a vertical drag would move the page as well as the
  // canvas.
  const [isTreeTouched, setIsTreeTouched] = useState(false);
  return (
    <ScrollView scrollEnabled={!isTreeTouched} contentContainerStyle={{ paddingBottom: scrollEnd }}>
      {(ofCode.isStale || ofStats.isStale) && (
        <OfflineBanner readAt={oldestOf([ofCode.readAt, ofStats.readAt])} />
      )}
      <PedigreeHeader code={code} stats={replies.stats} />
      <GlassCard pad={[14, 0, 0]} style={styles.tree}>
        <PedigreeTreeView rootId={userId} myUserId={userId} margin={MARGIN} onTouch={setIsTreeTouched} />
      </GlassCard>
      {code && <PedigreeActionsRow code={code} />}
    </ScrollView>
  );
}

/**
 * stats is undefined as long as no reply is held, so each value goes through figureOf rather than
 * being read from stats directly.
 */
function PedigreeHeader({ code, stats }: { code: string | null; stats?: NetworkStats }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // The two head counts are turned into text with String; the commission passes no formatter and
  // takes the one that figureOf falls back on.
  const figures = [
    { label: t('monPedigree.godchildrenLabel'), value: figureOf(stats, (of) => of.totalNetworkSize, String) },
    {
      label: t('monPedigree.activeLabel'),
      value: figureOf(stats, (of) => of.totalActive, String),
      color: palette.brand,
    },
    { label: t('monPedigree.thisMonthLabel'), value: figureOf(stats, (of) => of.commissionThisMonth) },
  ];
  return (
    <GlassCard pad={[18, 16]}>
      <AText size="detail" style={[styles.centred, { color: palette.muted }]}>
        {t('monPedigree.royalBanner')}
      </AText>
      {code && (
        <>
          <AText w={700} size="headline" style={styles.centred}>
            {t('monPedigree.codeLabel', { code })}
          </AText>
          <View style={styles.figures}>
            {figures.map((figure) => (
              <Figure key={figure.label} {...figure} size="figure" />
            ))}
          </View>
        </>
      )}
    </GlassCard>
  );
}

function PedigreeActionsRow({ code }: { code: string }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // Built once for both buttons, so a conversation and the share sheet carry the same words.
  const content = `Mon code de parrainage SORIMO : ${code}`;
  return (
    <View style={styles.actions}>
      <OutlineButton
        label={t('monPedigree.messageButton')}
        onPress={() => navigation.navigate('ShareToConversation', { content })}
        style={styles.fill}
      />
      <OutlineButton
        label={t('contactsSorimo.inviteButton')}
        // Whoever closes the share sheet has changed their mind.
        onPress={() => shareText(content).catch(() => {})}
        style={styles.fill}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  centred: { textAlign: 'center' },
  subtitle: { marginHorizontal: 26, marginTop: 8 },
  tree: { marginHorizontal: MARGIN, overflow: 'hidden' },
  figures: { flexDirection: 'row', gap: 8, marginTop: 14 },
  actions: { flexDirection: 'row', gap: 12, marginHorizontal: MARGIN, marginTop: 18 },
});
