import { copyToCache } from '@/platform/files';
import { canShareFiles, sharePdf } from '@/platform/share';

/** Lets the user send a printed document through the phone. Ends when the share sheet has closed. */
export async function shareDocument(uri: string, fileName: string): Promise<void> {
  if (!(await canShareFiles())) {
    throw new Error("Le partage de fichiers n'est pas disponible sur cet appareil.");
  }
  await sharePdf(await copyToCache(uri, fileName));
}

/** What those who get the document see: "Devis-SORIMO-D-2026-A1B2-000031.pdf". */
export const fileNameOf = (document: 'Recu' | 'Devis', number: string | undefined): string =>
  `${document}-SORIMO-${(number || 'SORIMO').replace(/[^A-Za-z0-9-]/g, '')}.pdf`;
