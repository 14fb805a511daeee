import { Directory, File, Paths } from './files.web';

const folder = new Directory(Paths.cache, 'photos');

beforeAll(() => {
  let count = 0;
  URL.createObjectURL = () => `blob:${(count += 1)}`;
  URL.revokeObjectURL = jest.fn();
});

it('finds a file again by the address that views are given', () => {
  const file = new File(folder, 'a.jpg');
  file.write(new Uint8Array(3));
  const { uri } = file;
  expect(uri).toMatch(/^blob:/);
  expect(new File(uri).size).toBe(3);
  new File(uri).delete();
  expect(file.exists).toBe(false);
  expect(URL.revokeObjectURL).toHaveBeenCalledWith(uri);
});

it('refuses a file that finds no space, and takes it once there is some', () => {
  const large = 'x'.repeat(300 * 1024 * 1024);
  new File(folder, 'a').write(large);
  expect(() => new File(folder, 'b').write(large)).toThrow('no space');
  expect(folder.list()).toHaveLength(1);
  folder.delete();
  new File(folder, 'b').write(large);
  folder.delete();
});
