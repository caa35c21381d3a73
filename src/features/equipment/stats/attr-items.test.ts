/*
 * Checks the attribute lines on nodes built from their view paths: each test takes a component off
 * its node, calls updateUI and reads texts, arrow and colour back. Components, player and scene
 * are set up once beforehand, and both tests start from 120 of attack.
 */
import { beforeAll, expect, test } from 'vitest';
import { registerComponents } from '#engine/registry';
import { AttrNames } from '#state/public-def/attributes';
import { startPlayer } from '#tests/player-stage';
import { builtNode, builtScene } from '#tests/ui-scene';
import { colors } from '#ui/theme';
import type { AttrPair } from '../rows';
import * as items from './attr-items';

const { BaseAttrItem, BaseAttrItemSecond, RarityAttrItem } = items;
const now: AttrPair = [AttrNames.atk, 120];
const more = (value: number): AttrPair => [AttrNames.atk, value];

beforeAll(async () => {
  registerComponents(items);
  startPlayer();
  await builtScene();
});

test('lines of attributes show what comes next, if anything does', async () => {
  const base = (await builtNode('view/equip/base_attr_item')).getComponent(BaseAttrItem)!;
  const second = (await builtNode('view/equip/base_attr_item_second')).getComponent(BaseAttrItemSecond)!;
  const shown = (next?: AttrPair) => {
    for (const item of [base, second]) item.updateUI(now, next);
    return [base.arrow.active, base.nextValue.text, second.nextValue.text];
  };
  expect(shown(more(150))).toEqual([true, '150', '+150']);
  // A next value of 0 is still a pair, so the first line keeps its arrow; the second writes only
  // values above 0.
  expect(shown(more(0))).toEqual([true, '0', '']);
  expect(shown()).toEqual([false, '', '']);
  expect([base.attrName.text, base.value.text]).toEqual(['攻击', '120']);
});

test('a rare attribute changes its colour when something is added', async () => {
  const item = (await builtNode('view/equip/rarity_attr_item')).getComponent(RarityAttrItem)!;
  item.updateUI(now, more(30));
  expect([item.added.node.active, item.added.text, item.value.color]).toEqual([
    true,
    '+30',
    colors.rareRaised,
  ]);
  // On the same item, so that leftovers would show: the node hides, though its label still holds
  // '+30'.
  item.updateUI(now);
  expect([item.added.node.active, item.value.color]).toEqual([false, colors.rare]);
});
