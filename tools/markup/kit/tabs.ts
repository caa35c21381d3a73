import { element } from '../element';
import { text, yesNo } from '../kinds';
import { component, everywhere, ground, label, plain, row } from '../part';

export const tabs = element({
  about: 'A row of tabs, of which one is on.',
  attributes: {},
  holds: true,
  build: (_, content) => row({ name: 'tabs', gap: 10 }, [component('ToggleGroup'), ...content]),
});

export const tab = element({
  about: 'One of the tabs; `click` runs when the player chooses it.',
  attributes: { text, on: yesNo },
  build({ text, on }) {
    const chosen = plain('on', { ...everywhere, mark: 'checkmark', node: on ? {} : { active: false } });
    const front = ground('kit/tab_on');
    if ('children' in front) chosen.children.push(front);
    else chosen.components.push(front);
    return row({ name: 'tab', height: 72, grow: true, padding: [10, 0], tone: 'dark' }, [
      component('Toggle', { checked: on }),
      ground('kit/tab_off'),
      chosen,
      label(text, 'tab', { mark: 'label', align: 'center', grow: true }),
    ]);
  },
});
