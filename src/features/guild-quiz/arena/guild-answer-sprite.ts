import { Component } from '#engine/component';
import { MapFigure } from '#ui/walk/map-figure';

/** A contestant on the stage. */
export class GuildAnswerSprite extends Component {
  playerid = 0;

  get figure(): MapFigure {
    return this.getComponent(MapFigure)!;
  }

  get isDispose(): boolean {
    return !this.valid;
  }

  setRoleName(name: string, id: number): void {
    this.playerid = id;
    this.figure._setRoleName(name, id);
  }

  setIsSelfNode(isOwn: boolean): void {
    this.figure.setIsSelfNode(isOwn);
    // In such a crowd nobody could read the others.
    this.figure.nameTxt.node.active = isOwn;
  }
}
