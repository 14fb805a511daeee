/** How many bytes a body has, when that is known. Of a compressed one the header tells only the compressed length. */
export function announcedLength(headers: Headers): number | null {
  const length = Number(headers.get('content-length'));
  return Number.isFinite(length) && length > 0 && !headers.get('content-encoding') ? length : null;
}
