// Traces for developers; a release prints none.

type Print = (...message: unknown[]) => void;

const inDevelopment = (print: Print): Print => (import.meta.env.DEV ? print : () => {});

const logger = {
  debug: inDevelopment((...message) => console.debug(...message)),
  info: inDevelopment((...message) => console.info(...message)),
  warning: inDevelopment((...message) => console.warn(...message)),
  error: inDevelopment((...message) => console.error(...message)),
};

export class LogUtil {
  static get() {
    return logger;
  }
}
