/*
 * Drives a simulated player through the chapters with requests straight to the handlers. In each
 * chapter it first collects from pets at a node, then tries at most one event there, and asks for
 * the chapter reward after the last node. Won events are marked in `hero.visits` and skipped
 * wherever they turn up again.
 */
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import type { Habit } from '#tests/pace/habit';
import { WingLevelEeventType } from '../rows';
import { isFight, SysWingLevel } from '../sys-wing-level';

const { answer, buff, dialogue, find } = WingLevelEeventType;
const rows = new SysWingLevel(tables);
const pets = tables.companionStarRef.map(({ id }) => id);
/** Seconds. */
const FIGHT = 20;

/** All that he gets to. Who has lost a fight tries it again on another day. */
const explores: Habit = hero => {
  if (!hero.isOpen(Functions.WING_CHAPTERS)) return;
  hero.ask('connector.wingChapterHandler.onChapterFlushItem', {});
  const away = Object.values(hero.player.wingChapters ?? {}).flatMap(({ searches }) =>
    searches.flatMap(search => search.pets),
  );
  for (const { id } of rows.chapters) {
    hero.ask('connector.wingChapterHandler.onChapterSelect', { id, model: 1 });
    const { detail } = hero.ask('connector.wingChapterHandler.onChapterDetail', { id }) ?? {};
    for (const { node = 0, event = [] } of detail?.nodes ?? []) {
      hero.ask('connector.wingChapterHandler.onChapterFinishResearch', { id, node });
      // `done` counts the finished events of the node, so it is also the index of the next one:
      // with 1 done, `event[1]` is tried. Past the last event the id becomes 0.
      const idx = hero.player.wingChapters?.[id]?.done[node] ?? 0;
      const eId = event[idx]?.eId ?? 0;
      const row = rows.getEeventConf(eId);
      const key = `wing event ${eId}`;
      if (!row || hero.visits[key]) continue;
      const free = pets.filter(pet => hero.held(pet) > 0 && !away.includes(pet));
      const choice =
        row.type === answer
          ? { win: 1 }
          : row.type === buff || row.type === dialogue
            ? { idx: 0 }
            : row.type === find
              ? { select: free.slice(0, row.pets) }
              : {};
      const place = { id, node, idx, eId, opt: JSON.stringify(choice) };
      const reply = hero.ask('connector.wingChapterHandler.onChapterEvent', place);
      if (!reply) continue;
      if (isFight(row)) hero.away += FIGHT;
      // Without a record, or with a `winSide` of 0, no mark is left and the event stays open to
      // another try.
      if (reply.record?.winSide) hero.visits[key] = 1;
    }
    hero.ask('connector.wingChapterHandler.onGetChapterReward', { id });
  }
};

export default [explores];
