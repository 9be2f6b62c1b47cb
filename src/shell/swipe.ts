const SHORTEST_SWIPE = 40;

/** Tells when one finger moves across an element, more sideways than up or down. In a zoomed page it moves the page. */
export function onSwipe(element: HTMLElement, swiped: (direction: 'left' | 'right') => void): void {
  let from: Touch | undefined;
  element.addEventListener(
    'touchstart',
    (event) => {
      const isZoom = event.touches.length > 1 || (window.visualViewport?.scale ?? 1) > 1;
      from = isZoom ? undefined : event.touches[0];
    },
    { passive: true },
  );
  element.addEventListener('touchend', (event) => {
    const to = event.changedTouches[0];
    if (!from || !to) return;
    const across = to.clientX - from.clientX;
    if (Math.abs(across) < SHORTEST_SWIPE || Math.abs(across) < Math.abs(to.clientY - from.clientY)) return;
    swiped(across < 0 ? 'left' : 'right');
  });
}
