const TURNS = 1000;

/** Until the check holds. Counts turns of the event loop, not seconds, of which a busy machine may take many. */
export async function soon(check: () => void): Promise<void> {
  for (let left = TURNS; ; left--) {
    try {
      return check();
    } catch (error) {
      if (!left) throw error;
    }
    await new Promise(setImmediate);
  }
}
