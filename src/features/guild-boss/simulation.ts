import type { ClashFighter } from '#messages/records/guild-boss';
import type { GuildConquersRow } from './rows';

/** How a member is doing. */
export interface MemberState {
  player: ClashFighter;
  hp: number;
  /** Damage to the boss so far. */
  rhp: number;
}

export interface ClashState {
  /** Index of the row that they fight. */
  bossLevel: number;
  bossHp: number;
  sims: MemberState[];
  /** The boss has fallen for good: after the last level it rises again. */
  bossOver: boolean;
}

/** A blow takes so much for each point by which the boss is stronger; each tenth second it is a great one. */
const FACTOR = 8;
const TENTH = 10;
const GREAT = 7;

/**
 * The fight of a guild against its boss, which nobody fights live: whoever knows how it began can follow it second by
 * second, and all see the same.
 */
export class ClashSimulation {
  #second = 0;
  #isOver = false;
  readonly state: ClashState;

  constructor(
    fighters: readonly ClashFighter[],
    readonly rows: readonly GuildConquersRow[],
    /** A member has taken the last of a level's health. */
    readonly felled: (member: MemberState, level: number) => void = () => {},
  ) {
    const sims = fighters.map(player => ({ player, hp: player.hp ?? 0, rhp: 0 }));
    this.state = { bossLevel: 0, bossHp: rows[0]?.monsterHp ?? 0, sims, bossOver: false };
  }

  /** As it stands after so many seconds; it never goes back. */
  runTo(elapsed: number): ClashState {
    while (!this.#isOver && this.#second + 1 < elapsed) {
      this.#second++;
      this.#isOver = !this.#runSecond(this.#second);
    }
    return this.state;
  }

  /** False once nobody stands or is still to come. */
  #runSecond(second: number): boolean {
    let isGoingOn = false;
    for (const member of this.state.sims) {
      if (member.hp <= 0) continue;
      const { sec = 0, sceHurt = 0, def = 0 } = member.player;
      if (second <= sec) {
        isGoingOn = true;
        continue;
      }
      const row = this.rows[this.state.bossLevel]!;
      this.state.bossHp -= sceHurt;
      member.rhp += sceHurt;
      const blow = Math.max(1, FACTOR * (row.monsterAtk - def));
      member.hp -= second % TENTH === 0 ? GREAT * blow : blow;
      if (member.hp > 0) isGoingOn = true;
      if (this.state.bossHp <= 0) this.#fell(member);
    }
    return isGoingOn;
  }

  #fell(member: MemberState): void {
    const { state, rows } = this;
    this.felled(member, state.bossLevel);
    state.bossLevel = Math.min(state.bossLevel + 1, rows.length - 1);
    state.bossHp = rows[state.bossLevel]!.monsterHp;
  }
}
