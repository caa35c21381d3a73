// Compares our layers with the libraries below them, both in this one run.
import { runnerImport } from 'vite';

await runnerImport('./tests/bench/run.ts', { configFile: false });
// What was measured may have left something running.
process.exit();
