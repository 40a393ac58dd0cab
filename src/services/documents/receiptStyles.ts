/**
 * Sizes are in points, the unit in which the paper is cut: the phone's printer and a browser then agree.
 * A card that runs on to another page is closed and opened again there, and no line is cut.
 */
export const receiptStyles = `
* { box-sizing: border-box; margin: 0; padding: 0 }
html { -webkit-print-color-adjust: exact; print-color-adjust: exact; background: #FBFAF6 }
body { font: 400 11pt/1.35 system-ui, Roboto, sans-serif; color: #14231E }
main { max-width: 420pt; margin: 0 auto; padding: 18pt;
  -webkit-box-decoration-break: clone; box-decoration-break: clone;
  background: radial-gradient(190pt 150pt at 0 0, rgba(189, 235, 214, .75), rgba(189, 235, 214, 0)) no-repeat,
    radial-gradient(160pt 150pt at 100% 130pt, rgba(255, 211, 184, .6), rgba(255, 211, 184, 0)) no-repeat }
small, .business p, .numbers span, .review p, .seller, footer { color: #5E5E63 }
small { display: block; font-size: 8.5pt }
.tone { border: 1px solid transparent }
.success .tone { background: #DDF4E9; color: #0F6E56 }
.success .state { color: #0A4A3A }
.success .state i { background: #0F6E56 }
.warning .tone { background: #FFF6DA; color: #5E3C05; border-color: #F2D58A }
.warning .state i { background: #8A5A0B }

header { display: flex; gap: 10pt; align-items: flex-start }
.logo { flex: none; width: 42pt; height: 42pt; border-radius: 12pt; object-fit: cover; text-align: center;
  font: 700 20pt/42pt system-ui, Roboto, sans-serif; color: #FFF; background: linear-gradient(135deg, #0B5C47, #1FB38A) }
img.logo { background: #FFF }
.business { flex: 1; min-width: 0; overflow-wrap: anywhere }
.business h1 { font-size: 14pt; line-height: 1.2 }
.business p { font-size: 9.5pt }
.badge { flex: none; border-radius: 99pt; padding: 4pt 10pt; font-size: 9.5pt; font-weight: 600 }

.card { margin-top: 12pt; padding: 12pt 14pt; border-radius: 20pt; background: rgba(255, 255, 255, .94);
  -webkit-box-decoration-break: clone; box-decoration-break: clone }
.numbers { display: flex; justify-content: space-between; gap: 12pt }
.numbers p { font-weight: 600; overflow-wrap: anywhere }
.numbers b { font-weight: 600; white-space: nowrap }
.numbers small { font-weight: 400 }
.numbers span { flex: none; font-size: 9.5pt }
.buyer { display: flex; align-items: center; gap: 9pt; margin-top: 9pt; padding-top: 9pt; border-top: 1px solid #EEF0EA }
.buyer p { font-weight: 600; overflow-wrap: anywhere }
.buyer small { font-weight: 400 }
.avatar { flex: none; width: 28pt; height: 28pt; border-radius: 50%; text-align: center; line-height: 28pt;
  font-weight: 600; color: #FFF; background: #2BB58F }
h2 { margin-top: 9pt; padding-top: 9pt; border-top: 1px solid #EEF0EA; font-size: 8.5pt; letter-spacing: .8pt;
  color: #5E5E63; break-after: avoid }
.row { display: flex; justify-content: space-between; gap: 12pt; padding: 5pt 0; break-inside: avoid }
.row span { flex: none; max-width: 42%; overflow-wrap: anywhere }
.row b { font-weight: 600; text-align: right; overflow-wrap: anywhere }

.total, .state, .message, .verify, .review, footer { break-inside: avoid }
.total { display: flex; align-items: center; justify-content: space-between; gap: 12pt; margin-top: 12pt;
  padding: 11pt 16pt; border-radius: 20pt; color: #FFF; background: linear-gradient(135deg, #0B5C47, #12856A 55%, #1FB38A) }
.total strong { font-size: 28pt; line-height: 1.2; text-align: right; overflow-wrap: anywhere }
.state { display: flex; align-items: center; gap: 8pt; margin-top: 10pt; padding: 8pt 12pt; border-radius: 14pt;
  font-weight: 600 }
.state i { flex: none; width: 16pt; height: 16pt; border-radius: 50%; text-align: center; color: #FFF;
  font: 700 10pt/16pt system-ui, Roboto, sans-serif }
.message { margin-top: 10pt; padding: 9pt 14pt; border-radius: 14pt; background: rgba(255, 255, 255, .94);
  white-space: pre-line; overflow-wrap: anywhere }
.seller { margin-top: 10pt; font-size: 10pt }
.verify { display: flex; align-items: center; gap: 12pt; padding: 8pt 10pt }
.verify h3 { font-size: 11pt }
.verify p { font-size: 9.5pt; color: #5E5E63 }
.verify b { color: #14231E }
.code { flex: none; display: block; border-radius: 8pt; background: #FFF }
.code svg, .code img { display: block; width: 100%; height: 100% }
.verify .code { width: 82pt; height: 82pt; padding: 5pt }
.review { display: flex; align-items: center; gap: 10pt; margin-top: 10pt; font-size: 9.5pt }
.review .code { width: 50pt; height: 50pt; padding: 3pt }
footer { display: flex; justify-content: space-between; gap: 12pt; margin-top: 14pt; font-size: 8.5pt }
footer i { display: inline-block; width: 8pt; height: 8pt; margin-right: 3pt; border-radius: 50%; background: #0F6E56;
  vertical-align: -1pt }
footer a { color: #0F6E56; font-weight: 700; text-decoration: none }
`;
