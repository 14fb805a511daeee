import { create } from '@bufbuild/protobuf';

import { ActiveNotificationEventsSchema } from '../../protocol/velmarin/devlane/shared/v1/active_notification_events_pb';
import type { BroadcastFeatureSupport } from '../../protocol/velmarin/devlane/shared/v1/broadcast_feature_support_pb';
import type { BroadcastActiveNotificationEventsUpdated } from '../../protocol/velmarin/devlane/shared/v1/broadcast_active_notification_events_updated_pb';
import type { BroadcastDeviceInfoUpdated } from '../../protocol/velmarin/devlane/shared/v1/broadcast_device_info_updated_pb';
import type { BroadcastFavoritesUpdated } from '../../protocol/velmarin/devlane/shared/v1/broadcast_favorites_updated_pb';
import type { BroadcastFirmwareInfoUpdated } from '../../protocol/velmarin/devlane/shared/v1/broadcast_firmware_info_updated_pb';
import type { BroadcastFirmwareUpdateAvailabilityChanged } from '../../protocol/velmarin/devlane/shared/v1/broadcast_firmware_update_availability_changed_pb';
import type { BroadcastJobDownloadsUpdated } from '../../protocol/velmarin/devlane/shared/v1/broadcast_job_downloads_updated_pb';
import type { BroadcastJobsUpdated } from '../../protocol/velmarin/devlane/shared/v1/broadcast_jobs_updated_pb';
import type { BroadcastPrintHistoryUpdated } from '../../protocol/velmarin/devlane/shared/v1/broadcast_print_history_updated_pb';
import type { BroadcastPrintQueueUpdated } from '../../protocol/velmarin/devlane/shared/v1/broadcast_print_queue_updated_pb';
import type { BroadcastDeviceAppearanceUpdated } from '../../protocol/velmarin/devlane/tavonook/v1/broadcast_device_appearance_updated_pb';
import type { NatsBroadcastFields, NatsCameraSettings, NatsPhysicalStatus, NatsStatus } from './dataStore';

/** The broadcasts that the data store keeps, by the field names of their messages in both models. */
interface StoredBroadcasts {
  statusUpdated: { status?: NatsStatus };
  printQueueUpdated: BroadcastPrintQueueUpdated;
  jobsUpdated: BroadcastJobsUpdated;
  physicalStatusUpdated: { physicalStatus?: NatsPhysicalStatus };
  deviceInfoUpdated: BroadcastDeviceInfoUpdated;
  activeNotificationEventsUpdated: BroadcastActiveNotificationEventsUpdated;
  firmwareInfoUpdated: BroadcastFirmwareInfoUpdated;
  firmwareUpdateAvailabilityChanged: BroadcastFirmwareUpdateAvailabilityChanged;
  jobDownloadsUpdated: BroadcastJobDownloadsUpdated;
  printHistoryUpdated: BroadcastPrintHistoryUpdated;
  favoritesUpdated: BroadcastFavoritesUpdated;
  settingsCameraUpdated: { camera?: NatsCameraSettings };
  featuresSupported: BroadcastFeatureSupport;
  deviceAppearanceUpdated: BroadcastDeviceAppearanceUpdated;
}

export type StoredBroadcastKey = keyof StoredBroadcasts;

interface BroadcastUpdate<Message> {
  /** its name in the diagnostics counters */
  label: string;
  /** the fields that the message replaces, or null when it says nothing */
  read(message: Message): Partial<NatsBroadcastFields> | null;
}

const NOTHING_ACTIVE = create(ActiveNotificationEventsSchema);

/**
 * Messages are passed on whole: a spread copy would lose the defaults of their unset fields. Of those that carry one
 * message, most mean "unchanged" when it is missing; for the firmware update and the notifications it means "none".
 */
export const BROADCAST_UPDATES: { [Key in StoredBroadcastKey]: BroadcastUpdate<StoredBroadcasts[Key]> } = {
  statusUpdated: { label: 'status', read: ({ status }) => stamped(status && { status }) },
  printQueueUpdated: { label: 'printQueue', read: ({ queue }) => ({ printQueue: queue }) },
  jobsUpdated: { label: 'jobs', read: ({ jobs }) => ({ jobs }) },
  physicalStatusUpdated: {
    label: 'physicalStatus',
    read: ({ physicalStatus }) => stamped(physicalStatus && { physicalStatus }),
  },
  deviceInfoUpdated: { label: 'deviceInfo', read: ({ deviceInfo }) => stamped(deviceInfo && { deviceInfo }) },
  activeNotificationEventsUpdated: {
    label: 'notificationEvents',
    read: ({ activeNotificationEvents }) => ({ notificationEvents: activeNotificationEvents ?? NOTHING_ACTIVE }),
  },
  firmwareInfoUpdated: { label: 'firmwareInfo', read: ({ firmwareInfo }) => stamped(firmwareInfo && { firmwareInfo }) },
  firmwareUpdateAvailabilityChanged: {
    label: 'firmwareUpdateAvailability',
    read: (message) => ({ firmwareUpdateAvailability: message.firmwareUpdateAvailability ?? null }),
  },
  jobDownloadsUpdated: { label: 'jobDownloads', read: ({ downloads }) => ({ jobDownloads: downloads }) },
  printHistoryUpdated: { label: 'printHistory', read: ({ history }) => ({ printHistory: history }) },
  favoritesUpdated: { label: 'favorites', read: ({ favoriteJobGuids }) => ({ favoriteJobGuids }) },
  settingsCameraUpdated: {
    label: 'cameraSettings',
    read: ({ camera }) => (camera ? { cameraSettings: camera } : null),
  },
  featuresSupported: {
    label: 'supportedFeatures',
    read: ({ supportedFeatures }) => ({ supportedFeatures: supportedFeatures.map(({ feature }) => feature) }),
  },
  deviceAppearanceUpdated: {
    label: 'deviceAppearance',
    read: ({ deviceAppearance }) => (deviceAppearance ? { deviceAppearance } : null),
  },
};

function stamped(fields: Partial<NatsBroadcastFields> | undefined): Partial<NatsBroadcastFields> | null {
  return fields ? { ...fields, statusUpdatedAt: new Date() } : null;
}
