/**
 * The maps script of the local server. It has the same API as the configured maps service, as far as the app
 * uses it, so the app loads and calls both in the same way. Everything is wrapped in one function because this
 * is loaded as a classic script.
 */
(() => {
  type Point = { lat: number; lng: number };
  type Handler = (event?: { latLng: LatLng }) => void;
  interface FoundPlace {
    formatted_address: string;
    geometry: { location: Point };
  }

  // The folder this script was loaded from, which is where its requests go. `currentScript` is set
  // only while the script first runs, so it can't be read later from a callback.
  const service = new URL('.', (document.currentScript as HTMLScriptElement).src);

  // Rejects on a failed request and on an error status. The callers catch this and carry on with
  // an empty or missing answer.
  async function ask<Answer>(what: string, query: Record<string, string> = {}): Promise<Answer> {
    const response = await fetch(new URL(`${what}?${new URLSearchParams(query)}`, service));
    if (!response.ok) throw new Error(`The maps service answered ${response.status}.`);
    return response.json();
  }

  // Coordinates are read by calling `lat()` and `lng()`, unlike those of a plain `Point`. An
  // instance can't change, so it may be shared freely.
  class LatLng {
    readonly #point: Point;
    constructor(lat: number, lng: number) {
      this.#point = { lat, lng };
    }
    lat(): number {
      return this.#point.lat;
    }
    lng(): number {
      return this.#point.lng;
    }
  }

  /** Accepts a `LatLng` or a plain object. */
  function position(given: LatLng | Point): LatLng {
    return given instanceof LatLng ? given : new LatLng(given.lat, given.lng);
  }

  // Starts inside out, with south above north, so the first `extend` sets all four sides to that
  // point. While empty it contains nothing, and `fitBounds` ignores it.
  class LatLngBounds {
    south = Number.POSITIVE_INFINITY;
    west = Number.POSITIVE_INFINITY;
    north = Number.NEGATIVE_INFINITY;
    east = Number.NEGATIVE_INFINITY;

    extend(given: LatLng | Point): this {
      const point = position(given);
      this.south = Math.min(this.south, point.lat());
      this.north = Math.max(this.north, point.lat());
      this.west = Math.min(this.west, point.lng());
      this.east = Math.max(this.east, point.lng());
      return this;
    }
    /**
     * Points on the edge count as inside.
     */
    contains(given: LatLng | Point): boolean {
      const point = position(given);
      const isBetween = this.south <= point.lat() && point.lat() <= this.north;
      return isBetween && this.west <= point.lng() && point.lng() <= this.east;
    }
  }

  /** An event emitter. */
  class Source {
    readonly #handlers: [event: string, handler: Handler][] = [];
    addListener(event: string, handler: Handler): void {
      this.#handlers.push([event, handler]);
    }
    /**
     * Calls the handlers in the order in which they were added, before it returns. Events without
     * a place pass undefined.
     */
    raise(event: string, latLng?: LatLng): void {
      for (const [name, handler] of this.#handlers) if (name === event) handler(latLng && { latLng });
    }
  }

  class Geocoder {
    /**
     * Failure reaches the caller as a status and not as a rejection: "ERROR" when the request
     * failed, "ZERO_RESULTS" for an empty list.
     */
    async geocode(
      { location }: { location: Point },
      answer: (results: FoundPlace[], status: string) => void,
    ): Promise<void> {
      const query = { lat: String(location.lat), lng: String(location.lng) };
      const places = await ask<FoundPlace[]>('geocode', query).catch(() => undefined);
      if (!places) answer([], 'ERROR');
      else answer(places, places.length ? 'OK' : 'ZERO_RESULTS');
    }
  }

  /* The map, drawn on a canvas. At this scale a flat projection is accurate enough. */

  const TILE = 256;
  // At this latitude a degree of longitude covers about 0.954 of the ground that a degree of
  // latitude does. One factor for the whole map is what makes the projection flat.
  const NARROWING = Math.cos((17.45 * Math.PI) / 180);
  // The zoom limits apply to the wheel, and `fitBounds` stops at the farther one. A zoom given
  // through the options is taken as it is.
  const NEAREST = 18;
  const FARTHEST = 12;
  /** Streets lie a block apart, in degrees; every fifth is a main road. */
  const BLOCK = 1 / 500;
  // How many pixels the pointer may stray while pressed and still count as a click.
  const TAP = 6;

  const COLOURS = {
    land: '#f4f1e8',
    street: '#ffffff',
    kerb: '#e2ddd0',
    road: '#ffe6a1',
    roadside: '#ecc766',
    park: '#cfe6c4',
    tree: '#b2d3a4',
    water: '#b5dbe6',
    shore: '#97c8d6',
    name: '#4a5b55',
  };

  interface Section {
    center: Point;
    zoom: number;
  }

  interface Area {
    area: string;
    latitude: number;
    longitude: number;
  }

  // An index into the map's `controls`, whose one entry is the top right corner.
  const ControlPosition = { TOP_RIGHT: 0 };

  // Everything on screen follows from the centre and the zoom. Code that changes either calls
  // `#moved` afterwards, which redraws, puts the pinned elements back in place and tells the
  // listeners about the new bounds.
  class TownMap extends Source {
    readonly #canvas = document.createElement('canvas');
    readonly #topRight = document.createElement('div');
    /**
     * Stands in for a list of lists: `controls[TOP_RIGHT].push(element)` puts the element into the
     * corner at once.
     */
    readonly controls = [{ push: (control: HTMLElement) => this.#topRight.append(control) }];
    /** Markers without a picture are drawn on the canvas. */
    readonly #markers = new Set<Marker>();
    /** Markers' pictures and info windows lie over it, each at its marker's position. */
    readonly #pinned = new Map<HTMLElement, Marker>();
    #areas: Area[] = [];
    #centre: Point;
    #zoom: number;

    constructor(element: HTMLElement, options: Section) {
      super();
      this.#centre = options.center;
      this.#zoom = options.zoom;

      // The canvas, the corner and the pins are placed relative to this element, and pins that
      // move out of view are cut off at its edge.
      Object.assign(element.style, { position: 'relative', overflow: 'hidden' });
      // Without `touchAction: 'none'` the browser would take a finger's drag for scrolling and
      // cancel the pointer events.
      Object.assign(this.#canvas.style, {
        position: 'absolute',
        width: '100%',
        height: '100%',
        cursor: 'pointer',
        touchAction: 'none',
      });
      this.#canvas.setAttribute('role', 'img');
      this.#canvas.setAttribute('aria-label', 'Map');
      Object.assign(this.#topRight.style, { position: 'absolute', top: '0', right: '0' });
      element.replaceChildren(this.#canvas, this.#topRight);
      this.#followPointer();
      // The observer also reports the size it finds at the start, which brings about the first
      // drawing. That comes after the constructor has returned, so a listener added right away
      // still gets this first "bounds_changed".
      new ResizeObserver(() => this.#moved()).observe(element);
      this.#learnNames();
    }

    async #learnNames(): Promise<void> {
      // If the request fails, the map simply shows no names.
      this.#areas = await ask<Area[]>('areas').catch(() => []);
      this.draw();
    }

    getBounds(): LatLngBounds {
      const { clientWidth: width, clientHeight: height } = this.#canvas;
      // The view's bottom left and top right corners are enough to span the bounds.
      return new LatLngBounds().extend(this.#pointAt(0, height)).extend(this.#pointAt(width, 0));
    }

    /** Fits the bounds into the view, without zooming in past street level. */
    fitBounds(bounds: LatLngBounds): void {
      if (bounds.south > bounds.north) return;
      const { clientWidth: width, clientHeight: height } = this.#canvas;
      // The centre has to be set before the loop, because `#spotOf` measures from the current
      // centre and zoom.
      this.#centre = { lat: (bounds.south + bounds.north) / 2, lng: (bounds.west + bounds.east) / 2 };
      this.#zoom = 16;
      // Zooms out in whole steps until the box fits or the limit is reached. For a box 0.02° wide
      // in a view 400 pixels wide, zoom 16 gives 932 pixels, 15 gives 466 and 14 gives 233, so it
      // stops at 14 if the height fits too.
      while (this.#zoom > FARTHEST) {
        const [left = 0, bottom = 0] = this.#spotOf(bounds.south, bounds.west);
        const [right = 0, top = 0] = this.#spotOf(bounds.north, bounds.east);
        // Screen y grows downwards, so the southern edge has the larger value.
        if (right - left < width && bottom - top < height) break;
        this.#zoom -= 1;
      }
      this.#moved();
    }

    setOptions({ center, zoom }: Section): void {
      this.#centre = center;
      this.#zoom = zoom;
      this.#moved();
    }

    getCenter(): LatLng {
      return position(this.#centre);
    }

    setCenter(center: Point): void {
      this.setOptions({ center, zoom: this.#zoom });
    }

    show(marker: Marker): void {
      this.#markers.add(marker);
      this.draw();
    }

    hide(marker: Marker): void {
      // Redraws only if the marker was on the map.
      if (this.#markers.delete(marker)) this.draw();
    }

    pin(element: HTMLElement, marker: Marker): void {
      this.#pinned.set(element, marker);
      // Elements later in the document lie on top, so pins go before the corner and can't cover
      // its controls. Pinning an element again moves it to its new marker.
      this.#topRight.before(element);
      this.#place(element, marker);
    }

    unpin(element: HTMLElement): void {
      this.#pinned.delete(element);
      element.remove();
    }

    /**
     * Puts the element's top left corner at the marker's position. The element's own `translate`
     * style then shifts it, so that it stands on or above that point.
     */
    #place(element: HTMLElement, marker: Marker): void {
      const at = marker.getPosition();
      const [x, y] = this.#spotOf(at.lat(), at.lng());
      Object.assign(element.style, { position: 'absolute', left: `${x}px`, top: `${y}px` });
    }

    /**
     * Pixels per degree of longitude. All 360 degrees take up one tile of 256 pixels at zoom 0,
     * and each level doubles that: about 46,603 at zoom 16.
     */
    #scale(): number {
      return (TILE * 2 ** this.#zoom) / 360;
    }

    /**
     * From coordinates to canvas pixels. Latitude is subtracted because north is up, and stretched
     * by NARROWING: at zoom 16 a block of 0.002° is 93 pixels wide and 98 high.
     */
    #spotOf(lat: number, lng: number): [x: number, y: number] {
      const scale = this.#scale();
      return [
        this.#canvas.clientWidth / 2 + (lng - this.#centre.lng) * scale,
        this.#canvas.clientHeight / 2 - ((lat - this.#centre.lat) * scale) / NARROWING,
      ];
    }

    /**
     * The exact inverse of `#spotOf`; dragging, clicks and the bounds rely on the two agreeing, so
     * change them together.
     */
    #pointAt(x: number, y: number): LatLng {
      const scale = this.#scale();
      return new LatLng(
        this.#centre.lat - ((y - this.#canvas.clientHeight / 2) * NARROWING) / scale,
        this.#centre.lng + (x - this.#canvas.clientWidth / 2) / scale,
      );
    }

    #moved(): void {
      this.draw();
      this.raise('bounds_changed');
    }

    #followPointer(): void {
      const canvas = this.#canvas;
      let from: { x: number; y: number; centre: Point; dragged: boolean } | undefined;
      canvas.onpointerdown = ({ offsetX: x, offsetY: y, pointerId }) => {
        // The canvas keeps getting the moves when the pointer leaves it during a drag.
        canvas.setPointerCapture(pointerId);
        // Remembers the centre at the press. Each move is worked out from there and not from the
        // previous move, so rounding errors don't add up.
        from = { x, y, centre: this.#centre, dragged: false };
      };
      canvas.onpointermove = ({ offsetX: x, offsetY: y }) => {
        if (!from) return;
        // Once it is a drag it stays one, even if the pointer comes back to where it started.
        from.dragged ||= Math.hypot(x - from.x, y - from.y) > TAP;
        if (!from.dragged) return;
        const scale = this.#scale();
        // The centre moves against the pointer, so the ground seems to stick to it: dragging to
        // the right shows more of the west. The sign for latitude differs because screen y grows
        // downwards.
        this.#centre = {
          lat: from.centre.lat + ((y - from.y) * NARROWING) / scale,
          lng: from.centre.lng - (x - from.x) / scale,
        };
        this.#moved();
      };
      canvas.onpointerup = ({ offsetX, offsetY }) => {
        // A press ends as either a click or a drag, so dragging the map doesn't also choose a
        // place.
        if (from && !from.dragged) this.raise('click', this.#pointAt(offsetX, offsetY));
        if (from?.dragged) this.raise('dragend');
        from = undefined;
      };
      // A gesture that the browser takes away ends without a click or "dragend".
      canvas.onpointercancel = () => {
        from = undefined;
      };
      canvas.onwheel = (event) => {
        event.preventDefault();
        // Zoom needn't be a whole number: a wheel step of 100 changes it by 0.4. Scrolling down
        // zooms out.
        this.#zoomAround(event.offsetX, event.offsetY, this.#zoom - event.deltaY / 250);
      };
    }

    /** Zooms so that the place under the pointer stays there. */
    #zoomAround(x: number, y: number, zoom: number): void {
      // The place under the pointer is read at the old zoom and again at the new one, and the
      // centre moves by the difference. At a zoom limit the two are equal and nothing shifts.
      const before = this.#pointAt(x, y);
      this.#zoom = Math.min(NEAREST, Math.max(FARTHEST, zoom));
      const after = this.#pointAt(x, y);
      this.#centre = {
        lat: this.#centre.lat + before.lat() - after.lat(),
        lng: this.#centre.lng + before.lng() - after.lng(),
      };
      this.#moved();
    }

    draw(): void {
      const { clientWidth: width, clientHeight: height } = this.#canvas;
      const sharpness = window.devicePixelRatio;
      // Setting the size clears the canvas and resets its transform, so the scaling below has to
      // follow it on every drawing. From then on all coordinates are in CSS pixels, while the
      // canvas has the screen's full resolution.
      this.#canvas.width = width * sharpness;
      this.#canvas.height = height * sharpness;
      const pen = this.#canvas.getContext('2d');
      if (!pen) return;
      pen.scale(sharpness, sharpness);
      pen.fillStyle = COLOURS.land;
      pen.fillRect(0, 0, width, height);
      // The order makes the layers: streets cover the ragged edges of the parks, lakes cover the
      // streets, and names and markers stay readable on top.
      this.#drawParks(pen);
      this.#drawStreets(pen);
      this.#drawLakes(pen);
      this.#drawNames(pen);
      for (const marker of this.#markers) this.#drawMarker(pen, marker);
      // The pinned elements aren't part of the canvas, so each drawing has to move them along.
      for (const [element, marker] of this.#pinned) this.#place(element, marker);
    }

    /** The blocks in view, counted from the zero meridian and the equator. */
    #blocks(): { rows: number[]; columns: number[] } {
      const { south, north, west, east } = this.getBounds();
      return { rows: countUp(south, north), columns: countUp(west, east) };
    }

    #drawParks(pen: CanvasRenderingContext2D): void {
      const { rows, columns } = this.#blocks();
      const size = BLOCK * this.#scale();
      for (const row of rows) {
        for (const column of columns) {
          // Makes about one block in eleven a park. The choice depends on the block alone, so
          // parks stay put while the map is dragged.
          if (chance(row, column) > 0.09) continue;
          // Rows count northwards, so `row + 1` is the block's upper edge on the screen.
          const [x, y] = this.#crossing(row + 1, column);
          pen.fillStyle = COLOURS.park;
          pen.beginPath();
          pen.moveTo(x, y);
          pen.lineTo(...this.#crossing(row + 1, column + 1));
          pen.lineTo(...this.#crossing(row, column + 1));
          pen.lineTo(...this.#crossing(row, column));
          pen.fill();
          pen.fillStyle = COLOURS.tree;
          for (let tree = 0; tree < 7; tree++) {
            // Trees keep between 18% and 82% of the block's size from its upper left corner, clear
            // of the streets around it.
            const across = 0.18 + 0.64 * chance(row + tree, column);
            const down = 0.18 + 0.64 * chance(row, column + tree);
            disc(pen, x + size * across, y + size * down, size * 0.055);
          }
        }
      }
    }

    #drawStreets(pen: CanvasRenderingContext2D): void {
      const { rows, columns } = this.#blocks();
      // Lines are counted from the equator and the zero meridian and not from the edge of the
      // view, so the same streets remain main roads when the map moves.
      const isMain = (line: number) => line % 5 === 0;
      const isSide = (line: number) => !isMain(line);
      const across = (row: number) => line(columns.map((column) => this.#crossing(row, column)));
      const along = (column: number) => line(rows.map((row) => this.#crossing(row, column)));
      const side = [...rows.filter(isSide).map(across), ...columns.filter(isSide).map(along)];
      const main = [...rows.filter(isMain).map(across), ...columns.filter(isMain).map(along)];
      const width = BLOCK * this.#scale() * 0.13;
      pen.lineJoin = 'round';
      // Each street is drawn twice, and the wider stroke below leaves an edge of one pixel on
      // either side. All edges of a kind come before their surfaces, so junctions stay open, and
      // main roads come last to run across the side streets.
      for (const [lines, colour, breadth] of [
        [side, COLOURS.kerb, width + 2],
        [side, COLOURS.street, width],
        [main, COLOURS.roadside, width * 1.7 + 2],
        [main, COLOURS.road, width * 1.7],
      ] as const) {
        pen.strokeStyle = colour;
        pen.lineWidth = breadth;
        for (const line of lines) pen.stroke(line);
      }
    }

    /** Where two streets meet: they are not quite straight. */
    #crossing(row: number, column: number): [x: number, y: number] {
      // Shifts a crossing by at most 0.16 of a block each way. It depends only on the two numbers,
      // so parks and streets that share a corner meet exactly.
      const north = row + 0.16 * Math.sin(column * 0.9 + row * 2.3);
      const east = column + 0.16 * Math.sin(row * 0.9 + column * 2.3);
      return this.#spotOf(north * BLOCK, east * BLOCK);
    }

    #drawLakes(pen: CanvasRenderingContext2D): void {
      const size = BLOCK * this.#scale();
      for (const [lat, lng, breadth] of LAKES) {
        const [x, y] = this.#spotOf(lat, lng);
        pen.beginPath();
        for (let turn = 0; turn < 2 * Math.PI; turn += 0.1) {
          // Two waves around the circle make the shore uneven, between about 0.77 and 1.23 times
          // the breadth. The latitude shifts one of them, so that the lakes differ in shape.
          const reach = size * breadth * (1 + 0.16 * Math.sin(3 * turn + lat) + 0.07 * Math.cos(5 * turn));
          // The factor 0.72 flattens the lake. The first `lineTo` on the empty path only sets its
          // starting point.
          pen.lineTo(x + reach * Math.cos(turn), y + reach * 0.72 * Math.sin(turn));
        }
        pen.closePath();
        pen.fillStyle = COLOURS.water;
        pen.strokeStyle = COLOURS.shore;
        pen.lineWidth = 2;
        pen.fill();
        pen.stroke();
      }
    }

    #drawNames(pen: CanvasRenderingContext2D): void {
      pen.font = '600 13px system-ui, sans-serif';
      pen.textAlign = 'center';
      pen.lineWidth = 4;
      pen.strokeStyle = COLOURS.land;
      pen.fillStyle = COLOURS.name;
      for (const { area, latitude, longitude } of this.#areas) {
        const spot = this.#spotOf(latitude, longitude);
        // The outline in the colour of the land goes below the letters and keeps them legible over
        // streets.
        pen.strokeText(area, ...spot);
        pen.fillText(area, ...spot);
      }
    }

    #drawMarker(pen: CanvasRenderingContext2D, marker: Marker): void {
      const at = marker.getPosition();
      const [x, y] = this.#spotOf(at.lat(), at.lng());
      pen.beginPath();
      pen.moveTo(x, y);
      // The tip is at the marker's position. From there one curve rises to the left of a head with
      // radius 15, centred 28 pixels up, and the other comes back down, so the pin is 43 pixels
      // high.
      pen.bezierCurveTo(x - 4, y - 12, x - 15, y - 16, x - 15, y - 28);
      pen.arc(x, y - 28, 15, Math.PI, 0);
      pen.bezierCurveTo(x + 15, y - 16, x + 4, y - 12, x, y);
      pen.fillStyle = '#0b5d4e';
      pen.strokeStyle = '#ffffff';
      pen.lineWidth = 2;
      pen.fill();
      pen.stroke();
      pen.fillStyle = '#ffc83d';
      disc(pen, x, y - 28, 6);
    }
  }

  // The breadth is the mean radius in blocks, so lakes grow with the zoom as the streets do.
  const LAKES: [lat: number, lng: number, breadth: number][] = [
    [17.4465, 78.4975, 1.5],
    [17.4832, 78.5165, 2.4],
    [17.4268, 78.4785, 4.2],
  ];

  function countUp(from: number, to: number): number[] {
    // Adds one line beyond the view on either side, because crossings are shifted and blocks at
    // the edge are only partly visible. From 0.0101 to 0.0139 is 5.05 to 6.95 blocks: the first is
    // 5 − 1 = 4 and the length 7 + 2 − 4 = 5, which gives 4 to 8.
    const first = Math.floor(from / BLOCK) - 1;
    return Array.from({ length: Math.ceil(to / BLOCK) + 2 - first }, (_, step) => first + step);
  }

  /** A number from 0 to 1 that is always the same for the same block. */
  function chance(row: number, column: number): number {
    // The large factor leaves digits after the point that look random. Subtracting the floor keeps
    // the result from 0 up to 1 for negative sines too.
    const mixed = Math.sin(row * 127.1 + column * 311.7) * 43_758.5453;
    return mixed - Math.floor(mixed);
  }

  function line(spots: [x: number, y: number][]): Path2D {
    const path = new Path2D();
    // On an empty path the first `lineTo` acts as a move, so no special case is needed.
    for (const spot of spots) path.lineTo(...spot);
    return path;
  }

  function disc(pen: CanvasRenderingContext2D, x: number, y: number, radius: number): void {
    pen.beginPath();
    pen.arc(x, y, radius, 0, 2 * Math.PI);
    pen.fill();
  }

  class Size {
    readonly width: number;
    readonly height: number;
    constructor(width: number, height: number) {
      this.width = width;
      this.height = height;
    }
  }

  interface Icon {
    url: string;
    scaledSize: Size;
  }

  // Takes one of two forms, settled in the constructor: with an icon it is an image pinned over
  // the canvas, without one it is drawn by the map. Only the image raises "click" and "dblclick";
  // a click on a drawn marker goes to the map.
  class Marker extends Source {
    #position: LatLng;
    readonly #map: TownMap;
    readonly #picture?: HTMLElement;

    constructor(options: { position: LatLng | Point; map: TownMap; title?: string; icon?: Icon }) {
      super();
      this.#position = position(options.position);
      this.#map = options.map;
      this.#picture = options.icon && this.#pictureOf(options.icon, options.title ?? '');
      if (this.#picture) this.#map.pin(this.#picture, this);
      else this.#map.show(this);
    }
    #pictureOf({ url, scaledSize: { width, height } }: Icon, title: string): HTMLElement {
      const picture = Object.assign(new Image(width, height), { src: url, alt: title, title });
      // Moves the image left by half its width and up by its full height, so the middle of its
      // bottom edge marks the place.
      Object.assign(picture.style, { translate: '-50% -100%', cursor: 'pointer' });
      for (const event of ['click', 'dblclick']) picture.addEventListener(event, () => this.raise(event));
      return picture;
    }
    /** Only takes the marker off its map. */
    setMap(_none: null): void {
      if (this.#picture) this.#map.unpin(this.#picture);
      else this.#map.hide(this);
    }
    getPosition(): LatLng {
      return this.#position;
    }
    setPosition(to: LatLng | Point): void {
      this.#position = position(to);
      // Drawing also puts pinned elements back in place, so this serves both forms of marker and
      // an info window that is open at this one.
      this.#map.draw();
    }
  }

  class InfoWindow {
    readonly #bubble = document.createElement('div');
    #map?: TownMap;

    constructor({ content }: { content: HTMLElement }) {
      this.#bubble.append(content);
      this.#bubble.role = 'status';
      // The bubble ends 46 pixels above the position, just clear of a drawn marker's 43. It
      // ignores the pointer, so clicks reach what lies below it.
      Object.assign(this.#bubble.style, {
        translate: '-50% calc(-100% - 46px)',
        width: 'max-content',
        maxWidth: '220px',
        padding: '6px 12px',
        borderRadius: '10px',
        background: '#ffffff',
        boxShadow: '0 2px 8px rgb(20 35 31 / 30%)',
        fontSize: '14px',
        pointerEvents: 'none',
      });
    }
    open(map: TownMap, anchor: Marker): void {
      this.#map = map;
      map.pin(this.#bubble, anchor);
    }
    /**
     * Does nothing if the window was never opened.
     */
    close(): void {
      this.#map?.unpin(this.#bubble);
    }
  }

  /** Suggests places below the input; the chosen one, or the first with the Enter key, is the answer. */
  class SearchBox extends Source {
    readonly #input: HTMLInputElement;
    readonly #list = document.createElement('div');
    /**
     * Until bounds are set nothing counts as in view, and the places keep the server's order.
     */
    #bounds = new LatLngBounds();
    #places: { formatted_address: string; geometry: { location: LatLng } }[] = [];

    constructor(input: HTMLInputElement) {
      super();
      this.#input = input;
      this.#list.setAttribute('role', 'listbox');
      this.#list.setAttribute('aria-label', 'Places');
      Object.assign(this.#list.style, {
        position: 'absolute',
        zIndex: '1',
        overflow: 'hidden',
        borderRadius: '12px',
        background: '#ffffff',
        boxShadow: '0 8px 24px rgb(20 35 31 / 25%)',
      });
      input.autocomplete = 'off';
      input.addEventListener('input', () => this.#suggest());
      input.addEventListener('keydown', async ({ key }) => {
        // Searches again for the text as it is now, because the list may still belong to an
        // earlier one. If nothing is found, the answer is an empty list and listeners are still
        // told.
        if (key === 'Enter') this.#answer((await this.#find()).slice(0, 1));
      });
      input.addEventListener('blur', () => this.#list.remove());
    }

    setBounds(bounds: LatLngBounds): void {
      this.#bounds = bounds;
    }

    getPlaces() {
      return this.#places;
    }

    /** The found places, those in view first. */
    async #find(): Promise<FoundPlace[]> {
      const found = await ask<FoundPlace[]>('geocode', { address: this.#input.value }).catch(() => []);
      const isInView = (place: FoundPlace) => Number(this.#bounds.contains(place.geometry.location));
      // Sorting is stable, so the server's order holds within both groups: of A outside, B in view
      // and C outside, the result is B, A, C.
      return found.sort((one, other) => isInView(other) - isInView(one));
    }

    async #suggest(): Promise<void> {
      const typed = this.#input.value;
      const places = await this.#find();
      // Answers can arrive out of order. One for text that has changed in the meantime is dropped,
      // so it can't replace newer suggestions.
      if (this.#input.value !== typed) return;
      this.#list.replaceChildren(...places.map((place) => this.#option(place)));
      this.#input.after(this.#list);
      // The list is placed just after the input in the document, so the input's own offsets serve
      // to put it 4 pixels below.
      const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = this.#input;
      this.#list.style.left = `${offsetLeft}px`;
      this.#list.style.top = `${offsetTop + offsetHeight + 4}px`;
      this.#list.style.width = `${offsetWidth}px`;
    }

    #option(place: FoundPlace): HTMLElement {
      const option = document.createElement('div');
      option.setAttribute('role', 'option');
      option.textContent = place.formatted_address;
      Object.assign(option.style, { padding: '10px 14px', fontSize: '14px', cursor: 'pointer' });
      // Handled before the input loses the focus, which closes the list.
      option.onpointerdown = () => {
        // Setting the value by script raises no input event, so this doesn't start another search.
        this.#input.value = place.formatted_address;
        this.#answer([place]);
      };
      return option;
    }

    #answer(places: FoundPlace[]): void {
      this.#list.remove();
      // The places are stored before the event, since listeners fetch them with `getPlaces`. Their
      // plain coordinates become `LatLng` objects, which are read through methods.
      this.#places = places.map((place) => ({
        ...place,
        geometry: { location: position(place.geometry.location) },
      }));
      this.raise('places_changed');
    }
  }

  // Publishes the classes under the global names that the app calls. The map's class has a
  // different name inside, because `Map` here is still the built-in collection that holds the
  // pinned elements.
  Object.assign(window, {
    google: {
      maps: {
        ControlPosition,
        Geocoder,
        InfoWindow,
        LatLngBounds,
        Map: TownMap,
        Marker,
        places: { SearchBox },
        Size,
      },
    },
  });
})();
