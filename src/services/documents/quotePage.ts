import { escapeHtml } from './html';
import { contentPolicy, type Logo, logoOrLetter, maskToLastTwo, qrImage, when } from './parts';
import { verifyCodeFromUrl } from './qrCode';
import { quoteStyles } from './quoteStyles';

/** What a quote says on paper. Its texts are in the reader's language, its amounts ready to read. */
export interface QuotePdfData extends Logo {
  businessName: string;
  /** Several numbers stand between " / ". */
  businessPhone?: string | null;
  businessAddress?: string | null;
  businessCity?: string | null;
  quoteNumber: string;
  dateLabel: string;
  quoteDate: string;
  validUntilLabel?: string | null;
  customerName?: string | null;
  customerPhone?: string | null;
  customerLabel: string;
  lines: {
    label: string;
    quantity: number;
    unitPrice: string;
    discount?: string | null;
    lineTotal: string;
  }[];
  columnLabels: { article: string; quantity: string; unitPrice: string; discount: string; total: string };
  subtotalLabel: string;
  subtotal: string;
  discountLabel: string;
  discountTotal?: string | null;
  totalLabel: string;
  totalValue: string;
  comment?: string | null;
  terms?: string | null;
  termsLabel: string;
  verifyUrl?: string | null;
  footerSignature: string;
  footerLinkLabel: string;
  downloadUrl: string;
}

/** The quote as a web page that needs nothing from outside. All of its texts reach the page through `escapeHtml`. */
export function quotePage(quote: QuotePdfData, logo: string | null): string {
  return `<!DOCTYPE html>
<html>
<head>
<meta charset="utf-8">
${contentPolicy()}
<meta name="viewport" content="width=device-width">
<title>${escapeHtml(quote.quoteNumber)}</title>
<style>${quoteStyles}</style>
</head>
<body>
${[header(quote, logo), boxes(quote), table(quote), closing(quote)].join('\n')}
</body>
</html>`;
}

function header(quote: QuotePdfData, logo: string | null): string {
  const place = [quote.businessAddress, quote.businessCity].filter(Boolean).join(', ');
  const phones = (quote.businessPhone ?? '').split(' / ').filter((phone) => phone.trim() !== '');
  return `<header>
${logoOrLetter(logo, quote.businessName)}
<div class="business"><h1>${escapeHtml(quote.businessName)}</h1>
${when(place, (line) => `<p>${line}</p>`)}
${when(phones.join('  ·  '), (numbers) => `<p class="phones">Tél. ${numbers}</p>`)}</div>
<div class="number"><b>DEVIS</b><span>${escapeHtml(quote.quoteNumber)}</span></div>
</header>`;
}

const withoutColon = (label: string): string => label.replace(/\s*:\s*$/, '');

const box = (heading: string, value: string, className = ''): string =>
  `<div class="box ${className}"><small>${escapeHtml(withoutColon(heading).toUpperCase())}</small>${escapeHtml(value)}</div>`;

function boxes(quote: QuotePdfData): string {
  const { customerName, customerPhone } = quote;
  const customer = [customerName, customerPhone && maskToLastTwo(customerPhone)].filter(Boolean).join(' · ');
  return `<section class="boxes">
${customerName ? box(quote.customerLabel, customer) : ''}
${box(quote.dateLabel, quote.quoteDate)}
${quote.validUntilLabel ? box('VALIDITÉ', quote.validUntilLabel, 'valid') : ''}
</section>`;
}

function table({ columnLabels, lines }: QuotePdfData): string {
  const { article, quantity, unitPrice, discount, total } = columnLabels;
  const headings = [article, quantity, unitPrice, discount, total].map(
    (label) => `<th>${escapeHtml(label.toUpperCase())}</th>`,
  );
  const rows = lines.map((line) => {
    const off = line.discount
      ? `<td class="off">${escapeHtml(line.discount)}</td>`
      : '<td class="none">—</td>';
    return `<tr><td>${escapeHtml(line.label)}</td><td>${escapeHtml(String(line.quantity))}</td><td>${escapeHtml(line.unitPrice)}</td>${off}<td><b>${escapeHtml(line.lineTotal)}</b></td></tr>`;
  });
  return `<table><thead><tr>${headings.join('')}</tr></thead><tbody>
${rows.join('\n')}
</tbody></table>`;
}

/** Whoever signs sees on the same sheet what they owe. */
const closing = (quote: QuotePdfData): string => `<section class="closing">
${totals(quote)}
${when(quote.comment, (text) => `<section class="comment">${text}</section>`)}
${verification(quote)}
${footer(quote)}
</section>`;

const amount = (label: string, value: string, className = ''): string =>
  `<p class="amount ${className}"><span>${escapeHtml(label)}</span><b>${escapeHtml(value)}</b></p>`;

const totals = (quote: QuotePdfData): string => `<section class="totals">
<div class="terms">${when(quote.terms, (terms) => `<small>${escapeHtml(withoutColon(quote.termsLabel).toUpperCase())}</small>${terms}`)}</div>
<div class="sums">
${amount(quote.subtotalLabel, quote.subtotal)}
${quote.discountTotal ? amount(quote.discountLabel, `− ${quote.discountTotal}`, 'off') : ''}
${amount(quote.totalLabel, quote.totalValue, 'total')}
</div>
</section>`;

const verification = ({ verifyUrl }: QuotePdfData): string => `<section class="end">
<div class="verify">${
  verifyUrl
    ? `<span class="code">${qrImage(verifyUrl, 70)}</span><div><b>Voir ce devis dans SORIMO</b><p>Scannez pour l'ouvrir à jour. Code : <b>${escapeHtml(verifyCodeFromUrl(verifyUrl))}</b></p></div>`
    : ''
}</div>
<div class="sign"><i></i>Bon pour accord (date, signature)</div>
</section>`;

const footer = (quote: QuotePdfData): string =>
  `<footer><span>${escapeHtml(quote.footerSignature)}</span><span>${escapeHtml(quote.footerLinkLabel)} <i></i><a href="${escapeHtml(quote.downloadUrl)}">SORIMO</a></span></footer>`;
