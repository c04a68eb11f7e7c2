import { RouterUtil } from '@/controller/router/router_util';
import { TemporaryListReq } from '@/model/workbench/claimTasks/temporary/temporary_list';
import { CertificateOfCertificateSmallVoList } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { ScreenState } from '@/provider/screen_state';
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
import { RegexUtil } from '@/utils/regex_util';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { PagedRows } from '@/widgets/controls/paged_rows';

type Row = CertificateOfCertificateSmallVoList;

/** The filters, with what the gateway calls their templates and its counts. */
export const templates = [
  { name: '全部', code: '', count: 'total' },
  { name: '种植险', code: TemplateCode.land, count: 'class31' },
  { name: '养殖险', code: TemplateCode.herds, count: 'class32' },
  { name: '森林险', code: TemplateCode.forest, count: 'class33' },
] as const;

export class TemporaryPageState extends ScreenState {
  readonly query = TemporaryListReq.with({ classcode: '', appliname: '', reservationNo: '' });
  readonly list = new PagedRows({
    search: () => ({ ...this.query }),
    fetch: (page, query) => this.load(TemporaryListReq.with({ ...query, page })),
    firstPage: 1,
    // The first page never ends the list.
    isLast: ({ rows, page }) => page > 1 && rows.length < 10,
  });

  private async load(query: TemporaryListReq) {
    const counts = await TemporaryService.getTemporaryList(query);
    if (!counts) return null;
    return { rows: counts.certificateOfCertificateSmallVoList ?? [], page: query.page!, counts };
  }

  filter(code: string): void {
    this.query.classcode = code;
    this.list.reload();
    this.setState();
  }

  search = (text: string): void => {
    const isName = RegexUtil.isZh(text[0] ?? '');
    this.query.appliname = isName ? text : '';
    this.query.reservationNo = isName ? '' : text;
    this.list.reload();
  };

  add = () => this.edit(new CertificateOfCertificateSmallVoList());

  async edit(record: Row): Promise<void> {
    if (await this.open(record, true)) this.list.reload();
  }

  view = (record: Row) => this.open(record, false);

  private open(record: Row, edit: boolean): Promise<unknown> {
    return RouterUtil.navigateWithMap('/temporary_add/', { ...record.toJson(), edit });
  }

  delete({ appliname, reservationNo }: Row): void {
    ShowDialogPage.showCommonDialog(
      `确认删除该暂存单?\n\n${appliname ?? ''}（${reservationNo}）`,
      () => TemporaryService.delete(reservationNo ?? '').finally(() => this.list.reload()),
    );
  }
}
