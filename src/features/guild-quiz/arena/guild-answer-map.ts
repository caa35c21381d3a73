import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';
import { host } from '#host/current';
import type { PlayerShow } from '#messages/records/player-show';
import { CCLog } from '#startup/cc-log';
import { gameApi, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { below } from '#state/utils';
import { WalkGround } from '#ui/walk/walk-ground';
import { GuildAnswerRollingMap } from './guild-answer-rolling-map';
import { GuildAnswerSprite } from './guild-answer-sprite';

/** Somebody who is shown, or has a place while the server is asked what he looks like. */
interface Shown {
  playerId: number;
  option: number;
  name: string;
  sprite: GuildAnswerSprite | null;
}

/** Left is right, and right is wrong. */
const sideOf = (option: number): -1 | 1 => (option === 1 ? -1 : 1);

/** Where newcomers run in from. */
const OUTSIDE = -1000;

/** Seconds: a run to the other side, the charge through the losers, and until they are gone. */
const RUN = 0.8;
const CHARGE = 1.6;
const CLEARED = 3;

/** The player's hero stands in front, where nobody hides him, and the others leave him room. */
const OWN: Vec2 = { x: 84, y: -300 };
const ROOM = 70;

/** Rows on one half of the stage, from the back. */
const places = [3, 4, 5, 4, 4]
  .flatMap((count, row) =>
    Array.from({ length: count }, (_, i) => ({
      x: 50 + i * 62 + (row % 2) * 24,
      y: 6 - row * 74 - (i % 2) * 18,
    })),
  )
  .filter(({ x, y }) => Math.hypot(x - OWN.x, y - OWN.y) > ROOM);

function anyOf<T>(list: T[]): T {
  return list.splice(below(list.length), 1)[0]!;
}

/** The stage of the quiz: on one half stand those who think that the statement is right, on the other all who don't. */
export class GuildAnswerMap extends Component {
  comRollingMap = ref(GuildAnswerRollingMap);
  /** Runs through those who were wrong. */
  nodeBoss = ref(Node);
  puff = ref(Prefab);
  /** Contestants who are shown at most, besides the player. */
  maxDisplay = 36;
  players = new Map<number, Shown>();
  /** Those who were wrong, on their way out. */
  deaingPlayers: number[] = [];
  #stopWatching = () => {};

  get ground(): WalkGround {
    return this.getComponent(WalkGround)!;
  }

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('QuizContestPlayerJoin', this.onPlayerJoin);
    on('QuizContestPlayerAnswer', this.onPlayerAnswer);
    on('QuizContestQuestionCheck', this.onQuizContestQuestionCheck);
    on('QuizContestNewRound', this.onNewRound);
    this.#stopWatching = host.life.onShow(this.onShow);
    this.nodeBoss.active = false;
  }

  override onDestroy(): void {
    this.#stopWatching();
  }

  /** What has happened meanwhile was not shown. */
  onShow = (): void => void this.repairPlayers();

  /** All who are there, as the server knows them. */
  initPlayer(): Promise<void> {
    return this.repairPlayers();
  }

  // Coming and going

  onPlayerJoin = ({ option = 0, joinPlayerInfo }: { option?: number; joinPlayerInfo?: PlayerShow }): void => {
    if (!joinPlayerInfo) return;
    const isOwn = joinPlayerInfo.id === playerData.getPlayerId();
    if (!isOwn && this.players.size >= this.maxDisplay) {
      CCLog('已达到最大显示人数', this.players.size);
      return;
    }
    this.addPlayerByInfo(joinPlayerInfo, option, !playerData.guild.guildAnswerData?.basic?.question);
  };

  /** With `isThere` he stands in his place at once; otherwise he runs there. */
  addPlayerByInfo(info: PlayerShow, option: number, isThere = false): void {
    const { id = 0, name = '' } = info;
    const known = this.players.get(id);
    if (known?.sprite) {
      CCLog('重复加入', id);
      this.switchOption(id, option);
      this.moveToWay(known.sprite, option, isThere);
      return;
    }
    const sprite = this.addPlayer(info);
    this.players.set(id, { playerId: id, option, name, sprite });
    this.moveToWay(sprite, option, isThere);
  }

  addPlayer(info: PlayerShow): GuildAnswerSprite {
    const { id = 0, name = '', role_type, skins } = info;
    const isOwn = id === playerData.getPlayerId();
    const start = { x: OUTSIDE, y: 0 };
    const figure = isOwn
      ? this.ground.placeHero(start)
      : this.ground.crowd.enter({ id, name, role_type, skins }, start);
    if (isOwn) figure.loadModel(playerData.getNewModel(role_type ?? 1, skins ?? {}));
    figure.area = null;
    const sprite = figure.node.getComponent(GuildAnswerSprite)!;
    sprite.setRoleName(name, id);
    sprite.setIsSelfNode(isOwn);
    figure.setPet(0);
    return sprite;
  }

  switchOption(id: number, option: number): void {
    const shown = this.players.get(id);
    if (shown) shown.option = option;
  }

  moveToWay({ figure }: GuildAnswerSprite, option: number, isThere: boolean): void {
    const isOwn = figure === this.ground.hero;
    const place = isOwn ? { x: OWN.x * sideOf(option), y: OWN.y } : this.getRandomPos(option);
    if (!isThere) {
      figure.walkTo(place, RUN);
      return;
    }
    figure.stop();
    figure.node.setPosition(place.x, place.y);
  }

  /** Where nobody stands, if there is room. */
  getRandomPos(option: number): Vec2 {
    const side = sideOf(option);
    const all = places.map(({ x, y }) => ({ x: x * side, y }));
    const taken = [...this.players.values()].flatMap(({ sprite }) => (sprite?.valid ? sprite.node : []));
    const free = all.filter(({ x, y }) => !taken.some(node => Math.hypot(node.x - x, node.y - y) < 20));
    return anyOf(free.length > 0 ? free : all);
  }

  removePlayer(sprite: GuildAnswerSprite): void {
    const { figure, playerid } = sprite;
    this.players.delete(playerid);
    this.deaingPlayers = this.deaingPlayers.filter(id => id !== playerid);
    if (this.ground.hero === figure) this.ground.hero = null;
    figure.node.destroy();
  }

  // Whom to show

  /** The player, then those who are asked for, and any others as long as there is room on both sides. */
  randomPlayers(first: readonly number[] = []): number[] {
    const list = Object.values(playerData.guild.guildAnswerData?.playerList ?? {});
    const [wrong, right] = [0, 1].map(side =>
      list.filter(({ option }) => option === side).map(({ playerId }) => playerId),
    ) as [number[], number[]];
    let room = this.maxDisplay - this.players.size;
    const half = Math.floor(room / 2);
    const chosen: number[] = [];
    const choose = (id: number) => {
      chosen.push(id);
      room--;
    };
    for (const id of [playerData.getPlayerId(), ...first]) {
      const side = [wrong, right].find(each => each.includes(id));
      if (!side) continue;
      side.splice(side.indexOf(id), 1);
      choose(id);
    }
    while (wrong.length > 0 && room > half) choose(anyOf(wrong));
    while (right.length > 0 && room > 0) choose(anyOf(right));
    while (wrong.length > 0 && room > 0) choose(anyOf(wrong));
    return chosen;
  }

  async showPlayers(ids = this.randomPlayers(), isThere = true): Promise<void> {
    if (ids.length === 0) return;
    const optionOf = (id = 0) => playerData.guild.getPlayerOption(id) ?? 0;
    for (const id of ids)
      if (!this.players.has(id))
        this.players.set(id, { playerId: id, option: optionOf(id), name: '', sprite: null });
    const reply = replyOf(await gameApi.guildApi.onGetJoinPlayerShowInfoList(ids));
    if (!this.valid) return;
    for (const info of reply?.playerShowInfoList ?? [])
      this.addPlayerByInfo(info, optionOf(info.id), isThere);
    for (const id of ids) if (!this.players.get(id)?.sprite) this.players.delete(id);
  }

  /** Somebody who has not been shown so far runs in. */
  async supplementShowPlayer(id: number, option: number): Promise<void> {
    if (this.players.size >= this.maxDisplay) return;
    CCLog('场外补充显示玩家进来', id, option);
    await this.showPlayers([id], false);
  }

  async repairPlayers(): Promise<void> {
    CCLog('修复显示玩家');
    stopTweens(this.nodeBoss);
    this.nodeBoss.active = false;
    const { guild } = playerData;
    await guild.requestAnswerPlayerList();
    if (!this.valid) return;
    for (const { playerId, sprite } of [...this.players.values()])
      if (sprite && guild.getPlayerOption(playerId) === undefined) this.removePlayer(sprite);
    await this.showPlayers();
  }

  // What happens

  onPlayerAnswer = ({ playerId = 0, optionId = 0 }: { playerId?: number; optionId?: number }): void => {
    const shown = this.players.get(playerId);
    if (!shown) {
      void this.supplementShowPlayer(playerId, optionId);
      return;
    }
    if (shown.option === optionId) return;
    this.switchOption(playerId, optionId);
    if (shown.sprite) this.moveToWay(shown.sprite, optionId, false);
  };

  onQuizContestQuestionCheck = ({ answer = 0 }: { answer?: number }): void => {
    const losers = [...this.players.values()].filter(
      ({ option, sprite }) => option !== answer && sprite?.valid,
    );
    this.deaingPlayers = losers.map(({ playerId }) => playerId);
    this.comRollingMap.isRolling = true;
    if (losers.length > 0) this.#charge(sideOf(1 - answer));
    for (const { sprite } of losers) this.#puffAt(sprite!.node);
    this.scheduleOnce(this.#clear, CLEARED);
  };

  /** From the middle of the stage to its edge. */
  #charge(side: -1 | 1): void {
    const { nodeBoss } = this;
    nodeBoss.active = true;
    nodeBoss.setPosition(side * 40, -150);
    nodeBoss.setScale(-side * Math.abs(nodeBoss.scaleX), nodeBoss.scaleY);
    tween(nodeBoss)
      .to(CHARGE, { x: side * -OUTSIDE })
      .call(() => {
        nodeBoss.active = false;
      })
      .start();
  }

  #puffAt({ x, y }: Node): void {
    const node = instantiate(this.puff);
    this.ground.standing.addChild(node);
    node.setPosition(x, y);
    node.setScale(0.4);
    tween(node)
      .to(0.6, { scale: 1.2, opacity: 0 })
      .call(() => node.destroy())
      .start();
  }

  #clear = (): void => {
    this.comRollingMap.isRolling = false;
    for (const id of this.deaingPlayers) {
      const sprite = this.players.get(id)?.sprite;
      if (sprite) this.removePlayer(sprite);
    }
    this.deaingPlayers = [];
  };

  onNewRound = (): void => {
    this.#clear();
    this.comRollingMap.reset();
    void this.repairPlayers();
  };

  /** Who was wrong is carried away with the ground. */
  override update(): void {
    const { isRolling, speed } = this.comRollingMap;
    if (!isRolling) return;
    for (const id of this.deaingPlayers) {
      const shown = this.players.get(id);
      if (shown?.sprite?.valid) shown.sprite.node.x += speed * sideOf(shown.option);
    }
  }
}
