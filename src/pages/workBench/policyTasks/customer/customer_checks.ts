// What a farmer's record must hold before it is saved. Each check gives the first message, or the
// empty text when nothing is missing.
import type { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { LandType } from '@/model/workbench/policyTasks/customer/customer_type';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import {
  forestFields,
  herdFields,
  insuranceOf,
  plotFields,
  type TargetField,
} from '../target_fields';

type Farmer = HistoryCustomerQueryRespDto;
type Required<R> = [field: keyof R, message: string][];

export function checkBaseInfo({ customerBasicInfoDto: base }: Farmer): string {
  const ofType: Required<NonNullable<typeof base>> =
    base?.customerType === '1'
      ? [
          ['sex', '请选择农户性别'],
          ['poorHouseHoldFlag', '请选择农户是否贫困户'],
          ['regisCardFlag', '请选择农户是否建档立卡户'],
        ]
      : [
          ['linkName', '请输入联系人姓名'],
          ['linkAddress', '请输入联系人地址'],
        ];
  return firstMissing(base, [
    ['customerName', '请输入农户名称'],
    ['identifyType', '请选择农户证件类型'],
    ['identifyNumber', '请输入农户证件号码'],
    ...ofType,
    ['phoneNumber', '请输入手机号码'],
    ['administration4', '请选择农户通讯地址'],
  ]);
}

export function checkBankInfo({ customerBankInfoDto: bank }: Farmer): string {
  return firstMissing(bank, [
    ['bankType', '请选择银行大类'],
    ['openBank', '请输入开户银行'],
    ['accountName', '请输入收款人户名'],
    ['accountNum', '请输入收款人账号/卡号'],
  ]);
}

export function checkTargets({ customerTargetDtos }: Farmer): string {
  for (const target of customerTargetDtos ?? []) {
    const message = checkTarget(target);
    if (message) return kindOf(target).label + message;
  }
  return '';
}

/** Of several lines the last is checked: the others were when the next one was added. */
export function checkTarget(target: CustomerTargetDto): string {
  const town: Required<CustomerTargetDto> = [['administration4', '请选择投保行政区划至镇级']];
  if (target.templateCode === TemplateCode.herds) {
    return firstMissing(target, town) || checkHerd(target);
  }
  const { plots } = target;
  if (plots.length === 0) return '';
  const message =
    target.templateCode === TemplateCode.land
      ? firstMissing(target.customerTargetPlantNoDtoList!.at(-1), required(plotFields))
      : firstMissing(target.customerForestTargetDtoList!.at(-1), required(forestFields));
  return firstMissing(target, town) || (message && `NO.${plots.length}${message}`);
}

function checkHerd(herd: CustomerTargetDto): string {
  const range = herd.customerTargetEarNoDtoList?.at(-1);
  const isWhole = !range || (range.startEarLab && range.endEarLab);
  const fields = required(herdFields);
  const afterTags = fields.findIndex(([field]) => field === 'earTags') + 1;
  return (
    firstMissing(herd, fields.slice(0, afterTags)) ||
    (isWhole ? '' : '请输入完整的耳标号/批次号') ||
    firstMissing(herd, fields.slice(afterTags))
  );
}

/** All that a card shows has to be filled in; of a chosen entry the code counts. */
const required = <R>(fields: TargetField<R>[]): Required<R> =>
  fields.map(({ title, key, code = key }) => [code, `${title.replace('(月)', '')}不能为空`]);

function firstMissing<R>(record: R | null | undefined, fields: Required<R>): string {
  return fields.find(([field]) => !record?.[field])?.[1] ?? '';
}

const kindOf = ({ templateCode }: CustomerTargetDto) =>
  Object.values(insuranceOf).find((kind) => kind.templateCode === templateCode) ??
  insuranceOf[LandType.forest];
