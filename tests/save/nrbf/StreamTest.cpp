/*
 * Writes sample objects to a record stream and reads them back, whole, cut short, damaged or from
 * a newer class. A Schema gives the name of a class and hands its members one by one to a visitor,
 * and Writer and Reader both work from it. The specialisations must stand in the namespace of
 * Schema and before the first use, which is why the unnamed namespace is closed and opened again
 * around them.
 */
#include "save/nrbf/Reader.h"
#include "save/nrbf/Writer.h"

#include <gtest/gtest.h>

namespace game::nrbf {

namespace {

struct Moon {
    double size = 0;
    // Compares member by member, so that one EXPECT_EQ covers a whole planet with its moons.
    bool operator==(const Moon&) const = default;
};
struct Planet {
    std::string name;
    bool isWarm = false;
    int32_t rings = 0;
    int64_t age = 0;
    engine::TimePoint found;
    engine::Duration day;
    std::optional<Moon> largest;
    std::vector<double> orbit;
    std::vector<Moon> moons;
    engine::OrderedMap<std::string, Moon> named;
    engine::OrderedMap<std::string, std::string> notes;
    bool operator==(const Planet&) const = default;
};
struct Rock {
    double weight = 3;
};
// As a later version writes it: with members that this one lacks.
struct NewerPlanet {
    // Held as a member and not as a base, so that the planet read back can be compared with it
    // directly.
    Planet planet;
    Rock core;
    std::vector<Rock> rocks{{1}, {2}};
    engine::OrderedMap<std::string, Rock> known;
};

}   // namespace

template <>
struct Schema<Moon> {
    static std::string Name() { return "Moon"; }
    // Taking the moon by auto& lets one function serve a const object that is written and a
    // mutable one that is filled.
    static void Members(auto& moon, auto&& member) { member("size", moon.size); }
};
template <>
struct Schema<Planet> {
    static std::string Name() { return "Planet"; }
    static void Members(auto& planet, auto&& member) {
        member("name", planet.name);
        member("isWarm", planet.isWarm);
        member("rings", planet.rings);
        member("age", planet.age);
        member("found", planet.found);
        member("day", planet.day);
        member("largest", planet.largest);
        member("orbit", planet.orbit);
        // AsList stores the vector as a list, whose array may have more places than the list has
        // entries. The plain doubles of the orbit go without it.
        member("moons", AsList(planet.moons));
        member("named", planet.named);
        member("notes", planet.notes);
    }
};
template <>
struct Schema<Rock> {
    static std::string Name() { return "Rock"; }
    static void Members(auto& rock, auto&& member) { member("weight", rock.weight); }
};
template <>
struct Schema<NewerPlanet> {
    // The same name as the schema of Planet, so that a reader that wants a Planet accepts this
    // class.
    static std::string Name() { return "Planet"; }
    static void Members(auto& newer, auto&& member) {
        // Unknown members stand before and after the known ones. The reader has to step over a
        // class, a list and a map and still find the place where the next member begins.
        member("core", newer.core);
        member("rocks", AsList(newer.rocks));
        Schema<Planet>::Members(newer.planet, member);
        member("known", newer.known);
    }
};

namespace {

// Picks values that strain the format: a letter outside ASCII, a negative number that needs more
// than 32 bits, fractions, and a text of 300 characters, whose length no longer fits in one byte.
Planet Saturn() {
    Planet planet;
    planet.name = "Säturn";
    planet.isWarm = true;
    planet.rings = 7;
    planet.age = -(int64_t(1) << 40);
    planet.found = engine::TimePoint::Date(1610, 7, 25);
    planet.day = engine::Duration::Seconds(38362.4);
    planet.largest = Moon{5149.5};
    planet.orbit = {9.5, 0.05, 2.5};
    planet.moons = {{1}, {2}};
    planet.named.Set("Titan", {5149.5});
    planet.named.Set("Enceladus", {504.2});
    planet.notes.Set("long", std::string(300, 'x'));
    return planet;
}

}   // namespace

TEST(RecordStream, ReadsWhatItWrote) {
    Planet saturn = Saturn();
    EXPECT_EQ(Reader::Read<Planet>(Writer::Write(saturn)), saturn);
    // The default planet takes the paths that Saturn does not: no largest moon, and empty lists
    // and maps.
    EXPECT_EQ(Reader::Read<Planet>(Writer::Write(Planet())), Planet());
}

// The bytes are those of the public format description, so that other tools can read a save.
TEST(RecordStream, IsWrittenInTheDocumentedForm) {
    std::string library = "DeepTime, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";
    using namespace std::string_literals;
    // The suffix s keeps the zero bytes, at which a plain literal would end when it becomes a
    // string. The library name has 63 characters, so its length is a single byte.
    std::string expected =
        "\0\1\0\0\0\xff\xff\xff\xff\1\0\0\0\0\0\0\0"s   // header: root 1, version 1.0
        "\x0c\2\0\0\0"s +
        char(library.size()) + library +                  // library 2
        "\5\1\0\0\0\4Moon\1\0\0\0\4size\0\6\2\0\0\0"s +   // class Moon: one primitive, a double
        "\0\0\0\0\0\0\xf8\x3f"s +                         // 1.5
        "\x0b"s;                                          // end
    EXPECT_EQ(Writer::Write(Moon{1.5}), expected);
}

TEST(RecordStream, ReadsListsWithSparePlaces) {
    using namespace std::string_literals;
    Planet planet;
    std::string bytes = Writer::Write(planet);
    // The empty array of the moons: no dimension but one, a length of 0, and its class.
    const std::string empty = "\0\1\0\0\0\0\0\0\0\4\4Moon\2\0\0\0"s;
    size_t array = bytes.find(empty);
    ASSERT_NE(array, bytes.npos) << "an empty list has an array";
    // This is the low byte of the length, behind one byte and a four-byte 1. Six places hold the 1
    // + 2 + 3 nulls put in below. The count of the list itself stays 0, so the planet still equals
    // an empty one.
    bytes[array + 5] = 6;
    bytes.insert(array + empty.size(), "\x0a\x0d\2\x0e\3\0\0\0"s);   // one null, two and three
    EXPECT_EQ(Reader::Read<Planet>(bytes), planet);
    // Five places for six nulls: the last run goes past the end of the array and must be refused.
    bytes[array + 5] = 5;
    EXPECT_THROW(Reader::Read<Planet>(bytes), FormatError);
}

TEST(RecordStream, PassesOverWhatOnlyANewerVersionKnows) {
    NewerPlanet newer{.planet = Saturn()};
    newer.known.Set("Gibraltar", {});
    EXPECT_EQ(Reader::Read<Planet>(Writer::Write(newer)), newer.planet);
}

TEST(RecordStream, RefusesForeignAndDamagedBytes) {
    const std::string sound = Writer::Write(Saturn());
    // Stops one short of the full size, so even a stream that lacks just its last byte has to be
    // refused.
    for (size_t length = 0; length < sound.size(); ++length) {
        EXPECT_THROW(Reader::Read<Planet>(sound.substr(0, length)), FormatError) << "cut to " << length;
    }
    EXPECT_THROW(Reader::Read<Planet>(Writer::Write(Rock())), FormatError) << "another thing";
    // Moon is a class that a planet contains, so the reader knows it, but it may not stand as the
    // root.
    EXPECT_THROW(Reader::Read<Planet>(Writer::Write(Moon())), FormatError) << "a part in place of the whole";

    // Whatever one damaged byte does, it ends in a planet or in a FormatError.
    for (size_t place = 0; place < sound.size(); ++place) {
        // Flips the lowest bit, the highest bit, and then all eight of them.
        for (int flip : {0x01, 0x80, 0xff}) {
            std::string damaged = sound;
            damaged[place] = char(damaged[place] ^ flip);
            // A planet is a good end too, as a changed bit in a number is just another number. An
            // exception of another type passes the catch and fails the test.
            try {
                Reader::Read<Planet>(damaged);
            } catch (const FormatError&) {
            }
        }
    }
}

}   // namespace game::nrbf
