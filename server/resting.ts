const REST = 60_000;

/**
 * For work that every call does anew until it succeeds. A failure is logged, and then it rests for a minute, so that a
 * full disk slows nobody down. Urgent work doesn't wait for the rest to end.
 */
export function resting(work: () => void): (isUrgent?: boolean) => void {
  let restEnd = 0;
  return (isUrgent = false) => {
    if (performance.now() < restEnd && !isUrgent) return;
    try {
      work();
      restEnd = 0;
    } catch (error) {
      restEnd = performance.now() + REST;
      console.error(error);
    }
  };
}
