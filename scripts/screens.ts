import { takePictures } from '../e2e/takePictures';
import { exportWeb } from './exportApp';
import { runSteps } from './steps';

/** npm run screens [words]: pictures of all screens, or of those whose name holds one of the words. */
export async function main(words: string[]) {
  const [build] = await runSteps([exportWeb]);
  if (build?.succeeded) await takePictures(words);
  else process.exitCode = 1;
}
