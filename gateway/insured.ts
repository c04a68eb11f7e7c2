// The households that a policy insures, as claims need them.
import { type Fields, mainOf, type Proposal } from './proposals';

/** Who joined a policy by endorsement, which its proposal doesn't tell. */
const joined: Record<string, Fields[]> = {
  '23208322026000031': [
    {
      familyNo: '4',
      insuredName: '葛红梅',
      identifytype: '01',
      identifyNumber: '320832197706122140',
      contactWay: '15195386027',
      cardNumber: '6217993080417725536',
      areaPlotNo: 'XW-0121',
      areaPlotInsureAcreage: '12.5',
    },
    {
      familyNo: '5',
      insuredName: '孙正奎',
      identifytype: '01',
      identifyNumber: '320832196403155215',
      contactWay: '13770411968',
      cardNumber: '6228480391750264819',
      quantity: '30',
    },
  ],
};

/**
 * Whom a policy insures, a line for each plot or herd. They share the number of the coverage that
 * insures them.
 */
export function insuredOf(proposal: Proposal): Fields[] {
  const main = mainOf(proposal);
  const [coverage] = proposal.record.titemkindMainQueryDetailRespDtos as [Fields];
  return [...proposal.households, ...(joined[main.policyno] ?? [])].map((row) => {
    const [itemcode, itemdetailname] = row.itemName?.includes('-')
      ? row.itemName.split('-')
      : [coverage.itemcode, coverage.itemdetailname];
    const quantity = Number(row.areaPlotInsureAcreage ?? row.quantity);
    return {
      policyno: main.policyno,
      familyno: Number(row.familyNo),
      quantity,
      residualinsurance: quantity * Number(coverage.unitamount),
      areaplotno: row.areaPlotNo,
      areaplotacreage: row.areaPlotInsureAcreage,
      cardnumber: row.cardNumber,
      contactway: row.contactWay,
      batchnumber: row.batchNumber,
      familyname: row.insuredName,
      forestnumber: row.forestNumber,
      identifytype: row.identifytype,
      identifynumber: row.identifyNumber,
      itemdetailname,
      itemcode,
      itemkindno: 1,
      kindcode: coverage.kindcode,
      kindname: coverage.kindname,
    };
  });
}
