import { SubmitproposalagriDto } from '@/model/workbench/policyTasks/submitproposalagri_dto';
import { withQuery } from '@/platform/http';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';

export class UnderwritingManagementService {
  /** How the premium that the farmers pay themselves is paid; an empty record when nothing is known. */
  static async queryUnderwriterPeriumInfo(proposalno: string): Promise<SubmitproposalagriDto> {
    LogUtil.get().info(`查询核保自缴保费信息入参：${proposalno}`);
    const { data } = await netUtils.post(withQuery(Api.QUERY_SUBMITINFO, { proposalno }), {});
    LogUtil.get().info(`查询核保自缴保费信息出参:${printable(data)}`);
    return SubmitproposalagriDto.fromJson(data);
  }
}
