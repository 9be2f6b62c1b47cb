/** The phone's connection. While it is down, the app's requests fail as they would on a phone. */
export class Network {
  /** Aborted while the connection is down. */
  #line = new AbortController();
  readonly #connected = new WeakSet<Document>();

  get isUp(): boolean {
    return !this.#line.signal.aborted;
  }

  /** Going down also breaks off the requests that are running. */
  set isUp(isUp: boolean) {
    if (!isUp) this.#line.abort(new TypeError('Failed to fetch'));
    else if (!this.isUp) this.#line = new AbortController();
  }

  /** Routes the window's `fetch`, through which every call and upload goes, over this connection. */
  connect(app: Window): void {
    if (this.#connected.has(app.document)) return;
    this.#connected.add(app.document);
    const fetchDirectly = app.fetch.bind(app);
    app.fetch = (input, options) => {
      const address = new URL(
        typeof input === 'object' && 'url' in input ? input.url : input,
        app.location.href,
      );
      if (!needsNetwork(address)) return fetchDirectly(input, options);
      const signal = AbortSignal.any([this.#line.signal, ...(options?.signal ? [options.signal] : [])]);
      return fetchDirectly(input, { ...options, signal });
    };
  }
}

/** The local server also serves the app's own files, which a real phone has installed. */
function needsNetwork({ protocol, origin, pathname }: URL): boolean {
  return protocol.startsWith('http') && (origin !== location.origin || /^\/(Kovira|maps)\//.test(pathname));
}
