/*
 * Builds a panel with a counted total at the left and, beside it, a row of rewards above a bar.
 * The rewards come from a prefab through a `RowList`, so only their empty row is built here. Free
 * pieces of fixed width shift bar and rewards against each other to suit `places`.
 */
import { element } from '../element';
import { oneOf, text } from '../kinds';
import { connectMarks, takeMarks } from '../links';
import { box, column, component, ground, label, pin, plain, row, standing } from '../part';
import { progress } from './progress';

/** Half of a reward's place, where five of them share the width of a page. */
const HALF = 50;
/** The same where half a place is left free before the first one. */
const HALF_BEHIND = 45;

export const track = element({
  about:
    'How far the player has come, with rewards on the way that can be claimed; `text` says what is counted. `Track.show` ' +
    'fills it. Each reward stands in the `middle` of an equal part of the bar or at its `end`, or they stand from one of ' +
    'the `ends` of the bar to the other.',
  attributes: { text, places: oneOf('middle', 'end', 'ends') },
  build({ text, places }, _, around) {
    const bar = progress.build({ style: 'gold' }, [], around);
    // The bar's own marks are connected before its copy below gets the mark `bar` for the track.
    connectMarks(bar, takeMarks(bar));
    const steps = row({ name: 'steps', mark: 'steps', gap: 0, valign: 'top', grow: true }, []);
    const room = (width: number, isThere: boolean) => (isThere ? [plain('half', { width })] : []);
    // For `end` the bar has 45 free behind it and the rewards 45 before them. On a way 495 wide,
    // five rewards of 90 then have the first middle at 45 + 45 = 90, which is the end of the first
    // fifth of the bar of 450.
    const behind = () => room(HALF_BEHIND, places === 'end');
    // For `ends` only the bar gets shorter: on a way 500 wide it runs from 50 to 450, where the
    // first and last of five rewards have their middles.
    const beside = () => room(HALF, places === 'ends');
    const across = (y: number) => ({ gap: 0, pin: pin('top', 'left', 0, y), fillWidth: true });
    steps.flow!.isOpen = true;
    // Added after `steps` is made, because the component refers to the very row it sits on.
    steps.components.push({
      ...component('RowList'),
      refs: { content: steps },
      assets: { row: around.asset('prefab', 'home/common/track_step') },
    });
    return row({ name: 'track', height: 168, padding: [20, 0], gap: 14, tone: 'dark' }, [
      component('Track', { places }),
      ground('kit/panel_dark'),
      column({ name: 'counted', width: 90, gap: 0, stretches: false }, [
        label(text, 'chat', { mark: 'label', align: 'center', component: standing() }),
        label('0', 'power', { name: 'total', mark: 'total', align: 'center' }),
      ]),
      box({ name: 'way', height: 150, grow: true }, [
        row({ name: 'length', ...across(96) }, [
          ...beside(),
          { ...bar, mark: 'bar', grow: true },
          ...beside(),
          ...behind(),
        ]),
        row({ name: 'rewards', valign: 'top', ...across(0) }, [...behind(), steps]),
      ]),
    ]);
  },
});
