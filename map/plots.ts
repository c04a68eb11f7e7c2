// Where plots are kept: at the gateway, or on the phone until their proposal is uploaded.
import type {
  Boundary,
  MapParameters,
  UnsavedPhoto,
} from '@/pages/workBench/commonTools/map_window';
import { DateUtil } from '@/utils/date_util';
import { call } from './bridge';
import { calls } from './gateway_calls';

export type { Boundary, UnsavedPhoto };

/** In degrees, as satellites give them (WGS 84). */
export type Corner = [longitude: number, latitude: number];

/** One row of the phone's table `bisPlot`; the gateway's plots have the same fields. */
export interface Plot {
  code: string;
  name: string;
  /** In 亩, with two decimals. */
  area: string;
  /** Its one ring of corners ends where it begins. */
  bounds: { type: 'Polygon'; coordinates: Corner[][] };
  pac: string;
  /** The proposal or the reported claim that the plot belongs to. */
  beforePolicyNum: string;
  policyPerson: string | null;
  /** "1" of a proposal, "2" of a claim. */
  type: string;
  createdBy: string;
  userName: string;
  createdTime: string;
}

interface PlotList {
  plotList: Plot[];
  /** The words of a refusal: there may be none, or they couldn't be read. */
  refusal?: string;
  /** True once the proposal or claim has been handed in. */
  readOnly?: boolean;
}

/** Why something failed. */
interface Problem {
  text: string;
  /** Whether it may have been done all the same: no answer has come. */
  isOpen?: boolean;
}

export interface PlotStore {
  /** Null when they can't be read. */
  list(number: string): Promise<PlotList | null>;
  // The others give null when they worked.
  save(plot: Plot): Promise<Problem | null>;
  remove(plot: Plot): Promise<Problem | null>;
  addPhoto(photo: UnsavedPhoto): Promise<Problem | null>;
}

/** Lets the user photograph a plot; null when there is no photo. */
export async function takePhoto(plot: Plot, [lng, lat]: Corner): Promise<UnsavedPhoto | null> {
  const { name, code: blockno, beforePolicyNum } = plot;
  const photo = await call('takePhoto', {
    lat: `${lat}`,
    lng: `${lng}`,
    name,
    blockId: blockno,
  });
  const fileName = `GIS${Date.now()}.jpg`;
  return photo && { ...photo, fileName, blockno, beforePolicyNum, isOpen: false };
}

/** The material type of a photo: of what was damaged, or of the inspection. */
const photoTypeOf = ({ type }: MapParameters) => (type === '2' ? 'Z207' : '26');

const unanswered = { text: '未收到结果，请重试', isOpen: true };

export function gatewayPlots(parameters: MapParameters): PlotStore {
  const { usercode, username } = parameters;
  const post = async (path: string, body: object) => {
    const reply = await call('request', path, 'POST', body);
    if (reply?.rtnCode === '0000') return null;
    return reply?.rtnMsg ? { text: reply.rtnMsg } : unanswered;
  };
  return {
    async list(beforePolicyNum) {
      const reply = await call('request', calls.plots, 'POST', { beforePolicyNum });
      if (!reply) return null;
      const { plotList, readOnly, rtnCode, rtnMsg } = reply;
      const refusal = rtnCode === '0000' ? undefined : rtnMsg || '服务异常!';
      return { plotList: plotList ?? [], readOnly, refusal };
    },

    save: (plot) => post(calls.savePlot, plot),

    remove: ({ code }) => post(calls.deletePlot, { code }),

    async addPhoto({ fileId, zipFileId, fileName, blockno, isOpen, ...photo }) {
      const businessno = photo.beforePolicyNum;
      if (isOpen) {
        const filed = await call('request', calls.photos, 'POST', { businessno });
        if (!Array.isArray(filed)) return unanswered;
        if (filed.some((other) => other.fileId === fileId)) return null;
      }
      return post(calls.savePhotos, {
        businessno,
        userCode: usercode,
        userName: username,
        fileList: [
          {
            fileId,
            zipFileId,
            fileName,
            fileTypeCode: photoTypeOf(parameters),
            blockno,
            directionangle: photo.angle,
            latitude: photo.lat,
            longitude: photo.lng,
          },
        ],
      });
    },
  };
}

const textColumns = [
  'code',
  'name',
  'area',
  'pac',
  'beforePolicyNum',
  'policyPerson',
  'type',
  'createdBy',
  'userName',
  'createdTime',
];

export function phonePlots(parameters: MapParameters): PlotStore {
  const { usercode, username, loginComCode } = parameters;
  const problem = (isDone: boolean) =>
    isDone ? null : { text: '操作失败，请检查手机存储空间后重试' };
  const insert = async (table: string, row: object) => {
    const columns = Object.keys(row);
    const sql = `insert or replace into ${table} (${columns}) values (${columns.map(() => '?')})`;
    return problem(await call('insert', { sql, arguments: Object.values(row) }));
  };
  return {
    async list(number) {
      const fields = textColumns.map((column) => `'${column}', ${column}`);
      // Always one row: without it the plots couldn't be read.
      const [answer] = await call('query', {
        sql: `select json_group_array(json_object(${fields}, 'bounds', json(bounds))) as plots
          from (select * from bisPlot where beforePolicyNum = ? order by createdTime)`,
        arguments: [number],
      });
      return answer ? { plotList: JSON.parse(String(answer.plots)) } : null;
    },

    save: (plot) => insert('bisPlot', { ...plot, bounds: JSON.stringify(plot.bounds) }),

    async remove({ code, beforePolicyNum }) {
      const sql = 'delete from bisPlot where code = ?';
      if (!(await call('delete', { sql, arguments: [code] }))) return problem(false);
      await call('delete', {
        sql: 'delete from file where blockno = ? and beforePolicyNum = ?',
        arguments: [code, beforePolicyNum],
      });
      return null;
    },

    async addPhoto({ path, fileName, beforePolicyNum, blockno, lat, lng, angle, isOpen }) {
      if (isOpen) {
        // The page may have ended when it was there already.
        const sql = 'delete from file where fileName = ? and beforePolicyNum = ?';
        await call('delete', { sql, arguments: [fileName, beforePolicyNum] });
      }
      return insert('file', {
        fileAbsolutePath: path,
        fileName,
        filePath: `/${DateUtil.getNowDateStr().replaceAll('-', '/')}`,
        fileTypeCode: photoTypeOf(parameters),
        beforePolicyNum,
        proposalno: beforePolicyNum,
        blockno,
        latitude: lat,
        longitude: lng,
        directionangle: angle,
        userCode: usercode,
        userName: username,
        loginComCode,
        standardflag: '1',
      });
    },
  };
}
