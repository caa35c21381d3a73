import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { BetterDropGuide, NewDropGuide } from '../equipment/slots';
import { guideMask, pointAt } from './guide-mask';

const isFirstDrop = () => playerData.guideData[GuideType.First] === 3;

/** Seconds in which the player sees what he has got. */
const PAUSE = 1;
/** The piece stays in sight. */
const SHADE = 60;

/** The first drop is to be worn. */
export class GuideEquipPop extends NewDropGuide {
  equipNode = ref(Node);

  init(): void {
    if (isFirstDrop()) this.scheduleOnce(this.#point, PAUSE);
  }

  /** Without a text, which would cover the piece. The player may have been faster. */
  #point = (): void => {
    if (isFirstDrop()) pointAt(this.equipNode, { alpha: SHADE });
  };

  /** Something is being worn. */
  setGuide3(): void {
    guideMask()?.close();
    if (isFirstDrop()) playerData.setGuideData(GuideType.First, 4);
  }
}

/** Its key in the guide state. */
const BETTER = 6;

/** The first piece that is better than the worn one takes its place. */
export class GuideEquipPop1 extends BetterDropGuide {
  equipNode1 = ref(Node);
  #hasPointed = false;

  init(): void {
    if (!playerData.guideData[BETTER]) this.#hasPointed = pointAt(this.equipNode1, { alpha: SHADE });
  }

  /** It has been worn, and the old piece shows. */
  init1(): void {
    this.nextGuide();
  }

  nextGuide(): void {
    // Somebody may wear a worse piece before a better one has come.
    if (!this.#hasPointed) return;
    guideMask()?.close();
    if (!playerData.guideData[BETTER]) playerData.setGuideData(BETTER, 1);
  }
}
