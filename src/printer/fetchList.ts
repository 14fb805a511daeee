import { customInstance } from '../session/restClient';

/** A reply of another kind, such as a hotel network's sign-in page, must not replace the list that is known. */
export async function fetchList<Item>(url: string, signal?: AbortSignal): Promise<Item[]> {
  const reply = await customInstance<unknown>({ url, method: 'GET', signal });
  if (!Array.isArray(reply)) throw new Error('The reply holds no list');
  return reply as Item[];
}
