// One household of a proposal: who it is, its bank account and what it insures.
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { CommonLabel } from '@/widgets/controls/common_label';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import {
  areaField,
  forestFields,
  herdFields,
  plotFields,
  type TargetField,
} from '../target_fields';
import { TargetRows } from '../target_rows';
import css from './insurance_farmer_page.module.css';
import {
  type ChosenFarmer,
  ChosenFarmerState,
  type HouseholdState,
  type Insured,
  StoredHouseholdState,
} from './insurance_farmer_page_state';
import { PersonInfoSectionHeader } from './steps/person_info_section_header';

export default function InsuranceFarmerPage() {
  return <Household state={useScreenState(StoredHouseholdState)} />;
}

/** Shows a farmer who was chosen for a proposal, with the targets that were chosen too. */
export const openFarmer = (farmer: ChosenFarmer) =>
  RouterUtil.push(new ScreenRoute('', () => <Farmer {...farmer} />));

function Farmer(farmer: ChosenFarmer) {
  return <Household state={useScreenState(ChosenFarmerState, farmer)} />;
}

function Household({ state }: { state: Pick<HouseholdState, 'household' | 'insured'> }) {
  const base = state.household.householdBasicRespDto;
  const isPerson = base?.customerType === '1';
  const isRegistered = ['1', '01'].includes(base?.regisCardFlag ?? '');
  return (
    <div className="page">
      <WYXAppBarWidget title="农户信息" backgroundImage={false} />
      <main className={css.body}>
        <section>
          <PersonInfoSectionHeader title="基本信息" icon="icon_baseinfo" />
          <Row title="农户类型" value={base?.customerTypeName} />
          <Row title="农户姓名" value={base?.customerName} valueStyle={green} />
          <Row title="证件类型" value={base?.identifyTypecName} valueStyle={green} />
          <Row title="证件有效期" value={base?.identifyValidperiod} valueStyle={green} />
          {isPerson && <Row title="性别" value={base.sexName} />}
          {isPerson && <Row title="职业" value={base.occupationName} />}
          <Row title="农业主类型" value={base?.agrimainTypecName} />
          {isPerson && <Row title="是否建档立卡户" value={isRegistered ? '是' : '否'} />}
          {isPerson && <Row title="是否贫困户" value={base.poorHouseHoldFlagName} />}
          <Row title="手机号码" value={base?.phoneNumber} />
          <Row title="邮箱" value={base?.email} />
          <Row title="国籍/地区" value={base?.nationalityName} />
          <Row title="邮政编码" value={base?.postalCode} />
          <Row title="通讯地址" value={base?.administration5Name} />
          <Row title="详细地址" value={base?.mailAddress} />
        </section>
        <section>
          <PersonInfoSectionHeader title="银行信息" icon="icon_card" />
          <Row title="开户网点所在省份" value={base?.openBankProvinceName} />
          <Row title="开户网点所在城市" value={base?.openBankCityName} />
          <Row title="银行大类" value={base?.bankTypeCname} />
          <Row title="开户银行" value={base?.openBank} />
          <Row title="收款人户名" value={base?.accountName} />
          <Row title="收款人账号/卡号" value={base?.accountNum} />
        </section>
        {state.insured.map((insured, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: what is insured never changes here
          <Targets key={index} {...insured} />
        ))}
      </main>
      <BottomBar>
        <PrimaryButton text="返回" onPressed={() => RouterUtil.pop()} />
      </BottomBar>
    </div>
  );
}

const Row = CommonLabel.common_14_333_18;
const green = WYXStyles.s14_cFF31D493;

function Targets({ title, targets }: Insured) {
  const [first] = targets;
  const { templateCode, customerTargetPlantNoDtoList, customerForestTargetDtoList } = first ?? {};
  return (
    <section>
      <PersonInfoSectionHeader title={`投保标的-${title ?? ''}`} icon="icon_orgin" />
      {templateCode !== TemplateCode.herds && (
        <Row title={areaField.title} value={first?.administration} />
      )}
      {templateCode === TemplateCode.herds && (
        <Cards lines={targets} fields={[areaField, ...herdFields]} />
      )}
      {templateCode === TemplateCode.forest && (
        <Cards isNumbered lines={customerForestTargetDtoList} fields={forestFields} />
      )}
      {[TemplateCode.land, TemplateCode.greenhouses].includes(templateCode ?? '') && (
        <Cards isNumbered lines={customerTargetPlantNoDtoList} fields={plotFields} />
      )}
    </section>
  );
}

interface CardsProps<R> {
  lines: R[] | null | undefined;
  fields: TargetField<R>[];
  isNumbered?: boolean;
}

const Cards = <R extends object>({ lines, fields, isNumbered }: CardsProps<R>) =>
  lines?.map((line, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: what is insured never changes here
    <div key={index} className={css.card}>
      {isNumbered && <h3 className={WYXStyles.s14_cFF333333_bold}>NO.{index + 1}</h3>}
      <TargetRows target={line} fields={fields} />
    </div>
  ));
