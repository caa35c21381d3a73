import { DeviceSetting } from '#state/device-setting';
import { playerData } from '#state/player-data';

/** Surveys that the player has answered. The platform knows, but doesn't tell the game's server. */
const setting = () => new DeviceSetting<number[]>('answeredSurveys', playerData.getPlayerId());

const answered = () => setting().load() ?? [];

export const isAnswered = (survey: number): boolean => answered().includes(survey);

export const noteAnswer = (survey: number): void => setting().save([...answered(), survey]);
