/** Where the browser tests find the app, as `npm test` builds it. */
export const WEB_EXPORT_FOLDER = '.cache/web';
/** Where the phone tests find the Android app. */
export const PHONE_EXPORT_FOLDER = '.cache/phone';

/** A name that exists only in the browser of a test, which leads it to the test's own cloud. */
export const CLOUD_HOST = 'cloud.tavo.test';

export const E2E_CLOUD_URLS = {
  api: `http://${CLOUD_HOST}`,
  auth: `http://${CLOUD_HOST}`,
  broker: `ws://${CLOUD_HOST}`,
  crashReports: `http://${'0'.repeat(32)}@${CLOUD_HOST}/1`,
  analytics: `http://${CLOUD_HOST}/analytics/`,
  makerSites: `http://maker.${CLOUD_HOST}`,
};
