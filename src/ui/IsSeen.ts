import { createContext } from 'react';

/** False around what is covered or beside the screen: what moves without an end rests there. */
export const IsSeen = createContext(true);
