import { element } from '../element';
import { text, yesNo } from '../kinds';
import { connectMarks, takeMarks } from '../links';
import { box, column, component, ground, label, pin, plain, row } from '../part';
import { progress } from './progress';

/** Half of a reward's place, where five of them share the width of a page. */
const HALF = 45;

export const track = element({
  about:
    'How far the player has come, with rewards on the way that can be claimed; `text` says what is counted. `Track.show` ' +
    'fills it. With `full` each reward stands at the end of its part of the bar, not in the middle.',
  attributes: { text, full: yesNo },
  build({ text, full }, _, around) {
    const bar = progress.build({ style: 'gold' }, [], around);
    connectMarks(bar, takeMarks(bar));
    const steps = row({ name: 'steps', mark: 'steps', gap: 0, valign: 'top', grow: true }, []);
    const half = () => (full ? [plain('half', { width: HALF })] : []);
    const across = (y: number) => ({ gap: 0, pin: pin('top', 'left', 0, y), fillWidth: true });
    steps.flow!.isOpen = true;
    steps.components.push({
      ...component('RowList'),
      refs: { content: steps },
      assets: { row: around.asset('prefab', 'home/common/track_step') },
    });
    return row({ name: 'track', height: 168, padding: [20, 0], gap: 14, tone: 'dark' }, [
      component('Track'),
      ground('kit/panel_dark'),
      column({ name: 'counted', width: 90, gap: 0, stretches: false }, [
        label(text, 'chat', { mark: 'label', align: 'center' }),
        label('0', 'power', { name: 'total', mark: 'total', align: 'center' }),
      ]),
      box({ name: 'way', height: 150, grow: true }, [
        row({ name: 'length', ...across(96) }, [{ ...bar, mark: 'bar', grow: true }, ...half()]),
        row({ name: 'rewards', valign: 'top', ...across(0) }, [...half(), steps]),
      ]),
    ]);
  },
});
