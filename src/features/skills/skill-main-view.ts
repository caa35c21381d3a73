/*
 * Shows the skills of the player's career as a scrolling list of cards, narrowed by quality tabs,
 * with buttons for deployment, codex and summoning. Loading fetches the whole list once; a tab
 * picks `partSkillList` out of it, and a timer then adds one card at a time, with `initIndex`
 * counting the entries done. Game events don't rebuild the list but fill the cards on display
 * again from `playerData`. `updatePartSkillList` has to run before `initView`, which reads its
 * result. The guide for new players waits until the last entry has had its turn.
 */
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { tween, tweens } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { CCError } from '#startup/cc-log';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import type { XScrollContainer } from '#ui/lists/x-scroll-container';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { guideMask, pointAt } from '../guide/guide-mask';
import { SkillCardItem } from './cells/skill-card-item';
import { canDeploy, hasBook, hasSummon } from './skill-dots';
import { tellSkillRed } from './skill-levels';
import { onPiecesActive } from './upgrade/activate-by-pieces';

/** Seconds between cards that come in. */
const TICK = 0.016;

/** Grades of quality by tab; the last one shows all. */
const grades = ['title_jncg_liang', 'title_jncg_jing', 'title_jncg_ji', 'title_jncg_jue'];
/**
 * One past the four grades: `grades[5 - 1]` is undefined, and `#skillsOn` then gives the whole
 * list.
 */
const ALL = 5;

/** The place of the skill that every hero begins with. */
const FIRST_PLACE = 1;

/** All skills of the player's careers, those that he has and those still to come. */
export class SkillMainView extends FullScreenView {
  scroll = ref(ScrollView);
  cardPref = ref(Prefab);
  attrDesc = ref(Label);
  toggle_list = refs(Toggle);
  btnUse = ref(Node);
  btnCodex = ref(Node);
  btnCall = ref(Node);

  /** Entries of one or two skills. */
  skilllist: number[][] = [];
  /** Skills of the chosen tab. */
  partSkillList: number[][] = [];
  curPage = ALL;
  xscr!: XScrollView;
  xContList: XScrollContainer<SkillRow>[] = [];
  /**
   * Entries that have had their turn, also those that got no card. It equals the length of
   * `partSkillList` once the run is over.
   */
  initIndex = 0;
  /** Seconds that the cards wait longer. */
  time = 0;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    for (const event of ['SkillUp', 'SkillUsed', 'SkillUsedAll', 'GetNewSkill', 'SkillReduce'] as const)
      on(event, this.updateNewSkill);
    watchDots(this, this.updateRedPoint);
    on('BagItemChange', this.updateAllSkillItemInfo);
    const { sysFuncOpen, sysSkill } = sysData;
    this.btnCodex.active = sysFuncOpen.hasScreen(Functions.SKILL_HANDBOOK);
    this.btnCall.active = sysFuncOpen.hasScreen(Functions.SKILL_SUMMON);
    this.xscr = new XScrollView(this.scroll);
    playerData.skill.checkSkill();
    // The order is fixed here. What is learnt or deployed later changes the cards, not their
    // places.
    this.skilllist = sysSkill.getSkillActive1(playerData.getRoleId());
    // Of some grades there are no skills.
    for (const [i, { node }] of this.toggle_list.entries()) node.active = this.#skillsOn(i + 1).length > 0;
    this.updatePartSkillList(ALL);
    this.initView();
  }

  override onEnable(): void {
    this.scheduleOnce(this.#guide, TICK);
  }

  override onDestroy(): void {
    this.xscr.destroy();
    this.onResetNewSkill();
  }

  override getViewName(): string {
    return 'SkillMainView';
  }

  // Tabs

  onClickTab(_event: unknown, tab: string): void {
    this.updatePartSkillList(Number(tab));
    this.initView();
  }

  updatePartSkillList(tab: number): void {
    this.curPage = tab;
    this.partSkillList = this.#skillsOn(tab);
  }

  #skillsOn(tab: number): number[][] {
    const grade = grades[tab - 1];
    const qualities = grade && sysData.sysEquip.getSKillQualitys(grade);
    return qualities ? this.getSkillList(qualities) : [...this.skilllist];
  }

  getSkillList(qualities: readonly number[]): number[][] {
    const { sysSkill } = sysData;
    // The first skill decides for the entry. An id without a row counts as quality 0.
    return this.skilllist.filter(([id = 0]) =>
      qualities.includes(sysSkill.findById(id)?.equipQualityId ?? 0),
    );
  }

  // Cards

  initView(): void {
    // A timer left from the former tab would also call `initSkill` and run `initIndex` past the
    // new list. This drops a waiting guide call too; the last card schedules it again.
    this.unscheduleAll();
    tweens.stop(this.node);
    this.xscr.clear();
    this.xContList = [];
    this.initIndex = 0;
    const { length } = this.partSkillList;
    // The first run and `length - 1` repeats give one call per entry: 3 entries need 2 repeats. An
    // empty tab schedules nothing.
    if (length > 0) this.schedule(() => this.initSkill(), this.time + TICK, length - 1);
    this.updateRedPoint();
    this.setHasAttr();
  }

  /** Adds the card of the next entry. */
  initSkill(): void {
    const index = this.initIndex++;
    const isLast = this.initIndex === this.partSkillList.length;
    const entry = this.partSkillList[index] ?? [];
    const row = sysData.sysSkill.findById(entry[0] ?? 0);
    // A bad entry gets no card but still uses up its turn, so the run reaches its end. At the last
    // entry a missing skill isn't logged.
    if (entry.length > 2) CCError('该位置技能数量大于2', index);
    else if (row) this.#addCard(row, entry);
    else if (!isLast) CCError('该位置技能数量为0', index);
    if (isLast) this.scheduleOnce(this.#guide, TICK);
  }

  #addCard(row: SkillRow, entry: readonly number[]): void {
    const slot = this.xscr.add<SkillRow>(this.cardPref);
    slot.data = row;
    // Kept on the slot so that `#refresh` can fill the card again with the same entry.
    slot.initCallback = () => this.#fillCard(slot, entry);
    slot.node.opacity = 0;
    slot.node.setScale(0.9);
    tween(slot.node).to(0.4, { opacity: 255 }).start();
    tween(slot.node).to(0.166, { scale: 1.1 }, 'quadIn').to(0.166, { scale: 1 }, 'quadOut').start();
    this.xContList.push(slot);
  }

  /**
   * Reads the player's state afresh, so calling it again is the whole update of a card. A slot
   * without an item is passed over.
   */
  #fillCard({ scrollItem, data: row }: XScrollContainer<SkillRow>, entry: readonly number[]): void {
    const card = scrollItem?.getComponent(SkillCardItem);
    if (!card) return;
    const { skill } = playerData;
    card.setData(row, entry);
    card.setRedPoint(skill.getSkillUpLvRed(row.Id) || skill.getSkillUpStarRed(row.Id));
    card.newNode.active = skill.getNewStateById(row.Id);
    card.callback = (row, ids, index) => this.onOpenUpgradeView(row, ids, index);
  }

  #refresh(isAffected: (row: SkillRow) => boolean): void {
    for (const slot of this.xContList) if (slot.isDisplay && isAffected(slot.data)) slot.initCallback?.(slot);
  }

  /**
   * An arrow function, since the event target and the timer get it without its object.
   */
  updateNewSkill = (): void => {
    this.#refresh(() => true);
    this.setHasAttr();
  };

  /** What the bag holds matters most for the skills in use. */
  updateAllSkillItemInfo = (): void => this.#refresh(({ Id }) => playerData.skill.isFightOn(Id));

  updateSkillItem([first]: readonly number[]): void {
    this.#refresh(({ Id }) => Id === first);
    this.setHasAttr();
  }

  setHasAttr(): void {
    const text = sysData.sysSkill.ownedAttrText(this.skilllist);
    // The sum covers the skills of all tabs. While it is empty the label keeps its text.
    if (text) this.attrDesc.text = text;
  }

  onResetNewSkill(): void {
    playerData.skill.forgetNewSkills();
    tellSkillRed();
  }

  /** A skill of which there are enough pieces is learnt at once. */
  onOpenUpgradeView(row: SkillRow, ids: readonly number[], _index: number): void {
    if (sysData.sysSkill.getCanActive(row)) {
      void onPiecesActive(row);
      return;
    }
    // Held for the callback: a change of tab during loading replaces the field, and `place` would
    // then point into another list.
    const { partSkillList } = this;
    const place = partSkillList.findIndex(([first]) => first === row.Id);
    viewManage.shortLoad(DRD.viewObject.skillUpgradeView, view => {
      view.show(this);
      view.initData(row, ids, partSkillList, place);
    });
    if (!playerData.skill.hasNewSkill()) return;
    this.onResetNewSkill();
    // Redraws without the marks for new skills. If a change of tab drops this call, the cards
    // built then read the cleared state anyway.
    this.scheduleOnce(this.updateNewSkill, 0.2);
  }

  // Buttons

  updateRedPoint = (): void => {
    showRedPoint(this.btnUse, canDeploy());
    showRedPoint(this.btnCodex, hasBook());
    showRedPoint(this.btnCall, hasSummon());
  };

  onClickUse(): void {
    viewManage.shortLoad('view/skill/skill_fight_on', view => view.show(this));
  }

  onClickCodex(): void {
    sysData.sysFuncOpen.goHome(Functions.SKILL_HANDBOOK);
  }

  onClickCall(): void {
    sysData.sysFuncOpen.goHome(Functions.SKILL_SUMMON);
  }

  // Guide

  #guide = (): void => {
    // Step 4 leads to the deploy button. While another guide is showing, the call falls through to
    // `guide3_6`, which does nothing at step 4.
    if (playerData.guideData[GuideType.Skill] === 4 && !guideMask()?.isGuide)
      pointAt(this.btnUse, { view: this });
    else this.guide3_6();
  };

  /** Points at the skill that every hero begins with, which is to be raised. */
  guide3_6(): void {
    if (playerData.guideData[GuideType.Skill] !== 5 || guideMask()?.isGuide) return;
    // Cards are still coming in; the last one calls the guide again.
    if (this.initIndex < this.partSkillList.length) return;
    const slot = this.xContList.find(({ isDisplay, data }) => isDisplay && data.skillPlace === FIRST_PLACE);
    // Moving on first keeps a later call from pointing again. Without a card on display for that
    // place `pointAt` gets null.
    playerData.setGuideData(GuideType.Skill, 6);
    pointAt(slot?.scrollItem?.child('click_node') ?? null, { view: this });
  }
}
