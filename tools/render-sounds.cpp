// Renders the music and the sounds that the scores in content/sounds describe, and lists them for the game:
//
//     render-sounds SCORES OUTPUT SOURCES...
//
// SOURCES is what this program is made of. A sound that the same sources have rendered before comes from a cache that
// all checkouts share.

#include <malloc.h>

#include <condition_variable>
#include <mutex>
#include <sstream>
#include <thread>

#include "cache/Cache.h"
#include "cache/Fingerprint.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "synth/Loudness.h"
#include "synth/OggFile.h"
#include "synth/Orchestra.h"
#include "synth/ScoreBook.h"

using namespace engine;
using namespace synth;
using cache::Cache;
using cache::Fingerprint;
namespace fs = std::filesystem;

namespace {

constexpr float MUSIC_LOUDNESS = -18, SOUND_LOUDNESS = -15;   // LUFS
constexpr float TOLERANCE = 1;                                // dB

// The quality of the Ogg files. Music makes up nine tenths of their size.
constexpr float MUSIC_QUALITY = 0.15f, SOUND_QUALITY = 0.4f;

struct Clip {
    std::string name;
    Piece piece;
    bool isMusic;
    float loudness;   // in LUFS
    int64_t frames = 0;
};

// Hands clips out to the threads. The longest come first, so that no thread is left alone with one at the end. The
// clips that are being rendered together have a limited length, because each second takes more than a megabyte.
class Queue {
public:
    explicit Queue(std::vector<const Clip*> all) : waiting(std::move(all)) {
        std::ranges::stable_sort(waiting, std::greater(), LengthOf);
    }

    // Null once there is none left.
    const Clip* Take() {
        constexpr double MOST = 1000;
        std::unique_lock lock(mutex);
        while (!waiting.empty()) {
            auto next = std::ranges::find_if(
                waiting, [&](const Clip* clip) { return taken == 0 || taken + LengthOf(clip) <= MOST; });
            if (next != waiting.end()) {
                const Clip* clip = *next;
                waiting.erase(next);
                taken += LengthOf(clip);
                return clip;
            }
            changed.wait(lock);
        }
        return nullptr;
    }

    void GiveBack(const Clip* clip) {
        std::lock_guard lock(mutex);
        taken -= LengthOf(clip);
        changed.notify_all();
    }

private:
    static double LengthOf(const Clip* clip) { return clip->piece.length; }

    std::mutex mutex;
    std::condition_variable changed;
    std::vector<const Clip*> waiting;
    double taken = 0;   // seconds
};

struct Sound {
    const DataNode* row;
    std::vector<size_t> clips;
};

class Library {
public:
    Library(const fs::path& scores, fs::path output, std::span<char*> sources);
    bool Render();               // false when the build must not go on
    bool WriteCatalog() const;   // false if it couldn't

private:
    void Read(const DataNode& row);
    uint64_t FingerprintOf(const Clip& clip) const;
    bool Record(const Clip& clip) const;

    fs::path output;
    Cache cache{"sounds", ".ogg"};
    Fingerprint program;
    ScoreBook book;
    Orchestra orchestra{book.instruments};
    Texts texts;   // that voices murmur: the English ones
    std::vector<Clip> clips;
    std::vector<Sound> sounds;
};

int64_t Overlap(const Clip& clip) { return clip.piece.isRound ? OVERLAP : 0; }

Library::Library(const fs::path& scores, fs::path outputFolder, std::span<char*> sources)
    : output(std::move(outputFolder)), book(scores) {
    for (const char* source : sources) program.AddCode(ReadFile(source).value_or(""));
    for (const auto& entry : fs::directory_iterator(scores / "../text/en")) {
        for (const DataNode& row : DataFile::Load(entry.path())) texts[row.Key()] = row.Word(1);
    }
    for (const DataNode* row : book.rows) Read(*row);
    for (const Sound& sound : sounds) {
        for (size_t clip : sound.clips) {
            for (const Line& line : clips[clip].piece.lines) {
                if (!book.instruments.contains(line.instrument))
                    sound.row->Report(fmt::format("there is no instrument \"{}\"", line.instrument));
            }
        }
    }
}

void Library::Read(const DataNode& row) {
    const std::string& id = row.Word(1);
    auto level = [](const DataNode& node) {
        const DataNode* line = node.Find("level");
        return line ? float(line->Number(1)) : 0;
    };
    if (row.Key() == "music") {
        // "bgm04.2" takes turns with "bgm04".
        std::string_view title = std::string_view(id).substr(0, id.find('.'));
        auto sound = std::ranges::find(sounds, title, [](const Sound& each) { return each.row->Word(1); });
        if (sound == sounds.end()) sound = sounds.insert(sound, Sound{&row, {}});
        sound->clips.push_back(clips.size());
        clips.push_back({id, book.score.Write(row), true, MUSIC_LOUDNESS + level(row)});
        for (const std::string& doubt : clips.back().piece.doubts) LogWarning("{}", doubt);
    } else if (row.Key() == "sound") {
        Sound& sound = sounds.emplace_back(Sound{&row, {}});
        auto add = [&](const DataNode& take) {
            std::string name = sound.clips.empty() ? id : fmt::format("{}.{}", id, sound.clips.size() + 1);
            sound.clips.push_back(clips.size());
            clips.push_back({name, WriteSound(take, texts), false, SOUND_LOUDNESS + level(row)});
        };
        for (const DataNode& take : row.Children()) {
            if (take.Key() == "take") add(take);
        }
        if (sound.clips.empty()) add(row);
    } else if (row.Key() != "instrument" && row.Key() != "theme") {
        row.Report("neither \"music\", \"sound\", \"instrument\" nor \"theme\"");
    }
}

// The name of a clip in the cache. It depends on everything that the clip is made from.
uint64_t Library::FingerprintOf(const Clip& clip) const {
    Fingerprint sum = program;
    sum.Add(clip.loudness);
    sum.Add(clip.piece.length);
    sum.Add(clip.piece.isRound);
    sum.Add(clip.isMusic ? MUSIC_QUALITY : SOUND_QUALITY);
    for (float value : {clip.piece.space.seconds, clip.piece.space.brightness, clip.piece.space.size}) sum.Add(value);
    for (const Line& line : clip.piece.lines) {
        if (book.instruments.contains(line.instrument)) sum.Add(*book.instruments.at(line.instrument));
        sum.Add(line.level.value_or(100));
        for (const Note& note : line.notes) {
            for (double value : {note.start, note.length}) sum.Add(value);
            for (float value : {note.pitch, note.strength, note.pan}) sum.Add(value);
            sum.Add(note.seed);
        }
    }
    return sum.Sum();
}

bool Library::Render() {
    fs::remove_all(output);
    fs::create_directories(output);
    std::vector<const Clip*> missing;
    for (const Clip& clip : clips) {
        if (!cache.Has(FingerprintOf(clip))) missing.push_back(&clip);
    }
    if (!missing.empty()) fmt::print("Rendering {} of {} sounds and pieces of music\n", missing.size(), clips.size());
    Queue queue(std::move(missing));
    std::atomic<bool> isGood = true;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) {
        threads.emplace_back([&] {
            while (const Clip* clip = queue.Take()) {
                if (!Record(*clip)) isGood = false;
                queue.GiveBack(clip);
            }
        });
    }
    threads.clear();
    if (!isGood) return false;
    for (Clip& clip : clips) {
        fs::path file = output / (clip.name + ".ogg");
        cache.Lend(FingerprintOf(clip), file);
        clip.frames = FramesOf(ReadFile(file).value_or("")) - 2 * Overlap(clip);
    }
    cache.Tidy();
    return true;
}

bool Library::Record(const Clip& clip) const {
    Stereo sound =
        clip.isMusic ? orchestra.Play(clip.piece, clip.loudness) : orchestra.PlaySound(clip.piece, clip.loudness);
    if (float heard = Loudness(sound); clip.isMusic && std::abs(heard - clip.loudness) > TOLERANCE) {
        LogError("{} is at {:.1f} LUFS instead of {:.1f}: a few moments are far louder than the rest", clip.name, heard,
                 clip.loudness);
        return false;
    }
    cache.Put(FingerprintOf(clip), EncodeOgg(sound, clip.piece.isRound, clip.isMusic ? MUSIC_QUALITY : SOUND_QUALITY));
    return true;
}

bool Library::WriteCatalog() const {
    std::ostringstream out;
    for (const Sound& sound : sounds) {
        out << fmt::format("{} \"{}\"\n", sound.row->Key(), sound.row->Word(1));
        for (size_t at : sound.clips)
            out << fmt::format("\tclip \"{}\" {} {}\n", clips[at].name, clips[at].frames, Overlap(clips[at]));
        for (const char* key : {"varies", "volume", "jukebox"}) {
            const DataNode* line = sound.row->Find(key);
            if (!line) continue;
            out << '\t' << key;
            for (size_t i = 1; i < line->Size(); ++i) out << ' ' << line->Word(i);
            out << '\n';
        }
    }
    return WriteFile(output / "catalog.txt", out.str());
}

}   // namespace

int main(int count, char** arguments) {
    if (count < 3) {
        fmt::print(stderr, "render-sounds SCORES OUTPUT SOURCES...\n");
        return 2;
    }
    // Large blocks of memory go back to the system at once. Otherwise every thread would keep the most that it ever
    // had.
    mallopt(M_MMAP_THRESHOLD, 1 << 21);
    Library library(arguments[1], arguments[2], std::span(arguments + 3, arguments + count));
    return library.Render() && library.WriteCatalog() ? 0 : 1;
}
