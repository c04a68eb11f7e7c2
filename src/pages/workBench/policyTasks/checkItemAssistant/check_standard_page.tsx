import type { CheckAssistantListContent } from '@/model/workbench/policyTasks/check_assistant_list';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { CommonLabel } from '@/widgets/controls/common_label';
import { FilterPanel } from '@/widgets/controls/filter_panel';
import { ImageTextTitle } from '@/widgets/controls/image_text_title';
import { CardRows, ListCard } from '@/widgets/controls/list_card';
import { PagedList } from '@/widgets/controls/paged_list';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { RiskKinds } from '@/widgets/controls/risk_kinds';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { institutionRow } from '@/widgets/pickers/institution_row';
import css from './check_standard_page.module.css';
import { CheckStandardPageState, templates } from './check_standard_page_state';

/** The proposals whose insured objects have to be looked at: photographed, and drawn on the map. */
export default function CheckStandardPage() {
  const state = useScreenState(CheckStandardPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="验标" backgroundImage={false} />
      <WYXSearchBarWidget
        hintText="请输入客户姓名、证件号码"
        showSuffixSearch
        onSearch={state.search}
        onFilter={state.filter.toggle}
      />
      <FilterPanel
        controller={state.filter}
        filters={<Filters state={state} />}
        onReset={state.reset}
        onConfirm={state.confirm}
      >
        <RiskKinds
          kinds={templates}
          chosen={state.request.templatecodeList!}
          onChanged={state.selectTemplates}
        />
        <PagedList
          list={state.list}
          draw={(proposal) => <Proposal proposal={proposal} state={state} />}
        />
      </FilterPanel>
    </div>
  );
}

function Filters({ state }: { state: CheckStandardPageState }) {
  const rows = {
    归属机构: institutionRow(state.institutionFields, ['code', 'name']),
    保单状态: state.choice('underwriteflag'),
    更新时间: { value: state.period, selectCallback: state.choosePeriod },
    投保方式: state.choice('policyType'),
    是否包含下级机构: state.choice('lowerComcode'),
  };
  return Object.entries(rows).map(([title, row]) => (
    <CommonLabel key={title} title={title} labelType="select" bottomLine {...row} />
  ));
}

interface Props {
  proposal: CheckAssistantListContent;
  state: CheckStandardPageState;
}

const statuses: Record<string, string> = { '0': '普通新保', '2': '核保退回' };

function Proposal({ proposal, state }: Props) {
  const { underwriteflag, proposalno } = proposal;
  return (
    <ListCard
      actions={
        <div className={css.actions}>
          <span className={classNames(css.status, underwriteflag === '0' && css.new)}>
            {statuses[underwriteflag ?? '']}
          </span>
          <PrimaryButton
            small
            outlined
            text="绘制地块"
            onPressed={() => state.openPlots(proposal)}
          />
          <PrimaryButton small text="验标" onPressed={() => state.openPhotos(proposal)} />
        </div>
      }
    >
      <ImageTextTitle icon="icon_insured" title={proposal.appliname ?? ''} />
      <CardRows>
        <CommonLabel.common_13_666 title="归属机构" value={proposal.comname} />
        <CommonLabel.common_13_666 title="承保产品" value={proposal.riskname} />
        <CommonLabel.common_13_666 title="业务单号" value={proposalno} labelType="copy" />
        <CommonLabel.common_13_666 title="身份证号" value={proposal.identifyno} />
        <CommonLabel.common_13_666 title="关键数据" value={keyData(proposal)} />
        <CommonLabel.common_13_666 title="更新时间" value={proposal.updatetime} />
        <CommonLabel.common_13_666 title="投保地址" value={proposal.addressname} />
      </CardRows>
    </ListCard>
  );
}

/** Herds have no plots. */
function keyData(proposal: CheckAssistantListContent): string {
  const { suminsured, landCount, statquantity, statunitname, materialCount } = proposal;
  return [
    `${Math.round(suminsured ?? 0)}户`,
    ...(proposal.templatecode === TemplateCode.herds ? [] : [`${landCount ?? 0}块`]),
    `${statquantity ?? ''}${statunitname ?? ''}`,
    `${materialCount ?? 0}张影像`,
  ].join('/');
}
