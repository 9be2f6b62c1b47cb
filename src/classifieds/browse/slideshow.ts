/** A post's pictures, one at a time. A tap on one shows it full size. */
import './slideshow.css';
import type { PostPictureRow } from '../../api/classifieds.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import type { View } from '../../shell/view.ts';

interface SlideTaps {
  plusSlides(step: number): void;
  currentSlide(index: number): void;
}

const tap = tapFor<SlideTaps>();

/**
 * Without pictures the markup is empty, and a single picture gets no controls. The slides are all
 * in the markup from the start, with every one but the first hidden, so changing the picture later
 * only flips `hidden`.
 */
export function slideshow(pictures: PostPictureRow[]): Markup {
  if (pictures.length === 0) return html``;
  const slides = pictures.map(
    ({ ID, IP, IC }, index) =>
      html`<button class="mySlides" ${index > 0 && html`hidden`} ${tap('Cmn_ShowProfileImageInPopup', ID, IP, IC)}>
        <img src="${PrepareDefaultImage(IP)}" alt="Picture"> <span>${index + 1} / ${pictures.length}</span>
      </button>`,
  );
  return html`<div class="slideshow">${slides}${pictures.length > 1 && controls(pictures)}</div>`;
}

function controls(pictures: PostPictureRow[]): Markup {
  const dots = pictures.map(
    (_, index) =>
      html`<button class="dot" aria-label="Picture ${index + 1}" aria-current="${String(index === 0)}" ${tap('currentSlide', index)}></button>`,
  );
  return html`<button class="icon-button previous" aria-label="Previous picture" ${tap('plusSlides', -1)}><i class="icon" data-icon="back"></i></button>
    <button class="icon-button next" aria-label="Next picture" ${tap('plusSlides', 1)}><i class="icon" data-icon="next"></i></button>
    <div class="dots">${dots}</div>`;
}

export function slideTaps(pane: View): SlideTaps {
  // Starts at 0 to match the markup, which shows the first picture and marks the first dot.
  let slideIndex = 0;
  function showSlides(wanted: number): void {
    const slides = pane.findAll('.mySlides');
    // Adding the length before taking the remainder wraps at both ends. With 3 pictures, a step
    // back from 0 gives (-1 + 3) % 3 = 2, and a step on from 2 gives (3 + 3) % 3 = 0.
    slideIndex = (wanted + slides.length) % slides.length;
    for (const [index, slide] of slides.entries()) slide.hidden = index !== slideIndex;
    // Dots and slides are paired by position, so both must stay in the order of the pictures.
    for (const [index, dot] of pane.findAll('.dot').entries()) dot.ariaCurrent = String(index === slideIndex);
  }
  return { plusSlides: (step) => showSlides(slideIndex + step), currentSlide: showSlides };
}
