import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { Component } from '#engine/component';
import { ParticleView } from '#engine/motion/particles';
import { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { settings } from '#settings';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { setNumScale, WHOLE } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { SkillCardItem } from '../cells/skill-card-item';
import { isAtStart, onResetSkillStar } from './skill-reset';
import { SkillTag } from './skill-tag';

interface VideoView extends ViewObject {
  setSkill(id: number): void;
}

/** The host of the panels. */
export interface SkillPanelHost extends ViewObject {
  guideMask(): void;
}

/** How large the card stands on a screen of that height. */
const cardScales = [
  { height: 1700, scale: 1.9 },
  { height: 1553, scale: 1.5 },
  { height: 0, scale: 1 },
];

/** The value of an effect at a level and a star. */
export function effectText(id: number, level: number, star: number): string {
  const effect = sysData.sysSkill.findByIdSkilllV(id, level, star)?.effect?.[1] ?? 0;
  return setNumScale(effect / WHOLE, 0);
}

/** The text of a skill with that value; `#{2}` stands for nothing here. */
export const describe = ({ txt = '' }: SkillRow, value: string): string =>
  txt.replace('#{1}', value).replace('#{2}', '');

/** Shows one skill of a list as a large card; what it costs to raise it is up to the page. */
export abstract class SkillPanel extends Component {
  skillCard = ref(SkillCardItem);
  /** For effects behind and before the card. */
  skillCardBack = ref(Node);
  skillCardFront = ref(Node);
  cardNode = ref(Node);
  btnLeft = ref(Node);
  btnRight = ref(Node);
  btnReset = ref(Node);
  btnVideo = ref(Node);
  typeNodes = refs(SkillTag);
  curDesc = ref(RichText);
  cdLabel = ref(Label);
  /** What the guide explains first. */
  guideNode = ref(Node);

  /** Hears of the entry that the player has turned to. */
  callBack: ((index: number) => void) | null = null;
  curIdx = 0;
  /** Entries of one or two skills. */
  skillList: readonly (readonly number[])[] = [];
  data!: SkillRow;
  idList: readonly number[] = [];
  protected _view: SkillPanelHost | null = null;

  override onEnable(): void {
    this.cardNode.setScale(cardScales.find(({ height }) => screen.visibleHeight >= height)!.scale);
  }

  initView(index: number, entries: readonly (readonly number[])[], view: SkillPanelHost): void {
    this.curIdx = index;
    this.skillList = entries;
    this._view = view;
    this.updateView();
  }

  getCurIdx(): number {
    return this.curIdx;
  }

  abstract updateView(): void;

  /** Returns the star that the card shows. */
  protected showSkill(): number {
    const { sysSkill } = sysData;
    const { skill } = playerData;
    this.idList = this.skillList[this.curIdx] ?? [];
    const row = sysSkill.findById(this.idList[0] ?? 0)!;
    const star = sysSkill.shownStar(row.Id, skill.getSkillStar(row.Id));
    this.data = row;
    this.skillCard.setData(row, this.idList);
    this.skillCard.showStarNode(star);
    this.btnLeft.active = this.curIdx > 0;
    this.btnRight.active = this.curIdx < this.skillList.length - 1;
    this.btnReset.active = !isAtStart(row);
    this.btnVideo.active = settings.hasFilms;
    this.cdLabel.text = `${sysSkill.getSkillStarCfg(row.Id, star)?.skillCd ?? row.skillCd}s`;
    for (const [i, tag] of this.typeNodes.entries()) tag.setData(row.label?.[i]);
    for (const holder of [this.skillCardBack, this.skillCardFront]) holder.destroyAllChildren();
    return star;
  }

  /** As the player has it, or what the first level would bring. */
  protected get effect(): string {
    const { Id } = this.data;
    const level = playerData.skill.getSkillLV(Id);
    const star = sysData.sysSkill.shownStar(Id, playerData.skill.getSkillStar(Id));
    return level > 0 ? effectText(Id, level, star) : `+${effectText(Id, 1, star)}`;
  }

  /** 1 is the entry before, 2 the next one. */
  onClickChange(_event: unknown, way: string): void {
    const index = this.curIdx + (Number(way) === 1 ? -1 : 1);
    if (!this.skillList[index]) return;
    this.curIdx = index;
    this.updateView();
    this.callBack?.(index);
    overallEventTarget.emit('UpdateSkillTabRedPoint', { type: RedPointType.skill });
  }

  protected openVideo(): void {
    viewManage.open(DRD.viewObject.activitySailVideo, (view: VideoView) => view.setSkill(this.data.Id));
  }

  protected onReset(): void {
    const { idList } = this;
    onResetSkillStar(this.data, () => {
      if (this.valid) this.updateView();
      overallEventTarget.emit('SkillUp', [...idList]);
    });
  }

  /** The first effect plays behind the card, the second before it. */
  protected playEffects(effects: readonly Prefab[]): void {
    for (const [i, holder] of [this.skillCardBack, this.skillCardFront].entries()) {
      holder.destroyAllChildren();
      const prefab = effects[i];
      if (!prefab) continue;
      const effect = instantiate(prefab);
      effect.active = true;
      holder.addChild(effect);
      for (const particles of effect.getComponentsInChildren(ParticleView)) particles.play();
    }
  }
}
