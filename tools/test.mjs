// The whole check: format and lint, types, headless tests, build, browser tests. Every step runs, so that one run
// shows all that is wrong.
import { spawnSync } from 'node:child_process';
import { readFileSync, rmSync } from 'node:fs';

const results = 'node_modules/.cache/test-results.json';
let failedSteps = 0;
let passed = 0;
let failed = 0;

function step(name, command, args) {
  console.log(`\n== ${name}`);
  const ok = spawnSync(command, args, { stdio: 'inherit' }).status === 0;
  if (!ok) {
    failedSteps++;
    console.log(`== ${name} FAILED`);
  }
  return ok;
}

function tests(name, ...projects) {
  rmSync(results, { force: true });
  step(name, 'vitest', [
    'run',
    ...projects.flatMap(project => ['--project', project]),
    '--reporter=default',
    '--reporter=json',
    `--outputFile.json=${results}`,
  ]);
  try {
    const counts = JSON.parse(readFileSync(results, 'utf8'));
    passed += counts.numPassedTests;
    failed += counts.numFailedTests;
  } catch {
    failed++;
  }
}

step('lint', 'biome', ['ci', '--error-on-warnings']);
step('types', 'tsc', ['-p', '.']);
tests('headless tests', 'alone', 'headless');
if (step('build', 'vite', ['build'])) tests('browser tests', 'browser');

console.log(`\n${passed} passed, ${Math.max(failed, failedSteps)} failed`);
process.exit(failedSteps === 0 && failed === 0 ? 0 : 1);
