/*
 * Shows the totals of the current run as lines of name and value. init reads the run's data once,
 * builds a list of lines and hands them to rows, so the numbers stand still until init is called
 * again. Numbers that depend on quality come from filtering recorded pet ids by the quality of
 * their pet.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { run, TDStatsType } from '../run/td-game-data';

/**
 * A title is given only to the first line of a group, and the row shows it as a heading.
 */
type Line = [name: string, value: string | number, title?: string];

/**
 * Made for filter: takes a quality first and a pet id after. An id without a pet matches no
 * quality.
 */
const isOf = (quality: number) => (petId: number) => sysData.sysPet.findById(petId)?.quality === quality;

/** A run in numbers. */
export class TDInjuryStatsView extends ViewObject {
  content = ref(Node);
  row = ref(Prefab);

  init(): void {
    const data = run();
    const called = (quality: number) => data.petsIn(TDStatsType.CALL_PET).filter(isOf(quality)).length;
    const rate = (quality: number) => {
      // The tries are not split by quality, so the rates for the different qualities share one
      // divisor. With 40 tries and 3 pets of quality 6 won, the rate of 6 is 7.5%.
      const tries = data.countOf(TDStatsType.TOTAL_RANDOM_CALL_COUNT);
      const won = data.petsIn(TDStatsType.RANDOM_CALL_PET).filter(isOf(quality)).length;
      // No tries would mean dividing by 0.
      return tries === 0 ? '0%' : `${((100 * won) / tries).toFixed(1)}%`;
    };
    const lines: Line[] = [
      ['总伤害', changeNumToK(data.tdGameCtrl?.damageTotal ?? 0, 1), '本场伤害统计'],
      ['总怪物击杀', data.countOf(TDStatsType.TOTAL_KILL)],
      ['总BOSS击杀', data.countOf(TDStatsType.TOTAL_BOSS_KILL)],
      ['总狩猎击杀', data.countOf(TDStatsType.TOTAL_HUNTING_KILL)],
      ['召唤神话异兽', called(8), '本场召唤与强化'],
      ['召唤传说异兽', called(7)],
      ['召唤史诗异兽', called(6)],
      ['召唤卓越异兽', called(5)],
      ['召唤稀有异兽', called(4)],
      ['随机史诗成功率', rate(6)],
      ['随机卓越成功率', rate(5)],
      ['随机稀有成功率', rate(4)],
      ['品质强化次数', data.countOf(TDStatsType.QUALITY_ENH_COUNT)],
      ['召唤概率强化次数', data.countOf(TDStatsType.SUMMON_PROB_ENH_COUNT)],
    ];
    showRows(this.content, this.row, lines, TDInjuryStatsItem, (row, [name, value, title = '']) =>
      row.init(name, String(value), title),
    );
  }
}

export class TDInjuryStatsItem extends Component {
  title = ref(Label);
  nameLabel = ref(Label);
  value = ref(Label);

  init(name: string, value: string, title: string): void {
    // The title's node is hidden too, as most lines have none.
    this.title.node.active = title !== '';
    this.title.text = title;
    this.nameLabel.text = name;
    this.value.text = value;
  }
}
