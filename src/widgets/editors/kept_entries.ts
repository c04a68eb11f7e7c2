// Where on the phone the unsaved entries of each form lie, and how earlier releases have left them there.
import { CacheManager, unsavedPrefix } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import type { Version } from '@/utils/merge_changes';
import { storageMessage } from '@/utils/storage_full';

export type Fields = Record<string, unknown>;

/** A type of record with those fields of a form that are kept. */
export interface Parts<Entries> {
  new (): Entries;
  revive(copy: Fields): NoInfer<Entries>;
}

/** What is kept of a form, in JSON. */
interface Kept {
  now: string;
  /** The form before the first entry, when it had completed itself. */
  first: string;
  /** What the gateway had when it told that last. */
  began: Version<string>;
  /** What was sent since, and not answered. */
  sent: string | null;
}

const box = CacheManager.openOffline();

/** A text on the phone. */
export class KeptText {
  text: string | null = null;

  constructor(private readonly key: string) {}

  async read(): Promise<void> {
    this.text = await box.get<string>(this.key);
  }

  /** Replaces it, or deletes it. The user is told once that the phone can't keep it. */
  async write(text: string | null): Promise<void> {
    if (text === this.text) return;
    const hasFailed = this.text === '';
    this.text = text;
    try {
      await (text ? box.save(this.key, text) : box.delete(this.key));
    } catch (error) {
      LogUtil.get().warning(error);
      // What couldn't be deleted is compared with the gateway's when it comes back.
      if (!text) return;
      if (!hasFailed) Alert(storageMessage(error, '填写的内容未能保留在手机上，请尽快保存'));
      // On a full phone the next look tries again.
      this.text = '';
    }
  }
}

/** Another user never sees them. */
async function endOfKeys(): Promise<string> {
  const { usercode } = await AuthService.getUserInfo();
  return `_${usercode}`;
}

export const keyOf = async (form: string, number?: string | null): Promise<string> =>
  `${unsavedPrefix}${form}${number ?? ''}${await endOfKeys()}`;

export const textOf = ({ now, first, began, sent }: Kept): string =>
  `{"now":${now},"began":${began.form},"isSent":${began.isSent},` +
  `"bases":[${sent ? [first, sent] : first}]}`;

/** Earlier releases kept only the changed fields, the second one with what they were before. */
export function keptIn(text: string, stored: string): Kept {
  const left = JSON.parse(text);
  const { now, before } = left.before || left.bases ? left : { now: left };
  const [first, ...sent] = left.bases ?? [{ ...JSON.parse(stored), ...before }];
  return {
    now: JSON.stringify({ ...first, ...now }),
    first: JSON.stringify(first),
    began: { form: JSON.stringify(left.began ?? first), isSent: left.isSent === true },
    sent: sent.length > 0 ? JSON.stringify(sent.at(-1)) : null,
  };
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
    const { bases = [] } = JSON.parse((await box.get<string>(key)) ?? '{}');
    if (!key.endsWith(end) || bases.length < 2) continue;
    saves.set(key.slice(start.length, -end.length), parts.revive(bases.at(-1)));
  }
  return saves;
}
