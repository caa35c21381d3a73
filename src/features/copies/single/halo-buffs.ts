import { BuffData } from '#battle/buffs/buff-data';
import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { sysData } from '#state/sys-data';
import { shuffleArray } from '#state/utils';
import type { CopyHelper } from '../fight/copy-fight';

const OFFERED = 3;

/** In the halo copy the hero wins another buff before each wave, and keeps it to the end. */
export class HaloBuffs {
  readonly #won: SkillBuffRow[] = [];
  /** What has been offered does not come again. */
  readonly #left = shuffleArray(
    sysData.sysCopy.copyBuffRef.filter(({ section }) => section === FubenType.halo),
  );

  /** `isAuto`: one is chosen by itself. */
  offer(fight: CopyHelper, isAuto: boolean, chosen: () => void): void {
    const { choice } = fight.copyFightView;
    // The clock waits for the player.
    fight.copyFightView.isStartTime = true;
    choice.selectCb = buff => {
      if (buff) this.#take(fight, buff);
      chosen();
    };
    choice.init(this.#left.splice(0, OFFERED));
    if (isAuto) choice.selectRandBuff();
  }

  #take(fight: CopyHelper, buff: SkillBuffRow): void {
    this.#won.push(buff);
    fight.ff.main?.exchangeBuffs([...playerData.getBuffs(), ...this.#won.map(row => new BuffData(row))]);
    fight.copyFightView.showWon(this.#won);
    fight.copyFightView.tell(`获得${buff.name}`);
  }
}
