import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { FilterDialogReq } from '@/model/workbench/policyTasks/filter_dialog_req';
import { FilterDialog } from '@/pages/workBench/policyTasks/underwriting/widget/filter_dialog_widget';
import { useSignedInGateway } from '../../../../support/gateway';
import { openForm, tap } from '../../../../widgets/pickers/picker';

const tapRow = (row: string) => page.getByText(row, { exact: true }).click();
/** On the picker that was opened last. */
const confirm = () => page.getByRole('button', { name: '确定' }).last().click();

test('tasks are narrowed by institution, kind, level and period', async () => {
  await AuthService.saveUserInfo(UserInfo.with({ usercode: 'lihua', comCode: '32083200' }));
  await useSignedInGateway();
  await openForm();
  const period = { endDateFrom: '2027-03-05', endDateTo: '2027-03-20' };
  const given = Object.assign(new FilterDialogReq(), period);
  const callback = vi.fn();
  FilterDialog.show(callback, given);

  await tapRow('归属机构');
  await page.getByRole('radio', { name: '青岚财险泽安支公司', exact: true }).click();
  await confirm();
  await tapRow('业务类型');
  await confirm();
  await tapRow('是否包含下级');
  await expect.element(page.getByRole('option', { name: '不包含下级' })).toBeVisible();
  // The wheel before is on its way out.
  await expect.element(page.getByRole('listbox')).toBeVisible();
  await confirm();
  await tapRow('保险止期');
  await page.getByRole('button', { name: '3月8日', exact: true }).click();
  await confirm();
  await tap('查询');
  expect(callback).toHaveBeenCalledExactlyOnceWith(given);
  expect(given).toMatchObject({
    institution: { chipCode: '32083200' },
    businessType: { chipCode: 'T', chipName: '投保单' },
    includeSubordinates: { chipCode: '0' },
    endDateFrom: '2027-03-08',
    endDateTo: '2027-03-08',
  });

  FilterDialog.show(callback, given);
  await tap('重置', '查询');
  expect(callback).toHaveBeenLastCalledWith(new FilterDialogReq());
  expect(given.institution).not.toBeNull();
});
