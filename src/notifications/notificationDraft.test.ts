import { buildDraft, expandDraft, setPrinters } from './notificationDraft';

const row = (printer: string | null, type: string, level?: number) => ({
  id: `${printer}-${type}`,
  printer,
  type,
  push_notification_level: level,
});

const ROWS = [
  row('A', 'PRINT_START', 1),
  row('A', 'PRINT_FINISHED'),
  row('B', 'PRINT_START', 0),
  row('B', 'PRINT_FINISHED', 2),
  row(null, 'PRINT_ERROR', 1),
  row('C', 'RESIN_LOW', 1),
];

it('shows a printer and an event as on when any of their settings is', () => {
  const { printers, events } = buildDraft(ROWS);
  expect(printers).toEqual({ A: true, B: true });
  expect(Object.entries(events).flatMap(([type, isOn]) => (isOn ? [type] : []))).toEqual([
    'PRINT_START',
    'PRINT_FINISHED',
  ]);
});

it('changes only the settings that differ from what the user sees', () => {
  const draft = buildDraft(ROWS);
  const changes = (next: typeof draft) =>
    expandDraft(next, ROWS).map(({ id, push_notification_level: level }) => `${id} ${level}`);
  expect(changes(draft)).toEqual(['A-PRINT_FINISHED 1', 'B-PRINT_START 1', 'B-PRINT_FINISHED 1']);
  expect(changes(setPrinters(draft, ['B', 'unknown'], false))).toEqual(['A-PRINT_FINISHED 1', 'B-PRINT_FINISHED 0']);
  expect(changes(setPrinters(draft, ['A', 'B'], false))).toEqual(['A-PRINT_START 0', 'B-PRINT_FINISHED 0']);
  expect(setPrinters(draft, ['unknown'], true).printers).toEqual(draft.printers);
});
