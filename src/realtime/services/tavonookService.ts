/*
 * Binds the 'tavonook' model to its message schemas, with the same two tables and the same helpers
 * as the tavocielo module. Status, physical status and camera settings go by the same keys and
 * dotted names in both, but their schemas come from this model's folder. Appearance and leveling
 * are entries that the tavocielo module does not add itself.
 */
import { ReplyUpdateSettingsSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_update_settings_pb';
import { BroadcastSettingsCameraUpdatedSchema } from '../../protocol/velmarin/devlane/tavonook/v1/broadcast_camera_settings_updated_pb';
import { BroadcastDeviceAppearanceUpdatedSchema } from '../../protocol/velmarin/devlane/tavonook/v1/broadcast_device_appearance_updated_pb';
import { BroadcastSettingsLevelingUpdatedSchema } from '../../protocol/velmarin/devlane/tavonook/v1/broadcast_leveling_settings_updated_pb';
import { BroadcastPhysicalStatusUpdatedSchema } from '../../protocol/velmarin/devlane/tavonook/v1/broadcast_physical_status_updated_pb';
import { BroadcastStatusUpdatedSchema } from '../../protocol/velmarin/devlane/tavonook/v1/broadcast_status_updated_pb';
import { RequestUpdateSettingsCameraSchema } from '../../protocol/velmarin/devlane/tavonook/v1/request_update_settings_camera_pb';
import { RequestUpdateSettingsLevelingSchema } from '../../protocol/velmarin/devlane/tavonook/v1/request_update_settings_leveling_pb';
import { broadcastOf, requestOf, sharedBroadcasts, sharedRequests } from './sharedServices';

/**
 * Everything built through these two helpers belongs to 'tavonook'. The model is also passed to
 * the shared helpers below, and all four places have to agree.
 */
const broadcast = broadcastOf('tavonook');
const request = requestOf('tavonook');

/**
 * Entries after the spread win over shared ones with the same key, so the order matters as soon as
 * a name occurs in both.
 */
export const broadcastMeta = {
  ...sharedBroadcasts('tavonook'),
  statusUpdated: broadcast('general.broadcast.status_updated', BroadcastStatusUpdatedSchema),
  physicalStatusUpdated: broadcast('physical.broadcast.status_updated', BroadcastPhysicalStatusUpdatedSchema),
  deviceAppearanceUpdated: broadcast('device.broadcast.appearance_updated', BroadcastDeviceAppearanceUpdatedSchema),
  settingsCameraUpdated: broadcast('settings.broadcast.camera_updated', BroadcastSettingsCameraUpdatedSchema),
  settingsLevelingUpdated: broadcast('settings.broadcast.leveling_updated', BroadcastSettingsLevelingUpdatedSchema),
};

/**
 * The request schemas are the model's own, but both replies are decoded with the shared
 * ReplyUpdateSettingsSchema, so a change to that message touches both models.
 */
export const requestMeta = {
  ...sharedRequests('tavonook'),
  requestUpdateSettingsCamera: request(
    'settings.request.update_camera',
    RequestUpdateSettingsCameraSchema,
    ReplyUpdateSettingsSchema,
  ),
  requestUpdateSettingsLeveling: request(
    'settings.request.update_leveling',
    RequestUpdateSettingsLevelingSchema,
    ReplyUpdateSettingsSchema,
  ),
};
