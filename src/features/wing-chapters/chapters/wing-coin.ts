import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';

/** How often an event has been done, and how often it has to be. */
export class WingCoinScene extends Component {
  icon = ref(Sprite);
  label_tie = ref(RichText);

  setData(eventId: number, need: number, done: number): void {
    void setSprite(
      this.icon,
      DRD.icon.wingLevelEventIcon + (sysData.sysWingLevel.getEeventConf(eventId)?.icon ?? ''),
    );
    const color = done >= need ? '#aae86f' : done === 0 ? '#ff8d5b' : '#fff7cc';
    const slash = done >= need || done === 0 ? '/' : '/ ';
    this.label_tie.text = `<outline color=#2A2320 width=2><color=${color}>${done}</color><color=${color}>${slash}${need}</color></outline>`;
  }
}

/** The same in the list of chapters. */
export class WingCoinMain extends WingCoinScene {}
