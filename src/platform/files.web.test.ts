/*
 * Tests the browser's file store through its public classes: addresses, the space limit and
 * downloads. The tests share one folder and the module's maps, so the first two delete what they
 * wrote.
 */
import { Directory, downloadToFile, File, Paths } from './files.web';

const folder = new Directory(Paths.cache, 'photos');

beforeAll(() => {
  let count = 0;
  // Replaces the browser's address functions with a counter and a mock, so that each address is
  // distinct and its release can be observed.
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
  // One such text fits into the 512 MB, two make 600 MB and do not; deleting the first gives its
  // 300 MB back.
  const large = 'x'.repeat(300 * 1024 * 1024);
  new File(folder, 'a').write(large);
  expect(() => new File(folder, 'b').write(large)).toThrow('no space');
  expect(folder.list()).toHaveLength(1);
  folder.delete();
  new File(folder, 'b').write(large);
  folder.delete();
});

it('downloads for as long as bytes come, and gives up after 30 s without one', async () => {
  // These stay real so that promises and streams can go on while the clock is moved by hand.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate'] });
  let photo!: ReadableStreamDefaultController<Uint8Array>;
  const fetchMock = jest.spyOn(globalThis, 'fetch').mockImplementation(async (_url, init) => {
    const body = new ReadableStream<Uint8Array>({ start: (controller) => void (photo = controller) });
    // The mocked fetch has no connection to cut, so an abort has to be carried into the body by
    // hand.
    init!.signal!.addEventListener('abort', () => photo.error(init!.signal!.reason));
    return new Response(body);
  });
  const download = () => downloadToFile('https://photos.test/1', new File(folder, 'photo.jpg').uri);
  const slow = download();
  // Five waits of 29 s make 145 s in all, yet no single silence reaches 30 s.
  for (let sent = 0; sent < 5; sent += 1) {
    await jest.advanceTimersByTimeAsync(29_000);
    photo.enqueue(new Uint8Array(2));
  }
  photo.close();
  await jest.advanceTimersByTimeAsync(1);
  expect(new File(await slow).size).toBe(10);

  // The expectation is attached before time moves, so the rejection finds a handler when it comes.
  const stopped = expect(download()).rejects.toThrow('stalled');
  // Lets the second download reach fetch, so that `photo` is its controller and not the closed
  // one.
  await jest.advanceTimersByTimeAsync(0);
  photo.enqueue(new Uint8Array(2));
  await jest.advanceTimersByTimeAsync(30_000);
  await stopped;
  fetchMock.mockRestore();
  jest.useRealTimers();
});
