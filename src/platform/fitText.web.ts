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
    const isCut = () =>
      node.scrollWidth > node.clientWidth || node.scrollHeight > node.clientHeight + node.clientHeight / 4;
    let size = 1;
    node.style.zoom = '1';
    while (isCut() && size > SMALLEST) {
      size -= 0.05;
      node.style.zoom = String(size);
    }
  };
  const sizes = new ResizeObserver(fit);
  sizes.observe(node);
  const words = new MutationObserver(fit);
  words.observe(node, { characterData: true, childList: true, subtree: true });
  return () => {
    sizes.disconnect();
    words.disconnect();
  };
};
