import { execSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';

/** Runs a command in the project's folder; ends this process with the command's code when it fails. */
export function run(command) {
  try {
    execSync(command, { stdio: 'inherit' });
  } catch (failure) {
    process.exit(failure.status || 1);
  }
}

/** Installs the dependencies, unless they are up to date. */
export function install() {
  if (Number.parseInt(process.versions.node, 10) < 20) {
    console.error('Kovira needs Node.js 20 or newer.');
    process.exit(1);
  }
  const done = 'node_modules/.package-lock.json';
  if (existsSync(done) && statSync(done).mtimeMs >= statSync('package-lock.json').mtimeMs) return;
  console.log('Installing what Kovira needs …');
  run('npm ci --no-audit --no-fund --loglevel=error');
}
