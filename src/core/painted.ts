/** Waits until what was just put on the screen can be seen. What nobody looks at comes after it. */
export function painted(): Promise<void> {
  return new Promise((seen) => {
    requestAnimationFrame(() => setTimeout(seen));
  });
}
