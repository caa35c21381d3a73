import type { TextStyleName } from '#ui/theme';
import { textStyles } from '#ui/theme';
import { resolveIcon } from '../art/icons';
import { nearest } from '../nearest';
import type { Pin } from './part';

/** What an attribute takes. `read` returns the value or throws a `Misfit`. */
export interface Kind<T> {
  /** As the documentation puts it. */
  takes: string;
  read(value: string): T;
  /** Where the attribute is left out. */
  usual: T;
}

export class Misfit extends Error {}

const kind = <T>(takes: string, usual: T, read: (value: string) => T): Kind<T> => ({ takes, usual, read });

/** The same kind for an attribute that is usually something else. */
export const usually = <T>(of: Kind<T>, usual: NonNullable<T>): Kind<NonNullable<T>> =>
  ({ ...of, usual }) as Kind<NonNullable<T>>;

export const text = kind('text', '', value => value);

export const number = kind<number | undefined>('number', undefined, value => {
  const number = Number(value);
  if (value.trim() === '' || Number.isNaN(number)) throw new Misfit(`"${value}" is no number`);
  return number;
});

export const yesNo = kind('yes, no', false, value => {
  if (value !== 'yes' && value !== 'no') throw new Misfit(`"${value}" is neither yes nor no`);
  return value === 'yes';
});

/** One of some words, the first where it is left out. */
export function oneOf<const T extends string>(...words: [T, ...T[]]): Kind<T> {
  return kind<T>(words.join(', '), words[0], value => {
    const word = words.find(known => known === value);
    if (word === undefined)
      throw new Misfit(`"${value}" is not known here; did you mean "${nearest(value, words)}"?`);
    return word;
  });
}

/** As `oneOf`, but it can be left out. */
export const maybe = <T>(of: Kind<T>): Kind<T | undefined> => ({ ...of, usual: undefined });

export const picture = kind('picture', '', value => {
  const found = resolveIcon(value);
  if ('error' in found) throw new Misfit(found.error);
  return value;
});

export const textStyle = kind<TextStyleName | undefined>('text style', undefined, value => {
  if (Object.hasOwn(textStyles, value)) return value as TextStyleName;
  throw new Misfit(
    `unknown text style "${value}"; did you mean "${nearest(value, Object.keys(textStyles))}"?`,
  );
});

const gaps = { none: 0, small: 6, medium: 12, large: 24, huge: 40 };

export const gap = kind<number | undefined>(`${Object.keys(gaps).join(', ')}, number`, undefined, value => {
  if (Object.hasOwn(gaps, value)) return gaps[value as keyof typeof gaps];
  const length = Number(value);
  if (value.trim() === '' || Number.isNaN(length)) {
    throw new Misfit(`"${value}" is no gap; did you mean "${nearest(value, Object.keys(gaps))}"?`);
  }
  return length;
});

/** One gap for all sides, or one for left and right and one for above and below. */
export const padding = kind<[number, number] | undefined>('one or two gaps', undefined, value => {
  const [x = 0, y = x, ...more] = value
    .trim()
    .split(/\s+/)
    .map(word => gap.read(word));
  if (more.length > 0) throw new Misfit(`"${value}" has more than two gaps`);
  return [x, y];
});

export const pair = kind<[number, number] | undefined>('x y', undefined, value => {
  const [x, y = x, ...more] = value
    .trim()
    .split(/\s+/)
    .map(word => number.read(word));
  if (x === undefined || y === undefined || more.length > 0)
    throw new Misfit(`"${value}" is not of the form "x y"`);
  return [x, y];
});

export const point = kind<number[] | undefined>('x y, x y z', undefined, value => {
  const numbers = value.trim().split(/\s+/).map(Number);
  if (numbers.some(Number.isNaN) || numbers.length < 2 || numbers.length > 3) {
    throw new Misfit(`"${value}" is not of the form "x y" or "x y z"`);
  }
  return numbers;
});

/** Widths of what a view of that style holds, for the rows of its lists. */
export const widths = { screen: 710, dialog: 568 };

/** A length, or `fill` for all the room there is. */
export const length = kind<number | 'fill' | undefined>('fill, screen, dialog, number', undefined, value => {
  if (value === 'fill') return value;
  return Object.hasOwn(widths, value) ? widths[value as keyof typeof widths] : number.read(value);
});

/** The name of a method of the nearest component around the element that has it. */
export const method = kind('name of a method', '', value => value);

/** The path of a prefab, which may leave out "view/". */
export const prefab = kind('path of a prefab', '', value => value);

/** References of the nearest components around the element that have them. */
export const reference = kind('names of references', '', value => value);

/** Marks an attribute that cannot be left out. */
export const needed = <T>(of: Kind<T>): Kind<NonNullable<T>> & { needed: true } =>
  ({ ...of, needed: true }) as Kind<NonNullable<T>> & { needed: true };

const sides = {
  left: 'across',
  center: 'across',
  right: 'across',
  top: 'down',
  middle: 'down',
  bottom: 'down',
} as const;

/** A place over the container, such as "top right"; what is not said is centred. */
export const pin = kind<Pin | undefined>('top, middle, bottom and left, center, right', undefined, value => {
  const place: Record<string, string | number> = { across: 'center', down: 'middle', x: 0, y: 0 };
  for (const word of value.trim().split(/\s+/)) {
    if (!Object.hasOwn(sides, word))
      throw new Misfit(`"${word}" is no side; did you mean "${nearest(word, Object.keys(sides))}"?`);
    place[sides[word as keyof typeof sides]] = word;
  }
  return place as unknown as Pin;
});
