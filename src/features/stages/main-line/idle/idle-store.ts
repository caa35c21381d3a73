import type { ItemChange } from '#messages/records/item-change';
import type { ReplyOf } from '#messages/routes';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { WHOLE } from '#state/utils';
import type { ChapterRow, Income } from '../rows';

/** Talents of the study that raise the income while the player is there, and while he is away. */
const TALENT = { here: 5, away: 6 };

/** What lengthens the time for which income is kept, as replies tell it. */
export type Extensions = Pick<ReplyOf<'connector.stageHandler.checkGuajiReward'>, 'invite' | 'ad' | 'pay'>;

/** Seconds. */
export function capacityOf({ invite = 0, ad = 0, pay = 0 }: Extensions): number {
  const { maxTime, helpAwardTime, adAwardTime, payAwardTime } = sysData.sysLevel.lordLevelConfigRef;
  return maxTime + helpAwardTime * invite + (ad > 0 ? adAwardTime : 0) + (pay === 1 ? payAwardTime : 0);
}

/** The bonus on all income, in units of 100,000. */
export function incomeBonus(invited: number, isAway: boolean): number {
  const { helpNum, helpAwardAdd } = sysData.sysLevel.lordLevelConfigRef;
  const talent = playerData.study?.getTalentEffectByType(isAway ? TALENT.away : TALENT.here) ?? 0;
  return talent + (invited >= helpNum ? helpAwardAdd : 0);
}

/** The three kinds of income of a chapter: the item, and what a minute or an hour brings. */
export function ratesOf(
  chapter: ChapterRow,
  isAway: boolean,
  bonus: number,
): [itemId: number, text: string][] {
  const { idleDrop, idleDrop1, idleDrop2, offlineDrop, offlineDrop1, offlineDrop2 } = chapter;
  const [whole, ...parts] = isAway
    ? [offlineDrop, offlineDrop1, offlineDrop2]
    : [idleDrop, idleDrop1, idleDrop2];
  if (!whole) return [];
  const perHour = ([, rate]: Income) => Math.floor((60 * (rate + (rate * bonus) / WHOLE)) / WHOLE);
  return [
    [whole[0], `${whole[1] + Math.floor((whole[1] * bonus) / WHOLE)}/m`],
    ...parts.flatMap((income): [number, string][] => (income ? [[income[0], `${perHour(income)}/h`]] : [])),
  ];
}

/** Whether anything can be collected. */
export function hasIncome(fixed: readonly ItemChange[] = [], random: readonly ItemChange[] = []): boolean {
  return [...fixed.slice(0, 3), ...random].some(({ amount = 0 }) => amount > 0);
}
