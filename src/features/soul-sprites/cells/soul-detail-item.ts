/*
 * Shows the animated model of a sprite with its level and name, and passes taps to
 * `selectCallBack` with the values that `init` stored last. Taps do nothing after an `init` that
 * doesn't ask for `canClick`.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { clearTexts } from '#ui/kit/clear-texts';
import { showSprite } from './show-sprite';

/** Great sprites stand lower: they are taller. */
const FEET = { great: -100, others: -70 };
const GREAT = 4;

/** A sprite as it is, with its name. */
export class SoulDetailItem extends Component {
  sName = ref(Label);
  model = ref(Node);
  select = ref(Node);
  soulId = 0;
  level = 1;
  idx = 0;
  canClick = true;
  selectCallBack: ((soulId: number, level: number, idx: number) => void) | null = null;

  init(soulId: number, level: number, idx = 0, canClick = false): void {
    this.soulId = soulId;
    this.level = level;
    this.idx = idx;
    this.canClick = canClick;
    const row = sysData.sysSoulSprite.getSoulSpriteCfg(soulId);
    if (!row) {
      clearTexts(this);
      return;
    }
    this.sName.text = `Lv. ${level} ${row.name}`;
    // Qualities count from 1 and colours from 0; a quality without a colour gets white.
    this.sName.color = sysData.sysEquip.color_list[row.quality - 1] ?? '#ffffff';
    // Quality 4 with no `exp` stands at -100. Quality 3 stands at -70, and so does a sprite with
    // `exp`, however high its quality.
    this.model.setPosition(0, row.exp === 0 && row.quality >= GREAT ? FEET.great : FEET.others);
    void showSprite(this.model, row);
  }

  onclickSelect(): void {
    if (this.canClick) this.selectCallBack?.(this.soulId, this.level, this.idx);
  }
}
