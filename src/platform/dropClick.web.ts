/**
 * Called during a drag: a browser makes a click of the release when it ends where it began, and a button that is dragged
 * along always lies there.
 */
export function dropClick(): void {
  const ended = new AbortController();
  const options = { capture: true, signal: ended.signal };
  const drop = (event: Event) => {
    event.stopPropagation();
    event.preventDefault();
  };
  // The click follows the release within the same task.
  const end = () => setTimeout(() => ended.abort());
  window.addEventListener('click', drop, options);
  window.addEventListener('pointerup', end, options);
  window.addEventListener('pointercancel', end, options);
}
