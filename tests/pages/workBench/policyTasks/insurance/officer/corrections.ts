// Everything that an officer changes of an open proposal.
import { vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import { lastAdministration } from '@/model/common/administration_model';
import { ChipDto } from '@/model/common/chip_dto';
import type { Organ } from '@/model/common/organ';
import { QueryCustomerReq } from '@/model/workbench/policyTasks/customer/query_customer_req';
import { HouseholdListState } from '@/pages/workBench/policyTasks/insurance/steps/household_list_state';
import { InsuranceAppliPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_appli_page_state';
import { InsurancePaymentPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_payment_page_state';
import { InsuranceSubsidyPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_subsidy_page_state';
import { PrpTinsuredInfoState } from '@/pages/workBench/policyTasks/insurance/steps/prp_tinsured_info_state';
import { CustomerQueryService } from '@/services/workbench/policyTasks/customer_query_service';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { DateUtil } from '@/utils/date_util';
import { CupertinoPick, OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { TreeSelect } from '@/widgets/pickers/tree_select';
import { type Pick, pickFrom } from '../../../../../support/random_officer';
import { newRoute } from '../../../../../support/screens';
import { typeKey } from '../../../../../support/taps';
import { digits, mistakes, ProposalInHand, type places, town } from './proposal_in_hand';
import { type Person, phoneOf, type Role, roles } from './rules';

/** What nobody has in common with whoever was there before. */
const ownFields = [
  'mobile',
  'linkermobile',
  'bank',
  'account',
  'otherpersonname',
  'owner',
] as const;

export class Corrections extends ProposalInHand {
  // Households

  protected async add(pick: Pick): Promise<void> {
    const others = this.insurance.farmers.filter((name) => !this.known.households.has(name));
    if (others.length === 0) return;
    await this.inFarmers((list) => this.choose(list, pick(others), pick));
  }

  protected async remove(pick: Pick): Promise<void> {
    const { households } = this.editor;
    if (households.length === 0) return;
    // Whoever comes next has other people behind them.
    if (pick([true, false, false])) await this.nameController('applicant', pick);
    const household = pick(households);
    const name = household.customerName!;
    new HouseholdListState(newRoute(), await this.baseStep()).delete(household);
    await this.screens.settle();
    const { known } = this;
    known.quantity = undefined;
    // Of greenhouses, a stored household has a row for each coverage.
    if (households.some(({ customerName }) => customerName === name)) return;
    known.households.delete(name);
    this.stored.delete(name);
    for (const size of [...known.sizes.keys()]) {
      if (size.startsWith(`${name} `)) known.sizes.delete(size);
    }
    for (const role of roles) {
      const person = known.persons[role];
      const hasGone = person?.name === name && !person.number;
      if (hasGone || households.length === 0) delete known.persons[role];
    }
    this.expectFirst();
  }

  protected async look(pick: Pick): Promise<void> {
    const { households } = this.editor;
    if (households.length === 0) return;
    const household = pick(households);
    // The gateway has none of a copy yet.
    if (household.itemCode && !this.main.proposalno) return;
    this.screens.viewed = null;
    new HouseholdListState(newRoute(), await this.baseStep()).tap(household);
    await this.screens.settle();
    const { viewed } = this.screens;
    if (!viewed) return;
    const { householdBasicRespDto } = await ProposalQueries.queryAppHouseHoldDetailInfo(viewed);
    if (!householdBasicRespDto) this.faults.push(`${household.customerName} can't be looked at`);
  }

  /** While choosing households for the proposal, from their row or from their land. */
  protected async correct(pick: Pick): Promise<void> {
    const names = [...this.known.households.keys()];
    if (names.length === 0) return;
    const name = pick(names);
    await this.inFarmers(async (list) => {
      const farmer = await this.find(list, name);
      await this.edit(list, farmer, pick);
      this.see(name, farmer.identifyNumber!);
      RouterUtil.pop();
    });
  }

  /** While the proposal isn't open, or by a colleague. */
  protected async correctInRegister(pick: Pick): Promise<void> {
    const names = [...this.known.households.keys()];
    if (names.length === 0) return;
    const [name, what] = [pick(names), pick(['phone', 'card', 'size', 'plot'])];
    const isOpen = what !== 'size' && pick([true, false]);
    const { identifyNumber } = this.known.households.get(name)!;
    const { customerCode } = this.gateway.farmers.find(
      ({ customerBasicInfoDto: base }) => base.identifyNumber === identifyNumber,
    )!;
    await this.changeHouseholds(async () => {
      if (!isOpen) await this.screens.leave();
      this.screens.inFarmer = (farmer) => mistakes[what]!(farmer, pick);
      await this.screens.editFarmer(customerCode);
      if (!isOpen) await this.reopen(pick);
      const isInsured = this.known.households.get(name)?.identifyNumber === identifyNumber;
      if (isInsured && !this.stored.has(name)) this.see(name, identifyNumber);
    });
  }

  // The other rows of the form

  protected async changeUnit(pick: Pick, units = this.insurance.units): Promise<void> {
    const step = await this.baseStep();
    vi.spyOn(OVKCupertinoPick, 'dropSingleSelect').mockImplementationOnce(async (choose, items) => {
      await choose(pick(items.filter(({ chipCode }) => units.includes(chipCode!))));
    });
    step.unit.selectCallback();
    await this.screens.settle();
  }

  /** Each conversion could lose something of what was typed: in its own unit it is there again. */
  private async tryUnits(pick: Pick, shown: () => string | null): Promise<void> {
    if (pick([true, false])) return;
    const [unit, typed] = [this.main.statunitcode!, shown()];
    for (const other of [...this.insurance.units, unit]) await this.changeUnit(pick, [other]);
    if (Number(shown()) !== Number(typed)) this.faults.push(`${typed} has become ${shown()}`);
  }

  protected async changePeriod(pick: Pick): Promise<void> {
    const step = await this.baseStep();
    const enddate = DateUtil.inDays(
      pick([120, 200, 300]),
      DateUtil.getDateTime(this.main.startdate),
    );
    vi.spyOn(CupertinoPick, 'showCupertinoDatePicker').mockImplementationOnce(async (choose) =>
      choose(enddate, ''),
    );
    this.known.entries.enddate = enddate;
    step.period('enddate', '保险止期').selectCallback();
    await this.screens.settle();
  }

  protected async changeInstitution(pick: Pick): Promise<void> {
    if (pick([true, false])) await this.chooseSalesman(pick);
    const step = await this.baseStep();
    const organ = { code: pick(['32083200', '32083201']), name: '支公司' } as Organ;
    const isOther = organ.code !== this.main.comcode;
    if (isOther) {
      this.known.shares.clear();
      this.known.entries.handler1code = this.known.entries.agreementno = '';
    }
    vi.spyOn(TreeSelect, 'multy').mockImplementationOnce(async (choose) => choose([organ]));
    step.sales.institution.selectCallback();
    await this.screens.settle();
    // Only then is it asked who subsidises it there.
    if (isOther) await this.calculate();
  }

  protected async chooseSalesman(pick: Pick): Promise<void> {
    const { sales } = await this.baseStep();
    vi.spyOn(OVKCupertinoPick, 'dropSingleSelect').mockImplementationOnce(async (choose, items) => {
      // Some offices have none.
      if (items.length > 0) choose(pick(items));
    });
    sales.salesman.selectCallback();
    await this.screens.settle();
    this.known.entries.handler1code = this.main.handler1code;
  }

  protected async changeArea(place: (typeof places)[number]): Promise<void> {
    const step = await this.baseStep();
    const isSame =
      lastAdministration(this.main) === (place.administration5 || town.administration4);
    const { householdChanged } = this.editor.proposal;
    this.chooseNext(place);
    await step.chooseArea();
    await this.screens.settle();
    if (isSame && householdChanged !== this.editor.proposal.householdChanged) {
      this.faults.push('the same area has its households stored anew');
    }
  }

  protected async typeQuantity(pick: Pick): Promise<void> {
    const step = await this.baseStep();
    if (step.quantity.labelType !== 'input') return;
    const value = pick([9.503, 123.457]);
    step.quantity.onChanged(String(value));
    this.known.quantity = { value, unit: this.main.statunitcode! };
    await this.tryUnits(pick, () => this.main.statquantity);
  }

  protected async typeSum(pick: Pick): Promise<void> {
    const step = await this.riskStep();
    if (!step) return;
    const line = pick(this.editor.proposal.coverages);
    if (pick([true, false, false])) {
      const rate = pick(['2.5', '6']);
      step.rowsOf(line).number('rate').onChanged(rate);
      this.known.rates.set(line.kindcode!, rate);
      return;
    }
    const value = pick([15.125, 1000.125]);
    step.rowsOf(line).number('unitamount').onChanged(String(value));
    this.known.sums.set(line.kindcode!, { value, unit: this.main.statunitcode! });
    await this.tryUnits(pick, () => line.unitamount);
  }

  /** The first additional one of the risk, which can be added again as long as there is one. */
  protected async changeCoverages(pick: Pick): Promise<void> {
    const step = await this.riskStep();
    if (!step?.canAdd) return;
    const [line, ...others] = step.additionalLines;
    this.known.sums.delete(line!.kindcode!);
    this.known.rates.delete(line!.kindcode!);
    if (others.length > 0 || pick([true, false])) return step.deleteRiskItem(line!);
    step.addRiskItem();
    const added = step.additionalLines.at(-1)!;
    step.deleteRiskItem(line!);
    const chooseFirst = () =>
      vi
        .spyOn(OVKCupertinoPick, 'dropSingleSelect')
        .mockImplementationOnce(async (choose, [first]) => choose(first!));
    chooseFirst();
    await step.selectKind(added);
    chooseFirst();
    await step.selectRiskItem(added);
    await this.screens.settle();
  }

  protected async typeSubsidy(pick: Pick): Promise<void> {
    const step = await this.openStep(3);
    if (!(step instanceof InsuranceSubsidyPageState) || step.subsidies.length === 0) return;
    typeKey();
    const line = pick(step.subsidies);
    const share = pick(['0', '12.5', '30']);
    step.rowsOf(line).number('subsidyrate').onChanged(share);
    this.known.shares.set(line.subsidycode!, share);
  }

  /** An amount stays as it is when its share is taken back. */
  protected async deleteFixedSubsidies(): Promise<void> {
    const step = await this.openStep(3);
    if (!(step instanceof InsuranceSubsidyPageState)) return;
    const fixed = step.subsidies.filter(({ subsidyrate }) => !Number(subsidyrate));
    for (const line of fixed) {
      step.deleteSubsidy(line);
      this.known.shares.set(line.subsidycode!, null);
    }
  }

  protected async typeExpense(pick: Pick): Promise<void> {
    const step = await this.openStep(4);
    if (!(step instanceof InsurancePaymentPageState)) return;
    typeKey();
    const expense = pick(step.expenses);
    const rate = pick(['1.5', '8']);
    step.rateOf(expense).onChanged(rate);
    this.known.expenses.set(expense.feetype!, rate);
  }

  protected async choosePayment(pick: Pick): Promise<void> {
    const step = await this.openStep(4);
    if (!(step instanceof InsurancePaymentPageState)) return;
    typeKey();
    const { chipCode: spcflag } = await pickFrom({ selectCallback: step.selectWay }, pick);
    const reason = spcflag === '2' ? `合作社代收${digits(pick, 1)}` : '';
    if (reason) step.setReason(reason);
    this.known.payment = { spcflag: spcflag!, reason };
  }

  protected async typeRemark(pick: Pick): Promise<void> {
    const step = await this.baseStep();
    const field = pick(['datacollectionbasis', 'responsibilitytrigger'] as const);
    const text = pick(['实地丈量', '村委会清册']);
    step.fields.text(field).onChanged(text);
    this.known.entries[field] = text;
  }

  // Applicant and insured

  protected async changePerson(
    role: Role,
    change: (form: PrpTinsuredInfoState) => Promise<void>,
  ): Promise<void> {
    await this.goTo(1);
    const { step } = this.screens;
    if (!(step instanceof InsuranceAppliPageState)) return;
    typeKey();
    const isNobody = !step[role].insuredname;
    const before = { ...step[role], owner: step.owner.name };
    await change(new PrpTinsuredInfoState(newRoute(), { step, person: step[role] }));
    await this.screens.settle();
    const { account, bank } = step[role];
    // Many have the same bank, but none without an account.
    const now = { ...step[role], owner: step.owner.name, bank: account ? null : bank };
    // What was entered before the name is theirs.
    const isOther =
      !isNobody &&
      before.insuredname !== now.insuredname &&
      before.identifynumber !== now.identifynumber;
    for (const field of isOther ? ownFields : []) {
      if (
        before[field] &&
        before[field] === now[field] &&
        (field !== 'owner' || role === 'applicant')
      )
        this.faults.push(`${now.insuredname} has the ${field} of ${before.insuredname}`);
    }
    // Whoever becomes that person brings everything along.
    if (isNobody && !step[role].insuredname) return;
    this.known.persons[role] = this.personOf(step, role);
  }

  /** What a person has of their own, beside what their household has. */
  protected personOf(step: InsuranceAppliPageState, role: Role): Person {
    const { insuredname, identifynumber, account, bank, insuredtype } = step[role];
    const mobile = phoneOf(step[role]);
    const isTheirs = this.known.households.get(insuredname!)?.identifyNumber === identifynumber;
    // As the proposal shows it: what has changed in the register since comes to both with the next save.
    const household = this.editor.households.find(
      ({ customerName }) => customerName === insuredname,
    );
    return {
      name: insuredname!,
      type: insuredtype!,
      ...(!isTheirs && { number: identifynumber! }),
      ...((!isTheirs || mobile !== household!.phoneNumber) && { mobile }),
      ...((!isTheirs || account !== household!.accountNum || bank !== household!.openBank) && {
        account: account!,
        bank: bank!,
      }),
      controller: step[role].otherpersonname!,
      ...(role === 'applicant' && { owner: step.owner.name! }),
    };
  }

  protected typePhone = (pick: Pick) =>
    this.changePerson(pick(roles), async ({ fields, isUnit }) =>
      fields.text(isUnit ? 'linkermobile' : 'mobile').onChanged(`1370000000${digits(pick, 1)}`),
    );

  /** Only a unit has to name them. */
  protected nameController = (role: Role, pick: Pick) =>
    this.changePerson(role, async ({ fields, props, isUnit }) => {
      if (!isUnit) return;
      const values = {
        otherpersontype: '1',
        otherpersonname: `控制人${digits(pick, 2)}`,
        otherpersonidentifytype: '01',
        otherpersonidentifyno: `32083219700101${digits(pick, 4)}`,
        otherpersonidentifyval: '2040-01-01',
      } as const;
      for (const [field, value] of Object.entries(values)) {
        fields.text(field as keyof typeof values).onChanged(value);
      }
      if (role === 'insured') return;
      props.step
        .fieldsOf(props.step.owner)
        .text('name')
        .onChanged(`受益人${digits(pick, 2)}`);
    });

  /** What has to be known of somebody at last. */
  protected completePerson = (role: Role, pick: Pick) =>
    this.changePerson(role, async ({ fields, person, isUnit }) => {
      const phone = isUnit ? 'linkermobile' : 'mobile';
      for (const field of ['identifynumber', phone, 'bank', 'account'] as const) {
        if (!person[field]) fields.text(field).onChanged(`1360000${digits(pick, 4)}`);
      }
    });

  protected async enterPerson(pick: Pick): Promise<void> {
    const role = pick(roles);
    if (pick([true, false, false])) await this.nameController(role, pick);
    await this.changePerson(role, async ({ name, certificateNumber, fields }) => {
      name.onChanged(pick(['周小明', '李桂英']));
      certificateNumber.onChanged(`32083219850101${digits(pick, 4)}`);
      await certificateNumber.onEditingComplete();
      if (pick([true, false])) fields.text('account').onChanged(`6217${digits(pick, 4)}`);
    });
  }

  protected lookUp = (pick: Pick) =>
    this.changePerson(pick(roles), async (form) => {
      const customerName = pick(this.insurance.farmers);
      const request = QueryCustomerReq.with({ customerName, pageNo: 0, pageSize: 20 });
      const { content } = await CustomerQueryService.queryCustomers(request);
      if (!content?.length) return;
      vi.spyOn(RouterUtil, 'navigateWithParameter').mockResolvedValueOnce(content[0]);
      await form.search();
    });

  protected changeType = (role: Role, type: string) =>
    this.changePerson(role, async ({ customerType }) => {
      vi.spyOn(OVKPickerDataService, 'pickSingleData').mockImplementationOnce(async (choose) =>
        choose(ChipDto.of(type, type)),
      );
      customerType.selectCallback();
    });

  protected async copyApplicant(): Promise<void> {
    await this.goTo(1);
    const { step } = this.screens;
    if (!(step instanceof InsuranceAppliPageState)) return;
    typeKey();
    step.sameToAppli();
    // Nobody is made of nobody.
    const { persons } = this.known;
    if (step.applicant.insuredname) persons.insured = this.personOf(step, 'applicant');
    else delete persons.insured;
  }
}
