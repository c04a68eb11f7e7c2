// The households that a policy insures, as claims need them.
import { type Fields, mainOf, type Proposal } from './proposals';

/**
 * Who joined a policy by endorsement, which its proposal doesn't tell: the policy, the household's number,
 * the person with certificate, phone and card, a plot if it is known, and how much is insured.
 */
const joined = `
23208322026000031 4 葛红梅 320832197706122140 15195386027 6217993080417725536 XW-0121 12.5
23208322026000031 5 孙正奎 320832196403155215 13770411968 6228480391750264819 - 30
23208322026000034 3 沈桂芳 320832195809071228 15126018159 6217993613186091396 SQ-0071 4.6
23208322026000034 4 蒋文华 320832198103181752 15996030824 6217993821993518192 SQ-0074 4.6
23208322026000034 5 邵长林 320832197805086018 15937865797 6228480194875749112 SQ-0077 12.6
23208322026000034 6 顾玉珍 320832197506233268 15225276018 6217993971147104975 SQ-0080 5.8
23208322026000034 7 费建军 320832198601075936 18265075291 6228480366712768428 SQ-0083 9.1
23208322026000034 8 秦素云 320832196404222424 15946563212 6217993924402685998 SQ-0086 7.4
23208322026000034 9 殷德才 320832198002165032 13889078666 6228480313721590104 SQ-0089 6.7
23208322026000034 10 史春兰 320832197903212647 13881590139 6217993711777741211 SQ-0092 7.4
23208322026000034 11 夏永康 320832196412181159 18247280385 6217993148525388856 SQ-0095 11.3
23208322026000034 12 汤秀梅 320832195601262746 15933633875 6217993395755131379 SQ-0098 11.3
`
  .trim()
  .split('\n')
  .map((line) => {
    const [policyno, familyNo, insuredName, identifyNumber, contactWay, cardNumber, plot, size] =
      line.split(' ');
    const insured =
      plot === '-' ? { quantity: size } : { areaPlotNo: plot, areaPlotInsureAcreage: size };
    const person = { insuredName, identifytype: '01', identifyNumber, contactWay, cardNumber };
    return { policyno, familyNo, ...person, ...insured } as Fields;
  });

/**
 * Whom a policy insures, a line for each plot or herd. They share the number of the coverage that
 * insures them.
 */
export function insuredOf(proposal: Proposal): Fields[] {
  const main = mainOf(proposal);
  const [coverage] = proposal.record.titemkindMainQueryDetailRespDtos as [Fields];
  const others = joined.filter(({ policyno }) => policyno === main.policyno);
  return [...proposal.households, ...others].map((row) => {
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
