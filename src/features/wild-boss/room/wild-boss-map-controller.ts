import { FloatHp } from '#battle/effects/float-hp';
import { application } from '#engine/application';
import { Component } from '#engine/component';
import { clipsOf } from '#engine/motion/node-animation';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import type { ChatRecord } from '#messages/records/chat';
import type { FightRecord } from '#messages/records/fight-record';
import type { WildBossPlayer } from '#messages/records/wild-boss';
import { CCLog } from '#startup/cc-log';
import { gameApi, outcomeOf, replyOf } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, delayOneFrame, getSecond, setPrefab } from '#state/utils';
import { spokenLine } from '#ui/home/info/chat-line';
import { viewManage } from '#ui/views/view-manage';
import { WalkGround } from '#ui/walk/walk-ground';
import { showBoss } from '../boss-model';
import { BossFault } from '../faults';
import { showChallenge, type WildBossPvb } from '../fights/wild-boss-pvb';
import { WildBossPvp } from '../fights/wild-boss-pvp';
import type { BossRoom } from './wild-boss-data';
import { WildBossMapRole } from './wild-boss-map-role';
import type { WildBossMapView } from './wild-boss-map-view';

/** Where the player's hero comes in. */
const ENTRANCE = { x: 0, y: -290 };
/** Where the others stand, so that nobody hides another's name: the first eight are in sight on every screen. */
const PLACES: readonly (readonly [x: number, y: number])[] = [
  [-240, -74],
  [240, -79],
  [-125, -300],
  [125, -305],
  [-245, -305],
  [245, -310],
  [-235, 157],
  [235, 152],
  [-365, -280],
  [365, -285],
  [-365, -50],
  [365, -55],
  [-360, 181],
  [360, 176],
  [-485, -310],
  [485, -305],
  [-485, -80],
  [485, -75],
  [-480, 151],
  [480, 156],
];
/** Where one stands to hit the boss, on either side. */
const REACH = { x: 190, y: -60 };
const STANDS = [{ ...REACH, x: -REACH.x }, REACH] as const;

/** How high on the boss blows show. */
const BREAST = 60;

/** Of the menu beside the boss, on the side of the hero. */
const MENU = { x: 100, y: 256 };

const { fallen, cooling, fighting, down, safe } = BossFault;

/** The place where a boss is fought: who walks there, and the fights that begin there. */
export class WildBossMapController extends Component {
  ground = ref(WalkGround);
  mapNode = ref(Node);
  bossNode = ref(Node);
  bossMenu = ref(Node);
  toggle = ref(Toggle);
  /** A number that rises from the boss. */
  blow = ref(Prefab);
  /** A challenge of the player, or his attack on somebody, goes on. */
  isFight = false;
  /** Somebody has attacked him. */
  isBeFight = false;
  readonly isBeFightList: FightRecord[] = [];
  pvb: WildBossPvb | null = null;
  #view!: WildBossMapView;

  get pvp(): WildBossPvp {
    return this.getComponent(WildBossPvp)!;
  }

  get isAutoFight(): boolean {
    return this.toggle.checked;
  }

  get isBusy(): boolean {
    return this.isFight || this.isBeFight;
  }

  /** The player's own hero. */
  get main(): WildBossMapRole | null {
    return this.ground.hero?.getComponent(WildBossMapRole) ?? null;
  }

  async init(view: WildBossMapView, room: BossRoom): Promise<void> {
    this.#view = view;
    this.pvp.ended = this.showRebron;
    this.bossMenu.active = false;
    view.wildBossTimer.bossCD = () => this.autoMoveToBoss();
    const { showMap, monsterId } = view.row;
    void setPrefab(this.mapNode, DRD.map.path + showMap);
    this.#placeOwn();
    for (const player of room.players) this.enter(player);
    await showBoss(monsterId, this.bossNode);
  }

  #placeOwn(): void {
    const hero = this.ground.hero ?? this.ground.placeHero(ENTRANCE);
    const { name = '', roleType = 1, equipSkinSet } = playerData.role._roleData;
    hero.loadModel(playerData.getNewModel(roleType, equipSkinSet));
    hero._setRoleName(name, playerData.getPlayerId());
    hero.setCh(playerData.getTittle(equipSkinSet));
    hero.setPet(playerData.pet ? (playerData.getHeroPet()?.id ?? 0) : 0);
    this.main!.home = ENTRANCE;
  }

  // Those who are there

  findPlayerById(playerId: number): WildBossMapRole | null {
    if (playerId === playerData.getPlayerId()) return this.main;
    return this.ground.crowd.find(playerId)?.getComponent(WildBossMapRole) ?? null;
  }

  enter(player: WildBossPlayer): void {
    const { showInfo = {} } = player;
    const { crowd } = this.ground;
    if (showInfo.id === playerData.getPlayerId() || crowd.find(showInfo.id)) return;
    const taken = crowd.figures.map(({ node }) => node.getComponent(WildBossMapRole)!.home);
    const [x, y] = PLACES.find(([x, y]) => !taken.some(home => home.x === x && home.y === y)) ?? PLACES[0]!;
    crowd.enter(showInfo, { x, y }).getComponent(WildBossMapRole)!.init(player, false);
  }

  leave(playerId: number): void {
    const figure = this.ground.crowd.find(playerId);
    if (figure) this.ground.crowd.leave(figure);
  }

  /** After a broken connection others may be there. */
  keep(room: BossRoom): void {
    this.ground.crowd.keep(room.players.map(({ showInfo = {} }) => showInfo));
    for (const player of room.players) this.enter(player);
  }

  flush(room: BossRoom): void {
    const { owner } = this.#view.wildBossData;
    for (const player of room.players)
      this.findPlayerById(player.showInfo?.id ?? 0)?.flush(player, player === owner);
  }

  /** Somebody has said something. */
  hear(message: ChatRecord): void {
    const figure = this.findPlayerById(message.showInfo?.id ?? message.fromId ?? 0)?.figure;
    const line = figure && spokenLine(message);
    if (line) figure.speech.say(line);
  }

  /** One sees who hits the boss, and how hard. */
  showBlow(playerId: number, damage: number): void {
    const text = instantiate(this.blow);
    text.setPosition(60 * (application.random() - 0.5), BREAST);
    this.bossNode.parent!.addChild(text);
    text.getComponent(FloatHp)!.runWord(`-${changeNumToK(damage, 1)}`, 1);
    const role = playerId === playerData.getPlayerId() ? null : this.findPlayerById(playerId);
    if (!role || role.figure.isWalking) return;
    const side = Math.sign(role.home.x) || 1;
    role.figure.walkTo({ x: side * REACH.x, y: REACH.y }, 0.6, () =>
      role.figure.playOnce('attack', () => role.valid && role.figure.walkTo(role.home, 0.8)),
    );
  }

  // Challenges

  onclickBoss(): void {
    const { x, y } = this.bossMenu.parent!.fromWorld(this.bossNode.worldPosition);
    const isRight = (this.main?.node.x ?? 0) > 0;
    this.bossMenu.setPosition(x + (isRight ? MENU.x : -MENU.x), y + MENU.y);
    this.bossMenu.active = !this.bossMenu.active;
  }

  /** The player lies on the ground. */
  get isDown(): boolean {
    return (this.#view.wildBossData.own?.reviveEnd ?? 0) > getSecond();
  }

  /** Walks up to the boss and challenges it, by itself or because the player wants it. */
  autoMoveToBoss(isWanted = this.isAutoFight): void {
    const { main } = this;
    const { wildBossTimer, isOver } = this.#view;
    if (!isWanted || !main || isOver || this.isBusy || this.isDown || wildBossTimer.isCooling) return;
    // He goes on if he is on his way there.
    if (STANDS.some(place => place === main.figure.goal)) return;
    const { wildBossTravelTime } = sysData.sysWildBoss.wildBossMainConfig;
    main.figure.walkTo(STANDS[main.node.x < 0 ? 0 : 1], wildBossTravelTime, () => void this.onclickTz());
  }

  onclickAuto(): void {
    if (this.isAutoFight) this.autoMoveToBoss();
    else this.main?.figure.stop();
  }

  async onclickChallenge(): Promise<void> {
    this.bossMenu.active = false;
    if (this.#view.isOver) await this.#view.claim();
    else if (this.#view.wildBossTimer.isCooling) viewManage.showTips('挑战冷却中');
    else this.autoMoveToBoss(true);
  }

  /** False when it cannot begin now. */
  async onclickTz(): Promise<boolean> {
    const { wildBossTimer, wildBossData, isOver } = this.#view;
    this.bossMenu.active = false;
    if (wildBossTimer.isCooling) {
      viewManage.showTips('挑战冷却中');
      return false;
    }
    if (this.isBusy || this.isDown || isOver) return false;
    this.isFight = true;
    this.main?.figure.stop();
    wildBossData.keepRanking();
    const result = await gameApi.bossApi.crosswildBossHandlerfightBoss();
    if (!this.valid) return true;
    if (outcomeOf(result) === 'done') {
      CCLog('攻击野外BOSS:', result.data);
      await this.loadPvb();
      return true;
    }
    this.isFight = false;
    const code = outcomeOf(result) === 'refused' ? result.data?.errorCode : undefined;
    if (code === cooling) viewManage.showTips('挑战冷却中');
    else if (code === fallen) this.#view.onBossHpUpdateHandler(0);
    this.goOn();
    return true;
  }

  async loadPvb(): Promise<void> {
    const { row, wildBossData, wildBossTimer } = this.#view;
    // News of others draw the countdown anew from what is known of the player.
    Object.assign(wildBossData.own ?? {}, { fightBossCD: wildBossTimer.setBossCDTimeDt() });
    const isUnwanted = () => this.isBeFight || !this.valid;
    const closed = () => {
      if (this.valid) this.#hasFought();
    };
    const hud = await showChallenge(row, wildBossData, isUnwanted, closed);
    if (!hud) {
      closed();
      return;
    }
    if (isUnwanted()) hud.endFight();
    else if (this.isFight) this.pvb = hud;
  }

  /** A challenge or an attack of the player is over, once. */
  #hasFought(): void {
    if (!this.isFight) return;
    this.isFight = false;
    this.pvb = null;
    this.main?.resetPos();
    this.goOn();
  }

  /** Nothing holds the player any more: what has waited comes now. */
  goOn(): void {
    if (this.isBusy) return;
    if (this.#view.isOver) void this.#view.showBossDieAward();
    else this.autoMoveToBoss();
  }

  // Fights with others

  async onclickSnatch(): Promise<void> {
    const { owner } = this.#view.wildBossData;
    const id = owner?.showInfo?.id;
    if (!id) return;
    if (id === playerData.getPlayerId()) viewManage.showTips('无法抢夺自己');
    else await this.loadPVP(id);
  }

  async loadPVP(playerId: number): Promise<void> {
    if (this.isBusy || this.isDown || this.#view.isOver) return;
    this.isFight = true;
    const result = await gameApi.bossApi.crosswildBossHandlerfightPlayer(playerId);
    const { record } = replyOf(result) ?? {};
    if (!this.valid) return;
    if (record && !this.isBeFight) {
      this.pvp.closeCb = () => this.#hasFought();
      await this.pvp.openFight(record);
      return;
    }
    this.isFight = false;
    // Somebody else's attack has the screen; this one ends unseen.
    if (record) this.showRebron(record);
    const code = outcomeOf(result) === 'refused' ? result.data?.errorCode : undefined;
    if (code === fighting || code === fallen) viewManage.showTips('该玩家正在战斗中');
    else if (code === down || code === safe) viewManage.showTips('该玩家复活中');
    this.goOn();
  }

  /** Takes the screen from whatever the player does; several come one after the other. */
  onWildBossBeFight = async (record: FightRecord): Promise<void> => {
    if (this.isBeFight) {
      this.isBeFightList.push(record);
      return;
    }
    this.isBeFight = true;
    this.pvp.endFight();
    this.pvb?.endFight();
    this.pvp.closeCb = () => void this.#nextAttack();
    await this.pvp.openFight(record);
  };

  async #nextAttack(): Promise<void> {
    const next = this.isBeFightList.shift();
    if (next) await delayOneFrame();
    if (!this.valid) return;
    this.isBeFight = false;
    if (next) await this.onWildBossBeFight(next);
    else this.goOn();
  }

  /** A fight between players is over: who has lost lies on the ground, unless the boss has fallen meanwhile. */
  showRebron = ({ leftFights = [], rightFights = [], winSide }: FightRecord): void => {
    const isLeft = leftFights[0]?.id === playerData.getPlayerId();
    const hasLost = isLeft === (winSide === 1);
    if (!this.valid || !hasLost || this.#view.isOver) return;
    const [other] = isLeft ? rightFights : leftFights;
    this.#view.wildBossTimer.setProtecteTimeDt();
    this.lieDown(other?.name ?? '');
  };

  lieDown(killer: string): void {
    if (this.main) this.main.node.active = false;
    this.#view.showReborn(killer);
  }

  getUp(): void {
    if (!this.main) return;
    this.main.node.active = true;
    this.main.resetPos();
    this.goOn();
  }

  // The end of the boss

  die(): void {
    this.toggle.checked = false;
    this.bossMenu.active = false;
    if (this.ground.joystick) this.ground.joystick.pause = true;
    clipsOf(this.bossNode.children[0] ?? this.bossNode)?.play('die');
  }
}
