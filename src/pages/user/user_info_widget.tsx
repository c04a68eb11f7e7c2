import { useEffect, useState } from 'react';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { textStyleBlack16, textStyleGrey16 } from '@/theme/global_style';
import { WYXStyles } from '@/theme/wyx_styles';
import { StringExt } from '@/utils/string_ext';
import { AvatarPic } from '@/widgets/controls/avatar_pic';
import { CommonLabel } from '@/widgets/controls/common_label';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './user_info_widget.module.css';

const row = {
  titleStyle: textStyleBlack16,
  valueStyle: textStyleGrey16,
  className: css.row,
};

/** The signed-in user's own data. */
export default function UserInfoPage() {
  const [user, setUser] = useState(UserInfo.signedOut);
  useEffect(() => {
    AuthService.getUserInfo().then(setUser);
  }, []);
  return (
    <main className={css.page}>
      <WYXAppBarWidget
        title="个人信息"
        titleStyle={WYXStyles.s18_cFF000000_bold}
        backgroundImage={false}
      />
      <div className={css.card}>
        <CommonLabel
          {...row}
          title="头像"
          bottomLine
          suffixWidget={<AvatarPic image={user.imageBase64} />}
        />
        <CommonLabel
          {...row}
          title="用户名"
          value={StringExt.nameForDesensitization(user.username)}
          bottomLine
        />
        <CommonLabel {...row} title="登录账户" value={user.usercode} />
      </div>
    </main>
  );
}
