// What a farmer insures on a proposal: single plots, or whole herds.
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import {
  type Choosable,
  CustomerForestTargetDto,
  CustomerTargetDto,
} from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { TemplateCode } from '@/model/workbench/policyTasks/template_code';
import { useScreenState } from '@/provider/screen_state';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { CommonLabel } from '@/widgets/controls/common_label';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSelectedWidget } from '@/widgets/controls/wyx_selected_widget';
import { areaField, forestFields, herdFields, plotFields } from '../target_fields';
import { TargetRows } from '../target_rows';
import css from './land_selected_page.module.css';
import { LandSelectedPageState, type TargetChoice } from './land_selected_page_state';

/** Lets the user choose; nothing when the user leaves without a choice. */
export function chooseTargets(choice: TargetChoice) {
  const screen = new ScreenRoute('', () => <LandSelectedPage {...choice} />);
  return RouterUtil.push(screen) as Promise<CustomerTargetDto[] | undefined>;
}

const labels: Record<string, string> = { T02: '养殖险', T03: '森林险' };

function LandSelectedPage(choice: TargetChoice) {
  const state = useScreenState(LandSelectedPageState, choice);
  const { answer: targets, hasFailed } = state;
  const isHerd = choice.templateCode === TemplateCode.herds;
  return (
    <div className="page">
      <WYXAppBarWidget title={`选择标的(${labels[choice.templateCode] ?? '种植险'})`} />
      <main className={css.list}>
        {hasFailed && <ProductSearchNoContentPage message="加载失败" />}
        {targets?.length === 0 && (
          <ProductSearchNoContentPage message="该农户暂无符合本次投保险种、行政区划的标的信息。如需投保，可新增符合条件的标的。" />
        )}
        {targets?.map((target, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: targets keep their places
          <section key={index}>
            {!isHerd && (
              <CommonLabel.common_14_333_18 title="投保行政区划" value={target.administration} />
            )}
            {target.parts.map((part, line) => (
              <WYXSelectedWidget
                // biome-ignore lint/suspicious/noArrayIndexKey: plots keep their places
                key={line}
                isSelected={state.isChosen(part)}
                onTap={() => state.toggle(part)}
              >
                {!isHerd && <h2 className={css.number}>NO.{index + 1}</h2>}
                <Part part={part} />
              </WYXSelectedWidget>
            ))}
          </section>
        ))}
      </main>
      <BottomBar>
        {targets?.length === 0 ? (
          <>
            <PrimaryButton outlined text="选择其他农户" onPressed={() => RouterUtil.pop()} />
            <PrimaryButton text="新增标的" onPressed={() => state.add()} />
          </>
        ) : (
          <>
            <PrimaryButton outlined text="取消" onPressed={() => RouterUtil.pop()} />
            {hasFailed ? (
              <PrimaryButton text="重试" onPressed={state.load} />
            ) : (
              <PrimaryButton text="确定" enable={!!targets} onPressed={() => state.confirm()} />
            )}
          </>
        )}
      </BottomBar>
    </div>
  );
}

function Part({ part }: { part: Choosable }) {
  if (part instanceof CustomerTargetDto) {
    return <TargetRows target={part} fields={[areaField, ...herdFields]} />;
  }
  if (part instanceof CustomerForestTargetDto) {
    return <TargetRows target={part} fields={forestFields} />;
  }
  return <TargetRows target={part} fields={plotFields} />;
}
