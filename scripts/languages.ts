import { readdirSync } from 'node:fs';
import { parse } from 'node:path';

export const textFolder = 'src/assets/i18n';
export const languages = readdirSync(textFolder).map((file) => parse(file).name);
