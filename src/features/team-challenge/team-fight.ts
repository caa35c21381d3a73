import type { SkillBuffRow } from '#battle/buffs/skill-buff-row';
import type { BattleResult, FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import { Component } from '#engine/component';
import { type CopyHelper, loadMonsters, openCopyFight } from '#features/copies/fight/copy-fight';
import { untilHeard } from '#features/copies/fight/copy-visits';
import type { PushOf } from '#messages/pushes';
import type { FightRecord } from '#messages/records/fight-record';
import { ErrorCodes, showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { TeamBroadcastType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { shuffleArray } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import type { ChallengeBuffRow } from './rows';
import type { ActivityTeamChallengeView } from './screen/team-challenge-view';

type Notice = PushOf<'onTeamChallengeFightInfo'>;

declare module '#state/event-payloads' {
  interface EventPayloads {
    onTeamChallengeFightInfo: [notice: Notice];
    onTeamChallengeExit: [];
  }
}

const PREFAB = 'fight/zf_buff_fight';
const TITLE = '极限挑战';
const WAITING = '等待对方选择...';
/** Row of the window-tips table. */
const GIVE_UP = 240_002;
const OFFERED = 3;
/** Seconds from the end of a round to what follows. */
const AFTERMATH = 1.6;
/** Where monsters appear, seen from the main unit. */
const AHEAD = 10;

const refusals = {
  [ErrorCodes.activity_start_fight]: '队伍已经进行战斗',
  [ErrorCodes.activity_level_not_open]: '前置难度未通关',
  [ErrorCodes.activity_not_count]: '队伍中有玩家挑战次数不足',
};

/** Each beside its owner. */
function placePets({ A }: FF): void {
  for (const { node, pet } of A) pet?.node.setPosition(node.x - 1, 0, node.z - 1.3);
}

/** Hears how a run has ended. */
interface Room {
  fightComplete(result: BattleResult): void;
}

/**
 * A run of the challenge on the client of a member. The server decides each round and sends it to all of them; between
 * two rounds everybody chooses a buff.
 */
export class ActivityTCTeamFight extends Component {
  activityId = 0;
  isFight = false;
  /** The round that is fought now, from 1, and how many there are. */
  baseCampIndex = 0;
  baseCampMax = 5;
  /** What has not been offered yet. */
  buffPool: ChallengeBuffRow[] | null = null;
  #view!: ActivityTeamChallengeView;
  #room!: Room;
  #fight: CopyHelper | null = null;
  #record: FightRecord = {};
  #chosen: SkillBuffRow[] = [];

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('onTeamChallengeFightInfo', notice => void this.onFightEvent(notice));
    on('onTeamChallengeExit', () => {
      this.#fight?.copyFightView.tell('队友已退出，挑战失败');
      this.#fail();
    });
  }

  init(view: ActivityTeamChallengeView, room: Room): void {
    this.#view = view;
    this.#room = room;
  }

  /** The server's first notice begins the fight. False when it refuses. */
  async startFight(activityId: number, left: number): Promise<boolean> {
    if (left === 0) {
      this.#view.teamChallengeBuyChallengeCount(() => {});
      return false;
    }
    // Once the server has begun, a challenge is spent, and the team can't begin anew for a while.
    if (!(await loadMonsters({ monsterGroups: this.#rounds }))) {
      viewManage.showTips('战斗载入失败');
      return false;
    }
    const { code, data } = await gameApi.request(this.#view.routeEnterChallenge, { activityId });
    if (code === MsgCode.ERROR)
      showErrorTips((data as { errorCode?: number }).errorCode, '无法开始挑战', refusals);
    return code === MsgCode.OK;
  }

  async onFightEvent({ level = 1, totalLevel = this.baseCampMax, record = {} }: Notice): Promise<void> {
    // After a broken connection the server tells again what is being fought.
    if (this.isFight && level === this.baseCampIndex) return;
    this.activityId ||= this.#view.actId;
    this.baseCampIndex = level;
    this.baseCampMax = totalLevel;
    this.#record = record;
    if (this.isFight) this.#goOn();
    else await this.#begin();
  }

  // Rounds

  /** One for each round that the server has announced. Who comes then, the record of the round tells. */
  get #rounds(): (number | [])[] {
    const chapters = this.#view.diffChapterList;
    return Array.from({ length: this.baseCampMax }, (_, i) => chapters[i]?.monster[0] ?? []);
  }

  async #begin(): Promise<void> {
    this.isFight = true;
    this.#tell('startFight');
    const seconds = sysData.sysActTeamChallenge.getFightTime(this.#view.curDiff);
    this.#fight = await openCopyFight({
      title: TITLE,
      seconds,
      hasEntrances: false,
      defeatSeconds: AFTERMATH,
      doorSeconds: 1,
      monsterGroups: this.#rounds,
      load: async () => {
        const field = await ffManage.loadTeamPve(PREFAB, this.#record.leftFights ?? [], 0, this.#record);
        placePets(field);
        return field;
      },
      place: () => AHEAD,
      prepare: fight => {
        // A member who chose his skills himself would see another fight than the others.
        fight.copyFightView.autoLabel.node.parent!.active = false;
        fight.copyFightView.jumpCb = () => this.#giveUp(fight);
      },
      wave: fight => void this.initEnemy(fight),
      fallen: (fight, _unit, isCleared) => {
        if (!isCleared) return;
        fight.ff._pause = true;
        const level = this.baseCampIndex;
        fight.scheduleOnce(() => {
          // The others may have gone on already.
          if (level === this.baseCampIndex) void this.nextFight(fight);
        }, AFTERMATH);
      },
      changed: fight => {
        this.#renewTeam(fight);
        placePets(fight.ff);
        fight.copyFightView.setMaxTime(seconds);
      },
      ended: result => this.#ended(result),
    });
    if (this.#fight) this.#fight.baseCampIndex = this.baseCampIndex - 1;
    else this.isFight = false;
  }

  /** The monsters of the round, as the server has measured them. */
  async initEnemy(fight: CopyHelper): Promise<void> {
    const { ff, turns, copyFightView: view } = fight;
    const turn = turns.__patchId;
    ff._pause = true;
    const fighters = this.#record.rightFights ?? [];
    const units = await Promise.all(fighters.map(fighter => ffManage.loadMonster(ff, fighter)));
    if (!turns.isCurrent(turn) || !ff.main) {
      for (const unit of units) unit?.node.destroy();
      return;
    }
    // The same dice for all members, whatever has used them since.
    ff.seed(this.#record.dtMill ?? 0);
    ff.pause = false;
    for (const unit of units) if (unit) fight.join(unit);
    view.isStartTime = false;
  }

  /** All have chosen: through the door to the next round. */
  #goOn(): void {
    const fight = this.#fight;
    if (!fight?.valid) return;
    fight.copyFightView.tipsLabel.text = '';
    fight.copyFightView.choice.__close();
    fight.passage.showDoor(() => {
      fight.baseCampIndex = this.baseCampIndex - 1;
      fight.nextWave();
    });
  }

  /** The buffs that each has chosen act from here on. */
  #renewTeam({ ff }: CopyHelper): void {
    const { leftFights = [] } = this.#record;
    ff.setRecord(this.#record);
    for (const unit of ff.A) {
      const fighter = leftFights.find(({ id }) => id === unit.rid);
      unit.lifePerc = fighter?.lifePerc ?? 0;
      const buffs = ffManage.createBuff(fighter?.buffs);
      if (fighter) ffManage.getSoulBuffs(fighter, buffs);
      void unit.setBuffs(buffs);
    }
  }

  async nextFight(fight: CopyHelper): Promise<void> {
    if (this.baseCampIndex >= this.baseCampMax) {
      fight.settle();
      const { activityId } = this;
      const body = { activityId, level: this.baseCampIndex + 1 };
      await untilHeard(fight, () => gameApi.request(this.#view.routeNextRound, body));
      fight.end();
      return;
    }
    fight.copyFightView.isStartTime = true;
    const isAlive = fight.ff.A.some(({ rid }) => rid === playerData.getPlayerId());
    const offered = isAlive ? this.getSelectBuffs() : [];
    if (offered.length === 0) {
      await this.#select(fight, 0, isAlive);
      return;
    }
    const { choice } = fight.copyFightView;
    choice.selectCb = (buff, _quality, chosen) => {
      if (buff) this.#showChosen(fight, buff);
      void this.#select(fight, offered.find(row => row === chosen)?.id ?? 0);
    };
    choice.init(offered);
  }

  /** The answer may be that the run is over. Whoever has fallen leaves it to the others to end it. */
  async #select(fight: CopyHelper, buffId: number, isAlive = true): Promise<void> {
    fight.copyFightView.tipsLabel.text = WAITING;
    const { activityId } = this;
    const body = { activityId, buffId, level: this.baseCampIndex + 1 };
    const reply = await untilHeard(fight, () => gameApi.request(this.#view.routeSelectBuff, body));
    if (reply?.reason && isAlive) this.#fail();
  }

  /** Nothing is offered twice. */
  getSelectBuffs(): ChallengeBuffRow[] {
    this.buffPool ??= [...sysData.sysActTeamChallenge.teamChallengeBuffConfig];
    if (this.buffPool.length > OFFERED) this.buffPool = shuffleArray(this.buffPool);
    return this.buffPool.splice(0, OFFERED);
  }

  #showChosen({ copyFightView: view }: CopyHelper, buff: SkillBuffRow): void {
    this.#chosen.push(buff);
    view.showWon(this.#chosen);
  }

  // The end

  #giveUp(fight: CopyHelper): void {
    const { activityId } = this;
    const send = async () => {
      if (await gameApi.ask(this.#view.routeTeamChallengeExit, { activityId }, true)) this.#fail();
    };
    if (!fight.isSettle) fight.copyFightView.ask(GIVE_UP, () => void send());
  }

  #fail(): void {
    if (this.#fight?.valid) this.#fight.failFight();
  }

  #ended(result: BattleResult): void {
    this.isFight = false;
    this.#fight = null;
    this.#tell('endFight');
    this.#room.fightComplete(result);
  }

  /** To the whole team. */
  #tell(word: string): void {
    const { teamType } = this.#view;
    const serverId = playerData.teamData.serverOf(teamType);
    gameApi.teamApi.reqBroadcastTeam(serverId, teamType, TeamBroadcastType.Channel, word);
  }
}
