// The gateway's paths for the map. Those for saving, deleting and pictures are names of our own.

const plots = '/api/v1/GIS/business/bis-plot';

export const calls = {
  plots: `${plots}/get-plot-condition-level`,
  savePlot: `${plots}/save-plot`,
  deletePlot: `${plots}/delete-plot`,
  photos: '/api/v1/proposal/public/queryPrpmaterialByConditionGis',
  savePhotos: '/api/v1/proposal/public/savePrptImageGis',
  satellite: '/api/v1/GIS/satellite?z={z}&x={x}&y={y}',
} as const;
