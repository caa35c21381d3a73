/*
 * Looks up the goods and rewards of the guild's bargaining and remembers whether the player has
 * seen today's helpers. The tables are read once in the constructor. The daily mark lives in
 * assistTipsInfo and in local storage, under a key for each player. Loading the module adds the
 * class to guildTables, and the merged interface gives SysGuild its members as types.
 */
import { PlayDataKey } from '#state/drd';
import type { Lent } from '#state/parts';
import { playerData } from '#state/player-data';
import type { Configuration } from '#state/tables/configuration';
import { decoded, getLocalStorage, getServerOpenDay, setLocalStorage } from '#state/utils';
import { guildTables } from '../guild/state/guild-parts';
import type { BargainGoodsRow, GuildActivityRow } from './rows';

declare module '#features/guild/sys-guild' {
  interface SysGuild extends Lent<AssistTables> {}
}

/** Activity that opens a further place of the pack, should the table not say it. */
const USUAL = [300, 1000, 2000, 3000];

interface Tips {
  /** Of the server. */
  day: number;
  /** 1 once the player has seen today who could help him. */
  isClick: number;
}

/** What the guild bargains for and is rewarded with. */
export class AssistTables {
  readonly guildAssistDayReward: readonly GuildActivityRow[];
  readonly guildAssistGoodsList: readonly BargainGoodsRow[];
  readonly guildAssistGoodsDic: ReadonlyMap<number, BargainGoodsRow>;
  assistTipsInfo: Tips | undefined;
  readonly #unlock: readonly number[];

  constructor({ guildActivityRef = [], guildPriceItemRef = [], guildParameterRef }: Configuration) {
    this.guildAssistDayReward = guildActivityRef;
    this.guildAssistGoodsList = guildPriceItemRef;
    this.guildAssistGoodsDic = new Map(guildPriceItemRef.map(row => [row.id, row]));
    // The other two tables may be missing, but guildParameterRef has to be there; just its entry
    // has a fallback.
    this.#unlock = guildParameterRef.GuildActiveRewardUnlock ?? USUAL;
  }

  findGuildAssistGood(id: number): BargainGoodsRow | undefined {
    return this.guildAssistGoodsDic.get(id);
  }

  getGuildAssistGoodsById(id: number): BargainGoodsRow | undefined {
    return this.guildAssistGoodsDic.get(id);
  }

  getGuildActiveRewardUnlockRR(): readonly number[] {
    return this.#unlock;
  }

  /**
   * The key under which assistTipsInfo was read, which tells whether it belongs to the present
   * player.
   */
  #tipsOf = '';

  get #key(): string {
    return `${PlayDataKey.guildAssistFightTips}+${playerData.getPlayerId()}`;
  }

  initAssistFightTipsInfo(): void {
    const day = getServerOpenDay();
    // Another player may have logged in since.
    if (this.assistTipsInfo?.day === day && this.#tipsOf === this.#key) return;
    this.#tipsOf = this.#key;
    const known = decoded<Tips>(getLocalStorage(this.#key), { day, isClick: 0 });
    // A mark from another day doesn't count: { day: 4, isClick: 1 } read on day 5 becomes { day:
    // 5, isClick: 0 }.
    this.assistTipsInfo = known.day === day ? known : { day, isClick: 0 };
  }

  /**
   * Reads memory alone and gives 0 before initAssistFightTipsInfo has run, so that has to be
   * called first to see the stored mark.
   */
  getAssistFightTips(): number {
    return this.assistTipsInfo?.isClick ?? 0;
  }

  setAssistFightTips(isClick: number): void {
    // Makes sure that assistTipsInfo exists and belongs to today and to this player before it is
    // changed and stored.
    this.initAssistFightTipsInfo();
    this.assistTipsInfo!.isClick = isClick;
    setLocalStorage(this.#key, JSON.stringify(this.assistTipsInfo));
  }
}

guildTables.push(AssistTables);
