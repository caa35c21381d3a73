import { Component } from '#engine/component';
import type { Vec2 } from '#engine/vec3';
import { MapFigure } from '#ui/walk/map-figure';

/** Of names: the player's own and those of others. */
const OWN = '#64db67';
const OTHERS = '#ffffff';

/** A member on the way with his guild: below his name stands where he is from. */
export class GESprite extends Component {
  get figure(): MapFigure {
    return this.getComponent(MapFigure)!;
  }

  get isMoving(): boolean {
    return this.figure.isWalking;
  }

  setRoleName(name: string, id: number, guildName: string, serverName = ''): void {
    this.figure._setRoleName(name, id);
    if (this.figure.flag) this.figure.flag.node.active = false;
    this.figure.showRank(serverName ? `[${serverName}]${guildName}` : guildName);
  }

  setIsSelfNode(isOwn: boolean): void {
    this.figure.setIsSelfNode(isOwn);
    this.figure.nameTxt.color = isOwn ? OWN : OTHERS;
  }

  /** Nothing while he walks already. */
  moveTo(place: Readonly<Vec2>, done: () => void): void {
    if (!this.isMoving) this.figure.walkTo(place, WALK, done);
  }
}

/** Seconds, however far it is. */
const WALK = 0.5;
