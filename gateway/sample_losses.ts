// The losses that the sample gateway begins with, a line each: node and status of the case, the end of
// the policy's number, days since the report, cause, how many lines of the policy are affected, and what
// is special about it.
import type { Node } from './claims';

interface Special {
  /** Who helps with the survey, and how far they are. */
  assistant?: string;
  /** The status of a quick claim. */
  quick?: string;
  /** The share of its crop that a plot has lost, in percent. */
  lost?: string;
  /** What approvers are asked for besides the compensation, with the outcome, "0" while somebody decides. */
  asks?: string;
  /** A detour that the case has made. */
  road?: string;
  /** Whose the task is, though it is untouched. */
  handler?: string;
  /** Whether the households come from a list. */
  imported?: string;
  /** Whether a part was paid in advance. */
  prepaid?: string;
  /** Whether the claim must be up for public notice. */
  publicity?: string;
  /** Whether the old core system goes on with it. */
  old?: string;
}

const reportedInTheCounty = `
check 0 34 0 02 2
check 0 33 0 21 1 assistant=N3208001/0
check 0 31 1 03 3
check 0 32 1 08 1
check 0 35 2 03 1 quick=1
check 0 34 2 07 1 assistant=N3208001/2
check 0 33 3 21 1
check 0 31 3 01 2 assistant=N3208002/0
check 0 36 4 25 1
check 0 34 4 06 2
check 0 32 5 07 1 assistant=N3208002/4
check 0 31 5 02 4
check 2 31 6 04 5
check 2 34 6 02 2
check 2 33 7 21 1 assistant=N3208001/4
claim 0 34 8 02 2
claim 0 33 8 24 1
claim 0 35 9 03 2
claim 0 32 10 08 1
claim 0 31 10 03 3
claim 2 31 11 04 7 asks=G
claim 2 36 12 21 1 asks=Z
claim 6 34 13 03 1 asks=G
claim 9 33 14 25 1 asks=Z/14
compe 0 31 14 02 4 asks=L
compe 0 33 15 21 1 asks=L
compe 0 35 17 04 2 asks=L/13
compe 2 34 18 02 2 asks=Y
compe 6 32 20 08 1
veric 0 31 21 01 3 road=again
veric 0 33 24 22 1 road=reopened
veric 0 36 26 21 1 road=up
veric 2 34 30 03 1 prepaid
endca 4 32 38 07 1 asks=R
endca 4 33 52 21 1 asks=R/0
endca 4 35 75 03 2
endca 4 37 120 05 2 lost=5.1
endca 4 37 300 02 2 lost=8.25
`;

const reportedByMistake = `
regis 4 38 3 03 1 asks=A
regis 4 34 6 02 1 asks=A
`;

const reportedOnTheSpot = `
check 4 33 2 22 1 quick=1
check 4 37 3 02 1 quick=1
check 4 35 4 03 1 quick=2
check 4 37 6 06 1 quick=3
check 4 33 7 21 1 quick=3
check 4 32 11 07 1 quick=4
`;

const reportedInTheCity = `
compe 0 34 12 02 2
compe 0 31 13 04 6
compe 0 34 14 02 12 imported
compe 0 31 15 03 3 publicity
compe 0 32 16 08 1 old
compe 0 33 17 21 1 handler=wangfang
compe 0 32 18 07 1
compe 2 31 19 02 2 handler=wangfang
compe 0 33 19 22 2
compe 0 35 20 04 1
`;

const reportedByPhone = `
endca 4 34 41 02 2 lost=6.35
endca 4 35 43 03 1 lost=8.4
endca 4 32 45 07 1 lost=3.15
endca 4 33 47 22 1
endca 4 36 50 21 1
endca 4 34 55 06 1 lost=5.75
endca 4 37 58 02 2 lost=7.2
endca 4 33 61 24 1
endca 4 35 66 04 2 lost=4.65
endca 4 34 70 03 2 lost=9.15
endca 4 36 78 25 1
endca 4 37 84 05 1 lost=6.6
endca 4 33 91 21 1
endca 4 34 99 01 1 lost=8.85
endca 4 35 108 03 1 lost=3.45
endca 4 36 126 22 1
endca 4 37 139 02 2 lost=5.25
endca 4 34 151 02 2 lost=7.95
endca 4 35 166 04 1 lost=6.15
`;

/** The first digits of a report's number are those of the office that took it. */
const readSamples = (list: string, office: number) =>
  list
    .trim()
    .split('\n')
    .map((line, index, { length }) => {
      const [node, status = '', policy, days, cause = '', lines, ...special] = line.split(' ');
      return {
        registno: `4${office * 10_000_000_000 + 2_026_000_000 + length - index}`,
        policyno: `2${3_208_322_026_000_000 + Number(policy)}`,
        node: node as Node,
        status,
        days: Number(days),
        cause,
        lines: Number(lines),
        special: Object.fromEntries(special.map((text) => text.split('='))) as Special,
      };
    });

/** The latest first. */
export const samples = [
  ...readSamples(reportedInTheCounty, 320_832),
  ...readSamples(reportedInTheCity, 320_800),
  ...readSamples(reportedByPhone, 320_000),
  ...readSamples(reportedByMistake, 320_830),
  ...readSamples(reportedOnTheSpot, 320_831),
].sort((a, b) => a.days - b.days);

export type Sample = (typeof samples)[number];
