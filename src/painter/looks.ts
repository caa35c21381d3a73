/*
 * Finds the class that draws a given visual, and holds the simple ones: masks, tiled maps and
 * polygons. The lookup goes by the visual's class, and for sprites and masks by the visual itself.
 * Whoever creates the look then calls update, which rebuilds or refits its PixiJS object from the
 * visual's present state.
 */
import { Graphics, Sprite as Picture } from 'pixi.js';
import { TiledMapView } from '#engine/field/tiled-map';
import { Figure } from '#engine/motion/figure';
import { ParticleView } from '#engine/motion/particles';
import type { Node } from '#engine/node';
import { Label } from '#engine/ui/label';
import { Mask } from '#engine/ui/mask';
import { Polygon } from '#engine/ui/polygon';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import type { Visual } from '#engine/ui/visual';
import { VideoView } from '#engine/video';
import { FigureLook, ParticlesLook } from './figure-looks';
import { areaOf, type Look, type LookClass } from './look';
import { spriteLookOf } from './sprite-looks';
import { LabelLook, RichTextLook } from './text-looks';
import type { Textures } from './textures';
import { alphaOf, tintOf } from './tint';
import { VideoLook } from './video-look';

/** Shows the children alone: the tree cuts them to this shape. */
export class MaskLook implements Look<Mask> {
  readonly object = new Graphics();
  readonly isHole: boolean = false;

  update(mask: Mask, node: Node): void {
    const { left, top, width, height } = areaOf(node);
    // Graphics pile up shapes; without this the former outline would still count.
    this.object.clear();
    const { shape, margin } = mask;
    // Margin widens only the rectangle: 100 wide with a margin of 5 gives 110, starting 5 further
    // left. An ellipse ignores it.
    if (shape === 'rect')
      this.object.rect(left - margin, top - margin, width + 2 * margin, height + 2 * margin);
    else this.object.ellipse(left + width / 2, top + height / 2, width / 2, height / 2);
    this.object.fill();
  }
}

/**
 * Has the same shape as its parent; only the flag tells whoever applies the mask to cut the inside
 * away.
 */
class HoleLook extends MaskLook {
  override readonly isHole = true;
}

class MapLook implements Look<TiledMapView> {
  readonly object = new Picture();

  constructor(readonly textures: Textures) {}

  update(map: TiledMapView, node: Node): void {
    const { left, top, width, height } = areaOf(node);
    const texture = this.textures.of(map.frame, node);
    this.object.texture = texture;
    this.object.position.set(left, top);
    // Stretches the picture over the whole node, whatever the texture's own size.
    this.object.scale.set(width / texture.width, height / texture.height);
  }
}

class PolygonLook implements Look<Polygon> {
  readonly object = new Graphics();

  update({ color, points }: Polygon): void {
    this.object.clear();
    // Comes after the clearing, so that a polygon reduced to fewer than three points vanishes.
    if (points.length < 3) return;
    // White, because tint multiplies: the colour then shows unchanged and needs no part in the
    // shape.
    this.object.poly(points.map(({ x, y }) => ({ x, y: -y }))).fill('#fff');
    this.object.tint = tintOf(color);
    this.object.alpha = alphaOf(color);
  }
}

/** Null for what cannot be drawn. */
export const lookOf = (visual: Visual) => find(visual) as LookClass | null;

function find(visual: Visual) {
  if (visual instanceof Sprite) return spriteLookOf(visual);
  if (visual instanceof Label) return LabelLook;
  if (visual instanceof RichText) return RichTextLook;
  if (visual instanceof Figure) return FigureLook;
  if (visual instanceof ParticleView) return ParticlesLook;
  if (visual instanceof Polygon) return PolygonLook;
  // Decided here alone: update does not look at inverted, so a mask that changes it needs a new
  // look.
  if (visual instanceof Mask) return visual.inverted ? HoleLook : MaskLook;
  if (visual instanceof TiledMapView) return MapLook;
  if (visual instanceof VideoView) return VideoLook;
  return null;
}
