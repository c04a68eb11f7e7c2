/*
 * Shows title bars, a search bar, buttons, check boxes and text views side by side in several
 * states. Two state values drive the controls that react to a tap: one boolean for the pair of
 * check boxes and one name for the row of image buttons. The rest take fixed props, and their
 * handlers, where given, alert or do nothing.
 */
import { useState } from 'react';
import { WYXStyles } from '@/theme/wyx_styles';
import { Alert } from '@/utils/alert';
import { DeleteButton } from '@/widgets/controls/delete_button';
import { HtmlText } from '@/widgets/controls/html_text';
import { IconTextAlignment, ImageButton } from '@/widgets/controls/image_button';
import { ResourceButtonImage } from '@/widgets/controls/resource_button_image';
import { RoundCheckBox } from '@/widgets/controls/round_check_box';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { WYXTextView } from '@/widgets/controls/wyx_text_view';
import css from './buttons.kit.module.css';

export const title = '标题栏、按钮和备注';

/**
 * Both title bars share this handler, which alerts instead of navigating, so the screen stays
 * open.
 */
const stay = () => Alert('返回');

/**
 * Mixes a paragraph, a list, bold text and a link in one string, so `HtmlText` has nested tags to
 * deal with.
 */
const html = '<p>各分公司：</p><ul><li>秋收<b>查勘</b></li><li><a href="#">附件</a></li></ul>';

/**
 * The alignment row is built from the entries of `IconTextAlignment`, so a member added there
 * shows up here without a change. The entry name serves as the React key.
 */
export default function Buttons() {
  // One boolean backs both check boxes, so they can't disagree. The second shows `!agreed` and
  // inverts what it reports: ticking 不同意 passes `true`, stores `false`, and thereby clears 同意.
  // Unticking either one ticks the other.
  const [agreed, setAgreed] = useState(false);
  // Holds the name of the selected button, compared by equality with each name in the row. The
  // names differ, so at most one is selected, and the starting value has to be spelled exactly
  // like one of them or none would be.
  const [environment, setEnvironment] = useState('生产');
  return (
    <div className={css.buttons}>
      <WYXAppBarWidget
        title="投保单详情"
        onBack={stay}
        action={<WYXTextButton text="批量操作" textStyle={WYXStyles.s14_cFF333333} />}
      />
      <WYXAppBarWidget
        title="白鹭湖国营农场管理委员会水稻种植保险投保单"
        titleStyle={WYXStyles.s18_cFF000000_bold}
        backgroundImage={false}
        onBack={stay}
      />
      <WYXSearchBarWidget onSearch={(text) => Alert(`搜索：${text}`)} showSuffixSearch />

      <div className={css.row}>
        <WYXTextButton text="提交" className={css.filled} textStyle={WYXStyles.s16_cFFFFFFFF} />
        <WYXTextButton
          text="未启用"
          className={css.filled}
          textStyle={WYXStyles.s16_cFFFFFFFF}
          enable={false}
        />
        <RoundCheckBox value={agreed} size={17} label="同意" onChanged={setAgreed} />
        <RoundCheckBox
          value={!agreed}
          size={25}
          label="不同意"
          onChanged={(no) => setAgreed(!no)}
        />
      </div>
      <div className={css.row}>
        {Object.entries(IconTextAlignment).map(([name, alignment]) => (
          <ImageButton
            key={name}
            image="/images/workbench/icon_add_black.svg"
            size={16}
            text="新增"
            alignment={alignment}
          />
        ))}
        <DeleteButton onPressed={() => {}} />
      </div>
      <div className={css.row}>
        {['生产', '验收', '测试'].map((name) => (
          <ResourceButtonImage
            key={name}
            normalImage="/images/user/activity_noraml.svg"
            selectedImage="/images/user/activity_select.svg"
            size={20}
            text={name}
            isSelected={name === environment}
            onTap={() => setEnvironment(name)}
          />
        ))}
      </div>

      <WYXTextView className={css.remark} />
      <WYXTextView
        text="标的照片不清晰，请重新拍摄后提交。"
        enable={false}
        className={css.remark}
      />
      <HtmlText html={html} className={css.remark} />
    </div>
  );
}
