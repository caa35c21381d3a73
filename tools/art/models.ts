import { readdirSync, readFileSync } from 'node:fs';
import type {
  ClipData,
  ClipKey,
  ClipMark,
  ClipProperty,
  ClipTrack,
  ModelData,
  ModelPart,
} from '#engine/clip-data';
import type { SpineData } from '#engine/motion/spine';
import { resolveIcon } from './icons';

/**
 * Puts models together from assets/models: a family gives the body and its motions, acts give what the motions do to
 * an opponent, and a model names its pictures. A new monster is a line or two in model/monster.json.
 */

const folder = `${import.meta.dirname}/../../assets/models`;

type Change = Partial<Omit<ModelPart, 'name' | 'children'>>;

/** A motion, and the marks as [seconds, method, ...arguments]. */
interface Act {
  motion: string;
  marks?: [time: number, method: string, ...args: (number | string)[]][];
}

interface Acts {
  /** Changes to parts, by name. */
  rest?: Record<string, Change>;
  clips?: Record<string, Act>;
}

interface Family extends Acts {
  like?: string;
  size?: ModelData['size'];
  /** Images that begin with $ are those that the model names; parts whose image it lacks fall away. */
  root?: ModelPart;
  motions?: Record<string, ClipData>;
  /** Looks of a skeleton, by name. */
  skins?: SpineData['skins'];
}

interface Entry extends Family {
  family?: string;
  acts?: string;
  pictures?: Record<string, string>;
  /** Models worn from the start, by the part that carries them. */
  wears?: Record<string, string>;
  scale?: number;
  /** For pictures that look to the left: everybody looks to the right. */
  flip?: boolean;
}

const read = <T>(name: string): T => JSON.parse(readFileSync(`${folder}/${name}.json`, 'utf8'));

/** Later ones win, one entry at a time. */
function join(all: Family[]): Family {
  const rest: Record<string, Change> = {};
  for (const family of all)
    for (const [name, change] of Object.entries(family.rest ?? {})) rest[name] = { ...rest[name], ...change };
  return {
    ...Object.assign({}, ...all),
    rest,
    motions: Object.assign({}, ...all.map(({ motions }) => motions)),
    clips: Object.assign({}, ...all.map(({ clips }) => clips)),
    skins: Object.assign({}, ...all.map(({ skins }) => skins)),
  };
}

function readFamily(name: string): Family {
  const family = read<Family>(`families/${name}`);
  return family.like ? join([readFamily(family.like), family]) : family;
}

/** An entry whose name holds # stands for six, one of each quality. */
function* ranked(entries: Record<string, Entry>): Iterable<[string, Entry]> {
  for (const [name, entry] of Object.entries(entries)) {
    if (!name.includes('#')) yield [name, entry];
    else
      for (let rank = 1; rank <= 6; rank++)
        yield [name.replace('#', `${rank}`), JSON.parse(JSON.stringify(entry).replaceAll('#', `${rank}`))];
  }
}

/** Bodies speed up and slow down: where a motion names no easing, it is not linear. */
const eased = (track: ClipTrack): ClipTrack =>
  Object.fromEntries(
    Object.entries(track as Record<ClipProperty, ClipKey[]>).map(([property, keys]) => [
      property,
      keys.map(
        ([time, value, easing = 'sineInOut'], i): ClipKey => (i ? [time, value, easing] : [time, value]),
      ),
    ]),
  );

class Builder {
  readonly names = new Set<string>();

  readonly #entry: Entry;
  readonly #rest: Record<string, Change>;
  readonly #worn: (name: string) => ModelPart;

  constructor(entry: Entry, rest: Record<string, Change>, worn: (name: string) => ModelPart) {
    this.#entry = entry;
    this.#rest = rest;
    this.#worn = worn;
  }

  part(part: ModelPart): ModelPart | undefined {
    const { pictures = {}, wears = {}, flip } = this.#entry;
    const built: ModelPart = { ...part, ...this.#rest[part.name] };
    if (built.image?.startsWith('$')) {
      const image = pictures[built.image.slice(1)];
      if (!image) return undefined;
      built.image = image;
    }
    if (built.image) {
      const found = resolveIcon(built.image);
      if ('error' in found) throw new Error(found.error);
    }
    if (this.names.has(part.name)) throw new Error(`Two parts "${part.name}"`);
    this.names.add(part.name);
    if (flip && part.name === 'body') built.scale = [-1, 1];
    const children = (part.children ?? []).flatMap(child => this.part(child) ?? []);
    const model = wears[part.name];
    if (model) children.push({ ...this.#worn(model), name: `${part.name}Worn` });
    if (children.length) built.children = children;
    return built;
  }

  clip(motion: ClipData, marks: Act['marks']): ClipData {
    const own = Object.entries(motion.tracks).filter(([name]) => this.names.has(name));
    const tracks = Object.fromEntries(own.map(([name, track]) => [name, eased(track)]));
    const clip: ClipData = { ...motion, tracks };
    if (!marks) return clip;
    clip.marks = marks.map(
      ([time, method, ...args]): ClipMark => ({ time, method, ...(args.length && { args }) }),
    );
    clip.marks.sort((a, b) => a.time - b.time);
    if (clip.marks.at(-1)!.time > clip.length) throw new Error('A mark lies behind the end of its clip');
    return clip;
  }
}

function build(entry: Entry, worn: (name: string) => ModelPart): SpineData {
  const shared = [
    ...(entry.family ? [readFamily(entry.family)] : []),
    ...(entry.acts ? [read<Record<string, Acts>>('acts')[entry.acts] ?? {}] : []),
  ];
  const { root, size = [0, 0], rest = {}, motions = {}, clips = {}, skins = {} } = join([...shared, entry]);
  if (!root) throw new Error('No root part');
  const builder = new Builder(entry, rest, worn);
  const scale = entry.scale ?? 1;
  const whole = builder.part(root)!;
  if (scale !== 1) whole.scale = scale;
  return {
    size: [Math.round(size[0] * scale), Math.round(size[1] * scale)],
    root: whole,
    clips: Object.fromEntries(
      Object.entries(clips).map(([name, { motion, marks }]) => {
        const found = motions[motion];
        if (!found) throw new Error(`Clip "${name}" names no known motion "${motion}"`);
        return [name, builder.clip(found, marks)];
      }),
    ),
    ...(Object.keys(skins).length > 0 && { skins }),
  };
}

function buildAll(entries: Iterable<[string, Entry]>, worn: (name: string) => ModelPart) {
  const models: Record<string, SpineData> = {};
  for (const [name, entry] of entries) {
    try {
      models[name] = build(entry, worn);
    } catch (error) {
      throw new Error(`Model "${name}": ${error instanceof Error ? error.message : error}`);
    }
  }
  return models;
}

/** Kinds that the game asks for as effects. */
const EFFECTS = new Set(['halo']);

/**
 * Of these there is one for each quality that the player may choose, told apart by the end of its name. The simplest
 * stands still.
 */
const QUALITIES = /^(effect\/halo|model\/godequip)\//;

/** All models by path, such as "model/pet/fox". */
export function loadModels(): Record<string, ModelData> {
  const entries = new Map<string, Entry>();
  for (const file of readdirSync(`${folder}/model`).sort()) {
    const kind = file.replace('.json', '');
    const place = EFFECTS.has(kind) ? 'effect' : 'model';
    for (const [name, entry] of ranked(read(`model/${kind}`))) entries.set(`${place}/${kind}/${name}`, entry);
  }
  const models: Record<string, ModelData> = buildAll(entries, name => {
    const root = entries.get(`model/${name}`)?.root;
    if (!root) throw new Error(`No model "${name}" to wear`);
    return root;
  });
  for (const [path, model] of Object.entries(models)) {
    if (!QUALITIES.test(path)) continue;
    models[`${path}_JJ`] = model;
    models[`${path}_MN`] = { ...model, clips: {} };
  }
  return models;
}

/** Skeletons by path, such as "spine/spirit_fire": models with skins, whose clips play on tracks. */
export function loadSpines(): Record<string, SpineData> {
  const entries = Object.entries(read<Record<string, Entry>>('spine'));
  return buildAll(
    entries.map(([name, entry]) => [`spine/${name}`, entry]),
    name => {
      throw new Error(`Skeletons wear nothing, not even "${name}"`);
    },
  );
}

/** The pictures that models are made of, for the atlas of their bundle. */
export function modelPictures(models: Iterable<SpineData>): string[] {
  const names = new Set<string>();
  const collect = ({ image, children = [] }: ModelPart): void => {
    if (image) names.add(image);
    children.forEach(collect);
  };
  for (const { root, skins = {} } of models) {
    collect(root);
    for (const skin of Object.values(skins)) for (const image of Object.values(skin)) names.add(image);
  }
  return [...names].sort();
}
