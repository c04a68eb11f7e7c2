// Opens cases of the sample gateway in the adjustment's editor.
import { expect, vi } from 'vitest';
import { navigator } from '@/controller/router/navigator';
import { ScreenRoute } from '@/controller/router/screen_route';
import { AdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/adjustment_task';
import { AdjustmentDetailPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_detail_page_state';
import type { AdjustmentEditor } from '@/pages/workBench/claimTasks/adjustment/adjustment_editor';
import type { ScreenState } from '@/provider/screen_state';
import { AdjustmentService } from '@/services/workbench/claimTasks/adjustment_service';
import type { Fields } from '../../../../../gateway/proposals';
import { useSignedInGateway } from '../../../../support/gateway';

/** A gateway, and one of its cases. */
export async function useCase(registno: string) {
  const gateway = await useSignedInGateway();
  const claim = gateway.state.claims.find((claim) => claim.registno === registno)!;
  const sent = async (url: string): Promise<Fields[]> =>
    Promise.all(
      gateway.requests.filter((sent) => sent.url.includes(url)).map((sent) => sent.clone().json()),
    );
  return { ...gateway, claim, sent };
}

/** The editor as it opens from the list. */
export async function openCase(registno: string, { canEdit = true } = {}) {
  const statuses = ['0', '2', '4'];
  const lists = await Promise.all(
    statuses.map((compeStatus) =>
      AdjustmentService.queryAdjustmentAllList(
        AdjustmentReqDto.with({ registno, compeStatus, pageNum: 1 }),
      ),
    ),
  );
  const [task] = lists.flatMap((list) => list!.content!);
  const route = Object.assign(new ScreenRoute('/adjustment_detail/', () => null), {
    map: { ...task!.toJson(), canEdit },
  });
  navigator.screens = [];
  const list = new ScreenRoute('/adjustment_list/', () => null);
  for (const screen of [list, route]) navigator.push(screen, () => {});
  const state = new AdjustmentDetailPageState(route, undefined);
  state.attach();
  await vi.waitFor(() => expect(state.editor ?? state.hasFailed).toBeTruthy());
  return state;
}

/** The state of a step, or of a part of one, as its component makes it. */
export function openStep<S extends ScreenState<AdjustmentEditor>>(
  type: new (route: ScreenRoute, editor: AdjustmentEditor) => S,
  editor: AdjustmentEditor,
): S {
  const state = new type(new ScreenRoute('', () => null), editor);
  state.attach();
  return state;
}
