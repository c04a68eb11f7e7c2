import { areaName, lastAdministration } from '@/model/common/administration_model';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { subjectNames } from '@/model/workbench/policyTasks/product_kind_base_dto';
import { openMap } from './open_map';

type Options = Pick<
  Parameters<typeof openMap>[0],
  'type' | 'offline' | 'checkUserAndBlockRegional'
>;

/** The map with the plots of a temporary record. Ends when the user has left it. */
export const openPlots = (record: TemporarySaveReq, options: Options): Promise<unknown> =>
  openMap({
    area: lastAdministration(record),
    province: record.administration1 ?? '',
    proposalno: record.reservationNo,
    administrationname: areaName(record),
    appliname: record.appliname,
    businesstype1name: record.businesstype1name,
    classname: record.classname,
    subjectMatterLists: subjectNames(record.subjectMatterLists),
    riskname: record.riskname,
    city: record.administrationname2 ?? '',
    ...options,
  });
