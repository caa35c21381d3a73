/** The two parts of "#rrggbb" and "#rrggbbaa" that PixiJS keeps apart. */
export function tintOf(color: string): number {
  const tint = Number.parseInt(color.slice(1, 7), 16);
  return Number.isNaN(tint) ? 0xffffff : tint;
}

export function alphaOf(color: string): number {
  return color.length > 7 ? Number.parseInt(color.slice(7, 9), 16) / 255 : 1;
}
