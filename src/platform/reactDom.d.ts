declare module 'react-dom' {
  import type { ReactNode, ReactPortal } from 'react';

  /** Draws React's elements inside a part of the page that another library has made. */
  export function createPortal(children: ReactNode, container: Element): ReactPortal;
}
