// Answers what the offline map asks for below /gis/ with the files of the documents directory.
import { documents } from './folders';
import { TypeResolver } from './type_resolver';

/** Map packages and photos come from outside: opened as pages they run no script and see no data. */
const foreignFolders = ['layer', 'images'];

export async function answerFromDocuments(path: string): Promise<Response> {
  // The page holds this lock for as long as the server is started.
  const { held } = await navigator.locks.query();
  if (!held?.some(({ name }) => name === '/gis/')) return Response.error();
  try {
    const names = (path.endsWith('/') ? `${path}index.html` : path).split('/').filter(Boolean);
    return (await load(names)) ?? (await load(names.map(decode))) ?? new Response();
  } catch (error) {
    if (import.meta.env.DEV) console.info(path, error);
    return new Response();
  }
}

async function load(names: string[]): Promise<Response | null> {
  const path = names.join('/');
  const file = await documents.read(path);
  if (!file) return null;
  const headers = new Headers({ 'Content-Type': TypeResolver.lookup(path) || 'text/html' });
  if (foreignFolders.includes(names[1]!)) headers.set('Content-Security-Policy', 'sandbox');
  return new Response(file, { headers });
}

/** Chinese names arrive escaped. What is a name stays one: it never becomes a path. */
function decode(name: string): string {
  const plain = decodeURIComponent(name);
  if (plain.includes('/')) throw new Error(`Not a name: ${plain}`);
  return plain;
}
