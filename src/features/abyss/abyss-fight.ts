import { TaofaBossObject } from '#battle/units/boss-object';
import type { CObject } from '#battle/units/c-object';
import { type FightAttr, getInitAttr, WHOLE } from '#battle/units/damage/fight-attr';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { type CopyHelper, openCopyFight } from '#features/copies/fight/copy-fight';
import { showDealt } from '#features/copies/fight/damage-rank';
import { lowerDamagePanel } from '#features/stages/fight/damage-panel';
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { CopyType } from '#state/public-def/copies';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { RowList } from '#ui/kit/row-list';

const BOSS = 4001;
/** Layers of its health bar. */
const LAYERS = 5;
/** The panel of skills stands below the ranking. */
const PANEL_DROP = 250;
/** Places that have room beside the fight. */
const SHOWN = 3;

/** Beside the fight: the player's place among all who have fought today, blow by blow. */
export class CopyAbyssFight extends Component {
  rows = ref(RowList);
  txt_rank = ref(Label);
  txt_hurt = ref(Label);
  /** How often the boss has fallen. */
  level = 0;
  /** Damage of this fight. */
  hp = 0;
  my_rank = 0;
  /** Who stands next above; rank 0 for nobody. */
  next_damage: ReplyOf<'area.areaCopyHandler.bossCopyRankDamage'> | null = null;
  #isAsking = false;

  override start(): void {
    this.rows.node.active = false;
    void this.requestDamageRank();
    void this.requestMyRank(this.my_rank, 1);
  }

  async requestDamageRank(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.area_areaCopyHandler_bossCopyDamageList, {
      startPos: 0,
      endPos: SHOWN - 1,
    });
    if (!reply || !this.valid) return;
    const list = reply.list ?? [];
    // The first of the day has nobody to compete with.
    this.rows.node.active = list.length > 0;
    showDealt(
      this.rows,
      list.map(({ id = 0, name = '', value: hp = 0 }) => ({ id, name, hp })),
    );
  }

  /** One question at a time: blows come faster than answers. */
  async requestMyRank(rank: number, damage: number): Promise<void> {
    if (this.#isAsking) return;
    this.#isAsking = true;
    const reply = await gameApi.ask(GameRoute.area_areaCopyHandler_bossCopyRankDamage, {
      nextRank: rank,
      damage,
    });
    this.#isAsking = false;
    if (!reply || !this.valid) return;
    this.next_damage = reply;
    this.#place();
  }

  setMyRank(rank: number, damage: number): void {
    this.txt_rank.text = rank > 0 ? `第${rank}名` : '未上榜';
    this.txt_hurt.text = changeNumToK(damage, 1);
  }

  hurt(damage: number): void {
    if (Number.isNaN(damage)) return;
    this.hp = Math.floor(this.hp + damage);
    this.#place();
  }

  #place(): void {
    const { hp, next_damage } = this;
    if (!next_damage) {
      this.setMyRank(this.my_rank, hp);
      return;
    }
    const { nextRank = 0, nextDamage = 0 } = next_damage;
    if (hp > nextDamage && nextRank > 0) {
      void this.requestMyRank(this.my_rank, hp);
      return;
    }
    this.my_rank = nextRank + 1;
    this.setMyRank(this.my_rank, hp);
  }
}

/** As strong as it is after so many falls. */
function attrOf(level: number): FightAttr {
  const { monsterAtk } = sysData.sysCopy.abyssBossRef[level]!;
  const { name, icon } = sysData.sysMonster.findMonsterById(BOSS)!;
  return {
    ...getInitAttr(),
    name,
    icon,
    atk: monsterAtk,
    spd: WHOLE,
    bloodReservoir: LAYERS,
    level: level + 1,
  };
}

/** Whenever it has no health left it rises again, stronger; only after the last time the fight is over. */
function summon(fight: CopyHelper, race: CopyAbyssFight, boss: CObject, end: () => void): void {
  const rise = () => {
    boss.attr = attrOf(race.level);
    boss.setHealth(sysData.sysCopy.abyssBossRef[race.level]!.monsterHp);
  };
  rise();
  if (!(boss instanceof TaofaBossObject)) return;
  boss.hpCb = damage => race.hurt(damage);
  boss.dieCb = () => {
    race.level++;
    if (race.level >= sysData.sysCopy.abyssBossRef.length) {
      end();
      return;
    }
    rise();
    fight.ff.bindHpView(boss, fight.copyFightView.bossHpView, false);
  };
}

/** `ended` hears the damage, however the fight went. Nothing when it cannot be loaded. */
export function fightAbyss(ended: (damage: number) => void): Promise<CopyHelper | null> {
  const { name, Ttime = 0, map } = sysData.sysCopy.getCopyRefById(CopyType.CopyTypeBoss)!;
  let battle: CopyHelper;
  let race: CopyAbyssFight;
  const end = () => {
    if (battle.isSettle) return;
    battle.settle();
    battle.end();
  };
  return openCopyFight({
    title: name,
    seconds: Ttime,
    map,
    monsterGroups: [[[BOSS, 1, 1]]],
    scenePath: 'fight/copy_abyss',
    tips: '造成的所有伤害都会计入排名',
    prepare(fight) {
      battle = fight;
      race = fight.ff.node.getComponentInChildren(CopyAbyssFight)!;
      fight.copyFightView.timeOverCb = end;
      fight.copyFightView.jumpCb = end;
      fight.ff.finishCallback = end;
    },
    wave(fight, _, camp) {
      lowerDamagePanel(fight.ff, PANEL_DROP);
      fight.bring(camp);
    },
    joined: boss => summon(battle, race, boss, end),
    ended: () => ended(race.hp),
  });
}
