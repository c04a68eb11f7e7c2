import { areaName } from '@/model/common/administration_model';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { subjectNames } from '@/model/workbench/policyTasks/product_kind_base_dto';
import { useNotifier, useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ListCard } from '@/widgets/controls/list_card';
import { LongList } from '@/widgets/controls/long_list';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { UploadStatus } from '@/widgets/photos/upload_status';
import { UploadWidget } from '@/widgets/photos/upload_widget';
import css from './offline_data_page.module.css';
import { OfflineDataPageState, type OfflineDataProps } from './offline_data_page_state';
import { proposalUpload } from './proposal_upload';

/** The proposals collected offline, until they are uploaded and deleted. */
export default function OfflineDataPage(props: OfflineDataProps) {
  const state = useScreenState(OfflineDataPageState, props);
  const { filtered, filter } = state;
  const { records } = filtered[filter]!;
  return (
    <div className="page">
      <WYXAppBarWidget title="承保数据" backgroundImage={false} />
      <Upload state={state} />
      <div className={css.filters}>
        {filtered.map(({ name, records }, index) => (
          <button
            key={name}
            type="button"
            aria-pressed={index === filter}
            onClick={() => state.select(index)}
          >
            {`${name}(${records.length})`}
          </button>
        ))}
      </div>
      <main className={css.list}>
        <LongList key={filter} rows={records} first={6}>
          {(near) =>
            near.map((record) => <Item key={record.reservationNo} record={record} state={state} />)
          }
        </LongList>
        {records.length === 0 && <ProductSearchNoContentPage message="暂无数据" />}
      </main>
    </div>
  );
}

/** Without a network there is nothing to start. */
function Upload({ state }: { state: OfflineDataPageState }) {
  const { status, successList, failList, totalCount } = useNotifier(proposalUpload);
  const isIdle = status === UploadStatus.idle;
  return (
    <UploadWidget
      type={1}
      uploadStatus={state.isOnline ? status : UploadStatus.idle}
      successList={isIdle ? [] : successList}
      failList={isIdle ? [] : failList}
      totalCount={!state.isOnline ? 0 : isIdle ? state.unsubmitted.length : totalCount}
      uploadCallback={state.upload}
    />
  );
}

function Item({ record, state }: { record: TemporarySaveReq; state: OfflineDataPageState }) {
  const isSubmitted = record.submitFlag === 1;
  const button = (text: string, onPressed: () => void, outlined = true) => (
    <PrimaryButton small outlined={outlined} text={text} onPressed={onPressed} />
  );
  return (
    <ListCard
      actions={
        <>
          <span
            className={`${css.status} ${isSubmitted ? WYXStyles.s14_cFF999999 : WYXStyles.s14_cFFFF6363}`}
          >
            {isSubmitted ? '已提交' : '未提交'}
          </span>
          {!isSubmitted && button('编辑', () => state.open(record, true))}
          {button('查看', () => state.open(record, false))}
          {isSubmitted && button('删除', () => state.delete(record))}
          {!isSubmitted && state.isOnline && button('上传', () => state.submit(record), false)}
        </>
      }
    >
      <CommonLabel.common_14_666 title="种植险" value={record.riskname} />
      <CommonLabel.common_14_666 title="投保人" value={state.nameOf(record)} />
      <CommonLabel.common_14_666 title="标的名称" value={subjectNames(record.subjectMatterLists)} />
      <CommonLabel.common_14_666 title="投保行政区划" value={areaName(record)} />
      {record.proposalno && (
        <CommonLabel.common_14_666 title="暂存单号" value={record.proposalno} labelType="copy" />
      )}
    </ListCard>
  );
}
