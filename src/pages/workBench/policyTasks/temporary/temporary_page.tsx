import { areaName } from '@/model/common/administration_model';
import type { CertificateOfCertificateSmallVoList } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { subjectNames } from '@/model/workbench/policyTasks/product_kind_base_dto';
import { useNotifier, useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { NumExt } from '@/utils/num_ext';
import { ChoiceChip } from '@/widgets/controls/choice_chip';
import { CommonLabel } from '@/widgets/controls/common_label';
import { IconTextAlignment, ImageButton } from '@/widgets/controls/image_button';
import { ListCard } from '@/widgets/controls/list_card';
import { PagedList } from '@/widgets/controls/paged_list';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { nameAmong } from './next_applicant';
import css from './temporary_page.module.css';
import { TemporaryPageState, templates } from './temporary_page_state';

/** The temporary records of the user's institution. */
export default function TemporaryPage() {
  const state = useScreenState(TemporaryPageState);
  return (
    <div className="page">
      <WYXAppBarWidget
        title="暂存单管理"
        action={
          <ImageButton
            image="/images/workbench/icon_add_black.svg"
            size={NumExt.scale(16)}
            text="新增"
            textStyle={WYXStyles.s14_cFF333333}
            alignment={IconTextAlignment.iconRightTextLeft}
            onPressed={state.add}
          />
        }
      />
      <WYXSearchBarWidget showSuffixSearch onSearch={state.search} />
      <Filters state={state} />
      <PagedList
        list={state.list}
        draw={(record) => <TemporaryRecord record={record} state={state} />}
      />
    </div>
  );
}

function Filters({ state }: { state: TemporaryPageState }) {
  const { latest } = useNotifier(state.list);
  return (
    <div className={css.filters}>
      {templates.map(({ name, code, count }) => (
        <ChoiceChip
          key={name}
          text={`${name}(${latest?.counts[count] ?? 0})`}
          isChosen={state.query.classcode === code}
          onTap={() => state.filter(code)}
          className={css.filter}
        />
      ))}
    </div>
  );
}

interface Props {
  record: CertificateOfCertificateSmallVoList;
  state: TemporaryPageState;
}

const TemporaryRecord = ({ record, state }: Props) => (
  <ListCard
    onTap={() => state.view(record)}
    actions={
      <>
        {record.origin === 'APP' && (
          <PrimaryButton small text="编辑" onPressed={() => state.edit(record)} />
        )}
        <PrimaryButton small outlined text="删除" onPressed={() => state.delete(record)} />
      </>
    }
  >
    <CommonLabel.common
      title={record.classname ?? ''}
      value={record.riskname}
      titleStyle={WYXStyles.s15_cFF333333_bold}
      className={css.head}
    />
    <CommonLabel.common_14_666 title="暂存单号" value={record.reservationNo} labelType="copy" />
    <CommonLabel.common_14_666 title="投保人" value={nameAmong(record, state.list.rows)} />
    <CommonLabel.common_14_666 title="标的名称" value={subjectNames(record.subjectMatterLists)} />
    <CommonLabel.common_14_666 title="投保行政区划" value={areaName(record)} />
  </ListCard>
);
