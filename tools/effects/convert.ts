import { copyFileSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { Node } from '#engine/node';
import { markupOf } from './markup';
import { ParticleSystemConverter } from './particle-system-converter';
import { readDocuments, readProject } from './project';

/** By which markup knows a PNG that lies beside it. */
const NAME = /^.*\/(view\/.+)\.png$/;

/** Writes an effect of another engine's project as markup; the pictures that it uses lie beside it. */
export function convert(project: string, prefab: string, target: string): void {
  const folder = dirname(target);
  mkdirSync(folder, { recursive: true });
  const converter = new Node('converter').addComponent(ParticleSystemConverter);
  converter.guid2file = readProject(project);
  converter.doCopySourceFile = path => copyFileSync(path, join(folder, basename(path)));
  converter.createPrefab(readDocuments(readFileSync(prefab, 'utf8')));
  const [effect] = converter.node.children;
  const pictures = new Map<Node, string>();
  for (const [node, path] of converter.textures) {
    const [, name] = NAME.exec(join(folder, basename(path)).replaceAll('\\', '/')) ?? [];
    if (name) pictures.set(node, name);
  }
  if (effect) writeFileSync(target, markupOf(effect, pictures));
}
