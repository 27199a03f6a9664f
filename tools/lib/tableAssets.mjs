// Checks that what the config tables name is published.
const RULES = 'art/tableColumns.mjs';
const NAMES = /^[A-Za-z][\w/]*(,[\w/]+)*$/;

/**
 * Gives a line for each fault. `tables`: [{name, file, rows}]. `rules`: as in RULES.
 * `made`: sets of the names of `pictures` and `sounds`,
 * and `animationsOf(figure)`, which gives nothing where there is no such figure.
 */
export function checkTableAssets(tables, rules, made) {
  const problems = [];
  for (const { name, file, rows } of tables)
    for (const [i, row] of rows.entries())
      for (const [key, cell] of Object.entries(row)) {
        const column = `${name}.${key}`;
        if (typeof cell !== 'string' || !NAMES.test(cell) || rules.other.includes(column)) continue;
        const missing = missingOf(column, cell.split(','), rules, made);
        if (!missing.length) continue;
        problems.push(`${file}:${i + 2}: ${key} names ${missing.join(', ')}, which nobody makes; see ${RULES}`);
      }
  return problems;
}

function missingOf(column, names, rules, made) {
  const absent = (kind, all, known) => all.filter(name => !known.has(name)).map(name => `the ${kind} ${name}`);
  if (rules.sounds.includes(column)) return absent('sound', names, made.sounds);
  if (rules.figureLists[column])
    return names
      .map(name => rules.figureLists[column].replaceAll('{}', name))
      .filter(figure => !made.animationsOf(figure))
      .map(figure => `the figure ${figure}`);
  if (!rules.figures[column]) return absent('picture', names, made.pictures);
  const figure = rules.figures[column].replaceAll('{}', names[0]);
  const animations = made.animationsOf(figure);
  return animations ? absent(`animation of ${figure}`, names.slice(1), new Set(animations)) : [`the figure ${figure}`];
}
