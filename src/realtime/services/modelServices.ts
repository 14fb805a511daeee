import type { MessageInitShape, MessageShape } from '@bufbuild/protobuf';

import type { PhysicalStatus as TavoCieloPhysicalStatus } from '../../protocol/velmarin/devlane/tavocielo/v1/physical_status_pb';
import type { BroadcastEntry, RequestEntry } from './sharedServices';
import type { DevlaneModelId } from './subjects';
import * as tavocielo from './tavocieloService';
import * as tavonook from './tavonookService';

export type { DevlaneModelId };

type TavoCieloBroadcasts = typeof tavocielo.broadcastMeta;
type TavoNookBroadcasts = typeof tavonook.broadcastMeta;
type TavoCieloRequests = typeof tavocielo.requestMeta;
type TavoNookRequests = typeof tavonook.requestMeta;

/** The name of a broadcast in the table of at least one model. */
export type BroadcastKey = keyof TavoCieloBroadcasts | keyof TavoNookBroadcasts;

/** The message of a broadcast, whichever model sent it. */
export type BroadcastMessage<Key extends BroadcastKey> =
  | (Key extends keyof TavoCieloBroadcasts ? MessageShape<TavoCieloBroadcasts[Key]['schema']> : never)
  | (Key extends keyof TavoNookBroadcasts ? MessageShape<TavoNookBroadcasts[Key]['schema']> : never);

export type BroadcastTable = { readonly [Key in BroadcastKey]?: BroadcastEntry };

/** The name of a request in the table of at least one model. */
export type RequestName = keyof TavoCieloRequests | keyof TavoNookRequests;

/** What a request asks, whichever model it goes to. */
export type RequestFields<Name extends RequestName> =
  | (Name extends keyof TavoCieloRequests ? MessageInitShape<TavoCieloRequests[Name]['request']> : never)
  | (Name extends keyof TavoNookRequests ? MessageInitShape<TavoNookRequests[Name]['request']> : never);

type RequestTable = { readonly [Name in RequestName]?: RequestEntry };

export function broadcastsFor(model: DevlaneModelId): { broadcastMeta: BroadcastTable } {
  return model === 'tavonook' ? tavonook : tavocielo;
}

export function requestsFor(model: DevlaneModelId): RequestTable {
  return (model === 'tavonook' ? tavonook : tavocielo).requestMeta;
}

export function isTavoCieloPhysicalStatus(status: { $typeName: string }): status is TavoCieloPhysicalStatus {
  return status.$typeName === 'velmarin.devlane.tavocielo.v1.PhysicalStatus';
}
