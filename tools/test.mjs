// The whole check: format and lint, types, headless tests, build, browser tests. Every step runs, so that one run
// shows all that is wrong.
import { spawnSync } from 'node:child_process';
import { readFileSync, rmSync } from 'node:fs';

const results = 'node_modules/.cache/test-results.json';
let failedSteps = 0;
let passed = 0;
let failed = 0;
// Said again at the end, since the middle of a long log is what gets lost.
const failures = [];

function step(name, command, args) {
  console.log(`\n== ${name}`);
  const ok = spawnSync(command, args, { stdio: 'inherit' }).status === 0;
  if (!ok) {
    failedSteps++;
    failures.push(name);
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
    for (const file of counts.testResults) {
      if (file.message) failures.push(`${file.name}\n  ${file.message}`);
      for (const test of file.assertionResults) {
        if (test.status === 'failed') {
          failures.push(`${file.name} > ${test.fullName}\n  ${test.failureMessages.join('\n')}`);
        }
      }
    }
  } catch {
    failed++;
    failures.push(`${name}: no results`);
  }
}

step('lint', 'biome', ['ci', '--error-on-warnings']);
step('types', 'tsc', ['-p', '.']);
step('types for mini-game hosts', 'tsc', ['-p', 'tsconfig.mini-games.json']);
tests('headless tests', 'alone', 'headless');
if (step('build', 'vite', ['build', '--logLevel', 'warn'])) tests('browser tests', 'browser');

for (const failure of failures) console.log(`\nFAILED ${failure}`);
console.log(`\n${passed} passed, ${Math.max(failed, failedSteps)} failed`);
process.exit(failedSteps === 0 && failed === 0 ? 0 : 1);
