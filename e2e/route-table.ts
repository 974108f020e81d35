import { registerHooks } from 'node:module';
import { pathToFileURL } from 'node:url';

export interface Screen {
  path: string;
  only?: 'list' | 'detail';
  load: unknown;
}

/** The app's own table: a screen that is added there is looked at by the tools that ask here. */
export async function readScreens(): Promise<Screen[]> {
  // Only the bundler finds modules by the app's short names. The guard needs the whole app around it.
  const hooks = registerHooks({
    resolve: (name, context, next) => {
      if (name.endsWith('/deactivate.guard')) {
        return {
          url: 'data:text/javascript,export const askBeforeLeaving = 0',
          shortCircuit: true,
        };
      }
      if (name.startsWith('@/')) return next(fileUrl(`src/${name.slice(2)}.ts`), context);
      return next(/^\.\.?\//.test(name) && !/\.\w+$/.test(name) ? `${name}.ts` : name, context);
    },
  });
  try {
    const { screens } = (await import(fileUrl('src/app/routes.ts'))) as { screens: Screen[] };
    return [...screens];
  } finally {
    hooks.deregister();
  }
}

const fileUrl = (path: string) => pathToFileURL(path).href;
