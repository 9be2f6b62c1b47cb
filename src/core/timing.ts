/** Resolves after the next paint, so that background work doesn't delay it. */
export function painted(): Promise<void> {
  return new Promise((seen) => {
    requestAnimationFrame(() => setTimeout(seen));
  });
}

export function delay(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds));
}

/** A moment that is so many milliseconds away, and gets no further away when the phone's clock is set back. */
export class Deadline {
  readonly #steadyEnd: number;
  readonly #clockEnd: number;

  constructor(milliseconds: number) {
    this.#steadyEnd = performance.now() + milliseconds;
    this.#clockEnd = Date.now() + milliseconds;
  }

  /** The milliseconds until then; 0 or less once it has passed. */
  get left(): number {
    // The steady time can stand still while the phone sleeps, which the clock doesn't.
    return Math.min(this.#steadyEnd - performance.now(), this.#clockEnd - Date.now());
  }
}
