import { screen, waitFor } from '@testing-library/react-native';

import { AssetMissingError } from '../realtime/assets/assetErrors';
import { usePrinterLink, type PrinterLink } from '../realtime/commands/usePrinterLink';
import { renderInApp } from '../ui/testing';
import { clearAssetCache } from './assetCache';
import { AssetThumbnail } from './AssetThumbnail';

jest.mock('../realtime/commands/usePrinterLink');

const REFERENCE = { bucket: 'media', name: 'thumb' };
const fetchAssetBytes = jest.fn<Promise<Uint8Array<ArrayBuffer>>, unknown[]>();

function setConnected(isConnected: boolean) {
  const printer = { natsSerial: 'ab_12', isConnected, fetchAssetBytes } as Partial<PrinterLink>;
  jest.mocked(usePrinterLink).mockReturnValue(printer as PrinterLink);
}

beforeEach(clearAssetCache);

it('says that a download failed, and tries again when the printer is back', async () => {
  setConnected(true);
  fetchAssetBytes.mockRejectedValue(new AssetMissingError('gone'));
  const thumbnail = () => <AssetThumbnail reference={REFERENCE} uri="https://media.test/b.png" testID="thumbnail" />;
  const { rerender } = await renderInApp(thumbnail());
  expect(screen.getByRole('progressbar')).toBeTruthy();
  await waitFor(() => expect(screen.getByLabelText("Couldn't load")).toBeTruthy(), { timeout: 3000 });
  expect(screen.queryByRole('progressbar')).toBeNull();

  setConnected(false);
  await rerender(thumbnail());
  fetchAssetBytes.mockResolvedValue(new TextEncoder().encode('\0picture'));
  setConnected(true);
  await rerender(thumbnail());
  await waitFor(() => expect(screen.getByTestId('thumbnail').props.source?.[0].uri).toMatch(/thumb\.png$/));
});

it('gives way to another picture when it cannot be had', async () => {
  setConnected(true);
  fetchAssetBytes.mockImplementation(async (reference) => {
    if (reference !== REFERENCE) throw new AssetMissingError('gone');
    return new TextEncoder().encode('\0picture');
  });
  const model = <AssetThumbnail reference={REFERENCE} testID="model" />;
  await renderInApp(<AssetThumbnail reference={{ bucket: 'media', name: 'photo' }} kind="photo" standIn={model} />);
  await waitFor(() => expect(screen.getByTestId('model').props.source?.[0].uri).toMatch(/thumb\.png$/), {
    timeout: 3000,
  });
  expect(screen.queryByLabelText("Couldn't load")).toBeNull();
});
