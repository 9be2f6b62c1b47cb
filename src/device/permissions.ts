/** Whether the app may use the phone book or the position, and getting the user's permission where it may not. */
import { isConfirmed } from '../core/dialogs.ts';
import { core, Env, phone } from '../core/state.ts';
import { Deadline } from '../core/timing.ts';
import type { PermissionStatus, Permissions } from '../platform/phone.ts';
import { explainPermission, type PermissionReason } from './explanations.ts';
import { device } from './state.ts';
import { within } from './within.ts';

export const PHONE_ANSWERS_WITHIN = 5000;
export const USER_ANSWERS_WITHIN = 30_000;

/** For how long "Not Now" keeps the app from asking for the phone book again. */
const NOT_NOW = 300_000;
let notNow = new Deadline(0);

export interface AvailabilityOptions {
  /** Answers from what is known, without asking the user. */
  silently?: boolean;
  /** Asks only a user who was asked before. */
  onlyAgain?: boolean;
  /** Chooses the explanation of a refusal, where it isn't the usual one. */
  reason?: PermissionReason;
  /** Called when the user refuses the phone book, before the explanation dialog opens. */
  onRefused?(): void;
}

/**
 * Answers once, within a limit, whatever the phone and the user do. A refusal that only the phone's settings can
 * undo is explained first. The answer is null where the user must not be bothered again: after that explanation for
 * the location, and for some time after a "Not Now" for the phone book.
 */
export async function cmn_checkAvailability(
  what: 'contacts' | 'location',
  options: AvailabilityOptions = {},
): Promise<boolean | null> {
  const permissions = phone.device?.permissions;
  // A browser asks for the position by itself, and has no phone book.
  if (!permissions) return what === 'location';

  const status = await within(PHONE_ANSWERS_WITHIN, permissions.status(what));
  if (isGranted(status)) return what === 'contacts' || isLocationOn(permissions);
  const isFirstTime = status === 'not requested';
  if (!status || options.silently || (options.onlyAgain && isFirstTime)) return false;
  const prompt = prompts.get(what) ?? ask(what, permissions, status, options);
  prompts.set(what, prompt);
  return prompt;
}

/** The open permission prompts. Callers that need the same permission share one. */
const prompts = new Map<string, Promise<boolean | null>>();

async function ask(
  what: 'contacts' | 'location',
  permissions: Permissions,
  status: PermissionStatus,
  options: AvailabilityOptions,
): Promise<boolean | null> {
  const isAllowed = await (what === 'contacts'
    ? askForContacts(permissions, options)
    : askForLocation(permissions, status, options));
  prompts.delete(what);
  return isAllowed;
}

/** Whether the app may use the camera and the gallery; the system asks where it still may. A browser needs no permission. */
export async function cmn_StoragePermissionCheck(): Promise<boolean> {
  const permissions = phone.device?.permissions;
  if (!permissions || isGranted(await within(PHONE_ANSWERS_WITHIN, permissions.status('camera'))))
    return true;
  return isGranted(await within(USER_ANSWERS_WITHIN, permissions.request('camera')));
}

export function isGranted(status: PermissionStatus | undefined): boolean {
  return status === 'granted' || status === 'granted in use';
}

async function isLocationOn(permissions: Permissions): Promise<boolean> {
  return (await within(PHONE_ANSWERS_WITHIN, permissions.isLocationOn())) ?? false;
}

async function askForContacts(
  permissions: Permissions,
  { reason, onRefused }: AvailabilityOptions,
): Promise<boolean | null> {
  if (notNow.left > 0) return null;
  const status = await within(USER_ANSWERS_WITHIN, permissions.request('contacts'));
  if (isGranted(status)) device.m_nIsCnctsPerm = 1;
  else if (status) {
    onRefused?.();
    await within(USER_ANSWERS_WITHIN, explainContacts(reason));
  }
  return isGranted(status);
}

async function explainContacts(reason?: PermissionReason): Promise<void> {
  if (!(await explainPermission('contacts', reason))) notNow = new Deadline(NOT_NOW);
}

async function askForLocation(
  permissions: Permissions,
  status: PermissionStatus,
  { reason }: AvailabilityOptions,
): Promise<boolean | null> {
  if (status === 'denied always') {
    await within(USER_ANSWERS_WITHIN, explainPermission('location', reason));
    return null;
  }
  if (!isGranted(await within(USER_ANSWERS_WITHIN, permissions.request('location')))) return false;
  return (await isLocationOn(permissions)) || (core.m_nEnv === Env.AndroidApp && turnLocationOn(permissions));
}

/** Android can turn the position on from within the app. */
async function turnLocationOn(permissions: Permissions): Promise<boolean> {
  const outcome = await within(USER_ANSWERS_WITHIN, permissions.improveAccuracy());
  if (outcome === 'failed') await within(USER_ANSWERS_WITHIN, offerLocationSettings(permissions));
  return outcome === 'done';
}

async function offerLocationSettings(permissions: Permissions): Promise<void> {
  const message =
    "Failed to automatically set Location Mode to 'High Accuracy'. Would you like to switch to the Location Settings page and do this manually?";
  if (await isConfirmed(message, { title: '', proceed: 'OK', cancel: 'Cancel' }))
    await permissions.openSettings('location');
}
