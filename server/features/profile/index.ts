/*
 * Changes a player's name, sex and head, redeems gift codes, and sums the attributes of certain
 * looks that he has. The handlers that change something check the request first and refuse it
 * before anything is paid or written. Where something is paid or gained, the reply carries it.
 */
import { sumOf } from '#server/attributes';
import { type Feature, refuse, serve } from '#server/feature';
import { type Cost, giveAll, pay } from '#server/items';
import { looksOf, owns } from '#server/looks';
import { tables } from '#server/tables';
import { SkinType } from '#state/public-def/looks';

declare module '#server/players' {
  interface Player {
    /** Gift codes that he has used. */
    codes: string[];
  }
}

const { ModifyRoleNameRename, ModifyRoleNameCost, ModifyRoleGenderCost } = tables.modifyCostRef;

/** Characters that a chosen name has at most; those given at the beginning are longer. */
const LONGEST_NAME = 6;
/** From this id on heads are looks. */
const FIRST_LOOK = 10_000;
/** What every code of the table is good for. */
const gift: Cost[] = [
  [1006, 100],
  [1003, 50],
];

const kinds: readonly SkinType[] = [SkinType.weaponEx, SkinType.hatEx, SkinType.clothEx];
const fashions = tables.dressSumRef.filter(({ type }) => kinds.includes(type));

/** How the player shows himself. */
export default {
  begin(player) {
    // Codes that are already there are kept, so a used one stays used.
    player.codes ??= [];
  },
  attributes(player) {
    const looks = looksOf(player);
    const owned = fashions.filter(({ type, id }) => looks[type]?.includes(id));
    return sumOf(owned.flatMap(({ attr = [] }) => attr));
  },
  services: [
    serve('connector.playerHandler.modifyName', (player, { sName }) => {
      const { info } = player;
      if (sName.trim() === '' || sName.length > LONGEST_NAME) refuse('no fitting name');
      if (sName === info.name) refuse('the same name');
      // The length tells whether the name is still the given one: with seven characters or more
      // the change is free and rewarded. The new name has at most six, so the next change here is
      // paid for.
      const isFirst = (info.name ?? '').length > LONGEST_NAME;
      const consumeItems = isFirst ? [] : pay(player, ModifyRoleNameCost);
      info.name = sName;
      return { consumeItems, rewards: isFirst ? giveAll(player, [ModifyRoleNameRename]) : [] };
    }),
    serve('connector.playerHandler.modifySex', (player, { sex }) => {
      const { info } = player;
      if (sex !== 1 && sex !== 2) refuse('no such choice');
      if (sex === info.sex) refuse('the same choice');
      // Choosing costs nothing while no sex is set; changing it later does.
      const consumeItems = info.sex ? pay(player, ModifyRoleGenderCost) : [];
      info.sex = sex;
      return { consumeItems };
    }),
    serve('connector.playerHandler.modifyHead', (player, { head }) => {
      const career = player.info.roleType;
      const row = tables.headStoreRef.find(
        ({ id, roleType }) => String(id) === head && (roleType === 0 || roleType === career),
      );
      const look = tables.dressSumRef.find(({ id }) => id === row?.id);
      // A head with an id below 10,000 need only fit the career, where roleType 0 fits everybody;
      // from 10,000 on the player must also own the look with the same id.
      if (!row || (row.id >= FIRST_LOOK && !(look && owns(player, look)))) refuse('not his head');
      player.info.head = head;
      return {};
    }),
    serve('connector.playerHandler.rewardCodeUse', (player, { code }) => {
      if (!tables.redemptionCodeRef.some(row => row.code === code)) refuse('code invalid');
      if (player.codes.includes(code)) refuse('had get');
      // Noted for this player alone, so others can still use the same code.
      player.codes.push(code);
      return { rewards: giveAll(player, gift) };
    }),
    serve('connector.playerHandler.onSendHeadDetail', () => ({})),
  ],
} satisfies Feature;
