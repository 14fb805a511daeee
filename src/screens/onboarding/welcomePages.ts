/**
 * Lists three pages in order, each with translation keys for a title in two parts and a
 * description, and a bundled picture; `as const` keeps the keys as literal types.
 */
export const WELCOME_PAGES = [
  {
    title1: 'onboarding.step1Title1',
    title2: 'onboarding.step1Title2',
    description: 'onboarding.step1Description',
    picture: require('../../../assets/onboarding/onboarding-1.jpg') as number,
  },
  {
    title1: 'onboarding.step2Title1',
    title2: 'onboarding.step2Title2',
    description: 'onboarding.step2Description',
    picture: require('../../../assets/onboarding/onboarding-2.jpg') as number,
  },
  {
    title1: 'onboarding.step3Title1',
    title2: 'onboarding.step3Title2',
    description: 'onboarding.step3Description',
    picture: require('../../../assets/onboarding/onboarding-3.jpg') as number,
  },
] as const;
