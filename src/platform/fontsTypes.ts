/** Loads faces, given as bundled files by the names under which styles ask for them. */
export type LoadFonts = (faces: Record<string, number>) => Promise<void>;
