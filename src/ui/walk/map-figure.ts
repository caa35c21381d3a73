import { Component } from '#engine/component';
import { game } from '#engine/game';
import { ModelView } from '#engine/motion/model';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import type { PlayerShow } from '#messages/records/player-show';
import type { ModelLook } from '#state/player/looks';
import { PlayerData, playerData } from '#state/player-data';
import type { DressRow } from '#state/tables/sys-set';
import { loadUIRole, setSpriteAni } from '#state/utils';
import { GuildFlag } from '../common/slots';
import { AnimationState, playClip } from './clips';
import { MapPet } from './map-pet';
import { Speech } from './speech';
import { distance, type WalkArea } from './walk-area';

/** For heroes whose look nobody knows. */
const USUAL_MODEL = 'jian';

/** Of names: the player's own and those of others. */
const OWN = '#ffe17a';
const OTHERS = '#ffffff';

/** Seconds: news of where somebody is come at most this far apart while he walks, and a little later than expected. */
const NEWS = 1.2;
const LATE = 0.1;
/** Design units: from further away he is there at once. */
const LOST = 600;

const NOWHERE: Readonly<Vec2> = { x: 0, y: 0 };

/** A player's hero on a ground: who he is, what he says, and how he walks. */
export class MapFigure extends Component {
  /** Grows and shrinks with his distance; names don't. */
  stature = ref(Node);
  body = ref(Node);
  /** What stands over his head. */
  head = ref(Node);
  nameTxt = ref(Label);
  title = ref(Sprite);
  /** What he is among the others, such as the president of their guild. */
  rank = ref(Label);
  /** His guild's. */
  flag = optional(GuildFlag);
  /** Marks the player's own hero. */
  ownMark = ref(Node);
  speech = ref(Speech);
  petPrefab = ref(Prefab);
  pet: MapPet | null = null;
  /** Of the others; the own figure has none, nor has one that is on its way out. */
  iplayerShow: PlayerShow | null = null;
  /** Design units a second. */
  speed = 120;
  /** How far its pet stays behind, as a share of what is usual. */
  petReach = 1;
  /** Where he may go; anywhere without one. */
  area: WalkArea | null = null;
  /** Where he was sent, until he is there or does something else. */
  goal: Readonly<Vec2> | null = null;
  /** After each frame in which he has walked. */
  moveCallback: (() => void) | null = null;
  #state: AnimationState = AnimationState.Await;
  #input = NOWHERE;
  #pace = 0;
  #headHeight: number | null = null;
  #heardAt = Number.NEGATIVE_INFINITY;

  override onLoad(): void {
    this.showRank('');
  }

  override onEnable(): void {
    if (this.pet) this.pet.node.active = true;
  }

  override onDisable(): void {
    if (this.pet?.valid) this.pet.node.active = false;
  }

  override onDestroy(): void {
    this.pet?.node.destroy();
  }

  // Looks

  /** Another player, with all that can be seen of him. */
  showPlayer(player: PlayerShow): void {
    const { id = 0, name = '', role_type = 1, skins, guildName, guildFlag1 = 0, guildFlag2 = 0 } = player;
    const look = PlayerData.getOtherPlayerModel(role_type, skins);
    this.iplayerShow = player;
    this.loadModel(look);
    this._setRoleName(name, id);
    this.setIsSelfNode(false);
    this.setCh(playerData.getTittle(skins));
    if (this.flag) {
      this.flag.node.active = Boolean(guildName);
      this.flag.init(guildFlag1, guildFlag2);
    }
    this.setPet(look.petId);
  }

  loadModel(look: ModelLook): void {
    const model = look.model || USUAL_MODEL;
    void loadUIRole({ ...look, model }, this.body).then(() => this.valid && playClip(this.body, this.#state));
  }

  _setRoleName(name: string, _playerId: number): void {
    this.nameTxt.text = name;
  }

  setIsSelfNode(isOwn: boolean): void {
    this.ownMark.active = isOwn;
    this.nameTxt.color = isOwn ? OWN : OTHERS;
  }

  setCh(title: DressRow | undefined): void {
    this.title.node.active = title !== undefined;
    if (title) setSpriteAni(title, this.title);
  }

  /** Below his name; nothing for an empty text. */
  showRank(text: string): void {
    this.rank.text = text;
    this.rank.node.parent!.active = text !== '';
  }

  /** 0 for none. Another pet takes the place of the one before, and goes on with what that was doing. */
  setPet(petId: number): void {
    if (petId <= 0) {
      this.pet?.node.destroy();
      this.pet = null;
      return;
    }
    this.pet ??= this.#callPet();
    void this.pet?.loadPet(petId);
  }

  #callPet(): MapPet | null {
    const { parent } = this.node;
    if (!parent) return null;
    const node = instantiate(this.petPrefab);
    parent.addChild(node);
    const pet = node.getComponent(MapPet)!;
    Object.assign(pet, { owner: this, reach: this.petReach });
    pet.standBeside();
    return pet;
  }

  /** Without a picture, he and his pet cost nearly nothing. */
  set isSeen(isSeen: boolean) {
    this.stature.active = isSeen;
    if (this.pet) this.pet.stature.active = isSeen;
  }

  /** 1 where figures are as large as they are drawn. */
  set size(size: number) {
    if (size === this.stature.scaleX) return;
    this.#headHeight ??= this.head.y;
    this.stature.setScale(size);
    this.head.y = this.#headHeight * size;
  }

  // Walking

  playAni(state: AnimationState): void {
    this.#state = state;
    playClip(this.body, state);
  }

  /** Another clip of his model, such as "die"; afterwards he goes on with what he did. */
  playOnce(name: string, ended: () => void = () => {}): void {
    const clips = this.body.getComponentInChildren(ModelView)?.clips;
    if (!clips?.crossFade(name)) {
      ended();
      return;
    }
    clips.once('finished', () => {
      ended();
      if (!this.node.ending) playClip(this.body, this.#state);
    });
  }

  get isWalking(): boolean {
    return this.#state === AnimationState.Run;
  }

  /** Design units a second, now or when he walks next. */
  get pace(): number {
    return this.#pace || this.speed;
  }

  /** The direction in which he is steered; 0, 0 lets him stand. Its length is 1 at full speed. */
  get virtualInput(): Readonly<Vec2> {
    return this.#input;
  }
  set virtualInput({ x, y }: Readonly<Vec2>) {
    if (x === 0 && y === 0) {
      if (this.#input !== NOWHERE) this.stop();
      return;
    }
    if (this.#input === NOWHERE) this.stop();
    this.#input = { x, y };
    this.#face(x);
    if (!this.isWalking) this.playAni(AnimationState.Run);
  }

  override update(dt: number): void {
    if (this.#input === NOWHERE) return;
    const { node, area, speed } = this;
    const by = { x: this.#input.x * speed * dt, y: this.#input.y * speed * dt };
    this.#goTo(area?.step(node, by) ?? { x: node.x + by.x, y: node.y + by.y });
  }

  /** Around what is in the way; in as many seconds, or as its speed allows. It goes on while he isn't seen. */
  walkTo(place: Readonly<Vec2>, seconds?: number, arrived: () => void = () => {}): void {
    const { node, area } = this;
    const start: Vec2 = { x: node.x, y: node.y };
    const stops = area?.way(start, place) ?? [{ x: place.x, y: place.y }];
    const legs = stops.map((to, i) => ({ from: stops[i - 1] ?? start, to }));
    const length = legs.reduce((sum, { from, to }) => sum + distance(from, to), 0);
    const time = seconds ?? length / this.speed;
    this.stop();
    this.goal = place;
    this.#pace = time > 0 ? length / time : 0;
    if (length > 0) this.playAni(AnimationState.Run);
    const walk = tween(node);
    for (const { from, to } of legs) {
      const way = { x: to.x - from.x, y: to.y - from.y };
      walk
        .call(() => this.#face(way.x))
        .during(length > 0 ? (time * distance(from, to)) / length : time, share =>
          this.#goTo({ x: from.x + way.x * share, y: from.y + way.y * share }),
        );
    }
    walk
      .call(() => {
        this.stop();
        arrived();
      })
      .start();
  }

  /** Where he is on his way, he stands. */
  stop(): void {
    stopTweens(this.node);
    this.goal = null;
    this.#input = NOWHERE;
    this.#pace = 0;
    this.playAni(AnimationState.Await);
  }

  /** The server says where he is now: he is there when the next news are due. */
  follow(place: Readonly<Vec2>): void {
    const { node, speed } = this;
    const since = game.time - this.#heardAt;
    this.#heardAt = game.time;
    const way = distance(node, place);
    if (way > LOST || !node.activeInScene) {
      this.stop();
      node.setPosition(place.x, place.y);
    } else this.walkTo(place, since < NEWS ? since + LATE : way / speed);
  }

  #goTo({ x, y }: Readonly<Vec2>): void {
    this.node.setPosition(x, y);
    this.moveCallback?.();
  }

  #face(way: number): void {
    if (way !== 0) this.body.setScale(Math.sign(way), 1);
  }
}
