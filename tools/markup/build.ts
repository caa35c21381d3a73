/*
 * Turns the parsed elements of one file into a tree of parts. The walk goes depth first and builds
 * what stands inside an element before the element itself, so that its `build` gets finished
 * parts. References are only gathered on the way and handed to `connect` after the walk, when all
 * spots exist. Faults of the markup are added to `problems` instead of being thrown, and steps
 * learn of them by comparing the length of that list. A prefab inside another one gets a builder
 * of its own.
 */
import type { AssetKind, AssetRef } from '#engine/prefab-data';
import { type ClassInfo, classInfo } from './classes';
import { type Common, common, type ElementType } from './element';
import { elements } from './elements';
import { type Kind, Misfit } from './kinds';
import { dot } from './kit/red';
import type { Library, MarkupFile } from './library';
import { connect, connectMarks, type Reference, takeMarks } from './links';
import { giveRoom, type Part, type PartClick, type PartComponent } from './part';
import type { Place, Problems } from './problems';
import type { SourceElement } from './source';

/** A written element with what has become of it. */
export interface Spot {
  source: SourceElement;
  /**
   * Null for the root. The search for the method of a click climbs along this chain.
   */
  outer: Spot | null;
  /** Named in `component`. */
  own: { info: ClassInfo; component: PartComponent; at: Place }[];
  /** Names an unknown component, which may have the fields that the known ones lack. */
  hasUnknown: boolean;
  /** Names a component that may be missing, and is: references that no other one wants were meant for it. */
  lacksSome: boolean;
  /**
   * Not there yet while the elements inside are built, which is why a click names a spot as its
   * target and not a part.
   */
  part?: Part;
  /** What an element of the kit calls its pieces. */
  marks: Map<string, Part[]>;
}

/** Ends the name of what belongs to a feature that can be taken out. */
const MAY_BE_MISSING = /\?$/;

/** Which setting of a component holds its bindings; other parts get a button. */
const bindings: Record<string, string> = {
  Button: 'clicks',
  AudioButton: 'clicks',
  Toggle: 'checks',
  EditBox: 'changes',
  Slider: 'slides',
};

/** The parts of a file, with all references set; sizes and places are still open. */
export function build(
  file: MarkupFile,
  library: Library,
  problems: Problems,
  within: MarkupFile[] = [],
): Part | null {
  // `within` holds the files around this one, outermost first, so that a prefab that comes back to
  // one of them is noticed.
  return file.root && new Builder(file, library, problems, within).run(file.root);
}

/**
 * Good for one run: its lists are filled during the walk and not emptied.
 */
class Builder {
  #references: Reference[] = [];
  /** Parts that stand for written elements. */
  #written = new Set<Part>();
  /**
   * In the order in which the elements end, so what stands inside comes before its container.
   */
  #spots: Spot[] = [];

  constructor(
    readonly file: MarkupFile,
    readonly library: Library,
    readonly problems: Problems,
    readonly within: MarkupFile[],
  ) {}

  run(root: SourceElement): Part | null {
    // The list may hold earlier faults from the caller, so only its growth says something about
    // this file.
    const before = this.problems.list.length;
    const part = this.#element(root, null);
    if (!part) return null;
    const isWhole = this.problems.list.length === before;
    // Wins over a name taken from `ref`: without `name`, the root of "view/rewardView" is called
    // "rewardView".
    if (!root.attributes.has('name')) part.name = this.file.path.split('/').at(-1)!;
    connect(this.#spots, this.#references, this.#written, this.problems, isWhole);
    return part;
  }

  /**
   * Null means that no part comes of it, and the container leaves it out of its content. That goes
   * for assets, prefabs that may be missing and are, unknown tags and attributes that do not fit.
   */
  #element(source: SourceElement, outer: Spot | null): Part | null {
    const spot: Spot = { source, outer, own: [], hasUnknown: false, lacksSome: false, marks: new Map() };
    const type = elements[source.tag];
    if (source.tag === 'asset') return this.#asset(spot);
    if (source.tag === 'use' && this.#isLeftOut(source)) return null;
    // No return yet: what stands inside is still built, so that its faults are told in the same
    // run.
    if (!type)
      this.problems.addUnknown(source.at, 'element', source.tag, [...Object.keys(elements), 'asset']);
    // Has to come before the children, whose clicks look for methods in the components of this
    // spot.
    this.#takeComponents(spot);
    // Taken before the children add their spots, so that `before` cannot find an element inside
    // this one. With a count of 3 it searches the spots 0 to 2, from the last to the first.
    const countBefore = this.#spots.length;
    const content = source.children.flatMap(child => this.#element(child, spot) ?? []);
    if (!type) return null;
    if (!type.holds && content[0])
      this.problems.add(content[0].at ?? source.at, `nothing can stand in <${source.tag}>`);

    // Counted anew after the children: a fault inside does not keep this element from being built,
    // but one in its own attributes does.
    const before = this.problems.list.length;
    const values = this.#read(spot, type.attributes, true);
    const shared = this.#read(spot, common, false) as Common;
    if (this.problems.list.length > before) return null;
    const part = type.build(values, content, {
      click: (method, data) => this.#click(spot, method, data),
      prefab: path => this.#use(spot, path),
      asset: (kind, path) => this.#assetOf(kind, path, source.at),
      model: path => ({
        asset: this.#assetOf(path.startsWith('spine/') ? 'spine' : 'model', path, source.at),
        size: this.library.models[path]?.size ?? [1, 1],
      }),
      before: tag => this.#spots.slice(0, countBefore).findLast(({ source }) => source.tag === tag)?.part,
      report: fault => this.problems.add(source.at, fault),
    });
    spot.part = part;
    spot.marks = takeMarks(part);
    if (source.tag !== 'use') connectMarks(part, spot.marks);
    part.at = source.at;
    this.#written.add(part);
    this.#spots.push(spot);
    // The same objects as in `spot.own`, not copies, so settings given to them later show in both
    // places.
    part.components.push(...spot.own.map(({ component }) => component));
    // Comes before the settings, because a click can add a Button, which is then among the
    // components that attributes are offered to.
    this.#applyCommon(spot, part, shared);
    this.#applySettings(spot, part, type);
    return part;
  }

  /** Attributes by their kinds; what does not fit is reported and gets its usual value. */
  #read(spot: Spot, kinds: Record<string, Kind<unknown>>, own: boolean): Record<string, unknown> {
    const { attributes, at, tag } = spot.source;
    const values: Record<string, unknown> = {};
    for (const [name, kind] of Object.entries(kinds)) {
      const written = attributes.get(name);
      // Set first, so that there is a value for each kind even if the attribute is missing or does
      // not fit.
      values[name] = kind.usual;
      if (!written) {
        if (own && 'needed' in kind) this.problems.add(at, `<${tag}> needs the attribute ${name}`);
        continue;
      }
      try {
        values[name] = kind.read(written.value);
      } catch (error) {
        // A `Misfit` is the fault of the markup; anything else is an error in the program and goes
        // on up.
        if (!(error instanceof Misfit)) throw error;
        this.problems.add(written.at, `${name}: ${error.message}`);
      }
    }
    return values;
  }

  #takeComponents(spot: Spot): void {
    const written = spot.source.attributes.get('component');
    for (const word of written?.value.split(/\s+/).filter(Boolean) ?? []) {
      // The question mark matters only for a class that is not found. If "A B?" names two unknown
      // classes, A is reported, while B just sets `lacksSome`.
      const name = word.replace(MAY_BE_MISSING, '');
      const info = classInfo(name);
      if (info) {
        spot.own.push({ info, component: { type: name }, at: written!.at });
        continue;
      }
      if (name !== word) {
        spot.lacksSome = true;
        continue;
      }
      spot.hasUnknown = true;
      this.problems.addUnknown(written!.at, 'component', name, this.library.components);
    }
  }

  #applyCommon(spot: Spot, part: Part, values: Common): void {
    const { name, ref, active, opacity, width, height, grow, scale, angle } = values;
    const names = ref.split(/\s+/).filter(Boolean);
    // With `ref="title label"` and no `name`, the part is called "title" and gets two references.
    part.name = name || names[0] || part.name;
    // Left out, the width keeps what the element has chosen; a number also ends its filling.
    if (width !== undefined) part.fillWidth = width === 'fill';
    if (height !== undefined) part.fillHeight = height === 'fill';
    if (typeof width === 'number') part.width = width;
    if (typeof height === 'number') part.height = height;
    if (grow) part.grow = true;
    if (values.pin) part.pin = values.pin;
    // A margin counts only together with a pin, be it written or set by the element.
    if (part.pin && values.margin) part.pin = { ...part.pin, x: values.margin[0], y: values.margin[1] };
    // Comes after pin and margin and replaces both.
    if (values.at) {
      part.point = values.at;
      part.pin = { across: 'center', down: 'middle', x: 0, y: 0 };
      part.roams = true;
    }
    // Copied before it is changed, so that the object the element put there stays as it is.
    part.node = { ...part.node };
    if (!active) part.node.active = false;
    // Compared with undefined because 0 is a value that can be asked for.
    if (opacity !== undefined) part.node.opacity = opacity;
    if (scale !== undefined) part.node.scale = scale;
    if (angle !== undefined) part.node.angle = angle;
    if (!active || ref) part.comesAndGoes = true;
    for (const one of names) this.#references.push({ name: one, part, spot, at: placeOf(spot, 'ref') });
    if (values.click) {
      giveRoom(part);
      this.#bind(part, this.#click(spot, values.click, values.data));
    }
    if (values.red) this.#addDot(spot, part, values.red);
    // Reaches the components of the element and its pieces, but not those of written elements
    // inside.
    if (values.stands)
      for (const component of ownComponents(part, this.#written)) component.isExample = false;
  }

  #bind(part: Part, clicks: PartClick[]): void {
    // The one type that is also looked for among the pieces. After that a Button is added to the
    // part itself.
    const isEditBox = ({ type }: PartComponent) => type === 'EditBox';
    let target =
      part.components.find(({ type }) => type in bindings) ??
      ownComponents(part, this.#written).find(isEditBox);
    if (!target) {
      target = { type: 'Button' };
      part.components.push(target);
    }
    // For a Toggle the clicks go to `checks`, for an added Button to `clicks`. Other bindings of
    // the component stay.
    target.clicks = { ...target.clicks, [bindings[target.type]!]: clicks };
  }

  #addDot(spot: Spot, part: Part, name: string): void {
    const red = dot();
    // Hidden from the start; the reference below is how a component gets hold of it.
    red.node = { active: false };
    red.name = name;
    (part.corner ?? part).children.push(red);
    this.#references.push({ name, part: red, spot, at: placeOf(spot, 'red') });
  }

  /** Attributes that the element itself does not know belong to its components. */
  #applySettings(spot: Spot, part: Part, type: ElementType): void {
    const infos = ownComponents(part, this.#written).flatMap(component => {
      const info = classInfo(component.type);
      return info ? [{ component, settings: info.settings }] : [];
    });
    for (const [name, { value, at }] of spot.source.attributes) {
      // These names come first, so a field of a component that is called `width` or `name` cannot
      // be set here.
      if (name in type.attributes || name in common) continue;
      // The first component with such a field gets the value, the others keep theirs.
      const owner = infos.find(({ settings }) => settings.has(name));
      if (!owner) {
        // The missing component may be the one that has this field, so nothing is reported.
        if (spot.lacksSome) continue;
        const known = infos.flatMap(({ settings }) => [...settings.keys()]);
        this.problems.addUnknown(at, `attribute of <${spot.source.tag}>`, name, [
          ...Object.keys(type.attributes),
          ...Object.keys(common),
          ...known,
        ]);
        continue;
      }
      // The value in a new component decides the type: where that is 5, "7" becomes the number 7
      // and "abc" is reported.
      const set = settingOf(value, owner.settings.get(name)!);
      if (set === undefined)
        this.problems.add(at, `${name}: "${value}" is no ${typeof owner.settings.get(name)}`);
      else owner.component.props = { ...owner.component.props, [name]: set };
    }
  }

  #click(spot: Spot, method: string, data = ''): PartClick[] {
    if (!method) return [];
    const known: string[] = [];
    let isMissing = false;
    // Begins at the element itself and goes outwards; the nearest component with the method wins.
    for (let around: Spot | null = spot; around; around = around.outer) {
      for (const { info } of around.own) {
        if (info.methods.includes(method)) return [{ target: around, component: info.name, method, data }];
        known.push(...info.methods);
      }
      // The unknown component may have the method and has been reported already, so a second fault
      // would only mislead.
      if (around.hasUnknown) return [];
      // Does not end the search, as a component further out may have the method. It only silences
      // the report if none does.
      isMissing ||= around.lacksSome;
    }
    if (isMissing) return [];
    this.problems.addUnknown(placeOf(spot, 'click'), 'method', method, known);
    return [];
  }

  #isLeftOut({ attributes }: SourceElement): boolean {
    const path = attributes.get('prefab')?.value ?? '';
    return (
      MAY_BE_MISSING.test(path) && !this.library.find(path.replace(MAY_BE_MISSING, ''), this.file.bundle)
    );
  }

  #use(spot: Spot, written: string): Part {
    const path = written.replace(MAY_BE_MISSING, '');
    // Stands in after a fault has been reported, so that the element can still be built.
    const nothing: Part = { name: 'nothing', components: [], children: [] };
    const at = placeOf(spot, 'prefab');
    const file = this.library.find(path, this.file.bundle);
    if (!file) {
      this.problems.addUnknown(at, 'prefab', path, this.library.names);
      return nothing;
    }
    // `within` does not hold the current file, hence both tests. If a uses b and b uses a, the
    // builder of b finds a in `within`.
    if (file === this.file || this.within.includes(file)) {
      this.problems.add(at, `${path} contains itself`);
      return nothing;
    }
    // The faults of the other file are told when it is built for itself.
    return build(file, this.library, this.problems, [...this.within, this.file]) ?? nothing;
  }

  /** Not a part of the picture: a reference to something that the component makes use of later. */
  #asset(spot: Spot): null {
    const { attributes, at } = spot.source;
    const name = attributes.get('ref');
    // Exactly one attribute may stand beside `ref`; a second one ends up in `more` and is a fault.
    const [kind, ...more] = [...attributes.keys()].filter(key => key !== 'ref');
    if (!name || !kind || more.length > 0 || !Object.hasOwn(assetKinds, kind)) {
      this.problems.add(at, `<asset> needs ref and one of ${Object.keys(assetKinds).join(', ')}`);
      return null;
    }
    const { value: written, at: there } = attributes.get(kind)!;
    if (kind === 'prefab' && this.#isLeftOut(spot.source)) return null;
    const value = written.replace(MAY_BE_MISSING, '');
    const asset = this.#assetOf(assetKinds[kind as keyof typeof assetKinds], value, there);
    this.#references.push({ name: name.value, asset, spot, at: name.at });
    return null;
  }

  #assetOf(kind: AssetKind, path: string, at: Place): AssetRef {
    const asset = this.library.asset(kind, path, this.file.bundle);
    // A string is the message of a fault. The reference returned after it only lets the build go
    // on, since `compile` gives no prefab once a fault was added.
    if (typeof asset !== 'string') return asset;
    this.problems.add(at, asset);
    return { kind, path };
  }
}

/** Of an element and of the pieces that it consists of, without what stands inside. */
function ownComponents(part: Part, written: ReadonlySet<Part>): PartComponent[] {
  // The parts of a used prefab were noted by another builder, so they count as pieces here, and
  // attributes of `<use>` reach the components inside it.
  const pieces = part.children.filter(child => !written.has(child));
  return [...part.components, ...pieces.flatMap(piece => ownComponents(piece, written))];
}

/** What `<asset>` can name, by its attributes. */
const assetKinds = {
  prefab: 'prefab',
  picture: 'frame',
  audio: 'audio',
  json: 'json',
  model: 'model',
  spine: 'spine',
  map: 'map',
} as const;

const placeOf = ({ source }: Spot, attribute: string): Place =>
  source.attributes.get(attribute)?.at ?? source.at;

function settingOf(value: string, usual: string | number | boolean): string | number | boolean | undefined {
  if (typeof usual === 'string') return value;
  // `Number` makes 0 of blank text, so that is ruled out first.
  if (typeof usual === 'number')
    return value.trim() === '' || Number.isNaN(Number(value)) ? undefined : Number(value);
  return value === 'yes' ? true : value === 'no' ? false : undefined;
}
