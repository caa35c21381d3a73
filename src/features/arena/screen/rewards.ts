/*
 * Previews what a place on the ladder earns for the day and for the week. The view passes the
 * player's rank to both pages and picks one through the toggles. A page builds one row per band of
 * its table, counts down to the end of its period and shows the reward for the player's own place.
 * The weekly page inherits all this from the daily one and swaps only its source, so a change in
 * `DayReward` acts on both.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import type { ArenaEntry } from '#messages/records/arena';
import { getSecondsUntilEndOfDay, getSecondsUntilEndOfWeek } from '#startup/c-util';
import { DRD } from '#state/drd';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getTimeTxt, setSprite } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import type { ArenaBandRow } from '../rows';

/** What places bring each day and each week. */
export class ArenaViewReward extends HalfFullScreenView {
  btnNode = refs(Toggle);
  day = ref(DayReward);
  week = ref(WeekReward);
  title = ref(Label);
  data: ArenaEntry = {};

  init(entry: ArenaEntry): void {
    this.data = entry;
    this.day.initRank(entry.rank);
    this.week.initrank(entry.rank);
    this.showPagebyIndex(0);
  }

  onclickButton(_event: unknown, page: string): void {
    this.showPagebyIndex(Number(page));
  }

  showPagebyIndex(index: number): void {
    // The index must belong to an existing toggle. 0 is the daily page; any other index gets the
    // weekly title.
    this.btnNode[index]!.checked = true;
    this.title.text = index === 0 ? '每日奖励预览' : '每周奖励预览';
  }
}

/** Wide enough for the rewards beside a title, and for those without. */
const BESIDE_TITLE = 200;
const ALONE = 300;
/** So that three cells find room there. */
const SMALL = 0.85;

/** Places that share their rewards. */
export class DayRewardItem extends Component {
  /** Medals of the first three. */
  rankicon = refs(Node);
  rankiconnode = ref(Node);
  rankaleblnode = ref(Node);
  ranklabel = ref(Label);
  /** A title that the place brings. */
  chenhao = ref(Sprite);
  content = ref(Node);
  rewarditem = ref(Prefab);
  svReward = ref(ScrollView);

  getRank([first, last]: ArenaBandRow['section']): number {
    // A band counts as its middle: 4 to 10 gives 7, and 3 to 4 gives 3.5, which is already beyond
    // three medals.
    return last === first ? first : (first + last) / 2;
  }

  init({ section, award }: ArenaBandRow): void {
    const rank = this.getRank(section);
    const hasMedal = rank <= this.rankicon.length;
    this.rankiconnode.active = hasMedal;
    this.rankaleblnode.active = !hasMedal;
    // Places start at 1 and the medals at index 0, so place 1 lights medal 0. For a rank beyond
    // the medals no index matches and all stay dark.
    for (const [i, medal] of this.rankicon.entries()) medal.active = i === Math.floor(rank) - 1;
    this.ranklabel.text = section.join('-');
    const itemOf = (itemId: number) => sysData.sysItem.getItemCfg(itemId);
    // An award starts with the id of its item. The first one of this type is drawn as a picture
    // instead of a cell; an item unknown to the table is passed over.
    const title = award.find(([itemId]) => itemOf(itemId)?.type === ItemType.ItemTypeSkinTime);
    this.chenhao.node.active = !!title;
    if (title) void setSprite(this.chenhao, DRD.icon.aspect + itemOf(title[0])?.icon);
    this.svReward.node.width = title ? BESIDE_TITLE : ALONE;
    // Compared by reference, so just the entry found above drops out. A second title would stay
    // among the cells, and without a title nothing is removed.
    const others = award.filter(each => each !== title);
    showRows(this.content, this.rewarditem, others, PropItem, (cell, reward) => {
      cell.node.setScale(SMALL, SMALL);
      cell.setData(reward);
    });
  }
}

/** All bands of a day, with what the player's own place would bring, and when that is. */
export class DayReward extends Component {
  /** For the player's own place. */
  layout = ref(Node);
  timelabel = ref(Label);
  ranklabel = ref(RichText);
  scrollView = ref(ScrollView);
  dayRewardItem = ref(Prefab);
  rewarditem = ref(Prefab);
  /** As `getRewardByRank` counts them. */
  kind = 1;

  /**
   * A getter, so that the weekly page can put its own table here while `initdata` stays the same.
   */
  get bands(): readonly ArenaBandRow[] {
    return sysData.sysArena.dayreawrd;
  }

  secondsLeft(): number {
    return getSecondsUntilEndOfDay();
  }

  override onLoad(): void {
    this.initdata();
  }

  initdata(): void {
    showRows(this.scrollView.content, this.dayRewardItem, this.bands, DayRewardItem, (row, band) =>
      row.init(band),
    );
    this.timelabel.text = getTimeTxt(this.secondsLeft());
    // `initdata` runs again whenever the countdown ends; the former timer goes first, so that
    // there is one at a time.
    this.unschedule(this.refreshTimeTxt);
    this.schedule(this.refreshTimeTxt, 1);
  }

  /**
   * Held as a field because `unschedule` needs the very function that `schedule` was given.
   */
  refreshTimeTxt = (): void => {
    const left = this.secondsLeft();
    if (left <= 0) this.initdata();
    else this.timelabel.text = getTimeTxt(left);
  };

  /**
   * A missing place becomes 0. The label then says 0, and `getRewardByRank` answers with the last
   * band.
   */
  initRank(place = 0): void {
    const { award } = sysData.sysArena.getRewardByRank(place, this.kind);
    this.ranklabel.text = `<color=#ffeb0a>当前排名</color><color=#ff3535>${place}</color><color=#ffeb0a>保持可得以下奖励</color>`;
    showRows(this.layout, this.rewarditem, award, PropItem, (cell, reward) => cell.setData(reward));
  }
}

/**
 * The base class reaches the table, the kind and the clock through `this`, so overriding these
 * three is enough to turn it into the weekly page.
 */
export class WeekReward extends DayReward {
  override kind = 2;

  override get bands(): readonly ArenaBandRow[] {
    return sysData.sysArena.weekreawrd;
  }

  override secondsLeft(): number {
    return getSecondsUntilEndOfWeek();
  }

  initrank(place?: number): void {
    this.initRank(place);
  }
}
