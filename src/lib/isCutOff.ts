import { announcedLength } from './announcedLength';

/** Whether a text is only the beginning of the body that was sent. A phone gives that like a whole one. */
export function isCutOff(text: string, { headers, status, type }: Response, method: string): boolean {
  const isAnnounced = method !== 'HEAD' && status !== 204 && status !== 304;
  // Browsers refuse such a body themselves, and hide from the app that another one was compressed.
  const isCounted = isAnnounced && type === 'default';
  const length = isCounted ? announcedLength(headers) : null;
  if (length !== null && new TextEncoder().encode(text).length < length) return true;
  return /^application\/(.+\+)?json\b/i.test(headers.get('content-type') ?? '') && isHalfJson(text.trim());
}

/** True when more text could make it JSON. An answer in brackets, such as "[busy]", is whole. */
function isHalfJson(text: string): boolean {
  if (!/^["[{]/.test(text)) return /^(-|-?\d+(\.|(\.\d+)?[eE][-+]?)|t|tr|tru|f|fa|fal|fals|n|nu|nul)$/.test(text);
  let depth = 0;
  let isInString = false;
  for (let at = 0; at < text.length; at += 1) {
    const character = text[at]!;
    if (character === '"') isInString = !isInString;
    else if (isInString) at += character === '\\' ? 1 : 0;
    else if ('[{'.includes(character)) depth += 1;
    else if (']}'.includes(character)) depth -= 1;
  }
  return isInString || depth > 0;
}
