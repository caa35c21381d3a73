/*
 * Draws the scene for fishing and the loose pieces that go with it. Tables of coordinates are
 * mapped through small helpers to strings of shapes, and these are joined from back to front, so
 * their order decides what covers what. Float, ripple, splash and needle are pictures of their own
 * and can be placed apart from the pond. The koi reuse the fish emoji in other colours.
 */
import { OUTLINE, outlined, shadow, stands } from './buildings';
import { box } from './forms';
import { emoji, emojiAt } from './icon-sets';
import type { Picture } from './picture';
import { fillBox, path, radial, shaded, sprinkle, stroke } from './shapes';

/** The pond at sunset with its pier, and what hangs on a line. */

const WIDTH = 750;
/**
 * The pond measures its slice and the depth of its water from this.
 */
const HEIGHT = 812;
/** Where the water begins, and the boards of the pier. */
const SHORE = 330;
/**
 * The boards take 92 units from here, down to 616. Posts, lanterns and the shade on the water have
 * heights of their own, so they must be moved along with it.
 */
const PIER = 524;

/**
 * The radius is half the height, which makes the ends round. x and y are the upper left corner.
 */
const bar = (x: number, y: number, w: number, h: number, color: string, opacity: number) =>
  fillBox(box(w, h, h / 2, x, y), color, `opacity="${opacity}"`);

/** A fir of two tiers, by the foot of its trunk. */
const fir = (x: number, y: number, size: number) =>
  `<path transform="translate(${x} ${y}) scale(${size / 100})" fill="#533a70" d="M0 -93L25 -49H14L34 -8H6V5H-6V-8H-34L-14 -49H-25Z"/>`;

/**
 * Place of the foot and size in percent: 74 makes a fir of 93 units about 69 high. The gap between
 * 204 and 560 leaves the sun free, and the feet stay above the shore at 330.
 */
const firs = [
  [16, 308, 74],
  [52, 304, 60],
  [84, 310, 82],
  [128, 314, 54],
  [166, 316, 68],
  [204, 322, 48],
  [560, 320, 48],
  [598, 314, 66],
  [636, 310, 54],
  [676, 310, 80],
  [712, 306, 60],
  [742, 310, 74],
] as const;

/**
 * Left end, top, length and colour. They are painted before the mountains, so the peak at 186, 178
 * hides a part of the second.
 */
const clouds = [
  [40, 170, 210, '#ffb3a0'],
  [110, 188, 250, '#ffc6a4'],
  [470, 148, 230, '#f79aa6'],
  [540, 166, 150, '#ffc0a8'],
  [250, 232, 160, '#ffe0a8'],
  [520, 248, 200, '#ffd2a0'],
] as const;

/** What glitters on the water: place, length and colour. */
const waves = [
  [494, 484, 46, '#bcd6ff'],
  [118, 500, 53, '#ffd9c0'],
  [68, 434, 38, '#ffd9c0'],
  [639, 480, 54, '#bcd6ff'],
  [573, 355, 26, '#ffd9c0'],
  [179, 427, 37, '#bcd6ff'],
  [60, 767, 90, '#ffd9c0'],
  [547, 765, 90, '#bcd6ff'],
  [336, 725, 84, '#bcd6ff'],
  [640, 690, 70, '#bcd6ff'],
  [120, 680, 60, '#ffd9c0'],
] as const;

/**
 * Centred on x. The boards are painted later and hide the post from 562 to 616; what shows ends at
 * 680, in a pale ring on the water.
 */
const post = (x: number) =>
  [
    fillBox(box(30, 118, 8, x - 15, 562), '#5b3420'),
    fillBox(box(20, 110, 5, x - 10, 566), ['#b9794a', '#7a4a2c']),
    `<ellipse cx="${x}" cy="678" rx="34" ry="8" fill="#c8dcff" opacity=".5"/>`,
  ].join('');

/** On its pole, with the light around it. */
const lantern = (x: number) =>
  [
    fillBox(box(14, 170, 5, x - 7, 370), '#5b3420'),
    fillBox(box(6, 162, 2, x - 3, 374), '#c98a52'),
    stroke(`M${x} 376h26v12`, '#5b3420', 7),
    radial(x + 26, 418, 100, 100, [
      { at: 0, color: '#ffd27ad9' },
      { at: 0.4, color: '#ffd27a4c' },
      { at: 1, color: '#ffd27a00' },
    ]),
    fillBox(box(24, 8, 3, x + 14, 388), '#5b3420'),
    fillBox(box(36, 44, 14, x + 8, 395), '#ff7a4a', 'stroke="#5b3420" stroke-width="5"'),
    fillBox(box(18, 38, 9, x + 17, 398), '#ffe08a'),
    fillBox(box(24, 8, 3, x + 14, 438), '#5b3420'),
  ].join('');

/**
 * The sky reaches 4 units below the shore and the water is painted over it, so no seam shows. The
 * slice leaves the strip from 796 to 804 to stretch downwards; it holds nothing but water, so a
 * taller pond keeps the shape of sun and pier. The glints under the sun lie at 340 + 1.45 i²,
 * which widens their steps from 1.45 to about 27.6 towards the viewer; the last starts at 485,
 * above the pier.
 */
const pond: Picture = {
  width: WIDTH,
  height: HEIGHT,
  density: 1.2,
  slice: [0, HEIGHT - 16, 0, 8],
  body: [
    shaded(
      [
        { at: 0, color: '#4b4199' },
        { at: 0.34, color: '#a3589f' },
        { at: 0.66, color: '#f3866d' },
        { at: 1, color: '#ffd98c' },
      ],
      fill => `<rect width="${WIDTH}" height="${SHORE + 4}" fill="${fill}"/>`,
    ),
    sprinkle(16, { x: 0, y: 6, w: WIDTH, h: 90 }, '#fff'),
    radial(375, 312, 360, 250, [
      { at: 0, color: '#fff0b0f0' },
      { at: 0.4, color: '#fff0b055' },
      { at: 1, color: '#fff0b000' },
    ]),
    '<circle cx="375" cy="308" r="62" fill="#fff3bd"/><circle cx="375" cy="308" r="52" fill="#fffbe2"/>',
    ...clouds.map(([x, y, w, color]) => bar(x, y, w, 14, color, 0.68)),
    path('M0 330V250Q60 208 118 230L186 178L262 250Q320 276 360 330Z', ['#a06296', '#c98090']),
    path('M750 330V230Q700 202 640 234L580 190L500 262Q450 292 420 330Z', ['#a06296', '#c98090']),
    path('M0 330V288Q50 266 110 282T230 296T300 330Z', '#6a4580'),
    path('M750 330V282Q690 262 640 280T520 298T452 330Z', '#6a4580'),
    ...firs.map(([x, y, size]) => fir(x, y, size)),
    stroke('M238 130q10 -12 20 0q10 -12 20 0M292 154q8 -10 16 0q8 -10 16 0', '#5a3a72', 4.5),
    shaded(
      [
        { at: 0, color: '#ffc98a' },
        { at: 0.18, color: '#e88f93' },
        { at: 0.48, color: '#7f6cb6' },
        { at: 0.8, color: '#3f69ae' },
        { at: 1, color: '#2f5a9e' },
      ],
      fill => `<rect y="${SHORE}" width="${WIDTH}" height="${HEIGHT - SHORE}" fill="${fill}"/>`,
    ),
    `<rect y="${SHORE - 2}" width="${WIDTH}" height="5" fill="#fff0c0" opacity=".8"/>`,
    ...Array.from({ length: 11 }, (_, i) =>
      bar(
        300 + ((i * 37) % 50) - 20,
        SHORE + 10 + i * i * 1.45,
        170 - i * 6,
        6 + i * 0.3,
        '#fff2b8',
        0.95 - i * 0.04,
      ),
    ),
    ...waves.map(([x, y, w, color]) => bar(x, y, w, 4, color, 0.36)),
    `<rect y="598" width="${WIDTH}" height="40" fill="#1f3568" opacity=".45"/>`,
    ...[32, 258, 492, 718].map(post),
    `<rect y="${PIER}" width="${WIDTH}" height="92" fill="#5b3420"/>`,
    path(`M0 ${PIER + 6}H750V${PIER + 66}H0Z`, ['#e3a268', '#c98450']),
    path(`M0 ${PIER + 68}H750V${PIER + 86}H0Z`, ['#a0623a', '#80482a']),
    ...Array.from({ length: 12 }, (_, i) => stroke(`M${4 + i * 70} ${PIER + 8}l-18 57`, '#9a5f38', 4)),
    `<rect y="${PIER + 10}" width="${WIDTH}" height="4" fill="#ffd9a0" opacity=".7"/>`,
    lantern(240),
    lantern(492),
  ].join(''),
};

/**
 * Edges the loose pieces. Posts, lanterns and pier write the same colour out, so a change here
 * does not reach them.
 */
const wood = '#5b3420';

/** Held at its lower left end. */
const rod: Picture = {
  width: 110,
  height: 200,
  body: [
    stroke('M10 190L30 156Q62 50 100 10', wood, 10),
    stroke('M10 190L30 156Q62 50 100 10', '#e0a05a', 4.5),
    `<circle cx="22" cy="172" r="9" fill="#c3cbd8" stroke="${wood}" stroke-width="4"/>`,
  ].join(''),
};

/**
 * Drawn around a point at 22, 50. The stick goes first and ends 3 units below the top of the red
 * half, which hides its lower end.
 */
const float: Picture = {
  width: 44,
  height: 64,
  body: `<g transform="translate(22 50)"><rect x="-4" y="-40" width="8" height="16" rx="3" fill="#fff" stroke="${wood}" stroke-width="4"/><path d="M-15 -10A15 17 0 0 1 15 -10Z" fill="#ff4b3e" stroke="${wood}" stroke-width="4.5" stroke-linejoin="round"/><path d="M-15 -10H15Q14 6 0 7Q-14 6 -15 -10Z" fill="#fff" stroke="${wood}" stroke-width="4.5" stroke-linejoin="round"/></g>`,
};

/**
 * The ring with its stroke stays 2 units inside the picture on all sides, so it is not cut off.
 */
const ripple: Picture = {
  width: 96,
  height: 30,
  body: '<ellipse cx="48" cy="15" rx="44" ry="11" fill="none" stroke="#e6f0ff" stroke-width="4" opacity=".8"/><ellipse cx="48" cy="15" rx="24" ry="6" fill="#1f3a70" opacity=".4"/>',
};

/**
 * Place and radius. The splash lowers each by 4: the drop at 146, 8 would otherwise reach 1.5
 * units above the picture with its stroke.
 */
const drops = [
  [38, 40, 7],
  [72, 10, 9],
  [146, 8, 8],
  [184, 32, 7],
  [200, 70, 5],
  [22, 76, 5],
] as const;

/**
 * The ring lies behind the water that shoots up, and the drops come last.
 */
const splash: Picture = {
  width: 224,
  height: 136,
  body: [
    '<ellipse cx="112" cy="108" rx="100" ry="24" fill="none" stroke="#fff" stroke-width="5" opacity=".5"/>',
    path(
      'M68 104Q50 64 60 48Q78 58 86 82Q88 40 106 24Q120 50 124 80Q138 52 160 44Q170 68 156 104Q112 120 68 104Z',
      ['#ffffff', '#9fd2ff'],
      'stroke="#2a5ca8" stroke-width="5" stroke-linejoin="round"',
    ),
    ...drops.map(
      ([x, y, r]) =>
        `<circle cx="${x}" cy="${y + 4}" r="${r}" fill="#eaf6ff" stroke="#2a5ca8" stroke-width="3"/>`,
    ),
  ].join(''),
};

/**
 * Six points at a radius of 48 around the middle. With half the stroke that is 51, less than the
 * 52 to the nearest edge, so the star can be tilted without being cut.
 */
const bite: Picture = {
  width: 104,
  height: 108,
  body: `<g transform="translate(52 54) rotate(8)"><path d="M0 -48L16.5 -28.6L41.6 -24L33 0L41.6 24L16.5 28.6L0 48L-16.5 28.6L-41.6 24L-33 0L-41.6 -24L-16.5 -28.6Z" fill="#ffd43c" stroke="${wood}" stroke-width="6" stroke-linejoin="round"/>${stroke('M0 -20V4', '#e8402f', 12)}<circle cy="20" r="6.8" fill="#e8402f"/></g>`,
};

/**
 * Length of the scale in units, which starts at x = 4: a pull of 0.5 lies at 324, the middle of
 * 648, and green runs from 260 to 388. Each zone is drawn one unit too wide, so that no gap shows
 * before the next; the clip cuts off what the last has too much.
 */
const PULL = 640;

/** From red at the ends to green in the middle: how well the rod is pulled while the needle is there. */
const pullScale: Picture = {
  width: PULL + 8,
  height: 50,
  body: [
    fillBox(box(PULL + 8, 50, 25), wood),
    `<clipPath id="pull-scale"><rect x="5" y="5" width="${PULL - 2}" height="40" rx="20"/></clipPath><g clip-path="url(#pull-scale)">`,
    ...(
      [
        [0, 0.2, '#f0614e'],
        [0.2, 0.4, '#ffb43c'],
        [0.4, 0.6, '#57c24f'],
        [0.6, 0.8, '#ffb43c'],
        [0.8, 1, '#f0614e'],
      ] as const
    ).map(
      ([from, to, color]) =>
        `<rect x="${4 + from * PULL}" y="5" width="${(to - from) * PULL + 1}" height="40" fill="${color}"/>`,
    ),
    '<rect x="5" y="5" width="640" height="13" fill="#fff" opacity=".28"/></g>',
  ].join(''),
};

/**
 * Its line is at x = 9, half its width. It is 18 units taller than the scale, so when centred it
 * stands out by 9 above and below.
 */
const needle: Picture = {
  width: 18,
  height: 68,
  body: fillBox(box(18, 68, 9), wood) + fillBox(box(8, 58, 4, 5, 5), '#fff'),
};

/** The way to the pond from the home park. */
const jetty = stands(
  { half: 110, above: 150, below: 24 },
  [
    shadow(96),
    outlined(
      [
        path('M-92 -22L-60 -52H72L98 -22Z', '#e3a268'),
        path('M-92 -22H98V0H-92Z', '#a0623a'),
        fillBox(box(14, 30, 4, -80, -6), '#7a4a2c'),
        fillBox(box(14, 30, 4, 70, -6), '#7a4a2c'),
      ].join(''),
      8,
    ),
    stroke('M-60 -24L-34 -52M-14 -24L-6 -52M34 -24L26 -52', '#9a5f38', 4),
    emojiAt('bucket', -76, -92, 54),
    stroke('M6 -34L30 -74Q52 -122 88 -138', OUTLINE, 11),
    stroke('M6 -34L30 -74Q52 -122 88 -138', '#e0a05a', 5),
    stroke('M88 -138Q96 -90 94 -56', '#fff', 2.6),
    emojiAt('fish', 72, -62, 44),
  ].join(''),
);

/** A carp in colours of its own: body, gill, and what is patterned on it. */
function koi(body: string, gill: string, pattern: string): Picture {
  // The two colours must be written just as in the emoji, since a text that is not found is left
  // as it is, without an error. The gill colour is replaced second, so a body given as #0074ba
  // would take the gill colour too. The pattern is added afterwards and keeps its own colours.
  const { body: fish } = emoji.find('fish')!;
  const colored = fish.replaceAll('#00a6ed', body).replaceAll('#0074ba', gill);
  return {
    width: 72,
    height: 72,
    body: `<svg width="72" height="72" viewBox="0 0 32 32">${colored}${pattern}</svg>`,
  };
}

/**
 * Measured on the 32 units of the emoji, not on the 72 of the picture: each unit counts 2.25
 * times, so the line of 0.7 comes out about 1.6 wide.
 */
const scales = (color: string) =>
  stroke(
    'M16 16.5q1 1.2 2 0M16 20q1 1.2 2 0M16 23.5q1 1.2 2 0M13.5 26q1 1.1 2 0M19 18.2q.8 1 1.6 0M19 21.8q.8 1 1.6 0',
    color,
    0.7,
  );

/**
 * The pond sets its own density; the koi set none, so toSvg takes 1.5 and draws their 72 units as
 * 108 pixels.
 */
export const pondArt: Record<string, Picture> = {
  koi_small: koi('#ff9a3d', '#d9641e', scales('#d9641e')),
  koi_white: koi(
    '#fff3e6',
    '#e08a6a',
    path(
      'M8 13.2Q12 10.6 15.4 12.4Q16 15.6 12.6 16Q9.6 15.6 8 13.2ZM16.6 18.6Q20.6 17.4 20.6 21.4Q18.6 25.6 15.8 23Q14.8 20 16.6 18.6ZM25.8 14.6Q26.4 11.8 28.8 11.6V15.2Q27 16.6 25.8 14.6Z',
      '#f4523b',
    ),
  ),
  koi_gold: koi(
    '#ffd034',
    '#c98208',
    scales('#c98208') + path('M6 15.4Q8.4 12.8 12 12.6Q9.4 14 7.6 16.8Z', '#fff6c2'),
  ),
  pond,
  rod,
  float,
  ripple,
  splash,
  bite,
  pull_scale: pullScale,
  needle,
  jetty,
};
