import type { PaperSize } from '@/platform/print';
import { initialOf } from '../initial';
import { escapeHtml } from './html';
import { contentPolicy, type Logo, logoOrLetter, maskToLastTwo, qrImage, when } from './parts';
import { qrSvg, verifyCodeFromUrl } from './qrCode';
import { receiptStyles } from './receiptStyles';

/** What a receipt says. Its texts are in the reader's language, its amounts ready to read. */
export interface ReceiptPdfInput extends Logo {
  businessName: string;
  /** Several numbers stand between " / ". */
  businessPhone?: string | null;
  businessAddress?: string | null;
  businessCity?: string | null;
  /** Stands in place of the numbers when there are none. */
  title?: string;
  receiptNumber?: string;
  saleNumber?: string;
  dateLine: string;
  rows: { label: string; value: string }[];
  totalLabel: string;
  totalValue: string;
  resultLine?: string;
  resultTone?: 'success' | 'danger';
  customMessage?: string | null;
  soldByLabel?: string;
  soldByName?: string | null;
  buyerName?: string | null;
  buyerPhone?: string | null;
  footerSignature: string;
  footerLinkLabel: string;
  downloadUrl: string;
  receiptType?: 'SALE' | 'DEBT' | 'CHANGE_RETURN' | 'RESERVATION';
  receiptTypeLabel?: string;
  verifyUrl?: string | null;
  reviewUrl?: string | null;
  reviewQrCaption?: string;
}

const BADGES = {
  SALE: 'Reçu de vente',
  DEBT: 'Reçu de dette',
  CHANGE_RETURN: 'Reçu de monnaie',
  RESERVATION: 'Reçu de réservation',
};

/** The paper grows with the receipt, up to a length; what is longer runs on to further pages. */
export function receiptPaper(input: ReceiptPdfInput): PaperSize {
  const height = 670 + 30 * input.rows.length + (input.customMessage ? 70 : 0) - (input.reviewUrl ? 0 : 50);
  return { width: 420, height: Math.min(1600, height) };
}

/**
 * The receipt as a web page that needs nothing from outside. Its texts were written by others: none may reach
 * the page but through `escapeHtml`.
 */
export function receiptPage(input: ReceiptPdfInput, logo: string | null): string {
  const { width, height } = receiptPaper(input);
  return `<!DOCTYPE html>
<html>
<head>
<meta charset="utf-8">
${contentPolicy()}
<meta name="viewport" content="width=device-width">
<title>${escapeHtml(input.receiptNumber || input.title || '')}</title>
<style>@page { size: ${width}pt ${height}pt; margin: 0 } ${receiptStyles}</style>
</head>
<body class="${input.resultTone === 'danger' ? 'warning' : 'success'}">
<main>
${[
  header(input, logo),
  reference(input),
  `<section class="total"><span>${escapeHtml(input.totalLabel)}</span><strong>${escapeHtml(input.totalValue)}</strong></section>`,
  state(input),
  when(input.customMessage, (message) => `<section class="message">${message}</section>`),
  when(
    input.soldByName,
    (name) => `<p class="seller">${escapeHtml(input.soldByLabel || 'Vendu par')} : ${name}</p>`,
  ),
  verification(input.verifyUrl),
  review(input),
  footer(input),
]
  .filter(Boolean)
  .join('\n')}
</main>
</body>
</html>`;
}

const firstLetter = (name: string): string => escapeHtml(initialOf(name));

function header(input: ReceiptPdfInput, logo: string | null): string {
  const place = [input.businessAddress, input.businessCity].filter(Boolean).join(', ');
  const phones = (input.businessPhone ?? '').split(' / ').filter((phone) => phone.trim() !== '');
  const badge = input.receiptTypeLabel || BADGES[input.receiptType ?? 'SALE'] || 'Reçu';
  return `<header>
${logoOrLetter(logo, input.businessName)}
<div class="business"><h1>${escapeHtml(input.businessName)}</h1>
${when(place, (line) => `<p>${line}</p>`)}
${phones.map((phone) => `<p>Tél. ${escapeHtml(phone)}</p>`).join('')}</div>
<span class="badge tone">${escapeHtml(badge)}</span>
</header>`;
}

function reference(input: ReceiptPdfInput): string {
  const numbers = [input.receiptNumber, input.saleNumber && `Vente ${input.saleNumber}`]
    .filter((number) => number)
    .map((number) => `<b>${escapeHtml(number!)}</b>`);
  const isSale = input.receiptType !== 'DEBT' && input.receiptType !== 'CHANGE_RETURN';
  return `<section class="card">
<div class="numbers"><p><small>Reçu n°</small>${numbers.join(' · ') || escapeHtml(input.title ?? '')}</p><span>${escapeHtml(input.dateLine)}</span></div>
${buyer(input)}
<h2>${isSale ? 'ARTICLES ET RÈGLEMENTS' : 'DÉTAIL'}</h2>
${input.rows
  .map(
    ({ label, value }) =>
      `<div class="row"><span>${escapeHtml(label)}</span><b>${escapeHtml(value)}</b></div>`,
  )
  .join('\n')}
</section>`;
}

function buyer({ buyerName, buyerPhone }: ReceiptPdfInput): string {
  if (!buyerName) return '';
  const phone = buyerPhone ? ` · ${maskToLastTwo(buyerPhone)}` : '';
  return `<div class="buyer"><span class="avatar">${firstLetter(buyerName)}</span><p><small>Client</small>${escapeHtml(buyerName)}${phone}</p></div>`;
}

const state = ({ resultLine, resultTone }: ReceiptPdfInput): string =>
  when(
    resultLine,
    (line) => `<p class="state tone"><i>${resultTone === 'danger' ? '!' : '✓'}</i>${line}</p>`,
  );

function verification(url: string | null | undefined): string {
  if (!url) return '';
  return `<section class="card verify"><span class="code">${qrImage(url, 72)}</span>
<div><h3>Vérifier ce reçu</h3><p>Scannez pour confirmer qu'il est authentique. Code : <b>${escapeHtml(verifyCodeFromUrl(url))}</b></p></div></section>`;
}

const review = ({ reviewUrl, reviewQrCaption }: ReceiptPdfInput): string =>
  reviewUrl
    ? `<section class="review"><span class="code">${qrSvg(reviewUrl, 44) ?? ''}</span><p>${escapeHtml(reviewQrCaption || 'Scannez pour laisser un avis')}</p></section>`
    : '';

const footer = (input: ReceiptPdfInput): string =>
  `<footer><span>${escapeHtml(input.footerSignature)}</span><span>${escapeHtml(input.footerLinkLabel)} <i></i><a href="${escapeHtml(input.downloadUrl)}">SORIMO</a></span></footer>`;
