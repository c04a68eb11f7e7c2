import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './customer_ocr_page.module.css';
import { CustomerOCRPageState } from './customer_ocr_page_state';

/** Reads a resident identity card off photographs of its two sides. */
export default function CustomerOCRPage() {
  const state = useScreenState(CustomerOCRPageState);
  const { front, back } = state;
  return (
    <main className="page">
      <WYXAppBarWidget title="OCR识别" />
      <p className={classNames(css.tip, WYXStyles.s12_cFFFF6363)}>上传身份证后自动识别</p>
      <div className={css.sides}>
        <Tile
          caption="添加身份证正面"
          picture={front.picture || '/images/workbench/icon_frontimage.svg'}
          onTap={() => state.takePhoto(front)}
        />
        <Tile
          caption="添加身份证背面"
          picture={back.picture || '/images/workbench/icon_backimage.svg'}
          onTap={() => state.takePhoto(back)}
        />
      </div>
      <BottomBar>
        <PrimaryButton
          text="确定"
          enable={state.isReady}
          className={css.confirm}
          onPressed={() => state.confirm()}
        />
      </BottomBar>
    </main>
  );
}

interface TileProps {
  caption: string;
  picture: string;
  onTap: () => void;
}

const Tile = ({ caption, picture, onTap }: TileProps) => (
  <button type="button" className={classNames(css.tile, WYXStyles.s14_cFF333333)} onClick={onTap}>
    <img src={picture} alt="" />
    {caption}
  </button>
);
