import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';
import { assetFiles } from '../tools/asset-files.mjs';

// A feature is taken out by deleting its folders in `src/features` and `server/features`. That holds as long as nobody
// else knows it by name; they learn of it by its slots, and in markup by names that end with "?".

/** What the game is made of. Anybody may use these, and none of them can be taken out alone. */
const foundations = new Set(
  [
    'activities advanced-looks bag calendar chat copies drops equipment friends guide guild login mail minigames payments pets',
    'players prize-draws recharge role shop skills stages tasks teams test-login titles town wardrobe',
  ].flatMap(names => names.split(' ')),
);

/** Others read their state by name. Whoever gives that a slot takes the feature from this list. */
const stillKnown = new Set(['arena', 'guild-assist', 'mine', 'study', 'wild-boss']);

/** Who goes only together with what he builds on. */
const buildsOn: Readonly<Record<string, readonly string[]>> = {
  'bird-game': ['home-park'],
  'card-duel': ['home-park'],
  collection: ['summon'],
  'cross-arena': ['arena'],
  fairies: ['halos', 'home-park'],
  fishing: ['home-park'],
  'guild-war': ['artifacts'],
  machinery: ['exchange-mall'],
  manor: ['home-park'],
  mine: ['home-park', 'system-active'],
  practice: ['halos', 'home-park'],
  relics: ['summon'],
  'seven-day-sign-in': ['host-rewards'],
  'solo-boss': ['wild-boss'],
  statue: ['home-park'],
  study: ['home-park'],
  'treasure-hunt': ['exchange-mall'],
  'wild-boss': ['holy-equipment', 'home-park'],
};

const root = join(import.meta.dirname, '..');
const featureOf = (path: string): string => /(?:src|server)\/features\/([^/]+)\//.exec(path)?.[1] ?? '';

const sources = ['src', 'server', 'tests', 'tools'].flatMap(top =>
  readdirSync(join(root, top), { recursive: true, encoding: 'utf8' })
    .filter(name => name.endsWith('.ts') && name !== 'view-classes.d.ts')
    .map(name => {
      const text = readFileSync(join(root, top, name), 'utf8');
      return { path: `${top}/${name}`, text, feature: featureOf(`${top}/${name}`) };
    }),
);

/** Wholes that features add parts to, and the names under which others have them. */
const wholes = { PlayerData: 'playerData', SysData: 'sysData', GameApi: 'gameApi', Player: 'player' };

/** `playerData.wingData`, and whose it is. */
function declaredNames(): Map<string, string> {
  const owners = new Map<string, string>();
  for (const { text, feature } of sources)
    for (const [, type, body = ''] of text.matchAll(/interface (\w+) \{([\s\S]*?)\n {2}\}/g))
      for (const [, name] of body.matchAll(/^ {4}(?:readonly )?(\w+)\??[:(]/gm))
        if (feature) owners.set(`${wholes[type as keyof typeof wholes]}.${name}`, feature);
  return owners;
}

/** Names of other files and of parts of the state, as far as the text has them. */
function* namesIn(path: string, text: string): Generator<[name: string, feature?: string]> {
  for (const [, name = ''] of text.matchAll(/(?:from |import\(|import )'([^']+)'/g)) {
    const file = name.replace(/^#(server\/)?features\//, (_, server) => `${server ?? 'src/'}features/`);
    yield [name, featureOf(name.startsWith('.') ? join(dirname(path), name) : file)];
  }
  const code = text.replace(/\/\*[\s\S]*?\*\/|\/\/.*/g, '');
  for (const [name] of code.matchAll(/\b(?:playerData|sysData|gameApi|player)\??\.\w+/g))
    yield [name.replace('?', '')];
  for (const [, names = '', whole] of code.matchAll(
    /const \{([^;]*?)\} = (playerData|sysData|gameApi|player);/g,
  ))
    for (const [name] of names.matchAll(/\w+/g)) yield [`${whole}.${name}`];
}

/** Components and prefabs that the markup cannot do without. */
function* namesInMarkup(text: string): Generator<string> {
  for (const [, names = ''] of text.matchAll(/(?:component|prefab|row)="([^"]+)"/g))
    yield* names.split(/\s+/).filter(name => !name.endsWith('?'));
}

test('nobody else knows a feature by name', () => {
  const found = new Set<string>();
  const check = (path: string, name: string, owner = '') => {
    const feature = featureOf(path);
    const isFree =
      !owner ||
      owner === feature ||
      foundations.has(owner) ||
      stillKnown.has(owner) ||
      buildsOn[feature]?.includes(owner);
    if (!isFree) found.add(`${path} needs ${owner}: ${name}`);
  };

  const owners = declaredNames();
  for (const { path, text } of sources)
    for (const [name, owner = owners.get(name)] of namesIn(path, text)) check(path, name, owner);

  const markup = assetFiles('.xml').map(({ file, path }) => ({ path: path.slice(0, -'.xml'.length), file }));
  for (const { path, file } of markup) owners.set(path.replace('view/', ''), featureOf(file));
  for (const { text, feature } of sources)
    for (const [, name = ''] of text.matchAll(/^export (?:abstract )?class (\w+)/gm))
      owners.set(name, feature);
  for (const { file } of markup)
    for (const name of namesInMarkup(readFileSync(file, 'utf8')))
      check(file.slice(root.length + 1), name, owners.get(name));

  expect([...found]).toEqual([]);
});
