// Tells what a file contains by its name.
import list from './media_types.txt?raw';

/** From extension to media type. The list names some extensions twice; the later type counts. */
const types = new Map<string, string>();
for (const line of list.split('\n')) {
  const [type = '', ...extensions] = line.split(' ');
  for (const extension of extensions) types.set(extension, type);
}

export class TypeResolver {
  /** The media type of a path or file name, or the empty text. */
  static lookup(path: string): string {
    const extension = path.slice(path.lastIndexOf('.') + 1).toLowerCase();
    return types.get(extension) ?? '';
  }
}
