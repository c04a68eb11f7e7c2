// The plots of proposals and claims, and the ground beneath them.
import { type Endpoints, open, refuse } from './endpoint';
import { drawFields, fieldSize, placeAt } from './map_tiles';
import { addPhotos } from './photos';
import { findProposal, mainOf, proposalNumber } from './proposals';
import type { State } from './state';

/** As the map draws it; plots that arrive with an offline proposal have the same fields. */
export interface Plot {
  code: string;
  name: string;
  /** In 亩. */
  area: string;
  bounds: { type: string; coordinates: [longitude: number, latitude: number][][] };
  /** The reservation, proposal, policy or report number that the plot belongs to. */
  beforePolicyNum: string;
  policyPerson: string | null;
  createdBy: string;
  userName: string;
  createdTime: string;
}

/** Some fields side by side, as the satellite picture shows them, near 33.02° N and 119.04° E. */
function fields(column: number, row: number, count: number): Pick<Plot, 'area' | 'bounds'> {
  const [width, length] = [count * fieldSize.width - 8, fieldSize.length - 8];
  const west = (435_506 + column) * fieldSize.width + 8;
  const north = (105_574 + row) * fieldSize.length + 8;
  const [east, south] = [west + width, north + length];
  const corners = [
    placeAt(west, north),
    placeAt(east, north),
    placeAt(east, south),
    placeAt(west, south),
  ];
  return {
    // A pixel measures half a metre.
    area: ((width * length) / 4 / 666.67).toFixed(2),
    bounds: { type: 'Polygon', coordinates: [[...corners, corners[0]!]] },
  };
}

export function samplePlots(): Map<string, Plot> {
  const plots: [number: string, name: string, place: ReturnType<typeof fields>][] = [
    ['T3208322026000118', '新圩一组东田', fields(0, 0, 2)],
    ['T3208322026000118', '新圩一组西田', fields(-2, 0, 1)],
    ['T3208322026000118', '新圩二组', fields(0, 1, 3)],
    ['23208322026000031', '河东大田', fields(0, 3, 4)],
    ['43208322026000027', '受淹地块', fields(1, 3, 1)],
    [proposalNumber(124, false), '北圩一号田', fields(0, 5, 11)],
    [proposalNumber(124, false), '北圩二号田', fields(0, 6, 9)],
    [proposalNumber(124, false), '高标准农田东片', fields(-4, 8, 19)],
  ];
  return new Map(
    plots.map(([beforePolicyNum, name, place], index) => {
      const code = `lihua${1_781_750_000_000 + index}`;
      const made = { createdBy: 'lihua', userName: '李华', createdTime: '2026-06-18 09:26:40' };
      return [code, { code, name, ...place, beforePolicyNum, policyPerson: '沈桂芳', ...made }];
    }),
  );
}

/** The plots that were drawn for a reservation, a proposal, a policy or a reported claim. */
export function plotsOf(state: State, number: string): Plot[] {
  const proposal = findProposal(state, number);
  const { proposalno = number, policyno } = proposal ? mainOf(proposal) : {};
  return [...state.plots.values()].filter(({ beforePolicyNum }) =>
    [proposalno, policyno].includes(beforePolicyNum),
  );
}

/** Whether the number is that of a proposal that can't be changed any more. */
const isHandedIn = (state: State, number: string) =>
  ['underwriting', 'unpaid', 'policy'].includes(findProposal(state, number)?.stage ?? '');

const handedIn = '投保单已提交，不能修改地块';

const path = '/api/v1/GIS/business/bis-plot';

export const plotEndpoints: Endpoints = {
  [`POST ${path}/get-plot-condition-level`]: ({ body, state }) => ({
    plotList: plotsOf(state, body.beforePolicyNum),
    readOnly: isHandedIn(state, body.beforePolicyNum),
  }),

  [`POST ${path}/save-plot`]: ({ body, state }) => {
    if (!body.code || !body.beforePolicyNum || !body.bounds) return refuse('地块信息不完整');
    if (isHandedIn(state, body.beforePolicyNum)) return refuse(handedIn);
    state.plots.set(body.code, body);
    return {};
  },

  [`POST ${path}/delete-plot`]: ({ body, state }) => {
    if (isHandedIn(state, state.plots.get(body.code)?.beforePolicyNum ?? ''))
      return refuse(handedIn);
    state.plots.delete(body.code);
    state.photos = state.photos.filter(({ blockno }) => blockno !== body.code);
    return {};
  },

  'POST /api/v1/proposal/public/savePrptImageGis': ({ body, state }) => {
    if (!body.fileList.every(({ fileId }: { fileId: string }) => state.files.has(fileId))) {
      return refuse('影像资料不存在，请重新上传');
    }
    addPhotos(state, body.businessno, body.fileList);
    return {};
  },

  // Asked for by the map's pictures, which send no token.
  'GET /api/v1/GIS/satellite': open(
    ({ query: { z, x, y } }) =>
      new Response(drawFields(Number(z), Number(x), Number(y)), {
        headers: { 'Content-Type': 'image/png', 'Cache-Control': 'max-age=604800' },
      }),
  ),
};
