/** The form for the search area. Its result is true once the area was saved. */
import { checkFilled, fillFields, typedIn } from '../../core/forms.ts';
import { m_arrNLMsgs } from '../../core/messages/discovery.ts';
import { accepted } from '../../core/text.ts';
import { allowed, bindTypingRules } from '../../device/typingRules.ts';
import { GetAllStatesMaster } from '../../places/locations/areaLists.ts';
import markup from '../../screens/MSearchArea.htm?raw';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { searchArea, setSlctdLctnInfo } from './area.ts';

export const searchAreaForm: Screen<undefined, true> = { markup, open };

/**
 * Fills the boxes from the stored area and sets their typing rules at once. Loading the states is
 * left to `start`, under the view's signal.
 */
function open(view: View<true>): Behaviour {
  const field = (id: string) => view.find<HTMLInputElement>(`#${id}`);
  const boxes = {
    state: field('txtSearchState'),
    city: field('txtSearchCity'),
    area: field('txtSearchArea'),
  };
  const { State, City, Area } = searchArea();
  // With nothing stored, the state box starts with the home state from `searchArea`, while city
  // and area stay empty.
  fillFields(view.root, { txtSearchState: State, txtSearchCity: City, txtSearchArea: Area });
  // City and area share this rule; the state gets only the length limit.
  const place = { accepted: accepted.place, message: allowed('Name', '( ) & } '), longest: 75 };
  bindTypingRules(view.root, { txtSearchState: { longest: 75 }, txtSearchCity: place, txtSearchArea: place });

  function PrepareLocationHdrText(): void {
    // Only the state is required. When it is missing, nothing is stored and the form stays open;
    // an empty city or area is saved as it is and means all of them.
    if (!checkFilled(boxes.state, m_arrNLMsgs.PlzSlctState)) return;
    setSlctdLctnInfo({
      State: typedIn(boxes.state),
      City: typedIn(boxes.city),
      Area: typedIn(boxes.area),
    });
    // The area must be stored before this, since the opener reads it again as soon as it gets
    // true.
    view.close(true);
  }

  return { start: () => GetAllStatesMaster(boxes, view.signal), taps: { PrepareLocationHdrText } };
}
