import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import { Sprite } from '#engine/ui/sprite';
import { gameApi, outcomeOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, showPropSourceView } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { askToLeave } from '../room/leaving';

/** Seconds for which the window stays at least, so that one can read it. */
const SHORTEST = 3;

/** Somebody has beaten the player, who lies on the ground until the time is over, or he pays. */
export class WildBossRebornView extends ViewObject {
  rebornTips = ref(RichText);
  rebornTimer = ref(Label);
  rebornTimerBg = ref(Sprite);
  rebornItemIcon = ref(Sprite);
  rebornItemCost = ref(Label);
  /** He is up again. */
  rebornCb: (() => void) | null = null;
  quitCb: (() => void) | null = null;
  /** The server has refused to let him up. */
  refusedCb: (() => void) | null = null;
  /** What the server says of him: it may have let him up although its answer was lost. */
  isUp: () => boolean = () => false;
  #end = 0;
  /** Before the player has asked for anything, only the time counts. */
  #hasPaid = false;
  #rebornCost = 0;
  #stopAsking: () => void = () => {};

  override getViewName(): string {
    return 'WildBossRebornView';
  }

  get #itemId(): number {
    return sysData.sysWildBoss.wildBossMainConfig.wildBossExpend[0];
  }

  init(killer: string, cost: number, reviveEnd: number): void {
    this.rebornTips.node.active = killer !== '';
    this.rebornTips.text = `你已被<color=#ef695b>【玩家】${escapeRichText(killer)}</color>击败了!`;
    this.#end = Math.max(reviveEnd, getSecond() + SHORTEST);
    this.#rebornCost = cost;
    setItemIcon(this.rebornItemIcon, this.#itemId);
    this.rebornItemCost.text = `x${cost}`;
    this.schedule(this.#tick, 0.2);
    this.#tick();
  }

  #tick = (): void => {
    const left = this.#end - getSecond();
    if (left <= 0 || (this.#hasPaid && this.isUp())) {
      this.#getUp();
      return;
    }
    const { wildBossReviveTime } = sysData.sysWildBoss.wildBossMainConfig;
    this.rebornTimer.text = String(Math.floor(left));
    this.rebornTimerBg.fillAmount = Math.min(1, left / wildBossReviveTime);
  };

  #getUp(): void {
    const { rebornCb } = this;
    this.rebornCb = null;
    this.close();
    rebornCb?.();
  }

  async onclickReborn(): Promise<void> {
    if (playerData.bag.getAmount(this.#itemId) < this.#rebornCost) {
      showPropSourceView(this.#itemId);
      return;
    }
    this.#hasPaid = true;
    const result = await gameApi.bossApi.crosswildBossHandlerrevive();
    if (!this.valid || this.node.ending) return;
    if (outcomeOf(result) === 'done') this.#getUp();
    else if (outcomeOf(result) === 'refused') {
      this.viewManage.showTips('该BOSS已被击杀');
      this.close();
      this.refusedCb?.();
    }
  }

  onclickQuit(): void {
    this.#stopAsking = askToLeave(() => {
      if (this.node.ending) return;
      const { quitCb } = this;
      this.close();
      quitCb?.();
    });
  }

  override close(): void {
    this.#stopAsking();
    super.close();
  }
}
