import type { AssetKind, AssetRef } from '#engine/prefab-data';
import {
  type Kind,
  length,
  method,
  number,
  pair,
  pin,
  point,
  reference,
  text,
  usually,
  yesNo,
} from './kinds';
import type { Part, PartClick } from './part';

export type Attributes = Record<string, Kind<unknown>>;

export type Values<A extends Attributes> = { [K in keyof A]: A[K]['usual'] };

/** What an element can ask about where it stands. */
export interface Surroundings {
  /** The binding to the nearest component around the element that has the method; nothing for no method. */
  click(method: string, data?: string): PartClick[];
  /** A new copy of the root of another prefab. */
  prefab(path: string): Part;
  /** What a component can hold; an unknown name is reported. */
  asset(kind: AssetKind, path: string): AssetRef;
  model(path: string): { asset: AssetRef; size: readonly [width: number, height: number] };
  /** The last element with this tag that has ended before this one began. */
  before(tag: string): Part | undefined;
  /** Tells the author what is wrong with the element. */
  report(fault: string): void;
}

export interface ElementType<A extends Attributes = Attributes> {
  about: string;
  attributes: A;
  /** Whether other elements may stand inside. */
  holds?: boolean;
  /** `content` are the elements inside, in their order. */
  build(values: Values<A>, content: Part[], around: Surroundings): Part;
}

/** Describes an element; each file in `kit/` exports one or a few, under their tags. */
export const element = <A extends Attributes>(type: ElementType<A>): ElementType =>
  type as unknown as ElementType;

/** What every element takes. */
export const common = {
  ref: reference,
  name: text,
  component: text,
  click: method,
  data: text,
  red: reference,
  stands: yesNo,
  active: usually(yesNo, true),
  width: length,
  height: length,
  grow: yesNo,
  pin,
  margin: pair,
  at: point,
  opacity: number,
  scale: number,
  angle: number,
} satisfies Attributes;

export type Common = Values<typeof common>;
