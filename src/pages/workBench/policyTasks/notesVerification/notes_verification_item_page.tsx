import type { Content } from '@/model/workbench/policyTasks/notes_verification_list';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { CommonWidget } from '@/widgets/base/common_widget';
import { showTitledDialog } from '@/widgets/base/titled_dialog';
import { CommonLabel } from '@/widgets/controls/common_label';
import { CardRows, ListCard } from '@/widgets/controls/list_card';
import { PagedList } from '@/widgets/controls/paged_list';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { RoundCheckBox } from '@/widgets/controls/round_check_box';
import css from './notes_verification_item_page.module.css';
import {
  NotesVertificationItemPageState,
  type VerificationList,
} from './notes_verification_item_page_state';

/** The proposals of one tab. */
export function NotesVertificationItemPage(list: VerificationList) {
  const state = useScreenState(NotesVertificationItemPageState, list);
  return (
    <PagedList
      list={state.list}
      emptyText={null}
      draw={(proposal) => (
        <Proposal
          proposal={proposal}
          isSelected={list.selected.includes(proposal.proposalno ?? '')}
          state={state}
        />
      )}
    />
  );
}

interface Props {
  proposal: Content;
  isSelected: boolean;
  state: NotesVertificationItemPageState;
}

function Proposal({ proposal, isSelected, state }: Props) {
  const { appliinsuredname, appliidentifynumber, applimobile, sendstatusname } = proposal;
  const proposalno = proposal.proposalno ?? '';
  const isSent = sendstatusname === '发送成功';
  return (
    <ListCard>
      <header className={classNames(css.head, WYXStyles.s14_cFF333333_bold)}>
        <RoundCheckBox
          value={isSelected}
          size={18}
          label={`选择${proposalno}`}
          onChanged={(isSelected) => state.select(proposal, isSelected)}
        />
        投保单号:
        {CommonWidget.copyWidget(proposalno)}
        <span>{proposalno}</span>
      </header>
      <CardRows>
        <CommonLabel.common_14_666 title="投保人名称" value={appliinsuredname} />
        <CommonLabel.common_14_666 title="证件号码" value={appliidentifynumber} />
        <CommonLabel.common_14_666 title="手机号码" value={applimobile} />
        <CommonLabel.common_14_666
          title="发送状态"
          suffixWidget={
            <button
              type="button"
              className={classNames(css.status, isSent && css.sent)}
              onClick={() => state.readDocuments(proposal, showReadRecord)}
            >
              {sendstatusname}
              <img src="/images/common/right_arrow.svg" alt="阅知详情" />
            </button>
          }
        />
      </CardRows>
      <CommonLabel.common_14_666
        title="验证码"
        labelType="input"
        value={state.codes.get(proposalno) ?? ''}
        onChanged={(code) => state.codes.set(proposalno, code)}
        suffixWidget={<PrimaryButton small text="验证" onPressed={() => state.verify(proposal)} />}
      />
    </ListCard>
  );
}

const documents = { 1: '补贴信息', 2: '保险条款', 3: '免责事项说明书', 4: '补贴政策' };

function showReadRecord(read: (string | null)[]): Promise<void> {
  return showTitledDialog(
    '阅知详情',
    <ul className={css.documents}>
      {Object.entries(documents).map(([type, name]) => {
        const isRead = read.includes(type);
        return (
          <li key={type} className={classNames(isRead && css.read)}>
            <img
              src={`/images/workbench/${isRead ? 'haveChioce' : 'unChick'}.svg`}
              alt={isRead ? '已阅读' : '未阅读'}
            />
            {name}
          </li>
        );
      })}
    </ul>,
  );
}
