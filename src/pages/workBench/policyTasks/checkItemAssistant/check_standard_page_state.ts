import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { ChipDto } from '@/model/common/chip_dto';
import {
  type CheckAssistantListContent,
  CheckAssistantListReq,
} from '@/model/workbench/policyTasks/check_assistant_list';
import { ScreenState } from '@/provider/screen_state';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { nameOf } from '@/services/common/fill_name';
import { openMap } from '@/services/workbench/open_map';
import { CheckAssistantService } from '@/services/workbench/policyTasks/check_assistant_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { RegexUtil } from '@/utils/regex_util';
import { DropdownMenuController } from '@/widgets/controls/dropdown_menu_controller';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { PhotoUpload } from '@/widgets/photos/photo_upload';
import { OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { DateRangeWidget } from '@/widgets/pickers/date_range_widget';
import { RecordFields } from '@/widgets/pickers/record_fields';

export const templates: Record<string, string> = { T01: '种植险', T02: '养殖险', T03: '森林险' };

const choices = {
  underwriteflag: [ChipDto.of('0', '普通新保'), ChipDto.of('2', '核保退回')],
  policyType: [
    ChipDto.of('', '全部'),
    ChipDto.of('01', '个人'),
    ChipDto.of('02', '集体'),
    ChipDto.of('39', '法人'),
  ],
  lowerComcode: [ChipDto.of('0', '不包含'), ChipDto.of('1', '包含')],
};

type Choice = keyof typeof choices;

export class CheckStandardPageState extends ScreenState {
  readonly request = CheckAssistantListReq.with({
    pageSize: 10,
    lowerComcode: '0',
    policyType: '',
    templatecodeList: Object.keys(templates),
  });
  /** Whose proposals are listed: the user's own institution until another one is chosen. */
  institution = { code: '', name: '' };
  readonly institutionFields = new RecordFields(
    () => this.institution,
    () => this.setState(),
  );
  readonly filter = new DropdownMenuController();
  readonly list = new PagedRows({
    search: () => CheckAssistantListReq.with({ ...this.request, comcode: this.institution.code }),
    fetch: (page, request) => this.load(page, request),
    firstPage: 1,
    isLast: ({ rows }) => rows.length === 0,
  });

  override initState(): void {
    // The photos' types have to be on the phone before the signal is lost in the fields.
    DataDictionaryService.queryByMoreCodeType(['MaterialType'], false).catch(() => {});
  }

  private async load(pageNum: number, criteria: CheckAssistantListReq) {
    if (!criteria.comcode) {
      const { comCode, comName } = await AuthService.getUserInfo();
      // Further pages are those of the same institution.
      criteria.comcode = comCode ?? '';
      if (!this.institution.code) this.institution = { code: comCode ?? '', name: comName ?? '' };
      this.setState();
    }
    const reply = await CheckAssistantService.queryCheckAssistantListReq(
      CheckAssistantListReq.with({ ...criteria, pageNum }),
    );
    if (!reply) return null;
    const rows = reply.appQueryStandradBaseDtoPageInfo?.content ?? [];
    if (pageNum > 1 && rows.length === 0) Alert('没有更多数据了!');
    return { rows, criteria };
  }

  /** Looks for the text as a name, a proposal's number or a certificate, whichever it seems to be. */
  search = (text: string): void => {
    const isNumber = ['132', '131', 'T'].some((start) => text.startsWith(start));
    const criterion = RegexUtil.isZh(text[0] ?? '')
      ? 'appliName'
      : isNumber
        ? 'proposalno'
        : 'identifyno';
    assign(this.request, { appliName: '', identifyno: '', proposalno: '' });
    this.request[criterion] = text;
    this.list.reload();
  };

  selectTemplates = (codes: string[]): void => {
    this.request.templatecodeList = codes;
    this.setState();
    this.list.reload();
  };

  /** A row of the filter with the entry that was chosen. */
  choice(key: Choice) {
    const code = this.request[key] ?? '';
    return {
      value: choices[key].find(({ chipCode }) => chipCode === code)?.chipName ?? '',
      selectCallback: () =>
        OVKCupertinoPick.dropSingleSelect(
          ({ chipCode }) => {
            this.request[key] = chipCode;
            this.setState();
          },
          choices[key],
          { initCode: code },
        ),
    };
  }

  get period(): string {
    const { updateTimeStart, updateTimeEnd } = this.request;
    return updateTimeStart ? `${updateTimeStart}—${updateTimeEnd}` : '';
  }

  choosePeriod = (): void => {
    DateRangeWidget.show(([updateTimeStart, updateTimeEnd]) => {
      assign(this.request, { updateTimeStart, updateTimeEnd });
      this.setState();
    });
  };

  reset = (): void => {
    assign(this.request, {
      underwriteflag: '',
      updateTimeStart: '',
      updateTimeEnd: '',
      policyType: '',
      lowerComcode: '0',
    });
    this.institution = { code: '', name: '' };
    this.setState();
  };

  confirm = (): void => {
    this.filter.hide();
    this.list.reload();
  };

  async openPhotos(proposal: CheckAssistantListContent): Promise<void> {
    await RouterUtil.navigateWithObject('/checkstandard_detail/', proposal);
    const { run } = PhotoUpload.of(proposal.proposalno ?? '');
    await this.renew(proposal);
    if (!run) return;
    // The photos go on arriving after their screen has closed.
    await run;
    await this.renew(proposal);
  }

  async openPlots(proposal: CheckAssistantListContent): Promise<void> {
    const { templatecode, businesstype1, riskcode } = proposal;
    const { businessType } = DataDictionaryType;
    await openMap({
      type: '1',
      area: proposal.adminstration,
      proposalno: proposal.proposalno,
      administrationname: proposal.addressname,
      appliname: proposal.appliname,
      businesstype1name: await nameOf(businessType, businesstype1, riskcode ?? ''),
      classname: templates[templatecode ?? ''] ?? templates.T03,
      subjectMatterLists: proposal.itemList?.[0]?.itmdetailname ?? '',
      riskname: proposal.riskname,
      city: proposal.cityName ?? '',
    });
    await this.renew(proposal);
  }

  /** Counts the photos and plots of a proposal again, without a word when there is no network. */
  private async renew(proposal: CheckAssistantListContent): Promise<void> {
    const { proposalno } = proposal;
    const { criteria } = this.list.latest!;
    const request = CheckAssistantListReq.with({ ...criteria, proposalno, pageNum: 1 });
    const options = { reportErrors: false };
    const reply = await CheckAssistantService.queryCheckAssistantListReq(request, options);
    const rows = reply?.appQueryStandradBaseDtoPageInfo?.content ?? [];
    const changed = rows.find((row) => row.proposalno === proposalno);
    if (changed) this.list.redraw(assign(proposal, changed));
  }
}
