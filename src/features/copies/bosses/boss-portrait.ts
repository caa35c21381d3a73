/*
 * Shows a boss by his id: his tags and their explanations at once, his model when it has loaded. A
 * later init can overtake a load, so a model is checked again before it is placed. While the
 * explanation is open, the portrait listens to touches on the shared node of viewManage, and it
 * must give that up when it closes or is disabled.
 */
import { MonsterType } from '#battle/field/monster-rows';
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { clipsOf } from '#engine/motion/node-animation';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import type { TouchEvent } from '#engine/touch';
import { Label } from '#engine/ui/label';
import { beginLoad } from '#state/latest-load';
import { getOtherPlayerModel } from '#state/player/looks';
import { sysData } from '#state/sys-data';
import { getPosHaveNode, loadUIRole, loadUItBossModel, setLayer } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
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
    // The same boss again keeps his model and starts no second load.
    if (this.#monsterId === monsterId) return;
    this.#monsterId = monsterId;
    // An entry holds a kind, a word and a description. The first two make the tag, and the
    // descriptions become the lines of one text; without entries it is empty, and a tap opens
    // nothing.
    const tags = sysData.sysMonster.findMonsterById(monsterId)?.bossDesc ?? [];
    showRows(this.boss_tag_content, this.tag, tags, BossTag, (tag, [kind, text]) =>
      tag.init(text, this.boss_tag_bg_spf[kind === '1' ? 0 : 1]!),
    );
    this.boss_tag_tips.text = tags.map(([, , description]) => description).join('\n');
    void this.#showModel(monsterId);
  }

  async #showModel(monsterId: number): Promise<void> {
    const { bossNode } = this;
    // The former boss goes at once, not only when the next one has loaded.
    bossNode.destroyAllChildren();
    const isWanted = beginLoad(bossNode);
    const { monsterType, roleType = 1, skins } = sysData.sysMonster.findMonsterById(monsterId) ?? {};
    // A hero is built from the looks of a player and put into bossNode by the loader, so the
    // position and scale below are for the other monsters only.
    if (monsterType === MonsterType.hero) {
      await loadUIRole(getOtherPlayerModel(roleType, skins), bossNode);
      return;
    }
    const model = await loadUItBossModel(monsterId);
    if (!model) return;
    // The portrait may be gone or may want another boss by now. This model has no parent yet, so
    // it has to be destroyed here.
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

  /**
   * The listener sits on a node outside the portrait, so it has to be taken off here.
   */
  override onDisable(): void {
    this.#explain(false);
  }

  onclickTags(): void {
    this.#explain(!this.tagTipsNode.active && this.boss_tag_tips.text !== '');
  }

  #explain(isShown: boolean): void {
    this.tagTipsNode.active = isShown;
    // Taken off first in either case, so that showing twice does not leave two listeners.
    viewManage.node.off('touch-first', this.#touched);
    if (isShown) viewManage.node.on('touch-first', this.#touched);
  }

  /** A tap elsewhere closes the explanation, and does its own work. */
  #touched = (event: TouchEvent): void => {
    // A touch that hit nothing but the root is let through.
    if (event.target === viewManage.node) event.swallow = false;
    // A touch on the area of the tags does not close the text: onclickTags would then find it
    // hidden and open it again.
    const isElsewhere = !getPosHaveNode(this.boss_tag_content.parent!, event);
    if (event.phase === 'start' && isElsewhere) this.#explain(false);
  };
}
