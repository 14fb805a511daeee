/*
 * Puts the console capture in place as a side effect of import.
 */
import { installConsoleCapture } from '../telemetry/appLog';

installConsoleCapture();
