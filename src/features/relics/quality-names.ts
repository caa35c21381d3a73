/** What relics of a quality are called, 1 first. */
export const ReliqueQualityName = ['普通', '高级', '精良', '稀有', '卓越', '史诗', '传说', '神话'];
