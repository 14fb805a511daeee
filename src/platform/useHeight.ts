import type { UseHeight } from './useHeightTypes';

export const useHeight: UseHeight = (onHeight) => ({
  onLayout: ({ nativeEvent }) => onHeight(nativeEvent.layout.height),
});
