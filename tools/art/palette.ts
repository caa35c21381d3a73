import type { Bitmap } from './png';

/** At most 256 colours, each four bytes as in the bitmap, and the number of one for each pixel. */
export interface Indexed {
  width: number;
  height: number;
  palette: Uint8Array;
  pixels: Uint8Array;
}

/** Colour times alpha, and alpha: distances between these are what the eye sees. */
type Shade = readonly [red: number, green: number, blue: number, alpha: number];

interface Color {
  /** The four bytes as one number. */
  key: number;
  count: number;
  shade: Shade;
}

const size = 256;

/** The most frequent colours are areas and stay exact; the others are soft edges. */
const exact = 64;

/** Each moves the colours of the edges closer to where they are needed. */
const rounds = 6;

function shadeOf(key: number): Shade {
  const alpha = key >>> 24;
  const part = (shift: number) => (((key >>> shift) & 255) * alpha) / 255;
  return [part(0), part(8), part(16), alpha];
}

function keyOf([red, green, blue, alpha]: Shade): number {
  const part = (value: number) => (alpha ? Math.min(255, Math.round((value * 255) / alpha)) : 0);
  return (part(red) | (part(green) << 8) | (part(blue) << 16) | (Math.round(alpha) << 24)) >>> 0;
}

interface Group {
  colors: Color[];
  /** The channel in which its colours differ most, and how much that matters. */
  channel: number;
  weight: number;
}

function group(colors: Color[]): Group {
  const spreads = [0, 1, 2, 3].map(channel => {
    let [low, high] = [255, 0];
    for (const { shade } of colors) {
      low = Math.min(low, shade[channel]!);
      high = Math.max(high, shade[channel]!);
    }
    return high - low;
  });
  const spread = Math.max(...spreads);
  const count = colors.reduce((sum, color) => sum + color.count, 0);
  return { colors, channel: spreads.indexOf(spread), weight: spread * Math.sqrt(count) };
}

function mean(colors: Color[]): Shade {
  const total = colors.reduce((sum, { count }) => sum + count, 0);
  const part = (channel: number) =>
    colors.reduce((sum, { shade, count }) => sum + shade[channel]! * count, 0) / total;
  return [part(0), part(1), part(2), part(3)];
}

/** Splits the group that matters most, again and again, and takes the mean of each. */
function means(colors: Color[], count: number): Shade[] {
  const groups = [group(colors)];
  while (groups.length < count) {
    const widest = groups.reduce((best, next) => (next.weight > best.weight ? next : best));
    if (widest.weight === 0) break;
    const sorted = widest.colors.sort((a, b) => a.shade[widest.channel]! - b.shade[widest.channel]!);
    const middle = (sorted[0]!.shade[widest.channel]! + sorted.at(-1)!.shade[widest.channel]!) / 2;
    const cut = sorted.findIndex(({ shade }) => shade[widest.channel]! > middle);
    groups.splice(groups.indexOf(widest), 1, group(sorted.slice(0, cut)), group(sorted.slice(cut)));
  }
  return groups.map(({ colors: members }) => mean(members));
}

function nearest(shade: Shade, palette: Shade[]): number {
  let best = 0;
  let least = Number.POSITIVE_INFINITY;
  for (const [i, other] of palette.entries()) {
    let distance = 0;
    for (let channel = 0; channel < 4; channel++) distance += (shade[channel]! - other[channel]!) ** 2;
    if (distance >= least) continue;
    best = i;
    least = distance;
  }
  return best;
}

/** For flat art; soft gradients would show steps. */
export function indexed({ width, height, pixels }: Bitmap): Indexed {
  const keys = new Uint32Array(pixels.buffer, pixels.byteOffset, width * height);
  const counts = new Map<number, number>();
  for (const key of keys) counts.set(key, (counts.get(key) ?? 0) + 1);
  const colors = [...counts].map(([key, count]): Color => ({ key, count, shade: shadeOf(key) }));
  colors.sort((a, b) => b.count - a.count || a.key - b.key);

  const shades = colors.slice(0, exact).map(({ shade }) => shade);
  const soft = colors.slice(exact);
  if (soft.length) shades.push(...means(soft, size - exact));
  for (let round = 0; round < rounds && soft.length; round++) {
    const users = new Map<number, Color[]>();
    for (const color of soft) {
      const i = nearest(color.shade, shades);
      users.set(i, [...(users.get(i) ?? []), color]);
    }
    for (const [i, members] of users) if (i >= exact) shades[i] = mean(members);
  }
  const palette = Uint32Array.from(shades, keyOf);
  const numbers = new Map(colors.map(({ key, shade }, i) => [key, i < exact ? i : nearest(shade, shades)]));
  return {
    width,
    height,
    palette: new Uint8Array(palette.buffer),
    pixels: Uint8Array.from(keys, key => numbers.get(key)!),
  };
}
