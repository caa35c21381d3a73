/*
 * Shows a node of the chapter map and runs its current event when asked to. initData only stores
 * what the map hands over; setData then picks the event, works out the state and passes it on to
 * the plate, icon, mask, glow and countdown. WingLevelEventChange fetches the node's message again
 * and repeats setData. setEvent relies on the state and event that the last setData left behind.
 * Through wingLevelData the first open node also tells the scene where to look.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { pointAt } from '#features/guide/guide-mask';
import type { ChapterNode } from '#messages/records/wing-chapter';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, setSprite, showRedPoint, timeConvert } from '#state/utils';
import { countDown, stopClock } from '#ui/kit/count-down';
import { Medallion } from '#ui/kit/medallion';
import { viewManage } from '#ui/views/view-manage';
import { dispatchesOf } from '../dispatches';
import type { EventView } from '../events/event-view';
import { WingLevelEeventType, type WingNodeRow } from '../rows';
import { isFight } from '../sys-wing-level';

/** How a node is shown. */
const State = { passed: 1, active: 2, reachable: 3, locked: 4 } as const;

/** Steps of the guide: the list of chapters has led here, and the player has followed. */
const GUIDE = { led: 3, followed: 4 } as const;
const GUIDE_TEXT = 17;

/** Qualities of the plate. */
const PLATE = { locked: 0, usual: 3, boss: 6, passed: 2 } as const;

type EventViewPath = `view/wingEvent${'Monster' | 'Dialogue' | 'Pet' | 'Buff'}View` | 'view/wingEventShop';

const { answer, box, buff, dialogue, find, monsterSingle, monsterWeek, shop } = WingLevelEeventType;
const { viewObject } = DRD;

/** Boxes have none: they open at once. */
const views: Readonly<Record<number, EventViewPath>> = {
  [monsterSingle]: viewObject.wingEventMonsterView,
  [monsterWeek]: viewObject.wingEventMonsterView,
  [answer]: viewObject.wingEventMonsterView,
  [find]: viewObject.wingEventPetView,
  [dialogue]: viewObject.wingEventDialogueView,
  [buff]: viewObject.wingEventBuffView,
  [shop]: viewObject.wingEventShop,
};

/** A place on the map where something happens. */
export class WingLevelNode extends Component {
  medallion = ref(Medallion);
  /** Counts down while pets search there. */
  label_wenhao = ref(Label);
  /** In place of what waits where the player cannot get to yet. */
  unknown = ref(SpriteFrame);
  bg_boss = ref(Node);
  mask = ref(Node);
  gou = ref(Node);
  eff = ref(Node);
  _resId = 0;
  _mid = 0;
  _nid = 0;
  _eids: NonNullable<ChapterNode['event']> = [];
  _eid = 0;
  /** The first event that is still to be done; the last one when all are. */
  _eind = 0;
  _msgVo: ChapterNode | undefined;
  _conf: WingNodeRow | undefined;
  _nodes: readonly number[] = [];
  _disTime = 0;
  _xv = 0;
  _yv = 0;
  /**
   * Nothing can be done here until setData has worked out a state.
   */
  _state: number = State.locked;

  override onLoad(): void {
    overallEventTarget.on('WingLevelEventChange', this.#refresh, this);
  }

  initData(
    chapterId: number,
    nodeId: number,
    mapResId: number,
    message: ChapterNode | undefined,
    row: WingNodeRow,
    x: number,
    y: number,
  ): void {
    this._mid = chapterId;
    this._nid = nodeId;
    this._resId = mapResId;
    this._msgVo = message;
    this._conf = row;
    this._nodes = row.numNode;
    this._xv = x;
    this._yv = y;
  }

  /**
   * An arrow function, as it is also handed to countDown without its object.
   */
  #refresh = (): void => {
    this._msgVo = playerData.wingLevelData.getNodeInfo(this._nid, this._resId);
    this.setData();
  };

  setData(): void {
    const { wingLevelData } = playerData;
    // What an earlier call has shown is hidden first, since the steps below mostly turn things on.
    // A node without a message stays blank.
    showRedPoint(this.node, false);
    stopClock(this.label_wenhao);
    for (const node of [this.medallion.node, this.bg_boss, this.mask, this.gou, this.eff])
      node.active = false;
    this.label_wenhao.node.active = false;
    this.medallion.icon.node.active = false;
    this.medallion.icon.grey = false;
    if (!this._msgVo) return;
    this._eids = this._msgVo.event ?? [];
    // With three events of which the first is done, this gives 1; with all done it gives -1, and
    // _eind becomes 2. An empty list leaves _eind at -1 and _eid at 0, for which stateOf still
    // decides the state.
    const next = this._eids.findIndex((_, i) => !wingLevelData.isEventDone(this._nid, i));
    this._eind = next < 0 ? this._eids.length - 1 : next;
    this._eid = this._eids[this._eind]?.eId ?? 0;
    // The plate gets its usual quality here; setState comes after it, because passed and locked
    // nodes replace that quality.
    const isHighlighted = this.setBgState();
    const stateOf = (nid: number) => wingLevelData.getNodeState(nid, this._resId);
    // A state of 0 falls through to the neighbours: if one of numNode has a state above 0 the node
    // is reachable (3), otherwise locked (4).
    this._state =
      stateOf(this._nid) || (this._nodes.some(nid => stateOf(nid) > 0) ? State.reachable : State.locked);
    this.setState(isHighlighted);
  }

  get #row() {
    return sysData.sysWingLevel.getEeventConf(this._eid);
  }

  /** True for the great task of the chapter, which everybody shall see from afar. */
  setBgState(): boolean {
    // Compared with the current event, so on a node with several events the goal stands out only
    // when its turn has come.
    const isGoal = sysData.sysWingLevel.getLevelConf(this._mid)?.winTask === this._eid;
    this.medallion.node.active = true;
    this.medallion.quality = isFight(this.#row) ? PLATE.boss : PLATE.usual;
    this.bg_boss.active = isGoal;
    return isGoal;
  }

  setIcon(isKnown = true): void {
    const { icon } = this.medallion;
    icon.node.active = true;
    if (isKnown) {
      void setSprite(icon, DRD.icon.wingLevelEventIcon + (this.#row?.icon ?? ''));
      return;
    }
    // setSprite is not awaited, so an icon asked for earlier may still be loading when the unknown
    // frame is set.
    beginLoad(icon.node);
    icon.frame = this.unknown;
  }

  setState(isHighlighted: boolean): void {
    const isPassed = this._state === State.passed;
    const isLocked = this._state === State.locked;
    // A shop can be visited again.
    this.gou.active = isPassed && this.#row?.type !== shop;
    if (isPassed) this.medallion.quality = PLATE.passed;
    // The tick takes the icon's place. Fights show their real icon even while locked; other locked
    // events show the unknown one.
    if (!this.gou.active) this.setIcon(!isLocked || isFight(this.#row));
    // The goal of the chapter is neither greyed nor masked while locked, and so keeps its own
    // plate too.
    this.medallion.icon.grey = isLocked && !isHighlighted;
    this.mask.active = isLocked && !isHighlighted;
    if (this.mask.active) this.medallion.quality = PLATE.locked;
    // Only active and reachable nodes go on from here: they glow and may become the place where
    // the map opens.
    if (isPassed || isLocked) return;
    this.eff.active = true;
    this.setRed();
  }

  setRed(): void {
    const { chapterDetail } = playerData.wingLevelData;
    this._disTime = 0;
    this.setScrToPos();
    // Only a search has a time to wait for; other events are done with once the scroll place is
    // set.
    if (this.#row?.type !== find || !chapterDetail) return;
    const end = dispatchesOf(chapterDetail).find(({ node }) => node === this._nid)?.end ?? 0;
    if (end === 0) return;
    // With an end of 1000 and a time of 940, 60 seconds are left: the icon is grey, the mask is on
    // and the countdown runs. From 1000 on the red dot shows instead.
    this._disTime = end - getSecond();
    const isBack = this._disTime <= 0;
    if (isBack) showRedPoint(this.node, true);
    this.medallion.icon.grey = !isBack;
    this.mask.active = !isBack;
    if (isBack) return;
    this.label_wenhao.node.active = true;
    // The end is read anew on each call, so the countdown follows a change in the stored
    // dispatches.
    const left = () => {
      this._disTime = playerData.wingLevelData.getNodePetTime(this._nid) - getSecond();
      return this._disTime;
    };
    // When #refresh runs after the end, setData hides the countdown and setRed takes the branch
    // with the red dot.
    countDown(this.label_wenhao, left, timeConvert, this.#refresh);
  }

  /** The map opens where the player can go on. */
  setScrToPos(): void {
    const { wingLevelData } = playerData;
    // A negative curOffx means that no node has claimed the place yet. The first one to get here
    // keeps it until the scene resets it to -1.
    if (wingLevelData.curOffx >= 0) return;
    wingLevelData.curOffx = this._xv;
    wingLevelData.curOffy = this._yv;
  }

  async setEvent(): Promise<void> {
    const { wingLevelData } = playerData;
    if (this._state === State.locked) {
      viewManage.showTips('先探索相邻的地点');
      return;
    }
    const row = this.#row;
    const isPassed = this._state === State.passed;
    // A passed node does nothing more, except for a shop, which opens again without being settled
    // or asking for points.
    if (!row || (isPassed && row.type !== shop)) return;
    // Boxes and shops not yet passed are settled right here. The other kinds open their view with
    // the event still unsettled.
    const settlesHere = row.type === box || (row.type === shop && !isPassed);
    // Boxes, dialogues and first visits to a shop need enough points before anything is sent or
    // opened.
    if (settlesHere || row.type === dialogue) if (!wingLevelData.hasEnoughEventPoint()) return;
    const path = views[row.type];
    // The event may be the last of the node, and a visit goes on all the same.
    const event = [row.id, this._nid, this._mid, this._eind] as const;
    // Settling may refresh this node and move _eind, so row, path and event are taken before the
    // wait.
    if (settlesHere) await wingLevelData.settleEvent(this._mid, this._nid, this._eind, this._eid);
    // A box ends here, as it has no view. The node may also have been destroyed during the wait.
    if (!path || !this.valid) return;
    viewManage.open(path, (view: EventView) => view.initData(...event));
  }

  initGuide(): void {
    const { guideData, wingLevelData } = playerData;
    // The map sets guideNid from the camp's first neighbour. The tap moves the guide from step 3
    // to 4, so this check fails afterwards.
    if (this._nid !== wingLevelData.guideNid || guideData[GuideType.lhkj] !== GUIDE.led) return;
    pointAt(this.node, {
      desId: GUIDE_TEXT,
      tapped: () => playerData.setGuideData(GuideType.lhkj, GUIDE.followed),
    });
  }
}
