import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ProgressBar } from '#engine/ui/progress-bar';
import { RichText } from '#engine/ui/rich-text';
import { GuildMap } from '#features/guild/grounds/guild-map';
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi, outcomeOf, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { footOf } from '#ui/walk/depth';
import { GuildBoxItem } from './guild-box-item';

type BoxInfo = ReplyOf<'area.guildBaseHandler.guildBoxInfo'>;

/** Where the boxes stand: the great chest opens, and there are more on the way to either side. */
const PLACES: readonly (readonly [x: number, y: number])[] = [
  [0, -532],
  [-700, -470],
  [700, -470],
  [-1180, -560],
  [1180, -560],
];

/** Seconds that a hero stands at a box before he begins, and that it takes him. */
const WAIT = 1;
const WORK = 5;

/** How near he has to be. */
const REACH = { x: 60, y: 50 };

/** Who goes to a box stands before it. */
const BEFORE = 20;

/** From the hero to the bar that fills. */
const BAR = { x: 100, y: 150 };

const huntRules = () => sysData.sysGuild.guildParameter;

/** The hunt for boxes on the grounds: who stands still at one for a while finds something in it. */
export class GuildBox extends Component {
  boxTitleNode = ref(Node);
  boxTitle = ref(RichText);
  boxProgress = ref(ProgressBar);
  item = ref(Prefab);
  great = ref(Prefab);
  boxItem: GuildBoxItem[] = [];
  /** The grounds that it belongs to. */
  guildMap: GuildMap | null = null;
  boxInfo: BoxInfo | undefined;
  /** Seconds left of the round, and its number from 0. */
  countdown = 0;
  round = 0;
  currentBoxItem: GuildBoxItem | null = null;
  /** Seconds left until he begins, and until he is done; -1 for none. */
  remainTime = -1;
  isCollect = -1;
  /** As `getBoxStatus` last told it. */
  #status = 0;

  /** Opened by the player in this round. */
  get getBoxIds(): Set<number> {
    const begin = (this.boxInfo?.startDt ?? 0) + this.round * huntRules().TreasureHuntTime;
    return playerData.guild.boxesOpened(begin);
  }

  /** Seconds of a whole hunt. */
  static get TOTAL_TIME(): number {
    const { TreasureHuntMax, TreasureHuntTime } = huntRules();
    return TreasureHuntMax * TreasureHuntTime;
  }

  /** 0: before the hunt, 1: it is on, 2: it is over. `time` goes to its start, or to the end of the round. */
  static getBoxStatus({ startDt = 0 }: Pick<BoxInfo, 'startDt'>) {
    const { TreasureHuntMax, TreasureHuntTime } = huntRules();
    const passed = getSecond() - startDt;
    if (passed < 0) return { status: 0, time: -passed };
    const round = Math.floor(passed / TreasureHuntTime);
    if (round >= TreasureHuntMax) return { status: 2, time: 0 };
    const time = TreasureHuntTime * (round + 1) - passed;
    return { status: 1, time, round, dTime: GuildBox.TOTAL_TIME - passed };
  }

  override onLoad(): void {
    const map = this.node.parent?.getComponentInChildren(GuildMap) ?? null;
    this.guildMap = map;
    this.boxItem = !map
      ? []
      : PLACES.map(([x, y], i) => {
          const node = instantiate(i ? this.item : this.great);
          map.ground.standing.addChild(node);
          node.setPosition(x, y + node.height * node.anchorY);
          const item = node.getComponent(GuildBoxItem)!;
          // The ground would send him behind the box.
          item.tapped = () => this.scheduleOnce(() => map.main?.figure.walkTo({ x, y: y - BEFORE }));
          return item;
        });
    overallEventTarget.onFor(this)('GuildUpdateBox', this.updateBoxData);
    this.#letGo();
  }

  override onEnable(): void {
    this.#hideBoxes();
    void this.getBoxInfo();
  }

  override onDisable(): void {
    this.unschedule(this.scheduleTime);
  }

  getBoxInfo = async (): Promise<void> => {
    this.boxTitleNode.active = false;
    await this.#ask();
  };

  async #ask(): Promise<void> {
    const info = await gameApi.ask(GameRoute.area_guildBaseHandler_guildBoxInfo, {});
    if (!info || !this.valid) return;
    this.boxInfo = info;
    this.init();
  }

  init(): void {
    const { status, time, round = 0 } = GuildBox.getBoxStatus(this.boxInfo!);
    const main = this.guildMap?.main;
    this.#status = status;
    this.schedule(this.scheduleTime, 1);
    if (status !== 1) {
      this.boxTitleNode.active = false;
      this.#hideBoxes();
      this.#letGo();
      if (main) main.figure.moveCallback = null;
      return;
    }
    if (round !== this.round) this.#beginRound(round);
    this.boxTitleNode.active = true;
    this.countdown = time;
    this.#showTitle();
    this.#showBoxes();
    if (main) main.figure.moveCallback = this.onListenMove;
  }

  #beginRound(round: number): void {
    this.round = round;
    this.#letGo();
  }

  scheduleTime = (): void => {
    const { status, time, round = 0 } = GuildBox.getBoxStatus(this.boxInfo!);
    if (status !== this.#status) {
      this.#status = status;
      void this.getBoxInfo();
    }
    if (status !== 1) return;
    this.countdown = time;
    if (round !== this.round) {
      this.#beginRound(round);
      viewManage.showTips('本轮结束');
      // All boxes are full again.
      void this.#ask();
    }
    this.#showTitle();
  };

  #showTitle(): void {
    const { TreasureHuntMax, TreasureHuntRewardMax } = huntRules();
    const { getTimes = 0 } = this.boxInfo!;
    this.boxTitle.text = [
      `本次剩余时间：<img src='emoji/hourglass-not-done' /><color=#659737>${this.countdown}</color>秒`,
      `<color=#D39018>( ${this.round + 1}/${TreasureHuntMax})</color>`,
      `已抢宝箱:<color=#659737>${getTimes}</color>/${TreasureHuntRewardMax}`,
    ].join('');
  }

  // Boxes

  #hideBoxes(): void {
    for (const { node } of this.boxItem) node.active = false;
  }

  #showBoxes(): void {
    const { boxGets = [] } = this.boxInfo!;
    const most = sysData.sysGuild.findBylv(playerData.guild.isguild.level)?.treasureRewardMax ?? 0;
    for (const [index, item] of this.boxItem.entries()) {
      const given = boxGets[index];
      item.node.active = given !== undefined;
      item.index = index;
      item.setCount(Math.max(0, most - (given ?? 0)), most);
    }
  }

  updateBoxData = ({ boxGets }: { boxGets?: number[] }): void => {
    if (this.boxInfo) this.boxInfo.boxGets = boxGets ?? [];
    if (this.boxTitleNode.active) this.#showBoxes();
    else void this.getBoxInfo();
  };

  // The hero at a box

  #letGo(): void {
    this.remainTime = -1;
    this.isCollect = -1;
    this.#showBar(false);
    if (this.currentBoxItem) this.currentBoxItem.plate.active = false;
    this.currentBoxItem = null;
  }

  #showBar(isOn: boolean): void {
    this.boxProgress.progress = 0;
    this.boxProgress.node.active = isOn;
  }

  /** Each step ends what he was about to do. */
  onListenMove = (): void => {
    this.#letGo();
    const hero = this.guildMap!.main!.node;
    const item = this.boxItem.find(
      ({ node }) =>
        node.active && Math.abs(node.x - hero.x) < REACH.x && Math.abs(footOf(node) - footOf(hero)) < REACH.y,
    );
    if (item) this.onContactBox(item);
  };

  onContactBox(item: GuildBoxItem): void {
    this.currentBoxItem = item;
    item.plate.active = true;
    this.remainTime = WAIT;
  }

  override update(dt: number): void {
    const item = this.currentBoxItem;
    if (!item) return;
    if (this.remainTime > 0) {
      this.remainTime -= dt;
      if (this.remainTime <= 0) this.#begin(item);
    } else if (this.isCollect > 0) {
      this.isCollect -= dt;
      this.boxProgress.progress = 1 - this.isCollect / WORK;
      this.#placeBar();
      if (this.isCollect <= 0) {
        this.isCollect = -1;
        this.#showBar(false);
        void this.#open(item.index);
      }
    }
  }

  #begin({ index, count }: GuildBoxItem): void {
    this.remainTime = -1;
    const hindrance = this.getBoxIds.has(index)
      ? '宝箱已经领取过'
      : count <= 0
        ? '宝箱已被领取完毕'
        : (this.boxInfo?.getTimes ?? 0) >= huntRules().TreasureHuntRewardMax
          ? '今日已抢宝箱达到上限'
          : '';
    if (hindrance) {
      viewManage.showTips(hindrance);
      return;
    }
    this.isCollect = WORK;
    this.#showBar(true);
    this.#placeBar();
  }

  /** The picture may still catch up with him. */
  #placeBar(): void {
    const bar = this.boxProgress.node;
    bar.worldPosition = this.guildMap!.main!.node.worldPosition;
    bar.setPosition(bar.x + BAR.x, bar.y + BAR.y);
  }

  async #open(index: number): Promise<void> {
    const { getBoxIds, boxInfo: before } = this;
    const result = await gameApi.requestOnce(GameRoute.area_guildBaseHandler_guildBoxGet, { pos: index + 1 });
    const reply = replyOf(result);
    if (!reply) {
      if (outcomeOf(result) === 'refused') viewManage.showTips('宝箱已经领完');
      else if (this.valid) {
        await this.#ask();
        // He has got something all the same.
        if ((this.boxInfo?.getTimes ?? 0) > (before?.getTimes ?? 0)) getBoxIds.add(index);
      }
      return;
    }
    const { rewards = [], getTimes = 0 } = reply;
    if (rewards.length > 0) void playerData.bag.resultData(rewards);
    getBoxIds.add(index);
    if (this.valid && this.boxInfo) {
      this.boxInfo.getTimes = getTimes;
      this.#showTitle();
    }
    showCommonReward(rewards);
  }
}
