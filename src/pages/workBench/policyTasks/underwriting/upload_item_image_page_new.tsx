import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';

export interface UploadItemImageProps {
  proposalno: string;
  canEdit: boolean;
}

/** The photographs filed with a proposal. */
export const UploadItemImagePageNew = (_: UploadItemImageProps) => (
  <main className="page">
    <WYXAppBarWidget title="影像资料" />
  </main>
);
