/** The same in a browser: an empty `sandbox` allows nothing. */
export const PagePreview = ({ html }: { html: string }) => (
  <iframe title="Devis" sandbox="" srcDoc={html} style={{ border: 0, width: '100%', height: '100%' }} />
);
