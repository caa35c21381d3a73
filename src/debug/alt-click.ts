import type { ClickBinding } from '#engine/click-binding';
import type { Node } from '#engine/node';
import { prefabOf } from '#engine/prefab';
import { componentName } from '#engine/registry';
import { hitNodes } from '#engine/touch';
import { Button } from '#engine/ui/button';
import { EditBox } from '#engine/ui/edit-box';
import { Slider } from '#engine/ui/slider';
import { Toggle } from '#engine/ui/toggle';
import { Visual } from '#engine/ui/visual';
import type { Vec2 } from '#engine/vec3';
import { onAltClick } from '#painter/browser-surface';
import { textOf } from './shown';

const modules = import.meta.glob<Record<string, unknown>>([
  '../{ui,battle,features}/**/*.ts',
  '!../features/*/{data,tests}/**',
  '!**/*.test.ts',
  '!**/testing/**',
]);

/** The files of the markup, by bundle and path as the ids of prefabs have them. */
const markup = new Map(
  Object.keys(import.meta.glob(['/assets/**/*.xml', '/src/features/*/{view,bundles}/**/*.xml'])).map(file => [
    file
      .replace(/^\/assets\/|^\/src\/features\/[^/]+\/bundles\//, '')
      .replace(/^\/src\/features\/[^/]+/, 'resources')
      .replace('.xml', ''),
    file.slice(1),
  ]),
);

let files: Promise<Map<unknown, string>> | undefined;

/** Where the game's own classes stand. A file in the making is left out. */
async function readFiles(): Promise<Map<unknown, string>> {
  const read = Object.entries(modules).map(async ([file, load]) =>
    Object.values(await load().catch(() => ({}))).map((found): [unknown, string] => [
      found,
      file.replace('..', 'src'),
    ]),
  );
  return new Map((await Promise.all(read)).flat());
}

function bindingsOf(node: Node): ClickBinding[] {
  return [
    ...(node.getComponent(Button)?.clicks ?? []),
    ...(node.getComponent(Toggle)?.checks ?? []),
    ...(node.getComponent(EditBox)?.changes ?? []),
    ...(node.getComponent(Slider)?.slides ?? []),
  ];
}

/** The node and all around it, from the inside out. */
function around(node: Node): Node[] {
  return node.parent ? [node, ...around(node.parent)] : [node];
}

/** Where that which the player sees at a place comes from: its markup, its classes, and what a tap runs. */
async function originOf(place: Vec2): Promise<string[]> {
  const [top] = hitNodes(place, node => node.getComponent(Visual)?.enabled ?? false);
  if (!top) return ['nothing'];
  const path = around(top);
  const tapped = path.find(node => bindingsOf(node).length > 0);
  const lines = [
    `${top.name} ${textOf(top)}`.trim(),
    ...path.flatMap(node => {
      const file = markup.get(prefabOf(node)?.uuid.replace('prefab:', '') ?? '');
      return file ? `  in ${file}` : [];
    }),
  ];
  for (const { component, method, data } of tapped ? bindingsOf(tapped) : [])
    lines.push(`  runs ${component}.${method}(${data && `'${data}'`})`);
  files ??= readFiles();
  const known = await files;
  const ownPath = path.slice(0, path.findIndex(prefabOf) + 1);
  for (const component of ownPath.flatMap(({ components }) => components)) {
    const file = known.get(component.constructor);
    if (file) lines.push(`  ${componentName(component)} in ${file}`);
  }
  return lines;
}

onAltClick(place => void originOf(place).then(lines => console.log(lines.join('\n'))));
