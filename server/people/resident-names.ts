/*
 * Turns a resident's id into a name of two words without storing it, so the same id is named alike
 * in each game while the lists stay as they are.
 */
import { areaOf, GONE, placeOf, RESIDENTS } from './residents';

const firstWords = [
  ...['快乐', '安静', '迷糊', '爱笑', '贪睡', '勇敢', '温柔', '倔强', '慵懒', '路过'],
  ...['晴天', '雨后', '午后', '深夜', '清晨', '星空', '月下', '海边', '山间', '林中'],
  ...['追风', '听雨', '看海', '摘星', '逐光', '踏雪', '望月', '煮茶', '种花', '钓鱼'],
  ...['甜甜', '圆圆', '呆呆', '酷酷', '萌萌', '蓝色', '金色', '银色', '橙色', '紫色'],
  ...['奶油', '抹茶', '草莓', '蜂蜜', '薄荷', '焦糖', '香草', '青柠', '柚子', '海盐'],
  ...['流浪', '无敌', '隐身'],
];
const secondWords = [
  ...['小鹿', '团子', '阿狸', '山雀', '云朵', '风筝', '南瓜', '木槿', '白露', '晚星'],
  ...['小熊', '猫咪', '企鹅', '松鼠', '刺猬', '海豚', '鲸鱼', '狐狸', '兔子', '考拉'],
  ...['骑士', '剑客', '法师', '枪手', '旅人', '诗人', '船长', '铁匠', '猎人', '厨师'],
  ...['布丁', '汤圆', '麻薯', '饼干', '泡芙', '年糕', '饭团', '汽水', '可乐', '奶茶'],
  ...['萝卜', '番茄', '土豆', '蘑菇', '核桃', '橘子', '芒果', '栗子', '豆包', '花卷'],
  ...['流星', '月亮', '雪人', '稻草', '石头', '灯笼'],
];

/** The lengths of the lists have no common divisor, so that all pairs come before one comes again. */
export function residentName(id: number): string {
  // Id 24005 gives 24 * 122 + 5 = 2933; 2933 % 53 = 18 and 2933 % 56 = 21, hence 山间剑客. Lengthening
  // a list renames nearly everybody.
  const number = areaOf(id) * (RESIDENTS + GONE) + placeOf(id);
  return firstWords[number % firstWords.length]! + secondWords[number % secondWords.length]!;
}
