/** On this device: the end of the last season whose help has been shown, in server seconds. */
export const HELP_SEEN = 'gvg_help_tips';
