import { entries } from '#src/gen/gallery';
import { offerEntries } from '../gallery/offerEntries';
import { data } from './bench/data';
import { drawing } from './bench/drawing';
import { screens } from './bench/screens';
import { tour } from './bench/tour';

// The gallery's own entries are there too, to time how their screens open.
offerEntries({ ...entries, bench: [...tour, ...screens, ...drawing, ...data] });
