import { type Plugin, runnerImport } from 'vite';

/** Beside the site, writes a package for each mini-game host. */
export function miniGamePackages({ folder = 'dist-mini-games' } = {}): Plugin {
  return {
    name: 'mini-game-packages',
    apply: 'build',
    async closeBundle() {
      const entry = `${import.meta.dirname}/write-packages.ts`;
      const { module } = await runnerImport<typeof import('./write-packages')>(entry, { configFile: false });
      await module.writePackages(folder);
    },
  };
}
