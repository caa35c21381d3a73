/*
 * Fills one cell of a skill grid and turns taps, drags and the add button into actions. init shows
 * one of the player's own skills with progress, marks and dragging, while setData and setData2
 * only display. Wherever there is a row they meet in #show, which clears the cell and stores row,
 * ids, level and star; a later tap hands these stored values to a details window. init asks
 * skillview which skills are deployed, so that field has to be set before init runs, otherwise the
 * skill counts as not deployed.
 */
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSprite } from '#state/utils';
import { CommonTouchMoveItem } from '#ui/common/controls/common-touch-move-item';
import { viewManage } from '#ui/views/view-manage';
import { IconNode } from '../cells/icon-node';
import { _skillitem } from './buttons';
import type { SkillView } from './skill-view';

/** Skills of talents explain themselves in a window of their own, and so do all that nobody can deploy. */
const FIRST_TALENT = 70_001;
/**
 * Both ends belong to the range: 85029 still opens the talent window, 85030 goes on to the check
 * of its type.
 */
const LAST_TALENT = 85_029;
/**
 * Compared with row.type, not with the id, so a row of type 5 opens the talent window whatever its
 * id is.
 */
const explained: readonly number[] = [2, 5, 6, 10];

/** A place of the grid with its one or two skills. */
export class SkillItem extends Component {
  bg = ref(Sprite);
  icon = ref(IconNode);
  level = ref(Label);
  skillName = ref(Label);
  add = ref(Node);
  /** The next step can be paid. */
  up = ref(Node);
  lock = ref(Node);
  /** The skill belongs to another career; the mask lies over those that the player does not have either. */
  transfer = ref(Node);
  transferMask = ref(Node);
  puton = ref(Node);
  progress = ref(ProgressBar);
  txt = ref(Label);
  moveItem = ref(CommonTouchMoveItem);
  newTips = ref(Node);

  cur_idx = 0;
  skillSV: ScrollView | null = null;
  skillview: SkillView | null = null;
  skilldata: SkillRow | null = null;
  idlist: readonly number[] = [];
  /** The player can do something with it here. */
  btntype = false;
  lv = 1;
  star = 1;

  /**
   * Enabling the cell again brings the drag handle back only if init was the last to fill it; the
   * other two set btntype to false.
   */
  override onEnable(): void {
    this.moveItem.node.active = this.btntype;
  }

  /** One of the player's own. */
  init(row: SkillRow, ids: readonly number[], list: ScrollView | null): void {
    const { sysSkill } = sysData;
    const { skill } = playerData;
    const level = skill.getSkillLV(row.Id);
    const isOwn = sysSkill.isOwnCareer(row);
    const { held, need } = sysSkill.nextStep(row);
    this.skillSV = list;
    this.btntype = true;
    // Clears all marks first, so everything that init switches on has to come after this call.
    this.#show(row, ids, level, skill.getSkillStar(row.Id));
    // Asks the slots as they are shown now. After a change of the group the slots must be set
    // before the cells are refreshed.
    const isDeployed = this.skillview?.findIdType(row.Id) ?? false;
    // Items already held are enough: level 0 with 3 held shows neither lock nor mask.
    const isKnown = level > 0 || held > 0;
    this.lock.active = isOwn && !isKnown;
    this.transfer.active = !isOwn;
    this.transferMask.active = !isKnown;
    this.puton.active = isOwn && isDeployed;
    // Never on together with puton, as the two need opposite answers about being deployed.
    this.add.active = isOwn && level > 0 && !isDeployed;
    const isFull = level > 0 && sysSkill.getMaxSkillLv(row.Id, level, skill.getSkillStar(row.Id));
    // A need of 0 leaves the bar hidden. With 12 held and 10 needed, an own skill below its
    // maximum shows 12/10 and the up mark; a full one of another career shows 0/10 without it.
    if (need > 0) this.setBar(isOwn || !isFull ? held : 0, need, isOwn && !isFull);
    // Only a stored 0 marks a place as new. A place without an entry gives undefined and stays
    // unmarked, and so does a row without a place unless something is stored under -1.
    this.newTips.active = skill.skillSetData[row.skillPlace ?? -1] === 0;
    this.#armMoving();
  }

  /** Only shows how the player stands with the skill. */
  setData(row: SkillRow, ids: readonly number[]): void {
    const level = playerData.skill.getSkillLV(row.Id);
    this.btntype = false;
    // The star is passed as 1 whatever star the player has reached, and the details window gets
    // the same 1.
    this.#show(row, ids, level, 1);
    this.lock.active = level === 0 && playerData.bag.getAmount(row.item ?? 0) === 0;
  }

  /** Shows a skill of another player. */
  setData2(row: SkillRow | undefined, ids: readonly number[], level: number, star: number): void {
    this.btntype = false;
    if (row) this.#show(row, ids, level, star);
    else {
      this.resetData();
      // Has to follow resetData, which empties this label.
      this.level.text = 'Lv.0';
      this.lock.active = true;
    }
  }

  #show(row: SkillRow, ids: readonly number[], level: number, star: number): void {
    this.resetData();
    this.skilldata = row;
    this.idlist = ids;
    this.lv = level;
    this.star = star;
    void setSprite(this.bg, `${DRD.icon.skillquality}${row.equipQualityId ?? 1}`);
    this.level.text = `Lv.${level}`;
    this.skillName.text = row.name;
    // Comes last because it reads idlist, set above, and turns on the icon node that resetData has
    // hidden.
    this.setIcon();
  }

  resetData(): void {
    const { icon, add, up, lock, transfer, puton, progress, txt, newTips, moveItem } = this;
    for (const { node } of [icon, progress, txt, moveItem]) node.active = false;
    for (const node of [add, up, lock, transfer, puton, newTips]) node.active = false;
    this.level.text = '';
    this.skillName.text = '';
  }

  setBar(have: number, need: number, mayRaise: boolean): void {
    this.progress.node.active = true;
    this.txt.node.active = true;
    // The lower bound of 1 keeps a need of 0 from dividing by zero; 3 of 10 gives 0.3.
    this.progress.progress = have / Math.max(1, need);
    this.txt.text = `${changeNumToK(have, 0)}/${changeNumToK(need, 0)}`;
    this.up.active = mayRaise && have >= need;
  }

  setIcon(): void {
    this.icon.node.active = true;
    void this.icon.showSkills(this.idlist, () => this.openSkillDetails());
  }

  // Touches

  onclickButton(_event: unknown, data: string): Promise<void> | undefined {
    const { skilldata: row, skillview: view } = this;
    // Only the add button with both a row and a view deploys; any other press falls through to the
    // details.
    if (Number(data) === _skillitem.add && row && view) return view.deploy(row.Id);
    this.openSkillDetails();
    return undefined;
  }

  openSkillDetails(): void {
    const { skilldata: row, idlist, lv, star } = this;
    if (!row) return;
    if ((row.Id >= FIRST_TALENT && row.Id <= LAST_TALENT) || explained.includes(row.type)) {
      viewManage.open(DRD.viewObject.talentSkillTips, view => view.setData(row.Id));
      return;
    }
    viewManage.open(DRD.viewObject.skillDetails, view => view.init(row, idlist, lv, star));
  }

  #armMoving(): void {
    this.moveItem.node.active = true;
    this.moveItem.picture = this.icon.node;
    // The closures look at the cell when they are called, not now: a skill deployed later can no
    // longer be dragged, and a drop uses the row shown at that time. #show has stored a row before
    // this runs.
    this.moveItem.init(
      this.skillSV,
      () => !this.puton.active && this.lv > 0,
      () => this.icon.onclickButton(),
      place => void this.skillview?.dropped(this.skilldata!.Id, place),
    );
  }
}
