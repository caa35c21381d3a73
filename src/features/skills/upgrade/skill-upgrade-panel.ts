/*
 * Shows what a skill does at its level and at the next, and raises it by a tap or a long press.
 * Touch handlers keep the state of the finger in #press: a tap asks for a level on release, while
 * update goes on asking as long as the button is held. Such requests overlap, so #underWay counts
 * the unanswered ones, and the checks of level and material include them. A refusal ends the
 * press; a granted level redraws the panel if the same skill still shows.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import type { TouchEvent } from '#engine/touch';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK, revealNum, showPropSourceView, showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { guideMask, pointAt } from '../../guide/guide-mask';
import { levelUp } from './level-up';
import { describe, effectText, SkillPanel } from './skill-panel';

const MATERIAL = ItemIdStatic.ItemIdSkillLvExp;

/** Seconds of pressing until levels follow each other, and between them. */
const LONG_PRESS = 1;
/** A finger that moves so far has let go of the button. */
const AWAY = 100;
/** Below this level, players are told that they can hold the button. */
const HINT_UNTIL = 30;

const Button = { raise: 1, video: 2, reset: 3 } as const;

const HAVE = '拥有属性：基础生命&攻击&防御+';

/** Raises the level of a skill. */
export class SkillUpgradePanel extends SkillPanel {
  nextDesc = ref(RichText);
  haveLabel = ref(RichText);
  itemNum = ref(RichText);
  itemName = ref(Label);
  /** Why there is no next level, beside the price and in place of its effect. */
  maxLv = ref(Label);
  maxNext = ref(Label);
  costItem = ref(PropItem);
  costNode = ref(Node);
  btnUpLv = ref(Node);
  /** Stands in its place while the guide points there. */
  btnUpLvGuide = ref(Node);
  levelUpEffect = refs(Prefab);

  readonly gapTime = 0.3;
  /** Seconds since the finger came, and since the last level of a long press; null while nothing is pressed. */
  #press: { held: number; sinceLevel: number; isLong: boolean } | null = null;
  /** By skill, the levels that have been asked for and not been answered. */
  readonly #underWay = new Map<number, number>();

  override onLoad(): void {
    overallEventTarget.onFor(this)('BagItemChange', change => {
      // A change that names no item may concern the material too, so it also redraws the price.
      if (this.data && (!change || change.id === MATERIAL)) this.updateCost();
    });
    this.btnUpLv.on('touch-start', this.#pressed);
    this.btnUpLv.on('touch-move', this.#moved);
    this.btnUpLv.on('touch-end', this.#released);
    this.btnUpLv.on('touch-cancel', this.#letGo);
  }

  override onEnable(): void {
    super.onEnable();
    this.scheduleOnce(this.guideMask);
  }

  override onDisable(): void {
    // A panel that is hidden under the finger may miss the end of the touch; a press left over
    // would go on when the panel shows again.
    this.#letGo();
  }

  // What it shows

  updateView(): void {
    const { sysSkill } = sysData;
    const star = this.showSkill();
    const { data } = this;
    const { Id } = data;
    const level = playerData.skill.getSkillLV(Id);
    const stars = sysSkill.getSkillActivedStarEffectList(Id, star).map(row => {
      const isReached = star >= row.star;
      return isReached
        ? `<br/><color=#5376B0>[${row.star}星]</color>${row.txt}`
        : `<br/><color=#d83433>[${row.star}星解锁]</color><color=#9f9f9f>${row.txt}</color>`;
    });
    this.curDesc.text = `<b>${describe(data, this.effect)}${stars.join('')}</b>`;

    // A skill that is not owned yet has level 0 and never counts as full, so it shows its first
    // level as the next one.
    const isFull = level > 0 && sysSkill.getMaxSkillLv(Id, level, star);
    const reason = sysSkill.levelCapText(Id, star);
    this.maxLv.text = isFull ? reason : '';
    this.maxNext.text = isFull ? reason : '';
    this.costNode.active = !isFull;
    const next = `+${effectText(Id, level + 1, star)}`;
    this.nextDesc.text = isFull ? '' : `<b>${describe(data, next)}</b>`;

    const gain = level > 0 ? attrText(Id, level) : '0';
    const more = `<color=#6fc26c>(下一级+${attrText(Id, level + 1)})</color>`;
    this.haveLabel.text = `${HAVE}${gain}${isFull ? '' : more}`;
    this.updateCost();
  }

  updateCost(): void {
    const { Id } = this.data;
    // At level 0 the price of level 1 stands in, so a skill not yet owned shows a price as well.
    const cost = costOf(Id, Math.max(playerData.skill.getSkillLV(Id), 1));
    const held = playerData.bag.getAmount(MATERIAL);
    const colour = held >= cost ? '#669837' : '#c45c52';
    this.costItem.setData({ itemId: MATERIAL, amount: cost });
    this.itemName.text = sysData.sysItem.getItemCfg(MATERIAL)?.name ?? '';
    this.itemNum.text = `<b><color=${colour}>${changeNumToK(held, 0)}</color>/${cost}</b>`;
    showRedPoint(this.btnUpLv, playerData.skill.getSkillUpLvRed(Id));
  }

  // Raising

  onclickButton(_event: unknown, data: string): void {
    const button = Number(data);
    if (button === Button.raise) void this.onUpgradeLv();
    else if (button === Button.video) this.openVideo();
    else if (button === Button.reset) this.onReset();
  }

  openLvInfo(): void {
    viewManage.open(DRD.viewObject.hero_skilldetails_upgrade, view => view.init(this.data));
  }

  /** A long press asks for the next level before the last one is answered, so what is under way counts as done. */
  async onUpgradeLv(isLongPress = false): Promise<void> {
    const { bag, skill } = playerData;
    const { data, idList } = this;
    const { Id: id } = data;
    const owned = skill.getSkillLV(id);
    const waiting = this.#underWay.get(id) ?? 0;
    const level = owned + waiting;
    let cost = 0;
    // Unanswered levels have not been taken from the bag yet, so their price is added to that of
    // the new one. At level 5 with 2 waiting, the rows of levels 5, 6 and 7 are summed.
    for (let step = owned; step <= level; step++) cost += costOf(id, step);
    const star = skill.getSkillStar(id);
    if (owned === 0) this.#refuse('该技能暂未获得！');
    else if (level >= sysData.sysSkill.getSkillMaxLevel(id, star)) this.#refuse('该技能已满级！');
    else if (bag.getAmount(MATERIAL) < cost) {
      // Otherwise a held button would open the window again at every further step.
      this.#letGo();
      showPropSourceView(MATERIAL);
    } else {
      if (level < HINT_UNTIL && !isLongPress) viewManage.showTips('长按可自动升级');
      // Counted before the wait, so that the next step of a long press already sees this request.
      this.#underWay.set(id, waiting + 1);
      const isRaised = await levelUp(id, idList);
      // Read anew, since other requests for the skill may have started or ended during the wait;
      // writing back `waiting` would lose them. A refused level is taken off as well.
      this.#underWay.set(id, this.#underWay.get(id)! - 1);
      // The player may have turned to another skill.
      if (!isRaised || !this.valid || this.data.Id !== id) return;
      this.updateView();
      // Must follow updateView, which clears the effect holders through showSkill.
      this.playEffects(this.levelUpEffect);
    }
  }

  #refuse(why: string): void {
    // Without this, a button still held would bring the same tip about every 0.3 seconds.
    this.#letGo();
    viewManage.showTips(why);
  }

  // Holding the button

  #pressed = (): void => {
    this.#press = { held: 0, sinceLevel: 0, isLong: false };
    this.btnUpLv.setScale(0.95);
  };

  #moved = ({ x, y, startX, startY }: TouchEvent): void => {
    // Measured in a straight line from where the touch began: 60 across and 90 up make about 108,
    // which ends the press.
    if (Math.hypot(x - startX, y - startY) > AWAY) this.#letGo();
  };

  #released = (): void => {
    // Has to be read before #letGo drops the press. It is false after a long press, and also when
    // the finger strayed and the press is already null, so neither adds a level on release.
    const isTap = this.#press?.isLong === false;
    this.#letGo();
    if (isTap) void this.onUpgradeLv();
  };

  #letGo = (): void => {
    this.#press = null;
    this.btnUpLv.setScale(1);
  };

  override update(dt: number): void {
    const press = this.#press;
    if (!press || !this.btnUpLv.activeInScene) return;
    press.held += dt;
    press.sinceLevel += dt;
    // Both times run from the touch, so the first level comes after 1 second. From then on only
    // sinceLevel starts over, and levels follow at about 1.3, 1.6 and 1.9 seconds, each at the
    // first frame past its time.
    if (press.held < LONG_PRESS || press.sinceLevel < this.gapTime) return;
    press.sinceLevel = 0;
    press.isLong = true;
    void this.onUpgradeLv(true);
  }

  // Guide

  /** First the panel, then the button. */
  guideMask = (): void => {
    // Steps 6 and 7 belong to this panel. The tap at 6 stores 7 and schedules this method again;
    // the tap at 7 stores 8, brings the real button back and passes on to the host's guideMask.
    const step = playerData.guideData[GuideType.Skill];
    if (guideMask()?.isGuide) return;
    if (step === 6) {
      const tapped = () => {
        playerData.setGuideData(GuideType.Skill, 7);
        this.scheduleOnce(this.guideMask);
      };
      pointAt(this.guideNode, { view: this._view, desId: 50, rectId: 5, tapped });
    } else if (step === 7) {
      this.#showGuideButton(true);
      const tapped = () => {
        playerData.setGuideData(GuideType.Skill, 8);
        this.scheduleOnce(() => {
          this.#showGuideButton(false);
          this._view?.guideMask();
        });
      };
      // When the guide cannot point there, no tap will follow to restore the real button, so it is
      // put back at once.
      if (!pointAt(this.btnUpLvGuide, { view: this._view, tapped })) this.#showGuideButton(false);
    }
  };

  #showGuideButton(isShown: boolean): void {
    this.btnUpLvGuide.active = isShown;
    this.btnUpLv.active = !isShown;
  }
}

/**
 * The row of a level holds the price of leaving it for the next; without a row the price is 0.
 */
const costOf = (id: number, level: number): number =>
  sysData.sysSkill.findByIdSkilllV(id, level, playerData.skill.getSkillStar(id))?.consume ?? 0;

function attrText(id: number, level: number): string {
  const [attr] = sysData.sysSkill.findByIdSkillAttr(id, level);
  return attr ? revealNum(attr.id, attr.num) : '0';
}
