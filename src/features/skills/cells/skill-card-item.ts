/*
 * Fills a skill card from a table row and the player's progress, and turns taps and drags into
 * deployments. `setData` reads level, star and deployment from `playerData` and goes through
 * `init`, which can also be called directly for skills of others. `init` draws the skill, resets
 * the state marks and then sets them anew, so a card can be used again for another skill. Touches
 * end in the callback, in a direct deployment or in the change view, the last two through
 * `skillFightview`.
 */
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getPosHaveNode, setSprite } from '#state/utils';
import { CommonTouchMoveItem } from '#ui/common/controls/common-touch-move-item';
import { QualityFrame } from '#ui/widgets/quality-frame';
import type { SkillFightOnView } from '../deploy/skill-fight-on-view';
import { IconNode } from './icon-node';
import { SkillStarItem } from './skill-star-item';

/** From this quality on, cards shine. */
const SHINING = 8;
const GREY = '#8c8c8c';
const WHITE = '#ffffff';
const SCORE = '#f4efcc';

type CardCallback = (row: SkillRow, ids: readonly number[], index: number) => void;

/** A skill, or the two of a place, as a card. */
export class SkillCardItem extends Component {
  jueEffect1 = ref(Node);
  jueEffect2 = ref(Node);
  card = ref(Sprite);
  sName = ref(Label);
  typeIcon = ref(Sprite);
  txtType = ref(Label);
  starItem = ref(SkillStarItem);
  skillIcon = ref(IconNode);
  puton = ref(Node);
  putonLabl = ref(Label);
  lvlNode = ref(Node);
  /** A veil over what the player does not have. */
  mask = ref(Node);
  active = ref(Node);
  up = ref(Node);
  /** The skill belongs to another career. */
  transfer = ref(Node);
  skillLv = ref(Label);
  lvBag = ref(Sprite);
  qualityIcon = ref(Sprite);
  score = ref(Label);
  changeNode = ref(Node);
  changeTxt = ref(Label);
  moveItem = ref(CommonTouchMoveItem);
  /** Hidden while a card shows its back. */
  filpHideNode = refs(Node);
  newNode = ref(Node);
  starNode = ref(Node);
  txtStar = ref(Label);
  jueQualityAnima = ref(QualityFrame);

  skilldata: SkillRow | null = null;
  idlist: readonly number[] = [];
  callback: CardCallback | null = null;
  idx = 0;
  skillSV: ScrollView | null = null;
  skillFightview: SkillFightOnView | null = null;
  /** The card only shows what the skill is. */
  isDisplay = false;
  isMove = false;
  /** A deployed skill is being replaced. */
  selectChange = false;
  /** A tap chooses the replacement. */
  isClickSelect = false;
  /**
   * Set when the player lacks the skill but can activate it now.
   */
  isCanAcitive = false;

  /** The card as the player has it. */
  setData(
    row: SkillRow,
    ids: readonly number[],
    isMove = false,
    list: ScrollView | null = null,
    selecting = false,
  ): void {
    const { skill } = playerData;
    this.skilldata = row;
    // Set before `init`, which reads both `isMove` and `selectChange` while it decides on dragging
    // and replacing.
    this.isMove = isMove;
    this.selectChange = selecting;
    this.skillSV = list;
    this.init(row, ids, skill.getSkillLV(row.Id), skill.getSkillStar(row.Id), false, skill.isFightOn(row.Id));
  }

  /** Sets all that the card shows. A `plain` one shows a skill as it is given, also that of others. */
  init(
    row: SkillRow,
    ids: readonly number[],
    level: number,
    star: number,
    plain = true,
    deployed = false,
  ): void {
    // A display card counts as level 1 with star 1, whatever is passed, so it gets neither veil
    // nor grey.
    const shownLevel = this.isDisplay ? 1 : level;
    this.skilldata = row;
    this.idlist = ids;
    void this.skillIcon.showSkills(ids, () => {});
    this.#showSkill(row, this.isDisplay ? 1 : star);
    this.#reset(shownLevel);
    if (plain) this.#showPlain(shownLevel, deployed);
    else this.#showOwn(row, shownLevel, deployed);
  }

  #showSkill(row: SkillRow, star: number): void {
    const { sysEquip, sysSkill } = sysData;
    const { equipQualityId: quality = 1, location = [], score = 0 } = row;
    const look = sysEquip.fingColorId(quality);
    const shownStar = sysSkill.shownStar(row.Id, star);
    if (look) void setSprite(this.qualityIcon, DRD.icon.skillicon + look.skill);
    // Goes by quality alone here; `#showPlain` runs later and puts the shine out for a skill at
    // level 0.
    this.#setShining(quality >= SHINING);
    this.score.text = `评分${score}`;
    const [tag] = location;
    this.typeIcon.node.active = tag !== undefined;
    this.txtType.text = tag?.[0] ?? '';
    if (tag) this.typeIcon.color = tag[1];
    this.sName.text = row.name;
    if (look) this.sName.color = look.colour;
    const face = sysSkill.getSkillStarByQualityStar(quality, shownStar)?.quality;
    if (face) void setSprite(this.card, DRD.icon.skillicon + face);
    const box = sysEquip.getLvBgRes(quality);
    if (box) void setSprite(this.lvBag, DRD.icon.skillicon + box);
    this.starItem.setData(shownStar);
  }

  /**
   * Has to run before `#showPlain` and `#showOwn`, which switch on only what applies. Marks set
   * from outside, such as `up` and `starNode`, are cleared too, so callers set them after `init`.
   */
  #reset(level: number): void {
    this.starNode.active = false;
    this.isCanAcitive = false;
    this.isClickSelect = false;
    this.active.active = false;
    this.lvlNode.active = level > 0 && !this.isDisplay;
    this.putonLabl.text = '上阵中';
    this.changeTxt.text = '';
    for (const node of [this.puton, this.transfer, this.changeNode, this.newNode, this.up])
      node.active = false;
  }

  /**
   * Level 0 means that the player does not have the skill: veil, grey and no shine. Dragging needs
   * an owned skill that is not deployed, on a card with `isMove`.
   */
  #showPlain(level: number, deployed: boolean): void {
    this.skillLv.text = String(level);
    this.mask.active = level === 0;
    this.puton.active = level > 0 && deployed;
    this.moveItem.node.active = level > 0 && this.isMove && !deployed;
    this.#setGrey(level === 0);
    if (level === 0) this.#setShining(false);
  }

  /**
   * Builds on the plain look and corrects it where the player's own state matters.
   */
  #showOwn(row: SkillRow, level: number, deployed: boolean): void {
    this.#showPlain(level, deployed);
    this.transfer.active = !sysData.sysSkill.isOwnCareer(row);
    if (level === 0) {
      this.isCanAcitive = sysData.sysSkill.getCanActive(row);
      this.active.active = this.isCanAcitive;
      // A skill that can be activated loses the veil but stays grey and without shine, as
      // `#showPlain` left it.
      this.mask.active = !this.isCanAcitive;
    } else {
      // During a replacement, skills already in a slot are greyed and cannot be picked as the new
      // one.
      const isTaken = this.selectChange && deployed;
      this.changeNode.active = isTaken;
      // This is also true when nothing is being replaced; `onclickButton` therefore asks for a
      // positive `skillId1` as well.
      this.isClickSelect = !isTaken;
      this.#setGrey(isTaken);
    }
    if (this.isMove) this.initSkillTouchItem();
  }

  #setGrey(isGrey: boolean): void {
    this.qualityIcon.color = isGrey ? GREY : WHITE;
    this.score.color = isGrey ? GREY : SCORE;
  }

  #setShining(isShining: boolean): void {
    this.jueEffect1.active = isShining;
    this.jueEffect2.active = isShining;
    this.jueQualityAnima.node.active = isShining;
  }

  /**
   * For use after `init`. The two effect nodes keep their state; only the animated frame goes out
   * with the grey, and it returns only from quality 8 on.
   */
  setScoreIconGray(isGrey: boolean): void {
    this.#setGrey(isGrey);
    this.jueQualityAnima.node.active = !isGrey && (this.skilldata?.equipQualityId ?? 0) >= SHINING;
  }

  setRedPoint(isShown: boolean): void {
    this.up.active = isShown;
  }

  showStarNode(star: number): void {
    this.starNode.active = true;
    this.txtStar.text = `${star}星`;
  }

  setIndex(index: number): void {
    this.idx = index;
  }

  showFilpNode(isShown: boolean): void {
    for (const node of this.filpHideNode) node.active = isShown;
  }

  // Touches

  onclickButton(): void {
    const { skilldata: row, skillFightview: view } = this;
    if (!row) return;
    // With `skillId1` 1101 and `changePos` 2, a tap on the card of 1105 asks to put 1105 in place
    // of 1101 in the second slot. Without such data the tap goes to the callback.
    const { skillId1 = 0, changePos = 0 } = view?.changeData ?? {};
    if (this.isClickSelect && skillId1 > 0) this.onOpenChangeView(skillId1, row.Id, changePos);
    else this.callback?.(row, this.idlist, this.idx);
  }

  initSkillTouchItem(): void {
    this.moveItem.picture = this.skillIcon.node;
    // Whether the card is deployed is asked through a function, so the answer follows `puton` as
    // it changes after this call.
    this.moveItem.init(
      this.skillSV,
      () => !this.puton.active,
      () => this.onclickButton(),
      place => this.#dropped(place),
    );
  }

  /** On a slot of the deploy view. */
  #dropped(place: Vec2): void {
    // `slot` counts from 0 here. A drop on the third slot gives 2: if it is taken, the change view
    // gets 3, and if it is empty, `deploy` gets 2. A drop beside the slots does nothing.
    const { skilldata: row, skillFightview: view } = this;
    const slot = view?.fightItems.findIndex(({ node }) => getPosHaveNode(node, place)) ?? -1;
    if (!row || !view || slot < 0) return;
    const deployed = view.getUsedSkills()[slot] ?? 0;
    if (deployed > 0) this.onOpenChangeView(deployed, row.Id, slot + 1);
    else void view.deploy(row.Id, slot);
  }

  /** `slot` counts from 1. */
  onOpenChangeView(deployed: number, replacement: number, slot: number): void {
    // The 2 corresponds to `Type.replacement` in `SkillChangeView`.
    this.skillFightview?.openChange(2, deployed, replacement, slot);
  }
}
