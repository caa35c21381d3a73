/*
 * Draws one career card and passes on its taps. setData picks the label by the card's place, and
 * the colours, flag and backgrounds by the career's family, then starts loading the hero's model
 * in his own clothes. The owner sets roleId and selectCallback separately; a tap on the card
 * reports index and roleId to that callback, while a tap on the video button opens a view for the
 * stored hero.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { HeroRow } from '#features/role/sys-hero';
import { host } from '#host/current';
import { settings } from '#settings';
import { DRD } from '#state/drd';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { loadUIRoleModel } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

/** By family of careers: the text of the description and the ground behind it. */
const looks = [
  { text: '#fff1cf', ground: '#8d3b2f' },
  { text: '#e2efff', ground: '#35558f' },
  { text: '#e9ffd9', ground: '#3c6b3a' },
] as const;

/** One of the careers that wait for a new hero. */
export class ActivitySailHeroItem extends Component {
  /** By the place of the card. */
  lb_job = refs(Label);
  lb_jobDes = ref(Label);
  spr_jobDes = ref(Sprite);
  /** One for each family. */
  bg_node = refs(Node);
  bg_halo = refs(Node);
  bg_hero = refs(Node);
  bg_flag = refs(SpriteFrame);
  flag = ref(Sprite);
  model_hero = ref(Node);
  play_btn = ref(Node);
  selectCallback: ((index: number, roleId: number) => void) | null = null;
  roleId = 0;
  #index = 0;
  #hero: HeroRow | null = null;

  setData(index: number, hero: HeroRow): void {
    this.#index = index;
    this.#hero = hero;
    // The card holds a label for each place and shows just its own.
    for (const [i, label] of this.lb_job.entries()) label.node.active = i === index;
    this.lb_job[index]!.text = hero.name;
    this.lb_jobDes.text = hero.text;
    // Families count from 1, the arrays from 0: family 2 takes looks[1], the text #e2efff on the
    // ground #35558f.
    const family = hero.roleCareerRfid - 1;
    const { text, ground } = looks[family]!;
    this.lb_jobDes.color = text;
    this.spr_jobDes.color = ground;
    this.flag.frame = this.bg_flag[family] ?? null;
    for (const parts of [this.bg_node, this.bg_halo, this.bg_hero])
      for (const [i, part] of parts.entries()) part.active = i === family;
    // SkinType numbers serve as one-based places in clothes; a piece without a row gives an empty
    // model name.
    const modelOf = (part: number) =>
      sysData.sysEquip.findExteriorRefById(hero.clothes[part - 1] ?? 0)?.model ?? '';
    const { weapon, cloth } = SkinType;
    void loadUIRoleModel(DRD.model.role + modelOf(cloth), modelOf(weapon), null, this.model_hero);
    this.play_btn.active = settings.hasFilms && host.kind !== 'bytedance';
  }

  onClickItem(): void {
    this.selectCallback?.(this.#index, this.roleId);
  }

  onClickVideo(): void {
    const hero = this.#hero;
    if (!hero) return;
    viewManage.open(DRD.viewObject.activitySailVideo, view => view.setData(hero));
  }
}
