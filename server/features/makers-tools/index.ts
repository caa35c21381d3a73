/*
 * Lets a tester give himself items and run named commands, on servers whose settings allow it.
 * `gmOption` parses the parameters, finds the command among those of all features and runs it. The
 * commands defined here change the level, reset daily counters, send a mail and fight a monster.
 * Parameters arrive as unchecked values, so small helpers turn them into items, amounts and texts
 * or refuse.
 */
import { dailyCounters } from '#features/makers-tools/counters';
import { type Context, type Feature, refuse, serve, wholeAmount } from '#server/feature';
import { fight, fighterOf, monsterFighter } from '#server/fight-records';
import { type Cost, giveAll } from '#server/items';
import { sendMail } from '#server/people/mail';
import { tables } from '#server/tables';
import { settings } from '#settings';

/** Most of one item at a time: sums have to stay whole numbers. */
const MOST = 1e9;

function needMasters(): void {
  if (!settings.hasGameMasters) refuse('nobody commands here');
}

/**
 * Broken JSON gives `undefined`, which no valid JSON text yields, so callers can tell it from
 * `null`.
 */
function parsed(text: unknown): unknown {
  try {
    return JSON.parse(String(text));
  } catch {
    return undefined;
  }
}

/** Items and their amounts, as JSON text. Empty pairs stand for nothing. */
function rewardsIn(text: unknown): Cost[] {
  const list = parsed(text);
  if (!Array.isArray(list) || !list.every(Array.isArray)) refuse('no list of rewards');
  // `[[1008,5],[]]` becomes one item with amount 5; an unknown id refuses the whole list.
  return list.filter(pair => pair.length > 0).map(([itemId, amount]) => [itemOf(itemId), amountOf(amount)]);
}

/**
 * Compared strictly: an id given as text matches no row.
 */
const itemOf = (itemId: unknown): number =>
  tables.itemRef.find(({ id }) => id === itemId)?.id ?? refuse('no such item');

const amountOf = (amount: unknown): number => Math.min(MOST, wholeAmount(amount));

/** A list of texts, or a single one. */
function textsIn(text: unknown): string[] {
  // `["a",1]` gives the texts `a` and `1`; `hello` is no JSON and stays one text as it is.
  const list = parsed(text);
  return Array.isArray(list) ? list.map(String) : [String(text)];
}

/**
 * Only a feature's own keys count, so a name like `toString` finds nothing. If several features
 * share a name, the first in their order wins.
 */
function commandOf({ features }: Context, name: string) {
  const commands = features.flatMap(({ commands = {} }) =>
    Object.hasOwn(commands, name) ? commands[name]! : [],
  );
  return commands[0] ?? refuse('no such command');
}

/** Commands of game masters. Whoever is connected can give them, so that only servers for tests obey. */
export default {
  commands: {
    changeLevel(player, { level }) {
      // The table has a row for each level, so its length is the highest level allowed.
      player.info.level = Math.min(tables.roleLevelRef.length, wholeAmount(level));
    },
    resetCycle(player) {
      for (const counter of dailyCounters) delete player.cycles[counter];
    },
    sendMail(player, { cfgId, args, rewards }) {
      // The mail is looked up first, so that only configured ids go on to `sendMail`, which here
      // is the imported function and not this command.
      const { refId } = tables.mailRef.find(row => row.refId === cfgId) ?? refuse('no such mail');
      sendMail(player, refId, textsIn(args), rewardsIn(rewards));
    },
    fightMonsterRecord(player, { monsterId }, context) {
      const { level = 1 } = player.info;
      const monster = monsterFighter(Number(monsterId), level) ?? refuse('no such monster');
      return JSON.stringify(fight([fighterOf(player.id, context)!], [monster], context.random));
    },
  },
  services: [
    serve('connector.testHandler.addItem', (player, { itemId, amount }) => {
      // Has to stay the first step of both services, before any parameter is used.
      needMasters();
      giveAll(player, [[itemOf(itemId), amountOf(amount)]]);
      return {};
    }),
    serve('connector.testHandler.gmOption', (player, { sMethod, lParams }, context) => {
      needMasters();
      // Missing or empty parameters count as an empty record.
      const params = parsed(lParams || '{}');
      if (typeof params !== 'object' || params === null) refuse('the parameters are no record');
      const result = commandOf(context, sMethod)(player, params as Record<string, unknown>, context);
      // Commands that return nothing are answered with an empty reply.
      return result ? { result } : {};
    }),
  ],
} satisfies Feature;
