import { RouterUtil } from '@/controller/router/router_util';
import type { PrplclaimDto } from '@/model/workbench/claimTasks/filingcase/query_claim_detail_res_dto';
import { isLivestock } from '@/model/workbench/claimTasks/risk_class';
import { Operation } from '@/model/workbench/claimTasks/task_codes';
import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { NumUtil } from '@/utils/num_util';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXForm } from '@/widgets/controls/wyx_form';
import { DetailHeaderWidget } from './detail_header_widget';
import shared from './filing_case.module.css';
import css from './filing_case_result_page.module.css';
import { FilingCaseResultPageState } from './filing_case_result_page_state';

/** What a registration comes to, before it is submitted. */
export default function FilingCaseResultPage() {
  const state = useScreenState(FilingCaseResultPageState);
  const { claim, canEdit } = state;
  return (
    <main className="page">
      <WYXAppBarWidget title="立案" backgroundImage={false} />
      {state.hasFailed && (
        <ProductSearchNoContentPage message="立案信息加载失败" onRetry={state.load} />
      )}
      {claim && (
        <>
          <div className={css.body}>
            <DetailHeaderWidget
              registno={claim.registno}
              nodetype={String(state.route.map.nodetype ?? '')}
            />
            <div className={shared.card}>
              <OVKForm state={state.form}>
                <Totals claim={claim} state={state} />
              </OVKForm>
            </div>
          </div>
          <BottomBar>
            {canEdit ? (
              <>
                <PrimaryButton outlined text="暂存" onPressed={() => state.save(Operation.draft)} />
                <PrimaryButton text="提交" onPressed={() => state.save(Operation.submission)} />
              </>
            ) : (
              <PrimaryButton outlined text="返回" onPressed={() => RouterUtil.pop()} />
            )}
          </BottomBar>
        </>
      )}
    </main>
  );
}

interface TotalsProps {
  claim: PrplclaimDto;
  state: FilingCaseResultPageState;
}

function Totals({ claim, state }: TotalsProps) {
  const total = (name: string, unit: string | null, key: Parameters<typeof number>[0]) => (
    <WYXForm title={`${name}(${unit ?? ''})`} required {...number(key, 0)} />
  );
  const { number } = state.fields;
  return (
    <div className={shared.rows}>
      <WYXForm title="立案号" value={claim.claimno} valueStyle={WYXStyles.s13_cFF31D493} />
      <WYXForm title="立案日期" value={claim.claimdate} />
      <WYXForm title="出险户次" required {...number('damageinsured', 0)} keyboardType="text" />
      <WYXForm title="业务归属机构" value={claim.comname} />
      <WYXForm title="归属业务员" value={claim.handler1name} />
      <WYXForm title="处理人" value={claim.operatorname} />
      <WYXForm title="估损金额" required value={NumUtil.decimalText(claim.sumclaim ?? 0)} />
      {total('赔付数量', claim.lossesunitname, 'lossesnumber')}
      {isLivestock(claim.riskcode) ? (
        <>
          {total('死亡数量', claim.deathunitname, 'deathquantity')}
          {total('扑杀数量', claim.killunitname, 'killquantity')}
        </>
      ) : (
        <>
          {total('绝产面积', claim.noproductionunitname, 'noproductionarea')}
          {total('受灾面积', claim.disasterunitname, 'disasterarea')}
          {total('成灾面积', claim.affectedunitname, 'affectedarea')}
        </>
      )}
      <WYXForm title="灾害事件" value={claim.findCatasInfoByRegistDto?.ctastropheName} />
    </div>
  );
}
