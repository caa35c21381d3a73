/*
 * Shows the chosen relic with its talent and the level of its slot, and lets the player put it on
 * or strengthen the slot. `show` must come first, because the actions use the relic and plan it
 * stores. Both actions ask the server, then update the local data, then emit events, one of which
 * brings the upgrade view back to `show`. The level belongs to the slot and the star to the relic,
 * so another relic in the same slot keeps the level.
 */
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setNodeGray, setSprite, showPropSourceView, showRedPoint } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { Price } from '#ui/kit/price';
import { viewManage } from '#ui/views/view-manage';
import { ReliqueStarItem } from '../cells/relique-star-item';
import type { RelicRow } from '../rows';
import { sameForAll, talentText } from '../talent-text';
import { ReliqueTalentDetails } from './relique-talent-details';

const sys = () => sysData.sysRelique;

/** Puts a relic on, and strengthens its slot. */
export class StrengthenPage extends Component {
  relique_name = ref(Label);
  relique = ref(Medallion);
  txt_level = ref(Label);
  upgradeStar = ref(ReliqueStarItem);
  talentName = ref(Label);
  skill_desc = ref(RichText);
  attr_desc = ref(RichText);
  /** Both buttons of a relic that the player owns. */
  btn_node = ref(Node);
  btn_uplv = ref(Price);
  btn_goto = ref(Node);
  btn_puton = ref(Node);
  txt_puton = ref(Label);
  talents = ref(ReliqueTalentDetails);
  relic!: RelicRow;
  planId = 0;
  /** The player goes elsewhere. */
  left: () => void = () => {};
  /**
   * Strengthening and putting on share this one gate, so neither runs while the other waits for
   * its answer.
   */
  #send = oneAtATime((run: () => Promise<void>) => run());

  /**
   * Read from the plan on demand, so it is right again as soon as the plan changes. It needs
   * `relic` and `planId` to be set.
   */
  get #worn(): number {
    return playerData.reliqueData.getReliqueGroup(this.planId)[this.relic.type - 1] ?? 0;
  }

  show(row: RelicRow, planId: number): void {
    this.relic = row;
    this.planId = planId;
    const { reliqueData } = playerData;
    const isActive = reliqueData.isReliqueActive(row.id);
    // `#worn` reads the two fields stored above, so this cannot move ahead of them.
    const isWorn = row.id === this.#worn;
    const level = reliqueData.getReliqueLV(row.type);
    const star = reliqueData.getReliqueStarLv(row.id);
    this.relique_name.text = row.name;
    this.relique_name.color = sysData.sysEquip.fingColorId(row.quality)?.colour ?? '#543222';
    this.relique.quality = isActive ? row.quality : 0;
    void setSprite(this.relique.icon, DRD.icon.relique + row.icon);
    this.txt_puton.text = isWorn ? '已装备' : '装备';
    setNodeGray(this.btn_puton, isWorn);
    this.btn_goto.active = !isActive;
    this.btn_node.active = isActive;
    this.upgradeStar.node.active = isActive;
    this.upgradeStar.setData(star);
    this.txt_level.text = isActive ? `共鸣等级：${level}` : '未获得';
    // A relic that is not owned has star 0; the texts then describe star 1, so the player sees
    // what it would bring.
    this.talentName.text = `${sys().getReliqueStarCfg(row.id, Math.max(1, star))?.skillLv ?? 1}级天赋:`;
    this.skill_desc.text = talentText(row.id, Math.max(1, star));
    this.talents.initView(row.id);
    // Level 0 is raised to 1 for the same reason, while the label above keeps the true level.
    this.#showLevel(row.type, Math.max(1, level), isActive);
    showRedPoint(this.btn_uplv.node, reliqueData.getCanUpgradeFuwenRed(row.type, row.id));
    const canWear = reliqueData.getReliqueCanEquipedRed(planId, row.type, row.id);
    showRedPoint(this.btn_puton, canWear || reliqueData.getHighQualityRedByReliqueId(row.type, row.id));
  }

  #showLevel(slot: number, level: number, isActive: boolean): void {
    const now = sys().getReliqueStrengthCfg(slot, level);
    const next = sys().getReliqueStrengthCfg(slot, level + 1);
    if (!now) return;
    // The last level has no next row, and a relic that is not owned cannot be strengthened from
    // here. In both cases the gain and the button disappear.
    const canRise = !!next && isActive;
    const { names, value } = sameForAll(now.attr);
    // The bracket shows the next row's value as it stands: a next value of 20 reads +20.
    const gain = canRise ? `<color=#7EC315>(下级+${sameForAll(next.attr).value})</color>` : '';
    this.attr_desc.text = `<color=#493024>${names}+${value}</color>${gain}`;
    this.btn_uplv.node.active = canRise;
    // `consume` is a pair of item and amount, spread into the two arguments of the price.
    this.btn_uplv.show(...now.consume);
  }

  onclickUpgrade(): Promise<void> {
    return this.#send(() => this.onUpgrade());
  }

  async onUpgrade(): Promise<void> {
    const { reliqueData, bag } = playerData;
    const { type } = this.relic;
    // The row of the present level holds the price of the next one, as the button shows it.
    // Without a row nothing is sent.
    const row = sys().getReliqueStrengthCfg(type, reliqueData.getReliqueLV(type));
    if (!row) return;
    const [itemId, amount] = row.consume;
    if (bag.getAmount(itemId) < amount) {
      showPropSourceView(itemId);
      return;
    }
    const reply = await gameApi.reliqueApi.strengthen(type);
    if (!reply) return;
    // The new level comes from the server's answer and is not counted up here, unlike the star on
    // the other page.
    reliqueData.updateReliqueLV(type, reply.newLv ?? 0);
    void bag.resultData(reply.consumeItems);
    void audioManage.playOneShot('sound/sound_12');
    overallEventTarget.emit('ReliqueAllGroupInfo');
    overallEventTarget.emit('AttrChange');
    // The page may have been closed while the request ran, so the animation starts only if it
    // still exists.
    if (this.valid) tween(this.relique.node).to(0.1, { scale: 1.2 }).to(0.2, { scale: 1 }).start();
  }

  onclickPutOn(): Promise<void> {
    return this.#send(() => this.#putOn());
  }

  async #putOn(): Promise<void> {
    const { reliqueData, attr } = playerData;
    const { planId } = this;
    const { type, id } = this.relic;
    // Ends quietly for a relic that is not owned or already sits in the slot, so no request is
    // wasted.
    if (!reliqueData.isReliqueActive(id) || id === this.#worn) return;
    const before = reliqueData.getReliqueGroup(planId);
    // `with` returns a new list, so the plan held by the client stays as it was until the server
    // agrees. Relic 13 of type 4 goes to index 3 and the other slots keep theirs.
    const relics = before.with(type - 1, id);
    if (!(await gameApi.reliqueApi.putOnRelique(planId, relics))) return;
    reliqueData.updateGroupData(planId, relics);
    // Only the plan in use counts for the hero's score; a change to another plan is just stored.
    if (planId === reliqueData.reliqueData.setGroupId) {
      const isFirst = before[type - 1] === 0;
      // Filling an empty slot makes its levels count: at level 3 the list is [1, 2, 3] and the
      // three worths are added up. Replacing a relic gives an empty list and so adds 0, since the
      // slot's levels counted already.
      const levels = Array.from({ length: isFirst ? reliqueData.getReliqueLV(type) : 0 }, (_, i) => i + 1);
      const worth = (level: number) => sys().getReliqueStrengthCfg(type, level)?.ComatRef ?? 0;
      // Another talent may have another worth, which only the server knows.
      attr.addOrreduce(levels.reduce((sum, level) => sum + worth(level), 0));
    }
    void audioManage.playOneShot('sound/sound_12');
    // The plan is already updated here, so listeners find the new relic when they redraw icons,
    // buffs and attributes.
    for (const event of [
      'ReliqueAllGroupInfo',
      'ChangeFuncIcon',
      'ChangeBuffEffect',
      'PetUpAll',
      'AttrChange',
    ] as const)
      overallEventTarget.emit(event);
  }

  onClickGoto(): void {
    viewManage.shortLoad(DRD.viewObject.reliqueLuckyDraw, view => {
      view.show();
      // Called once the draw view has loaded and is shown, so the upgrade view does not close
      // before its successor is there.
      this.left();
    });
  }
}
