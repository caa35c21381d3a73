import { Component } from '#engine/component';
import type { PushOf } from '#messages/pushes';
import type { WildBossPlayer } from '#messages/records/wild-boss';
import type { ReplyOf } from '#messages/routes';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { deepCopy, delayOneFrame } from '#state/utils';

declare module '#state/event-payloads' {
  interface EventPayloads {
    WildBossEnter: [player: WildBossPlayer];
    WildBossFight: [blow: PushOf<'onWildBossFight'>];
    WildBossQuit: [playerId: number];
    WildBossUpdate: [players: readonly WildBossPlayer[]];
    onWildBossKick: [hasFallen: boolean, wasAway: boolean];
  }
}

/** A boss and all who fight it, the first by damage in front: he owns it. */
export type BossRoom = ReplyOf<'cross.wildBossHandler.enter'> & { players: WildBossPlayer[] };

export interface Standing {
  player: WildBossPlayer | undefined;
  /** From 1; 0 for who has not hit it. */
  rank: number;
}

const idOf = ({ showInfo }: WildBossPlayer): number => showInfo?.id ?? 0;

/** What goes on at a boss, as the server tells of it. */
export class WildBossData extends Component {
  data: BossRoom | null = null;
  /** The ranking from before the player's last challenge, to which the damage of its fight is added. */
  prevData: { players: WildBossPlayer[] } = { players: [] };
  /** What that challenge has dealt; 0 until the server tells of it, before or after it answers. */
  dealt = 0;

  onBossHpUpdate: ((life: number) => void) | null = null;
  onPlayerInfoUpdate: ((room: BossRoom) => void) | null = null;
  onInitialisation: ((room: BossRoom) => void) | null = null;
  onPlayerEnter: ((player: WildBossPlayer) => void) | null = null;
  onPlayerQuit: ((playerId: number) => void) | null = null;
  /** Somebody has hit the boss. */
  onBlow: ((playerId: number, damage: number) => void) | null = null;

  /** In place. */
  static sortingPlayerData(players: WildBossPlayer[]): WildBossPlayer[] {
    return players.sort(
      (a, b) => (b.totalDamage ?? 0) - (a.totalDamage ?? 0) || (a.fightBossCD ?? 0) - (b.fightBossCD ?? 0),
    );
  }

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('WildBossEnter', this.#entered);
    on('WildBossFight', this.#hit);
    on('WildBossQuit', this.#left);
    on('WildBossUpdate', this.#changed);
  }

  async init(room: BossRoom): Promise<void> {
    this.data = room;
    this.sortingPlayer();
    this.onPlayerInfoUpdate?.(room);
    if (room.bossLife) this.onBossHpUpdate?.(room.bossLife);
    await delayOneFrame();
    if (this.valid) this.onInitialisation?.(room);
  }

  sortingPlayer(): void {
    if (this.data) WildBossData.sortingPlayerData(this.data.players);
  }

  getPlayerData(playerId: number, room: { players: WildBossPlayer[] } | null = this.data): Standing {
    const index = room?.players.findIndex(each => idOf(each) === playerId) ?? -1;
    const player = room?.players[index];
    return { player, rank: player?.totalDamage ? index + 1 : 0 };
  }

  get own(): WildBossPlayer | undefined {
    return this.getPlayerData(playerData.getPlayerId()).player;
  }

  /** Nobody before somebody has hit the boss. */
  get owner(): WildBossPlayer | undefined {
    const first = this.data?.players[0];
    return first?.totalDamage ? first : undefined;
  }

  /** The player is about to challenge the boss. */
  keepRanking(): void {
    this.dealt = 0;
    this.prevData = { players: deepCopy(this.data?.players ?? []) };
  }

  // News

  #entered = (player: WildBossPlayer): void => {
    const { data } = this;
    if (!data) return;
    // He may have come back before somebody noticed that he had gone.
    data.players = [...data.players.filter(each => idOf(each) !== idOf(player)), player];
    this.sortingPlayer();
    this.onPlayerEnter?.(player);
    this.onPlayerInfoUpdate?.(data);
  };

  #hit = ({ playerId = 0, damageTot, bossLife = 0 }: PushOf<'onWildBossFight'>): void => {
    const { data } = this;
    if (!data) return;
    const { player } = this.getPlayerData(playerId);
    const damage = (data.bossLife ?? 0) - bossLife;
    if (player && player === this.own) this.dealt += (damageTot ?? 0) - (player.totalDamage ?? 0);
    if (player) player.totalDamage = damageTot;
    this.sortingPlayer();
    data.bossLife = bossLife;
    if (damage > 0) this.onBlow?.(playerId, damage);
    this.onBossHpUpdate?.(bossLife);
    this.onPlayerInfoUpdate?.(data);
  };

  #left = (playerId: number): void => {
    const { data } = this;
    if (!data || !this.getPlayerData(playerId).player) return;
    data.players = data.players.filter(each => idOf(each) !== playerId);
    this.onPlayerQuit?.(playerId);
    this.onPlayerInfoUpdate?.(data);
  };

  #changed = (players: readonly WildBossPlayer[]): void => {
    const { data } = this;
    if (!data) return;
    data.players = data.players.map(each => players.find(next => idOf(next) === idOf(each)) ?? each);
    this.sortingPlayer();
    this.onPlayerInfoUpdate?.(data);
  };
}
