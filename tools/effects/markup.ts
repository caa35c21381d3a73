import { Component } from '#engine/component';
import { ParticleSystem } from '#engine/motion/particle-system';
import type { Node } from '#engine/node';

const escapes: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', "'": '&apos;' };
const quoted = (text: string): string => `'${text.replace(/[&<']/g, sign => escapes[sign]!)}'`;

const rounded = (value: number): number => Math.round(value * 1000) / 1000;

/** What every component has. */
const common = Object.keys(new (class extends Component {})());

/** As JSON text, what differs from a new system. The game reads it from `saved`. */
function valuesOf(system: ParticleSystem): string {
  const text = (value: unknown) =>
    JSON.stringify(value, (name, part) => (name === 'system' ? undefined : part));
  const usual = Object.entries(new ParticleSystem()).filter(
    ([name]) => name !== 'frame' && !common.includes(name),
  );
  const own = usual.map(([name, value]) => ({ name, value, now: system[name as keyof ParticleSystem] }));
  const changed = own.filter(({ value, now }) => text(value) !== text(now));
  return text(Object.fromEntries(changed.map(({ name, now }) => [name, now])));
}

/** A tree of nodes as a prefab of the game. Particles without a picture of their own are soft dots. */
export function markupOf(node: Node, pictures: ReadonlyMap<Node, string>, indent = ''): string {
  const system = node.getComponent(ParticleSystem);
  const attributes = [
    `name=${quoted(node.name)}`,
    'width="10" height="10"',
    `at="${rounded(node.x)} ${rounded(node.y)}"`,
    node.scaleX !== 1 && `scale="${rounded(node.scaleX)}"`,
    node.angle !== 0 && `angle="${rounded(node.angle)}"`,
    system && `component="ParticleSystem" saved=${quoted(valuesOf(system))}`,
  ].filter(Boolean);
  const inside = [
    ...(system
      ? [`${indent}  <asset ref="frame" picture=${quoted(pictures.get(node) ?? 'kit/particle')}/>\n`]
      : []),
    ...node.children.map(child => markupOf(child, pictures, `${indent}  `)),
  ];
  const tag = `${indent}<box ${attributes.join(' ')}`;
  return inside.length > 0 ? `${tag}>\n${inside.join('')}${indent}</box>\n` : `${tag}/>\n`;
}
