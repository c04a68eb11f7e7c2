// What all forms do with the lines of a claim: its households, fees and payments.
import { Alert } from '@/utils/alert';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';

/** How many households a claim may have to be worked on here. */
export const mostHouseholds = 5;

/**
 * Whether a claim can get another household; the user has been told otherwise. `hasMore` says that the
 * gateway has some beyond these.
 */
export function hasRoom(households: unknown[], hasMore = false): boolean {
  const isPossible = !hasMore && households.length < mostHouseholds;
  if (!isPossible) Alert('更多信息请去PC端进行操作');
  return isPossible;
}

export function askToDelete(lines: unknown[], position: number, onDeleted: () => void): void {
  ShowDialogPage.showCommonDialog('是否删除？', () => {
    lines.splice(position, 1);
    onDeleted();
  });
}

/** The first number from `start` on that no line has. One that can't be read counts as 0. */
export function freeNumber(lines: { serialno: number | string | null }[], start: number): number {
  const taken = new Set(
    lines.map(({ serialno }) => (/^\d+$/.test(String(serialno)) ? Number(serialno) : 0)),
  );
  let number = start;
  while (taken.has(number)) number++;
  return number;
}
