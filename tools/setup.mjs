// Brings a fresh machine to where the project runs: packages, and with --browser also what the browser tests need.
// Plain JavaScript without packages, since none may be installed yet.
import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { writeViewClasses } from './view-classes.mjs';

/** Whether it succeeded. The command itself says what went wrong. */
const run = (command, args) => spawnSync(command, args, { stdio: 'inherit' }).status === 0;

function output(command, args) {
  try {
    return execFileSync(command, args, { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] });
  } catch {
    return '';
  }
}

/** npm keeps a copy of what it installed; a package that differs from the lock file calls for a new install. */
function packagesMatch() {
  const installed = 'node_modules/.package-lock.json';
  if (!existsSync(installed)) return false;
  const has = JSON.parse(readFileSync(installed, 'utf8')).packages;
  const wants = JSON.parse(readFileSync('package-lock.json', 'utf8')).packages;
  return Object.entries(wants).every(
    ([path, { version, optional }]) => path === '' || optional || has[path]?.version === version,
  );
}

function setUpBrowser() {
  const missing = [];
  if (!process.env.CHROMIUM && !output('which', ['chromium'])) missing.push('chromium');
  if (!output('fc-list', [':lang=zh-cn'])) missing.push('fonts-noto-cjk');
  if (missing.length === 0) return;
  const install = ['install', '-y', ...missing];
  if (process.getuid?.() === 0 && output('which', ['apt-get'])) {
    // Lists that could be renewed only in part may still do.
    run('apt-get', ['update']);
    if (run('apt-get', install)) return;
  }
  console.error(
    `\nThe browser tests need ${missing.join(' and ')}. On Debian: sudo apt-get ${install.join(' ')}`,
  );
  if (missing.includes('chromium')) {
    console.error('Another Chromium can be named in the environment variable CHROMIUM.');
  }
  process.exit(1);
}

const [major, minor] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Node 20.19 or newer is needed; this is ${process.version}.`);
  process.exit(1);
}
if (!packagesMatch() && !run('npm', ['ci', '--no-audit', '--no-fund'])) {
  console.error('\nThe packages could not be installed; npm says above why.');
  process.exit(1);
}
if (process.argv.includes('--browser')) setUpBrowser();
writeViewClasses();
