import type { PlayerInfo } from '#messages/records/player-info';
import type { PlayerShow } from '#messages/records/player-show';
import { SkinType, shownLooks } from '#state/public-def/looks';
import { contextOf } from './context';
import { restorable } from './journal';

/** What the server keeps of a role, as JSON. Features add their part to this interface, and to the player in `begin`. */
export interface Player {
  readonly id: number;
  readonly userId: number;
  readonly serverId: number;
  /** Milliseconds; 0 before the first login. */
  loginTime: number;
  /** Milliseconds; 0 before the end of the first visit. */
  leftTime: number;
  info: PlayerInfo;
  /** Cycle counters and time records by their number. */
  cycles: Record<number, number>;
  /** Looks of what the hero has on beside his wardrobe, such as his sword or wings, by their `SkinType`. */
  gearLooks?: Record<number, number>;
  /** Only of residents, who have it from birth; that of players comes from what they have. */
  readonly fightScore?: number;
}

/** All that others see on him. */
export const looksOf = ({ info, gearLooks }: Player): Record<number, number> =>
  shownLooks(info.equipSkinSet, gearLooks);

/** Around his head. */
export const frameOf = (player: Player): number => looksOf(player)[SkinType.broder] ?? 0;

/** What others see of him. */
export function showOf(player: Player): PlayerShow {
  const { name, level, roleType, head, sex, serverId } = player.info;
  const skins = looksOf(player);
  const cards = contextOf(player).features.map(feature => feature.card?.(player));
  const show = { id: player.id, name, level, role_type: roleType, skins, head, sex, serverId };
  return Object.assign(show, ...cards);
}

/** The account of the residents, who have none. */
export const NOBODY = 0;

/** Below are the ids of residents. */
export const FIRST_ID = 100_001;

export class Players {
  /** People with an account. */
  readonly list: Player[] = [];
  /** Also townsfolk of old saves, whom friends and teams may still know. */
  readonly all: Player[] = [];

  constructor(
    saved: readonly Player[],
    private readonly residents: { find(id: number): Player | undefined },
    private readonly welcome: (player: Player) => void,
  ) {
    for (const player of saved) this.#take(player);
  }

  /** Anybody, whole. Keep his id and not the player: tomorrow a resident is another object. */
  find(id: number): Player | undefined {
    return id < FIRST_ID ? this.residents.find(id) : this.all.find(player => player.id === id);
  }

  ofUser(userId: number): Player[] {
    return this.list.filter(player => player.userId === userId);
  }

  ofArea(serverId: number): Player[] {
    return this.list.filter(player => player.serverId === serverId);
  }

  /** A person has one role in each area. */
  enter(userId: number, serverId: number): Player {
    return this.ofUser(userId).find(player => player.serverId === serverId) ?? this.add(userId, serverId);
  }

  add(userId: number, serverId: number): Player {
    const id = FIRST_ID + this.all.length;
    const info = { playerId: id, serverId };
    return this.#take({ id, userId, serverId, loginTime: 0, leftTime: 0, info, cycles: {} } as Player);
  }

  #take(saved: Player): Player {
    const player = restorable(saved);
    this.all.push(player);
    if (player.userId !== NOBODY) this.list.push(player);
    this.welcome(player);
    return player;
  }
}
