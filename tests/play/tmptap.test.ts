/*
 * Taps the buttons of views and writes down those whose tap changes nothing that can be seen. For
 * each id in IDS a new play is started and goHome opens the view. tryAll compares a text picture
 * from before and after each tap, and notes in depth2 the toggles that left the same view on top.
 * Up to four of these then serve as prefix, so that buttons behind a tab are reached as well.
 * Nothing is asserted: the lines in /tmp/taps.txt are the result.
 */
import { test } from 'vitest';
import { appendFileSync } from 'node:fs';
import type { Node } from '#engine/node';
import { Button } from '#engine/ui/button';
import { Toggle } from '#engine/ui/toggle';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { textOf } from '../../src/debug/shown';
import { startPlay } from './bench';

const ids = (process.env.IDS ?? '').split(',').map(Number);
const log = (s: string) => appendFileSync('/tmp/taps.txt', s + '\n');
test('taps', async () => {
  for (const id of ids) {
    const play = await startPlay({ errors: /./ });
    play.player.info.level = 60;
    play.unlock(id as never);
    if (process.env.RICH) for (const k of [1006]) play.player.items[k] = 100000;
    await play.reload();
    const open = async () => { viewManage.closeAllView(); await play.run(0.3); sysData.sysFuncOpen.goHome(id); await play.run(1.2); };
    await open();
    const top = () => { const v = play.views(); return play.find(v.at(-1)!)!; };
    const name = play.views().at(-1);
    const buttons = () => top().getComponentsInChildren(Button).filter(({ node, interactable }) => interactable && node.activeInScene);
    const picture = () => { const s: string[] = []; top()?.walk((n: Node) => void (n.activeInScene && s.push(`${n.name} ${textOf(n)} ${n.x} ${n.getComponent(Toggle)?.checked} ${n.children.length}`))); return s.join(); };
    const tabs = Math.max(1, buttons().length);
    const total = Math.min(tabs, 40);
    const depth2: number[] = [];
    const tryAll = async (prefix: number[]) => {
      await open();
      for (const p of prefix) { tap(buttons()[p]!); await play.run(0.6); }
      const count = Math.min(buttons().length, 45);
      for (let i = 0; i < count; i++) {
        // The count is fixed before the loop but the buttons are read afresh, so an index can lie
        // past the end once a tap has removed some.
        const b = buttons()[i]; if (!b) continue;
        const label = `${b.node.name}|${play.text(b.node)}|${b.clicks.map((c: any) => c.handler ?? c.name ?? '').join()}`;
        const before = [play.views().join(), picture(), viewManage.tipsNode.children.length].join('~');
        // Read before the tap: a toggle that is already checked may do nothing without being
        // logged.
        const isTab = !!b.node.getComponent(Toggle)?.checked;
        tap(b);
        await play.run(0.6);
        const after = [play.views().join(), play.views().length ? picture() : '', viewManage.tipsNode.children.length].join('~');
        if (before === after && !isTab) log(`${id} ${name} [${prefix}] NOTHING ${label}`);
        // After a tap that led elsewhere, the view is opened anew and the prefix pressed again, so
        // that the next index counts in the same list.
        if (play.views().at(-1) !== name) { await open(); for (const p of prefix) { tap(buttons()[p]!); await play.run(0.5); } }
        else if (prefix.length === 0 && b.node.getComponent(Toggle)) depth2.push(i);
      }
    };
    // Runs the click handlers directly, without a touch, so a covered button is reached too.
    const tap = (b: any) => { b.node.emit('click', { target: b.node, x: 0, y: 0 }); for (const c of b.clicks) void c.run({ target: b.node, x: 0, y: 0 }); };
    log(`== ${id} ${name} ${total}`);
    await tryAll([]);
    for (const d of depth2.slice(0, 4)) await tryAll([d]);
  }
}, 170_000);
