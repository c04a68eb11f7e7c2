// One step of a loss adjustment, over the list of the tasks.
import type { ComponentType } from 'react';
import { render } from 'vitest-browser-react';
import { navigator } from '@/controller/router/navigator';
import { ScreenRoute } from '@/controller/router/screen_route';
import { AdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/adjustment_task';
import type {
  AdjustmentEditor,
  StepProps,
} from '@/pages/workBench/claimTasks/adjustment/adjustment_editor';
import { AdjustmentLoading } from '@/pages/workBench/claimTasks/adjustment/load_adjustment';
import { AdjustmentService } from '@/services/workbench/claimTasks/adjustment_service';
import { ScreenStack } from '@/widgets/base/screen_stack';

/** Cases of the sample gateway, with the state of their tasks. */
export const samples = {
  /** One sow of 王宝林, without a sheet. */
  sow: ['0', '43208322026000013'],
  /** Rice of 高文斌 and another household. Its sheet has a row and a fee. */
  rice: ['2', '43208322026000011'],
  /** Wheat, one plot more than a phone shows. */
  sixHouseholds: ['0', '43208002026000009'],
} as const;

type Sample = readonly [status: string, registno: string];

export async function openStep(Step: ComponentType<StepProps>, sample: Sample) {
  const editor = await loadCase(sample);
  await showStep(Step, editor);
  return editor;
}

export async function loadCase([compeStatus, registno]: Sample, canEdit = true) {
  const query = AdjustmentReqDto.with({ pageNum: 1, compeStatus, registno });
  const [task] = (await AdjustmentService.queryAdjustmentAllList(query))!.content!;
  return new AdjustmentLoading(task!).load(canEdit);
}

export async function showStep(Step: ComponentType<StepProps>, editor: AdjustmentEditor) {
  navigator.screens = [new ScreenRoute('/adjustment_list/', () => null)];
  navigator.push(new ScreenRoute('', () => <Step editor={editor} />), () => {});
  await render(<ScreenStack />);
}
