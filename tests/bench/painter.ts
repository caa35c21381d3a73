/*
 * Opens a fresh page for each of four drawing benchmarks and gathers their results by name. They
 * run one after another, so that none competes with another for the machine, and what one changes
 * in the classes of PixiJS stays in its page.
 */
import { startSourcePages } from '#tests/source-pages';

/** Runs the functions of `painter/`, each in a page of its own. */
export async function benchPainter() {
  const pages = await startSourcePages();
  async function run<Scene extends () => unknown>(file: string, name: string) {
    const { page, run } = await pages.open();
    const result = await run(`/tests/bench/painter/${file}.ts`, name);
    await page.close();
    return result as Awaited<ReturnType<Scene>>;
  }
  try {
    return {
      sprites: await run<typeof import('./painter/sprites').sprites>('sprites', 'sprites'),
      stillTree: await run<typeof import('./painter/still-tree').stillTree>('still-tree', 'stillTree'),
      rows: await run<typeof import('./painter/rows').rows>('rows', 'rows'),
      labels: await run<typeof import('./painter/labels').labels>('labels', 'labels'),
    };
  } finally {
    // Runs after a failure too, so that a benchmark that throws does not leave the pages open.
    await pages.close();
  }
}
