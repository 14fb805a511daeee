import { useFormFactor } from '../../ui/useFormFactor';

const PHONE_HEIGHT = 390;
const TABLET_HEIGHT = 542;

/** Also the height of what stands in its place while the print loads, so that nothing below it moves. */
export function useHeroHeight(): number {
  return useFormFactor().isTablet ? TABLET_HEIGHT : PHONE_HEIGHT;
}
