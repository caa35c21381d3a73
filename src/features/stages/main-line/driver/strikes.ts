import type { FSkillData } from '#battle/units/casts/f-skill-data';
import { game } from '#engine/game';
import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { viewManage } from '#ui/views/view-manage';
import { FightType } from './fight-type';
import type { LevelBattle } from './level-battle';

const { ItemIdBox } = ItemIdStatic;

/** Seconds between two uses of boxes. */
const BOX_REST = 0.5;
/** Seconds that the hero rests between strikes of his own. */
const STRIKE_REST = 0.6;
/** Seconds from the last box to the way home. */
const FAREWELL = 3;

/** The hero's strikes take boxes: coming monsters carry what was in them. */
export class Strikes {
  #lastStrike = 0;
  #lastUse = 0;

  constructor(readonly battle: LevelBattle) {}

  get boxes(): number {
    return playerData.bag.getAmount(ItemIdBox);
  }

  /** The speed-up of automatic opening is on: nobody waits. It lasts as long as the month card. */
  get isHurried(): boolean {
    const { activityRechargeData, role } = playerData;
    const hasCard = activityRechargeData.hasCard(PRIVILEGE_CARD_ID.MONTH_CARD);
    return this.battle.isAuto && hasCard && role.getAutoData().accelerate;
  }

  /** Comes with every decision of the hero, enemies in sight. */
  readySkillCallBack(skill: FSkillData | null): void {
    const { battle } = this;
    battle._levelInHome.levelSkill?.setSkill(skill);
    if (battle.ff.fType === FightType.boss) battle.upkeep.setRoleUseSkill(true);
    else if (battle.isAuto && this.boxes > 0) {
      const rest = this.isHurried ? 0 : STRIKE_REST;
      if (game.time >= this.#lastStrike + rest) battle.upkeep.setRoleUseSkill(true);
    }
  }

  useSkillCallBack(): void {
    const { battle } = this;
    battle._levelInHome.levelSkill?.playSkill();
    this.#lastStrike = game.time;
    if (battle.ff.fType === FightType.boss || game.time < this.#lastUse + BOX_REST) return;
    this.#lastUse = game.time;
    // A look that let more of them open may have been lent only.
    const { role } = playerData;
    const amount = Math.min(role.getAutoData().num, role.getOpenBoxCount(), this.boxes);
    gameApi.request(GameRoute.connector_mainlineHandler_useBox, { amount }, ({ code, data }) => {
      if (code !== MsgCode.OK || !battle.valid) return;
      battle.stage.dropCounts = { ...data.dropCounts };
      playerData.bag.setPopNum(ItemIdBox, data.newAmount ?? 0);
      if (this.boxes === 0 && battle.ff.fType === FightType.waves) this.#endWithoutBoxes();
    });
  }

  #endWithoutBoxes(): void {
    const { battle } = this;
    battle.upkeep.setRoleUseSkill(false);
    viewManage.showTips('圣光石消耗完了');
    battle.scheduleOnce(this.#sayFarewell, FAREWELL);
  }

  #sayFarewell = (): void => this.battle.pause.whenFree(this.#leaveWithoutBoxes);

  /** Unless there are some again. */
  #leaveWithoutBoxes = (): void => {
    const { battle } = this;
    if (this.boxes === 0 && battle.isFight && battle.ff.fType === FightType.waves) battle.ways.onclickBack();
  };
}
