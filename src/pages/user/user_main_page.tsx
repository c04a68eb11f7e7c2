import type { ReactNode } from 'react';
import { RouterUtil } from '@/controller/router/router_util';
import { useScreenState } from '@/provider/screen_state';
import { dataCollection, dataSharing, privacyPolicy } from '@/services/api/documents';
import { Env } from '@/services/api/env';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { Alert } from '@/utils/alert';
import { NumExt } from '@/utils/num_ext';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ResourceButtonImage } from '@/widgets/controls/resource_button_image';
import { CommonEventPageState } from '../common/common_event_page_state';
import css from './user_main_page.module.css';
import { UserMainPageState } from './user_main_page_state';

const openDocument = (url: string, title?: string) =>
  RouterUtil.navigateToURL(url, { needToken: false, title });

/** The environments that a build for testing can switch to. */
const environments = { SIT: 1, UAT: 3 };

/** The user centre. */
export default function UserMainPage() {
  const state = useScreenState(UserMainPageState);
  return (
    <div className={css.page}>
      <header className={css.card}>
        <button
          type="button"
          className={css.personal}
          aria-label="个人中心"
          onClick={() => RouterUtil.navigateTo('/userInfoDetail/')}
        />
        <img src="/images/user/userImgeDefault.svg" alt="" />
        <div className={css.who}>
          <p className={WYXStyles.s16_cFFFFFFFF_bold}>{state.maskedName}</p>
          <button
            type="button"
            className={classNames(css.institution, WYXStyles.s12_cFFFFFFFF)}
            onClick={() => state.selectInstitution()}
          >
            {state.user.comName}
            <img src="/images/common/triangle.svg" alt="切换机构" />
          </button>
        </div>
        <span className={css.more} aria-hidden="true">
          个人中心
          <img src="/images/common/rightArrow.svg" alt="" />
        </span>
      </header>

      <div className={css.rows}>
        <Row
          icon="passwordModify"
          text="登录密码修改"
          onTap={() => RouterUtil.navigateTo('/modifePassword/')}
        />
        <Row
          icon="cleanCache"
          text={`清除缓存(${state.totalSize})`}
          onTap={() => state.askToClearCache()}
        />
        <Row
          icon="editionUpdate"
          text="版本更新"
          onTap={() => {
            // A newer build takes a while to arrive over a weak signal.
            Alert('正在检查更新…');
            CommonEventPageState.checkForUpdates({ check: true, showToast: true });
          }}
        >
          <span className={WYXStyles.s14_cFF666666}>{state.version}</span>
        </Row>
        <Row icon="yinsizhengce" text="隐私政策" onTap={() => openDocument(privacyPolicy())} />
        <Row
          icon="person_info"
          text="个人信息收集清单"
          onTap={() => openDocument(dataCollection(), '个人信息收集清单')}
        />
        <Row
          icon="third_info"
          text="第三方信息共享清单"
          onTap={() => openDocument(dataSharing(), '第三方信息共享清单')}
        />
        <Row icon="chexiao" text="撤销隐私授权" onTap={() => state.askToRevokeConsent()} />
        <Row
          icon="icon_about_us"
          text="关于禾穗通"
          onTap={() => RouterUtil.navigateTo('/about_us/')}
        />
        {!Env.isPro && (
          <div className={classNames(css.row, WYXStyles.s16_cFF333333)}>
            <img src="/images/user/yinsizhengce.svg" alt="" />
            <span className={css.text}>切换环境</span>
            {Object.entries(environments).map(([name, environment]) => (
              <ResourceButtonImage
                key={name}
                normalImage="/images/user/activity_noraml.svg"
                selectedImage="/images/user/activity_select.svg"
                size={NumExt.scale(20)}
                text={name}
                isSelected={state.environment === environment}
                onTap={() => state.changeEnv(environment)}
              />
            ))}
          </div>
        )}
      </div>

      <PrimaryButton
        text="退出登录"
        className={css.loginOut}
        onPressed={() => state.askToLoginOut()}
      />
    </div>
  );
}

interface RowProps {
  icon: string;
  text: string;
  onTap: () => void;
  children?: ReactNode;
}

const Row = ({ icon, text, onTap, children }: RowProps) => (
  <button type="button" className={classNames(css.row, WYXStyles.s16_cFF333333)} onClick={onTap}>
    <img src={`/images/user/${icon}.svg`} alt="" />
    <span className={css.text}>{text}</span>
    {children}
    <img src="/images/common/rightArrow.svg" alt="" className={css.arrow} />
  </button>
);
