/** "#rrggbb" or "#rrggbbaa" as 0xAABBGGRR, the way it lies in the buffers of the graphics card. */
export function packColor(color: string): number {
  if (color === '#ffffff') return 0xffffffff;
  const value = Number.parseInt(color.slice(1), 16);
  if (Number.isNaN(value)) return 0xffffffff;
  const rgba = color.length > 7 ? value : value * 256 + 255;
  return (((rgba & 255) << 24) | ((rgba & 0xff00) << 8) | ((rgba >>> 8) & 0xff00) | (rgba >>> 24)) >>> 0;
}
