/** Tells the browser in which language the page is written: by it screen readers choose their voice. */
export type SetDocumentLanguage = (code: string) => void;
