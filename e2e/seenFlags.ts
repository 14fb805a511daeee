/** What a device stores whose user has seen the welcome pages and the app guide. */
export const SEEN_FLAGS = { seen_welcome_version: '1', seen_app_guide_version: '1' };
