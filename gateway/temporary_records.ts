// Temporary records: proposals that are still to be drawn up, and the plots drawn for them already.
import { pathTo } from './areas';
import { nameOf } from './dictionaries';
import { type Endpoints, pageOf, refuse } from './endpoint';
import { riskOf } from './risks';
import type { State } from './state';
import type { User } from './user';

/** As the application sends it: codes without their names. */
type TemporaryRecord = Record<string, unknown> & {
  /**
   * These four are typed because the code below reads them directly. Everything else stays unknown
   * and is cast where it is used.
   */
  reservationNo: string;
  comcode: string;
  riskcode: string;
  appliname: string;
};

/** Number, applicant, certificate, phone, village, risk, households, and whether an office made it. */
const records = `
T3208322026000081 沈桂芳 320832196805123427 13861507294 101201 3101 26
T3208322026000084 泽安县丰禾农机专业合作社 93320832MA1W7K2R41 15843231948 101001 3102 1
T3208322026000092 王宝林 320832195811022716 18793518190 101203 3201 8
T3208322026000097 胡建国 320832195510192172 13913962459 104202 3301 14 x
`;

export const sampleTemporaryRecords = () =>
  new Map(
    records
      .trim()
      .split('\n')
      .map((line): [string, TemporaryRecord] => {
        // The last column is there only for records made in an office. Without it office is
        // undefined, and the origin becomes APP instead of PC.
        const [
          number = '',
          name = '',
          certificate = '',
          mobile,
          village,
          risk = '',
          count,
          office,
        ] = line.split(' ');
        // The table leaves out the county's six digits: village 101201 becomes 320832101201. The
        // codes on the path to it fill administration1 and the levels after it.
        const areas = pathTo(`320832${village}`).map(({ codeCode }) => codeCode);
        // A certificate that begins with 9 marks a unit, which decides the type of the certificate
        // and of the policy.
        const isUnit = certificate.startsWith('9');
        const record = {
          reservationNo: number,
          comcode: '32083200',
          ...Object.fromEntries(areas.map((code, index) => [`administration${index + 1}`, code])),
          appliname: name,
          identifytype: isUnit ? '73' : '01',
          identifytypename: nameOf('IdentifyType', isUnit ? '73' : '01'),
          identifynumber: certificate,
          mobile,
          classcode: risk.slice(0, 2),
          riskcode: risk,
          businesstype1: riskOf(risk)!.businessType,
          policytype: isUnit ? '39' : '02',
          subjectMatterLists: riskOf(risk)!.coverages.slice(0, 1),
          sumquantity: Number(count),
          payMode: '2',
          origin: office ? 'PC' : 'APP',
        };
        return [number, record];
      }),
  );

/** Keeps a record under its number, in place of what was there. */
export function keepRecord(
  state: State,
  user: User,
  reservationNo: string,
  record: Record<string, string>,
): void {
  // The number and the origin come after the spread, so the request can't override them. An office
  // left empty falls back to the user's first institution. Replacing a record keeps its place in
  // the map, and so in the list.
  state.temporaryRecords.set(reservationNo, {
    ...record,
    reservationNo,
    comcode: record.comcode || user.institutions[0]!.comCode,
    riskcode: record.riskcode ?? '',
    appliname: record.appliname ?? '',
    origin: 'APP',
  });
}

/**
 * The number is the current time in milliseconds, counted up while it is taken, so two saves in
 * the same millisecond still get different numbers.
 */
function newNumber({ temporaryRecords }: State): string {
  let last = Date.now();
  while (temporaryRecords.has(`T${last}`)) last++;
  return `T${last}`;
}

/** With the names of its codes, as the list shows it. */
function rowOf(record: TemporaryRecord) {
  const code = (level: number) => record[`administration${level}`] as string | undefined;
  // Finds the deepest level that has a code; 0 means that the record names no area at all.
  const depth = [5, 4, 3, 2, 1].find(code) ?? 0;
  // Codes are cut to the length of their level before the path is looked up: 320832101000 at level
  // 4 becomes 320832101.
  const areas = depth ? pathTo(code(depth)!.slice(0, [2, 4, 6, 9, 12][depth - 1])) : [];
  const nameOfCode = (codeType: string, key: string) => nameOf(codeType, record[key] as string);
  return {
    ...record,
    ...Object.fromEntries(
      areas.map(({ codecname }, index) => [`administrationname${index + 1}`, codecname]),
    ),
    classname: nameOfCode('ClassCodeType', 'classcode'),
    riskname: riskOf(record.riskcode)?.base.riskcname,
    policytypename: nameOfCode('InsuredMethod', 'policytype'),
    businesstype1name: nameOfCode('BusinessType', 'businesstype1'),
    limitFlag: true,
  };
}

export const temporaryRecordEndpoints: Endpoints = {
  'POST /api/v1/insurance/public/certificateOfCertificateSave': ({ body, state, user }) => {
    if (!body.riskcode) return refuse('险种代码不能为空');
    if (!body.appliname) return refuse('投保人名称不能为空');
    // A number is kept only if a record has it already. With an unknown one, such as that of a
    // deleted record, the save makes a new record under a new number.
    const isKnown = state.temporaryRecords.has(body.reservationNo);
    const reservationNo = isKnown ? body.reservationNo : newNumber(state);
    keepRecord(state, user, reservationNo, body);
    return { reservationNo };
  },

  'POST /api/v1/insurance/public/certificateOfCertificateCheckList': ({ body, state }) => {
    // The office must match exactly, while name and number may match in part, and leaving them out
    // doesn't narrow the search. A map keeps the order of insertion, so reversing it puts the
    // newest records first.
    const found = [...state.temporaryRecords.values()]
      .filter(
        ({ comcode, appliname, reservationNo }) =>
          comcode === body.comCode &&
          appliname.includes(body.appliname ?? '') &&
          reservationNo.includes(body.reservationNo ?? ''),
      )
      .reverse();
    // The class in the request is a template's code such as T01, not the two digits of a risk's
    // class. The counts by class are taken from everything found, so choosing one class doesn't
    // change the counts of the others.
    const ofTemplate = (template: string) =>
      found.filter(({ riskcode }) => riskOf(riskcode)?.base.templatecode === template);
    const shown = body.classcode ? ofTemplate(body.classcode) : found;
    return {
      certificateOfCertificateSmallVoList: pageOf(shown, body.page, body.pagesize).content.map(
        rowOf,
      ),
      page: body.page,
      pagesize: body.pagesize,
      total: found.length,
      class31: ofTemplate('T01').length,
      class32: ofTemplate('T02').length,
      class33: ofTemplate('T03').length,
    };
  },

  'POST /api/v1/insurance/public/proposalDelete/findProposalDelete': ({ body, state }) => {
    const numbers: string[] = body.proposalDeleteReqDtoList.map(
      ({ proposalno }: { proposalno: string }) => proposalno,
    );
    // All numbers are checked before anything is removed, so one unknown number leaves every
    // record in place.
    if (!numbers.every((number) => state.temporaryRecords.has(number))) {
      return refuse('暂存单不存在或已删除');
    }
    for (const number of numbers) state.temporaryRecords.delete(number);
    // Photos and plots refer to a record by its number and go with it. The photos become a new
    // array, so a reference to the old one still shows them.
    state.photos = state.photos.filter(({ businessno }) => !numbers.includes(businessno));
    // Deleting the current entry while looping over a map is allowed and skips none of the others.
    for (const [code, { beforePolicyNum }] of state.plots) {
      if (numbers.includes(beforePolicyNum)) state.plots.delete(code);
    }
    return {};
  },
};
