/*
 * Draws SVG pictures for the parts of models and gives them out in one map, under names that begin
 * with "part/". Some pictures are shapes written out here on a canvas of their own; others take an
 * icon of the set and change its colours, drop elements from it or put an edge around it. Pictures
 * that come in qualities are functions of a `Metal`, which `ranks` calls once for each entry of
 * `metals` to get names ending in _1 to _9. All of it is plain text joined in paint order, where
 * later elements cover earlier ones, and it is made once, when the module loads.
 */
import { worn } from './armour';
import { emoji } from './icon-sets';
import type { Picture } from './picture';
import { fillBox, path, stroke } from './shapes';

/**
 * Pieces that models are put together from. Weapons point to the right and are held at their left end; those named
 * "..._item" are the same for the cells of items.
 */

const skin = '#ffc83d';
/**
 * Used for the two lines across the hand.
 */
const skinDark = '#f59f00';

/** The elements of an icon, on 32 by 32 units. */
function drawingOf(name: string): string {
  const icon = emoji.find(name);
  // The pieces are drawn while the module loads, so a name that the icon set lacks stops the
  // import at once, rather than leaving a hole in some model later.
  if (!icon) throw new Error(`No emoji "${name}"`);
  return icon.body;
}

/**
 * People of the icon set hold things of their own, which a rig must be able to swing: `without` takes away the
 * elements with these numbers, `colors` gives other clothes.
 */
function person(name: string, without: number[] = [], colors: Record<string, string> = {}): Picture {
  // Counts from 0 and goes on past elements that are taken away, so the numbers in `without` are
  // places in the untouched drawing: [15, 16] removes the 16th and the 17th element, whatever else
  // is removed.
  let count = 0;
  // Elements of these four kinds, closed within their own tag, are counted; groups and gradients
  // stay and have no number.
  let body = drawingOf(name).replace(/<(path|circle|ellipse|rect)\b[^>]*\/>/g, element =>
    without.includes(count++) ? '' : element,
  );
  // The pairs work one after another on the result so far, so a new colour that is also the key of
  // a later pair would be replaced again. Colours match as exact text, letter case included, and
  // one that the drawing lacks changes nothing.
  for (const [from, to] of Object.entries(colors)) body = body.replaceAll(from, to);
  // The inner svg enlarges 32 units to 144, which is 4.5 times, the same as 153 for 34 units in
  // `great`. People and great monsters therefore keep the proportions of their icons to each
  // other.
  return {
    width: 144,
    height: 144,
    body: `<svg width="144" height="144" viewBox="0 0 32 32">${body}</svg>`,
  };
}

/**
 * The paints of one quality: on blades and barrels `light` is the upper side and `dark` the lower,
 * while `gem` is the strong colour of stones, halos and effects.
 */
interface Metal {
  light: string;
  dark: string;
  gem: string;
}

/** By quality, as the item cells; effects and lights choose a colour among them. */
const metals: Metal[] = [
  { light: '#d3d3d3', dark: '#9b9b9b', gem: '#8d9aa6' },
  { light: '#d9efd2', dark: '#93bf8b', gem: '#4fae4c' },
  { light: '#dcefff', dark: '#8fb9dd', gem: '#2f8fe8' },
  { light: '#eadcff', dark: '#b091dc', gem: '#8d4fe0' },
  { light: '#fdf7c8', dark: '#dcc95e', gem: '#c9ae12' },
  { light: '#ffe6c4', dark: '#f2ab62', gem: '#f0641f' },
  { light: '#ffc9b8', dark: '#f2674a', gem: '#ff3b1f' },
  { light: '#ffd6e4', dark: '#ec7ba4', gem: '#f0468a' },
  { light: '#fffbe0', dark: '#ffe9a8', gem: '#35e0f0' },
];

const gold = '#f9c23c';
const wood = '#7d4533';
const woodDark = '#5c2e20';

/**
 * The halves of the blade meet at y = 20, the middle of the canvas, and end in one tip at x = 122.
 * The guard comes after blade and grip because it hides the gap between them, from 30 to 32, and
 * the gem comes after the guard.
 */
const sword = ({ light, dark, gem }: Metal): Picture => ({
  width: 124,
  height: 40,
  body: [
    path('M32 20V11H104Q116 13 122 20Z', light),
    path('M32 20V29H104Q116 27 122 20Z', dark),
    stroke('M10 20H30', wood, 9),
    stroke('M32 6V34', gold, 8),
    `<circle cx="32" cy="20" r="5.5" fill="${gem}"/><circle cx="7" cy="20" r="6" fill="${gold}"/>`,
  ].join(''),
});

/**
 * The gem, of radius 13 around x = 111, begins at 98, just where the shaft ends. It has to follow
 * the golden claw, which it partly covers, and come before the light patch that makes it shine.
 */
const staff = ({ light, dark, gem }: Metal): Picture => ({
  width: 132,
  height: 44,
  body: [
    stroke('M6 22H98', wood, 8),
    stroke('M20 22H30', gold, 9),
    stroke('M112 6Q94 6 92 22Q94 38 112 38', gold, 6),
    `<circle cx="111" cy="22" r="13" fill="${gem}"/>`,
    path('M101 20A11 11 0 0 1 116 11Q110 14 108 20Z', light),
    stroke('M88 14V30', dark, 5),
  ].join(''),
});

/**
 * The light shape spans the whole barrel, from y = 12 to 24; the dark one then covers it from 19
 * down, which leaves a light strip 7 units high.
 */
const gun = ({ light, dark, gem }: Metal): Picture => ({
  width: 124,
  height: 46,
  body: [
    path('M2 24Q2 18 10 18H52V30H38Q30 30 26 38Q22 45 14 44Q3 42 2 24Z', wood),
    path('M36 30H80V23H36Z', woodDark),
    path('M34 12H108V24H34Z', light),
    path('M34 19H108V24H34Z', dark),
    path('M106 8L122 5V31L106 28Z', gold),
    stroke('M40 31Q40 39 48 39Q55 38 54 31', dark, 3.5),
    `<circle cx="44" cy="17" r="5" fill="${gem}"/>`,
    stroke('M50 11L45 5', dark, 5),
  ].join(''),
});

/**
 * The upper and lower half run together in the point at 130, 22. The golden guard is drawn over
 * the place where they meet the grip, at x = 36.
 */
const lance = ({ light, dark, gem }: Metal): Picture => ({
  width: 132,
  height: 44,
  body: [
    path('M36 12L130 22H36Z', light),
    path('M36 32L130 22H36Z', dark),
    stroke('M8 22H36', wood, 9),
    path('M26 3Q46 8 46 22Q46 36 26 41Q36 22 26 3Z', gold),
    `<circle cx="40" cy="22" r="5" fill="${gem}"/><circle cx="7" cy="22" r="6" fill="${gold}"/>`,
  ].join(''),
});

/**
 * The flame has the same two colours in each quality; the metal shows in the cup, in the gem and
 * in the glint on it.
 */
const torch = ({ light, dark, gem }: Metal): Picture => ({
  width: 132,
  height: 44,
  body: [
    stroke('M6 22H90', wood, 8),
    stroke('M20 22H30', gold, 9),
    path('M86 14L104 8V36L86 30Z', dark),
    path(
      'M96 22Q94 3 116 4Q111 11 120 9Q117 15 131 19Q120 22 129 28Q119 28 121 36Q112 33 112 41Q95 39 96 22Z',
      '#ff5a2b',
    ),
    path('M99 22Q99 12 110 12Q109 17 119 20Q112 24 114 30Q100 33 99 22Z', '#ffd257'),
    `<circle cx="96" cy="22" r="7" fill="${gem}"/><circle cx="94" cy="20" r="3" fill="${light}"/>`,
  ].join(''),
});

/**
 * The dark mouth comes after the golden rim, as it lies on top of it; the band and the gem
 * likewise need the barrel beneath them.
 */
const cannon = ({ light, dark, gem }: Metal): Picture => ({
  width: 124,
  height: 46,
  body: [
    path('M2 22Q2 14 12 14H40V32Q30 32 26 39Q22 46 13 45Q3 43 2 22Z', wood),
    stroke('M52 34V43', woodDark, 8),
    path('M26 13Q26 5 36 5H108V21H26Z', light),
    path('M26 21H108V37H36Q26 37 26 29Z', dark),
    path('M100 1H120V41H100Z', gold),
    path('M114 7H122V35H114Z', '#321b41'),
    stroke('M66 5V37', gold, 5),
    `<circle cx="44" cy="21" r="7" fill="${gem}"/>`,
  ].join(''),
});

/** From corner to corner of a square; the ends are narrower than the middle. */
function slanted({ width, height, body }: Picture): Picture {
  const side = 72;
  // A box turned by 45 degrees needs a square of (width + height) / √2. Counting 0.8 of the height
  // lets the empty corners stick out: a sword of 124 by 40 gets 101.8 / 156 = 0.653, and its box
  // would measure 75.7 in the cell of 72.
  const scale = (side * Math.SQRT2) / (width + 0.8 * height);
  // Transforms apply from right to left: the picture is first centred on the origin, then scaled,
  // turned so that its right end points up and to the right, and moved to the middle of the cell.
  // Without the centring it would swing around its upper left corner.
  const turn = `translate(${side / 2} ${side / 2}) rotate(-45) scale(${scale.toFixed(3)})`;
  return {
    width: side,
    height: side,
    body: `<g transform="${turn} translate(${-width / 2} ${-height / 2})">${edged(body)}</g>`,
  };
}

/** With a dark edge around it, which sets pale metal off from the plate of its quality. */
function edged(body: string): string {
  const [color, width] = ['#4a3426', 7];
  const behind = body
    .replace(/fill="(?!none)[^"]*"/g, `fill="${color}"`)
    .replace(/stroke="[^"]*"/g, `stroke="${color}"`)
    .replace(/stroke-width="([\d.]+)"/g, (_, own) => `stroke-width="${Number(own) + width}"`);
  // Shapes without a stroke of their own inherit this one, half of which lies outside them: 3.5
  // again, as with the lines. The untouched body goes on top and hides the rest.
  return `<g stroke="${color}" stroke-width="${width}" stroke-linejoin="round">${behind}</g>${body}`;
}

/** A ring that lies on the ground under its bearer. */
const halo = ({ light, gem }: Metal): Picture => {
  // Twelve dots, 30 degrees apart, run along the middle of the band between the inner and the
  // outer ring: 84 lies between 62 and 104, and 28 between 20 and 35.5.
  const around = Array.from({ length: 12 }, (_, i) => {
    const angle = (i / 12) * 2 * Math.PI;
    // The smaller factor for y flattens the circle as the rings are flattened. Dot 0 is at 194, 40
    // and dot 3 at 110, 68.
    const [x, y] = [110 + 84 * Math.cos(angle), 40 + 28 * Math.sin(angle)];
    return `<ellipse cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" rx="5" ry="3" fill="${light}"/>`;
  });
  return {
    width: 220,
    height: 80,
    density: 1.5,
    body: [
      `<ellipse cx="110" cy="40" rx="106" ry="37" fill="${gem}" fill-opacity=".22"/>`,
      `<ellipse cx="110" cy="40" rx="104" ry="35.5" fill="none" stroke="${gem}" stroke-width="5"/>`,
      `<ellipse cx="110" cy="40" rx="62" ry="20" fill="none" stroke="${light}" stroke-width="3" stroke-opacity=".9"/>`,
      ...around,
    ].join(''),
  };
};

/** The ring of an advanced halo: two triangles make a star in it. */
const starHalo = (metal: Metal): Picture => {
  const ring = halo(metal);
  // Six points, 60 degrees apart, on an ellipse a little wider than that of the dots; corner 0 is
  // at 198, 40 and corner 2 at 66, 66.
  const corner = (i: number) => {
    const angle = (i / 6) * 2 * Math.PI;
    return `${(110 + 88 * Math.cos(angle)).toFixed(1)} ${(40 + 30 * Math.sin(angle)).toFixed(1)}`;
  };
  // Every other corner makes a triangle: 0, 2, 4 and 1, 3, 5. No number goes past 5, so nothing
  // has to wrap around.
  const triangles = [0, 1]
    .map(first => `M${corner(first)}L${corner(first + 2)}L${corner(first + 4)}Z`)
    .join('');
  // Size and density stay those of the plain halo; the star is added last and so lies over its
  // rings and dots.
  return { ...ring, body: ring.body + stroke(triangles, metal.light, 4) };
};

function wing({ light, dark, gem }: Metal): Picture {
  const icon = emoji.find('wing')!;
  const body = icon.body
    .replaceAll('#bebebe', light)
    .replaceAll('#9b9b9b', dark)
    .replaceAll('#636363', gem)
    .replaceAll('#d3d3d3', '#fff');
  return { width: 120, height: 120, body: `<svg width="120" height="120" viewBox="0 0 32 32">${body}</svg>` };
}

/** The path of a blade through the air. */
const arc = ({ light, gem }: Metal): Picture => ({
  width: 150,
  height: 150,
  body:
    path('M30 6Q132 6 142 75Q132 144 30 144Q104 122 108 75Q104 28 30 6Z', gem, 'fill-opacity=".75"') +
    path('M50 12Q126 20 134 75Q126 130 50 138Q112 114 116 75Q112 36 50 12Z', light),
});

/**
 * Both circles share one radius, so the light line of 5 runs in the middle of the coloured one of
 * 14, with 4.5 left on either side. The outer edge, at 56 + 7 = 63, stays within the 65 that the
 * canvas allows.
 */
const ring = ({ light, gem }: Metal): Picture => ({
  width: 130,
  height: 130,
  body: `<circle cx="65" cy="65" r="56" fill="none" stroke="${gem}" stroke-width="14"/><circle cx="65" cy="65" r="56" fill="none" stroke="${light}" stroke-width="5"/>`,
});

const spark = ({ light, gem }: Metal): Picture => ({
  width: 40,
  height: 40,
  body:
    path('M20 0Q23 17 40 20Q23 23 20 40Q17 23 0 20Q17 17 20 0Z', gem) +
    path('M20 9Q21.5 18.5 31 20Q21.5 21.5 20 31Q18.5 21.5 9 20Q18.5 18.5 20 9Z', light),
});

/**
 * Each smaller circle moves further up and to the left, which makes the ball look lit from there.
 */
const ball = ({ light, dark, gem }: Metal): Picture => ({
  width: 60,
  height: 60,
  body: `<circle cx="30" cy="30" r="28" fill="${gem}" fill-opacity=".45"/><circle cx="30" cy="30" r="20" fill="${gem}"/><circle cx="28" cy="27" r="12" fill="${dark}"/><circle cx="26" cy="24" r="6" fill="${light}"/>`,
});

/**
 * The place in `metals` gives the number, counted from 1. A metal put in between would shift the
 * names of all that follow it, so that models would show another quality under the same name.
 */
const ranks = (name: string, draw: (metal: Metal) => Picture) =>
  metals.map((metal, i): [string, Picture] => [`${name}_${i + 1}`, draw(metal)]);

const boot = (color: string, sole: string): Picture => ({
  width: 44,
  height: 32,
  body:
    path('M5 2H25V11Q27 15 34 15Q42 16 42 25V28H5Z', color) +
    fillBox({ x: 3, y: 24, w: 40, h: 7, r: 3 }, sole),
});

const paw = (color: string): Picture => ({
  width: 36,
  height: 24,
  body: fillBox({ x: 1, y: 1, w: 34, h: 22, r: [12, 9] }, color),
});

/**
 * The dark shapes come first and slightly larger, as an edge: a handle 11 wide under one of 6
 * leaves 2.5 on either side. The last path shades the lower half of the blade.
 */
const shovel: Picture = {
  width: 110,
  height: 34,
  body: [
    stroke('M8 17H72', '#6b3f26', 11),
    stroke('M8 17H72', '#b0703f', 6),
    stroke('M8 9V25', '#6b3f26', 9),
    path('M66 4H88Q104 8 107 17Q104 26 88 30H66Z', '#6b3f26'),
    path('M70 8H88Q100 11 102 17Q100 23 88 26H70Z', '#d5dbe6'),
    path('M70 17H102Q100 23 88 26H70Z', '#a7b0c2'),
  ].join(''),
};

/** A great monster, drawn on 32 by 32 units, with an edge that sets it off from any ground. */
function great(body: string, details = ''): Picture {
  // The body is drawn twice, first with the stroke and then plain on top, so the edge shows around
  // the outline but not between the inner shapes. Details come once, without an edge. The view box
  // is one unit wider on each side than the drawing, or the edge would be cut off where an icon
  // touches its border.
  return {
    width: 153,
    height: 153,
    density: 2.5,
    body: [
      '<svg width="153" height="153" viewBox="-1 -1 34 34">',
      `<g stroke="#3f2438" stroke-width="1" stroke-linejoin="round">${body}</g>${body}${details}</svg>`,
    ].join(''),
  };
}

/** The icon has neither wings nor scales, and looks friendly. */
const dragon = great(
  [
    path(
      'M15.5 18C15.6 11 19 4.5 25.6 .8C25 4 26.3 5.7 29.3 6.2C28 8.7 28.8 10.5 31.6 11.6C29.2 12.9 28.4 14.8 29 17.6C24 16 19 16.8 17 20Z',
      '#c9086f',
    ),
    path('M16.6 17.4C17.6 11.6 20.4 6.2 25 2.6C24 7.5 21.6 13 18 17.6Z', '#ff4fae'),
    path('M19 16.8C21.5 13 24.6 9.6 28.2 7.2C26.6 10.8 24 14.2 20.6 16.6Z', '#ff4fae'),
    path('M21.8 16.4C24.2 14.2 27 12.6 30 11.8C28 13.9 25.6 15.6 23 16.6Z', '#ff4fae'),
    drawingOf('dragon'),
  ].join(''),
  [
    stroke(
      'M3.5 20.2l1.7 .5M3.3 22.4h1.6M3.7 24.6l1.5 -.5M4.4 18.1l1.6 1M6.1 16.3l1.2 1.2M8.3 15l.8 1.3M9.5 29.6l.3 -1M12 29.8l-.1 -1M14.4 29.1l-.5 -1M16.5 27.7l-.8 -.8M18 25.9l-.9 -.6M19.5 23.9l-.9 -.6',
      '#e09a1c',
      0.38,
    ),
    stroke(
      'M12.6 11.2q.6 .7 1.2 0M11.6 13.6q.6 .7 1.2 0M13 15.6q.6 .7 1.2 0M10 17.7q.6 .7 1.2 0M7 20.4q.6 .7 1.2 0M6.4 23.2q.6 .7 1.2 0M8 26q.6 .7 1.2 0M11.4 26.8q.6 .7 1.2 0M14.4 24.8q.6 .7 1.2 0M16.6 22q.6 .7 1.2 0M19.2 19.6q.6 .7 1.2 0M22.6 19q.6 .7 1.2 0M25 21.4q.6 .7 1.2 0M25 24.6q.6 .7 1.2 0M23.6 27.4q.6 .7 1.2 0',
      '#00a34c',
      0.45,
    ),
    stroke('M10.2 6.3H15M18.4 18.3Q21.5 16.4 24.6 18.2M26 19.6Q27.2 21.3 27.4 23.4', '#8dffc4', 0.55),
    path('M4.7 10l1.1 0l-.55 1.05ZM6.3 10l1.1 0l-.55 1.05ZM7.9 10l1 .1l-.4 .9Z', '#fff'),
    '<circle cx="10.6" cy="8.6" r="1.45" fill="#fff3b0"/><ellipse cx="10.25" cy="8.7" rx=".6" ry=".9" fill="#8a0f2c"/>',
    path('M8.7 8.1L12.3 6.3L12.6 7.3L9 8.8Z', '#006b3a'),
    path('M3.2 29.9l.5 -1l.6 1ZM4.5 30l.5 -1l.6 1Z', '#fff'),
  ].join(''),
);

/** The icon is only a head. */
const unicorn = great(
  [
    path('M26.5 16.5Q31.6 16.2 31.2 21.5Q31 25.4 28.6 27.6Q29 23 26.4 20.5Z', '#ff6dc6'),
    path('M26 17.2Q29.8 18 29.2 22.6Q28.8 25.6 26.8 27.2Q27.4 22.8 25 20.6Z', '#5092ff'),
    path('M12 22H15.6V31H12ZM21 22H24V31H21Z', '#c9a6e6'),
    path('M12 29.4H15.6V31H12ZM21 29.4H24V31H21Z', '#6a4a9c'),
    `<g transform="scale(.6)" stroke-width="1.67">${drawingOf('unicorn')}</g>`,
    path(
      'M6.3 17.4Q7.6 15 12 15.4Q17 17 22 15Q27.6 14.6 28 19.6Q28 22.6 27.4 25V31H23.8V25.6Q18 27 12.2 25.2V31H8.6V24Q6.4 21.4 6.3 17.4Z',
      '#efd5ff',
    ),
    path('M8.6 29.4H12.2V31H8.6ZM23.8 29.4H27.4V31H23.8Z', '#8d65c5'),
  ].join(''),
);

/**
 * Each is the name of an icon and also the end of the name of its piece, as in "great_crab". The
 * dragon and the unicorn are missing here because they are put together by hand above.
 */
const greatOnes = [
  'angry-face-with-horns',
  'crab',
  'crocodile',
  'goblin',
  'gorilla',
  'mammoth',
  'man-vampire',
  'ogre',
  'phoenix-bird',
  'scorpion',
  'snake',
  'spider',
  'squid',
  't-rex',
];

/**
 * Places of elements for `person`, counted from 0. Man and woman are separate drawings, hence
 * separate numbers; they hold only as long as the icon set draws these icons with the same
 * elements in the same order.
 */
const noStaff = { man: [15, 16, 17, 18, 19], woman: [17, 18, 19, 20, 21] };
const noLens = { man: [16, 17, 18, 19, 20], woman: [8, 9, 10, 11, 12] };
const robe = { '#0074ba': '#6a3fb0', '#00a6ed': '#9a67e0', '#533566': '#3b2066' };
/**
 * Keys are colours as the icons spell them. Two of them turn into the same red here, so the areas
 * they told apart become one.
 */
const steel = { '#00a6ed': '#c8362f', '#8b62bf': '#c8362f', '#7d4533': '#6f8299', '#a56953': '#b9c7d6' };
const embers = { '#0074ba': '#a3281c', '#00a6ed': '#e8503f', '#533566': '#5e130f' };
const drab = { '#433b6b': '#3f4f2a', '#635994': '#5f7a3c', '#8d65c5': '#8fae57', '#321b41': '#26331a' };
const coat = { '#433b6b': '#7a3b22', '#635994': '#a85a33', '#8d65c5': '#d98a4a', '#321b41': '#4a2112' };

/**
 * Names must be unique, also against those that `worn` brings in, since the map below keeps the
 * last picture of a name.
 */
const pieces: [string, Picture][] = [
  ['swordsman', person('man-elf')],
  ['swordswoman', person('woman-elf')],
  ['mage', person('man-mage', noStaff.man)],
  ['sorceress', person('woman-mage', noStaff.woman, robe)],
  ['gunner', person('detective', noLens.man)],
  ['gunwoman', person('woman-detective', noLens.woman, coat)],
  ['knight', person('man-elf', [], steel)],
  ['lady_knight', person('woman-elf', [], steel)],
  ['fire_mage', person('man-mage', noStaff.man, embers)],
  ['fire_sorceress', person('woman-mage', noStaff.woman, embers)],
  ['cannoneer', person('detective', noLens.man, drab)],
  ['cannonwoman', person('woman-detective', noLens.woman, drab)],
  [
    'hand',
    {
      width: 32,
      height: 32,
      body: `<circle cx="16" cy="16" r="14.5" fill="${skin}"/>${stroke('M11 12H22M11 18H22', skinDark, 2.6)}`,
    },
  ],
  ['shovel', shovel],
  ['boot', boot('#8c5543', '#5c2e20')],
  ['boot_dark', boot('#5a4a7d', '#35284f')],
  ['paw_orange', paw('#ff822d')],
  ['paw_brown', paw('#7d4533')],
  ['paw_grey', paw('#8d8d95')],
  ['paw_red', paw('#b8123c')],
  ['paw_green', paw('#0b9c50')],
  ['paw_violet', paw('#533566')],
  ...ranks('sword', sword),
  ...ranks('staff', staff),
  ...ranks('gun', gun),
  ...ranks('lance', lance),
  ...ranks('torch', torch),
  ...ranks('cannon', cannon),
  ...ranks('sword_item', metal => slanted(sword(metal))),
  ...ranks('staff_item', metal => slanted(staff(metal))),
  ...ranks('gun_item', metal => slanted(gun(metal))),
  ...worn,
  ...ranks('halo', halo),
  ...ranks('star_halo', starHalo),
  ...ranks('wing', wing),
  ...ranks('arc', arc),
  ...ranks('ring', ring),
  ...ranks('spark', spark),
  ...ranks('ball', ball),
  ...greatOnes.map((name): [string, Picture] => [`great_${name}`, great(drawingOf(name))]),
  ['great_dragon', dragon],
  ['great_unicorn', unicorn],
];

export const modelParts: ReadonlyMap<string, Picture> = new Map(
  pieces.map(([name, picture]) => [`part/${name}`, picture]),
);
