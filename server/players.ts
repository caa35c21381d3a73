import type { PlayerInfo } from '#messages/records/player-info';
import type { PlayerShow } from '#messages/records/player-show';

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
  /** Looks of what the hero has on beside his wardrobe, such as wings, by their `SkinType`. */
  gearLooks?: Record<number, number>;
}

/** All that others see on him. */
export const shownLooks = ({ info, gearLooks }: Player): PlayerInfo['equipSkinSet'] =>
  gearLooks ? { ...info.equipSkinSet, ...gearLooks } : info.equipSkinSet;

/** What others see of him. */
export function showOf(player: Player): PlayerShow {
  const { name, level, roleType, head, sex, serverId } = player.info;
  const skins = shownLooks(player);
  return { id: player.id, name, level, role_type: roleType, skins, head, sex, serverId };
}

/** The account of the townsfolk, who have none. */
export const NOBODY = 0;

const FIRST_ID = 100_001;

export class Players {
  constructor(
    readonly list: Player[],
    private readonly welcome: (player: Player) => void,
  ) {
    for (const player of list) welcome(player);
  }

  find(id: number): Player | undefined {
    return this.list.find(player => player.id === id);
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
    const id = FIRST_ID + this.list.length;
    const info = { playerId: id, serverId };
    const player = { id, userId, serverId, loginTime: 0, leftTime: 0, info, cycles: {} } as Player;
    this.list.push(player);
    this.welcome(player);
    return player;
  }
}
