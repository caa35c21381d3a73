/*
 * Shows a summoned pet with its model and a sound, and closes by itself after the given seconds. A
 * myth pet is also announced in the run's notices, whereas any other shows the chance it had at
 * the current summoning level.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { audioManage } from '#state/audio-manage';
import { sysData } from '#state/sys-data';
import { loadUItModelByPet } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { MYTH, run, TDEnhType } from '../run/td-game-data';

/**
 * The qualities whose weights are looked up by name in a summoning row.
 */
type Quality = 3 | 4 | 5 | 6;

/** Announces a new pet for a moment. */
export class TDCallQualityTipsView extends ViewObject {
  qualityTips = ref(Label);
  petName = ref(Label);
  petModel = ref(Node);
  porb = ref(RichText);

  init(petId: number, seconds = 1): void {
    const pet = sysData.sysPet.findById(petId);
    // An unknown pet closes the view at once, without a sound.
    if (!pet) {
      this.close();
      return;
    }
    const { quality, name } = pet;
    const isMyth = quality >= MYTH;
    const data = run();
    const grade = sysData.sysEquip.fingColorId(quality)?.name ?? '';
    this.petName.text = name;
    this.qualityTips.text = `召唤${grade}${isMyth ? '神兽' : '异兽'}成功`;
    this.porb.node.active = !isMyth;
    if (isMyth) {
      const { text = '' } = sysData.sysTowerDefend.getTDTextConfig(7) ?? {};
      data.tdNotice?.showTDNoticeTxt(text.replace('#{1}', name));
    } else {
      // Levels count from 1 and rows from 0, so level 1 reads the first row.
      const odds = sysData.sysTowerDefend.tdSummonConfig[data.levelOf(TDEnhType.SUMMON_PROB) - 1];
      // Without a row or a weight the chance reads 0%; a weight of 2500 reads 2.5%.
      const weight = odds?.[`qualityWeight${quality as Quality}`] ?? 0;
      this.porb.text = `<outline color=#52211C width=2>${weight / 1000}%概率</outline>`;
    }
    audioManage.playOneShot('sound/sound_3');
    void loadUItModelByPet(petId, this.petModel);
    this.scheduleOnce(() => this.close(), seconds);
  }
}
