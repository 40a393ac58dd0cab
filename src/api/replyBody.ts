/** A reply that has begun and then brings nothing for this long is lost; one that still brings data may take its time. */
const SILENCE_MS = 60_000;

/** The text of a reply's body, part by part as it arrives. Throws when the rest does not come. */
export async function* arrivingText(response: Response): AsyncGenerator<string> {
  const reader = response.body?.getReader();
  if (!reader) {
    // An empty body, or a platform that gives the text only at the end.
    yield await response.text();
    return;
  }
  const decoder = new TextDecoder();
  try {
    while (true) {
      const { done, value } = await beforeSilence(reader.read());
      if (done) break;
      yield decoder.decode(value, { stream: true });
    }
    yield decoder.decode();
  } finally {
    // Whoever stops reading also frees the line.
    reader.cancel().catch(() => {});
  }
}

async function beforeSilence<Part>(next: Promise<Part>): Promise<Part> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const silence = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('The reply has stopped half-way.')), SILENCE_MS);
  });
  try {
    return await Promise.race([next, silence]);
  } finally {
    clearTimeout(timer);
  }
}

/** Somebody on the way has answered in the service's place: "top up your plan", or "sign in to this network". */
export class ForeignPage extends Error {}

const PAGE_START = /^\s*<(!doctype|html|head|body|!--|\?xml)/i;

/** The whole text of a reply's body. A page of HTML that claims success is no reply of the service. */
export async function readBody(response: Response): Promise<string> {
  let text = '';
  for await (const part of arrivingText(response)) {
    // Only the beginning can tell; searching all that has arrived with each part would take seconds on a long reply.
    const isBeginning = text.length < 1_000;
    text += part;
    if (response.ok && isBeginning && PAGE_START.test(text))
      throw new ForeignPage('A page came in place of a reply.');
  }
  return text;
}
