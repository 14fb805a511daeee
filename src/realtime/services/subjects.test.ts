/*
 * Follows a printer serial on its way into a broker subject: SubjectRouting normalises it,
 * resolveSubject fills it into a template, and streamNameForSubject derives the stream name from
 * the result. The last table holds serials that isSubjectSafe has to refuse.
 */
import { isSubjectSafe, normalizeSerial, resolveSubject, streamNameForSubject, SubjectRouting } from './subjects';

test('a serial becomes one token of the subject, and the subject names its stream', () => {
  const params = new SubjectRouting('AB-12-x').toSubjectParams();
  const subject = resolveSubject('velmarin.{device_serial_name}.v1.{serialization_format}.general-state', params);

  expect(subject).toBe('velmarin.ab_12_x.v1.protobuf.general-state');
  expect(normalizeSerial(normalizeSerial('AB-12-x'))).toBe('ab_12_x');
  expect(streamNameForSubject(subject)).toBe('VELMARIN_AB_12_X_V1_PROTOBUF_GENERAL_STATE');
});

test('a place without a value fails, an empty value does not', () => {
  expect(() => resolveSubject('a.{printer}', {})).toThrow('Missing NATS subject parameter: "printer"');
  // Every plain object inherits `toString`, so this fails as wanted only because resolveSubject
  // looks at own properties.
  expect(() => resolveSubject('a.{toString}', {})).toThrow('Missing NATS subject parameter: "toString"');
  expect(resolveSubject('a.{printer}', { printer: '' })).toBe('a.');
});

test.each(['', '*', '>', 'a.b', 'ab 12', 'ab\r\nPUB', 'ab*'])('the serial %j would reach other subjects', (serial) => {
  expect(isSubjectSafe(serial)).toBe(false);
  // The pattern has to cover the whole serial: a good start does not rescue a bad rest. Only the
  // empty row passes, as it leaves plain `ab_12`.
  expect(isSubjectSafe(`ab_12${serial}`)).toBe(serial === '');
});
