// The insurer's offices in 泽安县, the made-up county where the sample data lives.

/** From institution code to name. */
export const offices: Record<string, string> = {
  '32083200': '青岚财险泽安支公司',
  '32080000': '青岚财险淮安中心支公司',
  '32083203': '青岚财险泽安支公司稻香镇服务站',
};
