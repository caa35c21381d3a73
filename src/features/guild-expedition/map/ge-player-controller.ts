import { Component } from '#engine/component';
import type { Vec2 } from '#engine/vec3';
import type { RankEntry } from '#messages/records/player-show';
import { playerData } from '#state/player-data';
import { WalkGround } from '#ui/walk/walk-ground';
import { GESprite } from './ge-sprite';

/** Where the player's hero stands, and the best of the others, around the boss. */
const ENTRANCE: Vec2 = { x: 0, y: -330 };
const PLACES: readonly (readonly [x: number, y: number])[] = [
  [-262, -210],
  [262, -210],
  [-262, -10],
  [262, -10],
  [-262, 180],
  [262, 180],
  // Beyond the edges of phones and tablets: whoever walks there sees them whole.
  [-620, -270],
  [620, -270],
  [-620, -70],
];

/** Figures, with the player's own, at the full quality of models and at lower ones. */
const crowds: Readonly<Record<string, number>> = { '': 10, _JJ: 6 };
const FEWEST = 3;

/** The camp before the boss, with those who are ahead. */
export class GEPlayerController extends Component {
  main: GESprite | null = null;

  get ground(): WalkGround {
    return this.getComponent(WalkGround)!;
  }

  init(players: readonly RankEntry[]): void {
    if (!this.main) this.#placeOwn();
    this.updateGePlayer(players);
  }

  #placeOwn(): void {
    const { name = '', roleType = 1, equipSkinSet } = playerData.role._roleData;
    const figure = this.ground.placeHero(ENTRANCE);
    figure.loadModel(playerData.getNewModel(roleType, equipSkinSet));
    this.main = figure.node.getComponent(GESprite)!;
    this.main.setIsSelfNode(true);
    const { isguild, guilddata } = playerData.guild;
    const serverName = playerData.currentArea?.name;
    this.main.setRoleName(name, playerData.getPlayerId(), guilddata?.name ?? isguild.name, serverName);
  }

  updateGePlayer(players: readonly RankEntry[]): void {
    const { crowd } = this.ground;
    const others = players
      .filter(({ id }) => id !== playerData.getPlayerId())
      .slice(0, (crowds[playerData.modelLevel] ?? FEWEST) - 1);
    crowd.keep(others);
    for (const player of others) {
      if (crowd.find(player.id)) continue;
      const [x, y] = freePlace(crowd.figures.map(({ node }) => node))!;
      const sprite = crowd.enter(player, { x, y }).node.getComponent(GESprite)!;
      sprite.setIsSelfNode(false);
      sprite.setRoleName(player.name ?? '', player.id ?? 0, player.guildName ?? '', player.serverName);
    }
  }

  resetMainPos(): void {
    this.main?.figure.stop();
    this.main?.node.setPosition(ENTRANCE.x, ENTRANCE.y);
  }
}

const freePlace = (taken: readonly Vec2[]) =>
  PLACES.find(([x, y]) => !taken.some(each => each.x === x && each.y === y));
