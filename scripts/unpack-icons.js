// Unpacks an icon set into one SVG file an icon: node unpack-icons.js icons.json FOLDER
const fs = require('fs');
const [, , set, folder] = process.argv;
const { icons, aliases = {}, width = 16, height = 16 } = JSON.parse(fs.readFileSync(set));
fs.mkdirSync(folder, { recursive: true });
for (const [name, { parent }] of Object.entries(aliases)) if (icons[parent]) icons[name] ??= icons[parent];
for (const [name, icon] of Object.entries(icons)) {
    const box = `${icon.left ?? 0} ${icon.top ?? 0} ${icon.width ?? width} ${icon.height ?? height}`;
    fs.writeFileSync(`${folder}/${name}.svg`, `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box}">${icon.body}</svg>`);
}
