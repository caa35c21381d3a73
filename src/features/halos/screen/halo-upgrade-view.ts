/*
 * Raises the halo level with material and lets the player look through the halos of all classes
 * and wear one. The level in the player's data and the class in `select_stage` are independent:
 * `refresh` shows costs and gains of the level, while `updateHaloInfo` draws the halo of the
 * selected class. Upgrading sends a request, stores the new level and experience, and moves on to
 * a new class when one is reached. Wearing goes through the shared `wear` and then tells others
 * that the looks have changed.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { AttrPair } from '#features/equipment/rows';
import { showGains } from '#features/equipment/stats/attr-items';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getLocalStorage, revealNum, setLocalStorage, showPropSourceView, showRedPoint } from '#state/utils';
import { Plaque } from '#ui/kit/plaque';
import { Price } from '#ui/kit/price';
import { RowList } from '#ui/kit/row-list';
import { Stars } from '#ui/kit/stars';
import { viewManage } from '#ui/views/view-manage';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { wear } from '../halo-looks';
import type { HaloUpgradeRow } from '../rows';
import { HaloPage } from './halo-page';

/** "1" once the player has been here. */
const VISITED = 'is_has_enter_halo';

/**
 * Class 3 with star 2 reads 3阶2星.
 */
export const stageText = (row: HaloUpgradeRow) => `${row.class}阶${row.star}星`;

const bonusText = ([id, value]: AttrPair) =>
  `增加${revealNum(id, value, true)}${sysData.sysEquip.attrName(id)}`;

/** Levels. Each class brings another halo to wear. */
export class HaloUpgradeView extends HaloPage {
  btn_left = ref(Node);
  btn_right = ref(Node);
  btn_on = ref(Node);
  txt_on = ref(Label);
  title = ref(Plaque);
  cur_stage = ref(Label);
  next_stage_node = ref(Node);
  next_stage = ref(Label);
  star_list = ref(Stars);
  progress = ref(ProgressBar);
  txt = ref(Label);
  /** The characteristic bonus, and the next one. */
  cur_value = ref(Label);
  next_halo = ref(Node);
  next_attr = ref(Label);
  next_value = ref(Label);
  item_list = ref(RowList);
  /** The material. */
  owned = ref(QuantityItem);
  btnNode = ref(Node);
  btn_oneLev = ref(Price);
  btn_multiLev = ref(Price);
  txt_max = ref(Node);
  /** The class whose halo is shown. */
  select_stage = 1;
  cur_halo = 0;
  #send = oneAtATime((isAll: boolean) => this.#upgrade(isAll));

  override onEnable(): void {
    const { sysHalo } = sysData;
    // Opens at the class of the present level. Before the first level there is no row, and the
    // default of `initView` makes it class 1.
    this.initView(sysHalo.getNormalInfoByLv(playerData.haloData.getNormalLv())?.class);
    if (getLocalStorage(VISITED)) return;
    // Noted before the request below, so the first visit counts even if wearing doesn't succeed.
    setLocalStorage(VISITED, '1');
    // On the first visit a player who wears nothing is given the halo of class 1; one who has
    // chosen a halo keeps it.
    if (!playerData.haloData.sHaloData.use_m_id) void this.#wear(sysHalo.getNormalIdByStage(1));
  }

  initView(stage = 1): void {
    this.select_stage = stage;
    this.refresh();
  }

  refresh(): void {
    const { sysHalo } = sysData;
    const level = playerData.haloData.getNormalLv();
    const row = sysHalo.getNormalInfoByLv(level);
    if (!row) {
      this.#showBeginning();
      return;
    }
    // Missing at the last level, which is what turns the page to MAX below.
    const next = sysHalo.getNormalInfoByLv(level + 1);
    // Draws the class being looked at, which needn't be that of the level.
    this.updateHaloInfo(this.select_stage);
    this.cur_stage.text = next ? stageText(row) : 'MAX';
    this.next_stage_node.active = next !== undefined;
    this.next_stage.text = next ? stageText(next) : '';
    this.star_list.lit = row.star;
    this.cur_value.text = bonusText(row.characteristic);
    // Past the last increase the level found is one beyond the table, so its row is missing and
    // the preview is hidden.
    const better = sysHalo.getNormalInfoByLv(sysHalo.getNextNormalLv(level));
    this.next_halo.active = better !== undefined;
    if (better) {
      this.next_attr.text = `${stageText(better)}后解锁`;
      this.next_value.text = bonusText(better.characteristic);
    }
    showGains(this.item_list, row.magicList, next?.magicList ?? []);
    this.#showCosts(row, next !== undefined);
  }

  /** Before the first level there is nothing to tell but what it takes. */
  #showBeginning(): void {
    this.updateHaloInfo(this.select_stage);
    this.star_list.lit = 0;
    this.progress.progress = 0;
    this.next_stage_node.active = false;
    this.next_halo.active = false;
    showGains(this.item_list, [], []);
    this.#showMaterial(1);
  }

  /**
   * `exp` belongs to the row of the present level and is what fills it, so `n_exp` is the part
   * already there.
   */
  #showCosts({ exp }: HaloUpgradeRow, canRise: boolean): void {
    const { n_exp = 0 } = playerData.haloData.sHaloData;
    this.progress.progress = canRise ? n_exp / exp : 1;
    this.txt.text = canRise ? `${n_exp}/${exp}` : 'MAX';
    this.btnNode.active = canRise;
    this.txt_max.active = !canRise;
    // The rest is counted in items: at 40 of 100, 60 are needed.
    this.#showMaterial(exp - n_exp);
    showRedPoint(this.btn_multiLev.node, playerData.haloData.getUpLvRedPoint());
  }

  /** `needed` is what the next level takes. The second button spends as much of it as the player has. */
  #showMaterial(needed: number): void {
    const { HaloUpgrade: item } = sysData.sysHalo.haloParameter;
    this.owned.init(item, false);
    this.owned.clicked = () => this.onclickTips();
    this.btn_oneLev.show(item, 1, false);
    // With 60 needed, 25 held show 25 and 80 held show 60. With none held it still shows 1, so the
    // price is never 0.
    this.btn_multiLev.show(item, Math.max(1, Math.min(playerData.bag.getAmount(item), needed)), false);
  }

  /** The look of a class, whatever the level is. */
  updateHaloInfo(stage: number): void {
    const { sysHalo } = sysData;
    const look = sysHalo.getNormalHaloAppearanceById(sysHalo.getNormalIdByStage(stage));
    // A class without a usual look changes nothing, not even `select_stage`, so a step past either
    // end leaves the page as it is.
    if (!look) return;
    this.select_stage = stage;
    this.cur_halo = look.id;
    this.title.label.text = `${look.name} ${stage}阶`;
    this.title.quality = look.quality;
    this.drawHalo(look.id);
    // The arrows are hidden at class 1 and at the class of the last level.
    this.btn_left.active = stage > 1;
    this.btn_right.active = stage < sysHalo.getMaxNormalStage();
    // Only a halo that the player has can be put on, though the others can be looked at.
    this.btn_on.active = playerData.haloData.isLock(look.id);
    // The same button takes off the halo that is worn and puts on another.
    this.txt_on.text = playerData.haloData.sHaloData.use_m_id === look.id ? '脱下' : '幻化';
  }

  // Buttons

  onclickChange(_event: unknown, side: string): void {
    // Side '1' is the way back, any other value the way forward.
    this.updateHaloInfo(this.select_stage + (side === '1' ? -1 : 1));
  }

  async onclickPutOn(): Promise<void> {
    // Wearing 0 means taking off. While no halo is shown, `cur_halo` is 0 and the tap does
    // nothing.
    if (this.cur_halo)
      await this.#wear(playerData.haloData.sHaloData.use_m_id === this.cur_halo ? 0 : this.cur_halo);
  }

  async #wear(id: number): Promise<void> {
    if (!(await wear(id))) return;
    // The page may be gone by now, but the event below is sent all the same, since others show the
    // look too.
    if (this.valid) this.refresh();
    overallEventTarget.emit('SkinSetChange');
  }

  onclickTips(): void {
    showPropSourceView(sysData.sysHalo.haloParameter.HaloUpgrade);
  }

  async onclickUpgrade(_event: unknown, mode: string): Promise<void> {
    const { HaloUpgrade: item } = sysData.sysHalo.haloParameter;
    // A single item is enough for either button, because experience is kept between levels.
    if (playerData.bag.getAmount(item) > 0) await this.#send(mode !== '1');
    else showPropSourceView(item);
  }

  async #upgrade(isAll: boolean): Promise<void> {
    const { haloApi } = gameApi;
    const reply = await (isAll ? haloApi.requestUpgradeAll() : haloApi.requestUpgradeOne());
    if (!reply) return;
    const { bag, haloData } = playerData;
    const { sysHalo } = sysData;
    // Read before `updateNormalLv` writes the new level; power, class and the success view all
    // start from it.
    const before = haloData.getNormalLv();
    const { iLv: level = before, iExp = 0, costList } = reply;
    void bag.resultData(costList);
    haloData.updateNormalLv(level, iExp);
    const stage = sysHalo.getNormalInfoByLv(level)?.class ?? 1;
    // Level 0 counts as class 0, so reaching level 1 is already a new class and its halo is shown.
    const isNewClass = stage > (sysHalo.getNormalInfoByLv(before)?.class ?? 0);
    // Without a new class the one the player was looking at stays.
    if (this.valid) this.initView(isNewClass ? stage : this.select_stage);
    // Only experience has been added, so there is neither power nor a success view.
    if (level <= before) return;
    this.grown(sysHalo.addUpLvTotalFight(before, level));
    viewManage.shortLoad(DRD.viewObject.haloUpgradeSuccess, view => {
      view.show();
      // Gets the old level, as the success view looks up the next one by itself.
      view.initView(before);
    });
  }
}
