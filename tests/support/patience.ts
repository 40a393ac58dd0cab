// Straight from its file: most tests don't need the rest of the library.
import { configure } from '@testing-library/react-native/build/config';

// How long a unit test waits for what a screen will show. The first time it opens, its code is compiled too, on a
// machine that may be busy.
configure({ asyncUtilTimeout: 30_000 });
