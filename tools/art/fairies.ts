/*
 * Draws the fairies' scene as SVG pictures while the module loads: sky, clouds, gate, tiles,
 * markers and the fairies. All fairies come from one drawing, which takes its colours from a table
 * keyed by number, and the head is borrowed from an emoji with its hair recoloured. Smaller
 * helpers give rounded rectangles, clouds and stones, and placed puts finished pictures into a
 * larger one, as the isle does with tiles and a fairy. Everything ends up in one record under
 * names that begin with fairy_.
 */
import { emoji, emojiAt } from './icon-sets';
import type { Picture } from './picture';
import { path, radial, shaded, sprinkle, stroke } from './shapes';

/** The floating island of the fairies, the gate out of which monsters come, and the fairies themselves. */

interface Colors {
  /** Of the wings, and of all edges. */
  wing: string;
  edge: string;
  dress: [light: string, dark: string];
  /**
   * Replaces the hair colour of the emoji; nothing else in the drawing uses it.
   */
  hair: string;
}

/** By the looks of halos that the fairies come from. */
const fairies: Record<number, Colors> = {
  303: { wing: '#e4ffd6', edge: '#3c8f3f', dress: ['#c6f58f', '#5fbf55'], hair: '#4fb35a' },
  101: { wing: '#fff6cf', edge: '#c98512', dress: ['#fff3a0', '#ffc12e'], hair: '#f7b62c' },
  102: { wing: '#d8fff0', edge: '#1f8a6d', dress: ['#b9f7e0', '#3fc09a'], hair: '#2fae8a' },
  103: { wing: '#d9f2ff', edge: '#2a62c4', dress: ['#a6e3ff', '#3f9bee'], hair: '#4a9ff0' },
  104: { wing: '#efe0ff', edge: '#7436b8', dress: ['#d9b6ff', '#9256e0'], hair: '#9b5cf0' },
  105: { wing: '#fff0c2', edge: '#a8650c', dress: ['#ffe08a', '#f29a1f'], hair: '#c9741a' },
  106: { wing: '#ffe2d6', edge: '#b52a24', dress: ['#ffb09a', '#e8503f'], hair: '#e0523c' },
  201: { wing: '#f0fbff', edge: '#4d8fb8', dress: ['#f4fdff', '#a9dcf2'], hair: '#bfe6f7' },
  202: { wing: '#ffe6c9', edge: '#a8380c', dress: ['#ffc07a', '#f0641f'], hair: '#8a2a12' },
  203: { wing: '#f2ead8', edge: '#6b5230', dress: ['#e8d6ac', '#b08d55'], hair: '#7d5c34' },
  204: { wing: '#f4ffd0', edge: '#7d9a14', dress: ['#ecff9c', '#b4d92f'], hair: '#a8c92a' },
  205: { wing: '#ffe0f2', edge: '#b82f7c', dress: ['#ffc2e4', '#f05fae'], hair: '#ee5fa8' },
};

/**
 * The hair colour as it is written inside the emoji's SVG. It is matched as exact text, so if the
 * icon spells it differently, nothing is replaced, no error appears and all fairies keep the same
 * hair.
 */
const HAIR = '#f1a11e';

/**
 * Puts a fairy together around a point at the middle of the feet, from back to front: wings, legs,
 * dress, head, wand, star and hand.
 */
function fairy({ wing, edge, dress, hair }: Colors): Picture {
  const line = `stroke="${edge}" stroke-width="3.5" stroke-linejoin="round"`;
  // Only the right pair is described, starting from the shoulder at (0, 0). It is used twice
  // below, the second time mirrored by scale(-1 1).
  const wings = `${path('M0 0Q-8 -40 24 -52Q52 -54 48 -26Q42 -2 0 0Z', wing, line)}${path('M2 2Q32 0 38 16Q40 32 22 30Q4 26 2 2Z', wing, line)}<circle cx="34" cy="-36" r="6" fill="#fff"/><circle cx="24" cy="18" r="4" fill="#fff"/>`;
  // The ! only silences the compiler. Without an icon of that name the unpacking throws, and as
  // fairies are drawn while the module loads, the import of this module would fail.
  const { side, body } = emoji.find('girl')!;
  // A nested svg scales the icon from its own side to 66 units, whatever that side is. From x =
  // -33 it is centred, and its lower edge at -33 overlaps the dress, which begins at -40, so no
  // gap shows at the neck.
  const head = `<svg x="-33" y="-99" width="66" height="66" viewBox="0 0 ${side} ${side}">${body.replaceAll(HAIR, hair)}</svg>`;
  const skirt = 'M-11 -40Q-30 -20 -27 -12Q-20 -5 -13 -11Q-7 -3 0 -9Q7 -3 13 -11Q20 -5 27 -12Q30 -20 11 -40Z';
  // The first string opens a group and the last one closes it, so new parts belong between them.
  // The hand comes last to cover the lower end of the wand.
  return {
    // Square, as cells and niches are.
    width: 124,
    height: 124,
    body: [
      '<g transform="translate(62 111)">',
      `<g transform="translate(6 -38)">${wings}</g><g transform="translate(-6 -38)scale(-1 1)">${wings}</g>`,
      stroke('M-7 -14V-4M7 -14V-4', '#f0a830', 7),
      path(skirt, dress, line),
      head,
      stroke('M24 -30L40 -52', '#a5623c', 5),
      emojiAt('star', 30, -71, 26),
      '<circle cx="23" cy="-29" r="6.5" fill="#ffc83d"/></g>',
    ].join(''),
  };
}

/**
 * Gives a rectangle with rounded corners, unlike the helper of the same name among the buildings,
 * which rounds numbers. The last argument is put into the tag as it stands and must be complete
 * attributes.
 */
const round = (x: number, y: number, w: number, h: number, r: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}" fill="${fill}" ${more}/>`;

/** As large as a cell with its gaps, and below it the earth, which the next row covers. */
const tile: Picture = {
  width: 98,
  height: 116,
  density: 1.5,
  body: [
    path(
      'M4 84H94V92L78 100L60 115L44 108L22 104L4 92Z',
      ['#9a6a4c', '#6b4a6e'],
      'stroke="#6b3f26" stroke-width="4" stroke-linejoin="round"',
    ),
    round(0, 0, 98, 100, 22, '#6b3f26'),
    round(4, 4, 90, 92, 18, '#a06b3f'),
    round(4, 4, 90, 80, 18, '#5b9f4a'),
    shaded(
      [
        { at: 0, color: '#b9ea8a' },
        { at: 1, color: '#8bd06c' },
      ],
      fill => round(6, 5, 86, 74, 16, fill),
    ),
    path('M0 0q2 -9 -3 -14q7 3 7 10q2 -9 8 -12q-3 7 -4 16Z', '#66b354', 'transform="translate(24 62)"'),
  ].join(''),
};

/**
 * Circles of one colour without edges melt into a single cloud. With dy the same circles can be
 * painted again lower down, as a shaded underside.
 */
const puff = (circles: readonly (readonly [x: number, y: number, r: number])[], color: string, dy = 0) =>
  circles.map(([x, y, r]) => `<circle cx="${x}" cy="${y + dy}" r="${r}" fill="${color}"/>`).join('');

/**
 * Laid out for the gate's picture of 340 by 400. The lowest circle ends at 320 + 50 = 370, and at
 * 396 in the copy moved by 26, so there is little room left below.
 */
const cloud = [
  ...([
    [36, 316, 36],
    [82, 298, 48],
    [140, 316, 50],
    [200, 300, 54],
    [256, 320, 50],
    [276, 288, 56],
  ] as const),
  ...([
    [70, 236, 38],
    [134, 224, 50],
    [200, 232, 52],
    [268, 236, 56],
  ] as const),
  ...([
    [110, 156, 38],
    [176, 152, 48],
    [244, 156, 56],
    [284, 196, 50],
  ] as const),
] as const;

/**
 * The stone is drawn around its own middle and turned there before it is moved, so x and y stay
 * its middle at any angle. In the gate the stones mirror each other around x = 206, with opposite
 * turns: 140 and 272 add up to 412, as do the other pairs.
 */
const stone = (x: number, y: number, turn: number) =>
  `<g transform="translate(${x} ${y})rotate(${turn})">${round(-18, -18, 36, 36, 9, '#7d78b4', 'stroke="#3b2a6b" stroke-width="5"')}${round(-13, -14, 26, 14, 6, '#a8a3da')}</g>`;

/** Out of it come the monsters. */
const gate: Picture = {
  width: 340,
  height: 400,
  density: 1.2,
  body: [
    puff(cloud, '#c7a4e6', 26),
    puff(cloud, '#f2e2fb', 12),
    puff(cloud, '#fffafe'),
    radial(206, 92, 130, 100, [
      { at: 0, color: 'rgba(201,139,255,.7)' },
      { at: 1, color: 'rgba(201,139,255,0)' },
    ]),
    path('M144 176V82A62 66 0 0 1 268 82V176Z', ['#c07af5', '#4a2aa0']),
    stroke('M174 110q8 -44 42 -36q28 10 14 40q-15 23 -34 12q-13 -13 1 -23', '#fbeeff', 7),
    stone(134, 156, 0) + stone(133, 114, -2) + stone(140, 72, -24) + stone(166, 36, -46),
    stone(206, 22, 0) + stone(246, 36, 46) + stone(272, 72, 24) + stone(279, 114, 2) + stone(278, 156, 0),
  ].join(''),
};

/**
 * The stars keep to the upper 400 units. The glow ends in its own colour with an alpha of 0 and
 * not in plain transparency, so it fades out without a tint or a visible edge.
 */
const sky: Picture = {
  width: 750,
  height: 900,
  density: 0.6,
  body: [
    shaded(
      [
        { at: 0, color: '#4d49b8' },
        { at: 0.33, color: '#8a74e0' },
        { at: 0.66, color: '#d9a2ea' },
        { at: 1, color: '#ffd0dc' },
      ],
      fill => round(0, 0, 750, 900, 0, fill),
    ),
    sprinkle(50, { x: 0, y: 0, w: 750, h: 400 }, '#fff'),
    radial(250, 400, 380, 330, [
      { at: 0, color: 'rgba(255,240,255,.5)' },
      { at: 1, color: 'rgba(255,240,255,0)' },
    ]),
  ].join(''),
};

/** Below the island; the tray lies on it. */
const bank: Picture = {
  width: 750,
  height: 330,
  density: 0.7,
  body: [
    puff(
      [
        [40, 110, 90],
        [190, 96, 76],
        [330, 112, 86],
        [480, 92, 80],
        [620, 110, 92],
        [740, 96, 80],
      ],
      '#d9bdf0',
    ),
    puff(
      [
        [0, 150, 84],
        [120, 140, 78],
        [250, 152, 84],
        [400, 142, 88],
        [550, 152, 84],
        [700, 142, 92],
      ],
      '#f1e3fb',
    ),
    puff(
      [
        [50, 196, 90],
        [200, 186, 86],
        [340, 198, 90],
        [490, 188, 88],
        [640, 196, 94],
        [750, 190, 80],
      ],
      '#fff',
    ),
    round(0, 190, 750, 140, 0, '#fff'),
  ].join(''),
};

/**
 * Both arcs join the same two ends and bulge to the lower right; the sickle is what lies between
 * them. The ends are about 96.8 apart, so SVG enlarges the inner radius to half of that, about
 * 48.4, and the sickle gets about 14 units thick.
 */
const moon: Picture = {
  width: 190,
  height: 190,
  body: [
    radial(95, 95, 95, 95, [
      { at: 0, color: 'rgba(255,240,190,.5)' },
      { at: 1, color: 'rgba(255,240,190,0)' },
    ]),
    path('M112 46A50 50 0 1 1 52 122A44 44 0 0 0 112 46Z', ['#fff3b0', '#f7c95a']),
  ].join(''),
};

/**
 * One shape for both markers, so only the colours tell them apart. The line is 6 wide and centred
 * on the edge, so starting at 3 it just fills the picture: 3 + 82 + 3 = 88 and 3 + 76 + 3 = 82.
 */
const frameOf = (fill: string, edge: string): Picture => ({
  width: 88,
  height: 82,
  density: 1.5,
  body: round(3, 3, 82, 76, 16, fill, `fill-opacity=".8" stroke="${edge}" stroke-width="6"`),
});

/**
 * Takes only the body and leaves out the size and density. Scaling starts from the upper left
 * corner, which lands at x and y; a tile at 0.66 becomes about 65 wide.
 */
const placed = ({ body }: Picture, x: number, y: number, scale: number) =>
  `<g transform="translate(${x} ${y})scale(${scale})">${body}</g>`;

/** The way to it from the park. */
const isle: Picture = {
  width: 190,
  height: 150,
  density: 1.5,
  body: [
    placed(tile, 62, 46, 0.66),
    placed(tile, 4, 72, 0.66),
    placed(tile, 120, 72, 0.66),
    placed(tile, 62, 80, 0.6),
    placed(fairy(fairies[104]!), 44, 0, 0.86),
  ].join(''),
};

/**
 * Each row of the colour table gives a picture such as fairy_303, so a new row is enough for a new
 * fairy. The entries written out below come after the spread and would win over a fairy of the
 * same name.
 */
export const fairyArt: Record<string, Picture> = {
  ...Object.fromEntries(Object.entries(fairies).map(([id, colors]) => [`fairy_${id}`, fairy(colors)])),
  fairy_isle: isle,
  fairy_tile: tile,
  fairy_gate: gate,
  fairy_sky: sky,
  fairy_bank: bank,
  fairy_moon: moon,
  fairy_free: {
    width: 80,
    height: 74,
    density: 1.5,
    body: round(
      2,
      2,
      76,
      70,
      15,
      '#fff',
      'fill-opacity=".1" stroke="#fff" stroke-opacity=".5" stroke-width="3" stroke-dasharray="10 9"',
    ),
  },
  fairy_fits: frameOf('#d9ffae', '#2fae3c'),
  fairy_clashes: frameOf('#ffc2b5', '#dc3d33'),
  /** Points to the right, from the wand on; white, for the colour of the fairy that casts it. */
  fairy_ray: {
    width: 620,
    height: 40,
    density: 0.8,
    body: shaded(
      [
        { at: 0, color: 'rgba(255,255,255,0)' },
        { at: 0.4, color: '#ffffff' },
        { at: 0.6, color: '#ffffff' },
        { at: 1, color: 'rgba(255,255,255,0)' },
      ],
      fill => round(0, 0, 620, 40, 20, fill),
    ),
  },
  /** A shot, for the same. */
  fairy_shot: {
    width: 52,
    height: 52,
    body: radial(26, 26, 26, 26, [
      { at: 0, color: '#ffffff' },
      { at: 0.45, color: '#ffffff' },
      { at: 1, color: 'rgba(255,255,255,0)' },
    ]),
  },
};
