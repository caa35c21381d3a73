import type { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import type { Vec2 } from '#engine/vec3';
import type { PlayerShow } from '#messages/records/player-show';
import { MapFigure } from './map-figure';
import type { WalkArea } from './walk-area';

/** The other players on a ground, as the server tells of them. */
export class Crowd {
  /** See `MapFigure`. */
  petReach = 1;
  /** Where so many stand that nobody could read their names. */
  isNameless = false;

  constructor(
    /** Holds all figures. */
    readonly holder: Node,
    /** Of one figure. */
    readonly prefab: Prefab,
    readonly area: WalkArea | null = null,
  ) {}

  /** Without those on their way out. */
  get figures(): MapFigure[] {
    return this.holder.children.flatMap(node => {
      const figure = node.getComponent(MapFigure);
      return figure?.iplayerShow ? [figure] : [];
    });
  }

  find(playerId: number | undefined): MapFigure | undefined {
    return this.figures.find(({ iplayerShow }) => iplayerShow?.id === playerId);
  }

  /** Also for the player's own hero, whom nobody counts among the others. */
  place({ x, y }: Readonly<Vec2>): MapFigure {
    const node = instantiate(this.prefab);
    this.holder.addChild(node);
    node.setPosition(x, y);
    const figure = node.getComponent(MapFigure)!;
    Object.assign(figure, { area: this.area, petReach: this.petReach });
    return figure;
  }

  /** Whoever is there already stays where he is. */
  enter(player: PlayerShow, place: Readonly<Vec2>): MapFigure {
    const known = this.find(player.id);
    if (known) return known;
    const figure = this.place(place);
    figure.showPlayer(player);
    if (this.isNameless) figure.nameTxt.node.active = false;
    return figure;
  }

  /** At once, or after a walk to where he goes out; he may be back before he is gone. */
  leave(figure: MapFigure, exit?: Readonly<Vec2>, seconds?: number): void {
    figure.iplayerShow = null;
    // The way out may lead past the edge.
    figure.area = null;
    if (exit) figure.walkTo(exit, seconds, () => figure.node.destroy());
    else figure.node.destroy();
  }

  /** Who isn't among these has left unnoticed. */
  keep(players: readonly PlayerShow[]): void {
    for (const figure of this.figures)
      if (!players.some(({ id }) => id === figure.iplayerShow?.id)) this.leave(figure);
  }

  /** The server's word on where somebody is. */
  move(playerId: number, place: Readonly<Vec2>): void {
    this.find(playerId)?.follow(place);
  }
}
