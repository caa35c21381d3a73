import { statSync } from 'node:fs';
import { componentNames } from '#engine/registry';
import { assetFiles, homeFiles, tableFiles } from '../asset-files.mjs';
import { classInfo } from '../markup/classes';
import { loadComponents } from '../markup/components';

/**
 * What the bundles are made of, beside the tools: files, and of the game's code only what markup sees of its classes.
 * Most changes of that code leave it as it is.
 */
export async function inputs(): Promise<string> {
  const failures = await loadComponents();
  const classes = componentNames().map(name => {
    const { type, refs, methods, settings } = classInfo(name)!;
    const asked = Array.from(refs, ([field, { kind, target }]) => [field, kind, target.name]);
    const kinds = Array.from(settings, ([field, value]) => [field, typeof value]);
    return [name, basesOf(type), asked, methods, kinds];
  });
  const files = assetFiles('').map(({ file }) => file);
  const stamps = [...files, ...tableFiles(), ...homeFiles(), 'package-lock.json'].map(file => {
    const { mtimeMs, size } = statSync(file);
    return [file, mtimeMs, size];
  });
  return JSON.stringify([failures, classes, stamps]);
}

function basesOf(type: object): string[] {
  const base = Object.getPrototypeOf(type);
  return base?.name ? [base.name, ...basesOf(base)] : [];
}
