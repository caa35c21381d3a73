/*
 * Plays a sample player up to a level on a real game server without a network, and leaves the
 * server's storage file behind for a tour to start from. The server runs on a clock set back by
 * some days, which is moved forward once the playing is over. Progress comes partly from the
 * game's own rules, such as passing stages, opening boxes and wearing equipment, and partly from
 * fields set directly, such as level and title. Skills and pets are lined up last, from what was
 * won by then.
 */
import { rmSync } from 'node:fs';
import { contextOf } from '#server/context';
import { improvements, openBoxes } from '#server/features/equipment/index';
import { passStage } from '#server/features/stages/main-line';
import { HandClock } from '#server/hand-clock';
import { giveAll, held } from '#server/items';
import type { Player } from '#server/players';
import { GameServer } from '#server/server';
import { file } from '#server/storage';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { DAY } from '#startup/game-calendar';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { unlock } from '#tests/play/unlock';

const { ItemIdBox } = ItemIdStatic;
const WORN = 1;
const SLOTS = 3;

/** Since the player's area has opened: enough for all that opens by then to players of that level. */
const daysAt = (level: number): number => Math.max(3, Math.round(level / 4 - 5));
const BOXES_A_STAGE = 40;
const BOXES = 300;

/** Name and password. */
export const ACCOUNT = 'sample';

/** Writes what a server keeps of a player who has come to that level by playing well. */
export function saveSamplePlayer(path: string, level: number): void {
  // A player kept from an earlier run would otherwise be there when the server opens the file;
  // `force` lets a missing file pass.
  rmSync(path, { force: true });
  // Level 80 gives 80 / 4 - 5 = 15 days; level 30 and below get the minimum of 3.
  const age = daysAt(level) * DAY * 1000;
  const clock = new HandClock(Date.now() - age);
  const server = new GameServer({ clock: clock.server, storage: file(path) });
  const friend = new Friend({ server, clock }, ACCOUNT);
  if (level > 1) playTo(friend, level);
  // He leaves before the clock jumps, so the days pass while he is away. Started `age` in the
  // past, the clock then stands at about the present.
  friend.leave();
  clock.advance(age);
  server.close();
}

function playTo({ player, ask }: Friend, level: number): void {
  // The level that belongs to the stage the player is at. It is read anew on each call, since
  // passing a stage moves him on.
  const ahead = () => tables.lordLevelRef.find(({ id }) => id === player.info.stageId)!.baseCamp[2];
  // Stops at the first stage whose level reaches the target, or when the main line has no more
  // stages.
  while (ahead() < level && !player.mainLine.isDone) {
    player.info.level = ahead();
    giveAll(player, [...passStage(player, contextOf(player)).rewards, [ItemIdBox, BOXES_A_STAGE]]);
    const { equips } = openBoxes(player, held(player, ItemIdBox), contextOf(player));
    for (const { id } of improvements(player, equips)) ask('connector.equipHandler.equipDress', { id: id! });
    // Drops whatever is not worn, so that leftovers of hundreds of boxes do not pile up in the
    // saved player.
    player.equips = player.equips.filter(({ slot }) => slot === WORN);
  }
  // The loop only sets levels below the target, and may end early with the main line, so the exact
  // level is set here.
  player.info.level = level;
  // Takes the first title whose `lv` is not below the level, which relies on ascending rows;
  // beyond the last one, the number of titles serves.
  player.info.titleLevel = tables.titleRef.find(({ lv }) => lv >= level)?.level ?? tables.titleRef.length;
  // Only conditions on the player's level are weighed; all other kinds count as met. At level 80 a
  // function that asks for level 90 stays locked, and one without conditions is unlocked.
  const isReached = ([kind, value = 0]: readonly number[]) =>
    kind !== TaskConditionType.value_playerLevel || value <= level;
  for (const { refId, open = [] } of tables.FunctionOpenRef) {
    if (open.every(isReached)) unlock(player, refId);
  }
  lineUp(player, ask);
  // These are given after the last opening, so they remain for the player to open.
  giveAll(player, [[ItemIdBox, BOXES]]);
}

/** Skills and pets that he has won on the way. */
function lineUp({ items, skills, pets }: Player, ask: Friend['ask']): void {
  ask('connector.skillNewHandler.active', {});
  // Must follow the call above, which activates skills. Number-like keys come in ascending order,
  // so the lowest ids fill the slots.
  const learnt = Object.keys(skills.levels).map(Number).slice(0, SLOTS);
  ask('connector.skillNewHandler.setSkillGroup', { groupId: skills.group, idList: JSON.stringify(learnt) });
  ask('connector.companionNewHandler.onCompanionCompoundAll', {});
  const infos = tables.itemRef.flatMap(({ id, type }) =>
    type === ItemType.ItemTypeCompanion && (items[id] ?? 0) > 0 ? [{ id }] : [],
  );
  // Takes the last three owned pets in the order of the item table, or fewer if he has fewer.
  ask('connector.companionNewHandler.onCompanionRulerShangZhen', {
    iScheme: pets.scheme,
    infos: infos.slice(-SLOTS),
  });
}
