/*
 * Turns a tree of parts with known places into nested node data, parents before children. Each
 * part gets its number on the way down, then its layout and widget components where it needs them,
 * then its position, components and children. References and clicks name nodes by number, so they
 * wait in a list that the root empties once the whole tree is numbered.
 */
import type { AssetRef, ClickData, ComponentData, NodeData, PrefabData, RefData } from '#engine/prefab-data';
import { inFlow, type Placed } from './layout';
import { type Elastic, Liveness, type Pins } from './liveness';
import type { Part, PartComponent } from './part';
import { styleOf } from './texts';

/** Turns laid-out parts into a prefab: what can still change while the game runs gets components that see to it. */
export function write(
  root: Part,
  places: ReadonlyMap<Part, Placed>,
  elastic: Elastic,
  bundle: string,
): PrefabData {
  const writer = new Writer(places, new Liveness(places), bundle);
  return { name: root.name, root: writer.node(root, null, elastic, elastic) };
}

class Writer {
  #numbers = new Map<Part, number>();
  /** References lead to parts that come later, so they are filled in when all have their numbers. */
  #open: (() => void)[] = [];

  constructor(
    readonly places: ReadonlyMap<Part, Placed>,
    readonly liveness: Liveness,
    readonly bundle: string,
  ) {}

  /** `around` says whether the parent is elastic. */
  node(part: Part, parent: Part | null, elastic: Elastic, around: Elastic): NodeData {
    // The size of the map before the insertion is the number, so the root gets 0 and each parent a
    // lower number than its children.
    this.#numbers.set(part, this.#numbers.size);
    const place = this.places.get(part)!;
    const anchor = this.liveness.anchor(part);
    // This has to come before the components are mapped below, as it appends to the part's own
    // list.
    this.#addArrangement(part, parent, elastic, around);
    const data: NodeData = { name: part.name, ...part.node, size: [round(place.width), round(place.height)] };
    if (part.point) data.at = part.point;
    else if (parent) {
      const outer = this.places.get(parent)!;
      const [x0, y0] = this.liveness.anchor(parent);
      // Places count from the top left with y down, positions from the parent's anchor with y up.
      // A 40 by 20 child at (10, 20) in a 100 by 100 parent, both anchored in the middle, gets x =
      // 10 + 20 - 50 = -20 and y = 50 - 20 - 10 = 20.
      const x = place.x + anchor[0] * place.width - x0 * outer.width;
      const y = outer.height * (1 - y0) - place.y - (1 - anchor[1]) * place.height;
      if (x || y) data.at = [round(x), round(y)];
    }
    if (anchor[0] !== 0.5 || anchor[1] !== 0.5) data.anchor = anchor;
    if (part.components.length > 0)
      data.components = part.components.map(component => this.#component(component, part));
    if (part.children.length > 0) {
      const moving = this.liveness.moves(part, elastic);
      data.children = part.children.map(child =>
        this.node(child, part, this.liveness.elasticIn(child, part, moving), elastic),
      );
    }
    // Only the outermost call goes on from here, when the recursion has numbered all parts.
    if (parent) return data;
    for (const fill of this.#open) fill();
    return data;
  }

  #addArrangement(part: Part, parent: Part | null, elastic: Elastic, around: Elastic): void {
    const { flow, components } = part;
    if (flow && flow.type !== 'box' && this.liveness.needsLayout(part, elastic)) {
      // These children have no numbers yet; as refs they are resolved with the others at the end.
      const growing = inFlow(part).filter(child => this.liveness.grows(child, part));
      components.push({
        type: 'Layout',
        props: {
          type: flow.type,
          spacingX: flow.gap,
          spacingY: flow.gap,
          padding: flow.padding,
          align: flow.align,
          valign: flow.valign,
          resize: this.liveness.resize(part),
          ...(flow.type === 'grid' && { columns: flow.columns }),
        },
        ...(growing.length > 0 && { refs: { growing } }),
      });
    }
    const pins: Pins = parent ? this.liveness.pins(part, parent, around) : rootPins(elastic);
    if (Object.keys(pins).length > 0) components.push({ type: 'Widget', props: pins });
  }

  #component(component: PartComponent, part: Part): ComponentData {
    const { type, props, refs, assets, clicks } = component;
    const data: ComponentData = { type };
    // The component's own props come last and win over those of the text, so a quality colour set
    // by `dress` stays.
    const all = { ...(part.text?.component === component && this.#textProps(part)), ...props };
    if (Object.keys(all).length > 0) data.props = all;
    if (component.isExample && part.text?.component === component) data.example = part.text.text;
    if (assets)
      data.assets = mapValues(assets, to => (Array.isArray(to) ? to.map(this.#asset) : this.#asset(to)));
    if (refs) {
      data.refs = {};
      // The empty object is already in the data; the closure fills that same object later.
      this.#open.push(() => {
        for (const [name, to] of Object.entries(refs)) {
          data.refs![name] = Array.isArray(to) ? to.map(one => this.#reference(one)) : this.#reference(to);
        }
      });
    }
    if (clicks) {
      data.clicks = {};
      this.#open.push(() => {
        for (const [name, list] of Object.entries(clicks)) {
          data.clicks![name] = list.map(({ target, component, method, data }): ClickData => {
            return { node: this.#numbers.get(target.part!)!, component, method, ...(data && { data }) };
          });
        }
      });
    }
    return data;
  }

  /**
   * An arrow function in a field keeps `this` when it is handed to `map` as it is.
   */
  #asset = (asset: AssetRef): AssetRef => {
    const { kind, path } = asset;
    // For frames the path decides on the bundle, whatever the asset says. The bundle is left out
    // below when it is that of the prefab itself.
    const bundle = kind === 'frame' ? bundleOfPicture(path, this.bundle) : asset.bundle;
    return bundle === this.bundle ? { kind, path } : { kind, path, bundle };
  };

  #textProps(part: Part): Record<string, unknown> {
    const { text, align, overflow, component } = part.text!;
    const place = this.places.get(part)!;
    const shared = { ...(!component.isExample && { text }), ...styleOf(part), align };
    // Rich text gets no overflow setting, just a width limit unless its width is its own.
    if (component.type === 'RichText')
      return { ...shared, ...(!place.ownWidth && { maxWidth: round(place.width) }) };
    return { ...shared, overflow: place.ownWidth ? 'size' : overflow };
  }

  #reference(to: Part | PartComponent): RefData {
    if ('children' in to) return [this.#numbers.get(to)!];
    // Components are found by identity. Their index here is also that in the written data, since
    // the list is mapped in order.
    for (const [part, number] of this.#numbers) {
      const index = part.components.indexOf(to);
      if (index >= 0) return [number, index];
    }
    throw new Error(`${to.type} is referred to and belongs to no node`);
  }
}

/**
 * An elastic direction ties the root to both of its edges; a fixed one gets no pins.
 */
function rootPins({ width, height }: Elastic): Pins {
  return { ...(width && { left: 0, right: 0 }), ...(height && { top: 0, bottom: 0 }) };
}

/**
 * Keeps two decimals: 10.126 becomes 10.13.
 */
const round = (length: number) => Math.round(length * 100) / 100;

export const mapValues = <T, U>(record: Record<string, T>, change: (value: T) => U): Record<string, U> =>
  Object.fromEntries(Object.entries(record).map(([key, value]) => [key, change(value)]));

/** The pieces of the kit lie in the bundle that is there first; any other picture lies where it is used. */
const bundleOfPicture = (path: string, user: string) => (path.startsWith('kit/') ? 'main' : user);
