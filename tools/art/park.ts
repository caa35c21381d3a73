/*
 * Draws the landscape of the park and the four places that stand in it. The two landscapes pass a
 * sky and a ground to `country` and then set their own density. The places are drawn around an
 * origin near their foot, with negative y going up: first the shadow, then the parts that share an
 * outline, then details and emoji that stay outside that outline. The strings are joined in
 * painting order, so moving a part in a list changes what covers what.
 */
import { OUTLINE, outlined, shadow, stands } from './buildings';
import { box } from './forms';
import { emojiAt } from './icon-sets';
import { blossom, cloud, country, plaza, roads, tuft } from './land';
import type { Picture } from './picture';
import { fillBox, path, radial, sparkle, stroke } from './shapes';

/** The valley of the home park, and the ways into what lies there. */

const BANK = '#d9c48a';
/**
 * Painted in a second pass, after every bank, so that no bank cuts across the place where a river
 * meets a pond. The bank of a river is 16 wider than its water: 34 lies on 50, which shows 8 on
 * each side. The stroke of 16 around a pond also reaches 8 outwards, so the banks match.
 */
const WATER = '#5cc0f2';

/** Lines and ponds, all with one bank around them. */
const water = (lines: readonly (readonly [d: string, width: number])[], ponds: string) =>
  [
    ...lines.map(([d, width]) => stroke(d, BANK, width + 16)),
    path(ponds, BANK, `stroke="${BANK}" stroke-width="16" stroke-linejoin="round"`),
    ...lines.map(([d, width]) => stroke(d, WATER, width)),
    path(ponds, WATER),
  ].join('');

/**
 * Starts at its left end and is 36 wide: a crest of 18, then its mirror image as a trough. It has
 * to come after the water to be seen.
 */
const ripple = (x: number, y: number) => stroke(`M${x} ${y}q9 -8 18 0t18 0`, '#c4ecff', 4);

/**
 * The second river starts at 560, 1180, just inside the pond, whose water is painted over that
 * end. Roads come after the water and the plaza after the roads, so it covers the ways that end at
 * 375, 800. The two upper side roads end at 375, 690, on the main road, which runs down x = 375
 * from 420 to 790. A river that is moved at an edge must be moved in valleySide too.
 */
const valley: Picture = {
  ...country(
    cloud(110, 118, 1.1) + cloud(540, 150, 0.9),
    [
      water(
        [
          ['M-20 420Q90 440 84 540T40 690Q14 760 -30 790', 34],
          ['M560 1180Q640 1290 780 1300', 30],
        ],
        'M400 1110Q410 1040 530 1036T706 1084Q730 1150 640 1186T452 1180Q396 1160 400 1110Z',
      ),
      ripple(470, 1110) + ripple(600, 1140) + ripple(560, 1076) + ripple(62, 560),
      roads([
        ['M375 420V790', 60],
        ['M150 560Q220 640 375 690', 44],
        ['M610 560Q540 640 375 690', 44],
        ['M160 810Q260 800 375 800', 44],
        ['M600 806Q500 800 375 800', 44],
        ['M186 1080Q250 960 375 860', 44],
        ['M520 1030Q480 930 390 860', 40],
      ]),
      plaza(375, 800, 150),
      tuft(270, 470, 0.9) + tuft(486, 470, 0.9) + blossom(512, 464),
      tuft(230, 720, 0.9) + tuft(520, 700, 0.9) + blossom(546, 694),
      tuft(90, 980, 1.1) + tuft(330, 1060, 1) + blossom(356, 1054) + tuft(700, 960, 1.1),
    ].join(''),
  ),
  density: 1.2,
};

/**
 * Serves both sides of the valley. Its right edge, x = 750, meets the valley's left edge, and its
 * left edge meets the valley's x = 750. The heights are those at which the valley's curves cross
 * its edges: 424.6 and 762 on the left, 1296.6 on the right. The widths 34, 34 and 30 are the same
 * as well, so the banks run on without a step.
 */
const valleySide: Picture = {
  ...country(
    cloud(90, 140, 1) + cloud(460, 100, 1.1),
    [
      // Both rivers of the valley flow on from its edges.
      water(
        [
          ['M780 430L750 424.6Q650 407 540 430T300 440', 34],
          ['M775 732L750 762Q700 822 600 830T300 850', 34],
          ['M-30 1292L0 1296.6Q70 1308 140 1298T400 1310', 30],
        ],
        '',
      ),
      tuft(120, 480, 0.9) + tuft(420, 560, 1) + blossom(446, 554) + tuft(640, 470, 0.9),
      tuft(210, 820, 1) + blossom(184, 814) + tuft(560, 900, 1) + tuft(330, 1080, 1.1),
    ].join(''),
  ),
  density: 0.8,
};

/** For studies: a round tower under a dome that opens to the stars. */
const observatory = stands(
  { half: 104, above: 206, below: 28 },
  shadow(94) +
    outlined(
      [
        path('M-60 2V-96H60V2Q0 16 -60 2Z', '#efe4ff'),
        path('M20 8V-96H60V2Q42 7 20 8Z', '#c9b6ec'),
        path('M-72 -96Q-70 -166 0 -170Q70 -166 72 -96Z', '#7a5fd0'),
        path('M24 -96Q34 -150 14 -169Q70 -162 72 -96Z', '#5c45ac'),
        path('M-16 -100L-20 -166Q-6 -172 8 -170L14 -100Z', '#241a4c'),
        path('M-6 -132L44 -186L62 -170L14 -116Z', '#ffd65a'),
        path('M40 -194L70 -166L62 -158L32 -186Z', '#eea02a'),
        fillBox(box(156, 16, 6, -78, -102), '#ffe3a8'),
        path('M-18 6V-34A18 18 0 0 1 18 -34V6Q0 10 -18 6Z', '#8f5a37'),
        fillBox(box(196, 16, 6, -98, -2), '#d3ad72'),
      ].join(''),
      8,
    ) +
    emojiAt('books', -92, -52, 54) +
    sparkle(-46, -150, 8) +
    sparkle(84, -150, 7),
);

/** A hole in a hill, held by beams, with rails that lead out of it. */
const pit = stands(
  { half: 116, above: 156, below: 30 },
  shadow(108) +
    outlined(
      [
        path('M-98 4Q-110 -40 -84 -74T-30 -130Q0 -152 36 -132T88 -70Q112 -36 98 4Z', '#b98a5c'),
        path('M-88 -6Q-94 -42 -72 -70T-26 -118Q-4 -134 12 -128Q-20 -96 -44 -66T-66 -6Z', '#d3a878'),
        path('M-50 4V-66Q-48 -88 0 -90Q48 -88 50 -66V4Z', '#2b1a2e'),
        fillBox(box(16, 84, 4, -58, -78), '#c98a52'),
        fillBox(box(16, 84, 4, 42, -78), '#a5673a'),
        fillBox(box(136, 18, 5, -68, -94), '#e2a96c'),
      ].join(''),
      8,
    ) +
    stroke('M-34 20L-12 -26M34 20L12 -26', '#7a7f99', 5) +
    stroke('M-34 14H34M-26 -2H26M-18 -16H18', '#7d4a28', 6) +
    [
      path(
        'M-36 -48H36L28 -8H-28Z',
        '#7a86a8',
        `stroke="${OUTLINE}" stroke-width="5" stroke-linejoin="round"`,
      ),
      `<circle cx="-18" cy="-4" r="8" fill="#4b5270"/><circle cx="18" cy="-4" r="8" fill="#4b5270"/>`,
    ].join('') +
    emojiAt('gem-stone', -30, -80, 36) +
    emojiAt('gem-stone', 0, -76, 32) +
    emojiAt('pick', 58, -44, 46),
);

/** For prayers. The figure is of grey stone, so its colours lie around it: a closed place has none. */
const shrine = stands(
  { half: 110, above: 170, below: 30 },
  shadow(102) +
    outlined(
      [
        '<circle cy="-98" r="66" fill="#ffd65a"/><circle cy="-98" r="52" fill="#fff0b0"/>',
        fillBox(box(196, 22, 6, -98, -6), '#a5673a'),
        fillBox(box(150, 26, 6, -75, -30), '#f0a05a'),
        path('M-26 -30H26L34 16H-34Z', '#e5484d'),
      ].join(''),
      8,
    ) +
    emojiAt('moai', -60, -148, 120) +
    emojiAt('hibiscus', -44, -58, 30) +
    emojiAt('hibiscus', 14, -58, 30) +
    emojiAt('candle', -94, -58, 54) +
    emojiAt('candle', 40, -58, 54),
);

/** Open to all sides, over a ring of light. */
const pavilion = stands(
  { half: 114, above: 168, below: 30 },
  shadow(106) +
    outlined(
      [
        path('M-92 -4H92L100 16H-100Z', '#cfc4ea'),
        path('M-92 -4H92V-12H-92Z', '#f0e9ff'),
        ...[-74, -26, 16, 64].map(x => fillBox(box(12, 74, 3, x, -82), x < 0 ? '#f7b4a4' : '#d97f70')),
        path('M-104 -76Q-64 -88 -50 -114H50Q64 -88 104 -76Q106 -68 96 -68H-96Q-106 -68 -104 -76Z', '#49b6a8'),
        path('M20 -114H50Q64 -88 104 -76Q106 -68 96 -68H30Z', '#2f8f8a'),
        path('M-62 -112Q-30 -124 -6 -150H6Q30 -124 62 -112Z', '#5fd0bd'),
        path('M2 -150H6Q30 -124 62 -112H16Z', '#3aa596'),
        '<circle cy="-154" r="9" fill="#ffd65a"/>',
      ].join(''),
      8,
    ) +
    radial(0, -18, 62, 20, [
      { at: 0, color: '#fffbe0' },
      { at: 0.5, color: '#ffe27acc' },
      { at: 1, color: '#ffe27a00' },
    ]) +
    '<ellipse cy="-18" rx="44" ry="13" fill="none" stroke="#fff" stroke-width="4"/>' +
    emojiAt('person-in-lotus-position', -32, -74, 64),
);

/**
 * A place must fit the room it gives to `stands`. The telescope of the observatory reaches 194 up
 * of 206, the halo of the shrine 164 of 170, and the ball on the pavilion 163 of 168. What is made
 * taller needs a larger `above`.
 */
export const park: Record<string, Picture> = {
  valley,
  valley_side: valleySide,
  observatory,
  pit,
  pavilion,
  shrine,
};
