/*
 * Builds a record of SVG pictures: two fixed scenes, and four kinds of furniture drawn once for
 * each palette in `makes`. A palette's index sets the number at the end of the key and the weapons
 * that hang on the rack. Bodies are strings joined while the module loads, and later pieces cover
 * earlier ones, so the order in a list is the order of painting.
 */
import { OUTLINE, outlined, shadow, stands } from './buildings';
import { box } from './forms';
import { emojiAt } from './icon-sets';
import { blossom, cloud, tuft } from './land';
import type { Picture } from './picture';
import { fillBox, path, radial, stroke } from './shapes';

/** The yard where halos practise, and its furniture in four makes. */

interface Make {
  light: string;
  mid: string;
  /**
   * The side below a top, the right-hand post and the lower roof of the arch.
   */
  dark: string;
  /**
   * The rings on stage and pad and the board on the arch; the rack leaves it out.
   */
  shine: string;
}

/**
 * Order matters: index 0 becomes `_1`. `weapons` needs a pair at each index too, since `rack`
 * takes its pair apart and would throw while the module loads if a fifth make had none.
 */
const makes: readonly Make[] = [
  { light: '#f0d3a4', mid: '#d9a870', dark: '#a8713f', shine: '#fff4d0' },
  { light: '#d4f5e3', mid: '#7fd6b0', dark: '#3c9c7d', shine: '#d9fff0' },
  { light: '#ffc9b8', mid: '#f0705c', dark: '#b33a34', shine: '#ffe27a' },
  { light: '#e3d4ff', mid: '#9b7ee6', dark: '#5c45ac', shine: '#ffd65a' },
];

/** In the middle; the halo that the master shows stands on it. */
const stage = ({ light, mid, dark, shine }: Make): Picture => ({
  width: 320,
  height: 150,
  density: 1.4,
  body: [
    '<ellipse cx="160" cy="92" rx="156" ry="54" fill="#1f4a2a" fill-opacity=".25"/>',
    `<path d="M14 62V84A146 50 0 0 0 306 84V62Z" fill="${dark}" stroke="${OUTLINE}" stroke-width="6"/>`,
    `<ellipse cx="160" cy="62" rx="146" ry="50" fill="${mid}" stroke="${OUTLINE}" stroke-width="6"/>`,
    `<ellipse cx="160" cy="62" rx="124" ry="41" fill="${light}"/>`,
    `<ellipse cx="160" cy="62" rx="98" ry="32" fill="none" stroke="${shine}" stroke-width="6"/>`,
  ].join(''),
});

/** Under each point. */
const pad = ({ light, mid, dark, shine }: Make): Picture => ({
  width: 170,
  height: 82,
  density: 1.5,
  body: [
    '<ellipse cx="85" cy="50" rx="82" ry="30" fill="#1f4a2a" fill-opacity=".25"/>',
    `<path d="M8 34V44A77 28 0 0 0 162 44V34Z" fill="${dark}" stroke="${OUTLINE}" stroke-width="5"/>`,
    `<ellipse cx="85" cy="34" rx="77" ry="28" fill="${mid}" stroke="${OUTLINE}" stroke-width="5"/>`,
    `<ellipse cx="85" cy="34" rx="62" ry="21" fill="${light}"/>`,
    `<ellipse cx="85" cy="34" rx="46" ry="15" fill="none" stroke="${shine}" stroke-width="4"/>`,
  ].join(''),
});

/**
 * Left and right icon for the make at the same index: `rack_3` gets crossed swords and an axe.
 */
const weapons = [
  ['dagger', 'bow-and-arrow'],
  ['trident-emblem', 'dagger'],
  ['crossed-swords', 'axe'],
  ['magic-wand', 'crossed-swords'],
] as const;

/**
 * Drawn around x 0, with up negative. The icons are 64 wide and start at -56 and -6, so they
 * overlap by 14 units near the middle, the right one on top.
 */
const rack = ({ light, mid, dark }: Make, [left, right]: readonly [string, string]): Picture =>
  stands(
    { half: 84, above: 128, below: 18 },
    [
      shadow(74),
      outlined(
        [
          path('M-66 4L-58 -112H-44L-50 4Z', mid),
          path('M66 4L58 -112H44L50 4Z', dark),
          fillBox(box(140, 14, 6, -70, -104), light),
          fillBox(box(140, 14, 6, -70, -34), mid),
        ].join(''),
        8,
      ),
      emojiAt(left, -56, -106, 64),
      emojiAt(right, -6, -106, 64),
    ].join(''),
  );

/** Behind the stage. */
const arch = ({ light, mid, dark, shine }: Make): Picture =>
  stands(
    { half: 216, above: 240, below: 20 },
    [
      shadow(190),
      outlined(
        [
          path('M-150 4V-176H-120V4Z', mid),
          path('M150 4V-176H120V4Z', dark),
          fillBox(box(54, 20, 6, -162, -12), light),
          fillBox(box(54, 20, 6, 108, -12), mid),
          fillBox(box(330, 24, 5, -165, -150), mid),
          path(
            'M-206 -192Q-160 -196 -130 -214H130Q160 -196 206 -192Q210 -174 190 -172H-190Q-210 -174 -206 -192Z',
            dark,
          ),
          path('M-150 -212Q-90 -216 -70 -234H70Q90 -216 150 -212Z', mid),
        ].join(''),
        9,
      ),
      `<rect x="-58" y="-176" width="116" height="58" rx="10" fill="${OUTLINE}"/>`,
      fillBox(box(104, 46, 7, -52, -170), shine),
      emojiAt('person-in-lotus-position', -22, -170, 44),
    ].join(''),
  );

/** Down to where the dark ground with the buttons begins, from below the title bar. */
const HEIGHT = 904;

/**
 * Squaring the index widens the rows towards the viewer: y is 392, 401, 428, 473 and 536, still
 * above the grass at 560.
 */
const slabs = Array.from({ length: 5 }, (_, i) => stroke(`M0 ${392 + i * i * 9}H750`, '#d9c39a', 4)).join('');
/**
 * Joints fan out from x 375, 86 units apart at the back and 122 in front. The middle one is
 * upright; the first runs from x 31 to -113, past the picture's edge.
 */
const joints = Array.from({ length: 9 }, (_, i) =>
  stroke(`M${375 + (i - 4) * 86} 372L${375 + (i - 4) * 122} 560`, '#d9c39a', 4),
).join('');

/** Raked sand between stones, where decorations stand; `x` is its middle. */
function sandGarden(x: number, rock: readonly [dx: number, y: number]): string {
  // For x 188 the bed spans 28 to 348, and for 562 it spans 402 to 722. That leaves 54 units
  // between the beds for the stepping stones, which are 34 wide.
  const [left, top, width, height] = [x - 160, 630, 320, 232];
  // The rock's first number is counted from the bed's middle but its second from the picture's
  // top: [-70, 800] at x 188 gives 118, 800.
  const [rockX, rockY] = [x + rock[0], rock[1]];
  // Four waves of 72 fill the 320 less 16 at either side. Each `t` mirrors the curve before it, so
  // the line swings up and down in turn; the furrows run from y 652 to 841.
  const furrows = Array.from(
    { length: 10 },
    (_, i) => `M${left + 16} ${top + 22 + i * 21}q36 -9 72 0t72 0t72 0t72 0`,
  );
  // Only the widest ring is filled: it hides the furrows around the rock, and the two smaller ones
  // are lines on top of it.
  const rings = [70, 54, 38].map(
    (rx, i) =>
      `<ellipse cx="${rockX}" cy="${rockY}" rx="${rx}" ry="${rx * 0.46}" fill="${i === 0 ? '#f3e6c4' : 'none'}" stroke="#d8c391" stroke-width="4"/>`,
  );
  // The boxes go from grass to rim to sand. The third is 8 units shorter than the second, which
  // leaves a darker strip in front as the rim's thickness.
  return [
    fillBox(box(width + 8, height + 12, 34, left - 4, top), '#4c8d42', 'fill-opacity=".45"'),
    fillBox(box(width, height, 30, left, top), '#a58b62'),
    fillBox(box(width, height - 8, 30, left, top), '#cdb78d'),
    fillBox(box(width - 20, height - 26, 22, left + 10, top + 9), ['#f8edd2', '#ecdcb2']),
    stroke(furrows.join(''), '#dfcc9d', 4),
    ...rings,
    emojiAt('rock', rockX - 27, rockY - 40, 54),
  ].join('');
}

/**
 * The green ellipse lies 5 units lower, so just its lower edge shows, as shade on the grass.
 * `dojo` maps this over a list of heights; x is fixed at 375, between the two beds.
 */
const steppingStone = (y: number) =>
  `<ellipse cx="375" cy="${y + 5}" rx="17" ry="9" fill="#4c8d42" fill-opacity=".5"/><ellipse cx="375" cy="${y}" rx="17" ry="9" fill="#e2d8c2"/>`;

/** Ends the garden on high screens; on others it lies below what is seen. */
const pond: Picture = {
  width: 750,
  height: 320,
  density: 1,
  body: [
    path('M120 176Q110 96 236 84T470 70T640 142Q690 232 560 262T270 272T120 176Z', '#4c8d42', 'opacity=".5"'),
    path('M120 166Q110 86 236 74T470 60T640 132Q690 222 560 252T270 262T120 166Z', '#cfc3a8'),
    path('M138 166Q132 100 244 90T466 76T622 136Q664 212 548 236T276 246T138 166Z', ['#6fcbe8', '#3a9fd0']),
    stroke('M230 122h60M420 108h70M180 190h44M480 214h60M330 224h50', '#bdeaf8', 5),
    ...(
      [
        [206, 158, 34],
        [262, 196, 26],
        [548, 168, 34],
      ] as const
    ).map(
      ([x, y, rx]) =>
        `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${rx * 0.42}" fill="#4aa05a"/><ellipse cx="${x}" cy="${y - 3}" rx="${rx}" ry="${rx * 0.42}" fill="#74c96f"/>`,
    ),
    emojiAt('lotus', 180, 112, 52),
    emojiAt('lotus', 526, 126, 44),
    emojiAt('duck', 348, 106, 76),
    emojiAt('rock', 84, 132, 66),
    emojiAt('rock', 622, 176, 72),
    emojiAt('pine-decoration', 20, 60, 92),
    emojiAt('pine-decoration', 642, 50, 92),
    tuft(92, 262, 1.2) + tuft(690, 290, 1.2) + tuft(380, 296, 1.1) + blossom(410, 290) + blossom(70, 274),
  ].join(''),
};

/** A paved yard before the hills, and a garden in front of it. */
const dojo: Picture = {
  width: 750,
  height: HEIGHT,
  density: 1,
  slice: [0, HEIGHT - 30, 0, 8],
  body: [
    path('M0 0H750V420H0Z', ['#8c7be0', '#ffe3c8']),
    radial(375, 250, 330, 240, [
      { at: 0, color: '#fff6d8dd' },
      { at: 1, color: '#fff6d800' },
    ]),
    cloud(60, 90, 1) + cloud(560, 60, 0.9) + cloud(650, 170, 0.8) + cloud(-30, 190, 1.1),
    path('M0 300Q90 230 200 280T410 268T600 282T750 256V400H0Z', '#b6a6e8'),
    path('M0 336Q120 290 260 322T520 316T750 310V420H0Z', '#8fcf9c'),
    ...(
      [
        [40, 92],
        [128, 70],
        [640, 74],
        [716, 96],
      ] as const
    ).map(([x, size]) => emojiAt('cherry-blossom', x - size / 2, 372 - size, size)),
    path('M0 372H750V560H0Z', ['#f4e4c0', '#e6cf9f']),
    slabs + joints,
    path(`M0 560H750V${HEIGHT}H0Z`, ['#9fdc7c', '#69ba54']),
    path('M0 556H750V572H0Z', '#b98f5a'),
    ...(
      [
        [30, 612],
        [724, 616],
        [375, 606],
      ] as const
    ).map(([x, y]) => tuft(x, y, 1.1)),
    blossom(60, 606) + blossom(690, 610),
    sandGarden(188, [-70, 800]) + sandGarden(562, [76, 720]),
    ...[652, 694, 736, 778, 820].map(steppingStone),
  ].join(''),
};

/**
 * Keys count from 1, so `pad` gives `pad_1` to `pad_4`. The index is passed on for drawings that
 * choose more than colours by it; `stage`, `pad` and `arch` ignore it.
 */
const each = (name: string, draw: (make: Make, index: number) => Picture): [string, Picture][] =>
  makes.map((make, i) => [`${name}_${i + 1}`, draw(make, i)]);

/**
 * The `!` rests on `weapons` being as long as `makes`.
 */
export const practice: Record<string, Picture> = Object.fromEntries([
  ['dojo', dojo],
  ['dojo_pond', pond],
  ...each('stage', stage),
  ...each('pad', pad),
  ...each('rack', (make, i) => rack(make, weapons[i]!)),
  ...each('arch', arch),
]);
