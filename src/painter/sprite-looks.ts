/*
 * Picks a look for a sprite by its material and mode, and keeps that look's PixiJS object in step
 * with sprite and node. An update fetches the texture, then sets place, scale and colour from the
 * node's area. Tiled, filled and sweeping looks build meshes from polygons counted in the
 * picture's own size, so the object's scale brings them to their real size. The sweep also needs
 * `animate`, which gives its light a shape.
 */
import { Container, Mesh, MeshGeometry, NineSliceSprite, Sprite as Picture, Texture } from 'pixi.js';
import type { Node } from '#engine/node';
import type { Sprite } from '#engine/ui/sprite';
import { type Area, areaOf, type Look, type LookClass } from './look';
import { bandPart, filledPart, type Point, tiles } from './parts';
import type { Textures } from './textures';
import { alphaOf, tintOf } from './tint';

/**
 * The material is asked first, so a sweeping sprite is drawn whole whatever its mode. A sliced
 * sprite whose frame has no borders falls back to the simple look, and `isSimple` then holds for
 * it too.
 */
export function spriteLookOf(sprite: Sprite): LookClass<Sprite> {
  if (sprite.material === 'sweep') return SweepLook;
  if (sprite.mode === 'tiled') return TiledLook;
  if (sprite.mode === 'filled') return FilledLook;
  return sprite.mode === 'sliced' && sprite.frame?.slice ? SlicedLook : SimpleLook;
}

/** Whether a single picture over the node's area is all there is to see. */
export const isSimple = (sprite: Sprite): boolean => spriteLookOf(sprite) === SimpleLook;

function color(object: Container, sprite: Sprite): void {
  object.tint = tintOf(sprite.color);
  object.alpha = alphaOf(sprite.color);
}

function cover(object: Container, texture: Texture, { left, top, width, height }: Area): void {
  object.position.set(left, top);
  object.scale.set(width / texture.width, height / texture.height);
}

class SimpleLook implements Look<Sprite> {
  readonly object = new Picture();

  constructor(readonly textures: Textures) {}

  update(sprite: Sprite, node: Node): void {
    const { object } = this;
    // The texture comes first because `cover` divides by its size: 50 wide over a node of 100
    // gives a scale of 2.
    object.texture = this.textures.of(sprite.frame, node, sprite.grey);
    cover(object, object.texture, areaOf(node));
    color(object, sprite);
  }
}

/** A bar that is filled in part is shorter, with whole borders. */
class SlicedLook implements Look<Sprite> {
  readonly object = new NineSliceSprite(Texture.EMPTY);

  constructor(readonly textures: Textures) {}

  update(sprite: Sprite, node: Node): void {
    const { object } = this;
    // `spriteLookOf` chooses this look only for a sprite that has a frame with borders.
    const frame = sprite.frame!;
    const { left, top, width, height } = filledArea(areaOf(node), sprite);
    object.texture = this.textures.of(frame, node, sprite.grey);
    // PixiJS counts in pixels of the page.
    const pixels = object.texture.width / frame.width;
    // The borders come as left, top, right, bottom. With a texture 50 wide for a frame of 100,
    // `pixels` is 0.5: a border of 20 becomes 10, a width of 300 becomes 150, and the scale of 2
    // below brings both back.
    [object.leftWidth, object.topHeight, object.rightWidth, object.bottomHeight] = frame.slice!.map(
      border => border * pixels,
    ) as [number, number, number, number];
    object.setSize(width * pixels, height * pixels);
    object.scale.set(1 / pixels);
    object.position.set(left, top);
    object.visible = width > 0 && height > 0;
    color(object, sprite);
  }
}

/**
 * The edge where filling starts stays put. With `left` 10, width 200 and amount 0.25, direction
 * 'left' gives a width of 50 from 160 on. 'radial' is treated like 'right' here.
 */
function filledArea(area: Area, { fillAmount, fillDirection }: Sprite): Area {
  const { left, top, width, height } = area;
  const across = width * fillAmount;
  const up = height * fillAmount;
  switch (fillDirection) {
    case 'left':
      return { left: left + width - across, top, width: across, height };
    case 'up':
      return { left, top: top + height - up, width, height: up };
    case 'down':
      return { left, top, width, height: up };
    default:
      return { left, top, width: across, height };
  }
}

/** Pieces of one picture. */
class PieceMesh extends Mesh<MeshGeometry> {
  constructor() {
    super({ geometry: new MeshGeometry({ positions: new Float32Array(0), indices: new Uint32Array(0) }) });
  }

  /** Each piece is a polygon whose first point sees all others; its points lie where they do in the picture. */
  cut(pieces: readonly (readonly Point[])[]): void {
    // Places and points are the same here, from 0 to 1, so whoever owns the mesh scales it to the
    // node's size.
    this.lay(pieces.map(piece => ({ places: piece, points: piece })));
  }

  /** Puts the points of the picture at any places. */
  lay(pieces: readonly { places: readonly Point[]; points: readonly Point[] }[]): void {
    // A fan around the first point of each piece: four points that start at index 4 give the
    // triangles 4, 5, 6 and 4, 6, 7. Fewer than three points give none, but `first` still moves on
    // by their number to match the flattened buffers. A piece needs as many places as points.
    const triangles: number[] = [];
    let first = 0;
    for (const { points } of pieces) {
      for (let i = 2; i < points.length; i++) triangles.push(first, first + i - 1, first + i);
      first += points.length;
    }
    this.geometry.positions = new Float32Array(pieces.flatMap(({ places }) => places.flat()));
    this.geometry.uvs = new Float32Array(pieces.flatMap(({ points }) => points.flat()));
    this.geometry.indices = new Uint32Array(triangles);
    this.visible = triangles.length > 0;
  }
}

/** Repeats the picture from the upper left; the last ones are cut. */
class TiledLook implements Look<Sprite> {
  readonly object = new PieceMesh();

  constructor(readonly textures: Textures) {}

  update(sprite: Sprite, node: Node): void {
    const { object } = this;
    const { frame } = sprite;
    const { left, top, width, height } = areaOf(node);
    object.texture = this.textures.of(frame, node, sprite.grey);
    object.position.set(left, top);
    // Counted in frames: a width of 250 with a frame of 100 is 2.5 across, so the third tile is
    // half as wide. The scale below turns frames into units.
    object.lay(frame ? tiles(width / frame.width, height / frame.height) : []);
    object.scale.set(frame?.width ?? 1, frame?.height ?? 1);
    color(object, sprite);
  }
}

class FilledLook implements Look<Sprite> {
  readonly object = new PieceMesh();

  constructor(readonly textures: Textures) {}

  update(sprite: Sprite, node: Node): void {
    const { object } = this;
    const { left, top, width, height } = areaOf(node);
    object.texture = this.textures.of(sprite.frame, node, sprite.grey);
    object.position.set(left, top);
    object.scale.set(width, height);
    // An amount of 0 yields no points, which hides the mesh. A radial 0.25 yields the middle, the
    // top middle, the upper right corner and the middle of the right edge: two triangles.
    object.cut([filledPart(sprite.fillAmount, sprite.fillDirection)]);
    color(object, sprite);
  }
}

/** Seconds from one passing light to the next, and how long it takes. */
const SWEEP_PAUSE = 2.4;
const SWEEP_LENGTH = 0.8;

/** A slanted light that passes over the picture again and again: the picture's own pixels, added once more. */
class SweepLook implements Look<Sprite> {
  readonly object = new Container();
  readonly #picture: SimpleLook;
  readonly #light = new PieceMesh();

  constructor(textures: Textures) {
    this.#picture = new SimpleLook(textures);
    this.#light.blendMode = 'add';
    // The light is added second so that it is drawn over the picture.
    this.object.addChild(this.#picture.object, this.#light);
  }

  update(sprite: Sprite, node: Node): void {
    // Goes first, since the light borrows the texture that this sets.
    this.#picture.update(sprite, node);
    const { left, top, width, height } = areaOf(node);
    this.#light.texture = this.#picture.object.texture;
    this.#light.position.set(left, top);
    this.#light.scale.set(width, height);
  }

  /**
   * The way runs from 0 to 3 in each round, and past 1 the band has left the picture, so the light
   * is hidden. At 0.4 seconds the way is 0.5: the band spans 0.55 to 0.8 at the top and 0.2 to
   * 0.45 at the bottom.
   */
  animate(time: number): void {
    this.#light.cut([bandPart((time % SWEEP_PAUSE) / SWEEP_LENGTH)]);
  }
}
