import { element } from '../element';
import { text } from '../kinds';
import { connectMarks, takeMarks } from '../links';
import { box, column, component, ground, label, pin, row } from '../part';
import { progress } from './progress';

export const track = element({
  about:
    'How far the player has come, with rewards on the way that can be claimed; `text` says what is counted. `Track.show` ' +
    'fills it.',
  attributes: { text },
  build({ text }, _, around) {
    const bar = progress.build({ style: 'gold' }, [], around);
    connectMarks(bar, takeMarks(bar));
    const place = { pin: pin('top', 'left'), fillWidth: true };
    const steps = row({ name: 'steps', mark: 'steps', gap: 0, valign: 'top', ...place }, []);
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
        { ...bar, mark: 'bar', pin: pin('top', 'left', 0, 96), fillWidth: true },
        steps,
      ]),
    ]);
  },
});
