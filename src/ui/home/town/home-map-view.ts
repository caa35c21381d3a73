import { application } from '#engine/application';
import { Component, type Reshaped } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';
import { GameRoute } from '#messages/game-route';
import type { ChatRecord } from '#messages/records/chat';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { LOOK_CHANGES, PET_CHANGES } from '#state/event-groups';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { pick, showRedPoint } from '#state/utils';
import { Crowd } from '../../walk/crowd';
import { orderByDepth } from '../../walk/depth';
import type { MapFigure } from '../../walk/map-figure';
import { WalkArea } from '../../walk/walk-area';
import { spokenLine } from '../info/chat-line';
import { roleData } from '../role-data';
import { StandPlaces } from './stand-places';

declare module '#state/event-payloads' {
  interface EventPayloads {
    HomeMapUpdate: [event: { info?: PlayerShow }];
    HomeMapLeave: [event: { id?: number }];
  }
}

/** How much larger than drawn the town gets on high screens, and how far above the lower edge it begins there. */
const LARGEST = 1.3;
const HIGHEST = 160;
/** Where the own hero stands. */
const START = { x: -102, y: -392 };
/** Nobody strolls in front of the own hero. */
const BEFORE_OWN = { x: START.x - 70, y: START.y - 45, width: 140, height: 50 };
const ANYWHERE = { x: -1000, y: -1000, width: 2000, height: 2000 };
/** Seconds of a walk through a gate, and of the darkness before and after a fight. */
const STEP = 0.5;
/** Of a hero with a pet, in design units a second. */
const PET_SPEED = 600;
/** Pets stand closer to their owners than on large grounds. */
const PET_REACH = 0.5;
/**
 * When more others than these are there, somebody leaves for a newcomer. Those who were there before the player all stay,
 * but for the simplified mode, in which they are fewer.
 */
const CROWD = 10;
const FEW = 3;

const most = (): number => (playerData.isEffect ? CROWD : FEW);
/** How likely a figure is to set out within a tenth of a second. */
const RESTLESSNESS = 0.012;
/** Design units that figures stray from their places. */
const STROLL = { x: 40, y: 16 };
/** Half of a figure, or of its name, and of what it says. */
const BREADTH = 70;
const SPEECH_BREADTH = 120;
/** What the entrances of the home screen take at each side, in design units. */
const ENTRANCES = 84;
/** The outermost place of the town, the hindmost one, and how far the others stand before that. */
const OUTERMOST = 255;
const HINDMOST = -326;
const DEPTH = 130;

const TOWN_MUSIC = 'sound/music_3';
const FIGHT_MUSIC = 'sound/music_2';

/** The town around the player's hero while he does not fight: the others are on their home screens too. */
export class HomeMapView extends Component {
  /** What other views play again when they close. */
  static curSound = TOWN_MUSIC;

  /** The town as it is drawn, with all that is in it. */
  stage = ref(Node);
  spriteNode = ref(Node);
  playerPrefab = ref(Prefab);
  mask = ref(Node);
  gate1 = ref(Node);
  gate2 = ref(Node);
  box = ref(Node);
  email = ref(Node);
  pos = ref(Node);
  /** The own hero; nobody while the town is empty. */
  main: MapFigure | null = null;
  #places!: StandPlaces;
  #crowd!: Crowd;
  /** Below the town on high screens, as it measures. */
  #ground = 0;

  override onLoad(): void {
    this.#places = new StandPlaces(this.pos, START, place => this.#among(place));
    this.#crowd = new Crowd(this.spriteNode, this.playerPrefab, new WalkArea(ANYWHERE, [BEFORE_OWN]));
    this.#crowd.petReach = PET_REACH;
    this.#fit();
  }

  override reshaped(what: Reshaped): void {
    if (what !== 'node') return;
    this.#fit();
    // Their places have moved.
    if (this.main) for (const figure of this.#crowd.figures) this.#stroll(figure);
  }

  /** As broad as the screen or broader. What is left of a high screen is ground below it, then sky above it. */
  #fit(): void {
    const { stage, node } = this;
    // Sizes may change before the prefab has set its references.
    if (!(stage instanceof Node)) return;
    const scale = Math.max(node.width / stage.width, Math.min(node.height / stage.height, LARGEST));
    stage.setScale(scale);
    const left = node.height - scale * stage.height;
    const ground = Math.max(0, Math.min(left, HIGHEST));
    stage.setPosition(0, ground - left / 2);
    this.#ground = ground / scale;
  }

  override start(): void {
    if (playerData.isRestarting) return;
    this.#playMusic(TOWN_MUSIC);
    this.initPlayer();
    const on = overallEventTarget.onFor(this);
    on('HomeMapUpdate', this.onWaitRoomEnter);
    on('HomeMapLeave', this.onWaitRoomQuit);
    on('ChatUpdate', this.onChatUpdate);
    for (const event of LOOK_CHANGES) on(event, this.changeSkin);
    on('ChangePlayerName', this.#showName);
    on('BagItemChange', this.setRedOther);
    on('RED_HOMEVIEW_OTHER', this.redChangeFunc);
    for (const event of PET_CHANGES) on(event, this.updatePet);
    on('HomeMapBh', this.updateSprite);
    // The home screen takes the change over first.
    on('Check_JinJian_Moshi', () => this.scheduleOnce(this.#changeCrowd));
    this.setRedOther();
    this.redChangeFunc();
    this.schedule(this.updatePos, 0.1);
  }

  // Figures

  initPlayer(): void {
    this.main = this.#crowd.place(START);
    this.main.area = null;
    this.main.setIsSelfNode(true);
    this.#showName();
    this.changeSkin();
    this.updatePet();
    this.getOnlinePlayer();
  }

  #showName = (): void => this.main?._setRoleName(roleData().name ?? '', playerData.getPlayerId());

  /** Also after a broken connection: meanwhile nobody has told who came and who went. */
  getOnlinePlayer(): void {
    const { main } = this;
    if (!main) return;
    gameApi.request(GameRoute.area_areaHandler_waitRoomEnter, {}, ({ code, data }) => {
      // Meanwhile the hero may have gone to fight.
      if (code !== MsgCode.OK || !main.valid || this.main !== main) return;
      const { list = [] } = data;
      const isHere = ({ iplayerShow }: MapFigure) => list.some(({ id }) => id === iplayerShow?.id);
      for (const figure of this.#crowd.figures) if (!isHere(figure)) this.#remove(figure);
      for (const player of list) if (!this.#crowd.find(player.id)) this.#welcome(player);
      if (!playerData.isEffect) this.#thinOut();
      this.updatePos();
    });
  }

  #thinOut(): void {
    // As many as when a newcomer has taken somebody's place.
    for (const figure of this.#crowd.figures.slice(most() + 1)) this.#remove(figure);
  }

  #changeCrowd = (): void => {
    if (playerData.isEffect) this.getOnlinePlayer();
    else this.#thinOut();
  };

  /** On high screens the town is broader than the screen. */
  #inSight(x: number, breadth = BREADTH): number {
    const room = this.#roomFor(breadth);
    return Math.max(-room, Math.min(room, x));
  }

  /** To each side of the middle, between the entrances. */
  #roomFor(breadth: number): number {
    return (this.node.width / 2 - ENTRANCES) / this.stage.scaleX - breadth;
  }

  /** Of the town's breadth, the share between the entrances. */
  get #breadth(): number {
    return Math.min(1, this.#roomFor(BREADTH) / OUTERMOST);
  }

  /** The places use the room that there is: narrow and deep on high screens. */
  #among({ x, y }: Vec2): Vec2 {
    return {
      x: x * this.#breadth,
      y: HINDMOST + (y - HINDMOST) * (1 + this.#ground / DEPTH),
    };
  }

  #welcome(player: PlayerShow): void {
    const { name, position } = this.#places.take();
    const figure = this.#crowd.enter(player, { x: this.#inSight(position.x), y: position.y });
    figure.node.name = name;
    if (figure.pet) figure.speed = PET_SPEED;
    // So close together, one's flag would hang before another's face.
    if (figure.flag) figure.flag.node.active = false;
  }

  #remove(figure: MapFigure): void {
    this.#places.free(figure.node.name);
    this.#crowd.leave(figure);
  }

  // Coming and going

  onWaitRoomEnter = ({ info }: { info?: PlayerShow }): void => {
    if (!info || !this.main || this.#crowd.find(info.id)) return;
    const others = this.#crowd.figures;
    if (others.length > most()) this.#remove(pick(others)!);
    this.#welcome(info);
    this.updatePos();
  };

  onWaitRoomQuit = ({ id }: { id?: number }): void => {
    const figure = this.main && id ? this.#crowd.find(id) : undefined;
    if (!figure) return;
    this.#places.free(figure.node.name);
    this.#crowd.leave(figure, this.gate2, STEP);
  };

  /** The hero goes to fight; the callback runs when it is dark. */
  leave(done: () => void): void {
    const { main, mask } = this;
    if (!main) {
      done();
      return;
    }
    gameApi.request(GameRoute.area_areaHandler_waitRoomQuit, {});
    main.walkTo(this.gate2, STEP, () => {
      main.node.active = false;
      tween(mask)
        .to(STEP, { opacity: 255 })
        .call(() => {
          this.main = null;
          this.spriteNode.destroyAllChildren();
          this.#places.freeAll();
          this.node.active = false;
          done();
          this.#playMusic(FIGHT_MUSIC);
        })
        .start();
    });
  }

  /** The hero is back; the callback runs when he stands at his place. */
  enter(done: () => void): void {
    this.node.active = true;
    this.initPlayer();
    const main = this.main!;
    main.node.setPosition(this.gate1.x, this.gate1.y);
    tween(this.mask)
      .to(STEP, { opacity: 0 })
      .call(() => {
        this.#playMusic(TOWN_MUSIC);
        main.walkTo(START, STEP, () => {
          done();
          this.updatePos();
        });
      })
      .start();
  }

  #playMusic(path: string): void {
    HomeMapView.curSound = path;
    void audioManage.play(path);
  }

  // Life

  /** Now and then somebody takes a few steps. */
  updatePos = (): void => {
    if (!this.node.activeInScene) return;
    orderByDepth(this.spriteNode);
    for (const figure of this.#crowd.figures)
      if (!figure.isWalking && application.random() < RESTLESSNESS) this.#stroll(figure);
  };

  #stroll(figure: MapFigure): void {
    const place = this.pos.child(figure.node.name);
    const home = place ? this.#among(place) : figure.node;
    const around = (middle: number, reach: number) => middle + (2 * application.random() - 1) * reach;
    const length = 1 + application.random() * 2;
    const x = around(home.x, STROLL.x * this.#breadth);
    // Nearer to the own hero, his name would lie over that one's.
    const fromOwn = (at: number) => Math.abs(at - START.x);
    const isTooNear = fromOwn(x) < Math.min(2 * BREADTH, fromOwn(home.x));
    figure.walkTo({ x: this.#inSight(isTooNear ? home.x : x), y: around(home.y, STROLL.y) }, length);
  }

  onChatUpdate = (message: ChatRecord): void => {
    const sender = message.showInfo?.id ?? message.fromId;
    const figure = sender === playerData.getPlayerId() ? this.main : this.#crowd.find(sender);
    const isShown = playerData.chatData.isShownAtHome(message.type ?? 0);
    const line = figure && isShown && spokenLine(message);
    if (!line) return;
    figure.speech.say(line);
    figure.speech.node.x = this.#inSight(figure.node.x, SPEECH_BREADTH) - figure.node.x;
  };

  changeSkin = (): void => {
    const { roleType = 1, equipSkinSet } = roleData();
    this.main?.loadModel(playerData.getNewModel(roleType, equipSkinSet));
    this.main?.setCh(playerData.getTittle(equipSkinSet));
  };

  updatePet = (): void => {
    const petId = playerData.pet ? (playerData.getHeroPet()?.id ?? 0) : 0;
    if (petId > 0 && this.main) this.main.speed = PET_SPEED;
    this.main?.setPet(petId);
  };

  /** Under a view that has a town of its own nobody is seen. */
  updateSprite = (isShown: boolean): void => {
    this.spriteNode.active = isShown;
  };

  // Things in the town

  setRedOther = (): void => {
    const { sysFuncOpen } = sysData;
    const idle = Functions.IDLE_REWARDS;
    this.box.active = sysFuncOpen.hasScreen(idle) && sysFuncOpen.IsOpenFunction(idle);
    this.email.active = sysFuncOpen.hasScreen(Functions.MAIL);
  };

  redChangeFunc = (): void => showRedPoint(this.email, playerData.role?.getEamilRed?.() ?? false);

  onclickBox(): void {
    sysData.sysFuncOpen.goHome(Functions.IDLE_REWARDS);
  }

  openEmail(): void {
    sysData.sysFuncOpen.goHome(Functions.MAIL);
  }
}
