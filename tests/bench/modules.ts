// The page in which each file of modules/ measures.
import type { Row } from './row';

const files = import.meta.glob<{ default: () => Promise<Row[]> }>('./modules/*.ts');

window.measure = async (name) => (await files[`./modules/${name}.ts`]!()).default();
