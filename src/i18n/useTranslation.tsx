import { createContext, type ReactNode, use, useMemo, useSyncExternalStore } from 'react';

import { i18n } from './i18n';

const Texts = createContext({ i18n, t: i18n.t });

/** Draws the texts inside it anew in another language. It listens for the hundreds of components that ask for texts. */
export function TextsProvider({ children }: { children: ReactNode }) {
  const language = useSyncExternalStore(subscribe, getLanguage);
  const texts = useMemo(() => ({ i18n, t: remembering(language) }), [language]);
  return <Texts value={texts}>{children}</Texts>;
}

export function useTranslation() {
  return use(Texts);
}

/** A text without values stays what it is, and a long list asks for the same few again and again. */
function remembering(language: string): typeof i18n.t {
  const { t } = i18n;
  const texts = new Map<unknown, string>();
  const remember = (...request: Parameters<typeof t>) => {
    // Work that began in another language tells of its end in the present one.
    if (request.length > 1 || language !== i18n.language) return t(...request);
    const [key] = request;
    const text = texts.get(key) ?? t(...request);
    texts.set(key, text);
    return text;
  };
  return remember as typeof t;
}

const getLanguage = () => i18n.language;

function subscribe(onChange: () => void) {
  i18n.on('languageChanged', onChange);
  return () => i18n.off('languageChanged', onChange);
}
