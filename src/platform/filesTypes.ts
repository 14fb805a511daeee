export type PathPart = string | DeviceFile | DeviceDirectory;

export declare class DeviceFile {
  constructor(...path: PathPart[]);
  /** What an image or a video view can show. */
  readonly uri: string;
  readonly name: string;
  readonly exists: boolean;
  readonly size: number;
  textSync(): string;
  write(content: string | Uint8Array): void;
  /** Fails when there is no such file. */
  delete(): void;
}

export declare class DeviceDirectory {
  constructor(...path: PathPart[]);
  readonly uri: string;
  readonly exists: boolean;
  create(options: { intermediates: boolean; idempotent: boolean }): void;
  list(): (DeviceFile | DeviceDirectory)[];
  /** Takes its content along. */
  delete(): void;
}

/** The part of the phone's file system that the app uses, synchronous but for downloads. */
export interface DeviceFiles {
  File: typeof DeviceFile;
  Directory: typeof DeviceDirectory;
  Paths: { readonly cache: DeviceDirectory; readonly availableDiskSpace?: number; readonly totalDiskSpace?: number };
}

/** Fails when there is no such file, or already one in the other place. */
export type CopyFile = (from: string, to: string) => void;

/**
 * Streams a download into a file and gives its uri, as long as bytes come. A refusal's message ends in "response has
 * status" and the code.
 */
export type DownloadToFile = (url: string, uri: string) => Promise<string>;

/** The first bytes of a file, however large it is. */
export type ReadStart = (uri: string, length: number) => Promise<Uint8Array>;
