/**
 * Called during a drag: a browser makes a click of the release when it ends where it began, and a button that is dragged
 * along always lies there.
 */
export function dropClick(): void {
  const drop = (event: Event) => {
    event.stopPropagation();
    event.preventDefault();
  };
  // The click follows the release within the same task.
  const end = () => setTimeout(() => window.removeEventListener('click', drop, true));
  window.addEventListener('click', drop, true);
  window.addEventListener('pointerup', end, { capture: true, once: true });
}
