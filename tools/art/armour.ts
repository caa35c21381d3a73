/*
 * Draws SVG pictures of nine kinds of gear in six qualities, 54 in all. A palette and a rank from
 * 1 to 6 go to the function of a kind, which stacks outlines from back to front and, but for the
 * ring, hands them to cast for the common dark edge. The palette sets the colours, and for some
 * kinds a higher rank also adds or swaps parts. All coordinates belong to one square of 72 units,
 * and nothing is kept between calls.
 */
import type { Picture } from './picture';
import { stroke } from './shapes';

/** What heroes wear, for the cells of items. Each quality is made of its own stuff, so that a better piece looks it. */

interface Stuff {
  /**
   * Fills the large faces.
   */
  main: string;
  /**
   * Mostly laid over the right half or the lower part of a face, as if light came from the upper
   * left.
   */
  shade: string;
  trim: string;
  gem: string;
  /**
   * The dark edge around the whole piece, and thin seams within it.
   */
  line: string;
}

/**
 * The place in this list sets the quality: the first is rank 1, the last rank 6. Reordering
 * changes which picture a name stands for, and one more entry adds a picture to each kind.
 */
const stuffs: Stuff[] = [
  // Cloth, bronze, mithril, shadow, sun and stars
  { main: '#c99a63', shade: '#a1733f', trim: '#f0d9b0', gem: '#8a5a33', line: '#5b3a20' },
  { main: '#eba04f', shade: '#c07427', trim: '#ffe0a3', gem: '#2fae6b', line: '#6b3a14' },
  { main: '#eef5fc', shade: '#b3c8de', trim: '#ffd257', gem: '#2f8fe8', line: '#3d5878' },
  { main: '#6a55a8', shade: '#46347c', trim: '#e7d2ff', gem: '#ff6bd6', line: '#271a4d' },
  { main: '#d8402f', shade: '#a5251f', trim: '#ffe07a', gem: '#fff6c9', line: '#5e130f' },
  { main: '#3f63c4', shade: '#29438f', trim: '#ffe27a', gem: '#8ff0ff', line: '#15224f' },
];

/**
 * The paths below are written for this size and don't scale with it.
 */
const SIDE = 72;

/**
 * Later pieces in a list cover earlier ones.
 */
type Piece = [outline: string, fill: string];

/**
 * A circle as a path of two half arcs from its leftmost point, since pieces are path outlines:
 * round(14, 22, 9) starts at 5 22, goes 18 to the right and comes back.
 */
const round = (x: number, y: number, r: number) =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0Z`;

/** Pieces on top of each other with one dark edge around them all, which sets them off from any plate. */
function cast(line: string, pieces: readonly Piece[], details = ''): Picture {
  // All outlines are first drawn in the line colour with a stroke 5 wide, then filled again on
  // top. Only the outer 2.5 of the stroke stays visible, so no dark lines show where pieces meet.
  // Details get no edge and should lie within the pieces.
  const edge = pieces.map(([d]) => `<path d="${d}"/>`).join('');
  const body = pieces.map(([d, fill]) => `<path d="${d}" fill="${fill}"/>`).join('');
  return {
    width: SIDE,
    height: SIDE,
    body: `<g fill="${line}" stroke="${line}" stroke-width="5" stroke-linejoin="round">${edge}</g>${body}${details}`,
  };
}

/**
 * Adds the opacity by replacing the end of the tag, so it relies on stroke returning a single
 * element that closes itself.
 */
const shine = (d: string) => stroke(d, '#fff', 3).replace('/>', ' stroke-opacity=".55"/>');

/**
 * Written with M, Q and Z and whole numbers only, because otherSide can't read other forms.
 */
const HORN = 'M14 34Q2 28 4 9Q12 21 24 22Z';
const FEATHERS = 'M22 32Q8 30 3 13Q13 20 24 18Z';
/**
 * Mirrors a path at the middle by turning each x into 72 - x: 'M14 34Q2 28' becomes 'M58 34Q70
 * 28'. Pairs are matched whole, so y stays as it is. H, V, arcs, fractions and negative numbers
 * are not mirrored.
 */
const otherSide = (d: string) =>
  d.replace(/([MQL ])(\d+) (\d+)/g, (_, before, x, y) => `${before}${SIDE - Number(x)} ${y}`);

function helmet({ main, shade, trim, gem, line }: Stuff, rank: number): Picture {
  // Horns come from rank 4 and are listed first, so the shell covers their roots.
  const horns: Piece[] = rank > 3 ? [HORN, otherSide(HORN)].map(d => [d, trim]) : [];
  // From rank 2; it lies over the shell but under the brow band, which hides its lower end.
  const crest: Piece[] = rank > 1 ? [['M32 5H40V30H32Z', trim]] : [];
  return cast(
    line,
    [
      ...horns,
      ['M12 40Q12 11 36 11Q60 11 60 40V55Q60 61 54 62L46 64V48H26V64L18 62Q12 61 12 55Z', main],
      ['M36 11Q60 11 60 40V55Q60 61 54 62L46 64V48H36Z', shade],
      ...crest,
      ['M12 35Q36 26 60 35V43Q36 34 12 43Z', trim],
      ['M32 38H40V53L36 58L32 53Z', trim],
    ],
    `<circle cx="36" cy="34" r="5" fill="${gem}"/>${shine('M19 32Q20 21 28 17')}`,
  );
}

function armour({ main, shade, trim, gem, line }: Stuff, rank: number): Picture {
  // Shoulders come from rank 3, at 14 and 58, equally far from the middle at 36. The collar and
  // the gem on the chest start at rank 2; rank 1 has crossed laces in the gem colour instead.
  const shoulders: Piece[] = rank > 2 ? [round(14, 22, 9), round(58, 22, 9)].map(d => [d, trim]) : [];
  return cast(
    line,
    [
      ['M24 9Q36 22 48 9L63 16Q67 27 63 37L54 34V60Q36 67 18 60V34L9 37Q5 27 9 16Z', main],
      ['M36 16Q43 15 48 9L63 16Q67 27 63 37L54 34V60Q45 64 36 64Z', shade],
      ...(rank > 1 ? [['M24 9Q36 22 48 9L53 12Q36 33 19 12Z', trim] as Piece] : []),
      ...shoulders,
      ['M18 47Q36 53 54 47V54Q36 60 18 54Z', trim],
    ],
    (rank > 1
      ? `${stroke('M21 37Q36 43 51 37', line, 1.5)}<circle cx="36" cy="34" r="6" fill="${trim}"/><circle cx="36" cy="34" r="4" fill="${gem}"/>`
      : stroke('M31 25L41 31M41 25L31 31M31 33L41 39M41 33L31 39', gem, 2.5)) + shine('M24 20V40'),
  );
}

/**
 * Takes no rank, so the qualities differ only in colour.
 */
function gloves({ main, shade, trim, gem, line }: Stuff): Picture {
  // A finger is 8 wide with a rounded tip, and ends at 34, hidden under the palm that begins at
  // 28. Fingers start 9 apart, at 18, 27 and 36, and the seams at 26.5 and 35.5 run through the
  // gaps.
  const finger = (x: number, top: number) =>
    `M${x} 34V${top + 4}Q${x} ${top} ${x + 4} ${top}Q${x + 8} ${top} ${x + 8} ${top + 4}V34Z`;
  return cast(
    line,
    [
      ['M46 34Q54 22 60 26Q64 30 58 38L48 48Z', shade],
      [finger(18, 13), main],
      [finger(27, 8), main],
      [finger(36, 11), shade],
      ['M18 28H47V48H18Z', main],
      ['M36 30H47V48H36Z', shade],
      ['M19 46H47L52 64H14Z', trim],
    ],
    `<circle cx="33" cy="55" r="4.5" fill="${gem}"/>${shine('M22 18V38')}${stroke('M26.5 18V32M35.5 18V32', line, 1.5)}`,
  );
}

/**
 * The knee plates and their gems share the centres 24 43 and 48 43; move them together.
 */
const legs = ({ main, shade, trim, gem, line }: Stuff): Picture =>
  cast(
    line,
    [
      ['M17 10H55L60 64H42L36 32L30 64H12Z', main],
      ['M36 10H55L60 64H42L36 32Z', shade],
      ['M17 8H55V18H17Z', trim],
      [round(24, 43, 7), trim],
      [round(48, 43, 7), trim],
    ],
    `<circle cx="24" cy="43" r="3.5" fill="${gem}"/><circle cx="48" cy="43" r="3.5" fill="${gem}"/><rect x="31" y="9.5" width="10" height="7" rx="2" fill="${gem}"/>${shine('M21 24L20 32')}`,
  );

function boots({ main, shade, trim, gem, line }: Stuff, rank: number): Picture {
  // One wing is enough, as the boot is seen from the side. It comes last, over the shaft. The sole
  // is filled with the line colour and so merges with the edge.
  const wings: Piece[] = rank > 3 ? [[FEATHERS, trim]] : [];
  return cast(
    line,
    [
      ['M20 10H42V37Q44 43 54 45Q65 48 65 60H20Z', main],
      ['M20 46Q40 52 64 53L65 60H20Z', shade],
      ['M17 7H45V18H17Z', trim],
      ['M18 57H67V65H18Z', line],
      ...wings,
    ],
    `${stroke('M21 36H41', trim, 5)}<circle cx="34" cy="36" r="4" fill="${gem}"/>${shine('M26 22V30')}`,
  );
}

const STAR = 'M36 22L40 32L51 33L42.5 40L45.5 51L36 45L26.5 51L29.5 40L21 33L32 32Z';

/**
 * The main face is set into a larger one of trim, which leaves the rim. Up to rank 2 it bears a
 * cross in trim, from rank 3 a star in the gem colour.
 */
const shield = ({ main, shade, trim, gem, line }: Stuff, rank: number): Picture =>
  cast(
    line,
    [
      ['M36 5Q48 13 62 13Q65 47 36 67Q7 47 10 13Q24 13 36 5Z', trim],
      ['M36 13Q46 19 55 19.500Q56 43 36 58Q16 43 17 19.500Q26 19 36 13Z', main],
    ],
    `<path d="M36 13Q46 19 55 19.500Q56 43 36 58Z" fill="${shade}"/>` +
      (rank > 2
        ? `<path d="${STAR}" fill="${gem}"/>`
        : `<path d="M33 20H39V31H50V37H39V51H33V37H22V31H33Z" fill="${trim}"/>`) +
      shine('M22 25Q21 34 25 41'),
  );

/**
 * Doesn't use cast, which fills its outlines and would close the hole. The edge is made by a
 * stroke of 13 under one of 8, which leaves the same 2.5 on either side.
 */
const ring = ({ main, shade, trim, gem, line }: Stuff): Picture => ({
  width: SIDE,
  height: SIDE,
  body: [
    `<circle cx="36" cy="46" r="18" fill="none" stroke="${line}" stroke-width="13"/>`,
    `<circle cx="36" cy="46" r="18" fill="none" stroke="${trim}" stroke-width="8"/>`,
    `<path d="M20.5 37A18 18 0 0 0 36 64" fill="none" stroke="${shade}" stroke-width="4"/>`,
    `<path d="M25 7H47L56 18L36 37L16 18Z" fill="${line}" stroke="${line}" stroke-width="5" stroke-linejoin="round"/>`,
    `<path d="M25 7H47L56 18L36 37L16 18Z" fill="${gem}"/>`,
    `<path d="M16 18H56L36 37Z" fill="${main}" fill-opacity=".45"/><path d="M25 7L30 18H16Z" fill="#fff" fill-opacity=".6"/>`,
  ].join(''),
});

function necklace({ main, shade, trim, gem, line }: Stuff): Picture {
  // From the upper left down and up again to the upper right, about 10 apart, so that beads of
  // radius 5 nearly touch. Colours alternate along the string, not by side: the first bead is
  // trim, the last main.
  const beads = [
    [11, 10],
    [12, 20],
    [17, 30],
    [25, 37],
    [47, 37],
    [55, 30],
    [60, 20],
    [61, 10],
  ] as const;
  return cast(
    line,
    [
      ...beads.map(([x, y], i): Piece => [round(x, y, 5), i % 2 ? main : trim]),
      ['M36 32L49 47L36 67L23 47Z', trim],
    ],
    `<path d="M36 38L44.5 47.500L36 60L27.5 47.500Z" fill="${gem}"/><path d="M36 38V60L27.5 47.500Z" fill="#fff" fill-opacity=".35"/><circle cx="36" cy="34" r="3" fill="${shade}"/>`,
  );
}

/**
 * From rank 4 a spiked plate lies behind the discs. These have radius 25 and 18, which leaves a
 * rim of 7 around the eye.
 */
const amulet = ({ main, shade, trim, gem, line }: Stuff, rank: number): Picture =>
  cast(
    line,
    [
      ['M28 20V9Q28 4 36 4Q44 4 44 9V20Z', shade],
      ...(rank > 3 ? [['M36 10L44 20H60V36L68 42L60 50V64H12V50L4 42L12 36V20H28Z', shade] as Piece] : []),
      [round(36, 42, 25), trim],
      [round(36, 42, 18), main],
    ],
    `<path d="M20 42Q36 26 52 42Q36 58 20 42Z" fill="#fff"/><circle cx="36" cy="42" r="7.5" fill="${gem}"/><circle cx="36" cy="42" r="3.5" fill="${line}"/><circle cx="38.5" cy="39.5" r="1.8" fill="#fff"/>`,
  );

/**
 * The keys become the first part of the picture names, so renaming one renames its six pictures.
 * The functions are called with palette and rank; those that need no rank ignore it.
 */
const kinds = { helmet, armour, gloves, legs, boots, shield, ring, necklace, amulet };

/** `helmet_item_1` and so on, as the weapons beside them are named. */
export const worn: [name: string, picture: Picture][] = Object.entries(kinds).flatMap(([kind, draw]) =>
  stuffs.map((stuff, i): [string, Picture] => [`${kind}_item_${i + 1}`, draw(stuff, i + 1)]),
);
