import type { MonsterCampEntry } from '#battle/field/monster-rows';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { RankEntry } from '#messages/records/player-show';
import { DRD } from '#state/drd';
import { PlayerData, playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { loadUIRole, scoreText, setSprite, showMonster } from '#state/utils';
import type { CrossArenaView } from './cross-arena-view';

/** Opacity of the grades that the player has not won yet. */
const AHEAD = 120;

/** The fights that decide in which grade the player begins. */
export class CrossArenaGradingView extends Component {
  /** The player, and whom he meets next. */
  models = refs(Node);
  names = refs(Label);
  scores = refs(Label);
  progress = ref(Label);
  /** What as many victories as now would bring. */
  outlook = ref(Label);
  /** Where each number of victories leads, from none. */
  steps = refs(Node);
  stepIcons = refs(Sprite);
  stepNames = refs(Label);
  #view: CrossArenaView | null = null;

  init(view: CrossArenaView): void {
    this.#view = view;
    const { fight = 0, win = 0, robot = {} } = view.crossAreanData;
    const { arenaData, winFieldMap } = sysData.sysArena;
    this.progress.text = `第${fight + 1}场 / 共${arenaData.orientationNum}场`;
    this.outlook.text = `已胜利${win}场，当前可进入${winFieldMap.get(win)?.name ?? ''}段位`;
    this.#showSteps(win);
    for (const [i, fighter] of [playerData.getPlayerShow() as RankEntry, robot].entries()) {
      this.names[i]!.text = fighter.name ?? '';
      this.scores[i]!.text = scoreText(fighter.fightScore);
      const model = this.models[i]!;
      model.destroyAllChildren();
      // They face each other.
      model.setScale(i === 0 ? model.scaleY : -model.scaleY, model.scaleY);
      if (i === 0)
        void loadUIRole(PlayerData.getOtherPlayerModel(fighter.role_type ?? 1, fighter.skins), model);
      else if (this.#body) void showMonster(this.#body[0], model);
    }
  }

  #showSteps(win: number): void {
    for (const [wins, step] of this.steps.entries()) {
      const { name = '', picture } = sysData.sysArena.winFieldMap.get(wins) ?? {};
      step.active = picture !== undefined && wins <= sysData.sysArena.arenaData.orientationNum;
      if (!step.active) continue;
      step.opacity = wins <= win ? 255 : AHEAD;
      this.stepNames[wins]!.text = name;
      void setSprite(this.stepIcons[wins]!, DRD.icon.gradeIcon + picture);
    }
  }

  /** Of the robot that the player meets next. */
  get #body(): MonsterCampEntry | undefined {
    const { camp = 0 } = sysData.sysArena.winFieldRobotMap.get(this.#view!.crossAreanData.win ?? 0) ?? {};
    return sysData.sysMonster.findCampById(camp).Monstercamp?.[0];
  }

  async challenge(): Promise<void> {
    const { robot } = this.#view!.crossAreanData;
    if (robot && this.#body) await this.#view!.openGradeFight(this.#body, robot);
  }
}
