import type { FF } from '../field/ff';

/** One number for all that decides how a fight goes on. */
export function stateHash(field: FF): number {
  let hash = field.random.seed;
  const add = (value: number) => {
    const text = String(value);
    for (let i = 0; i < text.length; i++) hash = (Math.imul(hash, 31) + text.charCodeAt(i)) | 0;
  };
  for (const unit of [...field.A, ...field.B]) {
    const { node, hp, currentState } = unit;
    for (const value of [node.x, node.y, node.z, hp, currentState, unit.attr.fin_atk]) add(value);
  }
  return hash;
}
