import { execSync, spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';

/** Runs a command in the project's folder; ends this process with the command's code when it fails. */
export function run(command) {
  try {
    execSync(command, { stdio: 'inherit' });
  } catch (failure) {
    process.exit(failure.status || 1);
  }
}

/** Installs the dependencies, and the server's database module for the running Node.js. */
export function install() {
  installPackages();
  // `npm run phone` installs without that module's binary, and another Node.js version can't load it.
  const probe = spawnSync(process.execPath, ['-e', "new (require('better-sqlite3'))(':memory:')"]);
  if (probe.status === 0) return;
  console.log('Building the database module …');
  run('npm rebuild better-sqlite3 --loglevel=error');
}

/** Installs the dependencies, unless they are up to date. */
export function installPackages(flags = '') {
  if (Number.parseInt(process.versions.node, 10) < 20) {
    console.error('Kovira needs Node.js 20 or newer.');
    process.exit(1);
  }
  const done = 'node_modules/.package-lock.json';
  if (existsSync(done) && statSync(done).mtimeMs >= statSync('package-lock.json').mtimeMs) return;
  console.log('Installing what Kovira needs …');
  run(`npm ci --no-audit --no-fund --loglevel=error ${flags}`);
}
