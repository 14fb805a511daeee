/*
 * Builds the entries that tie a printer's message subjects to the protobuf schemas carried on
 * them, for what two printer models have in common. The model is fixed first: broadcastOf and
 * requestOf take it and hand back a builder, which turns a subject tail and its schemas into one
 * entry. sharedBroadcasts and sharedRequests use such a builder for all their members and return a
 * fresh table. Nothing is sent or subscribed here and no state is kept; the tables are plain data,
 * whose templates still hold two placeholders that must be filled before a subject can be used.
 */
import type { DescMessage } from '@bufbuild/protobuf';

import { BroadcastActiveNotificationEventsUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_active_notification_events_updated_pb';
import { BroadcastSettingsAudioUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_audio_settings_updated_pb';
import { BroadcastSettingsAvailableRegionsUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_available_regions_settings_updated_pb';
import { BroadcastSettingsCustomCleaningSheetsUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_custom_cleaning_sheets_settings_updated_pb';
import { BroadcastDeviceInfoUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_device_info_updated_pb';
import { BroadcastEphemeralNotificationEventEmittedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_ephemeral_notification_event_emitted_pb';
import { BroadcastFavoritesUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_favorites_updated_pb';
import { BroadcastFeatureSupportSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_feature_support_pb';
import { BroadcastFirmwareInfoUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_firmware_info_updated_pb';
import { BroadcastFirmwareUpdateAvailabilityChangedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_firmware_update_availability_changed_pb';
import { BroadcastSettingsFirmwareUpdateUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_firmware_update_settings_updated_pb';
import { BroadcastSettingsFitTuningUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_fit_tuning_settings_updated_pb';
import { BroadcastJobDownloadsUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_job_downloads_updated_pb';
import { BroadcastJobsUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_jobs_updated_pb';
import { BroadcastSettingsLanguageUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_language_settings_updated_pb';
import { BroadcastSettingsLocationUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_location_settings_updated_pb';
import { BroadcastNetworkConfigurationUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_network_configuration_updated_pb';
import { BroadcastSettingsOnboardingUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_onboarding_settings_updated_pb';
import { BroadcastPhotoRequestFinishedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_photo_request_finished_pb';
import { BroadcastSettingsPowerSavingUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_power_saving_settings_updated_pb';
import { BroadcastPrintHistoryUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_print_history_updated_pb';
import { BroadcastSettingsPrintQueueUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_print_queue_settings_updated_pb';
import { BroadcastPrintQueueUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_print_queue_updated_pb';
import { BroadcastSettingsPrivacyUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_privacy_settings_updated_pb';
import { BroadcastResinTemperatureUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_resin_temperature_updated_pb';
import { BroadcastResinVolumeUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_resin_volume_updated_pb';
import { ReplyAbortPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_abort_print_pb';
import { ReplyAddJobToQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_add_job_to_queue_pb';
import { ReplyCheckForFirmwareUpdateSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_check_for_firmware_update_pb';
import { ReplyConfigureNetworkAddressSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_configure_network_address_pb';
import { ReplyConfigureNetworkNameserverSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_configure_network_nameserver_pb';
import { ReplyConfirmBuildPlatformSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_confirm_build_platform_pb';
import { ReplyConnectNetworkSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_connect_network_pb';
import { ReplyDeletePrintFromHistorySchema } from '../../protocol/velmarin/devlane/shared/v1/reply_delete_print_from_history_pb';
import { ReplyDisconnectNetworkSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_disconnect_network_pb';
import { ReplyDismissWarningSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_dismiss_warning_pb';
import { ReplyFactoryResetSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_factory_reset_pb';
import { ReplyFavoriteJobSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_favorite_job_pb';
import { ReplyForgetNetworkSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_forget_network_pb';
import { ReplyLaunchFirmwareUpdateSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_launch_firmware_update_pb';
import { ReplyPausePrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_pause_print_pb';
import { ReplyRebootSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_reboot_pb';
import { ReplyRemoveJobFromQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_remove_job_from_queue_pb';
import { ReplyResolveActiveNotificationSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_resolve_active_notification_pb';
import { ReplyResolvePrintVoteSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_resolve_print_vote_pb';
import { ReplyResumePrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_resume_print_pb';
import { ReplyScanWifiSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_scan_wifi_pb';
import { ReplySetWifiSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_set_wifi_pb';
import { ReplyStartJobFromQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_start_job_from_queue_pb';
import { ReplyStartPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_start_print_pb';
import { ReplyTakePhotoSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_take_photo_pb';
import { ReplyUnfavoriteJobSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_unfavorite_job_pb';
import { ReplyUpdateSettingsSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_update_settings_pb';
import { RequestAbortPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_abort_print_pb';
import { RequestAddJobToQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/request_add_job_to_queue_pb';
import { RequestCheckForFirmwareUpdateSchema } from '../../protocol/velmarin/devlane/shared/v1/request_check_for_firmware_update_pb';
import { RequestConfigureNetworkAddressSchema } from '../../protocol/velmarin/devlane/shared/v1/request_configure_network_address_pb';
import { RequestConfigureNetworkNameserverSchema } from '../../protocol/velmarin/devlane/shared/v1/request_configure_network_nameserver_pb';
import { RequestConfirmBuildPlatformSchema } from '../../protocol/velmarin/devlane/shared/v1/request_confirm_build_platform_pb';
import { RequestConnectNetworkSchema } from '../../protocol/velmarin/devlane/shared/v1/request_connect_network_pb';
import { RequestDeletePrintFromHistorySchema } from '../../protocol/velmarin/devlane/shared/v1/request_delete_print_from_history_pb';
import { RequestDisconnectNetworkSchema } from '../../protocol/velmarin/devlane/shared/v1/request_disconnect_network_pb';
import { RequestDismissWarningSchema } from '../../protocol/velmarin/devlane/shared/v1/request_dismiss_warning_pb';
import { RequestFactoryResetSchema } from '../../protocol/velmarin/devlane/shared/v1/request_factory_reset_pb';
import { RequestFavoriteJobSchema } from '../../protocol/velmarin/devlane/shared/v1/request_favorite_job_pb';
import { RequestForgetNetworkSchema } from '../../protocol/velmarin/devlane/shared/v1/request_forget_network_pb';
import { RequestLaunchFirmwareUpdateSchema } from '../../protocol/velmarin/devlane/shared/v1/request_launch_firmware_update_pb';
import { RequestPausePrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_pause_print_pb';
import { RequestRebootSchema } from '../../protocol/velmarin/devlane/shared/v1/request_reboot_pb';
import { RequestRemoveJobFromQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/request_remove_job_from_queue_pb';
import { RequestResolveActiveNotificationSchema } from '../../protocol/velmarin/devlane/shared/v1/request_resolve_active_notification_pb';
import { RequestResolvePrintVoteSchema } from '../../protocol/velmarin/devlane/shared/v1/request_resolve_print_vote_pb';
import { RequestResumePrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_resume_print_pb';
import { RequestScanWifiSchema } from '../../protocol/velmarin/devlane/shared/v1/request_scan_wifi_pb';
import { RequestSetWifiSchema } from '../../protocol/velmarin/devlane/shared/v1/request_set_wifi_pb';
import { RequestStartJobFromQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/request_start_job_from_queue_pb';
import { RequestStartPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_start_print_pb';
import { RequestTakePhotoSchema } from '../../protocol/velmarin/devlane/shared/v1/request_take_photo_pb';
import { RequestUnfavoriteJobSchema } from '../../protocol/velmarin/devlane/shared/v1/request_unfavorite_job_pb';
import { RequestUpdateSettingsAudioSchema } from '../../protocol/velmarin/devlane/shared/v1/request_update_settings_audio_pb';
import { RequestUpdateSettingsFirmwareUpdateSchema } from '../../protocol/velmarin/devlane/shared/v1/request_update_settings_firmware_update_pb';
import { RequestUpdateSettingsFitTuningSchema } from '../../protocol/velmarin/devlane/shared/v1/request_update_settings_fit_tuning_pb';
import { RequestUpdateSettingsLanguageSchema } from '../../protocol/velmarin/devlane/shared/v1/request_update_settings_language_pb';
import { RequestUpdateSettingsLocationSchema } from '../../protocol/velmarin/devlane/shared/v1/request_update_settings_location_pb';
import { RequestUpdateSettingsOnboardingSchema } from '../../protocol/velmarin/devlane/shared/v1/request_update_settings_onboarding_pb';
import { RequestUpdateSettingsPowerSavingSchema } from '../../protocol/velmarin/devlane/shared/v1/request_update_settings_power_saving_pb';
import { RequestUpdateSettingsPrintQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/request_update_settings_print_queue_pb';
import type { DevlaneModelId } from './subjects';

/** A broadcast subject with the type of its messages. */
export interface BroadcastEntry<Schema extends DescMessage = DescMessage> {
  /**
   * The model and the tail are already in it, the serial and the format are not.
   * _subscribeBroadcast resolves it anew for each subscription, so one entry serves any number of
   * printers of its model. A finished subject put here would tie the entry to a single printer.
   */
  template: string;
  /**
   * A runtime value and not just a type: fromBinary needs it to decode the payload, and its type
   * gives the subscriber's callback the right message. Nothing compares it with the template, so a
   * wrong schema under a right subject compiles. Decoding may even succeed then, because protobuf
   * sets unknown fields aside and doesn't refuse them, and the handler would see empty or misread
   * fields.
   */
  schema: Schema;
}

/** A request subject with the types of its two messages. */
export interface RequestEntry<Request extends DescMessage = DescMessage, Reply extends DescMessage = DescMessage> {
  /**
   * The subject the request goes out on. No subject for the answer is stored, because the
   * connection's request call sends a reply subject along and waits there. That is why an entry
   * has two schemas but one template.
   */
  template: string;
  /**
   * Used twice for one request: toBinary encodes with it, and debugMessage walks its fields to
   * leave out those that the protocol marks as secret. The schema given here therefore also
   * decides what a trace shows. sendRequest uses it once more, to build the message from plain
   * fields, where _requestReply expects a finished message.
   */
  request: Request;
  /**
   * Decodes the answer, whether it is a success or a refusal. sendRequest casts the result to
   * PrinterReply, which expects a oneof named `reply`; the cast isn't checked at run time, so a
   * schema without that oneof would compile and leave its callers with nothing to read there.
   */
  reply: Reply;
}

/**
 * Only the parts with a dollar sign are filled here; the two in bare braces stay in the string as
 * placeholders for resolveSubject. For example, tavonook and jobs.broadcast.updated give
 * velmarin.devlane.tavonook.{device_serial_name}.v1.{serialization_format}.jobs.broadcast.updated.
 * The names in braces have to match the parameters that SubjectRouting supplies, and the v1 is the
 * same for each entry made here. The tail is appended unchecked, so it must not begin with a dot.
 */
const template = (model: DevlaneModelId, tail: string) =>
  `velmarin.devlane.${model}.{device_serial_name}.v1.{serialization_format}.${tail}`;

/**
 * Takes the model apart from the rest, so a table names it once and its entries can't end up under
 * different models. The returned builder works just as well for a broadcast outside
 * sharedBroadcasts, which then gets the same template shape. Only strings and references are put
 * together, so calling it needs no connection.
 */
export function broadcastOf(model: DevlaneModelId) {
  // Schema belongs to the inner function, so it is inferred anew at each call. On broadcastOf
  // itself it would be fixed once for the whole table, and the entries would lose their separate
  // message types. The return type names Schema for the same reason: a bare BroadcastEntry falls
  // back to DescMessage, and subscribers would get a message type without its own fields.
  return <Schema extends DescMessage>(tail: string, schema: Schema): BroadcastEntry<Schema> => ({
    template: template(model, tail),
    schema,
  });
}

/**
 * Works like broadcastOf, with a second schema for the answer. The word `request` in a subject is
 * part of the tail and isn't added here, so callers write print.request.abort in full. A tail with
 * `broadcast` in that place would be accepted without complaint, and the request would go to the
 * wrong subject.
 */
export function requestOf(model: DevlaneModelId) {
  // The request schema comes before the reply schema. Both have the same bound, so swapping them
  // by mistake still compiles here: the generated method would then ask for the reply's message
  // type and decode the answer with the request's schema. Two separate type parameters are needed
  // because RequestMethods reads the argument type from one and the result type from the other.
  return <Request extends DescMessage, Reply extends DescMessage>(
    tail: string,
    request: Request,
    reply: Reply,
  ): RequestEntry<Request, Reply> => ({ template: template(model, tail), request, reply });
}

/** The broadcasts whose messages are the same for both models. */
export function sharedBroadcasts(model: DevlaneModelId) {
  // Fixes the model for the whole table, so the tables of two models differ in that one segment of
  // their templates while the schemas are the same objects. A broadcast belongs here only if both
  // models send the same message. statusUpdated, for one, has a schema from tavonook's own
  // protocol package and is therefore not in this table.
  const broadcast = broadcastOf(model);
  // No return type is written, so TypeScript keeps the exact keys and each entry's schema; a
  // Record of entries would reduce the keys to string. The keys matter to callers:
  // broadcastsClientClass turns resinVolumeUpdated into subscribeResinVolumeUpdated. They follow
  // the message names, except featuresSupported, whose message is BroadcastFeatureSupport. Tails
  // are written out and not derived from keys, so renaming a key leaves its subject alone. Mind
  // the similar pairs: printQueueUpdated is under print_queue, settingsPrintQueueUpdated under
  // settings.
  return {
    resinTemperatureUpdated: broadcast(
      'physical.broadcast.resin_temperature_updated',
      BroadcastResinTemperatureUpdatedSchema,
    ),
    resinVolumeUpdated: broadcast('physical.broadcast.resin_volume_updated', BroadcastResinVolumeUpdatedSchema),
    printQueueUpdated: broadcast('print_queue.broadcast.updated', BroadcastPrintQueueUpdatedSchema),
    jobDownloadsUpdated: broadcast('jobs.broadcast.downloads_updated', BroadcastJobDownloadsUpdatedSchema),
    favoritesUpdated: broadcast('jobs.broadcast.favorites_updated', BroadcastFavoritesUpdatedSchema),
    jobsUpdated: broadcast('jobs.broadcast.updated', BroadcastJobsUpdatedSchema),
    printHistoryUpdated: broadcast('print_history.broadcast.updated', BroadcastPrintHistoryUpdatedSchema),
    activeNotificationEventsUpdated: broadcast(
      'notifications.broadcast.active_events_updated',
      BroadcastActiveNotificationEventsUpdatedSchema,
    ),
    ephemeralNotificationEventEmitted: broadcast(
      'notifications.broadcast.ephemeral_event_emitted',
      BroadcastEphemeralNotificationEventEmittedSchema,
    ),
    deviceInfoUpdated: broadcast('device.broadcast.info_updated', BroadcastDeviceInfoUpdatedSchema),
    firmwareInfoUpdated: broadcast('firmware.broadcast.info_updated', BroadcastFirmwareInfoUpdatedSchema),
    firmwareUpdateAvailabilityChanged: broadcast(
      'firmware.broadcast.update_availability_changed',
      BroadcastFirmwareUpdateAvailabilityChangedSchema,
    ),
    featuresSupported: broadcast('features.broadcast.support', BroadcastFeatureSupportSchema),
    photoRequestFinished: broadcast('camera.broadcast.photo_request_finished', BroadcastPhotoRequestFinishedSchema),
    networkConfigurationUpdated: broadcast(
      'network.broadcast.configuration_updated',
      BroadcastNetworkConfigurationUpdatedSchema,
    ),
    settingsAudioUpdated: broadcast('settings.broadcast.audio_updated', BroadcastSettingsAudioUpdatedSchema),
    settingsAvailableRegionsUpdated: broadcast(
      'settings.broadcast.available_regions_updated',
      BroadcastSettingsAvailableRegionsUpdatedSchema,
    ),
    settingsCustomCleaningSheetsUpdated: broadcast(
      'settings.broadcast.custom_cleaning_sheets_updated',
      BroadcastSettingsCustomCleaningSheetsUpdatedSchema,
    ),
    settingsFirmwareUpdateUpdated: broadcast(
      'settings.broadcast.firmware_update_updated',
      BroadcastSettingsFirmwareUpdateUpdatedSchema,
    ),
    settingsFitTuningUpdated: broadcast(
      'settings.broadcast.fit_tuning_updated',
      BroadcastSettingsFitTuningUpdatedSchema,
    ),
    settingsLanguageUpdated: broadcast('settings.broadcast.language_updated', BroadcastSettingsLanguageUpdatedSchema),
    settingsLocationUpdated: broadcast('settings.broadcast.location_updated', BroadcastSettingsLocationUpdatedSchema),
    settingsOnboardingUpdated: broadcast(
      'settings.broadcast.onboarding_updated',
      BroadcastSettingsOnboardingUpdatedSchema,
    ),
    settingsPowerSavingUpdated: broadcast(
      'settings.broadcast.power_saving_updated',
      BroadcastSettingsPowerSavingUpdatedSchema,
    ),
    settingsPrintQueueUpdated: broadcast(
      'settings.broadcast.print_queue_updated',
      BroadcastSettingsPrintQueueUpdatedSchema,
    ),
    settingsPrivacyUpdated: broadcast('settings.broadcast.privacy_updated', BroadcastSettingsPrivacyUpdatedSchema),
  };
}

/** The requests whose messages are the same for both models. */
export function sharedRequests(model: DevlaneModelId) {
  // The presence of an entry counts as support: sendRequest looks a request up by name in the
  // model's table and throws before sending anything if it isn't there. A request that only one
  // model knows must stay out of this table, or the other would be asked for it and the failure
  // would come from the broker or the printer. requestConfirmTankMixer, which tavonook lacks, is
  // such a case.
  const request = requestOf(model);
  // Unlike a broadcast key, a request key is the method name as it stands: requestPausePrint is
  // what a client calls. Keys and tails can differ in word order, as with requestAddJobToQueue and
  // print_queue.request.add_job. The eight settings updates have request schemas of their own but
  // share ReplyUpdateSettingsSchema, so a reply's type doesn't tell which settings were changed;
  // the caller has to remember what it asked. The other requests each have their own reply schema.
  // If this table is spread into a larger one, a later entry with the same key replaces the one
  // from here.
  return {
    requestAbortPrint: request('print.request.abort', RequestAbortPrintSchema, ReplyAbortPrintSchema),
    requestPausePrint: request('print.request.pause', RequestPausePrintSchema, ReplyPausePrintSchema),
    requestResumePrint: request('print.request.resume', RequestResumePrintSchema, ReplyResumePrintSchema),
    requestStartPrint: request('print.request.start', RequestStartPrintSchema, ReplyStartPrintSchema),
    requestAddJobToQueue: request('print_queue.request.add_job', RequestAddJobToQueueSchema, ReplyAddJobToQueueSchema),
    requestRemoveJobFromQueue: request(
      'print_queue.request.remove_job',
      RequestRemoveJobFromQueueSchema,
      ReplyRemoveJobFromQueueSchema,
    ),
    requestStartJobFromQueue: request(
      'print_queue.request.start_job',
      RequestStartJobFromQueueSchema,
      ReplyStartJobFromQueueSchema,
    ),
    requestDeletePrintFromHistory: request(
      'print_history.request.delete_print',
      RequestDeletePrintFromHistorySchema,
      ReplyDeletePrintFromHistorySchema,
    ),
    requestResolvePrintVote: request(
      'print_history.request.resolve_vote',
      RequestResolvePrintVoteSchema,
      ReplyResolvePrintVoteSchema,
    ),
    requestFavoriteJob: request('jobs.request.favorite', RequestFavoriteJobSchema, ReplyFavoriteJobSchema),
    requestUnfavoriteJob: request('jobs.request.unfavorite', RequestUnfavoriteJobSchema, ReplyUnfavoriteJobSchema),
    requestDismissWarning: request(
      'notifications.request.dismiss_warning',
      RequestDismissWarningSchema,
      ReplyDismissWarningSchema,
    ),
    requestResolveActiveNotification: request(
      'notifications.request.resolve',
      RequestResolveActiveNotificationSchema,
      ReplyResolveActiveNotificationSchema,
    ),
    requestConfirmBuildPlatform: request(
      'physical.request.confirm_build_platform',
      RequestConfirmBuildPlatformSchema,
      ReplyConfirmBuildPlatformSchema,
    ),
    requestCheckForFirmwareUpdate: request(
      'firmware.request.check_for_update',
      RequestCheckForFirmwareUpdateSchema,
      ReplyCheckForFirmwareUpdateSchema,
    ),
    requestLaunchFirmwareUpdate: request(
      'firmware.request.launch_update',
      RequestLaunchFirmwareUpdateSchema,
      ReplyLaunchFirmwareUpdateSchema,
    ),
    requestTakePhoto: request('camera.request.take_photo', RequestTakePhotoSchema, ReplyTakePhotoSchema),
    requestUpdateSettingsAudio: request(
      'settings.request.update_audio',
      RequestUpdateSettingsAudioSchema,
      ReplyUpdateSettingsSchema,
    ),
    requestUpdateSettingsFirmwareUpdate: request(
      'settings.request.update_firmware_update',
      RequestUpdateSettingsFirmwareUpdateSchema,
      ReplyUpdateSettingsSchema,
    ),
    requestUpdateSettingsFitTuning: request(
      'settings.request.update_fit_tuning',
      RequestUpdateSettingsFitTuningSchema,
      ReplyUpdateSettingsSchema,
    ),
    requestUpdateSettingsLanguage: request(
      'settings.request.update_language',
      RequestUpdateSettingsLanguageSchema,
      ReplyUpdateSettingsSchema,
    ),
    requestUpdateSettingsLocation: request(
      'settings.request.update_location',
      RequestUpdateSettingsLocationSchema,
      ReplyUpdateSettingsSchema,
    ),
    requestUpdateSettingsOnboarding: request(
      'settings.request.update_onboarding',
      RequestUpdateSettingsOnboardingSchema,
      ReplyUpdateSettingsSchema,
    ),
    requestUpdateSettingsPowerSaving: request(
      'settings.request.update_power_saving',
      RequestUpdateSettingsPowerSavingSchema,
      ReplyUpdateSettingsSchema,
    ),
    requestUpdateSettingsPrintQueue: request(
      'settings.request.update_print_queue',
      RequestUpdateSettingsPrintQueueSchema,
      ReplyUpdateSettingsSchema,
    ),
    requestConfigureNetworkAddress: request(
      'network.request.configure_address',
      RequestConfigureNetworkAddressSchema,
      ReplyConfigureNetworkAddressSchema,
    ),
    requestConfigureNetworkNameserver: request(
      'network.request.configure_nameserver',
      RequestConfigureNetworkNameserverSchema,
      ReplyConfigureNetworkNameserverSchema,
    ),
    requestConnectNetwork: request('network.request.connect', RequestConnectNetworkSchema, ReplyConnectNetworkSchema),
    requestDisconnectNetwork: request(
      'network.request.disconnect',
      RequestDisconnectNetworkSchema,
      ReplyDisconnectNetworkSchema,
    ),
    requestForgetNetwork: request('network.request.forget', RequestForgetNetworkSchema, ReplyForgetNetworkSchema),
    requestScanWifi: request('network.request.scan_wifi', RequestScanWifiSchema, ReplyScanWifiSchema),
    requestSetWifi: request('network.request.set_wifi', RequestSetWifiSchema, ReplySetWifiSchema),
    requestFactoryReset: request('system.request.factory_reset', RequestFactoryResetSchema, ReplyFactoryResetSchema),
    requestReboot: request('system.request.reboot', RequestRebootSchema, ReplyRebootSchema),
  };
}
