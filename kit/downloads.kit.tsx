/*
 * Shows download rows in three lists: one of type 0, one of type 1 with deletion, and an empty
 * one. The tasks are built once at module load, and the first two lists start from the same array.
 */
import { useState } from 'react';
import { Town } from '@/model/workbench/town';
import { DownloadItem } from '@/pages/workBench/offline/widgets/download_item';
import { DownloadTask } from '@/services/workbench/offline/download_task';

export const title = '地图包下载';

const towns: [name: string, pac: string, pacName: string, percentage: number, status: number][] = [
  ['稻香镇', '320832101', '江苏省淮安市泽安县', 43.218, 1],
  ['柳湾镇', '320832102', '江苏省淮安市泽安县', 7.5, 0],
  ['白鹭湖国营农场管理委员会', '320832200', '江苏省淮安市泽安县', 100, 1],
  [
    '莫力达瓦达斡尔族自治旗尼尔基镇',
    '150722100',
    '内蒙古自治区呼伦贝尔市莫力达瓦达斡尔族自治旗',
    0,
    0,
  ],
];

/**
 * The received bytes are derived from the percentage: 7.5 of 58,720,256 gives 4,404,019.2.
 * `Object.assign` writes onto the new task and returns it, so it remains a `DownloadTask` with its
 * methods.
 */
const tasks = towns.map(([name, pac, pacName, percentage, status]) => {
  const filesize = 58_720_256;
  const [fileid, filename, decodesize] = [`M${pac}`, `${pac}.zip`, 61_341_696];
  const town = Town.fromJson({ name, pac, pacName, fileid, filename, filesize, decodesize });
  return Object.assign(new DownloadTask(town), {
    received: (filesize * percentage) / 100,
    status,
  });
});

export default function Downloads() {
  // Deleting filters into a new array by `fileid`, so the first list keeps all its rows.
  const [finished, setFinished] = useState(tasks);
  return (
    <>
      <DownloadItem type={0} tasks={tasks} />
      <DownloadItem
        type={1}
        tasks={finished}
        onDelete={(id) => setFinished(finished.filter(({ town }) => town.fileid !== id))}
      />
      <DownloadItem type={1} tasks={[]} />
    </>
  );
}
