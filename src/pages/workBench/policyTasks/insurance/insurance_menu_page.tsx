import { RouterUtil } from '@/controller/router/router_util';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './insurance_menu_page.module.css';

const tiles = [
  {
    title: '新增投保单',
    icon: 'customer_collection',
    open: () => RouterUtil.navigateWithMap('/insureGuide/', {}),
  },
  {
    title: '复制投保单',
    icon: 'icon_copy',
    open: () => RouterUtil.navigateTo('/insureCopy/'),
  },
  {
    title: '一键续保',
    icon: 'one_click_renewal',
    open: () => RouterUtil.navigateTo('/oneKeyPolicy/'),
  },
  {
    title: '投保单查询',
    icon: 'application_form_inquiry',
    open: () => RouterUtil.navigateTo('/insureManage/'),
  },
  {
    title: '短信验证',
    icon: 'icon_novacation',
    open: () => RouterUtil.navigateTo('/notesVerification/'),
  },
];

/** The ways to a proposal, and what is done with those that there are. */
export default function InsuranceMenuPage() {
  return (
    <div className="page">
      <WYXAppBarWidget title="投保管理" />
      <div className={css.tiles}>
        {tiles.map(({ title, icon, open }) => (
          <button
            key={title}
            type="button"
            className={classNames(css.tile, WYXStyles.s16_cFF333333)}
            onClick={open}
          >
            <img src={`/images/workbench/${icon}.svg`} alt="" />
            {title}
            <img src="/images/common/rightArrow.svg" alt="" className={css.arrow} />
          </button>
        ))}
      </div>
    </div>
  );
}
