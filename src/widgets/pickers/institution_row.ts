import { AuthService } from '@/controller/session/auth_service';
import { ChipDto } from '@/model/common/chip_dto';
import { DispatchService } from '@/services/workbench/policyTasks/dispatch_service';
import { Alert } from '@/utils/alert';
import type { Place, RecordFields } from './record_fields';
import { TreeSelect } from './tree_select';

/** The row by which filters choose one of the user's institutions, of whatever level. */
export const institutionRow = <R extends object>(fields: RecordFields<R>, place: Place<R>) =>
  fields.pick(fields.held(place)?.chipName ?? null, async (change) => {
    const { comCode } = await AuthService.getUserInfo();
    const tree = await DispatchService.queryAgriculturalTree(comCode ?? '');
    if (!tree.data) return Alert(tree.message);
    const { chipCode } = fields.held(place) ?? {};
    await TreeSelect.multy(
      ([{ code, name }]) => code && change(fields.holding(place, ChipDto.of(code, name))),
      chipCode ? [chipCode] : [],
      tree,
      { anyLevel: true },
    );
  });
