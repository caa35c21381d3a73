import { readFileSync } from 'node:fs';

/** The two icon packages that the pictures come from. */

interface IconSet {
  width: number;
  height: number;
  icons: Record<string, { body: string; width?: number; height?: number }>;
  aliases?: Record<string, { parent: string; hFlip?: boolean }>;
}

export interface Icon {
  /** Side of the square that the body is drawn in. */
  side: number;
  body: string;
}

const load = (name: string): IconSet =>
  JSON.parse(
    readFileSync(`${import.meta.dirname}/../../node_modules/@iconify-json/${name}/icons.json`, 'utf8'),
  );

function reader(packageName: string) {
  let set: IconSet | undefined;
  const open = () => {
    set ??= load(packageName);
    return set;
  };
  return {
    names: () => [...Object.keys(open().icons), ...Object.keys(open().aliases ?? {})],
    find(name: string): Icon | undefined {
      const { icons, aliases, width } = open();
      const alias = aliases?.[name];
      const icon = icons[alias?.parent ?? name];
      if (!icon) return undefined;
      const body = alias?.hFlip ? `<g transform="matrix(-1 0 0 1 ${width} 0)">${icon.body}</g>` : icon.body;
      return { side: width, body };
    },
  };
}

/** Items, pets, people, scenery: in colour. */
export const emoji = reader('fluent-emoji-flat');

/** Skills, buffs, attributes: one shape, drawn in `currentColor`. */
export const glyphs = reader('game-icons');

function pieceOf(icons: typeof emoji, name: string, x: number, y: number, size: number, color = '#fff') {
  const icon = icons.find(name);
  if (!icon) throw new Error(`No icon "${name}"`);
  const { side, body } = icon;
  return `<svg x="${x}" y="${y}" width="${size}" height="${size}" viewBox="0 0 ${side} ${side}" color="${color}">${body}</svg>`;
}

/** An icon as a piece of a larger picture. */
export const emojiAt = (name: string, x: number, y: number, size: number): string =>
  pieceOf(emoji, name, x, y, size);

export const glyphAt = (name: string, x: number, y: number, size: number, color?: string): string =>
  pieceOf(glyphs, name, x, y, size, color);
