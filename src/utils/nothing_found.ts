const matters = '(符合条件的|待处理|相关|对应)?(数据|记录|信息|任务|结果)';
const sentence = new RegExp(`^((未|没有?)(查询|查|找)到|暂无|查无|无|没有)${matters}[。！]?$`);

/**
 * Whether a refusal leaves no doubt that there is nothing. These are whole sentences, since a gateway that is in
 * trouble, or gives no "数据权限", says more. Others have other words, and then the user is asked.
 */
export const saysNothing = (words: string): boolean => sentence.test(words);
