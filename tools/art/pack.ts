export interface Size {
  w: number;
  h: number;
}

export interface Place {
  page: number;
  x: number;
  y: number;
}

/** The upper outline of what a page holds so far, as steps from left to right. */
interface Step {
  x: number;
  y: number;
}

/** The lowest place on the outline for something this wide, its left side on a step. */
function findPlace(outline: Step[], { w, h }: Size, side: number): Step | undefined {
  let best: Step | undefined;
  for (const [i, { x }] of outline.entries()) {
    if (x + w > side) break;
    let y = 0;
    for (let j = i; j < outline.length && outline[j]!.x < x + w; j++) y = Math.max(y, outline[j]!.y);
    if (y + h <= side && (!best || y < best.y)) best = { x, y };
  }
  return best;
}

function raise(outline: Step[], { x, y }: Step, { w, h }: Size, side: number): Step[] {
  const end = x + w;
  const under = outline.findLast(step => step.x <= end)!;
  const rest = end < side ? [{ x: end, y: under.y }] : [];
  return [
    ...outline.filter(step => step.x < x),
    { x, y: y + h },
    ...rest,
    ...outline.filter(step => step.x > end),
  ];
}

/** Puts rectangles on as few square pages as an easy way finds; the places are in the order given. */
export function pack(sizes: Size[], side: number): Place[] {
  const places: Place[] = [];
  const pages: Step[][] = [];
  const order = sizes.map((_, i) => i);
  order.sort((a, b) => sizes[b]!.h - sizes[a]!.h || sizes[b]!.w - sizes[a]!.w || a - b);
  for (const i of order) {
    const size = sizes[i]!;
    if (size.w > side || size.h > side)
      throw new Error(`${size.w}x${size.h} does not fit on a page of ${side}`);
    for (let page = 0; ; page++) {
      pages[page] ??= [{ x: 0, y: 0 }];
      const place = findPlace(pages[page]!, size, side);
      if (!place) continue;
      places[i] = { page, ...place };
      pages[page] = raise(pages[page]!, place, size, side);
      break;
    }
  }
  return places;
}
