// Named boxes of keys and values that survive restarts.
//
// A box lies whole in memory: what was put is read back at once, and goes to storage behind it, in
// the order in which it was put.
import { type DBSchema, type IDBPDatabase, openDB } from 'idb';

interface Schema extends DBSchema {
  entries: { key: [box: string, key: string]; value: unknown };
}

let database: Promise<IDBPDatabase<Schema>> | undefined;
const opening = new Map<string, Promise<Box>>();
const open = new Map<string, Box>();

function openDatabase() {
  database ??= openDB<Schema>('boxes', 1, {
    upgrade: (created) => created.createObjectStore('entries'),
    // Another window wants to change or remove the database: let it.
    blocking: (_current, _blocked, event) => (event.target as IDBDatabase).close(),
    // The browser closes it when the phone's storage has failed; that may have passed.
    terminated: () => {
      database = undefined;
    },
  }).catch((error) => {
    database = undefined;
    throw error;
  });
  return database;
}

export class Box {
  private constructor(
    readonly name: string,
    private readonly entries: Map<string, unknown>,
  ) {}

  /** The box of this name, if it is open. */
  static opened(name: string): Box | undefined {
    return open.get(name);
  }

  static open(name: string): Promise<Box> {
    let box = opening.get(name);
    if (!box) {
      box = Box.read(name);
      opening.set(name, box);
      // A box that could not be opened may be tried again.
      box.catch(() => opening.delete(name));
    }
    return box;
  }

  private static async read(name: string): Promise<Box> {
    const all = IDBKeyRange.bound([name], [name, []]);
    const { store } = (await openDatabase()).transaction('entries');
    const [keys, values] = await Promise.all([store.getAllKeys(all), store.getAll(all)]);
    const box = new Box(name, new Map(keys.map(([, key], index) => [key, values[index]])));
    open.set(name, box);
    return box;
  }

  get(key: string): unknown {
    return this.entries.get(key);
  }

  get keys(): string[] {
    return [...this.entries.keys()];
  }

  /** About how much room it takes, in bytes. */
  get size(): number {
    const texts = [...this.entries].flatMap(([key, value]) => [key, JSON.stringify(value) ?? '']);
    return new Blob(texts).size;
  }

  /** The value is readable at once; the promise ends when it is stored. */
  async put(key: string, value: unknown): Promise<void> {
    // A copy, so that a later change of the caller's object reaches neither memory nor storage.
    const kept = structuredClone(value);
    this.entries.set(key, kept);
    await (await openDatabase()).put('entries', kept, [this.name, key]);
  }

  async delete(key: string): Promise<void> {
    this.entries.delete(key);
    await (await openDatabase()).delete('entries', [this.name, key]);
  }

  async clear(): Promise<void> {
    this.entries.clear();
    const all = IDBKeyRange.bound([this.name], [this.name, []]);
    await (await openDatabase()).delete('entries', all);
  }
}
