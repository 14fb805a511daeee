/*
 * Checks the toast list without any rendering: which entries survive a newer one, and which ways
 * of leaving run `onDismiss`. No timer or animation runs here, so the tests call `hideToast` and
 * `remove` themselves, in the order in which the visible toast calls them.
 */
import { createToastStore, type ToastStore } from './toastStore';

let toasts: ToastStore;
const reportFailure = jest.fn();

beforeEach(() => {
  reportFailure.mockClear();
  toasts = createToastStore(reportFailure);
});

describe('toast list', () => {
  it('drops an ordinary toast for a newer one and keeps a sticky one waiting', () => {
    const sticky = toasts.showToast({ message: 'Offline', duration: 0 });
    toasts.showToast({ message: 'Saved' });
    // Showing this one drops 'Saved', whose duration is not 0, and leaves 'Offline' waiting below.
    const last = toasts.showToast({ message: 'Deleted' });
    expect(toasts.newest()).toMatchObject({ id: last, variant: 'info', duration: 4000 });

    // Hiding the newest toast only marks it, so that it can fade; the sticky one returns after
    // `remove`.
    toasts.hideToast(last);
    expect(toasts.newest()).toMatchObject({ id: last, dismissing: true });

    toasts.remove(last);
    expect(toasts.newest()).toMatchObject({ id: sticky, dismissing: false });
  });

  it('does not bring back a sticky toast that was fading out when a newer one came', () => {
    const sticky = toasts.showToast({ message: 'Offline', duration: 0 });
    toasts.hideToast(sticky);
    // The fading sticky toast was already left out when 'Online' was shown, so nothing remains
    // below it.
    toasts.remove(toasts.showToast({ message: 'Online' }));
    expect(toasts.newest()).toBeUndefined();
  });

  it('removes a waiting toast without touching the visible one', () => {
    const waiting = toasts.showToast({ message: 'Offline', duration: 0 });
    const visible = toasts.showToast({ message: 'Update', duration: 0 });
    const shown = toasts.newest();

    toasts.hideToast(waiting);
    // The same object, not merely an equal one: a waiting toast goes at once, without a fade, and
    // the visible entry is not rebuilt.
    expect(toasts.newest()).toBe(shown);

    toasts.remove(visible);
    expect(toasts.newest()).toBeUndefined();
  });

  it('keeps for whoever sees the screen next only what stays until it is taken away', () => {
    toasts.showToast({ message: 'stays', duration: 0 });
    toasts.showToast({ message: 'Could not remove his printer' });
    toasts.dropPassing();
    expect(toasts.newest()?.message).toBe('stays');
  });

  it('tells the owner about a dismissal by the user only, and once', () => {
    const onDismiss = jest.fn();
    const hidden = toasts.showToast({ message: 'a', onDismiss });
    toasts.hideToast(hidden);
    toasts.remove(hidden);
    expect(onDismiss).not.toHaveBeenCalled();

    const flicked = toasts.showToast({ message: 'b', onDismiss });
    toasts.dismiss(flicked);
    // The first call has removed the entry, so the second finds no toast and no callback to run.
    toasts.dismiss(flicked);
    expect(onDismiss).toHaveBeenCalledTimes(1);
  });

  it('reports the failure behind a toast, from the surface where the user saw it', () => {
    // The caller leaves out the surface; the store adds it.
    toasts.showToast({ message: 'Could not pause', report: { area: 'printer', op: 'pause', cause: 'timeout' } });
    expect(reportFailure).toHaveBeenCalledWith({ area: 'printer', op: 'pause', cause: 'timeout', surface: 'toast' });
  });
});
