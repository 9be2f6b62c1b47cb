/** The search area: the state, city and area in which every search by text looks. Its form changes it. */
import './area.css';
import { string } from '../../api/replies.ts';
import { html, show, tapFor } from '../../core/markup.ts';
import { readStored, stored } from '../../core/store.ts';
import { openOver } from '../../shell/screens.ts';
import { setTaps, type View } from '../../shell/view.ts';

const HOME_STATE = 'Telangana';

/** As requests send it. An empty city or area means all of them. */
interface SearchArea {
  State: string;
  City: string;
  Area: string;
}

interface StoredArea {
  MyLocation: string;
  SlctdState: string;
  SlctdCity: string;
  SlctdArea: string;
}

export function searchArea(): SearchArea {
  const area = readStored<Partial<StoredArea>>('SlctdLctnInfo');
  return {
    State: string.read(area?.SlctdState) || HOME_STATE,
    City: string.read(area?.SlctdCity),
    Area: string.read(area?.SlctdArea),
  };
}

export function setSlctdLctnInfo({ State, City, Area }: SearchArea): void {
  const area: StoredArea = { MyLocation: '', SlctdState: State, SlctdCity: City, SlctdArea: Area };
  stored.write('SlctdLctnInfo', JSON.stringify(area));
}

const tap = tapFor<{ chooseSearchArea(): unknown }>();

interface Options {
  /** Hides the line while the area is the one that searches start with. */
  hidesDefault?: boolean;
  /** Runs each time the user has chosen an area. */
  changed(): void;
}

/** Fills a search box's `.search-area` with the line that names the area and opens its form. */
export function showSearchArea(view: View, { hidesDefault = false, changed }: Options): void {
  const line = view.find('.search-area');

  function draw(): void {
    const { State, City, Area } = searchArea();
    line.hidden = hidesDefault && State === HOME_STATE && !City && !Area;
    show(
      line,
      html`<button ${tap('chooseSearchArea')}><i class="icon" data-icon="map"></i><span><b>Search Area</b> <span>${State} · ${City || 'All Cities'} · ${Area || 'All Areas'}</span></span><i class="icon" data-icon="edit"></i></button>`,
    );
  }

  draw();
  setTaps(line, {
    async chooseSearchArea() {
      if (!(await openOver('MSearchArea.htm'))) return;
      draw();
      changed();
    },
  });
}
