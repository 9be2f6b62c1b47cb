/** Where the application server is, worked out once at the start. */
import { settings } from './settings.ts';
import { phone } from './state.ts';
import { readStored, stored, storedForRun } from './store.ts';

interface ServerObject {
  strIP: string;
  strPort: string | number;
  strSSL: string;
  nIsRoot: number | string;
  strVirtualDir: string;
}

let prefix = '';

/** What every address on the server begins with. */
export function callPrefix(): string {
  return prefix;
}

export function GetServerInfo(): void {
  prefix = phone.serverAddress ?? configuredAddress();
}

function configuredAddress(): string {
  const m_objServer = storedServer() ?? builtInServer();
  const address = `${m_objServer.strSSL}://${GetServrIP(m_objServer)}`;
  // An override that the policy blocks would leave a blank app.
  return mayFetch(address) ? address : settings.server.replace(/\/$/, '');
}

/** Whether the address is the page's own or that of a server which the build names. The policy blocks all others. */
export function mayFetch(address: string): boolean {
  const servers = [settings.server, ...settings.otherServers].map((server) => new URL(server).origin);
  return URL.canParse(address) && [...servers, location.origin].includes(new URL(address).origin);
}

function builtInServer(): ServerObject {
  const { hostname, port, protocol, pathname } = new URL(settings.server);
  const strVirtualDir = pathname.replace(/^\/|\/$/g, '');
  return {
    strIP: hostname,
    strPort: port,
    strSSL: protocol.slice(0, -1),
    nIsRoot: strVirtualDir ? 0 : 1,
    strVirtualDir,
  };
}

/** A stored server replaces the built-in one if its record is complete. */
function storedServer(): ServerObject | undefined {
  const server = readStored<Partial<ServerObject>>('objServerInfo');
  const whole =
    server?.strIP &&
    server.strPort &&
    server.strSSL &&
    server.nIsRoot !== undefined &&
    server.strVirtualDir !== undefined;
  return whole ? (server as ServerObject) : undefined;
}

/** Host, port and directory, each with the override that the stores may hold. */
function GetServrIP(server: ServerObject): string {
  const storedPort = stored.read('DRPORT') === '2' ? stored.read('DROTHERPORT') : null;
  const host = storedForRun.read('DRServerIP') || stored.read('DRServerIP') || server.strIP;
  const port = String(storedForRun.read('DROTHERPORT') || storedPort || server.strPort);
  const isRoot = Number(storedForRun.read('DRIsRoot') || stored.read('DRIsRoot') || server.nIsRoot) !== 0;
  const directory = storedForRun.read('DrVirtualDir') || stored.read('DrVirtualDir') || server.strVirtualDir;

  const withPort = ['', '80', '443'].includes(port) ? host : `${host}:${port}`;
  return isRoot || !directory ? withPort : `${withPort}/${directory}`;
}
