import type { ArtifactPlacement, PlacedArtifact } from '#messages/records/guild-war';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import type { GuildWarData } from './guild-war-data';
import { GuildWarStateEnum, Side } from './kinds';
import { isSameDay } from './timetable';

const { Adjust, Waiting, Combat, Settlement } = GuildWarStateEnum;

/** The own artifact, which each hero has in another form. */
export const OWN_ARTIFACT = 1001;

/** What both guilds have placed on their roads. */
export class WarArtifacts {
  warRoadGodData: ArtifactPlacement[] = [];
  enemyWarRoadGodData: ArtifactPlacement[] = [];
  /** The player's last artifact: its road, and when he placed it. */
  godRoadStatus = 0;
  godRoadStatusTime = 0;
  readonly #war: GuildWarData;

  constructor(war: GuildWarData) {
    this.#war = war;
  }

  updateWarGodEquipData(side: Side, list: ArtifactPlacement[]): void {
    if (side === Side.other) this.enemyWarRoadGodData = list;
    else {
      this.warRoadGodData = list;
      const own = list.find(({ uid }) => uid === playerData.getPlayerId());
      if (own) this.#placed(own);
    }
  }

  #placed({ road = 0, time = 0 }: ArtifactPlacement): void {
    this.godRoadStatus = road;
    this.godRoadStatusTime = time;
  }

  /** The player has placed one; it stands on one road at a time. */
  updateWarGodEqup(placement: ArtifactPlacement): void {
    const others = this.warRoadGodData.filter(({ uid }) => uid !== placement.uid);
    this.warRoadGodData = [...others, placement];
    this.#placed(placement);
  }

  getAllRoadGodEquipData(side: Side): ArtifactPlacement[] {
    const list = { [Side.own]: this.warRoadGodData, [Side.other]: this.enemyWarRoadGodData }[side] ?? [];
    const { phase } = this.#war;
    if (phase === Adjust) return list.filter(({ time = 0 }) => isSameDay(time, getSecond()));
    return phase === Waiting || phase === Combat || phase === Settlement ? list : [];
  }

  getRoadGodEquipData(side: Side, road: number): ArtifactPlacement[] {
    return this.getAllRoadGodEquipData(side).filter(placement => placement.road === road);
  }

  /** The player's own artifact counts there. */
  isGodEquipInRoad(road: number): boolean {
    const own = this.warRoadGodData.find(
      placement => placement.road === road && placement.uid === playerData.getPlayerId(),
    );
    return !!own && (this.#war.phase !== Adjust || isSameDay(own.time ?? 0, getSecond()));
  }

  /** All artifacts of a placement, the best first. */
  getMemberGodList({ normal = {}, gList = [] }: ArtifactPlacement): PlacedArtifact[] {
    const own = Object.entries(normal).map(([lv, add]) => ({ id: OWN_ARTIFACT, lv: Number(lv), add }));
    return [...own, ...gList].sort((a, b) => (b.add ?? 0) - (a.add ?? 0));
  }

  /** The one that stands for its side on the scene. */
  getMaxGodEquip(placement: ArtifactPlacement): PlacedArtifact | undefined {
    return this.getMemberGodList(placement)[0];
  }
}
