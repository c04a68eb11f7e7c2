import { CustomerType } from '@/model/workbench/policyTasks/customer/customer_type';
import { useScreenState } from '@/provider/screen_state';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { StepEditor } from '@/widgets/controls/step_editor';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { CustomerBankinfoPage } from './customer_bankinfo_page';
import { CustomerBaseinfoPage } from './customer_baseinfo_page';
import { CustomerLandPage } from './customer_land_page';
import { CustomerMainPageState } from './customer_main_page_state';

/** The editor of a farmer: who they are, their bank account, and what they can insure. */
export default function CustomerMainPage() {
  const state = useScreenState(CustomerMainPageState);
  const { step, steps, farmer, type } = state;
  return (
    <main className="page">
      <WYXAppBarWidget title={`农户信息(${type === CustomerType.person ? '个人' : '企业'})`} />
      {state.hasFailed && (
        <ProductSearchNoContentPage message="农户信息加载失败" onRetry={() => state.load()} />
      )}
      {farmer && (
        <StepEditor
          steps={steps}
          current={step}
          onStep={state.goTo}
          actions={
            <>
              {step > 0 && (
                <PrimaryButton outlined text="上一步" onPressed={() => state.goTo(step - 1)} />
              )}
              <PrimaryButton
                text={step < steps.length - 1 ? '下一步' : '保存'}
                onPressed={() => state.next()}
              />
            </>
          }
        >
          {step === 0 && (
            <CustomerBaseinfoPage type={type} farmer={farmer} onChanged={state.settle} />
          )}
          {step === 1 && <CustomerBankinfoPage farmer={farmer} />}
          {step === 2 && <CustomerLandPage farmer={farmer} firstTab={state.firstTab} />}
        </StepEditor>
      )}
    </main>
  );
}
