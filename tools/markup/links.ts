import { AudioClip, JsonAsset, SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import type { AssetKind, AssetRef } from '#engine/prefab-data';
import type { RefSpec, RefTarget } from '#engine/refs';
import type { Spot } from './build';
import { classInfo } from './classes';
import type { Part, PartComponent } from './part';
import type { Place, Problems } from './problems';

/** A name that the markup gives to a part or an asset, for the nearest component around that asks for it. */
export type Reference = { name: string; spot: Spot; at: Place } & ({ part: Part } | { asset: AssetRef });

type Target = Part | PartComponent | AssetRef;

/**
 * Fills the references of all components named in a file. `written` are the parts that stand for elements. Where faulty
 * elements have been left out, it can't be said what is missing.
 */
export function connect(
  spots: readonly Spot[],
  references: readonly Reference[],
  written: ReadonlySet<Part>,
  problems: Problems,
  isWhole: boolean,
): void {
  const filled = new Map<PartComponent, Map<string, Target[]>>();
  for (const reference of references) {
    for (const { component, spec } of ownersOf(reference, problems)) {
      const own = filled.get(component) ?? new Map<string, Target[]>();
      filled.set(component, own);
      const before = own.get(reference.name) ?? [];
      const target = 'asset' in reference ? reference.asset : find(reference.part, spec.target, written);
      const isRight = !!target && fits(target, spec.target);
      own.set(reference.name, isRight ? [...before, target] : before);
      const field = `${component.type}.${reference.name}`;
      if (!isRight)
        problems.add(reference.at, `${field} wants ${article(spec.target.name)}, which this is not`);
      else if (before.length > 0 && spec.kind !== 'list') {
        problems.add(reference.at, `${field} is one thing, and there is one already`);
      }
    }
  }
  for (const { own, marks } of spots) {
    for (const { info, component, at } of own) {
      for (const [name, spec] of info.refs) {
        const targets = filled.get(component)?.get(name);
        if (targets) set(component, name, spec, targets);
        else if (!setMarked(component, name, spec, marks) && spec.kind !== 'optional' && isWhole) {
          problems.add(at, `${info.name} needs ref="${name}" on ${article(spec.target.name)}`);
        }
      }
      for (const target of boundBy(component)) {
        target.isExample ??= true;
        // Code fills a piece of the kit through the piece's own component.
        for (const text of boundBy(target)) text.isExample ??= true;
      }
    }
  }
}

/** The components to which it refers; a faulty reference leads to none. */
const boundBy = ({ refs = {} }: PartComponent) =>
  Object.values(refs)
    .flat()
    .filter((target): target is PartComponent => !!target && !('children' in target));

/** Those on the nearest element around that ask for the name; components of the element itself come last. */
function ownersOf({ name, spot, at }: Reference, problems: Problems) {
  const known: string[] = [];
  const around: Spot[] = [];
  for (let outer = spot.outer; outer; outer = outer.outer) around.push(outer);
  for (const { own, hasUnknown } of [...around, spot]) {
    const owners = own.flatMap(({ info, component }) => {
      const spec = info.refs.get(name);
      return spec ? [{ component, spec }] : [];
    });
    if (owners.length > 0 || hasUnknown) return owners;
    for (const { info } of own) known.push(...info.refs.keys());
  }
  if ([...around, spot].some(({ lacksSome }) => lacksSome)) return [];
  problems.addUnknown(at, 'reference', name, known);
  return [];
}

function set(component: PartComponent, name: string, spec: RefSpec, targets: Target[]): void {
  if (targets.some(isAsset)) {
    const assets = targets as AssetRef[];
    component.assets = { ...component.assets, [name]: spec.kind === 'list' ? assets : assets[0]! };
    return;
  }
  const parts = targets as (Part | PartComponent)[];
  component.refs = { ...component.refs, [name]: spec.kind === 'list' ? parts : parts[0]! };
}

/** What of a part is meant: itself, a component or asset of it, or else one of what the element put inside. */
export function find(part: Part, type: RefTarget<unknown>, written: ReadonlySet<Part>): Target | undefined {
  if (type === Node) return part;
  const own = part.components.find(component => fits(component, type));
  if (own) return own;
  for (const { assets = {} } of part.components) {
    const asset = Object.values(assets)
      .flat()
      .find(asset => fits(asset, type));
    if (asset && !isA(type, Component)) return asset;
  }
  for (const child of part.children) {
    const inside = written.has(child) ? undefined : find(child, type, written);
    if (inside) return inside;
  }
  return undefined;
}

const assetClasses: Partial<Record<AssetKind, RefTarget<unknown>>> = {
  frame: SpriteFrame,
  prefab: Prefab,
  audio: AudioClip,
  json: JsonAsset,
};

function fits(target: Target, type: RefTarget<unknown>): boolean {
  if (isAsset(target)) return assetClasses[target.kind] === type;
  if ('children' in target) return type === Node;
  const info = classInfo(target.type);
  return !!info && isA(info.type, type);
}

const isAsset = (target: Target): target is AssetRef => 'kind' in target;

const isA = (type: RefTarget<unknown>, base: RefTarget<unknown>) =>
  type === base || type.prototype instanceof base;

const article = (name: string) => `${/^[AEIO]/.test(name) ? 'an' : 'a'} ${name}`;

/** The pieces of an element of the kit by their marks, which are gone afterwards. */
export function takeMarks(root: Part): Map<string, Part[]> {
  const marks = new Map<string, Part[]>();
  const collect = (part: Part) => {
    for (const child of part.children) {
      if (child.mark) marks.set(child.mark, [...(marks.get(child.mark) ?? []), child]);
      child.mark = undefined;
      collect(child);
    }
  };
  collect(root);
  return marks;
}

/** Components that an element of the kit brings along get the pieces that are marked with their references. */
export function connectMarks(root: Part, marks: ReadonlyMap<string, Part[]>): void {
  for (const component of root.components) {
    for (const [name, spec] of classInfo(component.type)?.refs ?? []) {
      const given = component.refs?.[name] ?? component.assets?.[name];
      if (given || setMarked(component, name, spec, marks) || spec.kind === 'optional') continue;
      throw new Error(`${component.type} on <${root.name}> of the kit lacks ${name}`);
    }
  }
}

function setMarked(
  component: PartComponent,
  name: string,
  spec: RefSpec,
  marks: ReadonlyMap<string, Part[]>,
): boolean {
  const targets = marks.get(name)?.flatMap(part => find(part, spec.target, new Set()) ?? []);
  if (!targets?.length) return false;
  set(component, name, spec, targets);
  return true;
}
