import { useEffect, useState } from 'react';
import { readDevice } from '@/platform/device';
import { settings } from '@/platform/settings';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { CommonLabel } from '@/widgets/controls/common_label';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './about_us.module.css';

const row = { valueStyle: WYXStyles.s14_cFF333333 };

/** The versions of application and phone, and whom to call. */
export default function AboutUsPage() {
  const [{ name, release }, setDevice] = useState({ name: '', release: '' });
  useEffect(() => {
    readDevice().then(setDevice);
  }, []);
  const { servicePhone, makerNotice } = settings;
  return (
    <main className="page">
      <WYXAppBarWidget title="关于" backgroundImage={false} />
      <div className={css.card}>
        <CommonLabel.common {...row} title="APP版本" value={__APP_VERSION__} />
        <CommonLabel.common {...row} title="手机型号" value={name} />
        <CommonLabel.common {...row} title="手机版本" value={release && `Android${release}`} />
        <CommonLabel.common
          {...row}
          title="客服电话"
          value={servicePhone}
          labelType="select"
          selectCallback={() => location.assign(`tel:${servicePhone}`)}
          bottomLine={false}
        />
      </div>
      <p className={classNames(css.notice, WYXStyles.s13_c8A000000)}>{makerNotice}</p>
    </main>
  );
}
