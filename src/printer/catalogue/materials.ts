import { MATERIAL_CATALOGUE, type MaterialCatalogueEntry, type MaterialFlag } from './materialCatalogue';

/** Everything known of a material code, gathered from the catalogue entries of all its beginnings. */
interface MaterialData extends MaterialCatalogueEntry {
  readonly code: string;
  /** The shortest beginning's first, duplicates kept. */
  readonly flags: readonly MaterialFlag[];
}

type MaybeText = string | null | undefined;

/** Names are asked for on every render of every list, so a code is merged once and its record shared from then on. */
const merged = new Map<string, MaterialData>();

export function getMaterialDataByCode(code: MaybeText): MaterialData {
  const key = code ?? '';
  const known = merged.get(key);
  if (known) return known;
  const data = Object.freeze(mergeEntries(key));
  merged.set(key, data);
  return data;
}

function mergeEntries(code: string): MaterialData {
  let data: MaterialData = { code, flags: [] };
  for (let length = 2; length <= code.length; length += 2) {
    const prefix = code.slice(0, length);
    if (Object.hasOwn(MATERIAL_CATALOGUE, prefix)) {
      const entry = MATERIAL_CATALOGUE[prefix];
      data = { ...data, ...entry, flags: [...data.flags, ...(entry?.flags ?? [])] };
    }
  }
  return data;
}

export function resolveMaterialDisplayName(code: MaybeText, name: MaybeText): string | null {
  if (name) return name;
  return code ? getMaterialDataByCode(code).display_name || code : null;
}

export function resolveMaterialCodeName(code: MaybeText, fallback?: MaybeText): string {
  return code ? getMaterialDataByCode(code).display_name || code : fallback || '';
}

/** Two versions of one material are no match; a side that is not known never makes a mismatch. */
export function isMaterialCompatible(a: MaybeText, b: MaybeText): boolean {
  return !a || !b || a === b;
}
