// Turns a position into an address. Every position lies in the one village of the sample data.
import { type Endpoints, open } from './endpoint';

export const locationEndpoints: Endpoints = {
  'POST /temp/api/v1/insurance/public/map/reGeo': open(({ body }) => ({
    formattedAddress: '江苏省淮安市泽安县稻香镇新圩村',
    country: '中国',
    province: '江苏省',
    city: '淮安市',
    citycode: '0517',
    district: '泽安县',
    adcode: '320832',
    street: '稻香镇',
    number: '',
    level: '村庄',
    location: body.location,
  })),
};
