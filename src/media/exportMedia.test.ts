import { File, Paths } from '../platform/files';
import { gallery } from '../platform/gallery.jest';
import { shareFile } from '../platform/shareFile.jest';
import { saveMediaToGallery, shareMedia } from './exportMedia';
import { clearTemporaryFiles } from './temporaryFiles';

const PNG = Uint8Array.of(0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 0);
const lent = () => Paths.cache.list().filter(({ uri }) => /image-\d+\.png$/.test(uri));

function file(name: string) {
  const made = new File(Paths.cache, name);
  made.write(PNG);
  return made.uri;
}

beforeEach(() => {
  jest.clearAllMocks();
  jest.spyOn(console, 'log').mockImplementation(() => {});
});

it.each(['photo.img', 'photo.jpg'])(
  'gives the gallery the picture %s under a name that says what it is',
  async (name) => {
    await saveMediaToGallery(file(name), 'image');
    expect(gallery.add).toHaveBeenCalledWith(expect.stringMatching(/image-\d+\.png$/));
    expect(lent()).toHaveLength(0);
  },
);

it('leaves a shared copy to the other app, until the sign-out', async () => {
  await shareMedia(file('photo.img'), 'image');
  const type = expect.objectContaining({ mimeType: 'image/png' }) as object;
  expect(shareFile).toHaveBeenCalledWith(expect.stringMatching(/image-\d+\.png$/), type);
  expect(lent()).toHaveLength(1);
  clearTemporaryFiles();
  expect(lent()).toHaveLength(0);
});
