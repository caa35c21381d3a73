/** A picture as SVG, before it is drawn into an atlas. */
export interface Picture {
  /** Design units. */
  width: number;
  height: number;
  /** Pixels drawn for each design unit, across and down. */
  density?: number | [across: number, down: number];
  /** Distances of the four cuts from the edges, in design units: what lies between them stretches. */
  slice?: [left: number, top: number, right: number, bottom: number];
  /** What the picture shows, without the outer element. */
  body: string;
}

/** Phones show little more than one, large tablets two. */
const DENSITY = 1.5;

const densityOf = ({ density = DENSITY }: Picture): [number, number] =>
  Array.isArray(density) ? density : [density, density];

export function toSvg(picture: Picture): string {
  const { width, height, body } = picture;
  const [across, down] = densityOf(picture);
  const size = `width="${Math.round(width * across)}" height="${Math.round(height * down)}"`;
  return `<svg xmlns="http://www.w3.org/2000/svg" ${size} viewBox="0 0 ${width} ${height}" preserveAspectRatio="none">${body}</svg>`;
}
