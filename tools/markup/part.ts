import type { NodeData } from '#engine/prefab-data';
import type { TextAlign } from '#engine/ui/label';
import type { TextStyleName } from '#ui/theme';
import { resolveIcon } from '../art/icons';
import type { Place } from './problems';

/**
 * What elements are built into: nodes-to-be that say what they need and leave places and sizes to the layout. Lengths
 * are design units; y points down until the prefab is written.
 */
export interface Part {
  name: string;
  /** Left open, the length follows from the content. */
  width?: number;
  height?: number;
  minWidth?: number;
  /** Takes all the room there is in this direction. */
  fillWidth?: boolean;
  fillHeight?: boolean;
  /** Shares what room is left in the direction of its row or column. */
  grow?: boolean;
  /** As broad as the column, or as high as the row, that it stands in. */
  stretches?: boolean;
  /** Lies over its container at this place instead of standing in line. */
  pin?: Pin;
  /** Stands at this point from the middle of its container, y up, as figures in a field do. */
  point?: number[];
  /** Its container moves it about, as a scroll view does with its content. */
  roams?: boolean;
  /** Reaches further down than its place, as shadows do. */
  below?: number;
  flow?: Flow;
  text?: PartText;
  /** What lies underneath the children, for the colour of their texts. */
  tone?: Tone;
  node?: Pick<
    NodeData,
    'active' | 'opacity' | 'scale' | 'angle' | 'layer' | 'priority' | 'childOrder' | 'flat'
  >;
  components: PartComponent[];
  children: Part[];
  /** Under this name the components of the element that it belongs to get it. */
  mark?: string;
  /** The piece that gets the red dot, where that is not the whole. */
  corner?: Part;
  /** May be hidden while the game runs: what stands beside it then closes up. */
  comesAndGoes?: boolean;
  /** Set for the outermost part of a written element. */
  at?: Place;
}

export type Tone = 'panel' | 'dark';
export type Across = 'left' | 'center' | 'right';
export type Down = 'top' | 'middle' | 'bottom';

export interface Pin {
  across: Across;
  down: Down;
  /** Inwards from the edges; to the right and down where it is centred. */
  x: number;
  y: number;
}

export interface Flow {
  type: 'row' | 'column' | 'grid' | 'box';
  gap: number;
  /** Between the edges and the children: at the sides, and above and below. */
  padding: [x: number, y: number];
  /** That of its container where left out. */
  align?: Across;
  valign: Down;
  /** Of a grid. */
  columns: number;
  /** The game adds more children. */
  isOpen?: boolean;
}

export interface PartText {
  text: string;
  /** The usual one of the ground where left out. */
  style?: TextStyleName;
  /** As its column where left out. */
  align?: TextAlign;
  /** Takes the colour of the quality. */
  quality?: number;
  /** What becomes of a text that is too long for its place. */
  overflow: 'shrink' | 'wrap' | 'clip';
  /** Gets its settings when the place is known. */
  component: PartComponent;
}

export interface PartComponent {
  type: string;
  props?: Record<string, unknown>;
  refs?: Record<string, Part | PartComponent | (Part | PartComponent)[]>;
  assets?: NonNullable<NonNullable<NodeData['components']>[number]['assets']>;
  clicks?: Record<string, PartClick[]>;
  /** Whether code replaces its text, so that players never see that of the markup. */
  isExample?: boolean;
  /** Written by hand, here. */
  at?: Place;
}

export interface PartClick {
  /** The element whose component has the method; its part is known once all is built. */
  target: { part?: Part };
  component: string;
  method: string;
  data: string;
}

export type Children = (Part | PartComponent | false | '' | undefined)[];

type Options = Partial<Omit<Part, 'components' | 'children' | 'flow' | 'text'>>;
type FlowOptions = Options & Partial<Omit<Flow, 'type'>>;

const isPart = (child: Part | PartComponent): child is Part => 'components' in child;

/** Components among the children belong to the part itself. */
function part(name: string, options: Options, children: Children): Part {
  const all = children.filter(child => !!child);
  return {
    name,
    components: all.filter((child): child is PartComponent => !isPart(child)),
    children: all.filter(isPart),
    ...options,
  };
}

function container(type: Flow['type'], options: FlowOptions, children: Children): Part {
  const { gap = 12, padding = [0, 0], align, valign = 'middle', columns = 1, ...rest } = options;
  const flow: Flow = { type, gap, padding, align, valign, columns };
  return { ...part(type, { stretches: true, ...rest }, children), flow };
}

/** Children side by side. */
export const row = (options: FlowOptions, children: Children) => container('row', options, children);

/** Children one below the other. */
export const column = (options: FlowOptions, children: Children) => container('column', options, children);

export const grid = (options: FlowOptions, children: Children) => container('grid', options, children);

/** Children on top of each other, each in its own place. */
export const box = (options: FlowOptions, children: Children) => container('box', options, children);

export const plain = (name: string, options: Options, components: PartComponent[] = []): Part =>
  part(name, options, components);

export function label(text: string, style?: TextStyleName, options: Options & Partial<PartText> = {}): Part {
  const { align, quality, overflow = 'shrink', component = { type: 'Label' }, ...rest } = options;
  return {
    ...part('label', { stretches: true, ...rest }, [component]),
    text: { text, style, align, quality, overflow, component },
  };
}

/** The label of a piece whose text stays as the markup has it, unless code sets another one. */
export const standing = (): PartComponent => ({ type: 'Label', isExample: false });

export const component = (type: string, props?: PartComponent['props']): PartComponent => ({
  type,
  ...(props && { props }),
});

/** The sound of a tap lies in the bundle that is there first, as buttons are everywhere. */
export const TAP = { kind: 'audio', path: 'sound/sound_1', bundle: 'main' } as const;

/** For what looks like a button. */
export const sounding = (clicks?: PartComponent['clicks']): PartComponent => ({
  ...component('AudioButton'),
  assets: { audio: TAP },
  ...(clicks && { clicks }),
});

export const sprite = (picture: string, props?: PartComponent['props']): PartComponent => ({
  ...component('Sprite', props),
  ...(picture && { assets: { frame: { kind: 'frame', path: picture } } }),
});

/**
 * A picture that fills its container, underneath all else. One with a shadow needs a node of its own, so that the
 * container is as large as what one sees of it without.
 */
export function ground(picture: string): Part | PartComponent {
  const found = resolveIcon(picture);
  const slice = 'picture' in found ? found.picture.slice : undefined;
  const below = slice ? slice[3] - slice[1] : 0;
  const look = sprite(picture, slice && { mode: 'sliced' });
  return below > 0 ? plain('ground', { ...everywhere, below }, [look]) : look;
}

/** A picture in its own size, or as high as `height` with the same proportions. */
export function image(
  picture: string,
  height?: number,
  options: Options = {},
  more: PartComponent[] = [],
): Part {
  const found = resolveIcon(picture);
  const size = 'picture' in found ? found.picture : { width: 1, height: 1 };
  const factor = height === undefined ? 1 : height / size.height;
  return plain('image', { width: size.width * factor, height: size.height * factor, ...options }, [
    sprite(picture),
    ...more,
  ]);
}

export const pin = (down: Down, across: Across, x = 0, y = 0): Pin => ({ down, across, x, y });

/** Design units that a finger needs in both directions. */
export const FINGER = 72;

/** A picture to tap that is smaller than a finger gets room around it, and stays where it was pinned. */
export function giveRoom(part: Part): void {
  const { width = FINGER, height = FINGER, pin: pinned } = part;
  const look = part.components.find(({ type }) => type === 'Sprite');
  if (!look || part.children.length > 0 || Math.min(width, height) >= FINGER) return;
  part.width = Math.max(width, FINGER);
  part.height = Math.max(height, FINGER);
  if (pinned) {
    const { across, down, x, y } = pinned;
    const aside = across === 'center' ? 0 : (part.width - width) / 2;
    const above = down === 'middle' ? 0 : (part.height - height) / 2;
    part.pin = { ...pinned, x: x - aside, y: y - above };
  }
  part.components = part.components.filter(component => component !== look);
  part.corner = plain('picture', { width, height, pin: pin('middle', 'center') }, [look]);
  part.children.push(part.corner);
}

/** Over its whole container. */
export const everywhere: Options = { pin: pin('middle', 'center'), fillWidth: true, fillHeight: true };
