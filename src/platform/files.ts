/*
 * Passes on Expo's file classes under the shared types, and adds helpers that take addresses
 * instead of file objects.
 */
import * as fileSystem from 'expo-file-system';

import type { CopyFile, DeviceFiles, DownloadToFile, ReadStart } from './filesTypes';

export const { Directory, File, Paths }: DeviceFiles = fileSystem;

export const copyFile: CopyFile = (from, to) => new fileSystem.File(from).copySync(new fileSystem.File(to));

export const downloadToFile: DownloadToFile = async (url, uri) =>
  (await fileSystem.File.downloadFileAsync(url, new fileSystem.File(uri))).uri;

export const readStart: ReadStart = async (uri, length) => {
  const handle = new fileSystem.File(uri).open();
  try {
    return handle.readBytes(length);
  } finally {
    // Runs after a failed read too; otherwise the handle would stay open.
    handle.close();
  }
};
