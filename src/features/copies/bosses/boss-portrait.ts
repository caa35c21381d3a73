import { MonsterType } from '#battle/field/monster-rows';
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { clipsOf } from '#engine/motion/node-animation';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { beginLoad } from '#state/latest-load';
import { getOtherPlayerModel } from '#state/player/looks';
import { sysData } from '#state/sys-data';
import { loadUIRole, loadUItBossModel, setLayer } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { BossTag } from './boss-tag';

/** Of a display model, to the units of the interface. */
const MODEL_SCALE = 100;

/** A boss on his stone, with a word for each thing that he can do; a tap explains them. */
export class BossPortrait extends Component {
  bossNode = ref(Node);
  boss_tag_content = ref(Node);
  tag = ref(Prefab);
  /** Of strengths, and of all else. */
  boss_tag_bg_spf = refs(SpriteFrame);
  boss_tag_tips = ref(Label);
  tagTipsNode = ref(Node);
  modelScale = MODEL_SCALE;
  #monsterId = 0;

  override onLoad(): void {
    this.tagTipsNode.active = false;
  }

  init(monsterId: number): void {
    if (this.#monsterId === monsterId) return;
    this.#monsterId = monsterId;
    const tags = sysData.sysMonster.findMonsterById(monsterId)?.bossDesc ?? [];
    showRows(this.boss_tag_content, this.tag, tags, BossTag, (tag, [kind, text]) =>
      tag.init(text, this.boss_tag_bg_spf[kind === '1' ? 0 : 1]!),
    );
    this.boss_tag_tips.text = tags.map(([, , description]) => description).join('\n');
    void this.#showModel(monsterId);
  }

  async #showModel(monsterId: number): Promise<void> {
    const { bossNode } = this;
    bossNode.destroyAllChildren();
    const isWanted = beginLoad(bossNode);
    const { monsterType, roleType = 1, skins } = sysData.sysMonster.findMonsterById(monsterId) ?? {};
    if (monsterType === MonsterType.hero) {
      await loadUIRole(getOtherPlayerModel(roleType, skins), bossNode);
      return;
    }
    const model = await loadUItBossModel(monsterId);
    if (!model) return;
    if (!bossNode.valid || !isWanted()) {
      model.destroy();
      return;
    }
    setLayer(model, bossNode);
    bossNode.addChild(model);
    clipsOf(model)?.play('idle');
    const { pos, scale } = sysData.sysCopy.getSLBossPosAndScale(monsterId);
    model.setPosition(...pos);
    const [x, y, z] = scale;
    model.setScale(x * this.modelScale, y * this.modelScale, z * this.modelScale);
  }

  onclickTags(): void {
    this.tagTipsNode.active = !this.tagTipsNode.active && this.boss_tag_tips.text !== '';
  }
}
