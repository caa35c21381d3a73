import type { FightRecord } from '#messages/records/fight-record';
import type { WildBossEntry } from '#messages/records/wild-boss';
import { gameApi, replyOf } from '#startup/game-api';
import { hasDot, tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { checkMutilTask } from '#state/tables/task-conditions';
import { getSecond } from '#state/utils';
import { WildBossViewType } from './hub/wild-boss-view-type';
import type { BossRoom } from './room/wild-boss-data';

declare module '#state/player-data' {
  interface PlayerData {
    wildBossData: WildBossStateData;
  }
}

const { ItemIdWildBossFirst, ItemIdWildBossRank } = ItemIdStatic;

const isOpen = (): boolean => sysData.sysFuncOpen.IsOpenFunction(Functions.WILD_BOSSES);

export const isAlive = ({ reviveTime = 0 }: WildBossEntry): boolean => reviveTime <= getSecond();

/** How often the player can still be rewarded today: as an owner, and for his damage. */
export const awardCounts = () => ({
  owner: playerData.bag.getAmount(ItemIdWildBossFirst),
  damage: playerData.bag.getAmount(ItemIdWildBossRank),
});

/** Where the player fights one of them, for those who bring news. */
interface BossPlace {
  row: { id: number };
  rejoin(room: BossRoom): void;
  mapController: { onWildBossBeFight(record: FightRecord): Promise<void> };
}

/** What the player knows of the wild bosses. */
export class WildBossStateData {
  readonly serverBossMap = new Map<number, WildBossEntry>();
  /** He is where one of them is fought, and does nothing else meanwhile. */
  isInBossMap = false;
  room: BossPlace | null = null;
  /** The hub opens where it was closed. */
  hubTab: WildBossViewType = WildBossViewType.SOLO;
  /** He has seen that nothing of today's counts is used up. */
  isCheckWildBossAwardCount = false;
  /** When he left them, in server seconds. */
  readonly #left = new Map<number, number>();

  getBossChallengeTimeCache(bossId: number): number {
    return this.#left.get(bossId) ?? 0;
  }

  setBossChallengeTimeCache(bossId: number, at: number): void {
    this.#left.set(bossId, at);
  }

  /** Seconds until he can come back to one that he has left. */
  waitFor(bossId: number): number {
    const left = this.getBossChallengeTimeCache(bossId);
    if (left === 0) return 0;
    return Math.max(0, sysData.sysWildBoss.wildBossMainConfig.wildBossMapTime - (getSecond() - left));
  }

  isLayerOpen(layer: number): boolean {
    const [first] = sysData.sysWildBoss.getWildBossConfigByLayer(layer) ?? [];
    return first !== undefined && checkMutilTask(first.open);
  }

  /** The highest layer that is open to him, or 0. */
  getMaxOpenLayer(): number {
    return Math.max(0, ...this.#openLayers());
  }

  #openLayers(): number[] {
    return [...sysData.sysWildBoss.wildBossLayerConfigMap.keys()].filter(layer => this.isLayerOpen(layer));
  }

  /** All that he can fight. */
  async getAllOpenLayerBoss(): Promise<void> {
    if (isOpen()) await this.fetch(this.#openLayers());
  }

  /** False when the server does not answer. */
  async fetch(layers: number[]): Promise<boolean> {
    const reply = replyOf(await gameApi.bossApi.requestWildBossList(layers));
    if (!reply) return false;
    for (const entry of reply.list ?? []) {
      const { id = 0, leftTime = 0 } = entry;
      this.serverBossMap.set(id, entry);
      if (leftTime > this.getBossChallengeTimeCache(id)) this.#left.set(id, leftTime);
    }
    tellRed(RedPointType.wildBoss);
    return true;
  }

  /** A new day has begun. A login brings how often the player can be rewarded again, and the bosses. */
  renew(): void {
    this.isCheckWildBossAwardCount = false;
    if (isOpen()) gameApi.catchUp();
  }

  // Red points

  checkWildBossAwardCount(): boolean {
    const { owner, damage } = awardCounts();
    return owner > 0 || damage > 0;
  }

  /** One that he follows is there, and worth a fight. */
  isWaiting(bossId: number): boolean {
    const entry = this.serverBossMap.get(bossId);
    return entry?.isSub === 1 && isAlive(entry) && this.checkWildBossAwardCount();
  }

  #isAnyWaiting(layers: number[]): boolean {
    const { sysWildBoss } = sysData;
    return (
      isOpen() &&
      layers.some(layer => sysWildBoss.getWildBossConfigByLayer(layer)?.some(({ id }) => this.isWaiting(id)))
    );
  }

  checkWildBossRedCondition(): boolean {
    return this.#isAnyWaiting(this.#openLayers());
  }

  checkMaxLayerWildBossRed(): boolean {
    return this.#isAnyWaiting([this.getMaxOpenLayer()]);
  }

  /** Nothing of today is used up, and he has not looked yet. */
  checkWildBossFullAwardCount(): boolean {
    if (this.isCheckWildBossAwardCount || !isOpen()) return false;
    const { wildBossOwnership, wildBossDamage } = sysData.sysWildBoss.wildBossMainConfig;
    const { owner, damage } = awardCounts();
    return owner >= wildBossOwnership && damage >= wildBossDamage;
  }

  checkSoloBossRedCondition(): boolean {
    return hasDot(Functions.SOLO_BOSSES);
  }
}
