import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import type { Vec2 } from '#engine/vec3';
import { GameRoute } from '#messages/game-route';
import type { ChatRecord } from '#messages/records/chat';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChannelType } from '#state/public-def/chat';
import { WalkGround } from '#ui/walk/walk-ground';
import { GuildSprite } from './guild-sprite';

declare module '#state/event-payloads' {
  interface EventPayloads {
    GuildSpaceEnter: [player: PlayerShow];
    GuildSpaceOut: [playerId: number];
  }
}

/** Where the player's hero comes in. */
const ENTRANCE: Vec2 = { x: 0, y: -650 };

/** Where the others stand at first, around the chest and on the roads. */
const PLACES: readonly (readonly [x: number, y: number])[] = [
  [0, -300],
  [-140, -262],
  [140, -262],
  [-262, -540],
  [262, -540],
  [-440, -600],
  [440, -600],
  [-560, -480],
  [560, -480],
  [-700, -620],
  [700, -620],
  [-860, -500],
  [860, -500],
];

/** Between two members, so that their names can be read. */
const ROOM = 90;

/** The others are fetched anew after so many seconds: nobody tells of townsfolk who come and go. */
const LOOK = 120;

/** The grounds of a guild, with its members on them. */
export class GuildMap extends Component {
  /** The player's own. */
  main: GuildSprite | null = null;

  get ground(): WalkGround {
    return this.getComponent(WalkGround)!;
  }

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('GuildSpaceEnter', this.#enter);
    on('GuildSpaceOut', this.#leave);
    on('ChatUpdate', this.#heard);
    on('UpdateGuildInfo', this.#showPosts);
  }

  override onEnable(): void {
    this.schedule(this.init, LOOK);
  }

  /** Also of who has lost his guild while he stood there. */
  override onDisable(): void {
    this.unschedule(this.init);
  }

  /** Who is there now. */
  init = async (): Promise<void> => {
    this.#placeOwn();
    const reply = await gameApi.ask(GameRoute.area_guildBaseHandler_enterSpace, {});
    if (!reply || !this.valid) return;
    const { list = [] } = reply;
    this.ground.crowd.keep(list);
    for (const player of list) this.#enter(player);
  };

  #placeOwn(): void {
    if (this.main) return;
    const figure = this.ground.placeHero(ENTRANCE);
    const { name = '', roleType = 1, equipSkinSet } = playerData.role._roleData;
    figure.loadModel(playerData.getNewModel(roleType, equipSkinSet));
    figure.setCh(playerData.getTittle(equipSkinSet));
    this.main = spriteOf(figure.node);
    this.main.setRoleName(name, playerData.getPlayerId());
    figure.setPet(playerData.pet ? (playerData.getHeroPet()?.id ?? 0) : 0);
    figure.pet?.talk();
  }

  #enter = (player: PlayerShow): void => {
    const { crowd } = this.ground;
    if (!this.main || crowd.find(player.id)) return;
    const [x, y] = this.#freePlace();
    const figure = crowd.enter(player, { x, y });
    const sprite = spriteOf(figure.node);
    sprite.setRoleName(player.name ?? '', player.id ?? 0);
    sprite.ground = this.ground;
    sprite.AI_MOVE = true;
  };

  /** Where nobody stands yet, if there is such a place. */
  #freePlace(): readonly [x: number, y: number] {
    const { figures } = this.ground.crowd;
    const taken = [this.main!, ...figures].map(({ node }) => node);
    const isFree = ([x, y]: readonly [number, number]) =>
      !taken.some(node => Math.hypot(node.x - x, node.y - y) < ROOM);
    return PLACES.find(isFree) ?? PLACES[figures.length % PLACES.length]!;
  }

  #leave = (playerId: number): void => {
    const figure = this.ground.crowd.find(playerId);
    if (figure) this.ground.crowd.leave(figure);
  };

  #heard = (message: ChatRecord): void => {
    if (message.type !== ChannelType.FAMILY) return;
    const sender = message.showInfo?.id ?? message.fromId;
    const figure = this.ground.crowd.find(sender);
    const speaker = sender === playerData.getPlayerId() ? this.main : figure && spriteOf(figure.node);
    speaker?.showChat(message);
  };

  #showPosts = async (): Promise<void> => {
    const record = await playerData.guild.initselfdata();
    if (!record || !this.valid) return;
    for (const sprite of [this.main, ...this.ground.crowd.figures.map(({ node }) => spriteOf(node))])
      sprite?.setPos(playerData.guild.getMemberInfoByID(sprite.playerid)?.pos ?? 0);
  };
}

const spriteOf = (node: Node): GuildSprite => node.getComponent(GuildSprite)!;
