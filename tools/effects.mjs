// Brings an effect of particles from another engine's project into the game:
// node tools/effects.mjs <folder of the project> <its .prefab file> src/features/<feature>/view/<name>.xml
import { runnerImport } from 'vite';

const [project, prefab, target] = process.argv.slice(2);
if (!target) throw new Error('usage: node tools/effects.mjs <project> <prefab> <markup>');
const { module } = await runnerImport('./tools/effects/convert.ts', { configFile: false });
module.convert(project, prefab, target);
