import { downloadFile } from '@/platform/files';
import { NETWORK } from './client';
import { API_BASE_URL } from './config';
import { conversationPath } from './conversations';
import { loadToken } from './sessionStorage';

export const getAttachmentUrl = (interactionId: string, attachmentId: string): string =>
  `${API_BASE_URL}${NETWORK}${conversationPath(interactionId)}/attachments/${encodeURIComponent(attachmentId)}`;

/** The address of the file on this phone, or null when it could not be had. */
export async function downloadAttachment(
  interactionId: string,
  attachmentId: string,
  fileName: string,
): Promise<string | null> {
  const token = await loadToken();
  if (!token) return null;
  return downloadFile(getAttachmentUrl(interactionId, attachmentId), safeFileName(fileName), {
    Authorization: `Bearer ${token}`,
  }).catch(() => null);
}

/** It comes from somebody else's phone, and "." or ".." would name a folder. */
export const safeFileName = (name: string): string =>
  /^\.*$/.test(name) ? 'document.pdf' : name.replace(/[^A-Za-z0-9._-]/g, '_');
