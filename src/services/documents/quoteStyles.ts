/** A4. The headings of the table return on each page, and no line is cut. On a phone's screen it fits the width. */
export const quoteStyles = `
@page { size: 595pt 842pt; margin: 34pt }
* { box-sizing: border-box; margin: 0; padding: 0 }
html { -webkit-print-color-adjust: exact; print-color-adjust: exact }
body { font: 400 10pt/1.4 system-ui, Roboto, sans-serif; color: #14231E; background: #FFF }
@media screen { body { padding: 20px } }
small { display: block; margin-bottom: 2pt; font-size: 7.5pt; font-weight: 600; letter-spacing: .6pt; color: #5E5E63 }

header { display: flex; gap: 12pt; align-items: flex-start }
.logo { flex: none; width: 48px; height: 48px; border-radius: 12px; object-fit: cover; text-align: center;
  font: 700 22px/48px system-ui, Roboto, sans-serif; color: #FFF; background: linear-gradient(135deg, #0B5C47, #1FB38A) }
img.logo { background: #FFF }
.business { flex: 1; min-width: 0; overflow-wrap: anywhere }
.business h1 { font-size: 14pt; line-height: 1.25 }
.business p { color: #5E5E63; white-space: pre-wrap }
.number { text-align: right }
.number b { display: block; font-size: 15pt; letter-spacing: 4pt; margin-right: -4pt }
.number span { color: #5E5E63; white-space: nowrap }

.boxes { display: flex; gap: 10pt; margin-top: 18pt }
.box { flex: 1; min-width: 0; padding: 9pt 12pt; border: 1px solid #E0E4DC; border-radius: 12pt; font-weight: 600;
  overflow-wrap: anywhere }
.valid { border-color: #BFEBD7; background: #DDF4E9; color: #0F6E56 }

table { width: 100%; margin-top: 18pt; border-collapse: collapse }
thead { display: table-header-group }
tr { break-inside: avoid }
th { padding: 6pt 8pt; font-size: 7.5pt; letter-spacing: .6pt; text-align: right; color: #5E5E63; background: #F4F5F0 }
td { padding: 5.5pt 8pt; text-align: right; white-space: nowrap; border-bottom: 1px solid #EEF0EA }
th:first-child, td:first-child { text-align: left }
td:first-child { width: 45%; font-weight: 600; white-space: normal; overflow-wrap: anywhere }
.off { color: #8A5A0B }
.none { color: #9A9AA0 }

.closing { break-inside: avoid }
.totals { display: flex; gap: 18pt; margin-top: 14pt; break-inside: avoid }
.terms { flex: 1; min-width: 0; overflow-wrap: anywhere }
.sums { flex: none; width: 230px }
.amount { display: flex; justify-content: space-between; gap: 10pt; padding: 4pt 10pt }
.amount b { font-weight: 600; text-align: right }
.total { align-items: center; margin-top: 5pt; padding: 9pt 12pt; border-radius: 12pt; color: #FFF; background: #0F6E56 }
.total b { font-size: 13.5pt; font-weight: 700; overflow-wrap: anywhere }
.comment { margin-top: 14pt; padding: 10pt 12pt; border-radius: 12pt; background: #F4F5F0; break-inside: avoid;
  overflow-wrap: anywhere }

.end { display: flex; gap: 18pt; align-items: flex-end; margin-top: 20pt; padding-top: 14pt;
  border-top: 1px solid #E0E4DC; break-inside: avoid }
.verify { flex: 1; display: flex; gap: 10pt; align-items: center }
.verify p { color: #5E5E63 }
.verify p b { color: #14231E }
.code { flex: none; width: 80px; height: 80px; padding: 5px }
.code svg, .code img { display: block }
.sign { flex: none; width: 150px; font-size: 8pt; color: #5E5E63; text-align: center }
.sign i { display: block; height: 44pt; margin-bottom: 4pt; border-bottom: 1px solid #5E5E63 }
footer { display: flex; justify-content: space-between; gap: 12pt; margin-top: 14pt; font-size: 8pt; color: #5E5E63;
  break-before: avoid }
footer i { display: inline-block; width: 7pt; height: 7pt; margin-right: 3pt; border-radius: 50%; background: #0F6E56 }
footer a { color: #0F6E56; font-weight: 700; text-decoration: none }

@media screen and (max-width: 600px) {
  body { padding: 14px; font-size: 9pt }
  header, .boxes, .totals, .end { flex-wrap: wrap }
  .number { width: 100%; text-align: left }
  .box, .terms { flex: 1 1 100% }
  th, td { padding: 6pt 2pt }
  th { font-size: 6.5pt; letter-spacing: 0 }
  td:first-child { width: auto }
  .sums { width: 100% }
}
`;
