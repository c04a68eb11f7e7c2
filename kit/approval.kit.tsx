// How the screen of a task is written that somebody decides.
import { useState } from 'react';
import { Alert } from '@/utils/alert';
import { ApprovalScreen } from '@/widgets/controls/approval_screen';
import { CommonLabel } from '@/widgets/controls/common_label';
import { SectionCard } from '@/widgets/controls/section_card';
import css from './lists.kit.module.css';

export const title = '审批';

/**
 * Builds a map from each name to a handler that alerts that same name, so `tell('影像资料', '流程图')`
 * gives two entries. Names are object keys: passing one twice would leave a single entry.
 */
const tell = (...names: string[]) =>
  Object.fromEntries(names.map((name) => [name, () => void Alert(name)]));

export default function Approval() {
  const [phrase, setPhrase] = useState('');
  return (
    <div className={css.screen}>
      <ApprovalScreen
        title="核赔处理"
        links={tell('影像资料', '流程图')}
        decision={{
          phrase,
          // Replaces the state with a fixed text. `phrase` and `opinion` both read that state, so
          // one call changes both on the next render.
          choosePhrase: () => setPhrase('同意赔付'),
          opinion: phrase,
          // What is reported here is dropped, so the opinion passed down changes through
          // `choosePhrase` alone.
          onOpinion: () => {},
          main: tell('审核通过', '提交上级'),
          others: tell('放弃任务', '下发修改'),
          outlined: true,
        }}
      >
        <SectionCard title="保单信息" icon="policyInfo">
          <CommonLabel title="险种" value="水稻完全成本保险" />
        </SectionCard>
      </ApprovalScreen>
    </div>
  );
}
