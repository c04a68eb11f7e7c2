import type { ChipDto } from '@/model/common/chip_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { WYXStyles } from '@/theme/wyx_styles';
import { assign } from '@/utils/assign';
import { ImageTextTitle } from '@/widgets/controls/image_text_title';
import { WYXForm } from '@/widgets/controls/wyx_form';
import css from './adjustment_benifit_info.module.css';
import { HouseholdCards, type HouseholdLook } from './household_cards';

interface Props {
  canEdit: boolean;
  /** Whom the policy insures. */
  persons: QueryToClaimDto[];
  /** Runs in place of the picker while it isn't known whom. */
  onNoPersons?: () => void;
  /** Changed in place. */
  households: PrplvirturlitemDto[];
  unit: ChipDto;
  /** Get the position of a household: the new one comes after it. */
  onAdd: (position: number) => void;
  onDelete: (position: number) => void;
}

/** The affected households of an adjustment or a quick claim. */
export function AdjustmentBenifitInfo({ households, unit, ...shared }: Props) {
  return (
    <section>
      <div className={css.title}>
        <ImageTextTitle title="出险分户信息" icon="icon_hold" />
        <h3 className={WYXStyles.s13_cFF666666}>我方受益户信息</h3>
      </div>
      <HouseholdCards
        {...shared}
        lines={households}
        unit={unit.chipName ?? ''}
        look={lookWith(unit)}
        notice={() => '剩余信息未展示，请在PC端查看及编辑'}
      />
    </section>
  );
}

const lookWith = (unit: ChipDto): HouseholdLook => ({
  namesAreaUnit: true,
  numberOfNone: 1,
  insured: ({ isHerd, props: { line }, fields: { text } }) => (
    <>
      <WYXForm title="承保数量" value={line.insuredobjectnumber?.toString()} />
      {isHerd && (
        <>
          <WYXForm title="承保耳标" value={line.earlabrange} />
          <WYXForm title="耳标号区间" {...text('earlabe')} />
        </>
      )}
    </>
  ),
  contact: ({ fields: { text } }) => (
    <>
      <WYXForm title="一卡通" {...text('cardnumber')} keyboardType="numeric" />
      <WYXForm title="联系电话" {...text('contactway')} keyboardType="numeric" />
      <WYXForm title="市区县" {...text('areaname')} />
    </>
  ),
  onPerson: (line, person) => {
    line.updateHouseinfo(person);
    const code = unit.chipCode;
    assign(line as PrplvirturlitemDto, {
      currency: 'CNY',
      unit: code,
      deathunit: code,
      killunit: code,
      affectedunit: code,
      disasterunit: code,
      noproductionunit: code,
    });
  },
});
