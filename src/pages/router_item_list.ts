// Every screen's path.
import type { RouterItem } from '@/controller/router/router_util';
// Every start leads to the main page; the others' code comes when they are opened.
import MainRoute from './main_page/main_page';

type Options = Partial<RouterItem> & Pick<RouterItem, 'page'>;

const route = (path: string, options: Options): RouterItem => ({
  path,
  parameter: 'none',
  needLogin: true,
  wrapInParent: true,
  ...options,
});

export const routerItemList: readonly RouterItem[] = [
  route('/', { needLogin: false, page: async () => ({ default: MainRoute }) }),
  route('/openurl/', {
    parameter: 'map',
    needLogin: false,
    page: () => import('./common/webview_plume_page'),
  }),
  route('/userLogin/', { needLogin: false, page: () => import('./user/user_login_page') }),
  route('/queryPolicy/', {
    watermark: true,
    page: () => import('./workBench/policyTasks/query_policy_main'),
  }),
  route('/policyInfoDetail/', {
    parameter: 'text',
    page: () => import('./workBench/policyTasks/policy_info_detail'),
  }),
  route('/customerCollection/', {
    watermark: true,
    page: () => import('./workBench/policyTasks/customer/customer_list_page'),
  }),
  route('/userInfoDetail/', { page: () => import('./user/user_info_widget') }),
  route('/modifePassword/', {
    parameter: 'text',
    page: () => import('./user/modif_password_page'),
  }),
  route('/forgotPassword/', { needLogin: false, page: () => import('./user/forgot_pwd_page') }),
  route('/oneKeyPolicy/', { page: () => import('./workBench/policyTasks/one_key_policy_main') }),
  route('/insureGuide/', {
    parameter: 'map',
    page: () => import('./workBench/policyTasks/insurance/insurance_guide_page'),
  }),
  route('/insureCopy/', {
    page: () => import('./workBench/policyTasks/insurance/insurance_copy_page'),
  }),
  route('/proposalDetail/', {
    parameter: 'map',
    wrapInParent: false,
    watermark: true,
    page: () => import('./workBench/policyTasks/insurance/insurance_detail_page'),
  }),
  route('/insureManage/', {
    page: () => import('./workBench/policyTasks/insurance/insurance_list_page'),
  }),
  route('/watermarkcamera/', {
    page: () => import('./workBench/commonTools/watermark_camera_page'),
  }),
  route('/surveyAssisant/', {
    watermark: true,
    page: () => import('./workBench/claimTasks/surveyAssisant/survey_page'),
  }),
  route('/surveyDetail/', {
    parameter: 'map',
    page: () => import('./workBench/claimTasks/surveyAssisant/survey_detail_page'),
  }),
  route('/newCheckItemAssis/', {
    watermark: true,
    page: () => import('./workBench/policyTasks/checkItemAssistant/check_standard_page'),
  }),
  route('/areaConvert/', {
    page: () => import('./workBench/commonTools/area_convert_page'),
  }),
  route('/ocrTool/', { page: () => import('./workBench/commonTools/ocr_tool_page') }),
  route('/compensateQuery/', {
    watermark: true,
    page: () => import('./workBench/claimTasks/compensateSurvey/compensate_query_main'),
  }),
  route('/compensateDetails/', {
    parameter: 'map',
    page: () => import('./workBench/claimTasks/compensateSurvey/compensate_details_main'),
  }),
  route('/publicInquiry/', {
    watermark: true,
    page: () => import('./workBench/policyTasks/publicInquiry/public_inquiry_main_page'),
  }),
  route('/underwitingManagement/', {
    watermark: true,
    page: () => import('./workBench/policyTasks/underwriting/underwriting_list_page'),
  }),
  route('/insuranceManagement/', {
    page: () => import('./workBench/policyTasks/insurance/insurance_menu_page'),
  }),
  route('/customer_main/', {
    parameter: 'map',
    page: () => import('./workBench/policyTasks/customer/customer_main_page'),
  }),
  route('/customer_ocr/', {
    page: () => import('./workBench/policyTasks/customer/customer_ocr_page'),
  }),
  route('/underwritingTreatment/', {
    parameter: 'map',
    watermark: true,
    page: () => import('./workBench/policyTasks/underwriting/underwriting_detail_page'),
  }),
  route('/notesVerification/', {
    page: () => import('./workBench/policyTasks/notesVerification/notes_verification_main'),
  }),
  route('/claimCheckListPage/', {
    watermark: true,
    page: () => import('./workBench/claimTasks/claimChecking/claim_checking_main_new_page'),
  }),
  route('/claimCheckingHandlePage/', {
    parameter: 'map',
    page: () => import('./workBench/claimTasks/claimChecking/claim_checking_detail_page'),
  }),
  route('/claimApplicationReassignment/', {
    parameter: 'map',
    page: () => import('./workBench/claimTasks/claimChecking/claim_application_reassignment'),
  }),
  route('/flowChartPage/', {
    parameter: 'map',
    page: () => import('./workBench/claimTasks/claimChecking/flow_chart_page'),
  }),
  route('/claimRecordsPage/', {
    parameter: 'map',
    page: () => import('./workBench/claimTasks/claimChecking/claim_records_page'),
  }),
  route('/previousApprovalOpinionsPage/', {
    parameter: 'map',
    page: () => import('./workBench/claimTasks/claimChecking/previous_approval_opinions_page'),
  }),
  route('/imageDataPage/', {
    parameter: 'map',
    page: () => import('./workBench/claimTasks/claimChecking/image_data_page'),
  }),
  route('/checkstandard_detail/', {
    parameter: 'map',
    page: () => import('./workBench/policyTasks/checkItemAssistant/check_standard_detail_page'),
  }),
  route('/temporary_page/', {
    watermark: true,
    page: () => import('./workBench/policyTasks/temporary/temporary_page'),
  }),
  route('/temporary_add/', {
    parameter: 'map',
    page: () => import('./workBench/policyTasks/temporary/temporary_add'),
  }),
  route('/gis_webview/', {
    parameter: 'map',
    wrapInParent: false,
    watermark: false,
    page: () => import('./workBench/commonTools/webview_gis_page'),
  }),
  route('/payment_manager/', { page: () => import('./workBench/payment/payment_manager_page') }),
  route('/off_line/', { page: () => import('./workBench/offline/offline_page') }),
  route('/offline_info/', {
    parameter: 'map',
    page: () => import('./workBench/offline/offline_info_page'),
  }),
  route('/offline_data/', { page: () => import('./workBench/offline/offline_data_page') }),
  route('/offline_detail/', {
    parameter: 'map',
    page: () => import('./workBench/offline/offline_detail_page'),
  }),
  route('/offline_finish/', { page: () => import('./workBench/offline/offline_finish_page') }),
  route('/downnload/', { page: () => import('./workBench/offline/download_page') }),
  route('/about_us/', { page: () => import('./user/about_us') }),
  route('/app_photo/', { page: () => import('./workBench/commonTools/album_page') }),
  route('/queryCustomer/', {
    parameter: 'text',
    page: () => import('./workBench/policyTasks/insurance/steps/query_customer_page'),
  }),
  route('/filing_case/', {
    watermark: true,
    page: () => import('./workBench/claimTasks/filingCase/filing_case_page'),
  }),
  route('/filing_case_detail/', {
    parameter: 'map',
    watermark: true,
    page: () => import('./workBench/claimTasks/filingCase/filing_case_detail_page'),
  }),
  route('/filing_case_result/', {
    parameter: 'map',
    page: () => import('./workBench/claimTasks/filingCase/filing_case_result_page'),
  }),
  route('/filing_process_records/', {
    parameter: 'map',
    page: () => import('./workBench/claimTasks/filingCase/process_records_page'),
  }),
  route('/adjustment_list/', {
    watermark: true,
    page: () => import('./workBench/claimTasks/adjustment/adjustment_list_page'),
  }),
  route('/adjustment_detail/', {
    parameter: 'map',
    watermark: true,
    page: () => import('./workBench/claimTasks/adjustment/adjustment_detail_page'),
  }),
  route('/adjustment_image/', {
    parameter: 'map',
    page: () => import('./workBench/claimTasks/adjustment/adjustment_image_page'),
  }),
  route('/insurance_farmer_page/', {
    parameter: 'map',
    page: () => import('./workBench/policyTasks/insurance/insurance_farmer_page'),
  }),
  route('/quick_claims/', {
    watermark: true,
    page: () => import('./workBench/claimTasks/quickClaims/quick_claims_main_page'),
  }),
  route('/quick_claims_detail/', {
    parameter: 'map',
    wrapInParent: false,
    page: () => import('./workBench/claimTasks/quickClaims/quick_claims_detail_page'),
  }),
  route('/quick_claims_image/', {
    parameter: 'map',
    page: () => import('./workBench/claimTasks/quickClaims/claim_images_page'),
  }),
];
