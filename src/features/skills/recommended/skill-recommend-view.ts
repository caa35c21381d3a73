/*
 * Shows sets of skills for the player's career, each with its next reward and a button that
 * deploys it. initView builds one SkillRecommendItem for each row, and an item draws itself again
 * after a claim. Claiming and deploying both wait for the server before the player's data change.
 * The view closes on SkillUsedAll, and it reports the red dots anew when it is destroyed.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import type { RecommendRow } from '../rows';
import { tellSkillRed } from '../skill-levels';
import { RecommendSkillItem } from './recommend-skill-item';

/** Skills that go well together, and a reward for having them. */
export class SkillRecommendItem extends Component {
  skills = refs(RecommendSkillItem);
  count = ref(Label);
  reward = ref(PropItem);
  claimButton = ref(Node);
  deployButton = ref(Node);
  /** All rewards have been taken. */
  doneMark = ref(Node);
  #row!: RecommendRow;

  setData(row: RecommendRow): void {
    const { skill } = playerData;
    this.#row = row;
    for (const [i, item] of this.skills.entries()) {
      const id = row.position[i];
      // Item nodes beyond the end of the set are hidden, so a set may have fewer skills than the
      // item has room for.
      item.node.active = id !== undefined;
      if (id) item.setData(id);
    }
    const owned = row.position.filter(id => skill.getSkillLV(id) > 0).length;
    const paid = skill.getSkillCollectGets(row.id);
    // The first step above what was already paid. With steps at 2 and 4 and 2 paid, this is the
    // step at 4; it relies on the steps rising.
    const next = row.award.find(([need = 0]) => need > paid);
    // Once all steps are paid the last reward stays visible, marked as taken; a row without
    // rewards falls back to zeros.
    const [need = 0, itemId = 0, amount = 0] = next ?? row.award.at(-1) ?? [];
    const wanted = next ? need : row.position.length;
    // Capped at the goal: 5 owned with a goal of 4 reads 4/4. After the last step the goal is the
    // size of the set.
    this.count.text = `已拥有 ${Math.min(owned, wanted)}/${wanted}`;
    this.reward.setData({ itemId, amount });
    this.reward.setGetIcon(!next);
    this.doneMark.active = !next;
    this.claimButton.active = next !== undefined;
    showRedPoint(this.claimButton, skill.getSkillRecommendRed(row.id));
  }

  async onClickClaim(): Promise<void> {
    const { skill, bag } = playerData;
    const { id, award } = this.#row;
    // A function rather than a value, because the amount paid can change during the request and is
    // looked up again after it.
    const next = () => award.find(([need = 0]) => need > skill.getSkillCollectGets(id));
    if (!next() || !skill.getSkillRecommendRed(id)) {
      viewManage.showTips('拥有的技能数量不足');
      return;
    }
    const reply = await gameApi.askOnce(GameRoute.connector_skillNewHandler_getCollectReward, { id });
    // Without a reply nothing is booked and the step stays open.
    if (!reply) return;
    // While the request waited for a new connection, the one before it may have turned out to be granted.
    skill.collectGets[id] = next()?.[0] ?? skill.getSkillCollectGets(id);
    bag.showCommonReward(reply.rewards);
    tellSkillRed();
    if (this.valid) this.setData(this.#row);
  }

  /** What the player has of it, as far as there are open slots; in the others stay the skills that stood there. */
  async onClickDeploy(): Promise<void> {
    const { skill } = playerData;
    const { skillGroupId: group } = skill.skilldata;
    const before = skill.getSkillGroup(group);
    // Each skill becomes an entry of its own, so bestOwned does not have to choose between two of
    // them.
    const chosen = sysData.sysSkill.bestOwned(this.#row.position.map(id => [id]));
    if (chosen.length === 0) viewManage.showTips('暂无技能可上阵');
    else if (chosen.every(id => before.includes(id))) viewManage.showTips('已全部上阵');
    else {
      // Skills standing behind the chosen ones come first, then the whole group again. With 1, 2,
      // 3, 4 deployed and 9, 2 chosen this gives 3, 4, 1, 2, 3, 4.
      const others = [...before.slice(chosen.length), ...before].filter(Boolean);
      // The Set keeps the first of each id: 9, 2, 3, 4, 1. With four open slots the cut leaves 9,
      // 2, 3, 4, so skill 1 makes room.
      const deployed = [...new Set([...chosen, ...others])].slice(0, sysData.sysSkill.getlockSkillPosNum());
      // Filled up with 0 to the length of the old group, as locked slots are part of the list too.
      const slots = before.map((_, i) => deployed[i] ?? 0);
      const { code } = await gameApi.skillApi.setNewSkillGroup(group, JSON.stringify(slots));
      // The group noted before the request is the one changed, even if the player has switched
      // since.
      if (code === MsgCode.OK) skill.usedSkill(group, slots);
    }
  }
}

/** Sets of skills for the player's career. It has done its work once one of them is deployed. */
export class SkillRecommendView extends HalfFullScreenView {
  content = ref(Node);
  item_pref = ref(Prefab);

  override onLoad(): void {
    overallEventTarget.onFor(this)('SkillUsedAll', () => this.close());
  }

  override onDestroy(): void {
    tellSkillRed();
  }

  override refresh(): void {
    this.initView();
  }

  initView(): void {
    const { sysHero, sysSkill } = sysData;
    // Asks for the role again on each refresh, so the list follows the player's present career.
    const rows = sysSkill.getSkillRecommendList(sysHero.getRoleCareerById(playerData.getRoleId()));
    showRows(this.content, this.item_pref, rows, SkillRecommendItem, (item, row) => item.setData(row));
  }
}
