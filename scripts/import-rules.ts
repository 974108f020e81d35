import { posix } from 'node:path';
import ts from 'typescript';

/** What a source file of the app needs of another one. */
interface Import {
  file: string;
  /** It is loaded when a route is opened, and closes no circle. */
  isLate: boolean;
}

/** Areas with tables of their own. All else is shared. */
const AREAS = ['job', 'forms', 'counters', 'measurements', 'stock'];

const areaOf = (file: string) => AREAS.find((area) => file.startsWith(`src/${area}/`));
/** A service that stands beside its screen belongs to it. */
const isScreen = (file: string) =>
  /\/(components|pages)\//.test(file) && !/\/(services|model)\//.test(file);
const isService = (file: string) => file.endsWith('.service.ts') && !isScreen(file);
/** Table services, with the statements that stand beside them, and clients of the server. */
const isTable = (file: string) => /-(database\.service|api\.service|statements)\.ts$/.test(file);
const isDatabase = (file: string) => file.startsWith('src/tools/database/');

/** What only the owner of a table may reach for. */
const OWNERS_ONLY = /\b(databaseServiceExposed\(|BaseDatabaseEntity\.connection\b)/;

/** Every fault that the sources have, by their paths from the project's folder. */
export function findFaults(sources: ReadonlyMap<string, string>): string[] {
  const imports = new Map(
    [...sources].map(([file, text]) => [
      file,
      importsOf(file, text).filter((each) => sources.has(each.file)),
    ]),
  );
  const faults = [...sources].flatMap(([file, text]) => [
    ...imports.get(file)!.flatMap((each) => judge(file, each.file) ?? []),
    ...((isScreen(file) || areaOf(file)) && !isTable(file) && OWNERS_ONLY.test(text)
      ? [`${file} reaches into the database: leave that to a table service.`]
      : []),
  ]);
  return [...faults, ...findCircles(imports)];
}

function judge(file: string, imported: string): string | undefined {
  const area = areaOf(imported);
  if (isScreen(file) && (isTable(imported) || isDatabase(imported))) {
    return `${file} is a screen and imports ${imported}: ask a business service.`;
  }
  if (isService(file) && isScreen(imported)) {
    return `${file} is a service and imports the screen ${imported}: let the screen call the service.`;
  }
  if (area && isTable(imported) && areaOf(file) !== area) {
    return `${file} imports ${imported} of another area: ask that area's business service.`;
  }
  return undefined;
}

function findCircles(imports: ReadonlyMap<string, Import[]>): string[] {
  const visited = new Set<string>();
  const circles: string[] = [];
  const follow = (file: string, way: string[]) => {
    if (way.includes(file)) {
      const circle = [...way.slice(way.indexOf(file)), file];
      circles.push(
        `These import each other, so one stands in the wrong room: ${circle.join(' > ')}`,
      );
    } else if (!visited.has(file)) {
      for (const next of imports.get(file) ?? []) {
        if (!next.isLate) follow(next.file, [...way, file]);
      }
      visited.add(file);
    }
  };
  for (const file of imports.keys()) follow(file, []);
  return circles;
}

/** What only names a type is gone when the app runs. */
function importsOf(file: string, text: string): Import[] {
  const found: Import[] = [];
  const add = (specifier: ts.Node | undefined, isLate: boolean) => {
    if (!specifier || !ts.isStringLiteralLike(specifier)) return;
    const { text: path } = specifier;
    const from = path.startsWith('@/') ? `src/${path.slice(2)}` : undefined;
    const relative = path.startsWith('.') ? posix.join(posix.dirname(file), path) : undefined;
    const target = from ?? relative;
    if (target) found.push({ file: `${target.replace(/\.ts$/, '')}.ts`, isLate });
  };
  const visit = (node: ts.Node): void => {
    if (ts.isImportDeclaration(node) || ts.isExportDeclaration(node)) {
      if (!isOnlyTypes(node)) add(node.moduleSpecifier, false);
    } else if (ts.isCallExpression(node) && node.expression.kind === ts.SyntaxKind.ImportKeyword) {
      add(node.arguments[0], true);
    }
    ts.forEachChild(node, visit);
  };
  visit(ts.createSourceFile(file, text, ts.ScriptTarget.Latest));
  return found;
}

function isOnlyTypes(statement: ts.ImportDeclaration | ts.ExportDeclaration): boolean {
  if (ts.isExportDeclaration(statement)) return statement.isTypeOnly;
  const clause = statement.importClause;
  const named = clause?.namedBindings;
  return (
    !!clause &&
    (clause.phaseModifier === ts.SyntaxKind.TypeKeyword ||
      (!clause.name &&
        !!named &&
        ts.isNamedImports(named) &&
        named.elements.every(({ isTypeOnly }) => isTypeOnly)))
  );
}
