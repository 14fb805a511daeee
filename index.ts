// The order matters: imports run before everything else in this file, one after the other.
import './src/app/startMarker';
import './src/app/secureRandom';
import './src/app/consoleCapture';

import { App } from './src/app/App';
import { rootIsOpen } from './src/app/boot/root';
import { fontsAreSettled } from './src/app/fonts';
import { drawRoot } from './src/platform/drawRoot';

drawRoot(App, Promise.all([rootIsOpen, fontsAreSettled]));
