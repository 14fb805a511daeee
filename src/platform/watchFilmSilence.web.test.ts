import type { FilmView } from './seekVideoTypes';
import { watchFilmSilence } from './watchFilmSilence.web';

const [IDLE, LOADING] = [1, 2];

function makeFilm() {
  const film = Object.assign(new EventTarget(), { networkState: LOADING, removeAttribute: jest.fn(), load: jest.fn() });
  const onSilence = jest.fn();
  const stop = watchFilmSilence({ nativeRef: { current: film } } as unknown as FilmView, onSilence);
  return { film, onSilence, stop };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it('gives a film up when nothing has come for 30 s, however long it takes', () => {
  const { film, onSilence } = makeFilm();
  for (let minute = 0; minute < 5; minute += 1) {
    jest.advanceTimersByTime(29_000);
    film.dispatchEvent(new Event('progress'));
  }
  jest.advanceTimersByTime(29_000);
  expect(onSilence).not.toHaveBeenCalled();
  jest.advanceTimersByTime(60_000);
  expect(onSilence).toHaveBeenCalledTimes(1);
  expect(film.load).toHaveBeenCalledTimes(1);
});

it('waits for the user where a browser loads nothing before he plays the film', () => {
  const { film, onSilence, stop } = makeFilm();
  film.networkState = IDLE;
  jest.advanceTimersByTime(600_000);
  film.networkState = LOADING;
  film.dispatchEvent(new Event('play'));
  jest.advanceTimersByTime(29_000);
  expect(onSilence).not.toHaveBeenCalled();
  stop();
  jest.advanceTimersByTime(60_000);
  expect(onSilence).not.toHaveBeenCalled();
});
