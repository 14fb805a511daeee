import { clearField, clone, type DescMessage, type MessageShape } from '@bufbuild/protobuf';

let isEnabled = false;

export function setServiceApiDebugLogging(on: boolean): void {
  isEnabled = on;
}

export function isServiceApiDebugLoggingEnabled(): boolean {
  return isEnabled;
}

export function _apiDebug(label: string, ...values: unknown[]): void {
  if (isEnabled) console.debug(`[service-api] ${label}`, ...values);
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
  _apiDebug(label, subject, shown);
}
