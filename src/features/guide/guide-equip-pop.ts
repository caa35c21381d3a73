import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { NewDropGuide } from '../equipment/neighbours';
import { guideMask, pointAt } from './guide-mask';

const isFirstDrop = () => playerData.guideData[GuideType.First] === 3;

/** The first drop is to be worn. */
export class GuideEquipPop extends NewDropGuide {
  equipNode = ref(Node);

  /** The popup is only being filled. */
  init(): void {
    if (isFirstDrop()) this.scheduleOnce(this.#point, 0.1);
  }

  #point = (): void => void pointAt(this.equipNode, { desId: 101 });

  /** Something is being worn. */
  setGuide3(): void {
    guideMask()?.close();
    if (isFirstDrop()) playerData.setGuideData(GuideType.First, 4);
  }
}
