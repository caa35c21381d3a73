// Logs in where no platform does: by any name, and with a guest of its own for each device.

import { feature } from '#state/feature';

export default feature({});
