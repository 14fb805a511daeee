import { StartJobButton } from '../../../printer/StartJobButton';

/** Holds the place of the controls until it is known which ones the print needs. */
export function PrintInfoLoadingControls() {
  return <StartJobButton disabled />;
}
