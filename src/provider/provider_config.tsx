// Puts the shared model around a page that was opened with the name of one.
import { createContext, type ReactNode, useContext, useEffect, useRef } from 'react';
import { BaseProvider } from './base_provider';
import { RegistModel } from './regist_model';
import { useNotifier } from './screen_state';

type Model = new () => BaseProvider;

const models: Record<string, Model> = { regist_model: RegistModel };

/** The latest model of each kind; a page opened with "Update" shares it. */
const current = new Map<Model, BaseProvider>();

const ModelContext = createContext<() => BaseProvider>(() => {
  throw new Error('No model was given to this page');
});

export class ProviderConfig {
  /** Makes a model known by name: one that calls services comes with the code of its pages. */
  static addModel(key: string, type: Model): void {
    models[key] = type;
  }

  /** Call it once for each opened page: unless it is an "Update", the page gets a fresh model. */
  static getNotifierProvider(key: string, child: ReactNode, notifierType = ''): ReactNode {
    const type = models[key] ?? BaseProvider;
    const shared = notifierType === 'Update' ? current.get(type) : undefined;
    if (!shared) current.delete(type);
    return (
      <ModelProvider type={type} shared={shared}>
        {child}
      </ModelProvider>
    );
  }
}

interface ModelProviderProps {
  type: Model;
  shared?: BaseProvider;
  children: ReactNode;
}

function ModelProvider({ type, shared, children }: ModelProviderProps) {
  const own = useRef<BaseProvider>(null);
  const alive = useRef(true);
  useEffect(() => {
    alive.current = true;
    return () => {
      alive.current = false;
      // In development a component is taken down and put back at once.
      queueMicrotask(() => alive.current || own.current?.dispose());
    };
  }, []);
  const read = () => {
    if (shared) return shared;
    if (!own.current) {
      own.current = new type();
      if (type !== BaseProvider) current.set(type, own.current);
    }
    return own.current;
  };
  return <ModelContext value={read}>{children}</ModelContext>;
}

/** The page's model; the component is drawn again whenever it changes. */
export function useModel<T extends BaseProvider>(type: new () => T): T {
  const model = useContext(ModelContext)();
  if (!(model instanceof type)) throw new Error('The page was opened with another model');
  return useNotifier(model);
}
