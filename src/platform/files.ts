import * as fileSystem from 'expo-file-system';

import type { DeviceFiles, DownloadToFile } from './filesTypes';

export const { Directory, File, Paths }: DeviceFiles = fileSystem;

export const downloadToFile: DownloadToFile = async (url, uri) =>
  (await fileSystem.File.downloadFileAsync(url, new fileSystem.File(uri))).uri;
