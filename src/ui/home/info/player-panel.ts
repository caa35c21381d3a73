/*
 * Shows the player's name, head, fighting strength, level, experience and three amounts. `start`
 * fills everything once; from then on events drive it. Changes of strength or looks run
 * `initcombat`, and a new level or a changed amount of experience runs `initBar`. Both read the
 * current values afresh instead of taking them from the event, so repeated or late events do no
 * more than draw the same state again.
 */
import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { host } from '#host/current';
import { cvSdk } from '#startup/platform/cv-sdk';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { CommonHead } from '../../common/players/common-head';
import { QuantityItem } from '../../widgets/quantity-item';
import { roleData } from '../role-data';

const { ItemIdCoin, ItemIdExp, ItemIdGold, ItemIdGoldEx } = ItemIdStatic;

/** How the experience bar comes to a new value. */
const BarMode = { set: 1, run: 2, levelUp: 3 } as const;
type BarMode = (typeof BarMode)[keyof typeof BarMode];

/** Who the player is and what he has. */
export class PlayerPanel extends Component {
  gold = ref(QuantityItem);
  gy = ref(QuantityItem);
  daibi = ref(QuantityItem);
  combat = ref(Label);
  lv = ref(Label);
  lvbar = optional(Label);
  bar = ref(ProgressBar);
  playerName = ref(Label);
  common_head = ref(CommonHead);
  /** Shows while the player wears no frame. */
  frame_bg = ref(Node);

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    // `looks` is declared below the class. That works because `onLoad` runs after the whole module
    // has been evaluated.
    for (const event of looks) on(event, () => this.initcombat());
    on('LevelUp', () => this.initBar(BarMode.levelUp));
    on('BagItemChange', this.changItem);
  }

  override start(): void {
    if (playerData.isRestarting) return;
    // The names mislead here: `gold` holds coins, and `gy` holds ItemIdGold.
    this.gold.init(ItemIdCoin);
    this.gy.init(ItemIdGold);
    this.daibi.init(ItemIdGoldEx);
    this.initcombat();
    this.initBar(BarMode.set);
  }

  /** The amounts at the top follow their items by themselves. */
  changItem = ({ id }: { id: number }): void => {
    if (id === ItemIdExp) this.initBar(BarMode.run);
  };

  /**
   * An arrow field, so `this` stays the panel when it is handed on as a callback.
   */
  initcombat = (): void => {
    if (!playerData.attr) return;
    const score = playerData.attr.getFightScore();
    this.combat.text = changeNumToK(score, 1);
    // The label gets a shortened number, the cloud storage the score itself without its fraction.
    if (host.kind === 'wechat') cvSdk.updateCloudStorage('fight', score | 0, null);
    const { name = '', head, equipSkinSet, roleType } = roleData();
    const frame = playerData.getHeadF(equipSkinSet);
    this.playerName.text = name;
    this.common_head.init(playerData.getPlayerId(), head, frame, roleType);
    this.frame_bg.active = !frame;
  };

  initBar(mode: BarMode = BarMode.set): void {
    const { level = 1 } = roleData();
    const needed = sysData.sysHero?.findByExpLevelRef(level)?.consume ?? 0;
    const amount = playerData.bag?.getAmount(ItemIdExp) ?? 0;
    // With 200 needed, 50 gives 0.25 and 300 is held at 1. Without a row for the level `needed` is
    // 0, and the bar stays empty instead of dividing by zero.
    const share = needed > 0 ? Math.min(1, amount / needed) : 0;
    this.lv.text = `Lv.${level}`;
    if (this.lvbar) this.lvbar.text = `${changeNumToK(amount, 0)}/${changeNumToK(needed, 0)}`;
    const { bar } = this;
    // Two at once would end with the older value.
    stopTweens(bar);
    if (mode === BarMode.set) bar.progress = share;
    else if (mode === BarMode.run) tween(bar).to(0.3, { progress: share }).start();
    else {
      // Fills up, pauses, jumps back to empty and runs to the share of the new level, 0.4 in all.
      tween(bar)
        .to(0.15, { progress: 1 })
        .delay(0.05)
        .set({ progress: 0 })
        .to(0.2, { progress: share })
        .start();
    }
  }
}

/** After these the player is stronger, or looks different. */
const looks = [
  'CareerChangeSuccessCallBack',
  'ChangeHeadIcon',
  'ChangePlayerName',
  'CpChange',
  'PetUpAll',
  'SkillUp',
  'SkinSetChange',
] as const;
