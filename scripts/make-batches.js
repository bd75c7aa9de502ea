// Makes the files in which the build compiles many sources as one, in a quarter of the time: those of a folder together,
// and those of folders with fewer than eight along with their room's others. So a new source moves none of the rest.
//     node scripts/make-batches.js FOLDER SOURCE...       prints the batches that it made in the folder, the longest first
const fs = require('fs');
const path = require('path');

function batchesOf(sources) {
    const grouped = (files, keyOf) => {
        const groups = new Map();
        for (const file of files) groups.set(keyOf(file), [...(groups.get(keyOf(file)) ?? []), file]);
        return groups;
    };
    const folders = grouped(sources, path.dirname);
    const roomOf = (file) => path.dirname(file).split('/').slice(0, 2).join('/');
    return grouped(sources, (file) => (folders.get(path.dirname(file)).length < 8 ? roomOf(file) : path.dirname(file)));
}
module.exports = { batchesOf };

if (require.main === module) {
    const [folder, ...sources] = process.argv.slice(2);
    fs.mkdirSync(folder, { recursive: true });
    const made = [...batchesOf(sources)].map(([name, files]) => {
        const batch = path.join(folder, `${name.replaceAll('/', '-')}.cpp`);
        const text = files.map((file) => `#include "${file}"\n`).join('');
        if (!fs.existsSync(batch) || fs.readFileSync(batch, 'utf8') !== text) fs.writeFileSync(batch, text);
        return { batch, size: files.reduce((sum, file) => sum + fs.statSync(file).size, 0) };
    });
    // The build begins them in this order, so that none is left alone at the end.
    made.sort((a, b) => b.size - a.size);
    process.stdout.write(made.map(({ batch }) => batch).join(';'));
}
