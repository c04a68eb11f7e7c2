// Every address of the gateway, and of the insurer's own web pages, under one name each.
import { settings } from '@/platform/settings';
import { Env } from './env';

const paths = {
  // Shared services
  SAVE_OFFLINE: '/api/v1/insurance/public/certificateOfCertificateSaveOffline',
  CHECK_BLOCK: '/api/v1/insurance/public/checkUserAndBlockRegional',
  GET_ADMINISTRATIONS: '/api/v1/insurance/public/getAdministrations',
  UPLOADIMG: '/api/v1/insurance/public/uploadImage',
  BURIAL_POINT:
    '/api/v1/open-app-manage/operation-strategy-monitor/auth/customBurialPoint/saveCustomBurialPointInfo',
  CONFIG_LIST: '/api/v1/public/config/getConfigList',
  QUERY_INSURE_AREA: '/temp/api/v1/insurance/autoMobile/getByCodeTypeAndUpperCode',
  FILE_UPLOAD: '/temp/api/v1/insurance/public/file/upload',
  /** A file's id follows. */
  FILE_VIEW: '/temp/api/v1/insurance/public/file/view/',
  QUERY_MORE_DICTIONARY: '/temp/api/v1/insurance/public/getByMoreCodeType',
  QUERY_DICTIONARY_BY_CODETYPE: '/temp/api/v1/insurance/public/getCodeType',
  GET_LOCATION: '/temp/api/v1/insurance/public/map/reGeo',
  QUERY_DATA_DICTIONARY: '/temp/api/v1/public/dictionary/queryByCodeTypeAndCodeCodeAndRiskCode',
  IDENTIFICATION_CARDS: '/temp/api/v1/public/ocr/getPositiveIdentityCardsAndUpload',
  IDENTIFICATION_CARDS_RE: '/temp/api/v1/public/ocr/oppositeIdentityCardsAndUpload',

  // Sign-in, user and home
  SEND_MESSAGE: '/api/v1/base/public-base-tools/captcha/genSmsCaptcha',
  CAPTCHA_GEN_IMG: '/api/v1/insurance/public/captcha/genImg',
  HOME_INFORMATION: '/api/v1/insurance/public/general/notification/queryNoticeByNowDate',
  LOGIN_XIEBAO: '/api/v1/open/open-tenant-center/peasant/CoInsuranceOfficer/login',
  QUERY_USER: '/api/v1/public-auth/public-base-account/auth/user/findPrpdUserByToken',
  CHECK_CODE: '/api/v1/public-auth/public-base-account/user/checkUserCodeAndCaptcha',
  MODIFY_PASSWORD_XIEBAO: '/api/v1/public-auth/public-base-account/user/modifyPassword',
  QUERY_COM_GRADE: '/temp/api/v1/insurance/agriculture/getComGradesList',
  FIND_MENU: '/temp/api/v1/insurance/public/authority/findLoginComGradesUtiMenu',
  LOGIN: '/temp/api/v1/insurance/public/commonLogin',
  HOME_INFORMATION_DETAIL: '/temp/api/v1/insurance/public/trace',
  MODIFY_PASSWORD_NOTOKEN: '/temp/api/v1/public/account/resetPassword',
  MODIFY_PASSWORD: '/temp/api/v1/public/user/modifyPassword',

  // Proposals, products, rates and files
  QUERYAPPHOUSEHOLDDETAILINFO:
    '/api/v1/agriculture/household/auth/prptvirturlitem/queryAppHouseHoldDetailInfo',
  QUERYHOUSEHOLD: '/api/v1/agriculture/household/auth/prptvirturlitem/queryAppHouseHoldList',
  CHECKPROLICYNO: '/api/v1/agriculture/policy/auth/renewpolicy/queryReNewPolicy',
  QUERY_ALLSPECIAL:
    '/api/v1/agriculture/product/auth/prpdclause/queryAllSpecialByRiskcodeAndComcode',
  RISK_DETAIL_NEW: '/api/v1/agriculture/product/auth/prpdrisk/queryRiskInfo',
  CANCEL_PROPOSAL:
    '/api/v1/agriculture/proposal/auth/beUnderwrittenCancel/findBeUnderwrittenCancel',
  FOURCHECK: '/api/v1/agriculture/proposal/auth/getResponseData',
  CHECKPROPOSALNO: '/api/v1/agriculture/proposal/auth/proposal/checklinkedProposalNo',
  SUBMIT_UNDERWRITTEN: '/api/v1/agriculture/proposal/auth/proposal/submitUnderwrittenQuery',
  DELETEPROPOSAL: '/api/v1/agriculture/proposal/auth/proposalDelete/findProposalDelete',
  QUERYAGREEMENT: '/api/v1/insurance-sales-query/insurance-sales/auth/agreement/query',
  GETAGENTBYCOMAGENTTYPE:
    '/api/v1/insurance-sales-query/insurance-sales/auth/prpdAgent/getAgentByComCodeAndAgentType',
  AGRICULTURALTREE: '/api/v1/insurance/public/companyall/agriculturalTree',
  QUERYCONFIG: '/api/v1/insurance/public/prpdconfigassist/checkConfigForAgrInsurance',
  ALL_RISKS: '/api/v1/insurance/public/prpdrisk/findAllRiskInformation',
  CHANGEPRPLIMG: '/api/v1/insurance/public/prplcertifyimg/changePrplcertifyimgPageList',
  CHANGEMATERIATYPE: '/api/v1/insurance/public/prpmaterial/changeMaterialType',
  FINDPRPDCODE: '/api/v1/proposal-agriculture/product/auth/prpdcode/queryByPrpdCode',
  FILE_QUERY: '/api/v1/proposal/public/queryPrpmaterialByConditionGis',
  FINDPRPDUSER: '/api/v1/public-auth/public-base-account/auth/user/findPrpDUserByCondition',
  PREMIUM_VAT_CALCULATE: '/temp/api/v1/insurance/agriculture/premiumvat/vatCalculate',
  QUERY_INSURE_INFO: '/temp/api/v1/insurance/agriculture/proposal/queryProposalList',
  SAVE_PROPOSAL: '/temp/api/v1/insurance/agriculture/proposal/saveProposal',
  QUERY_SUBSITY: '/temp/api/v1/insurance/agriculture/prpdallowance/queryByComCode',
  GET_RISK: '/temp/api/v1/insurance/agriculture/prpdrisk/getRiskByTemplateCodeValid',
  FILE_SAVE: '/temp/api/v1/insurance/agriculture/prpmaterial/savePrpmaterial',
  QUERY_PROPOSA_DETAIL: '/temp/api/v1/insurance/agriculture/prptmain/queryProposalMainDetail',
  SAVE_HOUSEHOLD_REDIS: '/temp/api/v1/insurance/agriculture/prptvirturlitem/savehouseholdRedis',
  QUERY_RENEWAL_INSURANCE: '/temp/api/v1/insurance/agriculture/queryPolicyInfoByPolicyNo',
  QUERY_PRODUCTKIND_BY_RISKCODE:
    '/temp/api/v1/insurance/agriculture/queryProductKindListByRiskCode',
  RISK_LEVEL_INSURE: '/temp/api/v1/insurance/agriculture/riskLevel/queryRiskLevelByInsuredCode',
  QUERY_SHORT_RATE: '/temp/api/v1/insurance/nonAutoMobile/shortRate/getShortRate',
  QUER_PRP_LCERTIFY_IMG: '/temp/api/v1/insurance/public/prplcertifyimg/queryPrplcertityimgPageList',

  // Farmer register
  DELETE_CUSTOMER: '/api/v1/agriculture/household/auth/customerInfo/deleteAppCustomerInfo',
  QUERY_CUSTOMERINFO: '/api/v1/agriculture/household/auth/customerInfo/queryAppCustomerInfo',
  QUERY_CUSTOMER_LIST: '/api/v1/agriculture/household/auth/customerInfo/queryAppListCustomer',
  QUERYCUSTOMERTARGETINFO:
    '/api/v1/agriculture/household/auth/customerInfo/queryCustomerTargetInfo',
  SAVE_CUSTOMER: '/api/v1/agriculture/household/auth/customerInfo/saveAppCustomerInfo',
  QUERY_HISTORY_CUSTOMER:
    '/api/v1/agriculture/household/nauth/customerInfo/queryHistoryCustomerInfo',
  QUERY_CUSTOMERS: '/api/v1/insurance/public/prptmain/queryCustomersInfo',

  // Underwriting
  QUERY_RISK_INFORMATION_NEW: '/api/v1/agriculture/proposal/auth/prptmain/reinsQueryDanger',
  QUERY_EXCEPTION: '/api/v1/agriculture/riskmanagement/auth/mgUtilsApi/queryExceptionInfo',
  QUERY_SUBMITINFO:
    '/api/v1/insurance/agriculture/policy/selfpremiumcontrol/querySubmitproposalagriByPK',
  RECEIVE_ORABANDONTASK: '/api/v1/insurance/nonAutoMobile/operateTask/receiveOrAbandonTask',
  SUBMIT_UNDERWRITING_TREATMENT:
    '/api/v1/insurance/public/insurance-non-vehicle-underwriting/underwritingSubmitAgri',
  SUBMIT_UNDERWRITING_TREATMENT_NEW:
    '/api/v1/underwriting/insurance-non-vehicle-underwriting/auth/insurance-non-vehicle-underwriting/newUnderWriting/newUnderWritingSubmit',
  UNDERWRITING_MANAGEMENT_LIST:
    '/temp/api/v1/insurance/nonAutoMobile/AgricultureUnderwritingTasksQuery/queryTasks',
  UNDERWRITING_MANAGEMENT_INFO:
    '/temp/api/v1/insurance/nonAutoMobile/insurance-non-vehicle-underwriting/queryAgricultureUnderwritingInfo',
  INCLUDE_SUBORDINATES: '/temp/api/v1/insurance/nonAutoMobile/queryTask/queryLevelInfo',
  QUERY_RISK_INFORMATION: '/temp/api/v1/insurance/public/reins/queryDangerUnitByCondition',

  // Inspection, SMS verification and publicity
  QUERY_CHECK_ASSISTANTS: '/api/v1/insurance/public/proposal/getStandardlList',
  QUERY_LIST_TO_VERIFICATION:
    '/temp/api/v1/insurance/agriculture/agrielecplatform/queryListToVerification',
  GET_ISSUE_CODE: '/temp/api/v1/insurance/agriculture/business/getIssueCode',
  SAVE_ISSUE_CODE: '/temp/api/v1/insurance/agriculture/business/saveIssueCode',
  PUBLICITY_PROCESSING:
    '/temp/api/v1/insurance/agriculture/ciagrinsurepublicityresponse/getInsurePublicity',
  QUERY_READ_RECORD:
    '/temp/api/v1/insurance/agriculture/ciagrinsurepublicityresponse/getReadrecordByProposalno',
  PUBLIC_OBJECTION:
    '/temp/api/v1/insurance/agriculture/ciagrpublicityquestion/queryByPublicityNumber',
  QUERY_CHECK_ASSISTANTS_PERSON_DETAIL:
    '/temp/api/v1/insurance/agriculture/prptmainstandardsub/querystanddetail',
  PUBLIC_INQUIRY_LIST: '/temp/api/v1/insurance/agriculture/publicity/findPublicityList',

  // Policies, temporary records and premium orders
  CLOSE_PREMIUM: '/api/v1/insurance/agriculture/policy/selfpremiumcontrol/closeWaitPayInfo',
  QUERY_QRCODE: '/api/v1/insurance/agriculture/policy/selfpremiumcontrol/getScanCodeImgAgri',
  QUERY_RECORDS: '/api/v1/insurance/agriculture/policy/selfpremiumcontrol/paymentRecordsQuery',
  QUERY_PREMIUMSLIST:
    '/api/v1/insurance/agriculture/policy/selfpremiumcontrol/selfOrderControlForApp',
  TEMPORARY_LIST: '/api/v1/insurance/public/certificateOfCertificateCheckList',
  TEMPORARY_SAVE: '/api/v1/insurance/public/certificateOfCertificateSave',
  CHECK_ADMINIST: '/api/v1/insurance/public/checkAdministrative',
  TEMPORARY_DELETE: '/api/v1/insurance/public/proposalDelete/findProposalDelete',
  ONE_CLICK_RENEWAL: '/temp/api/v1/insurance/agriculture/policy/queryContinuumPolicyList',
  QUERY_POLICY_DETAIL: '/temp/api/v1/insurance/agriculture/policy/queryPolicyDetail',
  QUERY_POLICY_LIST: '/temp/api/v1/insurance/agriculture/policy/queryPolicyList',

  // Claim queries
  QUICK_CHECK: '/api/v1/claim-agriculture/claimadjustment/auth/quickClaim/checkExistence',
  FINDDAMAGECOUNT: '/api/v1/insurance/public/damageCount/findDamageCount',
  FINDDAMAGEHISTORY: '/api/v1/insurance/public/damageHistory/findDamageHistory',
  QUERY_CLAIM_LIST: '/temp/api/v1/insurance/agriculture/claimtoapp/queryClaimToApp',
  QUERYCLAIM: '/temp/api/v1/insurance/agriculture/prplclaim/queryByPK',
  QUERY_COMPENSATE: '/temp/api/v1/insurance/agriculture/prplclaimlosstrace/queryCompensateAmount',
  QUERY_REPORT_DETAIL_INFO: '/temp/api/v1/insurance/agriculture/registQueryApi/queryRegist',

  // Claim registration
  FILINGCASE_CANCEL: '/api/v1/claim-agriculture/claiminvestigation/auth/prplclaim/submitCancel',
  QUERYTOCLAIM: '/api/v1/insurance/agriculture/prpcvirturlitem/queryToClaim',
  QUERYPOLICYINFO: '/api/v1/insurance/public/endorse/queryTheLatestPolicyInfo',
  QUERYBYCLAIMNO: '/api/v1/insurance/public/prplclaim/queryByClaimNo',
  FILINGCASE_LIST: '/api/v1/insurance/public/prplclaim/queryClaimList',
  SAVECLAIMINFO: '/api/v1/insurance/public/prplclaim/saveClaimInfo',
  QUERYLOSSLIST: '/api/v1/insurance/public/prplclaimloss/queryClaimLossList',
  QUERYPRPLMESSAGE: '/api/v1/insurance/public/prplmessage/queryPrplmessage',
  QUERYTEXT: '/api/v1/insurance/public/prplregisttext/queryTextByRegistnoAndTexttype',
  QUERYHOUSEINFO: '/api/v1/insurance/public/prplvirturlitem/queryHouseholdinfoByCompensateNo',
  FINDWORKFLOWLIST: '/api/v1/insurance/public/swflog/findWorkFlowList',
  CLAIM_SITUATION_RECORD: '/temp/api/v1/insurance/agriculture/prplmessage/queryPrplmessageList',

  // Field survey
  FINDADVICEREAREASON: '/api/v1/insurance/agriculture/adviceReason/findAdviceReason',
  CATASTROPHE: '/api/v1/insurance/public/catastrophe/catastropheCodeByAreaAndTime',
  FINDADVICEREAREASON_NEW: '/api/v1/insurance/public/catastrophe/findAllCatastropheRiskCause',
  QUERY_DELETE_FILE: '/api/v1/insurance/public/prplcertifyimg/deletePrplcertityimgPageList',
  SAVEIMGLIST: '/api/v1/insurance/public/prplcertifyimg/savePrplcertifyImgList',
  QUERY_LOSS: '/api/v1/proposal/public/getItemdetailListGis',
  QUERY_INSURED_INFO: '/temp/api/v1/insurance/agriculture/policy/queryInsuredInfoToClaimApp',
  QUERY_DETIAL_INFO: '/temp/api/v1/insurance/agriculture/prplcheck/queryCheckByRegistNo',
  SAVE_CHECK_INFO: '/temp/api/v1/insurance/agriculture/prplcheck/saveCheckInfoToApp',

  // Loss adjustment
  CANCELADJUST: '/api/v1/claim-agriculture/claimadjustment/auth/adjustment/cancelAjustment',
  QUERYADJUSTPAYMENT:
    '/api/v1/claim-agriculture/claimadjustment/auth/prplclaimpayment/queryAdjustPayment',
  QUERYPAGEINFO: '/api/v1/claim-agriculture/claimadjustment/auth/prplclaimpayment/queryPageInfo',
  SAVEPAYMENT:
    '/api/v1/claim-agriculture/claimadjustment/auth/prplclaimpayment/savePrplclaimpaymentByPaymenttype',
  QUERY_PREHOUSEHOLD:
    '/api/v1/claim-agriculture/claimcollection/auth/queryprepayhousedold/queryPrepayHouseholdPage',
  TAKEUPADJUST: '/api/v1/insurance/public/AjustmentWorkFlowApi/takeUpTaskForAdjust',
  JUDGEAGRICASE: '/api/v1/insurance/public/JudgeNewAgriCaseApi/judgeNewAgriCase',
  CHECKADJUSTMENT: '/api/v1/insurance/public/adjustment/checkAdjustment',
  CHECKPUB: '/api/v1/insurance/public/adjustment/checkpublicityforapp',
  QUERYADJUSTMENTLIST: '/api/v1/insurance/public/adjustment/queryAdjustmentAllList',
  QUERYADJUSTMENTBASIC: '/api/v1/insurance/public/adjustment/queryAdjustmentBasic',
  QUERY_ADJUSTOMENT_REPORT: '/api/v1/insurance/public/adjustment/queryAdjustmentReport',
  SAVEAJUSTMENT: '/api/v1/insurance/public/adjustment/saveAdjustment',
  UPLOADCLAIMPUB: '/api/v1/insurance/public/guangdong/uploadClaimPublicity',
  QUERYPAIDFEE: '/api/v1/insurance/public/prplcharge/queryPaidFee',
  FORMPAIDLOSS: '/api/v1/insurance/public/prplloss/formPaidLoss',
  QUERYPAIDLOSS: '/api/v1/insurance/public/prplloss/queryPaidLoss',
  QUERY_HOUSEHOLD_LIST:
    '/api/v1/insurance/public/querycompensatehousehold/queryCompensateHouseholdList',

  // Claim approval
  SAVE_APPROVAL_INFO_CHECK: '/api/v1/claim-agriculture/claimassessment/auth/claimInfo/claim',
  ACTUAL_CLAIM_CHECK: '/api/v1/claim-agriculture/claimassessment/auth/claimInfo/claimCheck',
  CLAIM_LOSSAVE: '/api/v1/claim-agriculture/claimassessment/auth/claimInfo/claimLossSave',
  CLAIM_LOSSCHECK: '/api/v1/claim-agriculture/claimassessment/auth/claimInfo/lossCheck',
  REGIST_CANCLE: '/api/v1/claim-agriculture/claimassessment/auth/claimInfo/registCancleCheck',
  REGIST_CANCLE_SAVE: '/api/v1/claim-agriculture/claimassessment/auth/claimInfo/registCancleSave',
  REOPEN_CHECK: '/api/v1/claim-agriculture/claimassessment/auth/claimInfo/reopenCheck',
  REOPEN_CHECK_SAVE: '/api/v1/claim-agriculture/claimassessment/auth/recase/saveApproval',
  CLAIM_SEIZE: '/api/v1/claim-agriculture/claimcollection/auth/seizeSeat/seize',
  AUDIT_LEVEL_QUERY: '/api/v1/claim-agriculture/claimcollection/utiuwlevel/queryLevelInfo',
  SAVE_APPROVAL_INFO: '/api/v1/insurance/agriculture/approvalInfo/save',
  CLIAM_QUERY_LEVEL_INFO: '/api/v1/insurance/public/claimlevelInfo/queryLevelInfo',
  CLAIM_RECASEQUERY: '/api/v1/insurance/public/recase/query',
  ABANDON_MISSION: '/temp/api/v1/insurance/agriculture/abandonMission/abandon',
  CLAIM_POLICY_INFO: '/temp/api/v1/insurance/agriculture/actualCompensate/queryPolicyInfo',
  SAVE_CLAIM_INFO: '/temp/api/v1/insurance/agriculture/actualCompensate/save',
  QUERY_APPLICATION_INFO:
    '/temp/api/v1/insurance/agriculture/changeApplication/queryApplicationInfo',
  SAVE_APPLICATION_INFO: '/temp/api/v1/insurance/agriculture/changeApplication/saveApplication',
  QUERY_MODIFICATION_LIST: '/temp/api/v1/insurance/agriculture/downRevision/getPersonList',
  SAVE_MODIFICATION_INFO: '/temp/api/v1/insurance/agriculture/downRevision/saveDownRevision',
  QUERY_CLAIM_RISK_INFORMATION: '/temp/api/v1/insurance/agriculture/filingAudit/queryRisk',
  SAVE_SUBMIT_INFO: '/temp/api/v1/insurance/agriculture/submitUpper/saveSubmitUpper',
  FIND_WORK_FLOW_LIST: '/temp/api/v1/insurance/agriculture/swflog/findWorkFlowList',
  CLAIM_CHECKING_QUERY: '/temp/api/v1/insurance/agriculture/undwrtTask/query',
  CLAIM_APPROVE_INFO: '/temp/api/v1/insurance/public/actualCompensate/query',

  // Compensation inquiry
  QUERY_COMPENSATE_REPORT_INFO:
    '/temp/api/v1/insurance/agriculture/adjustment/queryAdjustmentReport',
  QUERY_COMPENSATE_HISTORY_INFO: '/temp/api/v1/insurance/agriculture/approvalInfo/queryList',
  QUERY_COMPENSATE_LIST: '/temp/api/v1/insurance/agriculture/claimtoapp/queryClaimDetailListToApp',
  QUERY_COMPENSATE_CENGAGE_INFO: '/temp/api/v1/insurance/agriculture/policy/queryCengageToClaimApp',
  QUERY_COMPENSATE_BASIC_INFO:
    '/temp/api/v1/insurance/agriculture/policy/queryPolicyDetailToClaimApp',
  QUERY_COMPENSATE_FEE_INFO: '/temp/api/v1/insurance/agriculture/prplcharge/queryPaidFeeToApp',
  QUERY_COMPENSATE_PAYMENT_INFO:
    '/temp/api/v1/insurance/agriculture/prplclaimpayment/queryPaymentListToApp',
  QUERY_COMPENSATE_CLAIM_SUMMARY_INFO:
    '/temp/api/v1/insurance/agriculture/prplcompensate/queryClaimSummaryToApp',
  QUERY_COMPENSATE_SUMPAY_INFO:
    '/temp/api/v1/insurance/agriculture/prplcompensate/querySumpayToApp',
  QUERY_COMPENSATE_PROCESS_INFO: '/temp/api/v1/insurance/agriculture/prplctext/queryPaidProcess',
  QUERY_COMPENSATE_DANGER_INFO:
    '/temp/api/v1/insurance/agriculture/prplregist/queryDangerInfoToApp',

  // Quick claims
  QUICK_DELETE_IMAGES:
    '/api/v1/claim-agriculture/claimadjustment/auth/quickClaim/deleteQuickcertityimgPage',
  QUICK_HISTORY: '/api/v1/claim-agriculture/claimadjustment/auth/quickClaim/queryAdjustInfo',
  QUICK_FAILREASON: '/api/v1/claim-agriculture/claimadjustment/auth/quickClaim/queryAutoErrorMsg',
  QUICK_IMAGES:
    '/api/v1/claim-agriculture/claimadjustment/auth/quickClaim/queryPrplQuickcertityimgApp',
  QUICK_QUERY: '/api/v1/claim-agriculture/claimadjustment/auth/quickClaim/queryQuickClaim',
  QUICK_LIST: '/api/v1/claim-agriculture/claimadjustment/auth/quickClaim/quickClaimQuery',
  QUICK_SAVE: '/api/v1/claim-agriculture/claimadjustment/auth/quickClaim/saveQuickClaim',
  QUICK_WORKFLOW:
    '/api/v1/claim-agriculture/claimadjustment/auth/quickClaim/saveQuickClaimWorkFlow',
  QUICK_SAVE_IMAGES:
    '/api/v1/claim-agriculture/claimadjustment/auth/quickClaim/saveQuickPrplcertifyImg',
  QUICK_GIVEUP: '/api/v1/claim-agriculture/claimadjustment/auth/quickClaim/updateValidStatus',
} as const;

/** The calls that change what lists show. */
export const changes = [
  'SAVE_OFFLINE',
  'CANCEL_PROPOSAL',
  'SUBMIT_UNDERWRITTEN',
  'DELETEPROPOSAL',
  'SAVE_PROPOSAL',
  'CHANGEPRPLIMG',
  'CHANGEMATERIATYPE',
  'FILE_SAVE',
  'DELETE_CUSTOMER',
  'SAVE_CUSTOMER',
  'RECEIVE_ORABANDONTASK',
  'SUBMIT_UNDERWRITING_TREATMENT',
  'SUBMIT_UNDERWRITING_TREATMENT_NEW',
  'GET_ISSUE_CODE',
  'SAVE_ISSUE_CODE',
  'PUBLICITY_PROCESSING',
  'CLOSE_PREMIUM',
  'TEMPORARY_SAVE',
  'TEMPORARY_DELETE',
  'FILINGCASE_CANCEL',
  'SAVECLAIMINFO',
  'QUERY_DELETE_FILE',
  'SAVEIMGLIST',
  'SAVE_CHECK_INFO',
  'CANCELADJUST',
  'SAVEPAYMENT',
  'TAKEUPADJUST',
  'SAVEAJUSTMENT',
  'UPLOADCLAIMPUB',
  'CLAIM_LOSSAVE',
  'REGIST_CANCLE_SAVE',
  'REOPEN_CHECK_SAVE',
  'CLAIM_SEIZE',
  'SAVE_APPROVAL_INFO',
  'ABANDON_MISSION',
  'SAVE_CLAIM_INFO',
  'SAVE_APPLICATION_INFO',
  'SAVE_MODIFICATION_INFO',
  'SAVE_SUBMIT_INFO',
  'QUICK_DELETE_IMAGES',
  'QUICK_SAVE',
  'QUICK_WORKFLOW',
  'QUICK_SAVE_IMAGES',
  'QUICK_GIVEUP',
] as const satisfies readonly (keyof typeof paths)[];

export type Change = (typeof changes)[number];

/** Where the gateway takes a change. */
export const pathOf = (change: Change): string => paths[change];

const pages = {
  OVK_COMPLAINT_URL: '/app/common/activity/#/vlqComplaint',
  PROPOSAL_URL: '/app/proposal/fieldline-web/apps/#/operationSummary',
  /** The report number follows. */
  FACE_RECOGNITION: '/app/proposal/fieldline-web/apps/#/face/face?registno=',
  /** The service agreement. */
  CLAUSE_URL: '/app/proposal/fieldline-web/apps/#/clause',
} as const;

/** The outside map-data service. A county's code follows, or a package's file id. */
const maps = {
  GIS_TOWNS: '/jssc_data/outNoEncrypt/get-county-cascading-menu/',
  GIS_OUTLINE: '/jssc_data/outNoEncrypt/get-bound-by-pac/',
  GIS_PACKAGE: '/jssc_data/storage/resumeDownload/',
} as const;

type Name = keyof typeof paths | keyof typeof pages | keyof typeof maps;
type Addresses = { readonly [name in Name]: string };

/** Getters, since the environment may change while the application runs. */
function addresses(table: Record<string, string>, base: () => string): PropertyDescriptorMap {
  return Object.fromEntries(
    Object.entries(table).map(([name, path]) => [name, { get: () => base() + path }]),
  );
}

const base = {
  /** The running environment's gateway, which our own server forwards to. */
  get TEST_OPEN_URL() {
    return location.origin + Env.choose('', '/uat', '/test');
  },
  /** The insurer's web pages live at an address of their own, away from our storage. */
  get WEB_URL() {
    const { production, uat, test } = settings.webUrl;
    return Env.choose(production, uat, test) || base.TEST_OPEN_URL;
  },
  /** The acre-measuring page at a position. */
  getUrl: (latitude: string, longitude: string) =>
    `${base.WEB_URL}/app/agriculture/ovk-map/#/?APP=1&latitude=${latitude}&longitude=${longitude}`,
};

export const Api = Object.defineProperties(base, {
  ...addresses(paths, () => base.TEST_OPEN_URL),
  ...addresses(pages, () => base.WEB_URL),
  // Our own server forwards to it, and alone knows its access token.
  ...addresses(maps, () => `${location.origin}/gis-data`),
}) as typeof base & Addresses;

/** What else does harm when it is done twice; no list shows it. */
const others = [
  'SEND_MESSAGE',
  'MODIFY_PASSWORD',
  'MODIFY_PASSWORD_NOTOKEN',
  'MODIFY_PASSWORD_XIEBAO',
] as const satisfies readonly (keyof typeof paths)[];

const isTo = (names: readonly (keyof typeof paths)[], address: string): boolean =>
  names.some((name) => Api[name] === address.split('?')[0]);

/** Whether a call to this address changes what lists show. */
export const isChange = (address: string): boolean => isTo(changes, address);

/** Whether a call to this address has to arrive once. */
export const mustBeOnce = (address: string): boolean => isTo([...changes, ...others], address);
