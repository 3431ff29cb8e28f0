// An app that shows one surface, at the place that its argument names.
import { join } from 'node:path';
import { SystemClock } from '../../../clock/system-clock';
import { childPrograms } from '../../../system/programs/child-programs';
import { paintPng } from '../../png.fixture';
import { WindowsPresenter } from '../windows-presenter';

const bounds = JSON.parse(process.argv[2]!);
const script = join(import.meta.dirname, 'presenter.windows.fixture.mjs');
const presenter = new WindowsPresenter(childPrograms, script, new SystemClock());
presenter.on('died', (reason) => console.log(reason));
// The surface is arranged before anything is drawn, and both calls must name the same id.
presenter.arrange([{ id: 1, bounds, isVisible: true, pointer: 'captured' }]);
// The callback returns the same opaque red whatever it is asked, so the whole surface has one
// colour that is easy to find on a screenshot.
presenter.draw(
  1,
  paintPng(bounds, () => [255, 0, 0, 255]),
);
