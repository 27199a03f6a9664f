// Reads layout sources into trees: {tag, file, line, at: {attribute: {v, line}}, kids, text}.

const TOKEN = /<!--[\s\S]*?-->|<(\/?)([\w.-]+)((?:\s+[\w.-]+\s*=\s*"[^"]*")*)\s*(\/?)>|<|[^<]+/g;
const MARKUP = /^<(color|b|i|u|url|size|outline)\b/;

/** The root element, or nothing if the file cannot be parsed; errors go to `say(line, what)`. */
export function parse(file, source, say) {
  const top = { kids: [], text: '' };
  const open = [top];
  let line = 1;
  const lineAt = (text, end = text.length) => line + text.slice(0, end).split('\n').length - 1;
  for (const match of source.matchAll(TOKEN)) {
    const [all, closing, tag, attributes, single] = match;
    const up = open.at(-1);
    if (closing) {
      if (up.tag !== tag)
        return say(line, up.tag ? `</${tag}> closes <${up.tag}> of line ${up.line}` : `</${tag}> closes nothing`);
      open.pop();
    } else if (tag) {
      const n = { tag, file, line, at: {}, kids: [], text: '' };
      const start = all.indexOf(attributes);
      for (const a of attributes.matchAll(/([\w.-]+)\s*=\s*"([^"]*)"/g))
        n.at[a[1]] = { v: decode(a[2]), line: lineAt(all, start + a.index + a[0].length) };
      up.kids.push(n);
      if (!single) open.push(n);
    } else if (all === '<') {
      const markup = MARKUP.test(source.slice(match.index));
      return say(
        line,
        markup
          ? 'markup in a text takes square brackets: [color=#336d45]…[/color]'
          : 'this tag cannot be read; every value stands in quotes: x="15"',
      );
    } else if (!all.startsWith('<!--')) up.text += decode(all);
    line = lineAt(all);
  }
  if (open.length > 1) return say(open.at(-1).line, `<${open.at(-1).tag}> is never closed`);
  if (top.kids.length !== 1) return say(line, 'a file holds one element');
  tidy(top.kids[0]);
  return top.kids[0];
}

const decode = text =>
  text.replace(/&(\w+);/g, (all, name) => ({ amp: '&', lt: '<', gt: '>', quot: '"' })[name] ?? all);

/** Line breaks in a text count, indents do not. */
function tidy(n) {
  n.text = n.text.trim().replace(/\n\s*/g, '\n');
  n.kids.forEach(tidy);
}

export const value = (n, key) => n.at[key]?.v;
export const number = (n, key) => (n.at[key] ? Number(n.at[key].v) : undefined);
export const words = text => text?.trim().split(/\s+/).filter(Boolean) ?? [];
export const numbers = text => words(text).map(Number);
/** The data without its unset properties. */
export const clean = data => Object.fromEntries(Object.entries(data).filter(([, v]) => v !== undefined));
/** The attributes alone: {name: value}. */
export const plain = at => Object.fromEntries(Object.entries(at).map(([key, a]) => [key, a.v]));

/** "redState" is page yes, "!redState" any other page, "state:a,b" either of two; words side by side must all hold. */
export function conditions(text) {
  return words(text).map(word => {
    const [name, pages = 'yes'] = word.replace('!', '').split(':');
    return { not: word[0] === '!', name, pages: pages.split(',') };
  });
}
