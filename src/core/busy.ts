/** Keeps a button from being tapped again until its work is done. */
export async function whileDisabled<Result>(
  button: HTMLButtonElement,
  work: () => Promise<Result>,
): Promise<Result> {
  button.disabled = true;
  button.ariaBusy = 'true';
  try {
    return await work();
  } finally {
    button.disabled = false;
    button.ariaBusy = null;
  }
}
