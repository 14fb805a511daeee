import { customInstance } from '../session/restClient';

export async function fetchList<Item>(url: string, signal?: AbortSignal): Promise<Item[]> {
  return listOf(await customInstance<unknown>({ url, method: 'GET', signal }));
}

/** A reply of another kind, such as a hotel network's sign-in page, must not replace the list that is known. */
export function listOf<Item>(reply: unknown): Item[] {
  if (!Array.isArray(reply)) throw new Error('The reply holds no list');
  return reply as Item[];
}
