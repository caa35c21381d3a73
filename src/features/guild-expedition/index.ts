// Each day guilds of many servers fight a boss for score, and take it from each other. On the screen: 公会远征.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import './expedition-data';
import { openExpedition } from './open-expedition';

const fetchInfo = () => playerData.guild.guildExpeditionData.updateGeMainInfo();

export default feature({
  dots: {
    [Functions.GUILD_EXPEDITION]: () => playerData.guild.guildExpeditionData.getGuildExpeditionRed(),
  },
  opens: { [Functions.GUILD_EXPEDITION]: () => void openExpedition() },
  atHome: { [Functions.GUILD_EXPEDITION]: fetchInfo },
  returned: fetchInfo,
  // The hours are those of one day.
  pushes: { onDailyClear: fetchInfo },
});
