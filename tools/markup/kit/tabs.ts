/*
 * Builds tabs and the pages they switch between. `pages` has to come after its `tabs`, since it
 * looks back for them, reads their toggles and then writes a reference to itself into their
 * `ToggleGroup`. Tabs and pages are matched by position alone.
 */
import { element } from '../element';
import { length, text, yesNo } from '../kinds';
import { box, column, component, everywhere, ground, label, type PartComponent, plain, row } from '../part';

export const tabs = element({
  about: 'A row of tabs, of which one is on; `pages` after it hold what they show.',
  attributes: {},
  holds: true,
  build: (_, content) => row({ name: 'tabs', gap: 10 }, [component('ToggleGroup'), ...content]),
});

export const tab = element({
  about:
    'One of the tabs; `click` runs when the player chooses it. What stands inside comes before its text.',
  attributes: { text, on: yesNo },
  holds: true,
  build({ text, on }, content) {
    // Lies over the picture of the tab that is off and starts inactive unless `on`, in step with
    // `checked` of the toggle.
    const chosen = plain('on', { ...everywhere, mark: 'checkmark', node: on ? {} : { active: false } });
    const front = ground('kit/tab_on');
    // `ground` may give a part or a component, and each belongs in a different list; only a part
    // has `children`.
    if ('children' in front) chosen.children.push(front);
    else chosen.components.push(front);
    return row({ name: 'tab', height: 72, grow: true, padding: [10, 0], tone: 'dark' }, [
      component('Toggle', { checked: on }),
      ground('kit/tab_off'),
      chosen,
      ...content,
      label(text, 'tab', { mark: 'label', align: 'center', grow: true }),
    ]);
  },
});

export const pages = element({
  about:
    'Shows the page of the tab that is on in the `tabs` before it: the first element inside is that of the first tab, ' +
    'and so on. With `grow` or a `height` each page takes all of it, otherwise the hidden ones take no room.',
  attributes: { grow: yesNo, height: length },
  holds: true,
  build({ grow, height }, content, { before, report }) {
    const isGiven = grow || height !== undefined;
    const part = (isGiven ? box : column)({ name: 'pages' }, content);
    const tabs = before('tabs');
    // Looks only at direct children of `tabs`. If there are no tabs before, the list is empty and
    // the first page is already reported.
    const toggles = tabs?.children.flatMap(({ components }) => components.filter(isToggle)) ?? [];
    // A tab without a page only leads somewhere else.
    if (content.length > toggles.length) report(`${content.length} pages need as many tabs before them`);
    for (const [i, page] of content.entries()) {
      page.comesAndGoes = true;
      // The page starts as its tab does: if only the second tab is on, page 0 gets `false` and
      // page 1 gets `undefined`.
      page.node = { ...page.node, active: toggles[i]?.props?.checked ? undefined : false };
      // Pages of a given size share one box and fill each side they set no size for; the others
      // stand in a column and keep their own.
      if (!isGiven) continue;
      if (page.width === undefined) page.fillWidth = true;
      if (page.height === undefined) page.fillHeight = true;
    }
    const group = tabs?.components.find(({ type }) => type === 'ToggleGroup');
    if (group) group.refs = { pages: part };
    return part;
  },
});

const isToggle = ({ type }: PartComponent) => type === 'Toggle';
