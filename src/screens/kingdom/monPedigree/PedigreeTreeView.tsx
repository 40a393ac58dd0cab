/*
 * Shows the tree through a window of fixed height and moves a canvas behind it. usePedigreeTree
 * supplies the places, the drag and the branches being read; drawnPart then picks the nodes and
 * lines for the visible frame, so only these become views. A tap on a node opens its NodeSheet and
 * a long press toggles its branch. Positions are in canvas coordinates and reach the window by
 * adding the tree's origin and the drag, a sum that is split in two to keep the numbers small.
 */
import { useState } from 'react';
import { ActivityIndicator, Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useTranslation } from '@/i18n/I18nProvider';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { NodePicture } from './NodePicture';
import { NodeSheet } from './NodeSheet';
import { describeNode, type PedigreeNodeLayout, type Point, SLOT } from './treeLayout';
import { drawnPart } from './treeWindow';
import { usePedigreeTree } from './usePedigreeTree';

/**
 * Serves the window's style, the view given to usePedigreeTree and the frame for drawnPart; the
 * three must agree, or nodes would be picked for a window of another size.
 */
const HEIGHT = 340;
const ROOT_DIAMETER = 68;
const NODE_DIAMETER = 52;
/** Phones lose the place of what stands too many points away: the canvas counts anew from here and there. */
const FAR = 4096;

interface PedigreeTreeViewProps {
  rootId: string;
  myUserId: string;
  /** The space between the screen's edges and the card that the tree stands in. */
  margin: number;
  /** While a finger is on the tree, the page around it must not scroll. */
  onTouch: (isTouched: boolean) => void;
}

/** Who brought in whom, on a canvas that the finger moves. A branch is read when it is first opened. */
export function PedigreeTreeView({ rootId, myUserId, margin, onTouch }: PedigreeTreeViewProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const width = useWindowDimensions().width - 2 * margin;
  const { tree, reading, drag, toggle } = usePedigreeTree(rootId, { width, height: HEIGHT });
  // Only the id is kept, so the sheet describes the node from the current tree and follows a
  // record that arrives while it is open.
  const [selectedId, setSelectedId] = useState<string | null>(null);
  // Set when a finger lands on a node and cleared by lift. drawnPart receives it along with the
  // frame, since the node under the finger may be dragged out of view.
  const [touchedId, setTouchedId] = useState<string | null>(null);
  const { origin, places } = tree;
  // Finds nobody if the selected node has gone with a closed branch; the sheet then gets null and
  // closes.
  const selected = selectedId && places.find(({ id }) => id === selectedId);

  // A canvas point appears at its own x plus origin plus drag, so the window's left edge lies at
  // minus that sum. With origin 0 and a drag of -100, the frame begins at x = 100.
  const shownFrame = {
    x: -origin.x - drag.passed.x,
    y: -origin.y - drag.passed.y,
    width,
    height: HEIGHT,
  };
  const part = drawnPart(places, shownFrame, touchedId);
  // The anchor is added to each position through shift and subtracted again in the transform, so
  // it cancels out on screen. With origin 0 and a drag of -5000 the anchor is -4096: a node at
  // 5100 is laid out around 1004, the transform moves it by -904, and it is seen at 100. Change
  // one side without the other and the tree jumps.
  const anchor = { x: nearest(drag.passed.x), y: nearest(drag.passed.y) };
  const shift = { x: origin.x + anchor.x, y: origin.y + anchor.y };
  // Runs for a cancelled touch too; otherwise the page would stay locked after the system takes a
  // touch away.
  const lift = () => {
    setTouchedId(null);
    onTouch(false);
  };
  return (
    <>
      <AText size="caption" style={[styles.hint, { color: palette.muted }]}>
        {t('monPedigree.dragToMoveHint')}
      </AText>
      <View
        testID="pedigree-window"
        onTouchStart={() => onTouch(true)}
        onTouchEnd={lift}
        onTouchCancel={lift}
        {...drag.panHandlers}
        style={[styles.window, { backgroundColor: palette.bg }]}
      >
        <Animated.View
          style={{
            transform: [
              { translateX: Animated.subtract(drag.pan.x, anchor.x) },
              { translateY: Animated.subtract(drag.pan.y, anchor.y) },
            ],
          }}
        >
          <Svg
            width={part.frame.width}
            height={part.frame.height}
            style={[styles.lines, { left: part.frame.x + shift.x, top: part.frame.y + shift.y }]}
          >
            <Path d={part.lines} stroke={palette.border2} strokeWidth={2} />
          </Svg>
          {part.places.map((place) => (
            <TreeNode
              key={place.id}
              node={describeNode(place, tree)}
              shift={shift}
              isLoading={reading.has(place.id)}
              onTouch={setTouchedId}
              onPress={setSelectedId}
              onLongPress={toggle}
            />
          ))}
        </Animated.View>
      </View>
      <NodeSheet
        node={selected ? describeNode(selected, tree) : null}
        myUserId={myUserId}
        onToggle={toggle}
        onClose={() => setSelectedId(null)}
      />
    </>
  );
}

/**
 * The multiple of FAR closest to the distance, never more than 2048 away from it: 2000 gives 0,
 * 2100 gives 4096. It changes only now and then during a drag, so the nodes' layout positions
 * mostly stay put.
 */
const nearest = (distance: number): number => Math.round(distance / FAR) * FAR;

interface TreeNodeProps {
  node: PedigreeNodeLayout;
  /** From the canvas to what is drawn of it. */
  shift: Point;
  isLoading: boolean;
  onTouch: (id: string) => void;
  onPress: (id: string) => void;
  onLongPress: (id: string) => void;
}

/**
 * Places the node by the centre of its circle. A child at 126, 158 with no shift gets left 126 -
 * 42 = 84 and top 158 - 26 = 132. The badge with the count shows only while the branch is closed,
 * and the veil while its record is being read.
 */
function TreeNode({ node, shift, isLoading, onTouch, onPress, onLongPress }: TreeNodeProps) {
  const { palette } = useAube();
  const size = node.isRoot ? ROOT_DIAMETER : NODE_DIAMETER;
  return (
    <Press
      label={node.name}
      onTouchStart={() => onTouch(node.id)}
      onPress={() => onPress(node.id)}
      onLongPress={() => onLongPress(node.id)}
      style={[styles.node, { left: node.x + shift.x - SLOT / 2, top: node.y + shift.y - size / 2 }]}
    >
      <View style={[styles.picture, { width: size, height: size }]}>
        <NodePicture {...node} size={size} ring />
        {isLoading && (
          <View style={[StyleSheet.absoluteFill, styles.veil, { borderRadius: size / 2 }]}>
            <ActivityIndicator size="small" color="#FFFFFF" />
          </View>
        )}
        {!node.isRoot && (
          <View style={[styles.dot, { backgroundColor: node.isActive ? '#3B6D11' : '#888780' }]} />
        )}
        {node.hasChildrenToShow && !node.isExpanded && (
          <View style={styles.badge}>
            <AText w={700} allowFontScaling={false} style={styles.count}>
              {`+${node.godchildCount}`}
            </AText>
          </View>
        )}
      </View>
      <AText numberOfLines={1} allowFontScaling={false} style={[styles.name, { color: palette.ink }]}>
        {node.name}
      </AText>
    </Press>
  );
}

/**
 * A node is as wide as SLOT and centres its content, which puts the circle's middle on its place.
 * Names stop at 76 points, so 8 remain between neighbours in slots of 84.
 */
const styles = StyleSheet.create({
  hint: { textAlign: 'center', paddingHorizontal: 12, marginBottom: 10 },
  window: { height: HEIGHT, borderRadius: 26, overflow: 'hidden' },
  lines: { position: 'absolute', pointerEvents: 'none' },
  node: { position: 'absolute', width: SLOT, alignItems: 'center' },
  // What changes under a finger would take the end of its touch away: the page could no longer be scrolled.
  picture: { pointerEvents: 'none' },
  veil: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.35)',
  },
  dot: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: 13,
    height: 13,
    borderRadius: 7,
    borderWidth: 2,
    borderColor: '#FFFFFF',
  },
  badge: {
    position: 'absolute',
    top: -6,
    right: -8,
    minWidth: 22,
    borderRadius: 11,
    paddingHorizontal: 5,
    paddingVertical: 2,
    alignItems: 'center',
    backgroundColor: '#7F77DD',
  },
  count: { fontSize: 12, color: '#FFFFFF' },
  name: { maxWidth: 76, marginTop: 4, fontSize: 12, textAlign: 'center' },
});
