import 'i18next';

import type { en } from './en';

// Only texts with placeholders keep their literal type, from which `t()` learns the values it needs. The others are
// plain strings, as they read differently in every language.
type Texts<T> = {
  [K in keyof T]: T[K] extends string ? (T[K] extends `${string}{{${string}` ? T[K] : string) : Texts<T[K]>;
};

declare module 'i18next' {
  interface CustomTypeOptions {
    resources: { translation: Texts<typeof en> };
    strictInterpolationChecks: true;
  }
}
