import type { MessageShape } from '@bufbuild/protobuf';

import type { PhysicalStatus as TavoCieloPhysicalStatus } from '../../protocol/velmarin/devlane/tavocielo/v1/physical_status_pb';
import type { BroadcastEntry } from './broadcastServiceClient';
import type { DevlaneModelId } from './subjects';
import * as tavocielo from './tavocieloService';
import * as tavonook from './tavonookService';

export type { DevlaneModelId };

type TavoCieloTable = typeof tavocielo.broadcastMeta;
type TavoNookTable = typeof tavonook.broadcastMeta;

/** The name of a broadcast in the table of at least one model. */
export type BroadcastKey = keyof TavoCieloTable | keyof TavoNookTable;

/** The message of a broadcast, whichever model sent it. */
export type BroadcastMessage<Key extends BroadcastKey> =
  | (Key extends keyof TavoCieloTable ? MessageShape<TavoCieloTable[Key]['schema']> : never)
  | (Key extends keyof TavoNookTable ? MessageShape<TavoNookTable[Key]['schema']> : never);

export type BroadcastTable = { readonly [Key in BroadcastKey]?: BroadcastEntry };

interface Broadcasts {
  broadcastMeta: BroadcastTable;
  BroadcastsServiceClient: typeof tavocielo.BroadcastsServiceClient | typeof tavonook.BroadcastsServiceClient;
}

interface Requests {
  RequestsRepliesServiceClient:
    typeof tavocielo.RequestsRepliesServiceClient | typeof tavonook.RequestsRepliesServiceClient;
}

export function broadcastsFor(model: DevlaneModelId): Broadcasts {
  return model === 'tavonook' ? tavonook : tavocielo;
}

export function requestsFor(model: DevlaneModelId): Requests {
  return model === 'tavonook' ? tavonook : tavocielo;
}

export function isTavoCieloPhysicalStatus(status: { $typeName: string }): status is TavoCieloPhysicalStatus {
  return status.$typeName === 'velmarin.devlane.tavocielo.v1.PhysicalStatus';
}
