import { useScreenState } from '@/provider/screen_state';
import { ClaimFacts } from '../widgets/claim_card';
import { ClaimTitleWidget } from './children/claim_title_widget';
import { SidePage } from './side_page';
import { ClaimRecordsPageState } from './side_page_state';

/** What the insured of a claim were told, and by whom. */
export default function ClaimRecordsPage() {
  return (
    <SidePage title="理赔情况记录" state={useScreenState(ClaimRecordsPageState)}>
      {(records) =>
        records.map((record, index) => (
          <ClaimTitleWidget
            // biome-ignore lint/suspicious/noArrayIndexKey: they come once, all together
            key={index}
            title={`理赔记录${record.serialno ?? ''}`}
            icon="icon_records"
          >
            <ClaimFacts
              rows={{
                录入时间: record.inputdate,
                节点类型: record.nodename,
                留言人: record.operatorname,
                记录信息: record.context,
              }}
            />
          </ClaimTitleWidget>
        ))
      }
    </SidePage>
  );
}
