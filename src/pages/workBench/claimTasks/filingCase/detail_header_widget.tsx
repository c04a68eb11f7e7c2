import { RouterUtil } from '@/controller/router/router_util';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { NumExt } from '@/utils/num_ext';
import { ImageButton } from '@/widgets/controls/image_button';
import css from './detail_header_widget.module.css';

interface Props {
  registno: string | null;
  nodetype: string | null;
}

/** The number of a report, and the ways to what has happened with it. */
export function DetailHeaderWidget({ registno, nodetype }: Props) {
  const link = (text: string, icon: string, map: Record<string, unknown>) => (
    <ImageButton
      image={`/images/workbench/${icon}.svg`}
      size={NumExt.scale(18)}
      text={text}
      textStyle={WYXStyles.s14_cFF333333}
      onPressed={() => RouterUtil.navigateWithMap('/filing_process_records/', map)}
    />
  );
  return (
    <header className={css.header}>
      <p className={classNames(css.number, WYXStyles.s15_cFF333333_bold)}>
        <img src="/images/workbench/icon_baoan.svg" alt="" />
        报案号：{registno}
      </p>
      <div className={css.links}>
        {link('查看流转记录', 'icon_record_liuzhuan', { registno })}
        {link('查看理赔联系记录', 'icon_record_lipei', { registno, nodetype })}
      </div>
    </header>
  );
}
