import type { Packet } from '../rows';

/** The packets of one round, as the server has filled them, by their numbers from 1. */
export class Packets {
  readonly #list: Record<number, Packet>;

  constructor(
    list: Readonly<Record<number, Packet>>,
    readonly max: number,
    private readonly isSpecial: (packet: Packet) => boolean,
  ) {
    this.#list = Object.fromEntries(Object.entries(list).map(([id, packet]) => [id, { ...packet }]));
  }

  /** Numbers of those that nobody has opened. */
  left(special: boolean): number[] {
    return Array.from({ length: this.max }, (_, i) => i + 1).filter(id => {
      const packet = this.#list[id];
      return packet && packet.st !== 1 && this.isSpecial(packet) === special;
    });
  }

  /** Also those that the list does not have. */
  get gone(): number {
    return this.max - this.left(false).length - this.left(true).length;
  }

  /** `pick` gives a whole number below another. Nothing when none of the kind is left. */
  open(special: boolean, pick: (count: number) => number): { id: number; packet: Packet } | undefined {
    const left = this.left(special);
    const id = left[pick(left.length)];
    if (id === undefined) return undefined;
    const packet = this.#list[id]!;
    packet.st = 1;
    return { id, packet };
  }
}
