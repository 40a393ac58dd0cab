import type { WebPageProps } from './webPageTypes';

/** Without `allow-same-origin`, no script of the page reaches what this app keeps in the browser. */
export const WebPage = ({ url, onLoaded }: WebPageProps) => (
  <iframe
    title={url}
    src={url}
    sandbox="allow-scripts allow-forms"
    onLoad={() => onLoaded(url)}
    style={{ border: 0, width: '100%', height: '100%' }}
  />
);
