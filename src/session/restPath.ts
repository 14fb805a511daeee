/** Nothing can have such a name. */
export class ImpossibleSegmentError extends Error {
  override name = 'ImpossibleSegmentError';
}

/**
 * Builds a REST path; each value becomes exactly one segment, whatever it holds:
 * restPath`/skyhub/v1/my/printers/${serial}/`.
 */
export function restPath(parts: TemplateStringsArray, ...values: (string | number)[]): string {
  return parts.reduce((path, part, index) => `${path}${encodeSegment(String(values[index - 1]))}${part}`);
}

function encodeSegment(value: string): string {
  // These would lead to another endpoint: no encoding keeps them from being resolved as steps of the path.
  if (value === '' || value === '.' || value === '..') {
    throw new ImpossibleSegmentError(`"${value}" cannot be a segment of a path`);
  }
  return encodeURIComponent(value);
}
