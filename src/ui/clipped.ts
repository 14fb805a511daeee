import { Platform, type ViewStyle } from 'react-native';

/**
 * Cuts off what reaches over a view's edges, such as the neighbours of a page. A browser scrolls to them all the same
 * when something there is to be seen, unless it is told that nothing scrolls here.
 */
export const CLIPPED: ViewStyle = { overflow: Platform.OS === 'web' ? ('clip' as 'hidden') : 'hidden' };
