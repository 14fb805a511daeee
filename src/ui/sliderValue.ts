interface SliderRange {
  min: number;
  max: number;
  step: number;
}

function clamp(value: number, min: number, max: number): number {
  return Math.min(max, Math.max(min, value));
}

/** The nearest step, counted from zero, that lies in the range. */
export function snap(value: number, { min, max, step }: SliderRange): number {
  return clamp(Math.round(clamp(value, min, max) / step) * step, min, max);
}

/** The value after the finger has moved `travel` of the slider's `width` away from `start`. */
export function valueAfterTravel(start: number, travel: number, width: number, range: SliderRange): number {
  return snap(start + (travel / (width || 1)) * (range.max - range.min || 1), range);
}

/** How much of the range lies below the value, from 0 to 1. */
export function sliderFraction(value: number, { min, max }: SliderRange): number {
  return max > min ? clamp((value - min) / (max - min), 0, 1) : 0;
}
