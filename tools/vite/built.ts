import { buildBundles } from './bundles';

/** For importers whose module graph is closed once it has run: nothing is left to import afterwards. */
export const files = await buildBundles();
