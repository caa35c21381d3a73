import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { tween, tweens } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { GameRoute } from '#messages/game-route';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { hasDot, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, Functions, GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { arraysAreEqual, showCommonReward, showRedPoint } from '#state/utils';
import type { XScrollContainer } from '#ui/lists/x-scroll-container';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { guideMask, pointAt } from '../../guide/guide-mask';
import { SkillCardItem } from '../cells/skill-card-item';
import type { GroupChange } from '../skill-groups';
import { tellSkillRed } from '../skill-levels';
import { onPiecesActive } from '../upgrade/activate-by-pieces';
import { canFight, LOCKED } from './deployment';
import { SkillPosNode } from './skill-pos-node';

interface CardEntry {
  /** In `skilllist`. */
  index: number;
  data: SkillRow;
}

/** Where the player puts skills into the slots of his group. */
export class SkillFightOnView extends FullScreenView {
  scroll = ref(ScrollView);
  cardPref = ref(Prefab);
  /** The slots in their order. */
  fightItems = refs(SkillPosNode);
  /** Asks for a replacement. */
  jcNode = ref(Node);
  btnAll = ref(Node);
  btnRecommend = ref(Node);
  titleDesc = ref(Label);

  /** Entries of one or two skills. */
  skilllist: number[][] = [];
  xscr: XScrollView | null = null;
  xContList: XScrollContainer<CardEntry>[] = [];
  initIndex = 0;
  /** The deployed skill that is being replaced, 0 for none, and its slot from 1 on. */
  changeData = { skillId1: 0, changePos: 0 };
  isClickSelect = false;

  override onLoad(): void {
    overallEventTarget.on('SkillUsedAll', this.initUsedSkill, this);
    overallEventTarget.on('SkillChangeGroup', this.#showAll, this);
    overallEventTarget.on('GetNewSkill', this.initView, this);
    this.xscr = new XScrollView(this.scroll);
    for (const [i, slot] of this.fightItems.entries()) {
      slot.place = i + 1;
      slot.skillFightview = this;
    }
    this.updateSkillState(0, 0, false);
    this.#showAll();
    this.#showDot();
    watchDots(this, this.#showDot);
  }

  #showDot = (): void => {
    showRedPoint(this.btnRecommend, hasDot(Functions.RECOMMENDED_SKILLS));
  };

  override getViewName(): string {
    return 'SkillFightOnView';
  }

  #showAll = (): void => {
    this.initView();
    this.initFightOn();
  };

  // Cards

  initView = (): void => {
    this.#endGuide();
    this.skilllist = sysData.sysSkill.getSkillActive1(playerData.getRoleId());
    this.xscr?.clear();
    this.xContList = [];
    this.initIndex = 0;
    for (const _ of this.skilllist) this.initSkill();
  };

  /** Adds the card of the next entry. */
  initSkill(): void {
    const index = this.initIndex++;
    const entry = this.skilllist[index] ?? [];
    const data = sysData.sysSkill.findById(entry[0] ?? 0);
    if (entry.length > 2) CCError('该位置技能数量大于2', index);
    else if (data) {
      const slot = this.xscr!.add<CardEntry>(this.cardPref);
      slot.data = { index, data };
      slot.initCallback = this.#fillCard;
      this.xContList.push(slot);
    } else if (index < this.skilllist.length - 1) CCError('该位置技能数量为0', index);
  }

  #fillCard = ({ scrollItem, data: { index, data } }: XScrollContainer<CardEntry>): void => {
    const card = scrollItem?.getComponent(SkillCardItem);
    if (!card) return;
    card.skillFightview = this;
    card.setData(data, this.skilllist[index] ?? [data.Id], true, this.scroll, this.isClickSelect);
    card.newNode.active = playerData.skill.getNewStateById(data.Id);
    card.callback = row => this.clickFightOn(row);
    if (index === 0) this.guideMask();
  };

  #refreshCards(): void {
    for (const slot of this.xContList) if (slot.isDisplay) this.#fillCard(slot);
  }

  /** The card of a skill has something new to show. */
  initReduceSkill(id: number): void {
    const slot = this.xContList.find(({ data }) => data.data.Id === id);
    if (slot?.isDisplay) this.#fillCard(slot);
  }

  // Slots

  getUsedSkills(): number[] {
    return this.fightItems.map(({ skillid }) => skillid);
  }

  initFightOn(): void {
    this.#showSlots(playerData.skill.getSkillGroup(this.#groupId));
  }

  initUsedSkill = ({ list1 }: GroupChange): void => {
    this.#showSlots(list1);
    this.#refreshCards();
  };

  #showSlots(ids: readonly number[]): void {
    for (const [i, slot] of this.fightItems.entries()) {
      if (ids[i]) slot.setSkill(ids[i]);
      else slot.reduceSkill();
    }
  }

  reduceFightOnSkill(id: number): void {
    this.fightItems.find(({ skillid }) => skillid === id)?.reduceSkill();
  }

  openSlot({ skillid, place }: SkillPosNode): void {
    // Who taps it again has changed his mind.
    if (this.isClickSelect && place === this.changeData.changePos) this.updateSkillState(0, 0, false);
    else if (skillid > 0) this.openChange(1, skillid, 0, place);
    else viewManage.showTips(sysData.sysSkill.unlockSkillPos(place).type ? this.titleDesc.text : LOCKED);
  }

  /** Type 1 asks what to do with a deployed skill, 2 whether another one shall take its place. */
  openChange(type: number, deployed: number, replacement: number, slot: number): void {
    if (replacement > 0 && !canFight(replacement)) return;
    viewManage.open(DRD.viewObject.skillChangeView, dialog =>
      dialog.initView(type, deployed, this, replacement, slot),
    );
  }

  get #groupId(): number {
    return playerData.skill.skilldata.skillGroupId;
  }

  // Deploying

  /** A tap on a card: into the first free slot. */
  clickFightOn(row: SkillRow): void {
    const { skill } = playerData;
    const slot = skill.getSkillGroup(this.#groupId).findIndex(id => id <= 0);
    if (slot < 0) viewManage.showTips('上阵数量已达上限');
    else if (skill.isFightOn(row.Id)) viewManage.showTips('该技能已上阵');
    else if (skill.getSkillLV(row.Id) === 0) void onPiecesActive(row);
    else void this.deploy(row.Id, slot);
  }

  /** Slots count from 0 here. */
  async deploy(id: number, slot: number): Promise<void> {
    if (!sysData.sysSkill.unlockSkillPos(slot + 1).type) {
      viewManage.showTips(LOCKED);
      return;
    }
    if (!canFight(id)) return;
    const group = this.#groupId;
    this.fightItems[slot]?.setSkill(id);
    if (!(await this.send(this.getUsedSkills()))) return;
    for (const changed of playerData.skill.usedSkillId(group, id, slot)) this.initReduceSkill(changed);
    this.guideMask();
  }

  /** Tells the server the whole group. When it does not agree, the slots show again what is so. */
  async send(slots: readonly number[]): Promise<boolean> {
    const { code, msg } = await gameApi.skillApi.setNewSkillGroup(this.#groupId, JSON.stringify(slots));
    if (code === MsgCode.OK) return true;
    CCError(' _skillitem.add:', msg);
    if (this.valid) this.initFightOn();
    return false;
  }

  /** The best ones into all open slots. */
  async onFightAll(): Promise<void> {
    const chosen = this.getSkillList(this.skilllist);
    const slots = this.fightItems.map((_, i) => chosen[i] ?? 0);
    if (this.isNeedJumpto()) sysData.sysFuncOpen.goHome(Functions.SKILL_SUMMON);
    else if (chosen.length === 0) viewManage.showTips('暂无技能可上阵');
    else if (arraysAreEqual(slots, this.getUsedSkills())) viewManage.showTips('已全部上阵');
    else {
      const group = this.#groupId;
      if (!(await this.send(slots))) return;
      playerData.skill.usedSkill(group, slots);
      tellSkillRed();
    }
  }

  getSkillList(entries: readonly (readonly number[])[]): number[] {
    return sysData.sysSkill.bestOwned(entries);
  }

  /** Without skills the way leads to where they come from. */
  isNeedJumpto(): boolean {
    const hasSkills = this.getSkillList(this.skilllist).length > 0;
    return !hasSkills && sysData.sysFuncOpen.hasScreen(Functions.SKILL_SUMMON);
  }

  onclickRecommend(): void {
    viewManage.open('view/skill/recommended/skill_recommend', view => view.initView());
  }

  // Replacing

  /** While `selecting`, a tap on a card chooses the replacement for the skill in the slot. */
  updateSkillState(skillId1: number, changePos: number, selecting: boolean): void {
    this.changeData = { skillId1, changePos };
    this.isClickSelect = selecting;
    for (const slot of this.fightItems) {
      if (slot.place === changePos) slot.setMyselfState(selecting);
      else slot.setCardState(selecting);
    }
    this.titleDesc.node.active = !selecting;
    this.jcNode.active = selecting;
    tweens.stop(this.jcNode);
    this.jcNode.setScale(1);
    if (selecting) {
      const pulse = tween(this.jcNode).to(0.5, { scale: 1.3 }).to(0.5, { scale: 1 });
      pulse.repeatForever().start();
    }
    this.#refreshCards();
  }

  /** The replacement takes over the level. */
  async onClickReplaceSkill(id: number, pos: number): Promise<void> {
    const { bag, skill } = playerData;
    const group = this.#groupId;
    const body = { id, pos, isExtend: 1 };
    const reply = await gameApi.ask(GameRoute.connector_skillNewHandler_replace, body, true);
    if (!reply) return;
    skill.updateSkillLv(reply.skillIdLvs);
    void bag.resultData(reply.rewards);
    showCommonReward(reply.rewards ?? []);
    overallEventTarget.emit('SkillChangeIcon', EquipButton.Skill);
    tellSkillRed();
    skill.usedSkillId(group, id, pos - 1);
    if (this.valid) this.#showAll();
  }

  // Tutorial

  /** Points at the first card, whose handle would take the tap, until some skill is deployed. */
  guideMask(): void {
    const { guideData, skill } = playerData;
    if (guideData[GuideType.Skill] !== 4 || guideMask()?.isGuide) return;
    const tapped = () => playerData.setGuideData(GuideType.Skill, 5);
    if (skill.getSkillGroup(this.#groupId).some(id => id > 0)) {
      tapped();
      return;
    }
    const card = this.xContList[0]?.scrollItem?.getComponent(SkillCardItem);
    // Of a skill that is still to be learnt, a tap would do only that.
    if (!card?.skilldata || skill.getSkillLV(card.skilldata.Id) === 0) return;
    if (!pointAt(card.node.child('click_node') ?? null, { view: this, desId: 54, tapped })) return;
    guideData[GuideType.Skill] = 5;
    card.moveItem.node.active = false;
  }

  /** The card that the guide points at goes; the new first one takes its place. */
  #endGuide(): void {
    const guide = guideMask();
    if (guide?.currentViewObject !== this) return;
    guide.close();
    playerData.guideData[GuideType.Skill] = 4;
  }
}
