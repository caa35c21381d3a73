/*
 * Raises a player's statue by offerings and rolls lines of attributes for it, library by library.
 * A prayer rolls every unlocked place of one library and parks the result in newSchemeInfo, beside
 * the lines in schemeInfo, until a confirmation settles it. While new lines wait, locks cannot
 * change and another prayer needs code 1. Locking and refining look up their line in schemeInfo
 * alone. Handlers that cost something make their checks first, then pay, then change the statue,
 * so a refusal leaves the record as it was.
 */
import {
  addPrayer,
  type Line,
  linesOf,
  type StatueRecord,
  settlePrayer,
  statueAttributes,
  statueOf,
} from '#features/statue/lines';
import { PrayerKind, Settling } from '#features/statue/rows';
import { LIBRARIES, SysStatue } from '#features/statue/sys-statue';
import { serverDay } from '#server/areas';
import { sumOf } from '#server/attributes';
import { type Feature, refuse, serve } from '#server/feature';
import { pay } from '#server/items';
import type { Player } from '#server/players';
import type { Random } from '#server/random';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { pairsOf } from '#state/utils/attr-record';
import { WHOLE } from '#state/utils/number-texts';

declare module '#server/players' {
  interface Player {
    statue: StatueRecord;
  }
}

const sys = new SysStatue(tables);

/** More than a player can use at once. */
const MOST_OFFERINGS = 1000;

function offer(player: Player, num: number) {
  if (num < 1 || num > MOST_OFFERINGS) refuse('no such number of offerings');
  const { statue } = player;
  // The row of the next level holds both the price and the experience needed to reach it, so a
  // missing row means the top.
  const row = sys.getUpgradeConf(statue.lv + 1) ?? refuse('the highest level');
  // What would go beyond the level stays in the bag.
  const used = Math.min(num, Math.ceil((row.exp - statue.exp) / row.offerExp));
  // With row.exp 100, statue.exp 70 and offerExp 20, used is ceil(30 / 20) = 2 even if 5 were
  // offered, and only those 2 are paid for.
  const [itemId, count] = row.consume!;
  const cost = pay(player, [itemId, count * used]);
  const exp = statue.exp + used * row.offerExp;
  // One request climbs one level at most, and the new level starts from 0: in the same example 70
  // + 40 = 110 ends as exp 0, not 10.
  if (exp >= row.exp) Object.assign(statue, { lv: statue.lv + 1, exp: 0 });
  else statue.exp = exp;
  return { lv: statue.lv, exp: statue.exp, cost };
}

/**
 * Draws one line in three steps: an attribute of the library with equal chances, a rarity by
 * weight, and a share of what the attribute may reach at this level.
 */
function roll(libId: number, index: number, kind: PrayerKind, level: number, random: Random): Line {
  const [attrId] = random.weighted(sys.getHightQuality(libId), () => 1)!;
  const rarities = sys.qualityConfs.filter(row => row.libId === libId);
  // Kinds of prayer count from 1 but the weights from 0, so each kind reads its own column of
  // chances.
  const { index: qulity, share } = random.weighted(rarities, ({ weight }) => weight[kind - 1]!)!;
  // A share of [40_000, 60_000] and a draw of 0.5 give part 0.5, so a limit of 300 yields 150.
  const part = (share[0] + (share[1] - share[0]) * random.next()) / WHOLE;
  // At least 1, because a small limit times a small part could round to a line worth nothing.
  const attrVal = Math.max(1, Math.round(sys.limitOf(libId, attrId, level) * part));
  return { index, attrId, attrVal, qulity, lock: 0 };
}

/**
 * Finds lines in schemeInfo only; lines still waiting in newSchemeInfo cannot be locked or
 * refined.
 */
const lineAt = ({ statue }: Player, id: number, index: number): Line =>
  linesOf(statue.schemeInfo, id).find(line => line.index === index) ?? refuse('no such line');

/** The statue in the home park: it rises by offerings, and prayers bring lines of attributes. */
export default {
  begin(player) {
    // Assigns only where nothing is recorded yet, so a statue already raised is kept.
    player.statue ??= statueOf();
  },
  login: ({ statue }) => ({ homePrayNewInfo: statue }),
  attributes: ({ statue }) => sumOf(pairsOf(statueAttributes(statue, sys))),
  needs: Functions.HOME_PARK,
  otherNeeds: {
    'connector.homePrayNewHandler.onPray': Functions.STATUE,
    'connector.homePrayNewHandler.onPrayConfirm': Functions.STATUE,
    'connector.homePrayNewHandler.onChangeItemStatus': Functions.STATUE,
    'connector.homePrayNewHandler.onPrayRefine': Functions.STATUE,
  },
  services: [
    serve('connector.homePrayNewHandler.onSchemeInfo', ({ statue }) => ({ info: statue })),
    serve('connector.homePrayNewHandler.onPrayLevelUp', (player, { num }) => offer(player, num)),
    serve('connector.homePrayNewHandler.onPray', (player, { id, type, code }, context) => {
      if (serverDay(player, context) < sys.openDayOf(id)) refuse('the library opens later');
      const { statue } = player;
      const kind = Object.values(PrayerKind).find(each => each === type) ?? refuse('no such prayer');
      // An unknown library gets no room, which leaves free empty and ends in the refusal below.
      const room = LIBRARIES.includes(id) ? sys.linesAt(id, statue.lv) : 0;
      const old = linesOf(statue.schemeInfo, id);
      const locked = old.filter(({ lock }) => lock);
      const free = Array.from({ length: room }, (_, i) => i + 1).filter(
        index => !locked.some(line => line.index === index),
      );
      if (free.length === 0) refuse('no line to pray for');
      // Code 1 is the player's word that he prays again although new lines are still waiting.
      if (code !== 1 && linesOf(statue.newSchemeInfo, id).length > 0) refuse('new lines wait already');
      // The price depends on how many lines are locked, and a number without a price is not
      // allowed.
      const price = sys.getPrayConf(id, locked.length) ?? refuse('too many locked lines');
      const cost = pay(player, kind === PrayerKind.superior ? price.superior! : price.consume!);
      const detail = free.map(index => roll(id, index, kind, statue.lv, context.random));
      addPrayer(statue, id, kind, detail);
      return { id, type: kind, detail, cost };
    }),
    serve('connector.homePrayNewHandler.onPrayConfirm', ({ statue }, { id, code }) => {
      if (linesOf(statue.newSchemeInfo, id).length === 0) refuse('nothing to settle');
      // Any code other than Settling.keep counts as the opposite choice, so an unknown number
      // settles the lines too.
      settlePrayer(statue, id, code !== Settling.keep);
      return { id, code };
    }),
    serve('connector.homePrayNewHandler.onChangeItemStatus', (player, { id, index, iStatus }) => {
      const line = lineAt(player, id, index);
      if (iStatus > 1) refuse('no such status');
      // Otherwise the player could pick the best of both, line by line.
      if (linesOf(player.statue.newSchemeInfo, id).length > 0) refuse('new lines wait to be settled');
      // The line itself is left out of the count, so locking it a second time is not refused when
      // the maximum is reached.
      const others = linesOf(player.statue.schemeInfo, id).filter(each => each.lock && each !== line);
      if (iStatus === 1 && others.length >= sys.canLockMaxNum) refuse('too many locked lines');
      line.lock = iStatus;
      return { id, index, iStatus };
    }),
    serve('connector.homePrayNewHandler.onPrayRefine', (player, { id, index }) => {
      const line = lineAt(player, id, index);
      const { attrId } = line;
      const limit = sys.limitOf(id, attrId, player.statue.lv);
      // Checked before paying, since a line at its limit would gain nothing for the cost.
      if (line.attrVal >= limit) refuse('the statue has to rise first');
      const { refineCost, refineShare } = sys.constConf;
      const cost = pay(player, refineCost!);
      const highest = sys.getHightQuality(id).find(([each]) => each === attrId)![1];
      // The step is a share of the attribute's highest value, not of the present limit, so it does
      // not depend on the statue's level. With highest 1000 and refineShare 2000 it is 20; a line
      // at 95 under a limit of 100 stops at 100.
      line.attrVal = Math.min(limit, line.attrVal + Math.max(1, Math.round((highest * refineShare) / WHOLE)));
      return { id, index, attrId, value: line.attrVal, cost };
    }),
  ],
} satisfies Feature;
