/*
 * Declares the calls for wearing, upgrading and refining halos, with the reply shapes that several
 * routes share kept as constants above the handler. Changing such a constant changes every route
 * that uses it.
 */
import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { MessageType } from '#messages/message-type';
import { ItemChange } from '#messages/records/item-change';
import { mountInfo } from '#messages/records/mount';

/**
 * One refined line in the reply of `onMountRefineAll`; `onMountRefine` sends the same pair as
 * plain fields, numbered 2 and 3 after `iSuccess`.
 */
const RefinedLine = new MessageType('RefinedLine', { iPos: uint32(1), iLv: uint32(2) });

/**
 * Also answers `onSetMountSkill`.
 */
const worn = { id: uint32(1) };
/**
 * `onMountEnhancement` can't reuse this, as its `id` moves each number up by one.
 */
const upgraded = { iLv: uint32(1), iExp: uint32(2), costList: list(3, ItemChange) };
/**
 * Shared by unlocking and advancing.
 */
const raised = { id: uint32(1), iLv: uint32(2), costList: list(3, ItemChange), reward: list(4, ItemChange) };

/** Halos: the server calls them mounts. */
export const mountHandler = handler('connector.mountHandler', {
  onMountWear: route({ id: uint32(1) }, worn),
  onMountDisboard: route({}, worn),
  onMountInfo: route({}, mountInfo),
  onUpgradeOne: route({}, upgraded),
  onUpgradeAll: route({}, upgraded),
  // `iSuccess` is 1 when the line `iPos` has risen.
  onMountRefine: route(
    {},
    { iSuccess: uint32(1), iPos: uint32(2), iLv: uint32(3), costList: list(4, ItemChange) },
  ),
  onMountRefineAll: route({}, { costList: list(1, ItemChange), info: list(2, RefinedLine) }),
  onMountEnhancement: route(
    { id: uint32(1), num: uint32(2) },
    { id: uint32(1), iLv: uint32(2), iExp: uint32(3), costList: list(4, ItemChange) },
  ),
  onUpgradeAdvMount: route({ id: uint32(1) }, raised),
  onMountUnlock: route({ id: uint32(1) }, raised),
  onSetMountSkill: route({ id: uint32(1) }, worn),
  onSkillLevelUp: route({}, { skill_lv: uint32(1), costList: list(2, ItemChange) }),
});
