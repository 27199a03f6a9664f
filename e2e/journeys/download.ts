// What is sent up to the login screen and up to the town stays within its limits. `npm run journey -- download`
import { measure } from '../bench/download';
import { printRows } from '../bench/Row';
import { launch } from '../openPage';

const browser = await launch();
try {
  process.exitCode = printRows(await measure(browser));
} finally {
  await browser.close();
}
