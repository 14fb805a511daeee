import { clearField, clone, type DescMessage, type MessageShape } from '@bufbuild/protobuf';

import { NATS_DEBUG } from '../../config';

let isEnabled = NATS_DEBUG;

export function setServiceApiDebugLogging(on: boolean): void {
  isEnabled = on;
}

/** Fields that the protocol marks as secret, such as Wi-Fi passwords, are left out. */
export function debugMessage<Schema extends DescMessage>(
  label: string,
  subject: string,
  schema: Schema,
  message: MessageShape<Schema>,
): void {
  if (!isEnabled) return;
  const shown = clone(schema, message);
  for (const field of schema.fields) {
    if (field.proto.options?.debugRedact) clearField(shown, field);
  }
  console.debug(`[service-api] ${label}`, subject, shown);
}
