import { box } from './forms';
import { emojiAt } from './icon-sets';
import type { Picture } from './picture';
import { beams, fillBox, path, radial, rect, type Stop, shaded, sprinkle } from './shapes';

/**
 * Scenery behind whole screens, from the title bar down: `<view style="screen" scene="scene/gate">`. What is drawn at the
 * lower end goes over into the dark ground of all screens, where the rest of the view stands.
 */

const WIDTH = 750;

/** Large and soft: they need fewer pixels than what lies over them. */
const density = 1.2;

/** The lowest strip of the picture goes on to the lower edge of the screen. */
const endless = (height: number): Picture['slice'] => [0, height - 16, 0, 8];

const sky = (height: number, ...colors: [at: number, color: string][]) =>
  shaded(
    colors.map(([at, color]) => ({ at, color })),
    fill => rect(0, 0, WIDTH, height, fill),
  );

/** Light around the middle that ends before the edges: beyond them tablets see it mirrored, as zigzags. */
const sunbeams = (y: number, radius: number, strength: string) =>
  [
    '<linearGradient id="sides"><stop stop-color="#fff" stop-opacity="0"/><stop offset=".2" stop-color="#fff"/><stop offset=".8" stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient>',
    `<mask id="beams"><rect width="${WIDTH}" height="1200" fill="url(#sides)"/></mask>`,
    `<g mask="url(#beams)">${beams(WIDTH / 2, y, radius, 14, [
      { at: 0, color: `#ffffff${strength}` },
      { at: 1, color: '#ffffff00' },
    ])}</g>`,
  ].join('');

const cloud = (x: number, y: number, size: number, opacity: number) =>
  `<g fill="#fff" opacity="${opacity}" transform="translate(${x} ${y}) scale(${size})"><rect y="20" width="100" height="24" rx="12"/><circle cx="36" cy="22" r="19"/><circle cx="63" cy="20" r="15"/></g>`;

const glow = (color: string, strength = 'cc'): Stop[] => [
  { at: 0, color: `${color}${strength}` },
  { at: 0.4, color: `${color}55` },
  { at: 1, color: `${color}00` },
];

/** Teeth on top of a wall. */
function merlons(x: number, y: number, width: number, count: number, color: string): string {
  const step = width / (count - 0.5);
  return Array.from({ length: count }, (_, i) =>
    fillBox(box(step / 2, 24, [5, 0], x + i * step, y), color),
  ).join('');
}

function tower(x: number): string {
  const eaves = [
    path(
      `M${x - 10} 154L${x + 37} 72.6L${x + 84} 154Z`,
      '#e0607f',
      'stroke="#e0607f" stroke-width="8" stroke-linejoin="round"',
    ),
    path(
      `M${x + 37} 72.6L${x + 84} 154H${x + 43}Z`,
      '#bd4a6c',
      'stroke="#bd4a6c" stroke-width="8" stroke-linejoin="round"',
    ),
  ];
  return [
    ...eaves,
    fillBox(box(74, 234, 0, x, 154), ['#6d73c2', '#4d539c']),
    fillBox(box(74, 12, 0, x, 154), '#3c4183', 'fill-opacity=".55"'),
    fillBox(box(22, 36, [11, 4], x + 26, 188), '#ffdf8e'),
  ].join('');
}

/** How far down the castle's yard is drawn; there its way is as broad as the screen. */
const YARD_END = 1040;
const THRESHOLD = 378;

/** Half as broad as the way into the castle, so many units down. */
const wayAt = (y: number) => 110 + ((y - THRESHOLD) / (YARD_END - THRESHOLD)) * 265;

/** A fire in a bowl on a post. */
const brazier: Picture = {
  width: 180,
  height: 190,
  body: [
    radial(90, 90, 90, 90, glow('#ffc95c', '99')),
    emojiAt('fire', 64, 52, 52),
    fillBox(box(12, 70, 4, 84, 116), ['#3c4183', '#262b5c']),
    fillBox(box(40, 10, 4, 70, 178), '#262b5c'),
    path('M64 102H116L106 124H74Z', '#5a4a78'),
  ].join(''),
};

/** Paved ground with a lit way, on which the boss or those who go in stand. */
function yard(): string {
  const rows = [404, 438, 482, 538, 608, 694, 798, 910];
  const joints = rows.map(y => {
    const half = wayAt(y);
    return `M${375 - half} ${y}H${375 + half}`;
  });
  const stones = rows.slice(0, -1).flatMap((y, i) => {
    const next = rows[i + 1]!;
    return [-0.66, -0.33, 0, 0.33, 0.66].map(share => {
      const shift = share + (i % 2) * 0.16;
      return `M${375 + shift * wayAt(y)} ${y}L${375 + shift * wayAt(next)} ${next}`;
    });
  });
  const end = wayAt(YARD_END);
  const way = `M265 ${THRESHOLD}H485L${375 + end} ${YARD_END}H${375 - end}Z`;
  return [
    shaded(
      [
        { at: 0, color: '#8f8ad2' },
        { at: 0.16, color: '#6c6cb8' },
        { at: 0.5, color: '#4b5199' },
        { at: 1, color: '#4b5199' },
      ],
      fill => rect(0, THRESHOLD, WIDTH, YARD_END - THRESHOLD, fill),
    ),
    shaded(
      [
        { at: 0, color: '#ffe3a0' },
        { at: 0.2, color: '#c9a3c4' },
        { at: 0.55, color: '#7d79bd' },
        { at: 1, color: '#4b5199' },
      ],
      fill => path(way, fill),
    ),
    `<path d="${[...joints, ...stones].join('')}" fill="none" stroke="#2b2f6b" stroke-opacity=".22" stroke-width="4"/>`,
  ].join('');
}

/** A castle by night, whose gate stands open. Stones for those who go in fit on its yard, about 440 units down. */
const gate: Picture = {
  width: WIDTH,
  height: YARD_END,
  density,
  slice: endless(YARD_END),
  body: [
    sky(404, [0, '#2b2f6b'], [0.55, '#6b62b8'], [1, '#d394c4']),
    sprinkle(16, { x: 0, y: 10, w: WIDTH, h: 190 }, '#fff'),
    radial(640, 56, 100, 100, glow('#fff3c6', 'aa')),
    '<circle cx="640" cy="56" r="27" fill="#fff3c6"/>',
    fillBox(box(WIDTH, 170, 0, 0, 226), ['#5a60ab', '#474d95']),
    merlons(-8, 208, 766, 12, '#5a60ab'),
    tower(42),
    tower(634),
    fillBox(box(350, 300, 0, 200, 86), ['#6d73c2', '#4d539c']),
    merlons(194, 68, 362, 6, '#6d73c2'),
    fillBox(box(350, 10, 0, 200, 92), '#3c4183', 'fill-opacity=".4"'),
    path('M247 394V264A128 128 0 0 1 503 264V394Z', '#9398e0'),
    '<radialGradient id="gate-light" cx=".5" cy=".72" r=".8"><stop stop-color="#fffbe6"/><stop offset=".4" stop-color="#ffd27a"/><stop offset=".78" stop-color="#e8739a"/><stop offset="1" stop-color="#8a52c4"/></radialGradient>',
    path('M265 394V264A110 110 0 0 1 485 264V394Z', 'url(#gate-light)'),
    '<clipPath id="gate-way"><path d="M265 394V264A110 110 0 0 1 485 264V394Z"/></clipPath>',
    `<g clip-path="url(#gate-way)" opacity=".7">${beams(375, 294, 240, 14, [
      { at: 0, color: '#ffffffcc' },
      { at: 1, color: '#ffffff00' },
    ])}</g>`,
    yard(),
  ].join(''),
};

/** Open country at dusk, for an altar. */
const dusk: Picture = {
  width: WIDTH,
  height: 864,
  density,
  slice: endless(864),
  body: [
    sky(844, [0, '#39358f'], [0.25, '#6a53c4'], [0.5, '#c07fdc'], [0.75, '#ffb9b4'], [1, '#ffdcae']),
    sprinkle(36, { x: 0, y: 80, w: WIDTH, h: 300 }, '#fff'),
    cloud(-30, 374, 1.5, 0.35),
    cloud(620, 334, 1.7, 0.35),
    cloud(520, 464, 1.1, 0.4),
    path('M0 594L70 514Q92 494 116 516L190 594L250 544Q268 530 288 546L340 604H0Z', '#9a6cc0'),
    path('M420 604L520 504Q546 480 572 506L640 572L690 526Q712 508 734 528L750 544V624H420Z', '#9a6cc0'),
    path('M0 604Q120 554 260 594T520 594T750 580V864H0Z', '#6d9a8c'),
    path('M0 646Q180 594 380 630T750 620V864H0Z', ['#86c27a', '#4f9a62']),
    emojiAt('evergreen-tree', -21, 554, 110),
    emojiAt('evergreen-tree', 71, 572, 74),
    emojiAt('evergreen-tree', 658, 540, 116),
    emojiAt('evergreen-tree', 611, 572, 70),
    beams(375, 344, 430, 18, [
      { at: 0.05, color: '#fff4c480' },
      { at: 1, color: '#fff4c400' },
    ]),
    radial(375, 344, 300, 300, glow('#fff1c0', 'bf')),
  ].join(''),
};

/** Above the clouds, for a figure under an arch of medallions. Its feet stand 470 units down. */
const heaven: Picture = {
  width: WIDTH,
  height: 660,
  density,
  slice: endless(660),
  body: [
    sky(660, [0, '#3f7fdc'], [0.45, '#7cc0fb'], [0.8, '#d9efff'], [1, '#fff3d2']),
    sunbeams(356, 620, '99'),
    radial(375, 376, 300, 300, glow('#ffffff', 'f0')),
    cloud(-70, 464, 3, 0.75),
    cloud(520, 460, 3.1, 0.75),
    cloud(60, 514, 2.6, 0.95),
    cloud(430, 510, 2.7, 0.95),
    shaded(
      [
        // The beams end in mist: on high screens nothing lies over it.
        { at: 0, color: '#ffffff00' },
        { at: 0.4, color: '#fff' },
        { at: 1, color: '#b4d9f9' },
      ],
      fill => rect(0, 490, WIDTH, 170, fill),
    ),
  ].join(''),
};

/** A bright day over green hills, for a tree or a path. */
const hills: Picture = {
  width: WIDTH,
  height: 1000,
  density,
  slice: endless(1000),
  body: [
    sky(920, [0, '#6cc4f7'], [0.55, '#bdeaff'], [1, '#fff2c9']),
    sunbeams(464, 640, '80'),
    cloud(-30, 544, 1.3, 0.85),
    cloud(640, 504, 1.4, 0.85),
    cloud(10, 154, 1, 0.7),
    cloud(660, 166, 1.1, 0.7),
    '<ellipse cx="120" cy="914" rx="420" ry="150" fill="#98d877"/><ellipse cx="640" cy="924" rx="420" ry="150" fill="#86cc74"/>',
    '<clipPath id="hill-foot"><path d="M0 0H750V1000H0Z"/></clipPath><g clip-path="url(#hill-foot)"><ellipse cx="375" cy="964" rx="560" ry="170" fill="#a5dd7c"/></g>',
  ].join(''),
};

/** A clear night, for charts of stars and games of chance. */
const stars: Picture = {
  width: WIDTH,
  height: 900,
  density: 1,
  body: [
    shaded(
      [
        { at: 0, color: '#1c1f55' },
        { at: 0.3, color: '#34307f' },
        { at: 0.62, color: '#5a4ba0' },
        { at: 0.86, color: '#3f3d8c' },
        { at: 1, color: '#2f386c00' },
      ],
      fill => rect(0, 0, WIDTH, 900, fill),
    ),
    sprinkle(110, { x: 0, y: 0, w: WIDTH, h: 800 }, '#fff'),
    radial(375, 442, 470, 470, glow('#9a86ff', '99')),
  ].join(''),
};

/** So wide that tablets don't see the beams mirrored, which would make zigzags of them. */
const BURST = 1050;

/** Light that breaks out of the dark around a prize, for views without a title bar. */
const burst: Picture = {
  width: BURST,
  height: 1334,
  slice: endless(1334),
  density: 0.9,
  body: [
    shaded(
      [
        { at: 0, color: '#2c2563' },
        { at: 0.33, color: '#35296f' },
        { at: 0.66, color: '#1b1a45' },
        { at: 1, color: '#12132f' },
      ],
      fill => rect(0, 0, BURST, 1334, fill),
    ),
    sprinkle(112, { x: 0, y: 0, w: BURST, h: 1300 }, '#cfc6ff'),
    beams(BURST / 2, 478, 1100, 20, [
      { at: 0, color: '#fff3b8' },
      { at: 0.14, color: '#ffc95cd9' },
      { at: 0.3, color: '#e67bd080' },
      { at: 0.53, color: '#7d6bff4d' },
      { at: 0.72, color: '#5a4bd000' },
    ]),
    radial(BURST / 2, 478, 420, 420, glow('#ffb347', '99')),
    // Gold would be lost before it without so bright a middle.
    radial(BURST / 2, 478, 210, 210, [
      { at: 0, color: '#fffdf0f2' },
      { at: 0.5, color: '#fff6d0b3' },
      { at: 1, color: '#ffe9a800' },
    ]),
  ].join(''),
};

/** Boards between two posts under a rail, as high as the screen. */
const wall: Picture = {
  width: WIDTH,
  height: 80,
  density: 1,
  slice: [0, 40, 0, 10],
  body: [
    rect(0, 0, WIDTH, 80, '#a96f44'),
    ...Array.from({ length: 7 }, (_, i) => rect(75 + i * 100, 0, 4, 80, '#00000014')),
    ...[0, 730].map(x => rect(x, 0, 20, 80, '#7a4a25') + rect(x + 3, 0, 14, 80, '#d49a60')),
    rect(0, 16, WIDTH, 14, '#00000030'),
    fillBox(box(WIDTH, 18), ['#ffe0b3', '#d49a60']),
    rect(0, 16, WIDTH, 4, '#7a4a25'),
  ].join(''),
};

/** Only the castle itself, for strips of scenery. */
const gateFront: Picture = { ...gate, height: 608, slice: undefined };

export const backdrops: Record<string, Picture> = {
  gate,
  gate_front: gateFront,
  brazier,
  dusk,
  heaven,
  hills,
  stars,
  burst,
  wall,
};
