/*
 * Draws figures and particle systems as a container of PixiJS sprites, one for each part or
 * particle. Every update walks the whole list, fills the sprite at the same index and hides the
 * rest, so sprites are reused and list order is drawing order. On the way, y is turned from up to
 * down.
 */
import { Container, Matrix, Sprite as Picture } from 'pixi.js';
import type { Figure } from '#engine/motion/figure';
import type { ParticleView } from '#engine/motion/particles';
import type { Node } from '#engine/node';
import type { Look } from './look';
import type { Textures } from './textures';
import { alphaOf, tintOf } from './tint';

const RADIANS = Math.PI / 180;
/**
 * Shared by all figures: setFromMatrix takes the values out at once, so nothing may keep a
 * reference to it.
 */
const matrix = new Matrix();

/** As many pictures as wanted, from the lowest to the topmost. Those too many wait out of sight. */
function pictureAt(container: Container, index: number): Picture {
  const known = container.children[index] as Picture | undefined;
  const picture = known ?? container.addChild(new Picture());
  picture.visible = true;
  return picture;
}

function hideFrom(container: Container, index: number): void {
  for (let i = index; i < container.children.length; i++) container.children[i]!.visible = false;
}

export class FigureLook implements Look<Figure> {
  readonly object = new Container();

  constructor(readonly textures: Textures) {}

  update(figure: Figure, node: Node): void {
    const { object } = this;
    object.tint = tintOf(figure.color);
    object.alpha = alphaOf(figure.color);
    const { parts } = figure;
    for (const [i, part] of parts.entries()) {
      const picture = pictureAt(object, i);
      const texture = this.textures.of(part.frame, node, figure.grey);
      picture.texture = texture;
      // Anchors count from the bottom, PixiJS from the top: 0.25 becomes 0.75.
      picture.anchor.set(part.anchorX, 1 - part.anchorY);
      picture.alpha = part.opacity;
      // PixiJS has y pointing down, in the figure as in the picture.
      const x = part.width / texture.width;
      const y = part.height / texture.height;
      // Turning y over on both sides negates b, c and ty but leaves a and d. The factors x and y
      // stretch the texture to the part's size: a part 50 wide with a texture of 100 is scaled by
      // 0.5.
      matrix.set(part.a * x, -part.b * x, -part.c * y, part.d * y, part.tx, -part.ty);
      picture.setFromMatrix(matrix);
    }
    hideFrom(object, parts.length);
  }
}

export class ParticlesLook implements Look<ParticleView> {
  readonly object = new Container();

  constructor(readonly textures: Textures) {}

  update(view: ParticleView, node: Node): void {
    const { object } = this;
    const { particles } = view;
    const texture = this.textures.of(view.frame, node);
    object.blendMode = view.settings.glows ? 'add' : 'normal';
    for (const [i, { x, y, size, angle, color, opacity }] of particles.entries()) {
      const picture = pictureAt(object, i);
      picture.texture = texture;
      picture.anchor.set(0.5);
      picture.position.set(x, -y);
      picture.rotation = -angle * RADIANS;
      // Size is the width; one factor for both axes keeps the texture's proportions.
      picture.scale.set(size / texture.width);
      picture.tint = tintOf(color);
      picture.alpha = opacity * alphaOf(color);
    }
    hideFrom(object, particles.length);
  }
}
