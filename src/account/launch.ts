/** The intro: four slides that advance by themselves or by a swipe, and the way to registration. */
import '../screens/MLaunch.css';
import { leaveApp } from '../core/leaving.ts';
import { show } from '../core/markup.ts';
import { perform } from '../core/operations.ts';
import markup from '../screens/MLaunch.htm?raw';
import { showpage } from '../shell/screens.ts';
import { onSwipe } from '../shell/swipe.ts';
import type { Screen, View } from '../shell/view.ts';

const SLIDE_TIME = 8000;
const SLIDES = 4;

export const launch: Screen = { markup, open };

function open(view: View) {
  const slides = view.find('.slides');
  let slide = 1;
  let next: ReturnType<typeof setTimeout> | undefined;

  function showSlide(number: number): void {
    // Swiping back from slide 1 or on from slide 4 asks for slide 0 or 5 and is ignored; a running
    // timer goes on.
    if (number < 1 || number > SLIDES) return;
    // Compares with the slide still showing, so `slide` may only be updated afterwards. Going from
    // 3 to 2 gives 'backwards'.
    slides.className = `slides ${number < slide ? 'backwards' : 'forwards'}`;
    for (let at = 1; at <= SLIDES; at++) {
      view.find(`#DivLaunch${at}`).hidden = at !== number;
      view.find(`#loading-dot${at}`).classList.toggle('current', at === number);
    }
    slide = number;
    waitForNext();
  }

  /** The carousel stops at its last slide. */
  function waitForNext(): void {
    // Each change of slide starts the full 8 seconds anew, so a swipe isn't followed at once by an
    // automatic step.
    clearTimeout(next);
    if (slide < SLIDES) next = setTimeout(() => showSlide(slide + 1), SLIDE_TIME);
  }

  onSwipe(slides, (direction) => showSlide(direction === 'left' ? slide + 1 : slide - 1));
  // Otherwise a pending step would still run after the view has closed.
  view.signal.addEventListener('abort', () => clearTimeout(next));

  return {
    async start() {
      waitForNext();
      const title = await perform('GetLnchProfsConnectedCount', view.signal);
      // Without a title, the markup's own text stays.
      if (title) show(view.find('#spnProfConnectedCount'), title);
    },
    taps: { fnGetStarted: () => showpage('MRegistration.htm') },
    back: () => leaveApp('exit'),
    keepsHomePress: true,
  };
}
