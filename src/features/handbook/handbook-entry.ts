import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import type { HandbookRow } from '#features/tasks/handbook-rows';
import { audioManage } from '#state/audio-manage';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { _ActiveType } from './codex-data';

/** What the entries of all handbooks show and do. */
export abstract class HandbookEntry extends Component {
  namelabel = ref(Label);
  levelLabel = ref(Label);
  /** What the entry gives. */
  buffnameLabel = ref(RichText);
  activewBtn = ref(Node);
  upgradeBtn = ref(Node);
  maxlv = ref(Node);
  #id = 0;
  #changed: () => void = () => {};

  init(row: HandbookRow, changed: () => void): void {
    const { id, level, name } = row;
    this.#id = id;
    this.#changed = changed;
    const state = playerData.codex.getCodexActive(id);
    const isMax = state === _ActiveType.max;
    this.namelabel.text = name;
    this.levelLabel.text = level > 0 ? `${level}级` : '未激活';
    this.buffnameLabel.text = attributeText(row);
    this.activewBtn.active = state === _ActiveType.complete && level === 0;
    this.upgradeBtn.active = state === _ActiveType.complete && level > 0;
    this.maxlv.active = isMax;
    // At the last level nothing more is asked for: it shows what the level before did.
    const asking = isMax ? sysData.sysCodex.getCodexData(id, level - 1) : row;
    this.showNeeds(asking ?? row, state);
  }

  /** The pets or skills that the next level asks for. */
  protected abstract showNeeds(row: HandbookRow, state: _ActiveType): void;

  async onclickUp(): Promise<void> {
    if (!(await playerData.codex.raise(this.#id))) return;
    audioManage.playOneShot('sound/sound_11');
    if (this.valid) this.#changed();
  }
}

/** What an entry gives at its level and, behind it, how much more at the next one. */
function attributeText({ id, level, reward }: HandbookRow): string {
  const { sysCodex, sysEquip } = sysData;
  const next = sysCodex.getRewardById(sysCodex.getCodexData(id, level + 1)?.reward ?? 0)?.attr ?? [];
  const now = sysCodex.getRewardById(reward)?.attr ?? next;
  // All attributes of an entry grow by the same value.
  const [[attribute, value] = [0, 0]] = now;
  const text = `${now.map(([each]) => sysEquip.attrName(each)).join('、')}+${revealNum(attribute, value)}`;
  if (level === 0) return `激活后：${text}`;
  const more = (next[0]?.[1] ?? value) - value;
  return more > 0 ? `${text}<color=#659737> (+${revealNum(attribute, more)})</color>` : text;
}
