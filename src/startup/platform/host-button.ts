import type { Node } from '#engine/node';
import { screen } from '#engine/screen';
import { host } from '#host/current';
import type { ButtonStyle } from '#host/services';

/** Design units that the button is larger than what it lies over. */
const MARGIN = 5;

/** An unseen button of the host over the node: from design units, upwards, to the host's, downwards. */
export function styleOver(node: Node): ButtonStyle {
  const unit = host.device.info().screenWidth / screen.visibleWidth;
  const width = (node.width + MARGIN) * unit;
  const height = (node.height + MARGIN) * unit;
  const { x, y } = node.worldPosition;
  return {
    left: x * unit - width / 2,
    top: (screen.above + screen.visibleHeight - y) * unit - height / 2,
    width,
    height,
    lineHeight: 40,
    backgroundColor: '#00000000',
    color: '#FFFFFF',
    textAlign: 'center',
    fontSize: 20,
    borderRadius: 5,
  };
}
