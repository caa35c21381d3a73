/*
 * Draws one row of the hub and keeps it current. `init` sets what depends on the mode alone, then
 * `updateVo` redraws whatever can change during play, and events run it again later. What has to
 * be asked for comes separately through `showNews`, whose answer may arrive after the row has
 * moved on to another mode. The lock set in `initDes` is shared state: the news, buttons and clock
 * all read it, so it has to be settled before them.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { getOtherPlayerModel } from '#state/player/looks';
import { playerData } from '#state/player-data';
import { CopyPos, FbId } from '#state/public-def/copies';
import { type HubNews, hubMode } from '#state/slots/hub-modes';
import { sysData } from '#state/sys-data';
import {
  getServerOpenDay,
  loadUIRole,
  openHelpWindow,
  setSprite,
  showRedPoint,
  timeConvert,
} from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { clearedLevel, ticketLimit } from '../copy-data';
import type { CopyRow } from '../rows';
import { videosOf, watchForTicket } from '../ticket-videos';
import type { DungeonView } from './dungeon-view';
import { setGuide } from './guides';
import { TicketClock } from './tickets';

const HELD = '#73ff64';
const NONE = '#ff4646';
const PLAIN = '#ffffff';

/** Rewards that fit into a row. */
const SHOWN = 3;

/** The arena opens to other servers then. */
const CROSS_ARENA_DAY = 8;

/** A copy or another mode in the hub. */
export class DungeonItem extends Component {
  /** Texts and buttons, and the picture beside them. */
  mainNode = ref(Node);
  decoration = ref(Sprite);
  /** The first player there, in place of it. */
  firstPlayer = ref(Node);
  bg = ref(Sprite);
  nameLabel = ref(Label);
  helpBtn = ref(Node);
  /** Tickets. */
  limitNode = ref(Node);
  ticketIcon = ref(Sprite);
  countLabel = ref(Label);
  countLabel2 = ref(Label);
  floorNode = ref(Node);
  floorLabel = ref(Label);
  clock = ref(TicketClock);
  newsLabel = ref(Label);
  timeNode = ref(Node);
  timeLabel = ref(Label);
  content = ref(Node);
  itemPrefab = ref(Prefab);
  adsBtn = ref(Node);
  adsLabel = ref(Label);
  goBtn = ref(Node);
  lock = ref(Node);
  lockLabel = ref(Label);

  fid = 0;
  ind = 0;
  view: DungeonView | null = null;
  data!: CopyRow;

  override onLoad(): void {
    for (const event of changes) overallEventTarget.on(event, this.#changed, this);
    // After `updateVo` of the same frame, which finds out whether the mode is open.
    for (const event of ['CopyEndEvent', 'updateDayAlarmClock'] as const)
      overallEventTarget.on(event, () => this.scheduleOnce(this.showNews), this);
  }

  /**
   * Can be called again on the same row for another mode, which is why it also clears what the
   * last one left behind.
   */
  init(fid: number, index: number, view: DungeonView | null): void {
    this.fid = fid;
    this.ind = index;
    this.view = view;
    const data = sysData.sysCopy.getCopyRefById(fid);
    if (!data) CCError('copy配置表没有对应数据，id：', fid);
    // Without a row it stays closed, and offers nothing.
    this.data = data ?? { id: fid, name: '', copyLevelRefs: [] };
    this.initUI();
    // Sets the lock, which `#tell` on the next line already reads.
    this.initDes();
    // Takes away the text, time and first player of an earlier mode before new ones come.
    this.#tell({});
    this.updateVo();
    void this.showNews();
    this.scheduleOnce(this.#guide);
  }

  #guide = (): void => setGuide(this);

  /** At most once in a frame. */
  #changed = (): void => this.scheduleOnce(this.updateVo);

  /**
   * An arrow function in a field, so that the scheduler gets the same function each time and
   * `this` stays bound.
   */
  updateVo = (): void => {
    this.initDes();
    this.setHighestLayer();
    this.setFbIntoNum();
    this.showAdsBtn();
    const note = hubMode(this.fid).note?.();
    // A mode without a note leaves the news untouched. A note, even an empty one, replaces all of
    // it, since `#tell` also resets the time and the first player when they are not given.
    if (note !== undefined) this.#tell({ text: this.lock.active ? '' : note });
    if (this.lock.active) this.clock.stop();
    else {
      const { title = '门票刷新' } = hubMode(this.fid).refill ?? {};
      this.clock.init(this.fid, seconds => `${title}:${timeConvert(seconds)}`);
    }
  };

  /** What others have done. Without an answer the row stays as it is. */
  showNews = async (): Promise<void> => {
    // Kept from before the wait: the row may be gone or show another mode when the answer comes,
    // and the answer is then dropped.
    const { fid } = this;
    const news = this.lock.active ? undefined : await hubMode(fid).news?.();
    if (!news || !this.valid || fid !== this.fid) return;
    this.#tell(typeof news === 'string' ? { text: news } : news);
  };

  /**
   * Whatever is left out is cleared, so each call describes the whole of the news and not a change
   * to it.
   */
  #tell({ text = '', time = '', first }: HubNews): void {
    // Rows don't grow under the finger when the answer comes.
    const isComing = !!hubMode(this.fid).news && !this.lock.active;
    this.newsLabel.node.active = text !== '' || isComing;
    // The blank gives the label a line to hold while an answer is awaited.
    this.newsLabel.text = text || ' ';
    this.timeNode.active = time !== '';
    this.timeLabel.text = time;
    this.decoration.node.active = !first;
    this.firstPlayer.active = !!first;
    // Without this the model of an earlier first player would stay beside the new one.
    this.firstPlayer.destroyAllChildren();
    if (first) void loadUIRole(getOtherPlayerModel(first.role_type ?? 1, first.skins), this.firstPlayer);
  }

  /** The picture stands at the right, then at the left, and so on. */
  initUI(): void {
    const { data, decoration, mainNode } = this;
    const picture = decoration.node.parent!;
    const isInFront = mainNode.siblingIndex < picture.siblingIndex;
    // Even rows want the texts before the picture among the siblings, odd rows after it. They move
    // only when the order is wrong, so setting up the same row again doesn't flip it.
    if (isInFront !== (this.ind % 2 === 0)) mainNode.siblingIndex = picture.siblingIndex;
    // On day 7 the arena still has the name from its row; from day 8 on it has the other one.
    const isCrossArena = this.fid === FbId.jjc && getServerOpenDay() >= CROSS_ARENA_DAY;
    this.nameLabel.text = isCrossArena ? '跨服竞技场' : data.name;
    this.helpBtn.active = !!data.helpId;
    void setSprite(this.bg, data.underlay ? DRD.icon.arenabg + data.underlay : '');
    void setSprite(decoration, data.pic ? `sprite/copyIcon/${data.pic}` : '');
    if (data.item) setItemIcon(this.ticketIcon, data.item);
  }

  /** Whether it is open, and what can be won there. */
  initDes(): void {
    const { sysCopy, sysFuncOpen } = sysData;
    const functionId = this.data.unlockingConditions ?? 0;
    const isOpen = sysFuncOpen.IsOpenFunction(functionId);
    this.lock.active = !isOpen;
    this.lockLabel.text = sysFuncOpen.getFuncOpenCfg(functionId)?.openTips || '未开启';
    const next = sysCopy.getMaxLevel(this.fid, clearedLevel(this.fid));
    // A mode's own rewards come first, even an empty list; otherwise they are those of the level
    // that `getMaxLevel` makes of the cleared one. Of five rewards the first three are shown.
    const rewards = hubMode(this.fid).rewards?.() ?? sysCopy.getLevelRef(this.fid, next)?.award ?? [];
    showRows(this.content, this.itemPrefab, rewards.slice(0, SHOWN), PropItem, (cell, reward) =>
      cell.setData(reward),
    );
  }

  /** Copies that are fought again and again say it on their own screens. */
  setHighestLayer(): void {
    const { data, floorLabel, floorNode, fid } = this;
    const isClimbed = fid === FbId.tower || data.pos === CopyPos.challenge;
    // A function, so that the level is looked up only when the mode has no text of its own. The
    // small card prints the cleared level itself, while this one passes it through `getMaxLevel`
    // first.
    const next = () => `第${sysData.sysCopy.getMaxLevel(fid, clearedLevel(fid))}层`;
    const text = hubMode(fid).reached?.() ?? (isClimbed && data.copyLevelRefs.length > 0 ? next() : '');
    floorNode.active = text !== '';
    floorLabel.text = text;
  }

  setFbIntoNum(): void {
    const { item = 0 } = this.data;
    const tickets = item > 0 ? { left: playerData.bag.getAmount(item), of: ticketLimit(this.fid) } : '';
    // The mode's own count goes before the tickets in the bag. With neither, `tries` is an empty
    // text, which hides the whole node below.
    const tries = hubMode(this.fid).tries?.() ?? tickets;
    const isText = typeof tries === 'string';
    this.limitNode.active = tries !== '';
    // Numbers from a mode without a ticket item are shown without a picture.
    this.ticketIcon.node.active = item > 0 && !isText;
    this.countLabel2.node.active = !isText;
    this.countLabel.text = isText ? tries : String(tries.left);
    // With 0 of 3 left the first label is a red 0 and the second `/3`; a text is always white and
    // leaves the second one hidden.
    this.countLabel.color = isText ? PLAIN : tries.left > 0 ? HELD : NONE;
    this.countLabel2.text = isText ? '' : `/${tries.of}`;
    showRedPoint(this.goBtn, sysData.sysCopy.getCopyRedPoint(this.fid));
  }

  // Videos

  showAdsBtn(): void {
    // The button for videos takes the place of the one that enters, and a locked row has neither.
    // It appears only for a copy with a ticket item of which the bag holds none. It goes by `all`
    // and not by `left`, so it also stays at `0/3`.
    const { all, left } = videosOf(this.data);
    const hasNone = !!this.data.item && playerData.bag.getAmount(this.data.item) === 0;
    // Free tickets are fetched on the screen of the copy, and come before those for videos.
    const hasFree = this.fid === FbId.yyfx && playerData.copyData.getCopyYyfxAddTicket().free > 0;
    this.adsBtn.active = hasNone && all > 0 && !hasFree && this.fid !== FbId.team && !this.lock.active;
    // Has to follow the line above, whose result it reads.
    this.goBtn.active = !this.adsBtn.active && !this.lock.active;
    this.adsLabel.text = `${left}/${all}`;
  }

  onclickAds(): void {
    watchForTicket(this.data);
  }

  onclickHelp(): void {
    // There is an id here, because `initUI` hides the button without one.
    openHelpWindow(this.data.helpId!);
  }

  onclickGo(): void {
    // Takes the id of the function that unlocks the copy, not `fid`.
    sysData.sysFuncOpen.intoFb(this.data.unlockingConditions ?? 0);
  }
}

/**
 * Read only in `onLoad`, when the module has long been evaluated, so it can stand below the class.
 */
const changes = [
  'CommonTeamApplyUpdate',
  'CommonTeamRefreshApply',
  'BagItemChange',
  'CycleTimeChange',
  'CopyEndEvent',
  'CopyTicketsRefresh',
  'UpdateActivityRecharge',
  'updateDayAlarmClock',
  'UpdateRedPoint',
] as const;
