/*
 * Runs the page with the grid of skills, the slots of the current group and the buttons that
 * raise, deploy or craft many at once. onEnable rebuilds the page and lets initSkill add the cells
 * one by one through the scheduler; afterwards the events registered in onLoad redraw slots and
 * cells in place. Changes of the group go to the server through #send, and playerData.skill takes
 * them over only after an OK. The slot nodes hold the group as shown and the cells ask them what
 * is deployed, so a change of the group reaches the slots first.
 */
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { Vec2 } from '#engine/vec3';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getPosHaveNode, loadUIRole, showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { RoleModuleView } from '../../role/hero/role-module-view';
import { canFight, LOCKED } from '../deploy/deployment';
import { _skillPos, SkillPosNode } from '../deploy/skill-pos-node';
import { heroPageDots } from '../skill-dots';
import type { GroupChange } from '../skill-groups';
import { tellSkillRed } from '../skill-levels';
import { craft } from '../upgrade/craft';
import { SkillClick } from './buttons';
import { Option } from './option';
import { SkillItem } from './skill-item';

/** A row of the window tips: summons bring what is missing. */
const SUMMON_FIRST = 4;
const RAISED = 'sound/sound_11';

/** Of the grid. */
const COLUMNS = 5;
const ROWS = 7;

/** The page of the hero view with all skills at a glance. */
export class SkillView extends RoleModuleView {
  posNode = refs(SkillPosNode);
  hero = ref(Node);
  optionlabel = ref(Label);
  haveattr = ref(Label);
  content = ref(Node);
  skillSV = ref(ScrollView);
  optionNode = ref(Option);
  /** Says that a slot has to be chosen, and stops that. */
  change = ref(Node);
  skillItem = ref(Prefab);
  craftbtn = ref(Node);
  upbtn = ref(Node);
  usedbtn = ref(Node);
  codexbtn = ref(Node);
  bottomNode = ref(Node);

  /** Entries of one or two skills, by their places. */
  skilllist: number[][] = [];
  /** The skill that waits for a slot; 0 for none. */
  changeid = 0;
  /**
   * Index in skilllist of the next entry to add; initSkill counts it up and onEnable sets it back.
   */
  initIndex = 0;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('SkillUp', ids => this.initUpSkill(ids));
    on('SkillUsedAll', change => this.initUsedSkill(change));
    for (const event of ['SkillUsed', 'SkillReduce', 'SkillChangeGroup'] as const) on(event, this.#showAll);
    on('SkillChangeGroupName', () => this.initBtn());
    on('GetNewSkill', this.#showAll);
    // Goes through the scheduler instead of redrawing inside the event. onEnable may drop a
    // waiting redraw, as it rebuilds everything anyway.
    on('BagItemChange', () => this.scheduleOnce(this.#showAll));
    for (const [i, slot] of this.posNode.entries()) {
      // Places count from 1 while the array counts from 0: posNode[0] has place 1. openSlot
      // subtracts 1 again before it calls #put.
      slot.place = i + 1;
      slot.skillview = this;
    }
    this.codexbtn.active = sysData.sysFuncOpen.hasScreen(Functions.SKILL_HANDBOOK);
    this.optionNode.scrollNode = this.skillSV.node;
    // Closing the options brings back the bottom bar that #toggleOptions has hidden.
    this.optionNode.closeCallback = () => {
      this.bottomNode.active = true;
    };
  }

  /** Marks of new skills are for one look at the page. */
  override onDisable(): void {
    playerData.skill.forgetNewPlaces();
  }

  override onEnable(): void {
    playerData.skill.checkSkill();
    const { roleType = 0, equipSkinSet } = playerData.role._roleData;
    void loadUIRole(playerData.getNewModel(roleType, equipSkinSet), this.hero);
    // Drops holes in the list, but an empty array is truthy and stays; initSkill deals with it.
    this.skilllist = sysData.sysSkill.getSkillActive(playerData.getRoleId()).filter(Boolean);
    this.content.destroyAllChildren();
    this.initIndex = 0;
    // Must come before the new schedule below. Ticks left from an earlier opening would otherwise
    // go on calling initSkill beside the new ones and push initIndex past the end.
    this.unscheduleAll();
    this.optionNode.onclose();
    this.falseChangeNode();
    this.#showSlots(this.#group);
    this.sethaveLabel();
    this.initBtn();
    const { length } = this.skilllist;
    // The last argument counts repeats after the first run: 30 entries give 29 repeats and so 30
    // calls. An empty list would ask for -1 repeats and is left out.
    if (length > 0) this.schedule(() => this.initSkill(), 0, length - 1);
  }

  // Grid

  /** Adds the next place. */
  initSkill(): void {
    const index = this.initIndex++;
    const entry = this.skilllist[index] ?? [];
    // initIndex has already moved on, so it equals the length exactly during the call for the last
    // entry.
    const isLast = this.initIndex === this.skilllist.length;
    const row = sysData.sysSkill.findById(entry[0] ?? 0);
    // An entry of more than two skills is logged and gets no cell; the following entries are still
    // added. An entry whose first id finds no row is logged too, unless it is the last one.
    if (entry.length > 2) CCError('该位置技能数量大于2', index);
    else if (row) {
      const node = instantiate(this.skillItem);
      const item = node.getComponent(SkillItem)!;
      this.content.addChild(node);
      // Before init, which asks this view whether the skill is deployed.
      item.skillview = this;
      item.init(row, entry, this.skillSV);
    } else if (!isLast) CCError('该位置技能数量为0', index);
    // Scheduled even when the last entry brought no cell. Scrolling earlier would work on a list
    // that is still growing.
    if (isLast) this.scheduleOnce(this.#scrollToNews);
  }

  #scrollToNews = (): void => {
    const { skill } = playerData;
    const news = skill.getNewSkillPlaceList();
    // Takes the farthest of the new places, or of the old ones if nothing is new; the 1 is the
    // result when both lists are empty.
    const place = Math.max(1, ...(news.length > 0 ? news : skill.getOldSkillPlaceList()));
    // Place 12 gives floor(12 / 5) = 2 rows above it, so the list goes to 1 - 2 / 7, about 0.71,
    // where 1 is the top.
    this.skillSV.scrollToPercentVertical(1 - Math.floor(place / COLUMNS) / ROWS, 0.1);
  };

  get #items(): SkillItem[] {
    // Children without a SkillItem turn into an empty array, which flatMap removes.
    return this.content.children.flatMap(node => node.getComponent(SkillItem) ?? []);
  }

  #refresh(isAffected: (ids: readonly number[]) => boolean): void {
    for (const item of this.#items) {
      // Runs init again with the row and ids the cell already has; level, star and marks are read
      // anew from the player's data.
      if (item.skilldata && isAffected(item.idlist)) item.init(item.skilldata, item.idlist, this.skillSV);
    }
  }

  /**
   * An arrow function in a field keeps its this when it is handed over bare as a listener or to
   * the scheduler.
   */
  #showAll = (): void => {
    this.#showSlots(this.#group);
    this.#refresh(() => true);
    this.initBtn();
  };

  initUpSkill(ids: readonly number[]): void {
    this.#refresh(entry => entry.some(id => ids.includes(id)));
    // Sets the same skill once more only to draw its new state; the group does not change here.
    for (const slot of this.posNode) if (ids.includes(slot.skillid)) slot.setSkill(slot.skillid);
    this.sethaveLabel();
  }

  initUsedSkill({ list1, list2 }: GroupChange): void {
    // list1 is the whole group in slot order, list2 the ids whose cells need redrawing.
    this.#showSlots(list1);
    this.#refresh(entry => entry.some(id => list2.includes(id)));
    this.initBtn();
  }

  initReduceSkill(id: number): void {
    this.#refresh(entry => entry.includes(id));
  }

  sethaveLabel(): void {
    this.haveattr.text = sysData.sysSkill.ownedAttrText(this.skilllist);
  }

  initBtn(): void {
    const { skill } = playerData;
    const { up, craft, used, codex } = heroPageDots();
    this.optionlabel.text = skill.getSkillGroupName(skill.skilldata.skillGroupId);
    showRedPoint(this.upbtn, up);
    showRedPoint(this.craftbtn, craft);
    showRedPoint(this.usedbtn, used);
    showRedPoint(this.codexbtn, codex);
  }

  // Slots

  get #group(): number[] {
    return playerData.skill.getSkillGroup(playerData.skill.skilldata.skillGroupId);
  }

  #showSlots(ids: readonly number[]): void {
    for (const [i, slot] of this.posNode.entries()) {
      // A 0 and a missing id both empty the slot, so a group shorter than the row of slots is
      // allowed.
      if (ids[i]) slot.setSkill(ids[i]);
      else slot.reduceSkill();
    }
  }

  getAllGroup(): number[] {
    // In slot order with 0 for an empty slot. #put sends exactly this list to the server, so the
    // order carries meaning.
    return this.posNode.map(({ skillid }) => skillid);
  }

  findIdType(id: number): boolean {
    return this.getAllGroup().includes(id);
  }

  /** The next slot that the player taps is for this skill. */
  isChangeNode(id: number): void {
    this.changeid = id;
    this.change.active = true;
    for (const slot of this.posNode) slot.setMyselfState(true);
  }

  falseChangeNode(): void {
    this.changeid = 0;
    this.change.active = false;
    for (const slot of this.posNode) slot.setMyselfState(false);
  }

  openSlot({ skillid, place }: SkillPosNode, button: number): Promise<void> | undefined {
    if (button === _skillPos.change && this.changeid > 0) {
      // Copied first, because falseChangeNode sets changeid back to 0.
      const id = this.changeid;
      this.falseChangeNode();
      return this.#put(id, place - 1);
    }
    // The details come from the grid cell whose entry holds the skill. While that cell has not
    // been added yet, the tap does nothing.
    if (skillid > 0) this.#items.find(({ idlist }) => idlist.includes(skillid))?.openSkillDetails();
    else if (!sysData.sysSkill.unlockSkillPos(place).type) viewManage.showTips(LOCKED);
    return undefined;
  }

  /** Into the first free slot; without one, the player chooses which skill makes room. */
  async deploy(id: number): Promise<void> {
    // Looks at all slots, locked ones included. With every slot taken the skill waits in changeid
    // until openSlot receives the tap on a slot.
    if (!this.getAllGroup().includes(0)) {
      this.isChangeNode(id);
      return;
    }
    // Takes the first slot that is both empty and unlocked; -1 means that the empty ones are all
    // locked.
    const slot = this.posNode.findIndex(
      ({ skillid, place }) => skillid === 0 && sysData.sysSkill.unlockSkillPos(place).type,
    );
    if (slot < 0) viewManage.showTips(LOCKED);
    else await this.#put(id, slot);
  }

  async dropped(id: number, place: Vec2): Promise<void> {
    const slot = this.posNode.findIndex(({ node }) => getPosHaveNode(node, place));
    // A drop outside the slots is ignored without a message.
    if (slot < 0) return;
    if (!sysData.sysSkill.unlockSkillPos(slot + 1).type) viewManage.showTips(LOCKED);
    else if (canFight(id)) await this.#put(id, slot);
  }

  /** Slots count from 0 here. */
  async #put(id: number, slot: number): Promise<void> {
    // Read before the wait, so that the answer is booked on the group it was sent for, even if the
    // player switches groups meanwhile.
    const group = playerData.skill.skilldata.skillGroupId;
    // Shows the skill before the server has agreed, and getAllGroup below reads the list to send
    // from the slots. A refusal puts the stored group back.
    this.posNode[slot]!.setSkill(id);
    if (await this.#send(this.getAllGroup(), ' _skillitem.add:')) {
      for (const changed of playerData.skill.usedSkillId(group, id, slot)) this.initReduceSkill(changed);
    } else if (this.valid) this.#showSlots(this.#group);
  }

  /**
   * Changes no data itself: a refusal is logged and returned as false, and the caller decides what
   * to store or undo.
   */
  async #send(slots: readonly number[], title: string): Promise<boolean> {
    const { skillGroupId } = playerData.skill.skilldata;
    const { code, msg } = await gameApi.skillApi.setSkillGroup(skillGroupId, JSON.stringify(slots));
    if (code !== MsgCode.OK) CCError(title, msg);
    return code === MsgCode.OK;
  }

  // Buttons

  onclickButton(_event: unknown, data: string): Promise<void> | undefined {
    switch (Number(data)) {
      case SkillClick.upAny:
        return this.#raiseAll();
      case SkillClick.usedAny:
        return this.#deployBest();
      case SkillClick.craftAll:
        return this.#craftAll();
      case SkillClick.change:
        this.falseChangeNode();
        break;
      case SkillClick.option:
        this.#toggleOptions();
        break;
      case SkillClick.codex:
        sysData.sysFuncOpen.goHome(Functions.SKILL_HANDBOOK);
    }
    return undefined;
  }

  async #raiseAll(): Promise<void> {
    const ids = sysData.sysSkill.getUpSkillId(this.skilllist);
    if (ids.length === 0) {
      confirmByTips(SUMMON_FIRST, () => sysData.sysFuncOpen.goHome(Functions.SKILL_SUMMON));
      return;
    }
    const { code, data, msg } = await gameApi.skillApi.skillUp(JSON.stringify(ids));
    if (code !== MsgCode.OK) {
      CCError('SkillClick.upAny:', msg);
      return;
    }
    // Costs and levels are booked only after the OK, from the server's reply rather than from a
    // calculation here.
    void playerData.bag.resultData(data.consumeItems);
    playerData.skill.upSkill(data.upIdLvs, ids);
    audioManage.playOneShot(RAISED);
    if (this.valid) this.initBtn();
  }

  async #deployBest(): Promise<void> {
    const chosen = this.getSkillType(this.skilllist);
    const group = playerData.skill.skilldata.skillGroupId;
    // The list has one number for each slot: three chosen skills for five slots end in two zeros.
    const slots = this.posNode.map((_, i) => chosen[i] ?? 0);
    // With nothing to deploy no request is sent, as a list of zeros would clear the group.
    if (chosen.length > 0 && (await this.#send(slots, 'SkillClick.usedAny:'))) {
      playerData.skill.usedSkill(group, slots);
    }
    // Runs whether or not anything was deployed.
    this.setGuide7();
  }

  getSkillType(entries: readonly (readonly number[])[]): number[] {
    return sysData.sysSkill.bestOwned(entries);
  }

  /** Whoever deploys here needs not be shown how. */
  setGuide7(): void {
    // Moves the guide only from step 4 to 5; at any other step it stays where it is.
    if (playerData.guideData[GuideType.Skill] === 4) playerData.setGuideData(GuideType.Skill, 5);
  }

  async #craftAll(): Promise<void> {
    const ids = sysData.sysSkill.getCraftAll(this.skilllist);
    if (ids.length === 0) {
      viewManage.showTips('没有技能可以合成');
      return;
    }
    const changed = await craft(ids);
    // The page may have been closed while crafting ran, and its nodes must not be touched then.
    if (!this.valid) return;
    this.initUpSkill(changed);
    this.initBtn();
  }

  #toggleOptions(): void {
    const { node } = this.optionNode;
    // Flipped first; the two lines below read the new value, so the grid and the bottom bar show
    // exactly when the options do not.
    node.active = !node.active;
    this.skillSV.node.active = !node.active;
    this.bottomNode.active = !node.active;
    tellSkillRed();
  }
}
