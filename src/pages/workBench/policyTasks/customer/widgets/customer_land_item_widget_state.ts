import { type AdministrationLevel, AdministrationModel } from '@/model/common/administration_model';
import {
  CustomerForestTargetDto,
  CustomerPlantTargetDto,
  CustomerTargetDto,
  CustomerTargetEarNoDto,
} from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { LandType } from '@/model/workbench/policyTasks/customer/customer_type';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { dropSecondTap } from '@/platform/second_tap';
import { ScreenState } from '@/provider/screen_state';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { inPlainDigits, parseNumber } from '@/utils/json_analytic';
import { NumUtil } from '@/utils/num_util';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { insuranceOf } from '../../target_fields';
import { checkTarget } from '../customer_checks';

interface Input {
  type: LandType;
  farmer: HistoryCustomerQueryRespDto;
}

const nameKey = (level: AdministrationLevel) => `administrationcname${level}` as const;

/** The targets of one kind; every change is one of the farmer's record. */
export class CustomerLandItemWidgetState extends ScreenState<Input> {
  private get templateCode(): string {
    return insuranceOf[this.props.type].templateCode;
  }

  private get all(): CustomerTargetDto[] {
    this.props.farmer.customerTargetDtos ??= [];
    return this.props.farmer.customerTargetDtos;
  }

  get targets(): CustomerTargetDto[] {
    return this.all.filter(({ templateCode }) => templateCode === this.templateCode);
  }

  fieldsOf<R extends object>(record: R): RecordFields<R> {
    return new RecordFields(
      () => record,
      () => this.setState(),
    );
  }

  addTarget(): void {
    const { type } = this.props;
    const last = this.targets.at(-1);
    if (last && isIncomplete(last)) return;
    // "删除" takes the place of "新增".
    dropSecondTap();
    this.all.push(
      CustomerTargetDto.with({
        templateCode: this.templateCode,
        customerTargetPlantNoDtoList: type === LandType.plant ? [new CustomerPlantTargetDto()] : [],
        customerTargetEarNoDtoList: type === LandType.culture ? [new CustomerTargetEarNoDto()] : [],
        customerForestTargetDtoList:
          type === LandType.forest ? [new CustomerForestTargetDto()] : [],
      }),
    );
    this.setState();
  }

  deleteTarget(target: CustomerTargetDto): void {
    const count = this.props.type === LandType.culture ? 1 : target.plots.length;
    ShowDialogPage.showCommonDialog(`是否删除该行政下的${count}个地块`, () => {
      remove(this.all, target);
      this.setState();
    });
  }

  chooseArea(target: CustomerTargetDto): void {
    AdministrationDialog.show(
      (area) => {
        assign(target, area.toFields(nameKey));
        // Only what the gateway has read knows it as one text.
        if (target.administration) target.administration = target.area;
        this.setState();
      },
      AdministrationModel.formJson(target.toJson()),
      { minLevel: 4 },
    );
  }

  addLine(target: CustomerTargetDto): void {
    if (isIncomplete(target)) return;
    if (this.props.type === LandType.plant) {
      target.customerTargetPlantNoDtoList!.push(new CustomerPlantTargetDto());
    } else {
      target.customerForestTargetDtoList!.push(new CustomerForestTargetDto());
    }
    this.setState();
  }

  /** The last line takes its target with it. */
  deleteLine(target: CustomerTargetDto, line: object): void {
    remove(target.plots, line);
    if (target.plots.length === 0) remove(this.all, target);
    this.setState();
  }

  addRange(herd: CustomerTargetDto): void {
    herd.customerTargetEarNoDtoList!.push(new CustomerTargetEarNoDto());
    this.setState();
  }

  deleteRange(herd: CustomerTargetDto, range: CustomerTargetEarNoDto): void {
    const ranges = herd.customerTargetEarNoDtoList!;
    if (ranges.length === 1) return void Alert('至少保留一条耳标号/批次号');
    remove(ranges, range);
    this.setState();
  }

  /** Counts the animals by their ear tags: from 1 to 10 there are 9. */
  calculateInsuredNumber(herd: CustomerTargetDto): void {
    let sum = NumUtil.subtractDec(0, 0);
    for (const [index, range] of herd.customerTargetEarNoDtoList!.entries()) {
      const { startEarLab, endEarLab } = range;
      const row = `第${index + 1}行耳标号/批次号`;
      if (!startEarLab || !endEarLab) return void Alert(`${row}不能为空`);
      const [first, last] = [startEarLab, endEarLab].map(inPlainDigits) as [string, string];
      // Tags that are no numbers can't be counted.
      const isNumbered = parseNumber(first) !== null && parseNumber(last) !== null;
      const count = isNumbered ? NumUtil.subtractDecStr(last, first) : NumUtil.subtractDec(0, 0);
      if (!count.isPositive() || count.isZero()) return void Alert(`${row}输入有误，请重新输入`);
      sum = sum.plus(count);
    }
    herd.quantityNumber = sum.toFixed(0);
    this.setState();
  }
}

/** Tells the user what is still missing, if anything. */
function isIncomplete(target: CustomerTargetDto): boolean {
  const message = checkTarget(target);
  if (message) Alert(message);
  return message !== '';
}

function remove(list: object[], entry: object): void {
  // A second tap finds it gone.
  if (list.includes(entry)) list.splice(list.indexOf(entry), 1);
}
