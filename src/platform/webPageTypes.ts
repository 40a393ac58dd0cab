export interface WebPageProps {
  url: string;
  /** Whether a page may follow the one that is shown. */
  mayOpen: (url: string) => boolean;
  /** A card payment passes through pages of several firms, which keep each other's cookies. */
  payment?: boolean;
  /** With the address that was reached in the end. */
  onLoaded: (url: string) => void;
  onFailed: () => void;
}
