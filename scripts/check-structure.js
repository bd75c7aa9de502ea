// Names each line that breaks the structure of src/ (see docs/house.md): an include that runs the wrong way, a listener
// that is connected at file scope, where the linker would decide its turn, and a name that another file of the same batch
// has taken. Also names each line of the documentation that leads to a file or folder that isn't there.
const fs = require('fs');
const path = require('path');
const clashesIn = require('./check-names.js');
process.chdir(path.join(__dirname, '..', 'src'));

const sources = new Map(
    fs.readdirSync('.', { recursive: true })
        .filter((file) => /\.(cpp|h)$/.test(file))
        .map((file) => [file, fs.readFileSync(file, 'utf8')]));

const INCLUDE = /^#include "(.+)"/;
const CONNECTED_AT_FILE_SCOPE = /^(?:static |inline |const )+[\w:<>]+ \w+ =\s[^;]*?\.Connect\(/gm;

const roomOf = (file) => file.split('/')[0];
const isEngine = (file) => roomOf(file) === 'engine';
const isGround = (file) => ['core', 'text', 'items', 'economy', 'save'].includes(roomOf(file));
const isKit = (file) => ['ui', 'presentation'].includes(roomOf(file));
const isRoom = (file) => file.includes('/') && !isEngine(file) && !isGround(file) && !isKit(file);
const isWorkshop = (file) => ['gallery', 'debug', 'tuning', 'authoring'].includes(roomOf(file));
const isRule = (file) => isGround(file) || file.includes('/rules/');

function* includesOf(file) {
    for (const [i, line] of sources.get(file).split('\n').entries()) {
        const included = line.match(INCLUDE)?.[1];
        if (included) yield [included, i + 1];
    }
}

// Canvas and render, and the engine's headers that bring them along.
function needsScreen(file, seen = new Set()) {
    if (/^engine\/(canvas|render)\//.test(file)) return true;
    if (seen.has(file) || !sources.has(file)) return false;
    return [...includesOf(file)].some(([included]) => needsScreen(included, seen.add(file)));
}

// The headers of all final classes that derive from the base of the controllers, however indirectly.
function controllersBelow(base) {
    const derived = new RegExp(`^(?:class|struct) (\\w+)( final)?\\s*: (?:public )?${base}\\b`, 'gm');
    return [...sources].flatMap(([file, text]) =>
        [...text.matchAll(derived)].flatMap(([, name, isFinal]) => (isFinal ? [file] : controllersBelow(name))));
}
const controllers = new Set(controllersBelow('GameControllerBase'));

function faultOf(file, included) {
    if (!sources.has(included)) return 'which is no path below src/';
    if (isEngine(file)) return isEngine(included) ? null : 'but the engine knows nothing of the game';
    if (roomOf(included) === 'gallery' && !['gallery', 'debug'].includes(roomOf(file)))
        return 'but what the gallery keeps is in no scene: move it to the room that needs it';
    if (isRule(file) && isEngine(included)) return needsScreen(included) ? 'but a rule needs no screen' : null;
    if (isGround(file) && !isGround(included))
        return 'but the ground stands alone: ask the rooms by a hook (core/Room.h), or tell them by an event';
    if (isKit(file) && isRoom(included))
        return 'but the kit knows no room: raise an event, or let the room add its part by a hook (core/Room.h)';
    if (isWorkshop(included) && !isWorkshop(file))
        return 'but the game is whole without its workshop: let the tool add itself by a hook or an event';
    if (roomOf(included) === 'scenes' && roomOf(file) !== 'scenes') return 'but the scenes stand on top of all rooms';
    if (isRule(file) && !isRule(included)) return 'but a rule includes no show: it tells shows by events';
    if (controllers.has(included) && !['game', 'scenes', 'gallery', roomOf(included)].includes(roomOf(file)))
        return 'but a controller is known only to its own room: use core/GameController.h';
    return null;
}

const faults = [];
for (const [file, text] of sources) {
    for (const [included, line] of includesOf(file)) {
        const fault = faultOf(file, included);
        if (fault) faults.push(`src/${file}:${line}: includes "${included}", ${fault}`);
    }
    for (const { index } of text.matchAll(CONNECTED_AT_FILE_SCOPE)) {
        const line = text.slice(0, index).split('\n').length;
        faults.push(`src/${file}:${line}: connects a listener at file scope: use a hook of a Room (core/Room.h)`);
    }
}

// Rooms include each other one way only, and so do the two halves of the kit. Other pairs stop the check, unless
// docs/house.md explains them in a line such as "- **missions** with stores, story: why".
const explained = new Set(
    [...fs.readFileSync('../docs/house.md', 'utf8').matchAll(/^- \*\*(\w+)\*\* with ([\w, ]+):/gm)].flatMap(
        ([, room, others]) => others.split(', ').map((other) => [room, other].sort().join(' and '))));
const ways = new Map();   // from room to room: the first include
const countsAsRoom = (file) => isRoom(file) || isKit(file);
for (const file of [...sources.keys()].filter(countsAsRoom)) {
    for (const [included, line] of includesOf(file)) {
        const way = `${roomOf(file)} ${roomOf(included)}`;
        if (countsAsRoom(included) && !ways.has(way)) ways.set(way, `src/${file}:${line}`);
    }
}
for (const [way, place] of ways) {
    const [room, other] = way.split(' ');
    const back = ways.get(`${other} ${room}`);
    if (room < other && back && !explained.has(`${room} and ${other}`))
        faults.push(`${place}: ${room} and ${other} include each other, here and at ${back}: turn one of the two round`);
}

const kindOf = (file) => (isEngine(file) ? 'engine' : isRule(file) ? 'rules' : 'shows');
const headers = [...sources].filter(([file]) => file.endsWith('.h')).map(([, text]) => text);
const compiled = [...sources.keys()].filter((file) => file.endsWith('.cpp'));
const tests = fs.readdirSync('../tests', { recursive: true }).filter((file) => file.endsWith('.cpp'));
process.chdir('..');
for (const kind of ['engine', 'rules', 'shows'])
    faults.push(...clashesIn(compiled.filter((file) => kindOf(file) === kind).map((file) => `src/${file}`), headers));
faults.push(...clashesIn(tests.map((file) => `tests/${file}`), headers));

// In the documentation, links lead from their page, and a path in backticks begins in the repository or in src/. One with
// a part in capitals, such as "events/KEY", stands for several.
const PATH_OR_LINK = /`(?!build\/)([\w-]+)\/([\w./-]*)`|\]\(([\w./-]+\.\w+)(?:#[\w-]+)?\)/g;
const isThere = (file) => fs.existsSync(file) || fs.existsSync(`${file}.h`);
const pages = fs.readdirSync('docs').filter((file) => file.endsWith('.md')).map((file) => `docs/${file}`);
for (const page of ['README.md', 'CONTRIBUTING.md', ...pages]) {
    for (const [i, line] of fs.readFileSync(page, 'utf8').split('\n').entries()) {
        for (const [, top, rest, link] of line.matchAll(PATH_OR_LINK)) {
            const root = ['.', 'src'].find((folder) => fs.existsSync(`${folder}/${top}`));
            const isKnown = link ? isThere(path.join(path.dirname(page), link))
                                 : !root || /(^|\/)[A-Z]+(\/|$)/.test(rest) || isThere(path.join(root, top, rest));
            if (!isKnown) faults.push(`${page}:${i + 1}: names ${link ?? `${top}/${rest}`}, which isn't there`);
        }
    }
}

for (const fault of faults) console.error(fault);
process.exit(faults.length ? 1 : 0);
