interface Face {
  /** The bundled file. */
  file: number;
  /** How bold its letters are drawn, from 100 to 900. */
  weight?: number;
}

/** Loads faces, given by the names under which styles ask for them. */
export type LoadFonts = (faces: Record<string, Face>) => Promise<void>;
