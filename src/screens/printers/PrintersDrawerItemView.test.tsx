/*
 * Checks which texts a drawer row shows, and in which order. Each case lays a few props over a
 * bare row with no status and no print, renders it and compares its text with one joined string.
 * As that string runs from the avatar's letters to the model, a text that comes between them
 * unlisted fails the case too.
 */
import { render, screen } from '@testing-library/react-native';

import '../../i18n/i18n';
import { makePrint, makePrinter } from '../../printer/model/makers';
import { normalizeActivePrintFromNats } from '../../printer/model/normalizeNatsPrints';
import { OFFLINE_STATUS } from '../../printer/model/normalizedStatus';
import { PrintersDrawerItemView, type PrintersDrawerItemViewProps } from './PrintersDrawerItemView';

/**
 * Jest lifts the mock above the imports and lets its factory use an outer variable only if the
 * name begins with "mock". The data is read when the hook is called, and by then the constant is
 * set.
 */
const mockOffer = [{ serial: 'CloudyOtter', latest_firmwares: [{ firmware_uuid: 'new', firmware_name: '1.18.0' }] }];
jest.mock('../../skyhub/firmwares', () => ({ useFirmwares: () => ({ data: mockOffer }) }));

const MINUTE_MS = 60_000;
/**
 * Counted back from the moment when the table is built, so 0.5 means 30 seconds before that, not
 * before the render.
 */
const ago = (minutes: number) => new Date(Date.now() - minutes * MINUTE_MS);
const leftOf = (ms: number) => normalizeActivePrintFromNats(makePrint({ printTimeRemainingMs: ms }));
/**
 * 100 minutes, or 6,000,000 ms, are expected as "1 h 40 min", and as "1 h 30 min" on the printer
 * whose time is coarse.
 */
const printing = {
  status: { state: 'printing', labelKey: 'PRINTING', online: true },
  activePrint: leftOf(100 * MINUTE_MS),
} as const;
const ready = { status: { state: 'ready', labelKey: 'READY TO PRINT', online: true } } as const;
const nook = makePrinter({ machine_type_id: 'WREN-1-1' });
const outdated = makePrinter({ firmware_version: '1.2.0' });

it.each<[string, Partial<PrintersDrawerItemViewProps>, string[]]>([
  ['the time left of a print', printing, ['1 h 40 min', 'Printing']],
  ['a coarse time where the printer knows no better', { ...printing, printer: nook }, ['1 h 30 min', 'Printing']],
  [
    'the time left while it is hardly wrong',
    { ...printing, stale: true, updatedAt: ago(0.5) },
    ['1 h 40 min', 'Printing'],
  ],
  [
    'how old the news is in place of a wrong time',
    { ...printing, stale: true, updatedAt: ago(5) },
    ['5m ago', 'Printing'],
  ],
  [
    'how old any status is that is not live',
    { ...ready, stale: true, updatedAt: ago(0) },
    ['just now', 'Ready to Print'],
  ],
  ['nothing of a printer that is awaited', { isLoadingStatus: true }, []],
  ['a printer that cannot be reached', { status: OFFLINE_STATUS }, ['Offline']],
  ['that the cloud is away, not the printer', { offlineCause: 'connection' }, ['No connection']],
  ['that an idle printer needs an update', { ...ready, printer: outdated }, ['Needs update']],
  [
    'that a printer needs its user, and then an update',
    { status: { state: 'error', labelKey: 'CHECK PRINTER', online: true }, printer: outdated },
    ['Check Printer'],
  ],
  ['the print of one that needs an update', { ...printing, printer: outdated }, ['1 h 40 min', 'Printing']],
])('tells %s', async (_case, props, texts) => {
  // The row is looked up by this printer's serial, so a case with a printer of its own relies on
  // makePrinter giving both the same one.
  const printer = makePrinter({ machine_type_id: 'CIEL-1-0' });
  await render(
    <PrintersDrawerItemView
      printer={printer}
      displayName="Otter"
      edition={null}
      status={null}
      activePrint={null}
      isActive={false}
      {...props}
    />,
  );
  // The model follows the status without a separator, which is how the row writes it in a large
  // font.
  const model = props.printer === nook ? 'Tavo Nook' : 'Tavo Cielo';
  // the avatar's letters come first
  expect(screen.getByTestId(`printer-list-item-${printer.serial}`)).toHaveTextContent(
    `OTOtter${texts.join('')}${model}`,
  );
});
