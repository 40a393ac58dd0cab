import type { Ref } from 'react';
import type { Text } from 'react-native';

const SMALLEST = 0.5;

/** Does what `adjustsFontSizeToFit` does on a phone, and a browser doesn't know. */
export const fitText: Ref<Text> | undefined = (text) => {
  const node = text as unknown as HTMLElement | null;
  if (!node) return;
  let fitted = '';
  const fit = () => {
    const asked = `${node.textContent} ${node.parentElement?.clientWidth}`;
    if (asked === fitted) return;
    fitted = asked;
    const words = document.createRange();
    words.selectNodeContents(node);
    // Measured in parts of a point: so little is enough for dots.
    const isCut = () => {
      const [room, needed] = [node.getBoundingClientRect(), words.getBoundingClientRect()];
      return needed.width > room.width + 0.01 || needed.height > room.height * 1.25;
    };
    let size = 1;
    node.style.zoom = '1';
    while (isCut() && size > SMALLEST) {
      size -= 0.05;
      node.style.zoom = String(size);
    }
  };
  const sizes = new ResizeObserver(fit);
  sizes.observe(node);
  const changes = new MutationObserver(fit);
  changes.observe(node, { characterData: true, childList: true, subtree: true });
  return () => {
    sizes.disconnect();
    changes.disconnect();
  };
};
