// The local tables of offline work: maps, plots, photos and proposals that exist only on this phone.

const texts = (names: string) => names.split(' ').map((name) => `${name} TEXT`);

const photoColumns = [
  'id integer NOT NULL PRIMARY KEY AUTOINCREMENT',
  ...texts('busType compress fileAbsolutePath fileBase64 fileName filePath systemId fileTypeCode'),
  ...texts('name beforePolicyNum blockno dealflag directionangle familyname familyno fileId'),
  ...texts('fileUrl latitude longitude picName loginComCode proposalno riskCode standardflag'),
  ...texts('userCode userName'),
];

/** The tables of the map database. A new column comes last: phones that have the table get it added. */
export const mapTables: Record<string, string[]> = {
  /** The outline of a county whose map packages were chosen for download. */
  geoserver: [
    'pac TEXT NOT NULL PRIMARY KEY',
    ...texts('center version bound name buffer'),
    'area REAL',
  ],
  /** Plots drawn on the offline map; the map application writes them. */
  bisPlot: [
    ...texts('createdTime createdBy name'),
    'code TEXT NOT NULL PRIMARY KEY',
    ...texts('pac beforePolicyNum confirmPerson confirmPersonNum confirmArea confirmNum transfer'),
    ...texts('transferPerson transferPersonNum transferNum transferArea transferTime'),
    ...texts('transferTimeLimit transferAmount policyPerson policyPersonNum type bounds userName'),
    ...texts('area'),
  ],
  /** The map package of each town. */
  layer: [
    'pac TEXT PRIMARY KEY',
    'download integer DEFAULT 0',
    ...texts('path version latitude longitude name filename fileid pacName'),
    'filesize integer DEFAULT 0',
    'decodesize integer DEFAULT 0',
    ...texts('maxzoom minzoom'),
  ],
  /** Photos taken on this phone. */
  file: photoColumns,
  /** Proposals collected offline, each with its number once it is uploaded. */
  proposal: [
    ...texts('administration1 administrationname1 administration2 administrationname2'),
    ...texts('administration3 administrationname3 administration4 administrationname4'),
    ...texts('administration5 administrationname5 appliname businesstype1 classcode'),
    ...texts('identifynumber identifytype identifytypename mobile payMode policytype'),
    'reservationNo TEXT NOT NULL PRIMARY KEY',
    ...texts('riskcode riskname subjectMatterLists'),
    'sumquantity integer',
    'submitFlag integer',
    ...texts('userCode proposalno awardfill'),
  ],
};

/** The watermark camera's index of its photos, in the application database. */
export const cameraTable = { file: [...photoColumns, ...texts('creatTime aspectRatio')] };
