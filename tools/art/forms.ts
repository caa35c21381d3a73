/*
 * Makes pictures from a few measures and a fill. Most forms pass through `fixed`, which gives a
 * drawing function a box of the full size and adds height for a shadow; `stretching` and `pill`
 * build on it and add slice margins, in the order left, top, right, bottom. Simple shapes write
 * their body directly. `cross`, `plusSign` and `minusSign` return bare markup instead of a
 * picture, to be laid on another form such as `disc`.
 */
import { colors, radii } from '#ui/theme';
import { emojiAt } from './icon-sets';
import type { Picture } from './picture';
import {
  type Box,
  type Edges,
  type Fill,
  fillBox,
  frame,
  inset,
  path,
  radial,
  raised,
  stroke,
} from './shapes';

/** The forms that pictures of the kit come in. */

type Draw = (box: Box) => string;

/**
 * The position comes last, after the radius, because most boxes start at 0 0: `box(36, 36, 18, 44,
 * 3)` is a round knob at x 44, y 3.
 */
export const box = (w: number, h: number, r: Box['r'] = 0, x = 0, y = 0): Box => ({ x, y, w, h, r });

/** Drawn to the edges of its picture; `below` leaves room for a shadow. */
export function fixed(
  width: number,
  height: number,
  draw: Draw,
  { radius = 0 as Box['r'], below = 0 } = {},
): Picture {
  return { width, height: height + below, body: draw(box(width, height, radius)) };
}

/** As `fixed`, and free to stretch between its corners. */
export function stretching(width: number, height: number, radius: number, draw: Draw, below = 0): Picture {
  // The cut takes in the corner and 4 units more, but stops 1 short of the middle, so that at
  // least 2 units remain to stretch. A face of 64 by 52 with a radius of 20 gets min(24, 31, 25) =
  // 24.
  const cut = Math.min(radius + 4, width / 2 - 1, height / 2 - 1);
  return { ...fixed(width, height, draw, { radius, below }), slice: [cut, cut, cut, cut + below] };
}

/** Round ends; another height scales it, so it should be near its own. */
export function pill(height: number, draw: Draw, below = 0): Picture {
  const end = height / 2;
  const picture = fixed(height + 8, height, draw, { radius: end, below });
  // Six units stay between the ends: a height of 44 gives a width of 52 and two cuts of 23. A top
  // of 0 leaves the height uncut.
  return { ...picture, slice: [end + 1, 0, end + 1, below] };
}

export const button = (fill: Fill) => stretching(56, 80, radii.button, face => raised(face, fill), 4);

/**
 * Each layer covers the middle of the one before, which leaves a border and an inner line of 4
 * units each. The shadow is the same box moved down by 8, and the last argument makes the room for
 * it.
 */
export const panel = (fill: string = colors.panel, border: string = colors.panelBorder): Picture =>
  stretching(
    72,
    72,
    radii.panel,
    body =>
      fillBox({ ...body, y: 8 }, '#000', 'fill-opacity=".2"') +
      fillBox(body, border) +
      fillBox(inset(body, 4), colors.panelLine) +
      fillBox(inset(body, 8), fill),
    8,
  );

/**
 * The border is a full box under the fill, not a ring, so it would show through a translucent
 * `fill`.
 */
export const card = (fill: string, border: string, width = 3) =>
  stretching(56, 56, radii.card, body => fillBox(body, border) + fillBox(inset(body, width), fill));

/** Pale paper in the colour of a quality, with an edge of its own. */
export const tintedCard = (tint: string, border: string) =>
  stretching(
    56,
    56,
    radii.card,
    body =>
      fillBox(body, border) +
      fillBox(inset(body, 5), '#fffaf0') +
      fillBox(inset(body, 5), tint, 'fill-opacity=".42"'),
  );

export const cell = (plate: Fill, ring = '#ffffff66') =>
  stretching(
    96,
    96,
    radii.cell,
    body => raised(body, plate, { light: 0, dark: 8, shadow: 0 }) + frame(body, 4, ring),
  );

/**
 * `sign` is drawn on top in the picture's own units, so it must be made for the same `size`, as in
 * `disc(72, ..., plusSign(72))`. A shadow of 0 is respected and leaves no room below; only a
 * missing one counts as 4.
 */
export const disc = (size: number, fill: Fill, sign: string, edges: Edges = {}) =>
  fixed(size, size, body => raised(body, fill, edges) + sign, {
    radius: size / 2,
    below: edges.shadow ?? 4,
  });

/** For what is worn, and for faces. */
export const seat = (fill: Fill) =>
  fixed(96, 96, body => raised(body, fill, { light: 0, dark: 8, shadow: 0 }) + frame(body, 4, '#ffffff66'), {
    radius: 48,
  });

export const badge = (fill: Fill) => stretching(32, 34, radii.badge, body => fillBox(body, fill));

export const nav = (fill: Fill) =>
  fixed(84, 84, body => raised(body, fill, { light: 3, dark: 0 }), { radius: radii.nav, below: 4 });

export const barFill = (height: number, fill: Fill) => pill(height, body => fillBox(body, fill));

export const triangle = (color: string, up: boolean): Picture => ({
  width: 22,
  height: 20,
  body: path(
    up ? 'M11 1L21 19H1Z' : 'M11 19L21 1H1Z',
    color,
    `stroke="${color}" stroke-width="2" stroke-linejoin="round"`,
  ),
});

/**
 * The dark line of 15 goes first and the white one of 9 over it, which leaves an edge of 3 on both
 * sides.
 */
export const chevron = (toLeft: boolean): Picture => ({
  width: 44,
  height: 60,
  body: ['#3b2a1a', '#fff']
    .map((color, i) => stroke(toLeft ? 'M30 12L14 30L30 48' : 'M14 12L30 30L14 48', color, i ? 9 : 15))
    .join(''),
});

export const star = (opacity: number): Picture => ({
  width: 28,
  height: 28,
  body: `<g opacity="${opacity}">${emojiAt('star', 0.5, 0.5, 27)}</g>`,
});

export const cross = (size: number, color = '#fff', width = 7) => {
  const [a, b] = [size * 0.35, size * 0.65];
  return stroke(`M${a} ${a}L${b} ${b}M${b} ${a}L${a} ${b}`, color, width);
};

export const plusSign = (size: number) =>
  stroke(
    `M${size / 2} ${size * 0.27}v${size * 0.46}M${size * 0.27} ${size / 2}h${size * 0.46}`,
    '#fff',
    size * 0.15,
  );

export const minusSign = (size: number) =>
  stroke(`M${size * 0.27} ${size / 2}h${size * 0.46}`, '#fff', size * 0.15);

/** One column of pixels is enough, as it is the same all the way across. */
export const column = (width: number, height: number, fill: Fill): Picture => ({
  width,
  height,
  density: [8 / width, Math.min(2, 256 / height)],
  body: fillBox(box(width, height), fill),
});

export const light = (size: number, stops: [at: number, alpha: number][], density = 1): Picture => ({
  width: size,
  height: size,
  density,
  body: radial(
    size / 2,
    size / 2,
    size / 2,
    size / 2,
    stops.map(([at, alpha]) => ({ at, color: `rgba(255,255,255,${alpha})` })),
  ),
});

/** Beams that turn slowly behind a prize. */
export function rays(size: number, count: number): Picture {
  const half = size / 2;
  const beam = (i: number) => {
    // A point on the rim, where `turn` is a fraction of one beam's share of the circle. Angle 0
    // points up and grows clockwise. From -0.22 to 0.22 a beam fills 44 % of its share: with 14
    // beams, about 11 of 26 degrees.
    const at = (turn: number) => {
      const angle = ((i + turn) / count) * 2 * Math.PI;
      return `${(half + half * Math.sin(angle)).toFixed(2)} ${(half - half * Math.cos(angle)).toFixed(2)}`;
    };
    return `M${half} ${half}L${at(-0.22)}L${at(0.22)}Z`;
  };
  const beams = Array.from({ length: count }, (_, i) => beam(i)).join('');
  // The beams are plain white; the mask fades them towards the rim. Its ids are fixed, so two
  // sizes of rays in one SVG document would clash.
  return {
    width: size,
    height: size,
    density: 1,
    body: `<radialGradient id="ray-fade"><stop stop-color="#fff" stop-opacity=".85"/><stop offset=".55" stop-color="#fff" stop-opacity=".35"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient><mask id="ray-mask"><circle cx="${half}" cy="${half}" r="${half}" fill="url(#ray-fade)"/></mask><path mask="url(#ray-mask)" d="${beams}" fill="#fff"/>`,
  };
}

export const glint = (size: number): Picture => {
  const h = size / 2;
  // Four tips at the middles of the sides. The control points lie only 12 % of `h` away from the
  // centre, which pulls the sides inwards: for a size of 32 they are at 14.08 and 17.92.
  const d = `M${h} 0Q${h * 1.12} ${h * 0.88} ${size} ${h}Q${h * 1.12} ${h * 1.12} ${h} ${size}Q${h * 0.88} ${h * 1.12} 0 ${h}Q${h * 0.88} ${h * 0.88} ${h} 0Z`;
  return { width: size, height: size, body: path(d, '#fff') };
};
