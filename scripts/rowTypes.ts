import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Database, getDatabase } from '@/db/connection';
import { initDatabase } from '@/db/start';

export const ROWS_FILE = join(__dirname, '../src/db/rows.ts');

const LINE_WIDTH = 110;
const TYPES: Record<string, string> = { TEXT: 'string', INTEGER: 'number', REAL: 'number' };

interface Table {
  name: string;
  sql: string;
}

interface Column {
  name: string;
  type: string;
  notnull: number;
}

/** A record type for each table of a started file: `sales` gives `SaleRow`. */
export async function describeRows(): Promise<string> {
  await initDatabase();
  const db = await getDatabase();
  const tables = await db.all<Table>(
    `SELECT name, sql FROM sqlite_master WHERE type = 'table' ORDER BY name`,
  );
  const rows = await Promise.all(tables.map((table) => describeTable(db, table)));
  const listColumns = async (belongs: (column: Column) => boolean) =>
    (await Promise.all(tables.map((table) => describeColumns(db, table, belongs)))).join('');
  const byTable = tables.map(({ name }) => `  ${name}: ${rowName(name)};\n`).join('');
  return `// Written by \`npm run rows\` from the database's layout. Don't edit.

${rows.join('\n')}
/** The row of each table. */
export interface Tables {
${byTable}}

/** The columns of each table that name a user, foreign key or not. */
export const USER_COLUMNS: Partial<Record<keyof Tables, readonly string[]>> = {
${await listColumns(({ name }) => name.endsWith('user_id'))}};

/** Those that hold numbers; all others hold text. */
export const NUMBER_COLUMNS: Partial<Record<keyof Tables, readonly string[]>> = {
${await listColumns(({ type }) => TYPES[type] === 'number')}};
`;
}

async function describeColumns(
  db: Database,
  { name }: Table,
  belongs: (column: Column) => boolean,
): Promise<string> {
  const columns = await db.all<Column>(`PRAGMA table_info(${name})`);
  const names = columns.filter(belongs).map((column) => `'${column.name}'`);
  if (names.length === 0) return '';
  const line = `  ${name}: [${names.join(', ')}],\n`;
  if (line.length <= LINE_WIDTH) return line;
  return `  ${name}: [\n${names.map((column) => `    ${column},\n`).join('')}  ],\n`;
}

async function describeTable(db: Database, table: Table): Promise<string> {
  const columns = await db.all<Column>(`PRAGMA table_info(${table.name})`);
  const fields = columns.map((column) => describeColumn(column, allowedValues(table.sql, column.name)));
  return `export interface ${rowName(table.name)} {\n${fields.join('')}}\n`;
}

function describeColumn({ name, type, notnull }: Column, values: string[]): string {
  const types = values.length > 0 ? values : [TYPES[type] ?? 'unknown'];
  if (!notnull) types.push('null');
  const line = `  ${name}: ${types.join(' | ')};\n`;
  if (line.length <= LINE_WIDTH) return line;
  return `  ${name}:${types.map((value) => `\n    | ${value}`).join('')};\n`;
}

/** What the table's CHECK allows in the column, as SQL and TypeScript both write it. */
export const allowedValues = (tableSql: string, column: string): string[] =>
  tableSql.match(new RegExp(`CHECK \\(${column} IN \\(([^)]*)\\)`))?.[1]?.split(', ') ?? [];

function rowName(table: string): string {
  const singular = table
    .replace(/ies$/, 'y')
    .replace(/sses$/, 'ss')
    .replace(/(?<!s|setting)s$/, '');
  const words = singular.split('_').map((word) => word.charAt(0).toUpperCase() + word.slice(1));
  return `${words.join('')}Row`;
}

if (require.main === module) void describeRows().then((text) => writeFileSync(ROWS_FILE, text));
