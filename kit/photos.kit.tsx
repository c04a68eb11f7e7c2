import { useReducer, useState } from 'react';
import { RouterUtil } from '@/controller/router/router_util';
import { FadeRoute } from '@/controller/router/screen_route';
import { ImageDataModel } from '@/model/common/image_data_model';
import { Result } from '@/model/common/query_dictionary_resp';
import { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { fileToBase64 } from '@/utils/base64';
import { PdfView } from '@/widgets/base/pdf_view';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import type { DataModel } from '@/widgets/photos/added_photos';
import { ImageDataWidget } from '@/widgets/photos/image_data_widget';
import type { ImgModel } from '@/widgets/photos/img_model';
import { OutLineWidget } from '@/widgets/photos/out_line_widget';
import { PhotoViewGalleryScreenNew } from '@/widgets/photos/photo_view_gallery_screen_new';
import { UploadStatus } from '@/widgets/photos/upload_status';
import { UploadWidget } from '@/widgets/photos/upload_widget';
import { writePdf } from '../gateway/pdf';
import { drawPicture } from '../tests/support/pictures';

export const title = '照片';

const photo = (fields: Partial<ResponseMaterialDto>) => ResponseMaterialDto.with(fields);

const draw = async (width: number, height: number) =>
  fileToBase64(await drawPicture(width, height));

async function openGallery() {
  const groups: ImgModel[] = [
    {
      tag: '验标照片',
      title: '验标照片',
      imgList: ['F202606180001', 'F202606180002', 'F000'].map((fileId) => photo({ fileId })),
      index: 0,
    },
    {
      tag: '身份证',
      title: '身份证',
      imgList: [await draw(600, 400), photo({ base64Image: await draw(900, 1600) })],
      index: 0,
    },
  ];
  RouterUtil.push(
    new FadeRoute(() => (
      <PhotoViewGalleryScreenNew groups={groups} current={{ ...groups[0], index: 1 }} />
    )),
  );
}

const openPdf = () =>
  PdfView(URL.createObjectURL(writePdf(['农业保险电子保单', '保险条款', '特别约定', '投保清单'])));

/** A photo screen in small, whose photos stay in memory and whose every third upload fails. */
class PhotoScreen {
  readonly groups = [
    group('验标照片', [photo({ fileId: 'F202606180001' }), photo({ fileId: 'F202606180002' })]),
    group('受灾全景照片', []),
    group('身份证（只读）', [photo({ fileId: 'F000' })], false),
  ];
  readonly selected: ImageDataModel[] = [];
  status = UploadStatus.idle;
  successList: ResponseMaterialDto[] = [];
  failList: ResponseMaterialDto[] = [];
  total = 0;

  constructor(private readonly redraw: () => void) {
    this.fill();
  }

  get waiting() {
    return this.groups.flatMap(({ imageList }) => imageList!.filter(({ fileId }) => !fileId));
  }

  add = async (photos: DataModel[]) => {
    for (const { imageDataModel, file } of photos) {
      imageDataModel.imageList!.push(photo({ base64Image: await fileToBase64(file) }));
    }
    this.redraw();
  };

  remove = (removed: ResponseMaterialDto) => {
    for (const one of this.groups) {
      one.imageList = one.imageList!.filter((other) => other !== removed);
    }
    this.redraw();
  };

  upload = async (start: boolean) => {
    this.show(start ? UploadStatus.running : UploadStatus.idle);
    if (!start) return;
    this.total = this.waiting.length;
    for (const [i, one] of this.waiting.entries()) {
      await pause(500);
      if (this.status !== UploadStatus.running) return;
      if (i % 3 < 2) one.fileId = 'F202609050001';
      (one.fileId ? this.successList : this.failList).push(one);
      this.redraw();
    }
    this.show(UploadStatus.finished);
    await pause(2000);
    this.show(UploadStatus.idle);
  };

  private async fill() {
    for (const [width, height] of [
      [4000, 3000],
      [3000, 4000],
      [600, 400],
    ] as const) {
      this.groups[0].imageList!.push(photo({ base64Image: await draw(width, height) }));
    }
    this.redraw();
  }

  private show(status: UploadStatus) {
    if (status === UploadStatus.idle) Object.assign(this, { successList: [], failList: [] });
    this.status = status;
    this.redraw();
  }
}

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

const group = (codecname: string, imageList: ResponseMaterialDto[], canEdit = true) =>
  ImageDataModel.with({
    itemResult: Result.with({ codeCode: codecname, codecname }),
    canEdit,
    imageList,
  });

function PhotoGroups() {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const [screen] = useState(() => new PhotoScreen(redraw));
  const [isOffline, setOffline] = useState(true);
  const [isBatch, setBatch] = useState(false);
  const isIdle = screen.status === UploadStatus.idle;
  return (
    <>
      <UploadWidget
        type={0}
        uploadStatus={screen.status}
        successList={screen.successList}
        failList={screen.failList}
        totalCount={isIdle ? screen.waiting.length : screen.total}
        uploadCallback={screen.upload}
      />
      <OutLineWidget value={isOffline} onChanged={setOffline} />
      <WYXTextButton
        text={isBatch ? '取消操作' : '批量操作'}
        onPressed={() => setBatch(!isBatch)}
      />
      <ImageDataWidget
        dataList={screen.groups}
        saveCallback={screen.add}
        deleteCallback={screen.remove}
        uploadStatus={screen.status}
        showUploadMark
        isBatch={isBatch}
        selectList={screen.selected}
      />
    </>
  );
}

export default function Photos() {
  return (
    <>
      <PhotoGroups />
      <WYXTextButton text="相册" onPressed={openGallery} />
      <WYXTextButton text="电子保单" onPressed={openPdf} />
      <WYXTextButton text="打不开的电子保单" onPressed={() => PdfView('/missing.pdf')} />
    </>
  );
}
