/*
 * Draws one button per sample, each opening an area dialog with its own starting area, level
 * limits or cache type. The entries of `samples` supply both the button text and the handler, and
 * both kinds of dialog hand their result to `tell`, which shows it as JSON.
 */
import { CacheType } from '@/controller/cache/cache_manager';
import { AdministrationModel } from '@/model/common/administration_model';
import { Alert } from '@/utils/alert';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { CommonWidget } from '@/widgets/base/common_widget';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';

export const title = '行政区划';

const tell = (chosen: object) => Alert(JSON.stringify(chosen));

/**
 * Five levels are filled, each code extending the digits of the one above: 32, 3208, 320832,
 * 320832101, 320832101201, padded with zeros to twelve.
 */
const village = AdministrationModel.formJson({
  administration1: '320000000000',
  administrationname1: '江苏省',
  administration2: '320800000000',
  administrationname2: '淮安市',
  administration3: '320832000000',
  administrationname3: '泽安县',
  administration4: '320832101000',
  administrationname4: '稻香镇',
  administration5: '320832101201',
  administrationname5: '新圩村',
});
/**
 * Stops at the third level and uses six-digit codes under a different set of keys, so `formJson`
 * is also given this second shape.
 */
const county = AdministrationModel.formJson({
  addressprovince: '150000',
  addressprovincename: '内蒙古自治区',
  addressprefecture: '150700',
  addressprefecturename: '呼伦贝尔市',
  addresscounty: '150722',
  addresscountyname: '莫力达瓦达斡尔族自治旗',
});

/**
 * The arguments go by position, code before name, in the level order 2, 3, 1, 4, 5. They are all
 * strings, so the type checker can't notice two that are swapped. A level that is null or
 * undefined is passed as an empty string, which for the default model keeps the call valid.
 */
const insured = (type: CacheType, area = new AdministrationModel()) =>
  CommonWidget.showInsureAreaDialogNew(
    tell,
    area.administration2 ?? '',
    area.administrationname2 ?? '',
    area.administration3 ?? '',
    area.administrationname3 ?? '',
    area.administration1 ?? '',
    area.administrationname1 ?? '',
    area.administration4 ?? '',
    area.administrationname4 ?? '',
    area.administration5 ?? '',
    area.administrationname5 ?? '',
    { type },
  );

/** The lists come from the gateway: sign in to the application first. */
const samples: Record<string, () => void> = {
  五级: () => AdministrationDialog.show(tell, new AdministrationModel(), { minLevel: 4 }),
  已选到村: () => AdministrationDialog.show(tell, village),
  三级: () => AdministrationDialog.show(tell, county, { maxLevel: 3, isZBX: false }),
  投保区划: () => insured(CacheType.online),
  已选投保区划: () => insured(CacheType.online, village),
  离线投保区划: () => insured(CacheType.offline, county),
};

export default function Areas() {
  return Object.entries(samples).map(([name, show]) => (
    <WYXTextButton key={name} text={name} onPressed={show} />
  ));
}
