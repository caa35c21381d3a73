import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import type { FF } from '#battle/field/ff';
import { BossHpView } from '#battle/ui/boss-hp-view';
import { FightScreen } from '#battle/ui/fight-screen';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import { setNodeGray, timeConvert } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { CopyLevelDot } from './copy-level-dot';
import { ZFBuffIcon } from './zf-buff-icon';
import { ZFCopyBuff } from './zf-copy-buff';
import { ZFCopyConfirm } from './zf-copy-confirm';

/** Seconds for which a notice stays. */
const NOTICE = 2;

/**
 * The screen of a copy's fight. The interface is hidden meanwhile, with its tips and windows: whoever has something to
 * say or to ask does it here.
 */
export class CopyFightView extends FightScreen {
  titleLabel = ref(Label);
  /** A hint that stays. */
  tipsLabel = ref(Label);
  timeLabel = ref(Label);
  autoLabel = ref(Label);
  copyLevelDot = ref(CopyLevelDot);
  bossHpView = ref(BossHpView);
  /** Leads from wave to wave. */
  door = ref(Prefab);
  dropItemPrefab = ref(Prefab);
  swapMask = ref(Node);
  /** Says that a boss begins to fight. */
  startFight1 = ref(Node);
  confirm = ref(ZFCopyConfirm);
  /** Lets the player choose a buff. */
  choice = ref(ZFCopyBuff);
  /** What he has chosen so far. */
  wonBuffs = ref(Node);
  buffIcon = ref(Prefab);
  notice = ref(Label);
  /** What shows nothing of use before the fighters are there. */
  filled = refs(Node);
  /** Ends the fight. */
  jumpBtn = ref(Button);
  jumpLabel = ref(Label);

  ff: FF | null = null;
  /** The monsters have yet to come, and the clock waits for them. */
  isStartTime = true;
  /** The player wants to leave. */
  jumpCb: (() => void) | null = null;
  timeOverCb: (() => void) | null = null;
  /** How the clock shows its seconds. */
  clockText: (seconds: number) => string = timeConvert;
  /** Seconds left, or nothing without a limit. */
  #time: number | null = null;

  override onLoad(): void {
    for (const node of this.filled) node.opacity = 0;
    for (const { node } of [this.bossHpView, this.confirm, this.choice, this.notice, this.copyLevelDot])
      node.active = false;
    this.startFight1.active = false;
    this.swapMask.active = false;
    this.swapMask.opacity = 0;
  }

  /** The fight is there. */
  init(title: string, seconds: number): void {
    this.titleLabel.text = title;
    this.setMaxTime(seconds);
    for (const node of this.filled) node.opacity = 255;
  }

  setBtnStr(text: string): void {
    this.jumpLabel.text = text;
  }

  setMaxTime(seconds: number): void {
    this.#time = seconds;
    this.#showTime();
  }

  getTime(): number {
    return this.#time ?? 0;
  }

  override update(dt: number): void {
    if (!this.ff || this.ff.pause || this.isStartTime || !this.#time) return;
    this.#time = Math.max(0, this.#time - dt * this.ff.timeScale);
    this.#showTime();
    if (this.#time === 0) this.timeOverCb?.();
  }

  #showTime(): void {
    this.timeLabel.text = this.clockText(Math.ceil(this.getTime()));
  }

  /** Whether the player can leave now. */
  setCanLeave(canLeave: boolean): void {
    this.jumpBtn.interactable = canLeave;
    setNodeGray(this.jumpBtn.node, !canLeave);
  }

  onclickJump(): void {
    this.jumpCb?.();
  }

  /** Whether the hero chooses his skills himself. */
  setAutoFight(): void {
    if (!this.ff) return;
    this.ff.autoSkill = !this.ff.autoSkill;
    this.autoLabel.text = this.ff.autoSkill ? '自动' : '手动';
  }

  showWon(buffs: readonly SkillBuffRow[]): void {
    showRows(this.wonBuffs, this.buffIcon, buffs, ZFBuffIcon, (icon, buff) => {
      icon.initLhkj(buff);
      icon.clickHandler = (_place, text) => {
        icon.tips.active = text !== undefined;
      };
    });
  }

  /** By a row of the window-tips table. */
  ask(tipsId: number, confirmed: () => void, ...values: (string | number)[]): void {
    const row = sysData.sysWindowTips.getWindTipsCfg(tipsId);
    if (!row) {
      CCError('windowsTipsRef has no row', tipsId);
      return;
    }
    this.confirm.initWindows(row, confirmed, ...values);
    this.confirm.node.active = true;
  }

  tell(text: string): void {
    this.notice.text = text;
    this.notice.node.active = true;
    this.scheduleOnce(this.#hideNotice, NOTICE);
  }

  #hideNotice = (): void => {
    this.notice.node.active = false;
  };
}
