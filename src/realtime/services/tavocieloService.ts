/*
 * Binds the 'tavocielo' model to its message schemas, in one table of broadcasts and one of
 * requests. Both tables begin with the entries that sharedServices builds for the model and then
 * add the model's own. A broadcast entry pairs a dotted name with one schema, a request entry with
 * two, the request's and then the reply's.
 */
import { ReplyUpdateSettingsSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_update_settings_pb';
import { BroadcastSettingsCameraUpdatedSchema } from '../../protocol/velmarin/devlane/tavocielo/v1/broadcast_camera_settings_updated_pb';
import { BroadcastPhysicalStatusUpdatedSchema } from '../../protocol/velmarin/devlane/tavocielo/v1/broadcast_physical_status_updated_pb';
import { BroadcastSettingsPreheatUpdatedSchema } from '../../protocol/velmarin/devlane/tavocielo/v1/broadcast_preheat_settings_updated_pb';
import { BroadcastStatusUpdatedSchema } from '../../protocol/velmarin/devlane/tavocielo/v1/broadcast_status_updated_pb';
import { ReplyConfirmTankMixerSchema } from '../../protocol/velmarin/devlane/tavocielo/v1/reply_confirm_tank_mixer_pb';
import { RequestConfirmTankMixerSchema } from '../../protocol/velmarin/devlane/tavocielo/v1/request_confirm_tank_mixer_pb';
import { RequestUpdateSettingsCameraSchema } from '../../protocol/velmarin/devlane/tavocielo/v1/request_update_settings_camera_pb';
import { RequestUpdateSettingsPreheatSchema } from '../../protocol/velmarin/devlane/tavocielo/v1/request_update_settings_preheat_pb';
import { broadcastOf, requestOf, sharedBroadcasts, sharedRequests } from './sharedServices';

/**
 * The model is fixed here once, so the entries below give only names and schemas. The schemas have
 * to come from the same model's folder: the tavonook folder exports some under identical
 * identifiers, such as BroadcastStatusUpdatedSchema.
 */
const broadcast = broadcastOf('tavocielo');
const request = requestOf('tavocielo');

/**
 * The shared entries are spread first, so a key written below them would replace a shared one of
 * the same name.
 */
export const broadcastMeta = {
  ...sharedBroadcasts('tavocielo'),
  statusUpdated: broadcast('general.broadcast.status_updated', BroadcastStatusUpdatedSchema),
  physicalStatusUpdated: broadcast('physical.broadcast.status_updated', BroadcastPhysicalStatusUpdatedSchema),
  settingsCameraUpdated: broadcast('settings.broadcast.camera_updated', BroadcastSettingsCameraUpdatedSchema),
  settingsPreheatUpdated: broadcast('settings.broadcast.preheat_updated', BroadcastSettingsPreheatUpdatedSchema),
};

/**
 * Both settings requests are answered with the one reply schema from the shared folder, while the
 * tank mixer has a reply of its own.
 */
export const requestMeta = {
  ...sharedRequests('tavocielo'),
  requestConfirmTankMixer: request(
    'physical.request.confirm_tank_mixer',
    RequestConfirmTankMixerSchema,
    ReplyConfirmTankMixerSchema,
  ),
  requestUpdateSettingsCamera: request(
    'settings.request.update_camera',
    RequestUpdateSettingsCameraSchema,
    ReplyUpdateSettingsSchema,
  ),
  requestUpdateSettingsPreheat: request(
    'settings.request.update_preheat',
    RequestUpdateSettingsPreheatSchema,
    ReplyUpdateSettingsSchema,
  ),
};
