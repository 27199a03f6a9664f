// The first code of all, and so small that it never keeps the page from being seen.
import { BootPage } from './BootPage';
import { bootTexts } from './bootTexts';

const page = new BootPage();
const seen = new Promise(resolve => {
  requestAnimationFrame(() => setTimeout(resolve));
  setTimeout(resolve, 500); // nobody looks at a page in the background
});

seen
  .then(() => import('./main'))
  .then(({ start }) => start(page))
  .catch((error: unknown) => {
    console.error(error);
    page.shown = true;
    page.trouble = { text: bootTexts.noCode, again: () => location.reload() };
    page.draw();
  });
