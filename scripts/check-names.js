// Tells where names that lie outside of classes meet in a batch (see make-batches.js), so that nobody has to build it for
// that. Headers aren't looked at.
const fs = require('fs');
const { batchesOf } = require('./make-batches.js');

const FUNCTION = /^\w[\w:<>,&* ]*[ &*](\w+)\(([^;{}"]*)\) (?:const )?\{/;
const TYPE = /^(?:struct|class|enum class) (\w+)(?: final)?(?: : [^;{]+)? \{/;
const VARIABLE = /^(?:static )?(?:const(?:expr)? |Lasting<|std::)[\w:<>,&* ]*[ &*](\w+)(?: = |\{|\[|;|,|\(["{])/;
const typeOf = (parameter) => parameter.replace(/ = .*/, '').replace(/(\S[ &*]+)\w+$/, '$1').trim();

// The members of each enum, by its name, such as "Grant::Kind".
function enumsIn(texts) {
    const enums = new Map();
    for (const text of texts) {
        let owner = '';
        for (const [, outer, name, members] of text.matchAll(
            /^(?:class|struct) (\w+)[^;]*?\{$|^ *enum class (\w+)[^;{]*\{([^}]*)\}/gm)) {
            if (outer) owner = `${outer}::`;
            else enums.set(name, members).set(owner + name, members);
        }
    }
    for (const [name, members] of enums)
        enums.set(name, members.replace(/\/\/.*/g, '').split(',').map((member) => member.match(/\w+/)?.[0]).filter(Boolean));
    return enums;
}

// The names that a line declares. Several files may declare an alias alike, so it comes with its meaning.
function* namesAt(text, enums) {
    const [, alias, target] = text.match(/^using (\w+) = (.*)/) ?? [];
    const [, enumeration] = text.match(/^using enum ([\w:]+);/) ?? [];
    const [, list] = text.match(/^using ((?:\w+::)+\w+(?:,\s+(?:\w+::)+\w+)*);/) ?? [];
    const [, called, parameters] = text.match(FUNCTION) ?? [];
    const name = called ? `${called}(${parameters.split(',').map(typeOf)})` : (text.match(TYPE) ?? text.match(VARIABLE))?.[1];
    if (alias) yield [alias, target];
    else if (enumeration) for (const member of enums.get(enumeration) ?? []) yield [member, enumeration];
    else if (list) for (const used of list.split(/,\s+/)) yield [used.split('::').at(-1), used.slice(0, used.lastIndexOf('::'))];
    else if (name) yield [name];
    // "constexpr float WIDTH = 8, HEIGHT = 6;"
    const [, others] = text.match(/^(?:static )?const(?:expr)? [^;({]*? = [^;,]*(, [^;]*);/) ?? [];
    for (const [, other] of others?.matchAll(/, (\w+) = /g) ?? []) yield [other];
}

function* namesIn(text, enums) {
    const namespaces = [];
    let start = 0;
    for (const [i, line] of text.split('\n').entries()) {
        if (/^namespace .*\{$/.test(line)) namespaces.push(line.slice('namespace'.length, -1).trim());
        else if (line.startsWith('}   // namespace')) namespaces.pop();
        else if (/^\w/.test(line))
            for (const [name, meaning] of namesAt(text.slice(start, start + 600), enums)) {
                const keys = [[...namespaces, name].join('::')];
                // A name without a namespace meets those around it, too; what is used there hides them.
                if (!meaning) keys.push([...namespaces.filter(Boolean), name].join('::'));
                yield { name, meaning, keys, line: i + 1 };
            }
        start += line.length + 1;
    }
}

// The clashes among sources that are compiled with the same options.
module.exports = function* clashesIn(files, headers) {
    const texts = new Map(files.map((file) => [file, fs.readFileSync(file, 'utf8')]));
    const enums = enumsIn([...headers, ...texts.values()]);
    for (const batch of batchesOf(files).values()) {
        const taken = new Map();
        for (const file of batch) {
            for (const { name, meaning, keys, line } of namesIn(texts.get(file), enums)) {
                const first = keys.map((key) => taken.get(key)).find(Boolean) ?? { file, meaning, line };
                for (const key of keys) taken.set(key, first);
                if (first.file !== file && !(meaning && meaning === first.meaning))
                    yield `${file}:${line}: ${name} is in ${first.file}:${first.line}, too; both are compiled as one, so name them apart`;
            }
        }
    }
};
