/** The simulator page: the app in a phone frame, with the controls beside it. */
import type { Phone, PushMessage } from '../src/platform/phone.ts';
import { bindControls, conditions, showConditions } from './controls.ts';
import { byId, create } from './elements.ts';
import { SimulatedFiles } from './files.ts';
import { choosePicture } from './gallery.ts';
import { listHandOver, listReport } from './handOvers.ts';
import { describeLink } from './links.ts';
import { Network } from './network.ts';
import { type Host, SimulatedPhone, type System } from './phone.ts';
import { ask, clearScreen, dismissDialog, notify, showToast } from './screen.ts';

/**
 * The keys are the values that `conditions.connection` can take.
 */
const SIGNALS = { wifi: 'Wi-Fi', '4g': '4G', none: 'No network' };

const page = document.body;
const app = byId('app');
const home = byId('home');

const files = new SimulatedFiles(listHandOver);
const network = new Network();

/**
 * Everything the simulated phone can ask of the page. It outlives the single phone: `startApp`
 * hands the same host to each new one.
 */
const host: Host = {
  conditions,
  files,
  changed: showConditions,
  toast: showToast,
  ask,
  choosePicture,
  handOver: listHandOver,
  report: listReport,
  // The app's frame stays in place behind the home screen and keeps running, so `openApp` only has
  // to uncover it. `exit` removes the frame, and the next opening is a fresh start.
  minimise() {
    home.hidden = false;
  },
  exit() {
    home.hidden = false;
    app.replaceChildren();
    byId('unlisted').replaceChildren();
  },
  listScreens(screens) {
    const buttons = screens.map(({ title, page, open }) =>
      create('button', { type: 'button', onclick: () => open() }, title, ' ', create('small', {}, page)),
    );
    byId('unlisted').replaceChildren(...buttons);
  },
};

/**
 * Unset until the first `startApp`, at the end of this script, which is why that function uses
 * `phone?.`.
 */
let phone: SimulatedPhone;

/** Restarts the app, as after its process has ended. */
function startApp(): void {
  // The frame has the page's origin and shares its session storage, which would otherwise survive
  // the restart. Local storage is kept, as on a real phone.
  sessionStorage.clear();
  phone?.endApp();
  phone = new SimulatedPhone(page.dataset.system as System, host);
  const frame = create('iframe', { title: 'Kovira', src: '../' });
  // The app reads this before its first request, which makes it the moment to take over its `fetch`.
  Object.defineProperty(frame, 'phone', {
    get(): Phone {
      if (frame.contentWindow) network.connect(frame.contentWindow);
      return phone;
    },
  });
  // Set on every load, because a new document has no listener yet. The capture phase lets this run
  // before the app's own click handlers.
  frame.onload = () => frame.contentDocument?.addEventListener('click', interceptLink, true);
  app.replaceChildren(frame);
  byId('unlisted').replaceChildren();
  clearScreen();
  home.hidden = true;
}

/** Lists links to the phone's own apps instead of following them. */
function interceptLink(click: Event): void {
  // The click may land on an icon or text within the link, so the search goes up from there.
  const link = (click.target as Element).closest<HTMLAnchorElement>('a[href]');
  if (!link || !describeLink(link.href)) return;
  click.preventDefault();
  phone.openOutside(link.href);
}

function openApp(): void {
  if (app.firstChild) home.hidden = true;
  else startApp();
}

function pressBack(): void {
  // Back does nothing on the home screen. An open dialog uses up the press, and the app hears of
  // it only when there was none to close.
  if (home.hidden && !dismissDialog()) phone.raise('backbutton');
}

function chooseSystem(system: System): void {
  page.dataset.system = system;
  // Keeps the choice over a reload without adding a step to the browser's history.
  history.replaceState(null, '', `?phone=${system}`);
  startApp();
}

/** The server replays earlier messages when the page opens; only a new one gets a notification. */
function receiveText({ mobile, text, time }: { mobile: string; text: string; time: number }): void {
  // Takes the first number of four to eight digits: "Your code is 4821" gives 4821, while a
  // ten-digit mobile number doesn't match.
  const [code] = /\b\d{4,8}\b/.exec(text) ?? [];
  const copy = create('button', { type: 'button', hidden: !code }, `Copy ${code}`);
  copy.onclick = async () => {
    await navigator.clipboard.writeText(code ?? '');
    copy.textContent = `Copied ${code}`;
  };
  byId('messages').prepend(
    create('li', {}, create('strong', {}, `To ${mobile}`), create('p', {}, text), copy),
  );
  const isNew = Date.now() - time < 5000;
  if (isNew) notify(code ? 'Message · tap to copy the code' : 'Message', text, () => code && copy.click());
}

/**
 * With no post given, a general notification is sent. The app gets the message on arrival and once
 * more, marked with `tap`, when the person taps the notification; `openApp` comes first because
 * the app may have been closed since.
 */
function sendPush(post: string): void {
  const message: PushMessage = post ? { PostId: post } : { messageType: 'notification' };
  phone.receive(message);
  notify('Kovira', post ? `News about classified ${post}` : 'You have a new notification', () => {
    openApp();
    phone.receive({ ...message, tap: true });
  });
}

function showTime(): void {
  byId('clock').textContent = new Date().toLocaleTimeString('en-IN', { timeStyle: 'short' });
}

bindControls(() => {
  byId('signal').textContent = SIGNALS[conditions.connection];
  // Switching from Wi-Fi to 4G changes the label but not whether the phone is online, so the app
  // gets no event.
  if (phone.isOnline() === network.isUp) return;
  // The network is switched before the event, so that requests the app makes in its "online"
  // handler get through.
  network.isUp = phone.isOnline();
  phone.raise(network.isUp ? 'online' : 'offline');
});

for (const key of document.querySelectorAll<HTMLElement>('[data-key=back]')) key.onclick = pressBack;
for (const choice of document.querySelectorAll<HTMLInputElement>('[name=system]')) {
  choice.onchange = () => chooseSystem(choice.value as System);
}
byId('open').onclick = openApp;
byId('erase').onclick = () => {
  // The frame goes first, so that the running app can't write to the storage after it was cleared.
  app.replaceChildren();
  localStorage.clear();
  files.erase();
  startApp();
};
byId('push').onsubmit = (event) => {
  event.preventDefault();
  sendPush(byId<HTMLInputElement>('post').value.trim());
};
new EventSource('texts').onmessage = (event) => receiveText(JSON.parse(event.data));

showTime();
setInterval(showTime, 10_000);

/**
 * Anything but "ios" counts as Android. Checking the radio button by script raises no change
 * event, so `chooseSystem` is called directly, which also starts the app for the first time.
 */
const asked = new URLSearchParams(location.search).get('phone') === 'ios' ? 'ios' : 'android';
byId<HTMLInputElement>(asked).checked = true;
chooseSystem(asked);
