import type { PrefabData } from '#engine/prefab-data';
import { DESIGN_HEIGHT, DESIGN_WIDTH } from '#engine/screen';
import { build } from './build';
import { widths } from './kinds';
import { layOut } from './layout';
import type { Library, MarkupFile } from './library';
import type { Problems } from './problems';
import { dress } from './texts';
import { write } from './write';

/** A file of markup as the prefab that the game loads; nothing when it is faulty. */
export function compile(file: MarkupFile, library: Library, problems: Problems): PrefabData | null {
  const before = problems.list.length;
  const root = build(file, library, problems);
  if (!root || problems.list.length > before) return null;
  const isView = file.root?.tag === 'view';
  dress(root);
  if (file.root?.tag === 'row') root.width ??= widths.screen;
  // Until it is in the view whose height it fills.
  if (root.fillHeight) root.height ??= DESIGN_HEIGHT;
  const size = isView ? { width: DESIGN_WIDTH, height: DESIGN_HEIGHT } : {};
  const places = layOut(root, size, problems);
  if (problems.list.length > before) return null;
  // A view is as large as the screen, whatever that is.
  const elastic = { width: isView || !!root.fillWidth, height: isView || !!root.fillHeight };
  return write(root, places, elastic, file.bundle);
}
