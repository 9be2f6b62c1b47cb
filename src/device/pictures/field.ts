/** A form's picture: chosen and previewed now, uploaded by the form after its save. */
import { reportFailure } from '../../core/dialogs.ts';
import { html, show } from '../../core/markup.ts';
import { PrepareDefaultImage } from './addresses.ts';
import type { ChosenPicture, PictureKind } from './chooser.ts';
import './field.css';
import { Cmn_OpenImagesLinks } from './sheet.ts';
import type { Picture } from './viewer.ts';

export interface PictureField {
  /** The picture that the server has, as given to `reset`. */
  readonly saved: Picture | undefined;
  /** The new picture, which replaces the saved one. */
  readonly chosen: ChosenPicture | undefined;
  /** Whether the saved picture was removed and nothing took its place. */
  readonly isRemoved: boolean;
  /** Forgets every change, and shows this picture of the server's, or none. */
  reset(saved?: Picture): void;
}

/**
 * Makes a `<button class="picture-field">` show a picture and open the sheet on it. `changed` runs after each choice
 * and removal; a screen that saves at once does it there, and calls `reset` with what the server then has.
 */
export function bindPictureField(
  button: HTMLElement,
  kind: PictureKind,
  signal: AbortSignal,
  changed?: (field: PictureField) => unknown,
): PictureField {
  const field = {
    saved: undefined as Picture | undefined,
    chosen: undefined as ChosenPicture | undefined,
    isRemoved: false,
    reset(saved?: Picture) {
      field.saved = saved?.IP ? saved : undefined;
      field.chosen = undefined;
      field.isRemoved = false;
      draw();
    },
  };

  function visiblePicture(): Picture | undefined {
    if (field.chosen) return { ID: 0, IP: field.chosen.preview, IC: 0 };
    return field.isRemoved ? undefined : field.saved;
  }

  function draw(): void {
    const picture = visiblePicture();
    show(
      button,
      html`<i class="icon" data-icon="camera"></i>${picture && html`<img src="${PrepareDefaultImage(picture.IP)}" alt="">`}`,
    );
  }

  async function openSheet(): Promise<void> {
    const picture = visiblePicture();
    const result = await Cmn_OpenImagesLinks(
      kind,
      picture && { id: picture.ID, pictures: [picture] },
      signal,
    );
    if (!result) return;
    field.chosen = result === 'remove' ? undefined : result;
    field.isRemoved = result === 'remove' && field.saved !== undefined;
    draw();
    await changed?.(field);
  }

  button.onclick = () => openSheet().catch((failure) => reportFailure('Cmn_OpenImagesLinks', failure));
  draw();
  return field;
}
