// The keys that the gateway reads of long records.

/** Those of some keys that a record doesn't write. */
export const missingKeys = (record: object, keys: string): string[] =>
  keys
    .trim()
    .split(/\s+/)
    .filter((key) => !Object.hasOwn(record, key));

/** A filed claim. */
export const claimKeys = `
  accidentcode accidentname accidenttypecode accidenttypename acciletterflag acciletterno
  addresscode affectedarea affectedunit affectedunitname agentcode beyondpaidsum brigandageflag
  businessnature businesstype businesstype1 cancelamount canceldate cancelreason caseno casetype
  catastrophecode1 catastrophecode2 catastrophename1 catastrophename2 cindemnitydutyrate claimdate
  claimno claimnotificationflag claimtype classcode comcode comname currency damageaddress
  damageaddressmark damageaddresstype damageareacode damageareaname damageareapostcode damagecode
  damageenddate damageendhour damageinsured damagekind damagelevel damagename damagestartdate
  damagestarthour damagetypecode damagetypename dealercode deathquantity deathunit deathunitname
  deductiblerate disasterarea disasterunit disasterunitname diseasecode diseasename endcasedate
  endcaseflag endcasercode enddate endhour entrustcomcode entrustedcomcode entrustflag escapeflag
  exchrate findCatasInfoByRegistDto fixedhospital fixedhospitalcode flag fraudlogo
  fraudrecoveramountjq fraudrecoveramountsh fraudtypes handler1code handler1name handlercode
  indemnityduty indemnitydutyrate inhospdate injuryflag injuryreasoncode innocenttreatmentflag
  inputdate insuredcode insuredname isautoclaimflag isbeyondpaidflag isfraudflag
  ismeetcustomercheck isreplevycase killquantity killunit killunitname language lflag lossesnumber
  lossesunitcode lossesunitname lossname lossquantity makecom noproductionarea noproductionunit
  noproductionunitname notfixedhospital operationcode operationname operatorcode operatorname
  outhospdate payselfflag personsituation policyno policytype registno remark replacedflag
  replevyflag riskcode roadflag startdate starthour statisticsym subrogate sumamount sumclaim
  sumdefloss sumpaid sumpremium sumquantity sumreplevy thirdcomflag thirdvehicleflag
`;

/** A household with its loss. */
export const householdKeys = `
  affectedarea affectedunit areacode areaname cardnumber claimno compartmentnumber compensateno
  contactway currency deathquantity deathunit disasterarea disasterunit earlabe earlabrange
  excelflag familyname familyno flag forestlocation forestpropertyno identifynumber identifytype
  insuredobjectnumber itemcode itemdetailname itemkindno itemno killquantity killunit kindcode
  kindname landparcelnumber lossamount lossdegree lossquantity noproductionarea noproductionunit
  policyno registno remark residualinsurance riskcode serialno unit
`;

/** What is compensated. */
export const lossKeys = `
  abdeductible amount arrangerate buydate claimrate compelcom compelpay compensateno currency
  currency1 currency2 currency3 currency4 deductible deductiblerate deprerate driverdeductiblerate
  dutydeductiblerate exchrate familyname familyno feetypecode feetypename flag hispaid
  indemnitydutyrate iscompel isduty itemaddress itemcode itemkindno itemvalue kindcode licenseno
  lossitem lossitemname lossname lossquantity nodutydeductamount nodutypay paylimit policyno
  recoveryobject recoveryrelateobject rejectreason remark riskcode serialno shouldpay sumdefpay
  sumdefpaytotalcommer sumloss sumrealpay sumrest sumthirdpaytotalcommer unit unitprice
`;

/** A fee. */
export const feeKeys = `
  accountcode businessno cardcode chargeamount chargecode chargename chargerate chargereport city
  cityname compensateno currency exchrate flag identifynumber identifytype ispayforsubrogation
  kindcode nodetype operatorcode paycurrency paycurrencyname payeenature payeenaturename
  payfeebanktypecode payfeebanktypename payfeename paynature paynaturename payobjectcode
  payobjectcodename payobjectname payobjecttype payobjecttypename paypayobjectcode payrefdate
  payreffee payserialno paytype paytypename payway paywayname policyno province provincename
  registno remark reserialno riskcode senddate serialno sumrealpay unitname zjid
`;

/** A payment. */
export const paymentKeys = `
  accountarea accountcode agriculturalarea areacode businessno cardcode centercode centicode
  checkcrossdate city cityname county currency currencyname excelflag fastpayflag identifynumber
  identifytype invoiceflag ispayforsubrogation issendaccinterfer lasalleroad licenseno nodetype
  noinvoiceresult operatorcode oppositecomcode oppositecomname organizationid payeenature
  payeenaturename payeetype payfeebanktypecode payfeebanktypename payfeename paynature
  paynaturename payobjectcode payobjectcodename payrefdate payreffee paytype paytypename payway
  paywayname policyno province provincename registno remark riskcode senddate serialno unitname
  uploadflag uppercentercode uppervoucherno voucherdate voucherno yearmonth zjid
`;

/** The basic part of an adjustment. */
export const adjustmentKeys = `
  advanceamount advancepaymentflag affectedarea affectedunit businesstype casetype claimno
  claimnotificationflag classcode coinsflag coinsrate comcode compensateno compensatetype currency
  damageaddress damageinsured damagestartdate damagestarthour damagetypecode damagetypename
  deathquantity deathunit disasterarea disasterunit drawbackflag exchrate growthphase handler1code
  handlercode indemnitydutyrate innocenttreatmentflag insuredname isappeal isassess isreplevycase
  killquantity killunit lawsuitflag lflag lossesnumber lossesunitcode makecom nexthandlercode
  noproductionarea noproductionunit operatorcode paymententrymethod paysumdutypaid policyno
  preservedate publicityendtime publicitystarttime registno remark replevyflag riskcode
  sumdutypaid sumloss sumnodutyfee sumpaid sumprepaid sumrest sumthispaid times underwritecode
  underwritename
`;

/** A survey. */
export const surveyKeys = `
  accidentcode accidentname accidenttype acciletterflag acciletterno affectedarea affectedunit
  arrvitetime assessarea assesscheckername assesscheckernumber assesscity assessprovince
  brigandageflag checkdate checker1 checker2 checkercerticode checklinker checknature checksite
  checktype checkunitname claimflag claimno claimnotificationflag claimtype cooperationflag
  damageaddress damageaddressmark damageaddresstype damageareacode damagecode damageinsured
  damagename damagestartdate damagestarthour damagetypecode damagetypename deathquantity deathunit
  disasterarea disasterunit entrustflag estimatefee estimateloss firstsiteflag flag handleunit
  handleunitcode indemnityduty injuryflag innocenttreatmentflag insurecarflag ismeetcustomercheck
  issingleaccident issitecheck killquantity killunit linkmanname linkmanphone linkmantype
  lossesnumber lossesunitcode mobiledealendtime mobiledealstarttime noproductionarea
  noproductionunit optiontype payselfflag personcarphotoflag policyno primarysceneflag quickflag
  referkind referserialno registno remark repeatinsureflag riskcode roadflag smallcase
  standcaseflag standcasereason subcertitype subclaimflag subrogate syncmobile temporarycarflag
  thirdvehicleflag unittype
`;
