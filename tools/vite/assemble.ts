/*
 * Gathers everything the game loads into bundles: compiled markup, maps, models, spines, sounds,
 * tables and the pictures that any of these name. Sources are read first, because the library
 * needs to know where each asset lies before prefabs can be compiled against it. All steps then
 * add to one `BundleWriter` and most report to one `Problems`, so a single run collects the faults
 * of many files. Writing comes last and receives both the full tables and the list of faults.
 */
import { readFileSync } from 'node:fs';
import type { NodeData } from '#engine/prefab-data';
import { resolveIcon } from '../art/icons';
import { kitNames } from '../art/kit';
import { defencePrefabs, modelPrefabs } from '../art/model-prefabs';
import { loadModels, loadSpines, modelPictures } from '../art/models';
import { buildSounds } from '../art/sounds';
import { assetFiles, tableFiles } from '../asset-files.mjs';
import { fightEffects } from '../fight/effects';
import { fieldAround } from '../fight/field';
import { compile } from '../markup/compile';
import { loadComponents } from '../markup/components';
import { isMap, Library, readMarkup } from '../markup/library';
import { readMap } from '../markup/map';
import { TAP } from '../markup/part';
import { Problems } from '../markup/problems';
import { readTables } from '../tables/read-tables';
import { type BundleFiles, BundleWriter } from './bundle-writer';
import { COMMON, EFFECTS, FIGHTERS, ownerOf } from './sheets';

export { inputs } from './inputs';

/** For what several bundles use and no markup places. */
const SHARED = 'resources';

/** Texts in tables that name a picture. */
const PICTURE = /^(emoji|big|skill|part|scene|kit)\/[\w-]+([#@]\w+)?$/;

/** Makes all bundles, and lists the faults of what they are made of. */
export async function assemble(): Promise<BundleFiles> {
  const failures = await loadComponents();
  const problems = new Problems();
  const bundles = new BundleWriter();
  const markup = readMarkup(problems);
  const models = loadModels();
  const spines = loadSpines();
  const sounds = await buildSounds();
  // The server knows all stages, and tells the client of the one that its player is at.
  const allTables = readTables();
  // Only this reduced copy goes into the data bundle; `allTables`, stages included, is handed to
  // the writer at the end.
  const { lordLevelRef: _, ...tables } = allTables;
  // Tells the library, by kind and path, which bundle holds the assets that do not come from
  // markup. The bundles here must match those used in the calls that add these assets below.
  const others = {
    model: placed(models, SHARED),
    spine: placed(spines, SHARED),
    audio: placed(sounds, SHARED),
    json: new Map([['data', 'data']]),
  };
  const library = new Library(markup, others, { ...models, ...spines });

  const addPicture = (bundle: string, picture: string, file: string, path?: string) => {
    const found = resolveIcon(picture);
    // Tables and picture lists are searched without positions, so a picture that cannot be
    // resolved is reported at the start of its file.
    if ('error' in found) problems.add({ file, line: 1, column: 1 }, found.error);
    else bundles.addPicture(bundle, picture, ownerOf(file), path);
  };
  for (const file of markup.filter(isMap)) {
    const map = readMap(file.root!, problems);
    bundles.addJson(file.bundle, 'maps', file.path, map);
    addPicture(file.bundle, map.image, file.file!);
  }
  for (const file of library.prefabs) {
    const compiled = compile(file, library, problems);
    // A prefab that does not compile is left out, and the loop goes on to the others.
    if (!compiled) continue;
    // The screen of a fight comes with the field that it lies over.
    const prefab = file.path.startsWith('fight/') ? fieldAround(compiled.name, compiled) : compiled;
    bundles.addJson(file.bundle, 'prefabs', file.path, prefab);
    // Read from the finished prefab, so pictures of a field put around a fight are included.
    for (const picture of ownPictures(prefab.root))
      bundles.addPicture(file.bundle, picture, ownerOf(file.file!));
  }
  // Kit pictures go into the main bundle whether or not a prefab there names them.
  for (const picture of kitNames())
    if (picture.startsWith('kit/')) bundles.addPicture('main', picture, COMMON);
  for (const [path, model] of Object.entries(models)) bundles.addJson(SHARED, 'models', path, model);
  for (const [path, spine] of Object.entries(spines)) bundles.addJson(SHARED, 'spines', path, spine);
  for (const [path, prefab] of Object.entries({ ...modelPrefabs(models), ...fightEffects() }))
    bundles.addJson(SHARED, 'prefabs', path, prefab);
  for (const [path, prefab] of Object.entries(defencePrefabs(models, tables)))
    bundles.addJson('tower_defence', 'prefabs', path, prefab);
  // Decides the sheet by path: what lies under `model/effect/` goes with the effects, all else
  // with the fighters.
  for (const [path, model] of Object.entries({ ...models, ...spines }))
    for (const picture of modelPictures([model]))
      bundles.addPicture(SHARED, picture, path.startsWith('model/effect/') ? EFFECTS : FIGHTERS);
  for (const [path, sound] of Object.entries(sounds)) bundles.addSound(SHARED, path, sound);
  // The loop above has already put this sound into the shared bundle; here it is added once more
  // to the bundle that TAP names.
  bundles.addSound(TAP.bundle, TAP.path, sounds[TAP.path]!);
  // In one file: the start waits for all of them.
  bundles.addJson('data', 'json', 'data', tables);
  // Tables name pictures in plain texts, so each value of the files is searched for something that
  // looks like a picture's name.
  for (const file of tableFiles())
    for (const picture of picturesIn(JSON.parse(readFileSync(file, 'utf8'))))
      addPicture(SHARED, picture, file);
  for (const { file, bundle, pictures } of readPictures()) {
    for (const [path, picture] of Object.entries(pictures)) {
      // The extra path keeps the name under which the game asks for the picture, which may differ
      // from the picture's own.
      addPicture(bundle, picture, file, path);
    }
  }
  const faults = problems.lines();
  // Failures from loading components are passed on only beside faults in the sources; with no
  // faults the list is empty.
  return bundles.write(allTables, faults.length > 0 ? [...faults, ...failures] : []);
}

const placed = (assets: Record<string, unknown>, bundle: string) =>
  new Map(Object.keys(assets).map(path => [path, bundle]));

/** `pictures.json` of a bundle says which pictures the game finds under names of its own. */
function readPictures(): { file: string; bundle: string; pictures: Record<string, string> }[] {
  return assetFiles('pictures.json').map(({ file, bundle }) => {
    return { file, bundle, pictures: JSON.parse(readFileSync(file, 'utf8')) };
  });
}

/** Those that lie in the prefab's own bundle. */
function ownPictures({ components = [], children = [] }: NodeData): string[] {
  // An asset entry may be a single one or a list, and `flat` evens that out.
  const assets = components.flatMap(component => Object.values(component.assets ?? {}).flat());
  // A frame that names a bundle lies elsewhere and must not be packed into this one again.
  const own = assets.filter(({ kind, bundle }) => kind === 'frame' && !bundle).map(({ path }) => path);
  return [...own, ...children.flatMap(ownPictures)];
}

function picturesIn(data: unknown): string[] {
  // The pattern spans the whole text: 'emoji/fox' counts as a picture, while a sentence that
  // mentions it does not.
  if (typeof data === 'string') return PICTURE.test(data) ? [data] : [];
  // Goes through lists and objects to any depth, looking at values but not at keys; null has to be
  // excluded because its type is 'object' too.
  return typeof data === 'object' && data !== null ? Object.values(data).flatMap(picturesIn) : [];
}
