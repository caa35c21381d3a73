/*
 * Turns a model's tree of parts into nested SVG groups for one clip at one time. Each part adds
 * the offsets from `offsetsOf` to its own resting place, then draws its picture before its
 * children, so they lie over it and inherit its transform and opacity.
 */
import type { ClipData, ModelData, ModelPart } from '#engine/clip-data';
import { offsetsOf } from '#engine/motion/pose';
import { resolveIcon } from './icons';

/** One moment of a clip as SVG with the model's feet on 0, 0: for contact sheets. */

function picture({ image, size, anchor = [0.5, 0.5] }: ModelPart): string {
  if (!image) return '';
  const found = resolveIcon(image);
  if ('error' in found) throw new Error(found.error);
  const { width, height, body } = found.picture;
  const [w, h] = size ?? [width, height];
  // The anchor's y counts up from the lower edge: at h 100, 0 puts the top at -100 and 1 puts it
  // at 0.
  return `<svg x="${-anchor[0] * w}" y="${(anchor[1] - 1) * h}" width="${w}" height="${h}" viewBox="0 0 ${width} ${height}" preserveAspectRatio="none" overflow="visible">${body}</svg>`;
}

function draw(part: ModelPart, clip: ClipData | undefined, time: number): string {
  const offsets = offsetsOf(part.name, clip ? [{ clip, time, weight: 1 }] : []);
  const [x, y] = part.at ?? [0, 0];
  const [scaleX, scaleY] = Array.isArray(part.scale) ? part.scale : [part.scale ?? 1, part.scale ?? 1];
  // SVG's y points down, so y and angles change sign: `at` [10, 20] without offsets gives
  // translate(10 -20).
  const place = [
    `translate(${x + offsets.x} ${-y - offsets.y})`,
    `rotate(${-(part.angle ?? 0) - offsets.angle})`,
    `scale(${scaleX * offsets.scaleX} ${scaleY * offsets.scaleY})`,
  ];
  const opacity = ((part.opacity ?? 255) / 255) * offsets.opacity;
  const children = (part.children ?? []).map(child => draw(child, clip, time));
  return `<g transform="${place.join('')}" opacity="${opacity}">${picture(part)}${children.join('')}</g>`;
}

export const poseSvg = ({ root, clips }: ModelData, clip: string, time: number): string =>
  draw(root, clips[clip], time);
