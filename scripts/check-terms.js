// Names each term that the code asks for and nobody has written in English: whatever is handed by its name to Get, Format
// and the parts of a panel, and literals such as "w_ok" whose first part begins a written term. Terms that are put together
// while the game runs are not seen.
const fs = require('fs');
const path = require('path');
process.chdir(path.join(__dirname, '..'));

const ASKED = /(?:\b(?:Get|Format|TermForHands)\(|\.\w*[tT]ext = )"([a-z]\w*)"|"([a-z][a-z0-9]*_\w+)"(?!_item)/g;
// First parts that also begin ids, templates and keys.
const NOT_ONLY_TERMS = new Set([
    'a', 'ach', 'achievement', 'bank', 'beyond', 'bgm', 'coin', 'daily', 'duration', 'effect', 'event', 'future',
    'generators', 'gift', 'horizon', 'idea', 'k', 'knowledge', 'legacyprotocol', 'level', 'link', 'lock', 'log', 'logit',
    'lte', 'missions', 'more', 'nanobots', 'news', 'portal', 'promotion', 'resetsimulation', 'reward', 's', 'sim',
    'singularity', 'stat', 'store', 'terminus', 'time', 'tree', 'ui',
]);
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
const firstPart = (term) => term.split('_')[0];
const families = new Set([...known].filter((term) => term.includes('_')).map(firstPart));
const looksLikeTerm = (literal) => families.has(firstPart(literal)) && !NOT_ONLY_TERMS.has(firstPart(literal));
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
        if (known.has(handed ?? literal) || (literal && !looksLikeTerm(literal))) continue;
        console.error(`${place}: "${handed ?? literal}" has no words in content/text/en`);
        missing++;
    }
}
process.exit(missing ? 1 : 0);
