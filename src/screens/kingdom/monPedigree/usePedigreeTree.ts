import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Animated, PanResponder } from 'react-native';
import { getPedigreeNode } from '@/api/kingdom';
import { addRecord, plantTree, toggleBranch } from './pedigreeTree';
import { type Point, SLOT } from './treeLayout';

/** A shorter movement is still a tap. */
const DRAG_THRESHOLD = 4;

interface TreeWindow {
  width: number;
  height: number;
}

/** The tree with what has been read of it, and the finger that moves it. */
export function usePedigreeTree(rootId: string, size: TreeWindow) {
  const [tree, setTree] = useState(() => plantTree(rootId));
  const [reading, setReading] = useState<ReadonlySet<string>>(new Set());
  const drag = useDrag();

  const underWay = useRef(new Set<string>());
  const read = async (id: string) => {
    if (underWay.current.has(id)) return;
    underWay.current.add(id);
    setReading(new Set(underWay.current));
    const { data } = await getPedigreeNode(id);
    underWay.current.delete(id);
    setReading(new Set(underWay.current));
    if (!data) return;
    const view = { ...size, pan: drag.getPan() };
    setTree((known) => addRecord(known, id, data, view));
  };

  const readRoot = useEffectEvent(() => read(rootId));
  useEffect(() => {
    void readRoot();
  }, []);

  return {
    tree,
    reading,
    drag,
    toggle: (id: string) => {
      if (!tree.records.has(id)) void read(id);
      const view = { ...size, pan: drag.getPan() };
      setTree((known) => toggleBranch(known, id, view));
    },
  };
}

/** One animated value follows the finger; the screen hears of it only when the canvas has moved by a slot. */
function useDrag() {
  const [pan] = useState(() => new Animated.ValueXY());
  const [passed, setPassed] = useState<Point>({ x: 0, y: 0 });
  const [{ panHandlers, getPan }] = useState(() => {
    let lifted: Point = { x: 0, y: 0 };
    let now = lifted;
    let told = lifted;
    const settle = () => {
      lifted = now;
    };
    const { panHandlers } = PanResponder.create({
      onMoveShouldSetPanResponderCapture: (_, { dx, dy }) =>
        Math.abs(dx) > DRAG_THRESHOLD || Math.abs(dy) > DRAG_THRESHOLD,
      // The page around it scrolls too.
      onPanResponderTerminationRequest: () => false,
      onPanResponderMove: (_, { dx, dy }) => {
        now = { x: lifted.x + dx, y: lifted.y + dy };
        pan.setValue(now);
        if (Math.abs(now.x - told.x) < SLOT && Math.abs(now.y - told.y) < SLOT) return;
        told = now;
        setPassed(now);
      },
      onPanResponderRelease: settle,
      onPanResponderTerminate: settle,
    });
    return { panHandlers, getPan: () => now };
  });
  return { pan, passed, panHandlers, getPan };
}
