// Names each term that the code asks for and nobody has written in English: literals of the families below, such as
// "w_ok", and whatever is handed to Get and Format by its name. Terms that are put together while the game runs are not
// seen.
const fs = require('fs');
const path = require('path');
process.chdir(path.join(__dirname, '..'));

const FAMILIES = [
    'w', 'd', 'canister', 'card', 'coming', 'credits', 'engine', 'first', 'intro', 'later', 'mission', 'needs',
    'offline', 'place', 'reboot', 'save', 'seg', 'settings', 'stype', 'tile', 'tooltip', 'tut',
].join('|');
const ASKED = new RegExp(`\\b(?:Get|Format|TermForHands)\\("([a-z]\\w*)"|"((?:${FAMILIES})_\\w+)"(?!_item)`, 'g');
// The names of global variables, remote settings and preferences.
const NO_TERMS = /(?:GlobalVars|RemoteConfigManager|PlayerPrefsUtil)::\w+\("\w+"/g;

function* linesOf(folder, endings) {
    for (const file of fs.readdirSync(folder, { recursive: true })) {
        if (!endings.test(file)) continue;
        for (const [i, line] of fs.readFileSync(path.join(folder, file), 'utf8').split('\n').entries())
            yield [line, `${folder}/${file}:${i + 1}`];
    }
}

const known = new Set();
const names = [];   // an indented line adds to the name of the one above
for (const [line] of [...linesOf('content/text/en', /\.txt$/), ...linesOf('content/events', /text\/en\.txt$/)]) {
    const [, tabs, name, text] = line.match(/^(\t*)([^\s#]\S*)\s*(.*)/) ?? [];
    if (!name) continue;
    names.splice(tabs.length, Infinity, name);
    if (text) known.add(names.join('_'));
}
// Some literals are the ids of items or of sounds; those have checks of their own.
for (const [line] of linesOf('content', /\.txt$/)) {
    const item = line.match(/^(?:item|sound) (\S+)/);
    if (item) known.add(item[1]);
}

// What is said to the backend, a platform and telemetry has names of the same looks.
const FOR_SERVICES = /core\/AnalyticsNames|online\/rules\/(backend|platform|telemetry)\/|\b(Analytics|CrashReporter|PlayerStatistics)::/;

let missing = 0;
for (const [line, place] of linesOf('src', /\.(cpp|h)$/)) {
    if (FOR_SERVICES.test(place + line)) continue;
    for (const [, handed, literal] of line.replace(/\/\/.*/, '').replace(NO_TERMS, '').matchAll(ASKED)) {
        const term = handed ?? literal;
        if (known.has(term)) continue;
        console.error(`${place}: "${term}" has no words in content/text/en`);
        missing++;
    }
}
process.exit(missing ? 1 : 0);
