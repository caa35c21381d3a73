import { Component } from '#engine/component';
import { tween, tweens } from '#engine/motion/tween';
import { screen } from '#engine/screen';
import { Button } from '#engine/ui/button';
import { GameRoute } from '#messages/game-route';
import { CCLog } from '#startup/cc-log';
import { gameApi, MsgCode, replyOf } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getSecond, getServerOpenDay } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { EquipView } from './equip-view';

/** Seconds of one pass, and from one to the next. */
const PASS = 15;
const PAUSE = 0.5;
const PASSES = 3;
/** How far beyond the edges of the screen it starts and ends. */
const MARGIN = 95;
/** Below the mailbox of the town, and in the field above the buttons for the speed and the way home. */
const HEIGHT = { town: 400, field: 496 } as const;
/** Design units from the middle of the screen. Further out it crosses buttons, and lets them have the taps. */
const CATCHABLE = { from: -220, to: 125 } as const;
/** Shares of the way from one height to the other in a second. */
const CLIMBING = 4;
/** Seconds until the first look whether one may come, and between two. */
const FIRST_LOOK = 5;
const LOOK = 15;

/** Now and then a bag flies across the screen of players with many boxes. Whoever catches it may open many at once. */
export class LuckyBox extends Component {
  isFlying = false;
  flyCunt = 0;
  /** When the present wait began, and the online seconds counted before it. */
  loginStartTime = 0;
  onlineTime = 0;
  /** The bags are counted anew each day. */
  #day = getServerOpenDay();

  override start(): void {
    this.#end();
    this.schedule(this.checkLuckyBox, LOOK, undefined, FIRST_LOOK);
  }

  /** After a login only the server knows how long the wait still is: it is asked each time, and may refuse. */
  checkLuckyBox = (): void => {
    const row = sysData.sysEquip.findByLvBoxRef(playerData.role.boxLevel);
    const { luckyTime, luckyinterval, luckyMax } = sysData.sysEquip.equipboxdata;
    if (this.isFlying) return;
    this.#beginDay();
    const { luckyTimes, bag } = playerData;
    if (!row || viewManage.getViewCount() > 1 || luckyTimes >= luckyMax) return;
    if (row.luckyNum < 0 || bag.getAmount(ItemIdStatic.ItemIdBox) < row.luckyNum) return;
    const wait = luckyTime + (luckyTimes > 0 ? luckyinterval : 0);
    if (getSecond() + this.onlineTime - this.loginStartTime >= wait) void this.#requestResetLuckTime();
  };

  #beginDay(): void {
    const today = getServerOpenDay();
    if (today !== this.#day) playerData.luckyTimes = 0;
    this.#day = today;
  }

  async #requestResetLuckTime(): Promise<void> {
    this.isFlying = true;
    const result = await gameApi.request(GameRoute.connector_equipHandler_boxLuckReset, {});
    // "Too soon" is an answer like any other: nothing is wrong here.
    if (result.code === MsgCode.ERROR) gameApi.refusals--;
    if (!this.valid) return;
    const reply = replyOf(result);
    this.isFlying = reply !== undefined;
    if (!reply) {
      CCLog('no lucky bag:', result.msg ?? result.data);
      return;
    }
    this.loginStartTime = reply.luckDtSt ?? 0;
    this.onlineTime = reply.luckOnline ?? 0;
    const { luckCount = 0 } = reply;
    playerData.luckyTimes = luckCount;
    // Yesterday had one of the same number.
    delete playerData.lucky_box_list[luckCount];
    delete playerData.lucky_box_map[luckCount];
    // The server settles it now, too: boxes that go meanwhile change nothing of what is offered.
    this.#settleTier();
    this.#fly(this.#left);
  }

  get #left(): number {
    return -screen.visibleWidth / 2 - MARGIN;
  }

  /** The hero has his box only at home. */
  get #height(): number {
    return HEIGHT[EquipView.instance?.boxButton.active ? 'town' : 'field'];
  }

  /** He may set out or come home meanwhile. */
  override update(dt: number): void {
    this.node.y += (this.#height - this.node.y) * Math.min(1, CLIMBING * dt);
    // A guide that allows only one tap would end when the bag covers its place.
    const { guideMask } = viewManage;
    const isFree = this.node.x >= CATCHABLE.from && this.node.x <= CATCHABLE.to;
    this.getComponent(Button)!.enabled = isFree && !(guideMask?.isGuide && guideMask.force);
  }

  #fly(from: number): void {
    const { node } = this;
    const goal = screen.visibleWidth / 2 + MARGIN;
    node.active = true;
    node.setPosition(from, this.#height);
    tween(node)
      .to(PASS * ((goal - from) / (goal - this.#left)), { x: goal })
      .call(() => {
        this.flyCunt++;
        if (this.flyCunt >= PASSES) this.#end();
        else this.scheduleOnce(() => this.#fly(this.#left), PAUSE);
      })
      .start();
  }

  #end(): void {
    tweens.stop(this.node);
    this.node.active = false;
    this.isFlying = false;
    this.flyCunt = 0;
  }

  /** What the player is offered stays the same for this flight. Nothing while he has too few boxes. */
  #settleTier() {
    const { bag, lucky_box_list, luckyTimes } = playerData;
    const tiers = sysData.sysEquip.findByLvBoxRef(playerData.role.boxLevel)?.consume ?? [];
    const boxes = bag.getAmount(ItemIdStatic.ItemIdBox);
    const tier = lucky_box_list[luckyTimes] ?? tiers.findLast(([least]) => boxes >= least);
    if (tier) lucky_box_list[luckyTimes] = tier;
    return tier;
  }

  onClickLuckyBox(): void {
    const { luckyTimes } = playerData;
    const tier = this.#settleTier();
    const equipView = EquipView.instance;
    if (!tier || !equipView) {
      CCLog('没有足够的圣光石');
      return;
    }
    viewManage.open(DRD.viewObject.luckyBagView, view => {
      const { x } = this.node;
      tweens.stop(this.node);
      view.initView(tier, equipView);
      view.closeCallback = () => {
        const opened = playerData.lucky_box_map[luckyTimes]?.length ?? 0;
        if (opened >= tier[1]) this.#end();
        else this.#fly(x);
      };
    });
  }
}
