/*
 * Turns a sprite into a layer of textured quads on its node's picture. A drawing runs `begin`, at
 * most one `paint`, then `end`, which drops layers left over from the drawing before. The mode
 * decides which helper writes the corners, in the node's own space with y up. Simple sprites with
 * the same frame, size and anchor share one array of corners.
 */
import type { Texture } from 'pixi.js';
import type { SpriteFrame } from '#engine/asset';
import type { Node } from '#engine/node';
import type { Sprite } from '#engine/ui/sprite';
import { packColor } from './color';
import type { Pages } from './pages';
import type { Picture } from './picture';
import { Finish, type QuadLayer } from './quad-batcher';
import {
  type Area,
  cutQuads,
  filledPart,
  putQuad,
  putRadial,
  putSliced,
  putTiled,
  RADIAL_QUADS,
  SLICED_QUADS,
  tiling,
} from './quads';

/** The node's area in its own space. */
export function areaOf(node: Node): Area {
  // The anchor is a share of the size: a width of 100 with `anchorX` 0.5 runs from -50 to 50.
  const left = -node.anchorX * node.width;
  const bottom = -node.anchorY * node.height;
  return { left, bottom, right: left + node.width, top: bottom + node.height };
}

export function drawSprite(sprite: Sprite, picture: Picture, pages: Pages): void {
  picture.begin();
  const { frame } = sprite;
  if (!frame) {
    picture.end();
    return;
  }
  const page = pages.use(frame.source);
  // Until the page is ready nothing is painted and the node waits. The page goes to `end` either
  // way, so the picture holds it until its next drawing ends.
  if (page.state === 'ready') {
    const layer = paintFrame(sprite, frame, picture, page.texture, page.areaOf(frame));
    // Has to follow `paintFrame`, because `paint` resets the layer's tint and finish.
    layer.tint = packColor(sprite.color);
    if (sprite.grey) layer.finish = Finish.grey;
  } else page.waiting.add(sprite.node);
  picture.end([page]);
}

function paintFrame(
  sprite: Sprite,
  frame: SpriteFrame,
  picture: Picture,
  texture: Texture,
  uv: Area,
): QuadLayer {
  const { mode, fillAmount, fillDirection } = sprite;
  const whole = areaOf(sprite.node);
  // A sliced bar is shortened before it is cut into nine, so borders that still fit stay whole:
  // 200 wide and filled to 0.5, it is laid out as 100 wide.
  const area = mode === 'sliced' ? filledPart(whole, fillAmount, fillDirection) : whole;
  if (mode === 'tiled') return paintTiled(frame, picture, texture, area, uv);
  if (mode === 'filled' && fillDirection === 'radial') {
    const layer = picture.paint(texture, RADIAL_QUADS);
    putRadial(layer.corners, area, uv, fillAmount);
    return layer;
  }
  const sliced = frame.slice !== null && mode !== 'simple';
  // Other sprites may use these corners too, so this returns before `putQuad` or `cutQuads` could
  // write to them.
  if (mode === 'simple') return picture.paint(texture, 1, simpleCorners(frame, sprite.node, area, uv));
  const layer = picture.paint(texture, sliced ? SLICED_QUADS : 1);
  if (sliced) putSliced(layer.corners, area, uv, frame.width, frame.height, frame.slice!);
  else putQuad(layer.corners, 0, area, uv);
  // A bar that is filled keeps its rounded start, like the empty one behind it.
  if (mode === 'filled') cutQuads(layer.corners, layer.quads, filledPart(area, fillAmount, fillDirection));
  return layer;
}

interface Drawn {
  width: number;
  height: number;
  anchorX: number;
  anchorY: number;
  corners: Float32Array;
}

/** How each frame was last drawn: sprites that are alike (rows of icons, swarms) share their corners. */
const lastDrawn = new WeakMap<SpriteFrame, Drawn>();

function simpleCorners(frame: SpriteFrame, node: Node, area: Area, uv: Area): Float32Array {
  const { width, height, anchorX, anchorY } = node;
  const last = lastDrawn.get(frame);
  if (
    last &&
    last.width === width &&
    last.height === height &&
    last.anchorX === anchorX &&
    last.anchorY === anchorY
  ) {
    return last.corners;
  }
  // A fresh array, not new numbers in the old one, which layers painted earlier may still use.
  const corners = new Float32Array(16);
  putQuad(corners, 0, area, uv);
  lastDrawn.set(frame, { width, height, anchorX, anchorY, corners });
  return corners;
}

function paintTiled(frame: SpriteFrame, picture: Picture, texture: Texture, area: Area, uv: Area): QuadLayer {
  // An area of 250 by 100 with a frame of 100 by 100 takes three columns and one row, the last
  // tile 50 wide.
  const tiles = tiling(area, frame.width, frame.height);
  const layer = picture.paint(texture, tiles.columns * tiles.rows);
  const { pixelWidth, pixelHeight } = texture.source;
  // Half a pixel less on each side, or the page's neighbours shine through the joints.
  const x = 0.5 / pixelWidth;
  const y = 0.5 / pixelHeight;
  const inner = { left: uv.left + x, right: uv.right - x, top: uv.top + y, bottom: uv.bottom - y };
  putTiled(layer.corners, area, inner, tiles);
  return layer;
}
