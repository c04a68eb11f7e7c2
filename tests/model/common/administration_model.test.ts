import { expect, test } from 'vitest';
import { AdministrationModel } from '@/model/common/administration_model';

test('an area is read under whichever keys a record has', () => {
  const person = AdministrationModel.formJson({
    administration1: null,
    addressprovince: '320000',
    addressprovincename: '江苏省',
    administration2: '',
    addressprefecture: '320800',
    administrationcname2: '淮安市',
    administration2Name: '淮安',
    addresscounty: 320832,
    administration4Name: '稻香镇',
  });
  expect(person).toEqual({
    ...new AdministrationModel(),
    administration1: '320000',
    administrationname1: '江苏省',
    administration2: '',
    administrationname2: '淮安市',
    administration3: '320832',
    administrationname4: '稻香镇',
  });
});
