/*
 * Shows the coins, the upgrades on sale and the summon odds of the present level. A click starts
 * in the item, which checks and takes the price, then calls enhance on the view; that raises the
 * level in the run's data and sets off sound, effects and statistics. Afterwards the item runs its
 * own init again to read the new level. The coin labels follow the TowerDefendItemUpdate event
 * instead.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { pointAt } from '#features/guide/guide-mask';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { setNodeGray, setSprite } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import type { TDEnhRow } from '../rows';
import { run, TDBagItem, TDEnhType, TDStatsType } from '../run/td-game-data';
import { GuideStep, guideStep, recordStep, setLocalStep } from '../run/td-guild-step1';

const NO_CAP = -1;
const EFFECT = 1;

/** Coins for stronger pets and better odds. */
export class TDEnhView extends ViewObject {
  summonCoins = ref(Label);
  luckCoins = ref(Label);
  enhItem = ref(Prefab);
  enhContent = ref(Node);
  /** From the third quality on. */
  summonProb = refs(Label);

  init(): void {
    overallEventTarget.on('TowerDefendItemUpdate', this.tdItemUpdate, this);
    this.tdItemUpdate();
    showRows(this.enhContent, this.enhItem, sysData.sysTowerDefend.tdEnhConfig, TDEnhItem, (item, { id }) =>
      item.init(id, this),
    );
    this.updateSummonProb();
    // The guide goes on only from its enhance step, and after showRows, because it points at the
    // button of the first row. Moving to the last step here is what lets onDestroy record the
    // guide as over.
    if (guideStep() !== GuideStep.enhance) return;
    setLocalStep(GuideStep.last);
    const button = this.enhContent.children[0]?.getComponent(TDEnhItem)?.enhBtn.node;
    if (button) pointAt(button, { view: this });
  }

  override onDestroy(): void {
    if (guideStep() === GuideStep.last) recordStep(GuideStep.over);
  }

  tdItemUpdate = (): void => {
    this.summonCoins.text = String(run().amountOf(TDBagItem.SUMMON_COINS));
    this.luckCoins.text = String(run().amountOf(TDBagItem.LUCK_COINS));
  };

  updateSummonProb(): void {
    // Level 1 reads row 0. A level without a row leaves the labels as they were.
    const odds = sysData.sysTowerDefend.tdSummonConfig[run().levelOf(TDEnhType.SUMMON_PROB) - 1];
    if (!odds) return;
    const weights = [odds.qualityWeight3, odds.qualityWeight4, odds.qualityWeight5, odds.qualityWeight6];
    // Weights are thousandths of a percent, so 4500 shows as 4.5%. A label beyond the four weights
    // shows 0%.
    for (const [i, label] of this.summonProb.entries()) label.text = `${(weights[i] ?? 0) / 1000}%`;
  }

  enhance({ id }: TDEnhRow): void {
    const data = run();
    const type = id as TDEnhType;
    audioManage.playOneShot('sound/sound_22');
    // The level has to rise first, since updateSummonProb reads it back from the run.
    data.enhLvData.set(type, data.levelOf(type) + 1);
    if (type !== TDEnhType.SUMMON_PROB) {
      this.showLevelUpEffect(type);
      data.setStatsData(TDStatsType.QUALITY_ENH_COUNT);
      return;
    }
    data.setStatsData(TDStatsType.SUMMON_PROB_ENH_COUNT);
    this.updateSummonProb();
    overallEventTarget.emit('TowerDefendSummonLevelUp');
  }

  /**
   * Plays the effect on each occupied seat whose pet belongs to the upgraded type. Without a
   * running game the list is empty and nothing happens.
   */
  showLevelUpEffect(type: TDEnhType): void {
    const data = run();
    const { heroGrids = [], levelUpPrefab } = data.tdGameCtrl ?? {};
    for (const { heroCount, heroId, node } of heroGrids) {
      const quality = sysData.sysPet.findById(heroId)?.quality ?? 0;
      if (heroCount === 0 || !levelUpPrefab || data.getEnhTypeByPetQuality(quality) !== type) continue;
      const effect = instantiate(levelUpPrefab);
      node.addChild(effect);
      // The timer belongs to the effect and not to this view, so closing the window does not stop
      // the clean-up.
      effect.components[0]?.scheduleOnce(() => effect.destroy(), EFFECT);
    }
  }
}

export class TDEnhItem extends Component {
  nameLabel = ref(Label);
  level = ref(Label);
  cost = ref(Label);
  enhBtn = ref(Button);
  icon = ref(Sprite);
  #view: TDEnhView | null = null;
  #row: TDEnhRow | null = null;
  #price = 0;

  init(id: number, view: TDEnhView): void {
    const { sysItem, sysTowerDefend } = sysData;
    const row = sysTowerDefend.tdEnhConfig.find(each => each.id === id);
    this.node.active = row !== undefined;
    if (!row) return;
    const level = run().levelOf(id as TDEnhType);
    this.#view = view;
    this.#row = row;
    // The price grows by a fixed step for each level above the first: with a base of 10 and a step
    // of 5, level 3 costs 10 + 5 * 2 = 20.
    this.#price = row.consume[1] + row.up[1] * (level - 1);
    this.nameLabel.text = row.name;
    this.level.text = `Lv.${level}`;
    this.cost.text = String(this.#price);
    // The odds end with their table, one row for each level. The other upgrades get -1, which
    // equals no level counted from 1, so their button stays enabled.
    const cap = id === TDEnhType.SUMMON_PROB ? sysTowerDefend.tdSummonConfig.length : NO_CAP;
    this.enhBtn.interactable = level !== cap;
    setNodeGray(this.enhBtn.node, level === cap);
    void setSprite(this.icon, DRD.icon.itemPath + (sysItem.getItemCfg(row.consume[0])?.icon ?? ''));
  }

  onclickEnh(): void {
    const row = this.#row;
    if (!row || !this.#view || run().amountOf(row.consume[0]) < this.#price) return;
    run().resultBagItem(row.consume[0], -this.#price);
    this.#view.enhance(row);
    // Without this the next click would still be checked and charged at the old price.
    this.init(row.id, this.#view);
  }
}
