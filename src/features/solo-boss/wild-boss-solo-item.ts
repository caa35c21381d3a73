/*
 * Fills one cell of the ladder with the boss's icon, the layer, the number of attempts and a
 * button that follows the state of the rung. `init` keeps the rung and the callback, and a later
 * tap reads both: an open rung goes to the callback, a done or locked one only brings up a tip.
 * Label and tip take the reason for a lock from the same helper, each with its own fallback text.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { checkMutilTask } from '#state/tables/task-conditions';
import { generateChineseNumber, setSprite } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { type Rung, RungState } from './rungs';

const NONE = '#d24949';
const SOME = '#65A12C';

/** A rung of the ladder. */
export class WildBossSoloItem extends Component {
  monsterIcon = ref(Sprite);
  layer = ref(Label);
  challengeCount = ref(Label);
  challengeTips = ref(Label);
  itemSVContent = ref(Node);
  /** Looks of the button, by the states from 1 on. */
  states = refs(Node);
  #rung: Rung | null = null;
  #challenge: ((rung: Rung) => unknown) | null = null;

  init(rung: Rung, challenge: (rung: Rung) => unknown): void {
    // Has to be set before the texts below, as `#whyLocked` looks up the boss of the stored rung.
    this.#rung = rung;
    this.#challenge = challenge;
    const row = sysData.sysWildBoss.getSoloBossConfigById(rung.bossId)!;
    const monster = sysData.sysMonster.findMonsterById(Number.parseInt(row.monsterId, 10));
    // Nobody shall see the one before.
    this.monsterIcon.frame = null;
    if (monster) void setSprite(this.monsterIcon, DRD.icon.bossIcon + monster.icon);
    this.layer.text = `${generateChineseNumber(rung.layer)}层`;
    this.challengeCount.text = String(rung.clgtime);
    this.challengeCount.color = rung.clgtime === 0 ? NONE : SOME;
    this.challengeCount.node.active = rung.state !== RungState.locked;
    this.challengeTips.text =
      rung.state === RungState.locked
        ? this.#whyLocked(`请完成第${generateChineseNumber(rung.layer - 1)}层`)
        : '挑战次数：';
    this.setChanllgeBtnState(rung.state);
    PropItem.showItems(this.itemSVContent, rung.award);
  }

  /** One has to grow, or the boss before has to fall. */
  #whyLocked(before: string): string {
    // The row's own text is used only while `checkMutilTask` says no to its `open` condition.
    // Otherwise, or without a row, the caller's text about the rung before is returned.
    const row = sysData.sysWildBoss.getSoloBossConfigById(this.#rung?.bossId ?? 0);
    return !row || checkMutilTask(row.open) ? before : row.manBossUnlockText;
  }

  setChanllgeBtnState(state: RungState): void {
    // States count from 1 and nodes from 0: state 2 lights the node at index 1 and turns the
    // others off.
    for (const [i, node] of this.states.entries()) node.active = i === state - 1;
  }

  onclickChanllge(): unknown {
    const rung = this.#rung;
    if (!rung) return undefined;
    if (rung.state === RungState.open) return this.#challenge?.(rung);
    const isDone = rung.state === RungState.done;
    viewManage.showTips(isDone ? '今日挑战次数已用完' : this.#whyLocked(`通关${rung.bossId - 1}层解锁`));
    return undefined;
  }
}
