import fs from 'node:fs';
import path from 'node:path';

/** A JSON file that is replaced whole, so that a crash leaves either the old content or the new. */
export class StateFile {
  private written = '';

  constructor(readonly file: string) {}

  /** Undefined before the first write. Throws if the file cannot be read or parsed. */
  read(): unknown {
    if (!fs.existsSync(this.file)) return undefined;
    return JSON.parse(fs.readFileSync(this.file, 'utf8'));
  }

  /** Does not touch the disk when the state is the one written last. */
  write(state: unknown): void {
    const text = JSON.stringify(state);
    if (text === this.written) return;
    const temporary = `${this.file}.${process.pid}.tmp`;
    fs.mkdirSync(path.dirname(this.file), { recursive: true });
    fs.writeFileSync(temporary, text, { mode: 0o600, flush: true });
    fs.renameSync(temporary, this.file);
    this.written = text;
  }

  /** Moves the file to a name that no write will replace, and returns that name. */
  setAside(): string {
    let number = 1;
    while (fs.existsSync(`${this.file}.unreadable-${number}`)) number++;
    const kept = `${this.file}.unreadable-${number}`;
    fs.renameSync(this.file, kept);
    return kept;
  }
}
