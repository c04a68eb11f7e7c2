// What the office has entered, and the phone only hides or doesn't know, stays as it is stored.
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import type { JsonObject } from '@/model/json_record';
import {
  PrpTaddress,
  PrpTexpense,
  PrpTplan,
  PrpTsubsidy,
  TengageSaveReqDto,
} from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { PrpTcoins } from '@/model/workbench/policyTasks/proposal/prp_tcoins';
import { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { PrpTmainagri } from '@/model/workbench/policyTasks/proposal/prp_tmainagri';
import { PrpTbeneficialowner } from '@/model/workbench/policyTasks/proposal/unit_people';
import { steps } from '@/pages/workBench/policyTasks/insurance/insurance_detail_page_state';
import { type Fields, mainOf } from '../../../../../gateway/proposals';
import { useSignedInGateway } from '../../../../support/gateway';
import { openRoute } from '../../../../support/screens';

interface Type {
  new (): JsonObject;
  fromJson(json: unknown): JsonObject;
}

/** By the key of each part of a proposal: what it consists of. */
const parts: Record<string, Type> = {
  tmainQueryDetailRespDto: PrpTmain,
  tmainagriDto: PrpTmainagri,
  tappliQueryDetailjRespDtos: PrpTinsured,
  tinsuredQueryDetailjRespDtos: PrpTinsured,
  tbeneficialownerDtos: PrpTbeneficialowner,
  titemkindMainQueryDetailRespDtos: PrpTitemkindMain,
  titemkindAttachQueryDetailRespDtos: PrpTitemkindMain,
  taddressQueryDetailRespDtos: PrpTaddress,
  tsubsidyQueryDetailRespDtos: PrpTsubsidy,
  tplanQueryDetailRespDtos: PrpTplan,
  texpenseQueryDetailRespDtos: PrpTexpense,
  tengageQueryDetailRespDtos: TengageSaveReqDto,
  tcoinsDto: PrpTcoins,
};

/** What isn't sent, or is worked out anew: the insurer's own answers, names of codes, expenses by their rate. */
const renewed = [
  'insuredcode',
  'riskLevel',
  'reserved2',
  'paymodename',
  'otherpersonidentifytypename',
  'identifytypename',
  'context',
  'fee',
];

/** Gives every field that has nothing yet a value: 7, which is a text, too. */
function fill(Part: Type, stored: Fields = {}): Fields {
  const blank = Object.keys(new Part().toJson()).filter((key) => !stored[key]);
  const sevens = blank.map((key) => {
    try {
      return [key, Part.fromJson({ [key]: 7 }).toJson()[key]];
    } catch {
      return [key, '7'];
    }
  });
  return { ...stored, ...Object.fromEntries(sevens) };
}

/** What stands first on each of the further steps. */
const titles: Record<string, string> = {
  人员信息: '投保人',
  主险信息: '保费计算',
  补贴信息: '补贴信息',
  缴费计划: '缴费计划',
  特约信息: '特约信息',
};

test.each([
  ['persons', '3101', '周德贵'],
  ['a unit', '3101', '泽安县丰禾农机专业合作社'],
  ['greenhouses', '3401', '刘长富'],
  ['herds', '3201', '王宝林'],
  ['a forest', '3301', '胡建国'],
])('a stored proposal of %s is saved as it was opened', async (_, riskcode, name) => {
  const { state } = await useSignedInGateway();
  const proposal = state.proposals.find(
    (proposal) =>
      mainOf(proposal).riskcode === riskcode &&
      proposal.stage !== 'policy' &&
      proposal.households[0]!.insuredName === name,
  )!;
  proposal.stage = 'entered';
  const { record, households } = proposal;
  for (const [key, Part] of Object.entries(parts)) {
    const stored = record[key] as Fields | Fields[] | undefined;
    const isList = Array.isArray(stored) || !key.startsWith('tmain');
    record[key] = isList
      ? ((stored as Fields[]) ?? [{}]).map((line) => fill(Part, line))
      : fill(Part, stored as Fields);
  }
  const before = structuredClone({ record, households });

  await openRoute('/proposalDetail/', { proposalno: mainOf(proposal).proposalno, canEdit: true });
  // Looking at it changes nothing, either.
  for (const step of steps.slice(1)) {
    await page.getByRole('button', { name: step }).click();
    await expect.element(page.getByText(titles[step]!).first()).toBeVisible();
  }
  await page.getByRole('button', { name: '暂存' }).click();
  await expect.element(page.getByText('暂存成功', { exact: false })).toBeVisible();
  const changes = Object.keys(parts).flatMap((key) => {
    const [was, is] = [before.record[key], proposal.record[key]].map((part) =>
      [part ?? []].flat(),
    ) as [Fields[], Fields[]];
    return was.flatMap((line, index) =>
      Object.entries(line)
        .filter(([field]) => !renewed.includes(field))
        .filter(([field, value]) => String(is[index]?.[field]) !== String(value))
        .map(([field, value]) => `${key}.${field}: ${value} → ${is[index]?.[field]}`),
    );
  });
  expect(changes).toEqual([]);
  expect(proposal.households).toEqual(before.households);
});
