// Writes the star files of the Beyond, each a row of little-endian floats, three to a record:
//
//     node make-stars.js CATALOGUE FOLDER
//
// galaxy.stars  x, y and z of the stars of a barred spiral of radius 100, whose bar lies along x
// earth.stars   for each star of the Earth's sky: right ascension, declination, 0; magnitude, colour index, 0
const fs = require('fs');
const path = require('path');
const [catalogue, folder] = process.argv.slice(2);

function write(name, numbers) {
    const bytes = Buffer.alloc(numbers.length * 4);
    numbers.forEach((number, i) => bytes.writeFloatLE(number, i * 4));
    fs.mkdirSync(folder, { recursive: true });
    fs.writeFileSync(path.join(folder, name), bytes);
}

// The same galaxy in every build.
let seed = 1;
const even = () => (seed = (seed * 48271) % 2147483647) / 2147483647;
const bell = () => Math.sqrt(-2 * Math.log(even())) * Math.cos(2 * Math.PI * even());

// The spiral is that of the shader sky_disc.
const STARS = 216000, BAR = 20, PITCH = Math.tan((14 * Math.PI) / 180);
const around = (angle, radius, spread, height) =>
    [radius * Math.cos(angle) + bell() * spread, bell() * height, radius * Math.sin(angle) + bell() * spread];

function onArm(start, length) {
    const radius = BAR + length * even() ** 1.25;
    return around(start + Math.log(radius / BAR) / PITCH, radius, 1.6 + radius * 0.035, 0.9);
}

function star() {
    const kind = even(), side = even() < 0.5 ? 0 : Math.PI;
    if (kind < 0.1) return [bell() * 9, bell() * 2.8, bell() * 3.6];
    if (kind < 0.48) return onArm(side, 78);
    if (kind < 0.68) return onArm(side + Math.PI / 2, 68);
    if (kind < 0.985) return around(2 * Math.PI * even(), -24 * Math.log(even() * even()), 0, 1.6);
    return [bell() * 28, bell() * 22, bell() * 28];
}

write('galaxy.stars', Array.from({ length: STARS }, star).flat());

const FAINTEST = 7;
write('earth.stars', JSON.parse(fs.readFileSync(catalogue, 'utf8')).features
    .filter(({ properties }) => properties.mag <= FAINTEST)
    .flatMap(({ properties, geometry }) => [...geometry.coordinates, 0, +properties.mag, +properties.bv || 0.6, 0]));
