import { createStore, type StoreApi } from 'zustand/vanilla';

import type { ActiveNotificationEvents } from '../../protocol/velmarin/devlane/shared/v1/active_notification_events_pb';
import type { DeviceInfo } from '../../protocol/velmarin/devlane/shared/v1/device_info_pb';
import type { Feature } from '../../protocol/velmarin/devlane/shared/v1/feature_pb';
import type { FirmwareInfo } from '../../protocol/velmarin/devlane/shared/v1/firmware_info_pb';
import type { FirmwareUpdate } from '../../protocol/velmarin/devlane/shared/v1/firmware_update_pb';
import type { JobDownload } from '../../protocol/velmarin/devlane/shared/v1/job_download_pb';
import type { Job } from '../../protocol/velmarin/devlane/shared/v1/job_pb';
import type { Print } from '../../protocol/velmarin/devlane/shared/v1/print_pb';
import type { PrintQueueItem } from '../../protocol/velmarin/devlane/shared/v1/print_queue_item_pb';
import type { PhysicalStatus as TavoCieloPhysicalStatus } from '../../protocol/velmarin/devlane/tavocielo/v1/physical_status_pb';
import type { SettingsCamera as TavoCieloSettingsCamera } from '../../protocol/velmarin/devlane/tavocielo/v1/settings_camera_pb';
import type { Status as TavoCieloStatus } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import type { DeviceAppearance } from '../../protocol/velmarin/devlane/tavonook/v1/device_appearance_pb';
import type { PhysicalStatus as TavoNookPhysicalStatus } from '../../protocol/velmarin/devlane/tavonook/v1/physical_status_pb';
import type { SettingsCamera as TavoNookSettingsCamera } from '../../protocol/velmarin/devlane/tavonook/v1/settings_camera_pb';
import type { Status as TavoNookStatus } from '../../protocol/velmarin/devlane/tavonook/v1/status_pb';
import type { NatsConnectionState } from '../broker/brokerHealth';

export type NatsStatus = TavoCieloStatus | TavoNookStatus;
export type NatsPhysicalStatus = TavoCieloPhysicalStatus | TavoNookPhysicalStatus;
export type NatsCameraSettings = TavoCieloSettingsCamera | TavoNookSettingsCamera;

/** The latest value of each broadcast. Null until received: an empty list is something that the printer said. */
export interface NatsBroadcastFields {
  status: NatsStatus | null;
  /** when the app last stored a status, physical status, device or firmware information, by its own clock */
  statusUpdatedAt: Date | null;
  physicalStatus: NatsPhysicalStatus | null;
  deviceInfo: DeviceInfo | null;
  firmwareInfo: FirmwareInfo | null;
  firmwareUpdateAvailability: FirmwareUpdate | null;
  notificationEvents: ActiveNotificationEvents | null;
  deviceAppearance: DeviceAppearance | null;
  cameraSettings: NatsCameraSettings | null;
  supportedFeatures: Feature[] | null;
  printQueue: PrintQueueItem[] | null;
  jobs: Job[] | null;
  jobDownloads: JobDownload[] | null;
  printHistory: Print[] | null;
  favoriteJobGuids: string[] | null;
}

export interface NatsDataState extends NatsBroadcastFields {
  /** "connected" once the printer itself was heard from since the broker connected */
  connectionState: NatsConnectionState;
  /** all that the printer said while the broker was away has been read */
  isCaughtUp: boolean;
  /** subscribing has kept failing without a message */
  subscriptionError: boolean;
  /** what the printer keeps could not be read, or a list is left alone that has cost the link */
  readFailed: boolean;
  /** the broker lets this user not hear the printer, or some of it: it may be his no longer */
  accessDenied: boolean;
  /** a retained stream that every printer has does not exist, or holds what cannot be read */
  streamsMissing: boolean;
}

export interface NatsDataStore extends Omit<StoreApi<NatsDataState>, 'setState'> {
  setState(change: Partial<NatsDataState>): void;
}

const NOTHING_RECEIVED: NatsBroadcastFields = {
  status: null,
  statusUpdatedAt: null,
  physicalStatus: null,
  deviceInfo: null,
  firmwareInfo: null,
  firmwareUpdateAvailability: null,
  notificationEvents: null,
  deviceAppearance: null,
  cameraSettings: null,
  supportedFeatures: null,
  printQueue: null,
  jobs: null,
  jobDownloads: null,
  printHistory: null,
  favoriteJobGuids: null,
};

export function createNatsDataStore(seed?: Partial<NatsBroadcastFields>): NatsDataStore {
  const store = createStore<NatsDataState>(() => ({
    ...NOTHING_RECEIVED,
    ...seed,
    connectionState: 'disconnected',
    isCaughtUp: false,
    subscriptionError: false,
    readFailed: false,
    accessDenied: false,
    streamsMissing: false,
  }));
  return {
    ...store,
    // Merged by the store itself, an object of so many fields leaves the engine's fast form, at each status anew.
    setState: (change) => store.setState({ ...store.getState(), ...change }, true),
  };
}
