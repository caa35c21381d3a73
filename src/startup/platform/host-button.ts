import type { Node } from '#engine/node';
import { screen } from '#engine/screen';
import { host } from '#host/current';
import type { ButtonStyle } from '#host/services';

/** Design units that the button is larger than what it lies over. */
const MARGIN = 5;

/** An unseen button of the host over the node: from design units, upwards, to the host's, downwards. */
export function styleOver(node: Node): ButtonStyle {
  const { screenWidth, screenHeight } = host.device.info();
  const across = screenWidth / screen.visibleWidth;
  const down = screenHeight / screen.visibleHeight;
  const width = (node.width + MARGIN) * across;
  const height = (node.height + MARGIN) * down;
  const { x, y } = node.worldPosition;
  return {
    left: x * across - width / 2,
    top: screenHeight - (y * down + height / 2),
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
