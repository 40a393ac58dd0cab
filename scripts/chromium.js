const { execFileSync } = require('node:child_process');
const { accessSync, constants, existsSync, mkdirSync, rmSync, writeFileSync } = require('node:fs');
const { delimiter, dirname, join } = require('node:path');

const names = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
  'chrome.exe',
];

/** Where macOS and Windows keep a browser, which is not on PATH there. */
const usualPlaces = {
  darwin: [
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    '/Applications/Chromium.app/Contents/MacOS/Chromium',
    '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
  ],
  win32: ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe'].flatMap(
    (program) =>
      ['ProgramFiles', 'ProgramFiles(x86)', 'LOCALAPPDATA']
        .filter((folder) => process.env[folder])
        .map((folder) => join(process.env[folder], program)),
  ),
};

/** Lets `CHROMIUM_PATH` name a browser, for this process and those it starts. */
function provideChromium() {
  process.env.CHROMIUM_PATH ||= findInstalled() ?? unpackPackaged();
}

function findInstalled() {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const onPath = folders.flatMap((folder) => names.map((name) => join(folder, name)));
  return [...onPath, ...(usualPlaces[process.platform] ?? [])].find(isExecutable);
}

function isExecutable(path) {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** The browser among the development packages, with the libraries and fonts that a bare machine lacks. */
function unpackPackaged() {
  if (process.platform !== 'linux' || process.arch !== 'x64') {
    throw new Error('No Chromium found: install it, or set CHROMIUM_PATH to the browser to use.');
  }
  // Inside the package, so that its next version brings its own.
  const folder = join(dirname(require.resolve('@sparticuz/chromium')), '../../unpacked');
  const start = join(folder, 'start.sh');
  // Written last: without it an earlier run was stopped while unpacking.
  if (existsSync(start)) return start;
  console.warn('No Chromium installed: unpacking the one among the packages …');
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder);
  // The package unpacks into the folder for temporary files, and its libraries only where it believes to be at home.
  execFileSync(
    process.execPath,
    ['-e', `import('@sparticuz/chromium').then((chromium) => chromium.default.executablePath())`],
    {
      cwd: __dirname,
      env: { ...process.env, TMPDIR: folder, AWS_LAMBDA_JS_RUNTIME: 'nodejs22.x' },
      stdio: 'inherit',
    },
  );
  writeFileSync(
    join(folder, 'fonts/fonts.conf'),
    '<fontconfig><dir prefix="relative">fonts</dir><cachedir prefix="xdg">fontconfig</cachedir></fontconfig>\n',
  );
  writeFileSync(
    start,
    `#!/bin/sh
here=$(dirname "$0")
export LD_LIBRARY_PATH="$here/al2023/lib" FONTCONFIG_PATH="$here/fonts"
exec "$here/chromium" "$@"
`,
    { mode: 0o755 },
  );
  return start;
}

module.exports = { provideChromium };
