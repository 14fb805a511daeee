import { createNavigationContainerRef } from '@react-navigation/native';

/** The one reference to the navigation container, for everything that navigates from outside a screen. */
export const navigationRef = createNavigationContainerRef();
