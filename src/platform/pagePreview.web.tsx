/** The same in a browser: an empty `sandbox` allows nothing. */
export const PagePreview = ({ title, html }: { title: string; html: string }) => (
  <iframe title={title} sandbox="" srcDoc={html} style={{ border: 0, width: '100%', height: '100%' }} />
);
