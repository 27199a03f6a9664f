/** The files of each bundle of code, as the build wrote them into the page; none while developing. */
const files = JSON.parse(document.getElementById('scriptFiles')!.textContent) as Record<string, string[]>;

async function fetched(url: string): Promise<void> {
  const reply = await fetch(url);
  if (!reply.ok) throw new Error(`${url}: status ${reply.status}`);
  await reply.arrayBuffer();
}

/**
 * Many browsers remember that a module failed to load, and never ask for it again. So the files are fetched first, as
 * often as it takes, and imported from the browser's cache.
 */
const whenFetched = (name: string, run: () => Promise<unknown>) => async (): Promise<unknown> => {
  await Promise.all((files[name] ?? []).map(fetched));
  return run();
};

export const scripts = {
  Framework: whenFetched('Framework', () => import('#src/framework')),
  Script: whenFetched('Script', () => import('./Script')),
};
