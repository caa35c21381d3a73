/*
 * Checks the generated view declarations against the components as they are really registered. The
 * generator finds views by reading source text with patterns, while the test loads the classes and
 * asks them for their ancestry, so a class or markup that the patterns miss shows up as a
 * difference.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { componentClass } from '#engine/registry';
import { ViewObject } from '#ui/views/view-object';
import { loadComponents } from './markup/components';
import { readMarkup } from './markup/library';
import { Problems } from './markup/problems';
import { writeViewClasses } from './view-classes.mjs';

const root = `${import.meta.dirname}/..`;

test('the types know every view that can be opened by its path', async () => {
  // Writes the file anew first, so that a stale one cannot decide the result.
  writeViewClasses();
  const written = readFileSync(`${root}/src/view-classes.d.ts`, 'utf8');
  const known = [...written.matchAll(/'(.+)': import\('.+'\)\.(\w+);/g)].map(([, path, name]) => [
    path,
    name,
  ]);
  // Classes can be looked up by name only after their modules have been loaded.
  await loadComponents();
  const views = readMarkup(new Problems()).flatMap(({ bundle, path, root }) => {
    const names = root?.attributes.get('component')?.value.split(/\s+/) ?? [];
    const view = names.find(name => componentClass(name)?.prototype instanceof ViewObject);
    return view && bundle === 'resources' ? [[path, view]] : [];
  });
  // Order counts as well: both sides have to list the markup files in the same sequence.
  expect(known).toEqual(views);
});
