/*
 * Lets the player fill in stones and spare pieces, shows the resulting chance and sends the
 * refining attempt. `refresh` looks up the table row for the present level and hands it to the
 * material cells, whose callbacks use it to check limits and recompute the chance. What is chosen
 * is kept in the shared player data, in the same maps that strengthening uses. After a reply the
 * choice is cleared and the result stored, and then the success or the failure view opens.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { BaseAttrItemSecond } from '#features/equipment/stats/attr-items';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { WHOLE } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { Choice, HolyEquipItem, kindRecord } from '../cells/holy-equip-item';
import type { RefineRow } from '../rows';
import { HolyPage } from './holy-page';

/** Row of the window-tips table: whether to try although it can fail. */
const UNCERTAIN = 160_001;

/** Raises the refine level of a worn piece of the highest quality, with some luck and at the cost of others. */
export class HolyRefinePage extends HolyPage {
  refine = ref(Node);
  empty = ref(Node);
  refineLv = ref(Label);
  refineNextLv = ref(Label);
  grade_next = ref(Node);
  limitLv = ref(Label);
  limitNextLv = ref(Label);
  limit_next = ref(Node);
  /** While the piece can still be refined. */
  normalNode = ref(Node);
  txtMax = ref(Node);
  success_rate = ref(Label);
  refine_pro = ref(ProgressBar);
  item_num = ref(RichText);
  holy_num = ref(RichText);
  prop_item = ref(HolyEquipItem);
  refineScr = ref(ScrollView);
  holyItem = ref(Prefab);
  noPieces = ref(Node);
  /** What the next level adds. */
  node_tips = ref(Node);
  refineBase = ref(RowList);
  refineRarity = ref(RowList);
  #list: XScrollView | null = null;
  /**
   * Both ways to start an attempt, the direct one and the confirmed one, go through this single
   * wrapper.
   */
  #send = oneAtATime(() => this.requestRefine());

  protected get list() {
    return this.refineScr;
  }

  /**
   * Stops early twice: without a fitting piece only the empty state is shown, and at the highest
   * level neither materials nor next values are filled in.
   */
  refresh(): void {
    const { holyEquipData } = playerData;
    const { sysHolyEquip } = sysData;
    // The tips are filled only on opening, so they are closed here rather than left with values of
    // another level or position.
    this.node_tips.active = false;
    const isFit = holyEquipData.isEquipedHighestQuality(this.position);
    this.refine.active = isFit;
    this.empty.active = !isFit;
    if (!isFit) return;
    const level = this.#level;
    // The row describes the step from this level to the next; if there is none, the piece is at
    // its highest level.
    const row = sysHolyEquip.getHolyRefineCfg(level);
    const isMax = row === undefined;
    for (const node of [this.normalNode, this.grade_next, this.limit_next]) node.active = !isMax;
    this.txtMax.active = isMax;
    this.refineLv.text = String(level);
    // A row holds the bonus after its step, so the present one is in the row before. At level 3
    // the current limit comes from row 2 and the next from row 3; at level 0 it falls back to 0.
    this.limitLv.text = String(sysHolyEquip.getHolyRefineCfg(level - 1)?.addStrLevelCap ?? 0);
    if (!row) return;
    this.refineNextLv.text = String(level + 1);
    this.limitNextLv.text = String(row.addStrLevelCap);
    this.#showMaterials(row);
    this.#updateRefineView(row);
  }

  get #level(): number {
    return playerData.holyEquipData.getHolyRefineLvByPos(this.position);
  }

  #showMaterials(row: RefineRow): void {
    const { holyEquipRefinePop } = sysData.sysHolyEquip.holyParameter;
    this.#fill(this.prop_item, kindRecord(holyEquipRefinePop), row.propsNumber, row);
    const pieces = playerData.holyEquipData.getRefineBagsByRefineLv(this.#level);
    // The least valuable come first: by refine level, then by fight score among equals.
    pieces.sort(({ sort: a }, { sort: b }) => a.refineLv - b.refineLv || a.fight - b.fight);
    this.noPieces.active = pieces.length === 0;
    this.#list ??= new XScrollView(this.refineScr);
    this.#list.showRows(pieces, this.holyItem, HolyEquipItem, (cell, { info }) =>
      this.#fill(cell, info, row.holyEquipNumer, row),
    );
  }

  /**
   * The callback keeps the `row` it was filled with, so the cells have to be filled again after
   * the level changes, which `refresh` does.
   */
  #fill(cell: HolyEquipItem, record: ReturnType<typeof kindRecord>, limit: number, row: RefineRow): void {
    cell.setData2(record, this.refineScr, limit);
    cell.selectCallBack = choice => {
      // Taking back is possible at any time. Adding is checked in order against the limit of the
      // attempt, the amount at hand and the chance so far. The chance is tested before the
      // addition, so at 90% a piece worth 20% is still accepted and leads to 110%.
      if (choice === Choice.remove) cell.onStrengthReduceTouch();
      else if (cell.isRefineLimitAdd()) viewManage.showTips('填充精炼道具已达上限');
      else if (cell.isLimitNum()) viewManage.showTips('道具不足！');
      else if (this.#chance(row) >= WHOLE) viewManage.showTips('精炼概率已达100%');
      else cell.onStrengthTouch();
      this.#updateRefineView(row);
    };
  }

  get #stones(): number {
    const { holyEquipRefinePop } = sysData.sysHolyEquip.holyParameter;
    // Strengthening puts its stones into this map too, which is why the screen clears it when
    // refining is entered or left.
    return playerData.holyEquipData.strengthCost.get(holyEquipRefinePop) ?? 0;
  }

  /** Of what is chosen. More than certain is possible. */
  #chance({ propProbability, Probability }: RefineRow): number {
    const { holyEquipData } = playerData;
    // A piece counts by its own refine level. Two stones at 5,000 and one piece whose entry is
    // 10,000 add up to 20,000. An unknown piece is treated as level 0, and a level without an
    // entry adds nothing.
    const chanceOf = (id: number) =>
      Probability[holyEquipData.getHolyEquipByUniqueId(id)?.refine_lv ?? 0] ?? 0;
    const pieces = [...holyEquipData.holyEquipIds.keys()];
    return pieces.reduce((sum, id) => sum + chanceOf(id), this.#stones * propProbability);
  }

  #updateRefineView(row: RefineRow): void {
    const chance = this.#chance(row);
    this.refine_pro.progress = chance / WHOLE;
    this.success_rate.text = sysData.sysHolyEquip.getRefineRateDesc(chance);
    const count = (word: string, chosen: number, most: number) =>
      `<b>${word}填充：<color=#669837>${chosen}</color>/${most}</b>`;
    this.item_num.text = count('道具', this.#stones, row.propsNumber);
    this.holy_num.text = count('神装', playerData.holyEquipData.holyEquipIds.size, row.holyEquipNumer);
  }

  /** Shows or hides what the next level adds. */
  onClickAttributes(): void {
    this.node_tips.active = !this.node_tips.active;
    // Everything below is worked out only when the tips open, not when they close.
    if (!this.node_tips.active) return;
    const { holyEquipData } = playerData;
    const now = holyEquipData.getHolyBaseAttrAndRareAtt(
      this.position,
      holyEquipData.getHolyEquipByPos(this.position),
    );
    const gains = holyEquipData.getRefineNextAttrsByPos(this.position);
    const before = holyEquipData.getRefineInfoByPosAndLv(this.position, this.#level).base;
    this.refineBase.showRows(now.base, BaseAttrItemSecond, (line, pair, i) => {
      const [id, next = 0] = gains.base[i] ?? [];
      // The base values for the next level are totals, so what the present level already gives is
      // taken off: 150 next and 100 now show a gain of 50. The lists are matched by index and need
      // the same order. The rare gains below are shown as they come.
      line.updateUI(pair, id ? [id, next - (before[i]?.[1] ?? 0)] : null);
    });
    this.refineRarity.showRows(now.rare, BaseAttrItemSecond, (line, pair, i) =>
      line.updateUI(pair, gains.rare[i]),
    );
  }

  async onClickRefine(): Promise<void> {
    const row = sysData.sysHolyEquip.getHolyRefineCfg(this.#level);
    if (!row) return;
    const chance = this.#chance(row);
    // Stones alone are not enough; at least one piece has to go in. A certain attempt is sent at
    // once, any other asks first and names the chance.
    if (playerData.holyEquipData.holyEquipIds.size === 0) viewManage.showTips('至少填充1件神装！');
    else if (chance >= WHOLE) await this.#send();
    else
      confirmByTips(UNCERTAIN, () => void this.#send(), {
        values: [sysData.sysHolyEquip.getRefineRateDesc(chance)],
      });
  }

  async requestRefine(): Promise<void> {
    // Taken before waiting, because the player may choose another position before the reply
    // arrives.
    const { position } = this;
    const chosen = playerData.holyEquipData;
    const primaryKey = chosen.getHolyEquipByPos(position);
    const num = this.#stones;
    const reply = await gameApi.askOnce(GameRoute.connector_holyEquipHandler_onHolyEquipRefine, {
      primaryKey,
      ...(num > 0 && { num }),
      holyEquip: [...chosen.holyEquipIds.keys()],
    });
    // Without a reply nothing is stored, and the choice stays for another try.
    if (!reply) return;
    const { old_lv = 0, new_lv = 0, costList } = reply;
    const { bag, holyEquipData } = playerData;
    // The choice belonged to this attempt, so it must not carry over into the next one.
    holyEquipData.clearChoice();
    void bag.resultData(costList);
    holyEquipData.updateHolyRefineData(position, primaryKey, old_lv, new_lv);
    // Only a higher level counts as success. If the reply leaves out both levels, they are 0 and
    // the failure view opens.
    if (new_lv > old_lv) {
      void audioManage.playOneShot('sound/sound_12');
      viewManage.shortLoad('view/holy_equip/refine_success', view => {
        view.show();
        view.initView(position, old_lv, new_lv);
      });
    } else {
      void audioManage.playOneShot('sound/sound_9');
      viewManage.open('view/holy_equip/refine_fail');
    }
  }
}
