// The order matters: imports run before everything else in this file, one after the other.
import './src/app/startMarker';
import './src/app/secureRandom';
import './src/app/consoleCapture';

import { registerRootComponent } from 'expo';

import { App } from './src/app/App';

registerRootComponent(App);
