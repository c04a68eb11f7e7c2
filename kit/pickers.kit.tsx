import { useState } from 'react';
import { AgriculturalTreeRsp } from '@/model/common/agricultural_tree_rsp';
import { ChipDto } from '@/model/common/chip_dto';
import type { Organ } from '@/model/common/organ';
import { Result } from '@/model/common/query_dictionary_resp';
import { documents } from '@/platform/folders';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { Alert } from '@/utils/alert';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { ChooseDialog } from '@/widgets/pickers/choose_dialog';
import { CupertinoPick, OVKCupertinoPick, PickerType } from '@/widgets/pickers/cupertino_pick';
import { CustomDialogView } from '@/widgets/pickers/custom_dialog_view';
import { DateRangeWidget } from '@/widgets/pickers/date_range_widget';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { TreeSelect } from '@/widgets/pickers/tree_select';
import { WatermarkPhotos } from '@/widgets/pickers/watermark_photos';
import { WYXRadioTile } from '@/widgets/pickers/wyx_radio_tile';

export const title = '选择';

const tell = (chosen: unknown) => Alert(JSON.stringify(chosen));
const tellInstitution = ([organ]: Organ[]) => tell(organ?.name);
const tellPhotos = (photos: File[]) => tell(photos.map(({ name }) => name));

WatermarkPhotos.take = async () => {
  await documents.write('cameraimages/camera/a.jpg', new Blob(['']));
  return { path: 'cameraimages/camera/a.jpg', lat: '33.01', lng: '118.52', directionangle: '88.0' };
};
WatermarkPhotos.choose = async () => ['cameraimages/camera/a.jpg'];

const coverages = `
  310101 水稻 1001 1
  310102 制种水稻 1002 1
  310202 小麦赤霉病 1003 2
  320202 育肥猪疫病扑杀及无害化处理费用补偿扩展责任 2002 2`
  .trim()
  .split('\n')
  .map((line) => {
    const [serialnum = '', name = '', code = '', flag = ''] = line.trim().split(' ');
    return Object.assign(ChipDto.of(code, name), { serialnum, flag });
  });

const risks = `
  3101 水稻完全成本保险
  3102 小麦完全成本保险
  3103 玉米种植收入保险
  3104 大豆种植保险
  3105 内蒙古自治区中央财政补贴性马铃薯完全成本保险（大灾保险）
  3106 棉花种植保险
  3107 油菜种植保险
  3108 花生种植保险`
  .trim()
  .split('\n')
  .map((line) => {
    const [riskcode = '', riskcname = ''] = line.trim().split(' ');
    return { riskcode, riskcname, templatecode: 'T01' };
  });

const results = ['亩', '头', '只'].map((codecname, i) =>
  Result.with({ codeCode: `${i}`, codecname }),
);

const phrases = [
  '同意承保',
  '经审核，投保资料齐全、影像清晰、地块信息与分户清单一致，符合承保条件，同意承保',
  '请补充土地权属证明',
];

/** Two levels of institutions below the first one. */
const institutions = (branches: number, stations: number) =>
  AgriculturalTreeRsp.fromJson({
    data: {
      comCode: '0',
      comName: '青岚财险江苏分公司',
      comType: 1,
      agriculturalTeamTreeList: Array.from({ length: branches }, (_, i) => ({
        comCode: `${i + 1}`,
        comName: `青岚财险第${i + 1}中心支公司`,
        comType: 1,
        agriculturalTeamTreeList: Array.from({ length: stations }, (_, j) => ({
          comCode: `${i + 1}-${j + 1}`,
          comName: `青岚财险第${i + 1}中心支公司柳湾镇农业保险第${j + 1}服务站`,
          comType: 2,
        })),
      })),
    },
  });

const samples: Record<string, () => void> = {
  数据字典: () =>
    OVKPickerDataService.pickSingleData(tell, DataDictionaryType.unitcodes, { initCode: '8' }),
  长名称: () =>
    OVKCupertinoPick.dropSingleSelect(
      tell,
      phrases.map((phrase) => ChipDto.of(phrase, phrase)),
    ),
  给定列表: () => CupertinoPick.dropSingleSelect(tell, { sourceList: results, initCode: '2' }),
  空: () => OVKCupertinoPick.dropSingleSelect(tell, []),
  机构名称: () =>
    CupertinoPick.selectInsitutionsWidget(tell, [
      '青岚财险泽安支公司',
      '青岚财险盱眙支公司',
      '青岚财险淮阴支公司',
    ]),
  照片: () => CupertinoPick.pickImage(tellPhotos, { multipleFlag: true }),
  水印照片: () => CupertinoPick.pickImage(tellPhotos, { pickType: PickerType.watermark }),
  标的: () => ChooseDialog.multy(tell, ['1002,310102'], coverages),
  险种: () => CustomDialogView.showRiskDialog(tell, risks, ''),
  机构: () => TreeSelect.multy(tellInstitution, ['2-3'], institutions(4, 5)),
  五千机构: () =>
    TreeSelect.multy(tellInstitution, ['49-90'], institutions(50, 100), { anyLevel: true }),
  日期范围: () => DateRangeWidget.show(tell),
  已选日期: () => DateRangeWidget.show(tell, '2024-03-05', '2024-03-20'),
};

export default function Pickers() {
  const [order, setOrder] = useState('1');
  return (
    <>
      {Object.entries(samples).map(([name, show]) => (
        <WYXTextButton key={name} text={name} onPressed={show} />
      ))}
      <div style={{ display: 'flex', padding: 16 }}>
        <WYXRadioTile title="正叙" value="1" groupValue={order} onChanged={setOrder} />
        <WYXRadioTile title="倒叙" value="0" groupValue={order} onChanged={setOrder} />
      </div>
    </>
  );
}
