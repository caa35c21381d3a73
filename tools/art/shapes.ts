import type { Gradient } from '#ui/theme';

/** SVG pieces that the pictures of the kit are made of. Lengths are design units, y points down as in SVG. */

export interface Box {
  x: number;
  y: number;
  w: number;
  h: number;
  /** Of all corners, or of the upper and the lower ones. */
  r: number | [upper: number, lower: number];
}

export type Fill = string | Gradient;

const moved = (box: Box, by: { x?: number; y?: number }): Box => ({
  ...box,
  x: box.x + (by.x ?? 0),
  y: box.y + (by.y ?? 0),
});

export function inset(box: Box, by: number): Box {
  const [upper, lower] = Array.isArray(box.r) ? box.r : [box.r, box.r];
  const r: Box['r'] = [Math.max(0, upper - by), Math.max(0, lower - by)];
  return { x: box.x + by, y: box.y + by, w: box.w - 2 * by, h: box.h - 2 * by, r };
}

function boxPath({ x, y, w, h, r }: Box): string {
  const limit = Math.min(w, h) / 2;
  const [upper, lower] = (Array.isArray(r) ? r : [r, r]).map(radius => Math.min(radius, limit)) as [
    number,
    number,
  ];
  const corner = (radius: number, dx: number, dy: number) => `a${radius} ${radius} 0 0 1 ${dx} ${dy}`;
  return [
    `M${x} ${y + upper}`,
    corner(upper, upper, -upper),
    `H${x + w - upper}`,
    corner(upper, upper, upper),
    `V${y + h - lower}`,
    corner(lower, -lower, lower),
    `H${x + lower}`,
    corner(lower, -lower, -lower),
    'Z',
  ].join('');
}

/** Ids only need to be the same for the same thing. */
const idOf = (text: string) => `i${text.replace(/\W/g, '_')}`;

export function path(d: string, fill: Fill, more = ''): string {
  if (typeof fill === 'string') return `<path d="${d}" fill="${fill}" ${more}/>`;
  const id = idOf(fill.join(''));
  return `<linearGradient id="${id}" x2="0" y2="1"><stop stop-color="${fill[0]}"/><stop offset="1" stop-color="${fill[1]}"/></linearGradient><path d="${d}" fill="url(#${id})" ${more}/>`;
}

export const fillBox = (box: Box, fill: Fill, more = '') => path(boxPath(box), fill, more);

export const rect = (x: number, y: number, w: number, h: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" fill="${fill}" ${more}/>`;

export const oval = (cx: number, cy: number, rx: number, ry: number, fill: Fill, more = '') =>
  path(`M${cx - rx} ${cy}a${rx} ${ry} 0 1 0 ${2 * rx} 0a${rx} ${ry} 0 1 0 ${-2 * rx} 0Z`, fill, more);

/** A line of this width just inside the edge. */
export const frame = (box: Box, width: number, color: string) =>
  path(boxPath(box) + boxPath(inset(box, width)), color, 'fill-rule="evenodd"');

export interface Edges {
  /** Heights of the light upper edge, the dark lower edge and the shadow underneath. */
  light?: number;
  dark?: number;
  shadow?: number;
}

/** The part of the box that shows when the box itself is moved away: a light or dark edge as if lit from above. */
function edge(box: Box, y: number, color: string): string {
  const id = idOf(`c${JSON.stringify(box)}`);
  const around = `M${box.x - 9} ${box.y - 9}h${box.w + 18}v${box.h + 18}h-${box.w + 18}Z`;
  return `<clipPath id="${id}"><path d="${boxPath(box)}"/></clipPath><g clip-path="url(#${id})">${path(
    around + boxPath(moved(box, { y })),
    color,
    'fill-rule="evenodd"',
  )}</g>`;
}

/** A body lit from above: what one presses. */
export function raised(box: Box, fill: Fill, { light = 3, dark = 6, shadow = 4 }: Edges = {}): string {
  return [
    shadow ? fillBox(moved(box, { y: shadow }), '#000', 'fill-opacity=".2"') : '',
    fillBox(box, fill),
    dark ? edge(box, -dark, '#00000024') : '',
    light ? edge(box, light, '#ffffff66') : '',
  ].join('');
}

export interface Stop {
  at: number;
  color: string;
}

/** A round light or shadow that fades to its edge. */
export function radial(cx: number, cy: number, rx: number, ry: number, stops: Stop[]): string {
  const id = idOf(`r${JSON.stringify(stops)}`);
  const parts = stops.map(({ at, color }) => `<stop offset="${at}" stop-color="${color}"/>`);
  return `<radialGradient id="${id}">${parts.join('')}</radialGradient><ellipse cx="${cx}" cy="${cy}" rx="${rx}" ry="${ry}" fill="url(#${id})"/>`;
}

export function stroke(d: string, color: string, width: number): string {
  return `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
}

/** Runs from top to bottom through several colours; `draw` gets the fill. */
export function shaded(stops: Stop[], draw: (fill: string) => string): string {
  const id = idOf(`l${JSON.stringify(stops)}`);
  const parts = stops.map(({ at, color }) => `<stop offset="${at}" stop-color="${color}"/>`);
  return `<linearGradient id="${id}" x2="0" y2="1">${parts.join('')}</linearGradient>${draw(`url(#${id})`)}`;
}

/** Beams around a point that fade towards `radius`; between them is as much room as they take. */
export function beams(cx: number, cy: number, radius: number, count: number, stops: Stop[]): string {
  const at = (turn: number) => {
    const angle = (turn / count) * 2 * Math.PI;
    return `${(cx + radius * Math.sin(angle)).toFixed(1)} ${(cy - radius * Math.cos(angle)).toFixed(1)}`;
  };
  const d = Array.from({ length: count }, (_, i) => `M${cx} ${cy}L${at(i - 0.25)}L${at(i + 0.25)}Z`).join('');
  const id = idOf(`b${cx} ${cy} ${radius}${JSON.stringify(stops)}`);
  const parts = stops.map(({ at, color }) => `<stop offset="${at}" stop-color="${color}"/>`);
  return `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" cx="${cx}" cy="${cy}" r="${radius}">${parts.join('')}</radialGradient><path d="${d}" fill="url(#${id})"/>`;
}

/** Small lights spread over an area, always the same. */
export function sprinkle(count: number, area: Omit<Box, 'r'>, color: string): string {
  const place = (i: number, step: number) => (i * step) % 1;
  return Array.from({ length: count }, (_, i) => {
    const x = area.x + area.w * place(i + 1, 0.754877666);
    const y = area.y + area.h * place(i + 1, 0.569840291);
    const size = 1 + 1.7 * place(i + 1, 0.381966011);
    const alpha = 0.35 + 0.5 * place(i + 1, 0.618033989);
    return `<circle cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" r="${size.toFixed(1)}" fill="${color}" fill-opacity="${alpha.toFixed(2)}"/>`;
  }).join('');
}

/** Four points, as light on metal. */
export const sparkle = (x: number, y: number, size: number, color = '#fff') => {
  const near = size * 0.12;
  return path(
    `M${x} ${y - size}Q${x + near} ${y - near} ${x + size} ${y}Q${x + near} ${y + near} ${x} ${y + size}Q${x - near} ${y + near} ${x - size} ${y}Q${x - near} ${y - near} ${x} ${y - size}Z`,
    color,
  );
};
