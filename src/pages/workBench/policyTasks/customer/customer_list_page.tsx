// The farmer register: to manage it, or to choose from it the households of a proposal.
import type { CSSProperties } from 'react';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { PageMode } from '@/model/workbench/policyTasks/customer/customer_type';
import { WYXRefresh } from '@/packages/wyx_refresh/wyx_refresh';
import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { NumExt } from '@/utils/num_ext';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ImageButton } from '@/widgets/controls/image_button';
import { ListCard } from '@/widgets/controls/list_card';
import { PagedList } from '@/widgets/controls/paged_list';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { WYXSelectedWidget } from '@/widgets/controls/wyx_selected_widget';
import css from './customer_list_page.module.css';
import { CustomerListPageState, countOf, type FarmerChoice } from './customer_list_page_state';

/** Lets the user choose farmers; nothing when the user leaves without a choice. */
export function chooseFarmers(choice: FarmerChoice) {
  const screen = new ScreenRoute('', () => <CustomerList {...choice} />);
  screen.watermark = true;
  return RouterUtil.push(screen) as Promise<CustomerListRespDto[] | undefined>;
}

export default function CustomerListPage() {
  return <CustomerList mode={PageMode.view} />;
}

function CustomerList(choice: FarmerChoice) {
  const state = useScreenState(CustomerListPageState, choice);
  const isView = choice.mode === PageMode.view;
  return (
    <div className="page">
      <WYXAppBarWidget title={isView ? '农户信息管理' : '选择农户'} />
      <WYXSearchBarWidget
        hintText="请输入客户姓名、证件号码、手机号"
        showSuffixSearch
        onSearch={state.search}
      />
      {state.isSelect && state.chosen.length > 0 && (
        <p className={css.chosen}>已选{state.chosen.length}条</p>
      )}
      <PagedList
        list={state.list}
        view={WYXRefresh}
        emptyText="未查询到符合条件的农户"
        draw={(farmer) =>
          isView ? (
            <ListCard
              actions={
                <>
                  <PrimaryButton
                    small
                    outlined
                    text="删除"
                    onPressed={() => state.delete(farmer)}
                  />
                  <PrimaryButton small text="修改" onPressed={() => state.modify(farmer)} />
                </>
              }
            >
              <Farmer farmer={farmer} />
            </ListCard>
          ) : (
            <WYXSelectedWidget
              isSelected={state.isChosen(farmer)}
              onTap={() => state.select(farmer)}
            >
              <Farmer farmer={farmer} state={state.isSelect ? state : undefined} />
            </WYXSelectedWidget>
          )
        }
      />
      <BottomBar>
        {isView ? (
          <>
            <PrimaryButton outlined text="新增单位农户" onPressed={() => state.add('2')} />
            <PrimaryButton text="新增个人农户" onPressed={() => state.add('1')} />
          </>
        ) : (
          <>
            <PrimaryButton outlined text="新增农户" onPressed={() => state.askWhatToAdd()} />
            <PrimaryButton outlined text="取消" onPressed={() => RouterUtil.pop()} />
            <PrimaryButton text="确定" onPressed={() => state.confirm()} />
          </>
        )}
      </BottomBar>
    </div>
  );
}

interface FarmerProps {
  farmer: CustomerListRespDto;
  /** Given where the farmer's targets are chosen too. */
  state?: CustomerListPageState;
}

function Farmer({ farmer, state }: FarmerProps) {
  const { customerName, customerType, phoneNumber, identifyTypecName, identifyNumber, address } =
    farmer;
  return (
    <>
      <header className={css.title}>
        <h2
          className={WYXStyles.s16_cFF333333_bold}
          style={{ '--length': customerName?.length || 1 } as CSSProperties}
        >
          {customerName}
        </h2>
        <span className={css.badge}>{customerType === '1' ? '个人' : '企业'}</span>
        {state && (
          <ImageButton
            image="/images/workbench/icon_edit.svg"
            size={NumExt.scale(16)}
            text="编辑"
            textStyle={WYXStyles.s14_cFF31D493}
            onPressed={() => state.edit(farmer)}
          />
        )}
      </header>
      <CommonLabel.common_14_666 title="手机号码" value={phoneNumber} />
      <CommonLabel.common_14_666 title="证件类型" value={identifyTypecName} />
      <CommonLabel.common_14_666 title="证件号码" value={identifyNumber} />
      <CommonLabel.common_14_666 title="客户地址" value={address} />
      {state &&
        farmer.targetGroups?.map((group) => {
          const count = countOf(group);
          return (
            <CommonLabel.common
              key={group.name}
              title={group.name}
              labelType="select"
              required
              bottomLine={false}
              value={count > 0 ? `已选${count}项` : null}
              selectCallback={() => state.chooseTargets(farmer, group)}
            />
          );
        })}
    </>
  );
}
