import type { PrplclaimpaymentToAppDtoList } from '@/model/workbench/claimTasks/compensate_case';
import type { QueryDtoList } from '@/model/workbench/claimTasks/previous_approval_query_resp';
import { useModel } from '@/provider/provider_config';
import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { keyOf } from '@/utils/object_key';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { ClaimCard, ClaimEntry, ClaimFacts, ClaimText } from '../widgets/claim_card';
import css from './compensate_details_main.module.css';
import { CompensateDetailsMainPageState } from './compensate_details_main_state';
import { CompensateModel } from './compensate_model';

/** What is known of one claim, to be read. */
export default function CompensateDetailsMainPage() {
  const model = useModel(CompensateModel);
  const { pushToGIS } = useScreenState(CompensateDetailsMainPageState, model);
  return (
    <div className="page">
      <WYXAppBarWidget title="案件详情" backgroundImage={false} />
      <div className={css.cards}>
        <Policy model={model} />
        <Accident model={model} />
        <ClaimCard title="地块信息" icon="dangerInf">
          <button type="button" className={css.plots} onClick={pushToGIS}>
            查看地块信息
          </button>
        </ClaimCard>
        <ClaimCard title="特别约定" icon="special">
          {model.cengageInfo.prpCengageDtoList?.map((clause) => (
            <ClaimEntry
              key={keyOf(clause)}
              title={`${clause.clausecode ?? ''}-${clause.clausecodename ?? ''}`}
            >
              <p className={css.clause}>{clause.clauses}</p>
            </ClaimEntry>
          ))}
        </ClaimCard>
        <Summary model={model} />
        <Insured model={model} />
        <section className={css.compensation}>
          {model.summaryInfo.prpcinsuredSummaryDtoList?.map((subject) => (
            <ClaimEntry key={keyOf(subject)} title={subject.kindcodename ?? ''}>
              <ClaimFacts
                rows={{
                  '标的信息：': subject.itemcodename,
                  '赔款金额：': String(subject.sumrealpay ?? ''),
                }}
              />
            </ClaimEntry>
          ))}
        </section>
        <Fees model={model} />
        <Totals model={model} />
        <ClaimCard title="核赔信息" icon="hepei">
          <Approvals list={model.historyInfo.queryDtoList ?? []} />
        </ClaimCard>
        <ClaimCard title="理算报告" icon="lisuan">
          <ClaimText text={model.claimInfo.prplltextContexts} />
        </ClaimCard>
        <ClaimCard title="赔款计算过程" icon="lisuan">
          <ClaimText text={model.processInfo.prplctextContext} />
        </ClaimCard>
        <ClaimCard title="付款说明" icon="lisuan">
          {model.paymentInfo.prplclaimpaymentToAppDtoList?.map((payment) => (
            <p key={keyOf(payment)} className={css.payment}>
              {paymentText(payment)}
            </p>
          ))}
        </ClaimCard>
      </div>
    </div>
  );
}

interface Props {
  model: CompensateModel;
}

const yuan = (amount: number | null) => `${amount ?? 0}元`;

const Policy = ({ model: { basicInfo } }: Props) => (
  <ClaimCard title="基本信息" icon="information">
    <ClaimFacts
      rows={{
        '保单号：': basicInfo.policyno,
        '产品名称：': basicInfo.riskname,
        '被保险人：': basicInfo.insuredname,
        '保险期间：': `${basicInfo.startdate ?? ''}至${basicInfo.enddate ?? ''}`,
        '归属机构名称：': basicInfo.comname,
        '总主险保额：': yuan(basicInfo.sumamount),
        '剩余保险金额：': yuan(basicInfo.residualinsurance),
      }}
    />
  </ClaimCard>
);

const Accident = ({ model: { dangerInfo } }: Props) => (
  <ClaimCard title="出险信息" icon="dangerInf">
    <ClaimFacts
      rows={{
        '报案号：': dangerInfo.registno,
        '产品名称：': dangerInfo.riskcodename,
        '是否共保：': dangerInfo.coinsflagname,
        '被保险人：': dangerInfo.insuredname,
        '保险金额：': yuan(dangerInfo.sumamount),
        '出险时间：': `${dangerInfo.damagestartdate ?? ''} ${dangerInfo.damagestarthour ?? ''}`,
      }}
    />
    <ClaimFacts
      short
      rows={{
        '出险地址：': dangerInfo.damageaddress?.trim(),
        '灾害事件：': dangerInfo.catastropheName,
        '出险原因：': dangerInfo.causeName,
        '受损标的：': dangerInfo.damagedSubjectName,
      }}
    />
  </ClaimCard>
);

const Summary = ({ model: { summaryInfo } }: Props) => {
  const area = (size: number | null, unit: string | null) => `${size ?? 0}${unit ?? ''}`;
  const { disasterunitCName, noproductionunitCName } = summaryInfo;
  return (
    <ClaimCard title="赔款汇总" icon="summary">
      <ClaimFacts
        rows={{
          '户次：': summaryInfo.damageinsured ?? 0,
          '赔款金额：': yuan(summaryInfo.sumthispaid),
          '受灾面积：': area(summaryInfo.disasterarea, disasterunitCName),
          '成灾面积：': area(summaryInfo.affectedarea, disasterunitCName),
          '绝产面积：': area(summaryInfo.noproductionarea, noproductionunitCName),
          '损失数量：': summaryInfo.deathquantity ?? 0,
          '扑杀数量：': summaryInfo.killquantity ?? 0,
          '标的畜种：': summaryInfo.lossname,
        }}
      />
    </ClaimCard>
  );
};

const Insured = ({ model: { summaryInfo } }: Props) => (
  <ClaimCard
    title={summaryInfo.insuredname || <span className={WYXStyles.s15_cFF999999}>暂无数据</span>}
    icon="person"
  >
    <ClaimFacts
      rows={{
        '身份证号：': summaryInfo.identifynumber,
        '联系电话：': summaryInfo.mobile,
        '赔款金额：': yuan(summaryInfo.sumthispaid),
        '银行账号：': summaryInfo.account,
      }}
    />
  </ClaimCard>
);

const Fees = ({ model: { feeInfo } }: Props) => (
  <ClaimCard title="费用信息" icon="feiyong">
    <ClaimFacts rows={{ '费用金额：': yuan(feeInfo.sumchargeamount) }} />
    {feeInfo.paidFeeToAppDtoList?.map((fee) => (
      <ClaimEntry key={keyOf(fee)} title={`${fee.chargecode}--${fee.chargename}`}>
        <ClaimFacts
          rows={{
            '赔款接受人：': fee.payobjectname,
            '费用金额：': `${fee.chargeamount}${fee.currencyCName}`,
            '银行账号：': fee.accountcode,
          }}
        />
      </ClaimEntry>
    ))}
  </ClaimCard>
);

const Totals = ({ model: { sumpayInfo } }: Props) => (
  <ClaimCard title="赔付合计信息" icon="peifu">
    <ClaimFacts
      rows={{
        '赔付币别：': `${sumpayInfo.currency ?? ''}--${sumpayInfo.currencyCName ?? ''}`,
        '赔款金额：': sumpayInfo.sumdutypaid ?? 0,
        '费用合计：': sumpayInfo.sumnodutyfee ?? 0,
        '已预付赔款：': sumpayInfo.sumprepaid ?? 0,
        '本次赔付金额：': sumpayInfo.sumthispaid ?? 0,
      }}
    />
  </ClaimCard>
);

const Approvals = ({ list }: { list: QueryDtoList[] }) =>
  list.length > 0 && (
    <>
      <p className={css.approvalsTitle}>
        <img src="/images/common/tuyuanhuang.svg" alt="" />
        历次审核意见内容，历次审核
      </p>
      {list.map((approval) => (
        <div key={keyOf(approval)} className={css.approval}>
          <p>{approval.submitTime?.trim()}</p>
          <p>{`${approval.operatorName?.trim()}--${approval.deptName?.trim()}`}</p>
        </div>
      ))}
    </>
  );

const paymentText = ({ payfeename, accountcode, payreffee }: PrplclaimpaymentToAppDtoList) =>
  `支付对象：${payfeename}+${accountcode}+${payreffee}`;
