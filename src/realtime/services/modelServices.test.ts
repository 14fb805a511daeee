/*
 * Checks that the lookups by model hand out the right tables, that broadcast entries carry the
 * expected schemas, and that a physical status can be traced to its model by its type name.
 */
import { create } from '@bufbuild/protobuf';

import { BroadcastStatusUpdatedSchema as NookStatusUpdated } from '../../protocol/velmarin/devlane/tavonook/v1/broadcast_status_updated_pb';
import { PhysicalStatusSchema as CieloPhysicalStatus } from '../../protocol/velmarin/devlane/tavocielo/v1/physical_status_pb';
import { PhysicalStatusSchema as NookPhysicalStatus } from '../../protocol/velmarin/devlane/tavonook/v1/physical_status_pb';
import { broadcastsFor, isTavoCieloPhysicalStatus, requestsFor, type DevlaneModelId } from './modelServices';

const requestNames = (model: DevlaneModelId) => Object.keys(requestsFor(model));

test('each model has its own broadcasts and requests', () => {
  const cielo = broadcastsFor('tavocielo').broadcastMeta;
  const nook = broadcastsFor('tavonook').broadcastMeta;

  // Adding or removing an entry in a model's table means changing these totals as well.
  expect([Object.keys(cielo).length, Object.keys(nook).length]).toEqual([30, 31]);
  expect([requestNames('tavocielo').length, requestNames('tavonook').length]).toEqual([37, 36]);
  expect(cielo.deviceAppearanceUpdated).toBeUndefined();
  expect(requestNames('tavonook')).not.toContain('requestConfirmTankMixer');
  // Both placeholders stay in the table's template; they are filled only when a subject is
  // resolved for one printer.
  const head = 'velmarin.devlane.tavonook.{device_serial_name}.v1.{serialization_format}';
  expect(nook.statusUpdated).toEqual({
    template: `${head}.general.broadcast.status_updated`,
    schema: NookStatusUpdated,
  });
  // A model other than tavonook gets the tavocielo table, and toBe demands the very same object,
  // not an equal copy.
  expect(broadcastsFor('a newer model' as DevlaneModelId)).toBe(broadcastsFor('tavocielo'));
});

test('every broadcast but one is named after its message', () => {
  for (const model of ['tavocielo', 'tavonook'] as const) {
    for (const [key, { schema }] of Object.entries(broadcastsFor(model).broadcastMeta)) {
      // settingsAudioUpdated gives BroadcastSettingsAudioUpdated, the message's name without its
      // package.
      const name = `Broadcast${key.charAt(0).toUpperCase()}${key.slice(1)}`;
      expect(schema.name).toBe(key === 'featuresSupported' ? 'BroadcastFeatureSupport' : name);
    }
  }
});

test('a physical status shows which model sent it', () => {
  expect(isTavoCieloPhysicalStatus(create(CieloPhysicalStatus))).toBe(true);
  expect(isTavoCieloPhysicalStatus(create(NookPhysicalStatus))).toBe(false);
});
