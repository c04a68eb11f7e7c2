// What the first release left on a phone that worked offline; later ones have only added to it.
import { documents } from '@/platform/folders';

const texts = (names: string) => names.replaceAll(' ', ' TEXT, ').concat(' TEXT');

const photo =
  'busType compress fileAbsolutePath fileBase64 fileName filePath systemId fileTypeCode name ' +
  'beforePolicyNum blockno dealflag directionangle familyname familyno fileId fileUrl latitude ' +
  'longitude picName loginComCode proposalno riskCode standardflag userCode userName';

const plot =
  'pac beforePolicyNum confirmPerson confirmPersonNum confirmArea confirmNum transfer transferPerson ' +
  'transferPersonNum transferNum transferArea transferTime transferTimeLimit transferAmount ' +
  'policyPerson policyPersonNum type bounds userName area';

const area =
  'administration1 administrationname1 administration2 administrationname2 administration3 ' +
  'administrationname3 administration4 administrationname4 administration5 administrationname5';

export const number = 'T1767225600000lihua';

const subjects = '[{"kindcode":"310101","itemcode":"1001","itemcname":"水稻","rate":"4"}]';
const outline = '{"type":"Polygon","coordinates":[[[119,33],[119.1,33],[119,33.1],[119,33]]]}';

export const statements = [
  `CREATE TABLE file (id integer NOT NULL PRIMARY KEY AUTOINCREMENT, ${texts(photo)})`,
  `CREATE TABLE bisPlot (${texts('createdTime createdBy name')}, code TEXT NOT NULL PRIMARY KEY, ${texts(plot)})`,
  `CREATE TABLE proposal (${texts(`${area} appliname businesstype1 classcode identifynumber`)},
    ${texts('identifytype identifytypename mobile payMode policytype')},
    reservationNo TEXT NOT NULL PRIMARY KEY, ${texts('riskcode riskname subjectMatterLists')},
    sumquantity integer, submitFlag integer, ${texts('userCode proposalno')})`,
  `CREATE TABLE layer (pac TEXT PRIMARY KEY, download integer DEFAULT 0,
    ${texts('path version latitude longitude name filename fileid pacName')},
    filesize integer DEFAULT 0, decodesize integer DEFAULT 0, ${texts('maxzoom minzoom')})`,
  `insert into proposal (administration1, administration4, appliname, businesstype1, classcode,
    identifynumber, mobile, reservationNo, riskcode, riskname, subjectMatterLists, sumquantity,
    submitFlag, userCode) values ('320000000000', '320832101000', '沈桂芳', '01', '31',
    '320832196805123427', '13861507294', '${number}', '3101', '水稻完全成本保险', '${subjects}', 3, 0,
    'lihua')`,
  `insert into bisPlot (code, pac, beforePolicyNum, policyPerson, bounds, area)
    values ('P1', '320832101000', '${number}', '沈桂芳', '${outline}', '6.5')`,
  `insert into file (fileAbsolutePath, fileName, filePath, fileTypeCode, beforePolicyNum, proposalno,
    latitude, longitude, userCode, standardflag) values ('images/${number}/稻田.jpg', '稻田.jpg',
    '/2026/01/01', '41', '${number}', '${number}', '33.02', '119.03', 'lihua', '1')`,
  `insert into layer (pac, download, path, name, filename, fileid, pacName, filesize, decodesize)
    values ('320832101000', 1, 'layer/320832/320832101', '稻香镇', '320832101.zip', 'F1', '泽安县', 9, 9)`,
];

export const files = async () => {
  await documents.write(`gis/images/${number}/稻田.jpg`, new Blob(['x']));
  // A map package that was whole, and not unpacked yet.
  await documents.write('gis/layer/320832102.zip', new Blob(['x']));
};

/** What the boxes had, by key. */
export const offlineBox = {
  ADMINISTRATION:
    '{"administration1":"320000000000","administration4":"320832101000","administrationname4":"稻香镇"}',
  ISCACHEDRISK: '1',
  'administrative=320832101000': { time: '2026-01-01 08:00:00', data: '320832101' },
};
