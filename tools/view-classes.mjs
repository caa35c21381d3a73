// Tells the types which view lies at which path, so that code that opens one knows its class. It runs whenever bundles
// are made and before each start and test; by hand: node tools/view-classes.mjs. Plain JavaScript without packages,
// since a fresh machine has none yet.
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { assetFiles } from './asset-files.mjs';

const root = resolve(import.meta.dirname, '..');
const target = `${root}/src/view-classes.d.ts`;

const HEAD = `// Written by tools/view-classes.mjs. Never edit or merge it by hand: any start or test makes it anew.
export {};
declare module '#state/ports' {
  interface ViewClasses {
`;

const COMPONENTS = /^(?:\s|<!--[\s\S]*?-->|<\?[\s\S]*?\?>)*<\w+[^>]*?\scomponent="([^"]*)"/;
const CLASS = /^export (?:abstract )?class (\w+)(?:<[^{]*?>)?\s+extends\s+(\w+)/gm;

/** By name, where each class stands and what it derives from. */
function readClasses() {
  const classes = new Map();
  for (const file of readdirSync(`${root}/src`, { recursive: true, encoding: 'utf8' }).sort()) {
    if (!/(?<!\.(test|d))\.ts$/.test(file)) continue;
    for (const [, name, base] of readFileSync(`${root}/src/${file}`, 'utf8').matchAll(CLASS))
      classes.set(name, { file: file.replace(/\.ts$/, '').replaceAll('\\', '/'), base });
  }
  return classes;
}

export function writeViewClasses() {
  const classes = readClasses();
  const isView = name => name === 'ViewObject' || (classes.has(name) && isView(classes.get(name).base));
  const lines = assetFiles('.xml').flatMap(({ file, bundle, path: name }) => {
    if (bundle !== 'resources') return [];
    const components = COMPONENTS.exec(readFileSync(file, 'utf8'))?.[1] ?? '';
    const view = components.split(/\??(?:\s+|$)/).find(name => classes.has(name) && isView(name));
    const path = name.replace(/\.xml$/, '');
    return view ? `    '${path}': import('./${classes.get(view).file}').${view};\n` : [];
  });
  const text = `${HEAD}${lines.join('')}  }\n}\n`;
  if (!existsSync(target) || readFileSync(target, 'utf8') !== text) writeFileSync(target, text);
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) writeViewClasses();
