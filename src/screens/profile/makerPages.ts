import { HELP_SITE_URL, MAIN_SITE_URL, ORDER_SITE_URL, VENDORA_SITE_URL } from '../../config';

const pageOf = (site: string, path: string) => (site ? site.replace(/\/+$/, '') + path : null);

/** The maker's web pages that the profile leads to; null in a build that does not know their site. */
export const MAKER_PAGES = {
  orders: pageOf(ORDER_SITE_URL, '/orders'),
  userSettings: pageOf(ORDER_SITE_URL, '/profile'),
  vendoraOrders: pageOf(VENDORA_SITE_URL, '/account/orders'),
  materials: pageOf(MAIN_SITE_URL, '/products/materials/'),
  support: pageOf(MAIN_SITE_URL, '/support/'),
  help: pageOf(HELP_SITE_URL, '/s/?language=en_US'),
} as const;
