import { JETSTREAM_DOMAIN_PREFIX } from '../../config';

/** "tavocielo" are the generation-C printers, "tavonook" is the compact studio printer. */
export type DevlaneModelId = 'tavocielo' | 'tavonook';

export type SubjectParams = Readonly<Record<string, string>>;

/** The serial as it stands in broker subjects. */
export function normalizeSerial(serial: string): string {
  return serial.toLowerCase().replaceAll('-', '_');
}

/** Whether the serial fills exactly one token of a subject. Another one would reach other printers. */
export function isSubjectSafe(serial: string): boolean {
  return /^[^\s.*>]+$/.test(serial);
}

export function assertSubjectSafe(serial: string): void {
  if (!isSubjectSafe(serial)) throw new Error('The printer serial cannot stand in a broker subject');
}

export function resolveSubject(template: string, params: SubjectParams): string {
  return template.replace(/\{(\w+)\}/g, (_place, name: string) => {
    const value = Object.hasOwn(params, name) ? params[name] : undefined;
    if (value === undefined) throw new Error(`Missing NATS subject parameter: "${name}"`);
    return value;
  });
}

/** The stream that keeps the last message of a broadcast subject. */
export function streamNameForSubject(subject: string): string {
  return subject.toUpperCase().replace(/[.-]/g, '_');
}

/** Each printer's JetStream is a domain of its own; none means the broker's default. */
export function getJetStreamDomain(natsSerial: string, model: DevlaneModelId): string | undefined {
  return JETSTREAM_DOMAIN_PREFIX ? `${JETSTREAM_DOMAIN_PREFIX}${model}-${natsSerial}` : undefined;
}

export class SubjectRouting {
  readonly deviceSerialName: string;
  readonly serializationFormat = 'protobuf';
  private readonly params: SubjectParams;

  constructor(serial: string) {
    this.deviceSerialName = normalizeSerial(serial);
    this.params = {
      device_serial_name: this.deviceSerialName,
      serialization_format: this.serializationFormat,
    };
  }

  toSubjectParams(): SubjectParams {
    return this.params;
  }
}
