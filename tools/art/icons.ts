import { colors, gradients, qualities } from '#ui/theme';
import { nearest } from '../nearest';
import { emoji, glyphs, type Icon } from './icon-sets';
import { kit } from './kit';
import { modelParts } from './model-parts';
import { ownNames, ownPicture } from './own-pictures';
import { type Picture, toSvg } from './picture';
import { type Fill, raised } from './shapes';

/**
 * Names of pictures:
 *   kit/button_gold       a piece of the kit, or scene/meadow
 *   emoji/fox             a coloured icon, 72 units wide
 *   big/fox               the same, 144 units wide, for models and prizes
 *   part/sword_3          a piece that models are put together from
 *   skill/sword-clash     a white sign; the sprite may tint it
 *   skill/sword-clash#ffd65a   in a colour
 *   skill/sword-clash@red      white on a coloured plate; @1 to @10 are the plates of the qualities
 *   view/test/spark       a PNG that lies beside the markup
 */

export type Resolved = { svg: string; picture: Picture } | { error: string };

const small = 72;

const plates: Record<string, Fill> = {
  ...gradients,
  ...Object.fromEntries(qualities.map(({ plate }, i) => [i + 1, plate])),
};

/** Items that would melt into a tile of their own colour get a light edge. */
const pale = new Set([
  'crown',
  'fire',
  'funeral-urn',
  'heart-on-fire',
  'high-voltage',
  'hiking-boot',
  'jellyfish',
  'large-blue-diamond',
  'mirror',
  'octopus',
  'open-book',
  'package',
  'scroll',
  'yin-yang',
]);

/** So do pets, which lie on tiles of all colours. Their figures, drawn from `big/...`, stand in scenery. */
const pets = new Set([
  'deer',
  'dragon-face',
  'fox',
  'owl',
  'panda',
  'phoenix-bird',
  'tiger-face',
  'turtle',
  'unicorn',
  'wolf',
]);

/** Golden ones, which also lie on golden buttons, get a dark one. */
const golden = new Set([
  'coin',
  'dizzy',
  'fleur-de-lis',
  'label',
  'military-medal',
  'rosette',
  'sports-medal',
  'star',
  'ticket',
  'trident-emblem',
  'yellow-circle',
]);

function withEdge(folder: string, name: string, body: string): string {
  const edge = (color: string, width: number) =>
    `<g stroke="${color}" stroke-width="${width}" stroke-linejoin="round">${body}</g>${body}`;
  if (pale.has(name) || (folder === 'emoji' && pets.has(name))) return edge('#fffaf0', 2.2);
  return golden.has(name) ? edge('#8a4a12', 3.4) : body;
}

const square = (size: number, { side, body }: Icon): Picture => ({
  width: size,
  height: size,
  body: `<svg width="${size}" height="${size}" viewBox="0 0 ${side} ${side}">${body}</svg>`,
});

function sign(icon: Icon, color: string, plate?: Fill): Picture {
  const glyph = (at: number, size: number, fill: string) =>
    `<svg x="${at}" y="${at}" width="${size}" height="${size}" viewBox="0 0 ${icon.side} ${icon.side}" color="${fill}">${icon.body}</svg>`;
  if (!plate) {
    // The dark edge sets it off from plates of its own colour.
    const edge = `<g stroke="${colors.textOutline}" stroke-width="${icon.side / 20}" stroke-linejoin="round" opacity=".7">${glyph(3, small - 6, colors.textOutline)}</g>`;
    return { width: small, height: small, body: edge + glyph(3, small - 6, color) };
  }
  const ground = raised({ x: 0, y: 0, w: small, h: small, r: 14 }, plate, { light: 2, dark: 4, shadow: 0 });
  const shade = `<g opacity=".25" transform="translate(0 2)">${glyph(8, small - 16, '#000')}</g>`;
  return { width: small, height: small, body: ground + shade + glyph(8, small - 16, color) };
}

const missing = (name: string, known: Iterable<string>): Resolved => ({
  error: `No picture "${name}"; did you mean ${nearest(name, known)}?`,
});

const within = (folder: string, names: string[]) => names.map(name => `${folder}/${name}`);

function find(name: string): Picture | Resolved {
  const [folder, rest = ''] = name.split(/\/(.*)/s, 2);
  if (folder === 'kit' || folder === 'scene') return kit.get(name) ?? missing(name, kit.keys());
  if (folder === 'part') return modelParts.get(name) ?? missing(name, modelParts.keys());
  if (folder === 'emoji' || folder === 'big') {
    const icon = emoji.find(rest);
    return icon
      ? square(folder === 'big' ? 2 * small : small, { ...icon, body: withEdge(folder, rest, icon.body) })
      : missing(name, within(folder, emoji.names()));
  }
  if (folder !== 'skill') {
    const known = [...kit.keys(), ...ownNames(), 'emoji/...', 'big/...', 'part/...', 'skill/...'];
    return ownPicture(name) ?? missing(name, known);
  }

  const [, glyph = rest, color = '#fff', plate] = rest.match(/^([^#@]+)(#[\da-f]+)?(?:@(\w+))?$/) ?? [];
  const icon = glyphs.find(glyph);
  if (!icon) return missing(`skill/${glyph}`, within('skill', glyphs.names()));
  if (plate && !plates[plate])
    return missing(
      name,
      Object.keys(plates).map(known => `skill/${glyph}@${known}`),
    );
  return sign(icon, color, plate ? plates[plate] : undefined);
}

const resolved = new Map<string, Resolved>();

export function resolveIcon(name: string): Resolved {
  let result = resolved.get(name);
  if (!result) {
    const found = find(name);
    result = 'body' in found ? { svg: toSvg(found), picture: found } : found;
    resolved.set(name, result);
  }
  return result;
}
