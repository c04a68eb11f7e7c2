import { useScreenState } from '@/provider/screen_state';
import { WYXStyles } from '@/theme/wyx_styles';
import { CommonLabel } from '@/widgets/controls/common_label';
import { NumberWidget } from '@/widgets/controls/number_widget';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { SidePage } from '../side_page';
import { DamageListPageState } from '../side_page_state';
import css from './damage_list_page.module.css';

const amounts = ['估损金额', '赔付金额'];

/** The losses that were reported for a policy. */
export function DamageListPage({ policyno }: { policyno: string }) {
  return (
    <SidePage
      title="出险"
      backgroundImage
      state={useScreenState(DamageListPageState, { policyno })}
    >
      {(losses) =>
        losses.length === 0 ? (
          <ProductSearchNoContentPage message="暂无数据" />
        ) : (
          losses.map((loss, index) => {
            const rows = {
              报案号: loss.registno,
              赔案号: loss.claimno,
              估损金额: loss.sumclaim,
              赔付金额: loss.sumdutypaid,
              出险时间: loss.damagestartdate,
              出险原因: loss.damagename,
              出险地点: loss.damageaddress,
              状态: loss.validstatus,
            };
            return (
              // biome-ignore lint/suspicious/noArrayIndexKey: they come once, all together
              <div key={index} className={css.loss}>
                <NumberWidget number={index + 1}>
                  {Object.entries(rows).map(([title, value]) => (
                    <CommonLabel.common
                      key={title}
                      title={title}
                      value={value}
                      valueStyle={amounts.includes(title) ? WYXStyles.s14_cFFF29600 : undefined}
                      bottomLine={title !== '状态'}
                    />
                  ))}
                </NumberWidget>
              </div>
            );
          })
        )
      }
    </SidePage>
  );
}
