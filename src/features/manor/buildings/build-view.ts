/*
 * Shows one building and lets the player raise it or shorten the work on it. `refresh` is the
 * centre: it reads level and end time from the owner's data and shows the running work, the costs
 * of the next level, or neither at the last level. Upgrades, tickets and videos end in
 * `flushManorView` and then `refresh`, and so does the countdown. `init` has to set owner and id
 * before any of this, as everything is looked up through them.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { ParkVideo } from '#features/home-park/park-videos';
import { formatMinute } from '#startup/c-util';
import { gameApi, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { sysData } from '#state/sys-data';
import { durationText, getSecond, revealNum, setSprite, showPropSourceView } from '#state/utils';
import { GuildHelp } from '#ui/common/controls/guild-help';
import { countDown } from '#ui/kit/count-down';
import { ItemCell } from '#ui/kit/item-cell';
import { ViewObject } from '#ui/views/view-object';
import { GrowthRow } from '#ui/widgets/growth-row';
import { setItemIcon } from '#ui/widgets/item-icon';
import { watchVideo } from '#ui/widgets/video';
import { getBuildData, MILL } from '../manor';
import { type BuildingLevelRow, buildTimers, ManorEffect, PERCENT } from '../rows';
import type { ManorOwner } from '../screen/manor-field';

const { Day0_homeManorBuild } = CycleOperType;

const effectNames: Record<ManorEffect, string> = {
  [ManorEffect.seeds]: '每日种子刷新数量',
  [ManorEffect.harvest]: '收获数量加成',
  [ManorEffect.growth]: '成长速度加成',
};

const NOTHING = '-';

/**
 * Percentages are rounded down, so 12.7 reads 12%; a value of another kind is shown as it is.
 */
const effectText = (kind: number, value: number): string =>
  kind === PERCENT ? `${Math.floor(value)}%` : String(value);

/** A house of the manor: what it gives, and its next level. */
export class BuildView extends ViewObject {
  banner = ref(Sprite);
  /** Of the mill. */
  sails = ref(Node);
  itemLabel = ref(Label);
  lv1 = ref(Label);
  desc = ref(Label);
  buildAttrItems = refs(GrowthRow);
  upgradaNode = ref(Node);
  timeLabel = ref(Label);
  costs = refs(ItemCell);
  upgredeBtn = ref(Node);
  upgradaing = ref(Node);
  downProgress = ref(ProgressBar);
  downLabel = ref(Label);
  adBtn = ref(Node);
  adBtnLb = ref(Label);
  help = ref(GuildHelp);
  #owner!: ManorOwner;
  #id = 1;

  override onLoad(): void {
    for (const event of ['BagItemChange', 'CycleTimeChange', 'updateDayAlarmClock'] as const)
      overallEventTarget.on(event, this.refresh, this);
  }

  init(owner: ManorOwner, id: number): void {
    this.#owner = owner;
    this.#id = id;
    this.refresh();
    // The timer follows from the id, so the help can get it only once `#id` is set.
    this.help.timer = this.#timer;
    void this.help.refresh();
  }

  /**
   * Ids begin at 1 and the array at 0: building 2 uses `buildTimers[1]`. The order of
   * `buildTimers` must therefore match the ids.
   */
  get #timer(): CycleOperType {
    return buildTimers[this.#id - 1]!;
  }

  override refresh = (): void => {
    const building = sysData.sysHome.getManorBuildById(this.#id);
    const { lv = 1, time = 0 } = getBuildData(this.#owner.s_manorData, this.#id) ?? {};
    const row = building?.list[lv - 1];
    // Without a row for this building and level, the view stays as it was.
    if (!building || !row) return;
    // The present level is at `lv - 1`, so index `lv` is the next one, and undefined at the last
    // level.
    const next = building.list[lv];
    void setSprite(this.banner, building.picture);
    this.sails.active = building.id === MILL;
    this.itemLabel.text = building.name;
    this.lv1.text = `Lv.${lv}`;
    this.desc.text = building.desc;
    this.#showGrowth(row, next);
    const isGrowing = time > getSecond();
    this.upgradaing.active = isGrowing;
    this.upgradaNode.active = !isGrowing && next !== undefined;
    if (isGrowing) this.#showWork(time, next?.time ?? 1);
    else if (next) this.#showCosts(next);
  };

  /**
   * Shows only the first attribute and the first effect of a row. At the last level a dash stands
   * in place of the raised values.
   */
  #showGrowth({ attr, effect }: BuildingLevelRow, next: BuildingLevelRow | undefined): void {
    const [attribute, power] = this.buildAttrItems;
    const [id, value] = attr[0]!;
    const raised = next?.attr[0]?.[1];
    const name = sysData.sysEquip.fingAttrId(id)?.name ?? '';
    // Compared with undefined, since a raised value of 0 would still be a value to show.
    attribute!.init(name, revealNum(id, value), raised === undefined ? NOTHING : revealNum(id, raised));
    // An effect holds what it acts on, its kind and its value: harvest, `PERCENT` and 10 read as
    // 10%.
    const [of, kind, now] = effect[0]!;
    const then = next?.effect[0]?.[2];
    power!.init(
      effectNames[of],
      effectText(kind, now),
      then === undefined ? NOTHING : effectText(kind, then),
    );
    for (const item of this.buildAttrItems) item.arrow.active = next !== undefined;
  }

  #showCosts({ time, consume = [] }: BuildingLevelRow): void {
    this.timeLabel.text = `升级需要${durationText(time)}`;
    for (const [i, cell] of this.costs.entries()) {
      // A level may cost fewer items than there are cells. The cells left over get item 0, which
      // hides them.
      const [itemId, amount] = consume[i] ?? [0, 0];
      cell.node.active = itemId > 0;
      const held = playerData.bag.getAmount(itemId);
      setItemIcon(cell.icon, itemId);
      cell.quality = sysData.sysItem.qualityOf(itemId);
      cell.count.text = `${held}/${amount}`;
      // Holding exactly the amount is enough, as in `onclickUpgrade`.
      cell.count.color = held >= amount ? '#ffffff' : '#ffb3a6';
    }
  }

  #showWork(end: number, whole: number): void {
    const text = (left: number) => {
      this.downProgress.progress = left / whole;
      return formatMinute(left);
    };
    // When the time is up, the same path runs as after a ticket or a video.
    countDown(
      this.downLabel,
      () => end - getSecond(),
      text,
      () => void this.#hastened(),
    );
    const { buildAds, buildAdTime } = sysData.sysHome.homeConfigRef;
    // If `buildAds` were 5 and 2 were used, 3 would be left and the button would read 3/5. At 0 it
    // disappears.
    const left = buildAds - playerData.cycle.getCysNum(Day0_homeManorBuild);
    this.adBtn.active = left > 0;
    this.adBtnLb.text = `-${durationText(buildAdTime)}（${left}/${buildAds}）`;
  }

  /**
   * Looks at the costs before anything is sent: the first item that falls short opens its sources,
   * and the upgrade isn't tried. If `upgrade` gives false, the view is left alone.
   */
  async onclickUpgrade(): Promise<void> {
    const { lv = 1 } = getBuildData(this.#owner.s_manorData, this.#id) ?? {};
    const consume = sysData.sysHome.getManorBuildById(this.#id)?.list[lv]?.consume ?? [];
    const missing = consume.find(([item, amount]) => playerData.bag.getAmount(item) < amount);
    if (missing) {
      showPropSourceView(missing[0], false);
      return;
    }
    if (!(await playerData.manorData.upgrade(this.#id))) return;
    await this.#owner.flushManorView();
    // The view may have been closed during the wait, and then there is nothing to redraw.
    if (!this.valid) return;
    this.refresh();
    void this.help.refresh();
  }

  /** Tickets that shorten timers. */
  onclickSpeedUp(): void {
    const { time = 0 } = getBuildData(this.#owner.s_manorData, this.#id) ?? {};
    this.viewManage.shortLoad('view/common_SpeedUp', view => {
      view.show();
      view.init(time - getSecond(), this.#timer, () => void this.#hastened());
    });
  }

  onclickVideo(): void {
    watchVideo(ParkVideo.building, async () => {
      const reply = replyOf(await gameApi.boxApi.adSpeedUp(this.#timer));
      // Without a reply nothing is counted, so a failed request uses up none of the videos left.
      if (!reply) return;
      const { cycle } = playerData;
      // Both are stored before `#hastened`, so that the refresh at its end shows the lower number
      // of videos.
      cycle.countUp(Day0_homeManorBuild);
      cycle.updateData(this.#timer, reply.newTime ?? 0);
      await this.#hastened();
    });
  }

  /**
   * `refresh` only reads what the owner holds, so the manor has to be brought up to date first.
   */
  async #hastened(): Promise<void> {
    await this.#owner.flushManorView();
    if (this.valid) this.refresh();
  }

  onclickHelp(): void {
    this.help.ask();
  }
}
