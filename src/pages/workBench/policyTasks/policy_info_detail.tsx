import type { PolicyDetail } from '@/model/workbench/policyTasks/policy_detail';
import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { NumUtil } from '@/utils/num_util';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ListCard } from '@/widgets/controls/list_card';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { PolicyInfoDetailPageState } from './policy_info_detail_state';

/** The main facts of one policy. */
export default function PolicyInfoDetailPage() {
  const { answer: detail, hasFailed, load } = useScreenState(PolicyInfoDetailPageState);
  return (
    <div className="page">
      <WYXAppBarWidget
        title="保单详情"
        titleStyle={WYXStyles.s18_cFF333333}
        backgroundImage={false}
      />
      {detail && (
        <ListCard>
          {Object.entries(rowsOf(detail)).map(([title, value]) => (
            <CommonLabel.common_14_333
              key={title}
              title={title}
              value={value}
              valueStyle={WYXStyles.s14_cFF999999}
            />
          ))}
        </ListCard>
      )}
      {hasFailed && <ProductSearchNoContentPage message="加载失败" onRetry={load} />}
    </div>
  );
}

const rowsOf = (detail: PolicyDetail) => ({
  保单号: detail.policyno,
  投保人姓名: detail.appInsuredname,
  被保人姓名: detail.insuredname,
  险种: detail.riskName,
  归属机构名称: detail.comName,
  '政策/商业性标志': detail.businessType,
  投保方式: detail.insuredMethod,
  保险起期: detail.startDate,
  保险止期: detail.endDate,
  '总保险金额(元)': NumUtil.decimalText(detail.sumamount ?? 0),
  '总保险费(元)': NumUtil.decimalText(detail.sumpremium ?? 0),
  '自缴保费(元)': NumUtil.decimalText(detail.planfee ?? 0),
});
