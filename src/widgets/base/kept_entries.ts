// Where on the phone the unsaved entries of each form lie, and how earlier releases have left them there.
import { CacheManager, unsavedPrefix } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';

export type Fields = Record<string, unknown>;

/** A type of record with those fields of a form that are kept. */
export interface Parts<Entries> {
  new (): Entries;
  revive(copy: Fields): NoInfer<Entries>;
}

interface Kept {
  now: Fields;
  /** The form as the gateway had it. */
  began: Fields;
  /** The form before the first entry, and each save since that wasn't answered. */
  bases: Fields[];
}

const box = CacheManager.openOffline();

/** Another user never sees them. */
async function endOfKeys(): Promise<string> {
  const { usercode } = await AuthService.getUserInfo();
  return `_${usercode}`;
}

export const keyOf = async (form: string, number?: string | null): Promise<string> =>
  `${unsavedPrefix}${form}${number ?? ''}${await endOfKeys()}`;

/** Earlier releases kept only the changed fields, the second one with what they were before. */
export function entriesIn(kept: string, began: string): Kept {
  const entries = JSON.parse(kept);
  if (entries.bases) return entries;
  const { now, before } = entries.before ? entries : { now: entries, before: {} };
  const first = { ...JSON.parse(began), ...before };
  return { now: { ...first, ...now }, began: first, bases: [first] };
}

/** What lies there already stays. */
export async function move(from: string, to: string): Promise<void> {
  const kept = await box.get(from);
  if (kept === null || (await box.get(to)) !== null) return;
  await box.save(to, kept);
  await box.delete(from);
}

/** Keeps what was entered into a record with the number that the record has got by now. */
export const renumberEntries = async (form: string, from: string, to: string): Promise<void> =>
  move(await keyOf(form, from), await keyOf(form, to));

/** By the numbers of the records of a form: what was sent last, where no answer came. */
export async function unansweredSaves<Entries>(
  form: string,
  parts: Parts<Entries>,
): Promise<Map<string, Entries>> {
  const start = unsavedPrefix + form;
  const end = await endOfKeys();
  const saves = new Map<string, Entries>();
  for (const key of await box.keys(start)) {
    const { bases = [] }: Partial<Kept> = JSON.parse((await box.get<string>(key)) ?? '{}');
    if (!key.endsWith(end) || bases.length < 2) continue;
    saves.set(key.slice(start.length, -end.length), parts.revive(bases.at(-1)!));
  }
  return saves;
}
