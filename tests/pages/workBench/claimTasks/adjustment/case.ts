// Opens cases of the sample gateway in the adjustment's editor, and single steps of it.
import { type ComponentType, createElement } from 'react';
import { expect, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import type { ScreenRoute } from '@/controller/router/screen_route';
import { AdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/adjustment_task';
import { AdjustmentDetailPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_detail_page_state';
import type {
  AdjustmentEditor,
  StepProps,
} from '@/pages/workBench/claimTasks/adjustment/adjustment_editor';
import type { ScreenState } from '@/provider/screen_state';
import { AdjustmentService } from '@/services/workbench/claimTasks/adjustment_service';
import { useSignedInGateway } from '../../../../support/gateway';
import { newRoute, openScreen, startState } from '../../../../support/screens';

/** Reports of the sample gateway. */
export const samples = {
  /** One sow of 王宝林, without a sheet. */
  sow: '43208322026000013',
  /** Rice of 高文斌 and another household. Its sheet has a row and a fee. */
  rice: '43208322026000011',
  /** One plot more than a phone shows. */
  sixHouseholds: '43208002026000009',
};

/** A gateway, and one of its cases, of which nothing is left from another test. */
export async function useCase(registno: string) {
  await CacheManager.openOffline().clear('harvo_offline_box');
  const gateway = await useSignedInGateway();
  const claim = gateway.state.claims.find((claim) => claim.registno === registno)!;
  return { ...gateway, claim };
}

/** The editor as it opens from the list. */
export async function openCase(registno: string, { canEdit = true } = {}) {
  const statuses = ['0', '2', '4', '6'];
  const lists = await Promise.all(
    statuses.map((compeStatus) =>
      AdjustmentService.queryAdjustmentAllList(
        AdjustmentReqDto.with({ registno, compeStatus, pageNum: 1 }),
      ),
    ),
  );
  const [task] = lists.flatMap((list) => list?.content ?? []);
  const map = { ...task!.toJson(), canEdit };
  const route = await openScreen(() => null, { map, beneath: '/adjustment_list/' });
  const state = startState(new AdjustmentDetailPageState(route, undefined));
  await vi.waitFor(() => expect(state.editor ?? state.hasFailed).toBeTruthy());
  return state;
}

/** The state of a step, or of a part of one, as its component makes it. */
export function openStep<S extends ScreenState<AdjustmentEditor>>(
  type: new (route: ScreenRoute, editor: AdjustmentEditor) => S,
  editor: AdjustmentEditor,
): S {
  return startState(new type(newRoute(), editor));
}

/** Shows a step over the list of the tasks. */
export async function showStep(Step: ComponentType<StepProps>, editor: AdjustmentEditor) {
  await openScreen(() => createElement(Step, { editor }), { beneath: '/adjustment_list/' });
}

export async function showStepOf(registno: string, Step: ComponentType<StepProps>) {
  const editor = (await openCase(registno)).editor!;
  await showStep(Step, editor);
  return editor;
}
