import { takePictures } from '../e2e/takePictures';
import { isLanguageCode } from '../src/i18n/languages';
import { exportWeb } from './exportApp';
import { runSteps } from './steps';

/**
 * npm run screens [words]: pictures of all screens, or of those whose name holds one of the words. Words such as `de`
 * and `ja` ask for these languages.
 */
export async function main(words: string[]) {
  const [build] = await runSteps([exportWeb]);
  if (!build?.succeeded) {
    process.exitCode = 1;
    return;
  }
  await takePictures(
    words.filter((word) => !isLanguageCode(word)),
    words.filter(isLanguageCode),
  );
}
