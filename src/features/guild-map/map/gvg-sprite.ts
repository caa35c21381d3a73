import { Component } from '#engine/component';
import type { MapMarch } from '#messages/records/guild-map';
import type { PlayerShow } from '#messages/records/player-show';
import { PlayerData, playerData } from '#state/player-data';
import { loadUIRole } from '#state/utils';
import { type Leg, MapTroop } from '#ui/map/map-troop';

/** A troop on the guilds' map. */
export class GvgSprite extends Component {
  get troop(): MapTroop {
    return this.getComponent(MapTroop)!;
  }

  /** Where its last march leads; 0 before the first one. */
  target = 0;
  /** What it was told to do, while it does it. */
  event: MapMarch | null = null;

  showPlayer({ id, role_type = 1, skins = {} }: PlayerShow): void {
    const { role } = playerData;
    const isOwn = id === playerData.getPlayerId();
    const look = isOwn
      ? playerData.getNewModel(role._roleData.roleType ?? 1, role._roleData.equipSkinSet)
      : PlayerData.getOtherPlayerModel(role_type, skins);
    void loadUIRole(look, this.troop.body).then(() => this.valid && this.troop.playAni());
  }

  get isMoving(): boolean {
    return this.troop.isMoving;
  }

  /** Its way now leads there. */
  hasTargetCityId(id: number): boolean {
    return this.isMoving && this.target === id;
  }

  march(target: number, legs: readonly Leg[], passed: number, arrived: () => void): void {
    this.target = target;
    this.troop.march(legs, passed, arrived);
  }

  clearMove(): void {
    this.event = null;
    this.troop.halt();
  }
}

export class GvgOtherSprite extends GvgSprite {
  /** Of the player who leads it. */
  gvgId = 0;
}
