import { areaName } from '@/model/common/administration_model';
import { Connectivity } from '@/platform/network';
import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './offline_page.module.css';
import { OfflinePageState } from './offline_page_state';

/** Where all work without a network starts: what it needs, what it makes, and its way to the gateway. */
export default function OfflinePage() {
  const state = useScreenState(OfflinePageState);
  const isChosen = !!state.area.administrationname1;
  return (
    <div className="page">
      <WYXAppBarWidget
        title="离线模式"
        backgroundImage={false}
        action={
          <button
            type="button"
            className={css.downloads}
            aria-label="下载管理"
            onClick={() => state.openDownloads()}
          >
            <img src="/images/workbench/icon_download.svg" alt="" />
          </button>
        }
      />
      <main className={css.content}>
        <button
          type="button"
          className={classNames(css.area, WYXStyles.s15_cFF333333)}
          onClick={() => state.selectAddress()}
        >
          <span>{isChosen ? areaName(state.area) : '请选择行政区划'}</span>
          <img src="/images/workbench/icon_location.svg" alt="" />
        </button>
        {isChosen && <Workbench state={state} />}
      </main>
    </div>
  );
}

const Status = ({ isGood, text }: { isGood: boolean; text: string }) => (
  <span className={isGood ? WYXStyles.s14_cFF31D493 : WYXStyles.s14_cFFFF6363}>{text}</span>
);

function Workbench({ state }: { state: OfflinePageState }) {
  const { hasRisks, hasImageTypes, hasMaps, network } = state;
  const isOnline = network !== Connectivity.none;
  return (
    <>
      <ImageTitleWidget title="离线数据检查" />
      <ul className={css.data}>
        <DataRow label="险种数据" isThere={hasRisks} onPressed={() => state.downloadRisks()} />
        <DataRow
          label="验标影像资料类型"
          isThere={hasImageTypes}
          onPressed={() => state.downloadImageTypes()}
        />
      </ul>
      <ImageTitleWidget
        title={<>离线组件检查{hasMaps && <Status isGood text="  已通过" />}</>}
        rightWidget={
          hasMaps && (
            <button
              type="button"
              className={classNames(css.update, WYXStyles.s14_cFF31D493)}
              onClick={() => state.chooseTowns()}
            >
              更新
              <img src="/images/common/right_arrow.svg" alt="" />
            </button>
          )
        }
      />
      {!hasMaps && (
        <section className={classNames(css.noMap, WYXStyles.s14_cFF999999)}>
          <img src="/images/workbench/no_map.svg" alt="" />
          <p>未检测到该区域下最新数据包，</p>
          <p>请保持网络通畅，点击下方按钮下载</p>
          <PrimaryButton small text="点击下载" onPressed={() => state.chooseTowns()} />
        </section>
      )}
      <ImageTitleWidget title="离线工作台" />
      <Tile
        icon="offline_entry"
        title="新增投保信息"
        text="录入投保人、绘制地块、拍摄照片"
        onPressed={() => state.addProposal()}
      />
      <ImageTitleWidget
        title={
          <>
            离线数据上传
            <Status
              isGood={isOnline}
              text={isOnline ? '  当前网络畅通，可提交' : '  当前网络不佳'}
            />
          </>
        }
      />
      <Tile
        icon="offline_upload"
        title="承保数据上传"
        text="查看已录入的投保信息并提交"
        onPressed={() => state.openData()}
      />
    </>
  );
}

interface DataRowProps {
  label: string;
  isThere: boolean;
  onPressed: () => void;
}

const DataRow = ({ label, isThere, onPressed }: DataRowProps) => (
  <li>
    <span className={WYXStyles.s14_cFF333333}>{label}</span>
    <Status isGood={isThere} text={isThere ? '已下载' : '未下载'} />
    <PrimaryButton small outlined text={isThere ? '重新下载' : '点击下载'} onPressed={onPressed} />
  </li>
);

interface TileProps {
  icon: string;
  title: string;
  text: string;
  onPressed: () => void;
}

const Tile = ({ icon, title, text, onPressed }: TileProps) => (
  <button type="button" className={css.tile} onClick={onPressed}>
    <img src={`/images/workbench/${icon}.svg`} alt="" />
    <span>
      <b className={WYXStyles.s16_cFF333333_medium}>{title}</b>
      <small className={WYXStyles.s12_cFF999999}>{text}</small>
    </span>
    <img src="/images/common/rightArrow.svg" alt="" className={css.arrow} />
  </button>
);
