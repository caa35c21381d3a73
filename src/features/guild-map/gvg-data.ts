import type { SeasonInfo } from '#features/guild/state/gvg-season';
import type { PushOf } from '#messages/pushes';
import type { MapCity, MapGuild, OwnMapGuild } from '#messages/records/guild-map';
import type { ReplyOf } from '#messages/routes';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { ACTION_LIMIT, troopRules } from './effects';
import { GvgCwOccupyState, GvgObjectType } from './kinds';

export type MapView = ReplyOf<'cross.crossGVGHandler.openView'>;
type RankPage = ReplyOf<'cross.crossGVGHandler.getToplist'>;

/** A city as the map shows it. Times in server seconds, 0 for none. */
export interface CityState {
  guildData: MapGuild | undefined;
  /** Of its garrison; of a beast, whether it is there. */
  num: number;
  /** Until then nobody can attack it. */
  countDown: number;
  isProtect: boolean;
  giveUpDt: number;
  /** One of `GvgCwOccupyState`. */
  occState: number;
  isAssemble: boolean;
  resetDt: number;
}

/** What is known of the map while it is open. */
export class GvgData {
  gvgInfoData: SeasonInfo | undefined;
  gvgViewData: MapView | undefined;
  gvgCityWallData = new Map<number, CityState>();
  gvgGuildRankData: RankPage | null = null;
  gvgPersonalRankData: RankPage | null = null;
  /** When the troops are back; 0 while none are on their way. */
  nextGetMilitaryTimeDt = 0;

  get guild(): OwnMapGuild {
    return this.gvgViewData?.guild ?? {};
  }

  get mapId(): number {
    return this.gvgInfoData?.mapId ?? 1;
  }

  // Limits and rates

  get #rules() {
    const { crossGVGMainConfg, crossGVGTechLevelConfig } = sysData.sysCrossGVG;
    return troopRules(crossGVGMainConfg, crossGVGTechLevelConfig, this.guild.technologys ?? {});
  }

  getMilitaryLimit(): number {
    return this.#rules.military;
  }

  getActionPointsLimit(): number {
    return ACTION_LIMIT;
  }

  /** Minutes until the next action points. */
  getActionRecoverEffect(): number {
    return this.#rules.actionMinutes;
  }

  /** Every five minutes: from the place of birth, the guild's cities and its technologies. */
  getPersonalSuppliesEffect(): number {
    const { sysCrossGVG } = sysData;
    const supplies = (id: number) => sysCrossGVG.getBuilderById(id)?.personalSupplies ?? 0;
    const held = [...this.gvgCityWallData].filter(
      ([, { occState }]) => occState === GvgCwOccupyState.OUR_OCC,
    );
    const cities = held.reduce((sum, [id]) => sum + supplies(id), 0);
    return supplies(this.guild.birthCity ?? 0) + cities + this.#rules.supplies;
  }

  /** A city of this map. Whether it is open, protected or a friend's, the server tells, and says which. */
  checkTargetCityCanArrive(id: number): boolean {
    return (
      sysData.sysCrossGVG.getBuilderById(id)?.type === GvgObjectType.CITY_WALL && this.gvgCityWallData.has(id)
    );
  }

  // Cities

  updateCityWallData(): void {
    this.gvgCityWallData = new Map(
      (this.gvgViewData?.cityList ?? []).map(city => [city.id ?? 0, this.#stateOf(city)]),
    );
  }

  #stateOf(city: MapCity): CityState {
    const { id = 0, guild, garrisonCount: num = 0, protectDt = 0, giveupDt = 0, resetDt = 0 } = city;
    return {
      guildData: guild,
      num,
      countDown: protectDt,
      isProtect: protectDt > getSecond(),
      giveUpDt: giveupDt,
      occState: this.occupationOf(guild?.guildId),
      resetDt,
      isAssemble: this.guild.targets?.includes(id) ?? false,
    };
  }

  occupationOf(guildId = 0): number {
    const { NONE, OUR_OCC, ALLY_OCC, ENEMY_OCC } = GvgCwOccupyState;
    if (!guildId) return NONE;
    if (guildId === playerData.guild.guilddata?.gid) return OUR_OCC;
    return this.guild.friends?.includes(guildId) ? ALLY_OCC : ENEMY_OCC;
  }

  /** A city has changed. Answers its new state, if the map shows it. */
  cityChanged(city: MapCity): CityState | undefined {
    const { id = 0, garrisonCount, guardCount, guild, protectDt, resetDt, giveupDt } = city;
    const known = this.gvgViewData?.cityList?.find(each => each.id === id);
    if (known) Object.assign(known, { garrisonCount, guardCount, guild, protectDt, resetDt, giveupDt });
    const state = this.gvgCityWallData.get(id);
    if (!state) return undefined;
    return Object.assign(state, { ...this.#stateOf(city), isAssemble: state.isAssemble });
  }

  /** The own guild has changed, and with it who is a friend. */
  guildChanged(news: PushOf<'onGVGGuildUpdate'>): void {
    if (!this.gvgViewData) return;
    const { score, source, tactics, tacticsUse } = news;
    const { targets = [], friends = [], friendApplys = [], technologys = {} } = news;
    const before = this.guild;
    this.gvgViewData.guild = {
      ...before,
      score,
      source,
      targets,
      friends,
      friendApplys,
      technologys,
      tactics,
      tacticsUse,
    };
    for (const [id, state] of this.gvgCityWallData) {
      if (state.guildData) state.occState = this.occupationOf(state.guildData.guildId);
      state.isAssemble = targets.includes(id);
    }
  }

  /** The mark of a place where the guild gathers. */
  setTarget(id: number, isSet: boolean): void {
    const { targets = [] } = this.guild;
    const others = targets.filter(each => each !== id);
    if (this.gvgViewData)
      this.gvgViewData.guild = { ...this.guild, targets: isSet ? [...others, id] : others };
    const state = this.gvgCityWallData.get(id);
    if (state) state.isAssemble = isSet;
  }

  // The player

  troopChanged({ cityId, military, score, source, action }: PushOf<'onGVGSelfUpdate'>): void {
    if (this.gvgViewData) Object.assign(this.gvgViewData, { cityId, military, score, source, action });
  }
}
