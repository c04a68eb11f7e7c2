import { RouterUtil } from '@/controller/router/router_util';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXColors } from '@/theme/global_style';
import { WYXStyles } from '@/theme/wyx_styles';
import { ApprovalScreen } from '@/widgets/controls/approval_screen';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ExpansionWidget } from '@/widgets/controls/expansion_widget';
import { WYXTextView } from '@/widgets/controls/wyx_text_view';
import css from './underwriting_detail_page.module.css';
import { UnderWritingDetailPageState } from './underwriting_detail_page_state';
import type { UnderwritingFacts } from './underwriting_facts';
import { TableCard } from './widget/table_card';

/** What an underwriter reads about a proposal or an endorsement, and the decision on it. */
export default function UnderWritingDetailPage() {
  const state = useScreenState(UnderWritingDetailPageState);
  const { isDecidable, facts } = state;
  const { info } = facts;
  return (
    <ApprovalScreen
      title="核保处理"
      guide="信息导览"
      links={{
        影像资料: state.viewImageData,
        地块信息: state.viewLandInfo,
        投保单详情: state.viewInsuranceInfo,
      }}
      decision={
        isDecidable && {
          phrase: state.phrase,
          choosePhrase: () => state.chooseApprovalPhrases(),
          opinion: state.opinion,
          onOpinion: (opinion) => {
            state.opinion = opinion;
          },
          main: { 审核通过: state.approvalPass, 提交上级: state.submitSuperior },
          others: {
            返回: () => RouterUtil.pop(),
            放弃任务: state.giveUpTheTask,
            下发修改: state.issueModification,
          },
        }
      }
    >
      <Summary facts={facts} />
      <TableCard
        title="原始标的信息"
        icon="/images/workbench/icon_orgin.svg"
        isWide
        columns={[
          ['险别', 2],
          ['标的\n项目', 1],
          ['标的名称', 1],
          ['标的地址', 2],
          ['币别', 1],
          ['费率', 1],
          ['保额', 1],
          ['保费', 1],
        ]}
        rows={(info?.itemkindDtos ?? []).map((item) => [
          item.kindname,
          item.itemcode,
          item.itemdetailname,
          item.addressname,
          item.currency,
          `${item.rate ?? ''}%`,
          textOf(item.amount),
          textOf(item.premium),
        ])}
      />
      {state.task.businessType === 'E' && (
        <TableCard
          title="批改明细"
          icon="/images/workbench/policyInfo.svg"
          columns={[
            ['批改项目', 1],
            ['原值', 1],
            ['新值', 1],
            ['变化值', 1],
          ]}
          rows={(info?.endorseChangeMessageDtos ?? []).map((change) => [
            change.endorseitem,
            change.oldvalue,
            change.newvalue,
            change.changevalue,
          ])}
        >
          <dl className={classNames(css.texts, WYXStyles.s13_cFF666666)}>
            <dt>批文(默认):</dt>
            <dd>{info?.autEndorseText ?? '暂无数据'}</dd>
            <dt>批文(自编辑):</dt>
            <dd>{info?.handEndorseText ?? '暂无数据'}</dd>
          </dl>
        </TableCard>
      )}
      <TableCard
        title="历次审核意见"
        icon="/images/workbench/icon_approval.svg"
        columns={[
          ['提交时间', 1],
          ['处理人员', 1],
          ['流向', 1],
          ['审核意见', 1],
        ]}
        rows={(info?.uwCommentBaseDtos ?? []).map((comment) => [
          comment.submittime,
          comment.operatorname,
          comment.flowstatus,
          comment.handletext,
        ])}
      />
    </ApprovalScreen>
  );
}

const textOf = (value: unknown) => String(value ?? '');

const paymentWays: Record<string, string> = {
  '0': '无需缴费',
  '1': '正常缴费',
  '2': '自缴保费代收、统收',
};

function Summary({ facts: { info, selfPaid } }: { facts: UnderwritingFacts }) {
  const summary = info?.abstractInfoDto;
  const spcflag = selfPaid?.spcflag ?? '';
  const rows = {
    险种: summary?.riskcocde,
    险种名称: summary?.riskcname,
    所属机构: summary?.comcode,
    所属机构名称: summary?.comcname,
    投保单号: summary?.businessno,
    总保险金额: summary?.totalSumInsured,
    总保险费: summary?.totalPremi,
    保险期限: `${summary?.startdate ?? ''}至${summary?.enddate ?? ''}`,
    是否共保: summary?.coinsflag === '0' ? '否' : '是',
    出单费: textOf(summary?.operatefee),
    手续费: summary?.purerate ?? '0',
    自缴保费方式: paymentWays[spcflag],
  };
  const reason = `${spcflag === '2' ? '自缴保费代收、统收原因：' : ''}${selfPaid?.reason ?? ''}`;
  return (
    <ExpansionWidget title="投保单摘要信息" icon="/images/workbench/icon_info.svg">
      <div className={css.summary}>
        {Object.entries(rows).map(([title, value], index) => (
          <CommonLabel
            key={title}
            title={title}
            value={value}
            labelType={title === '投保单号' ? 'copy' : 'common'}
            valueStyle={WYXStyles.s14_cFF999999}
            backgroundColor={index % 2 === 1 ? WYXColors.StripeColor : undefined}
            className={css.row}
          />
        ))}
        <WYXTextView
          enable={false}
          text={`${summary?.comments ?? '暂无数据'}\n${reason}`}
          className={css.remark}
        />
      </div>
    </ExpansionWidget>
  );
}
