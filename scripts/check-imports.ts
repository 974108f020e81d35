import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import ts from 'typescript';

// Finds circles of imports. Where one appears, a piece stands in the wrong room.

const files = globSync('src/**/*.ts', { exclude: (name) => name.endsWith('.spec.ts') });
const imports = new Map(files.map((file) => [file, importsOf(file)]));
const visited = new Set<string>();
const circles: string[][] = [];

for (const file of files) follow(file, []);
for (const circle of circles) console.error(`These import each other:\n  ${circle.join('\n  ')}`);
console.log(`${files.length} files, ${circles.length} circles of imports`);
process.exitCode = circles.length > 0 ? 1 : 0;

function follow(file: string, way: string[]): void {
  if (way.includes(file)) {
    circles.push([...way.slice(way.indexOf(file)), file]);
  } else if (!visited.has(file)) {
    for (const next of imports.get(file) ?? []) follow(next, [...way, file]);
    visited.add(file);
  }
}

/** What only names a type is gone when the app runs. */
function importsOf(file: string): string[] {
  const source = ts.createSourceFile(file, readFileSync(file, 'utf8'), ts.ScriptTarget.Latest);
  return source.statements.flatMap((statement) => {
    if (!ts.isImportDeclaration(statement) && !ts.isExportDeclaration(statement)) return [];
    if (!statement.moduleSpecifier || isOnlyTypes(statement)) return [];
    const { text } = statement.moduleSpecifier as ts.StringLiteral;
    if (text.startsWith('@/')) return [`${join('src', text.slice(2))}.ts`];
    return text.startsWith('.') ? [`${join(dirname(file), text)}.ts`] : [];
  });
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
