/*
 * Supplies the news and prizes of both tournaments for the hub: the champions' names, a player to
 * show and a line about the time. Each news function first asks the server for the finals and
 * gives undefined if that fails; then it reads the champions from the player's data, which the
 * request is expected to have filled. The line about time names the running stage, or else the
 * next opening.
 */
import { MsgCode } from '#startup/game-api';
import { calendarTime } from '#startup/game-calendar';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import type { HubMode, HubNews } from '#state/slots/hub-modes';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { VACANT } from '#ui/common/ranks/rank-values';
import { RaceType } from './rows';
import { OccPVPCrossStageTag, OccupationPVPStageTag } from './stages';

const careers = [1, 2, 3];

/**
 * Minutes are left out: an opening at 19:30 reads as 19时.
 */
function nextTime(time: number): string {
  const { month, day, hour } = calendarTime(time);
  return `下次开启时间: ${month}月${day}日${hour}时`;
}

/** What the first place brings. */
const prizes = (type: RaceType) => () => sysData.sysOccupationPVP.rewardsOf(type)[0]?.rewards ?? [];

async function localNews(): Promise<HubNews | undefined> {
  const { occupationPVPData: data } = playerData;
  if ((await data.getAreaOccPvPFinalsGroupInfo(0)).code !== MsgCode.OK) return undefined;
  const lines = careers.map(career => {
    const { name } = data.getOccupationChampion(career) ?? {};
    return `${data.getRoleCareerName(career)}冠军：${name ? plainText(name) : VACANT}`;
  });
  // Careers without a champion drop out, so if career 1 has none, that of career 2 is shown.
  const first = careers.flatMap(career => data.getOccupationChampion(career) ?? [])[0];
  return { text: lines.join('\n'), first, time: localTime() };
}

function localTime(): string {
  const { occupationPVPData: data } = playerData;
  const now = getSecond();
  const { stage } = data.getStageByTime(now);
  if (stage === OccupationPVPStageTag.SignUp) return '报名阶段';
  if (data.isInFighting(stage)) return '战斗中';
  const { openTime = 0, nextOpenTime = 0 } = data.pvpInfo ?? {};
  // The first time still ahead wins: at 500, with openings at 400 and 900, it is 900. If both have
  // passed, the line stays empty.
  const next = [openTime, nextOpenTime].find(time => now < time);
  return next ? nextTime(next) : '';
}

async function crossNews(): Promise<HubNews | undefined> {
  const { occupationPVPData: data } = playerData;
  if ((await data.getCrossOccPvPFinalsInfo()).code !== MsgCode.OK) return undefined;
  // Neither a missing winner nor an id of 0 is looked up as such; both become -1.
  const first = data.getCrossPlayerInFinals(data.crossFinalsInfo?.winnerId || -1)?.playerInfo;
  return { text: `本届冠军：${first?.name ? plainText(first.name) : VACANT}`, first, time: crossTime() };
}

function crossTime(): string {
  const { occupationPVPData: data } = playerData;
  const now = getSecond();
  const { stage } = data.getCrossStageByTime(now);
  if (stage === OccPVPCrossStageTag.Guess) return '竞猜阶段';
  if (data.isCrossInFighting(stage)) return '战斗中';
  const { guessOpenTime = 0 } = data.crossInfo ?? {};
  // Once guessing has opened, or without a known time, which counts as 0, the date is worked out
  // from the tables instead.
  return nextTime(now < guessOpenTime ? guessOpenTime : data.getCrossPVPStartTimeFromRef());
}

export const localHub: HubMode = { news: localNews, rewards: prizes(RaceType.local) };
export const crossHub: HubMode = { news: crossNews, rewards: prizes(RaceType.cross) };
