import type { ClipData, ClipKey, ClipTrack, Easing, ModelData, ModelPart } from '#engine/clip-data';
import { resolveIcon } from './icons';

/** One moment of a clip as SVG with the model's feet on 0, 0: for contact sheets. */

const shapes: Record<string, (t: number) => number> = {
  linear: t => t,
  quad: t => t * t,
  cubic: t => t ** 3,
  sine: t => 1 - Math.cos((t * Math.PI) / 2),
};

function ease(easing: Easing, t: number): number {
  const [, shape = 'linear', way] = easing.match(/^([a-z]+)(InOut|In|Out)?$/) ?? [];
  const into = shapes[shape]!;
  if (way === 'Out') return 1 - into(1 - t);
  if (way === 'InOut') return t < 0.5 ? into(2 * t) / 2 : 1 - into(2 - 2 * t) / 2;
  return into(t);
}

export function valueAt(keys: ClipKey[] | undefined, time: number, rest: number): number {
  if (!keys?.length) return rest;
  const next = keys.findIndex(([at]) => at > time);
  if (next === -1) return keys.at(-1)![1];
  if (next === 0) return keys[0]![1];
  const [from, start] = keys[next - 1]!;
  const [to, end, easing = 'linear'] = keys[next]!;
  return start + (end - start) * ease(easing, (time - from) / (to - from));
}

function picture({ image, size, anchor = [0.5, 0.5] }: ModelPart): string {
  if (!image) return '';
  const found = resolveIcon(image);
  if ('error' in found) throw new Error(found.error);
  const { width, height, body } = found.picture;
  const [w, h] = size ?? [width, height];
  return `<svg x="${-anchor[0] * w}" y="${(anchor[1] - 1) * h}" width="${w}" height="${h}" viewBox="0 0 ${width} ${height}" preserveAspectRatio="none" overflow="visible">${body}</svg>`;
}

function draw(part: ModelPart, clip: ClipData | undefined, time: number): string {
  const track: ClipTrack = clip?.tracks[part.name] ?? {};
  const [x, y] = part.at ?? [0, 0];
  const [scaleX, scaleY] = Array.isArray(part.scale) ? part.scale : [part.scale ?? 1, part.scale ?? 1];
  const place = [
    `translate(${x + valueAt(track.x, time, 0)} ${-y - valueAt(track.y, time, 0)})`,
    `rotate(${-(part.angle ?? 0) - valueAt(track.angle, time, 0)})`,
    `scale(${scaleX * valueAt(track.scaleX, time, 1)} ${scaleY * valueAt(track.scaleY, time, 1)})`,
  ];
  const opacity = ((part.opacity ?? 255) / 255) * valueAt(track.opacity, time, 1);
  const children = (part.children ?? []).map(child => draw(child, clip, time));
  return `<g transform="${place.join('')}" opacity="${opacity}">${picture(part)}${children.join('')}</g>`;
}

export const poseSvg = ({ root, clips }: ModelData, clip: string, time: number): string =>
  draw(root, clips[clip], time);
