// Brings an effect of particles from another engine's project into the game.
import { runnerImport } from 'vite';

const [project, prefab, target] = process.argv.slice(2);
if (!target) {
  console.error(
    'node tools/effects.mjs <folder of the project> <its .prefab file> src/features/<feature>/view/<name>.xml',
  );
  process.exit(1);
}
const { module } = await runnerImport('./tools/effects/convert.ts', { configFile: false });
module.convert(project, prefab, target);
