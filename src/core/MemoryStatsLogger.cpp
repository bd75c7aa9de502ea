#include "core/MemoryStatsLogger.h"

#include <malloc.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <fstream>

#include "core/Constants.h"
#include "core/CrashReporter.h"
#include "core/ExitInfoReporter.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Telemetry.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/system/Application.h"
#include "engine/system/ProcessMemory.h"
#include "engine/system/Resources.h"

namespace game {

using namespace engine;

namespace {

constexpr const char* kPrefState = "MemStats_SessionState";
constexpr const char* kPrefLowMem = "MemStats_LowMemCount";
constexpr const char* kPrefLastPoint = "MemStats_LastPoint";
constexpr int kMaxLiveLowMemEvents = 3;

struct Run {
    std::optional<double> bootedAt;
    std::filesystem::path mirror;   // none while there is no file to write to
    int lowMemoryCount = 0, lowMemoryEventsSent = 0;
    int64_t peakAllocated = 0;

    // The notes of the run before.
    std::string prevState, prevLastPoint;
    std::string pendingVerdict;
    int prevLowMemoryCount = 0;
};
Lasting<Run> run;

double Stopwatch() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
int64_t MillisecondsSince(double start) { return int64_t((Stopwatch() - start) * 1000); }
double SecondsSinceBoot() { return run->bootedAt ? Stopwatch() - *run->bootedAt : -1; }
double Megabytes(int64_t bytes) { return double(bytes) / (1 << 20); }

std::string ProcessMemoryText() {
    std::map<std::string, int64_t> figures = MeasureProcess();
    return figures.empty() ? "" : fmt::format(" vmMB={} rssMB={}", figures["VmSize"] >> 20, figures["VmRSS"] >> 20);
}

void Emit(const std::string& text) {
    LogInfo("[MemStats] {}", text);
    if (run->mirror.empty()) return;
    auto seconds = int64_t(clocks().Local().UnixSeconds());
    std::ofstream file(run->mirror, std::ios::app);
    file << fmt::format("{:02}:{:02}:{:02} [MemStats] {}\n", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60,
                        text);
    if (!file.flush()) run->mirror.clear();
}

void Note(const char* preference, std::string text) {
    PlayerPrefsUtil::SetString(preference, std::move(text));
    PlayerPrefsUtil::SaveSoon();
}

bool Send(std::string_view event, const EventParameters& parameters) {
    try {
        Telemetry::LogEvent(event, parameters);
        return true;
    } catch (const std::exception& fault) {
        LogWarning("[MemStats] analytics failed: {}", fault.what());
        return false;
    }
}

void BeginMirror() {
    const std::filesystem::path& folder = application().dataFolder;
    if (folder.empty()) return;
    std::error_code fault;
    std::filesystem::path file = folder / "memstats.log";
    if (std::filesystem::exists(file, fault)) std::filesystem::rename(file, folder / "memstats_prev.log", fault);
    if (fault) LogWarning("[MemStats] file mirror disabled: {}", fault.message());
    else run->mirror = file;
}

// A run that ended in the foreground without quitting was killed.
void JudgeRunBefore() {
    run->prevState = PlayerPrefsUtil::GetString(kPrefState);
    run->prevLastPoint = PlayerPrefsUtil::GetString(kPrefLastPoint);
    run->prevLowMemoryCount = PlayerPrefsUtil::GetInt(kPrefLowMem);
    if (run->prevState == "foreground") {
        run->pendingVerdict = run->prevLowMemoryCount > 0 ? "probable_oom" : "abnormal_exit";
        Emit(fmt::format("prevSession | verdict={} | lowMemCount={} | lastPoint={}", run->pendingVerdict,
                         run->prevLowMemoryCount, run->prevLastPoint));
    }
    PlayerPrefsUtil::SetInt(kPrefLowMem, 0);
    PlayerPrefsUtil::SetString(kPrefState, "foreground");   // saved with the first point
}

void DescribeDevice() {
    utsname system{};
    uname(&system);
    Emit(fmt::format(
        "device | model={} | os={} {} | sysMemMB={} | gfxMemMB=0 | is64bit={} | devBuild={} | appVersion={}",
        +system.machine, +system.sysname, +system.release, sysconf(_SC_PHYS_PAGES) * sysconf(_SC_PAGESIZE) >> 20,
        sizeof(void*) == 8 ? "True" : "False", Constants::IsProduction() ? "False" : "True", Constants::VERSION));
}

class RunWatch : public Component {
public:
    void OnCreate() override {
        world().OnSceneLoaded.Connect(this, [](Scene& loaded) {
            MemoryStatsLogger::LogPoint("sceneLoaded:" + loaded.Name());
            MemoryStatsLogger::TrySendPendingAnalytics();
        });
        world().OnSceneUnloaded.Connect(
            this, [](Scene& left) { MemoryStatsLogger::LogPoint("sceneUnloaded:" + left.Name()); });
    }
    void OnApplicationFocus(bool hasFocus) override { Note(kPrefState, hasFocus ? "foreground" : "background"); }
    void OnApplicationQuit() override { Note(kPrefState, "clean"); }
};

Routine SweepNextFrame(std::string reason) {
    co_await NextFrame();
    MemoryStatsLogger::SweepAndLog(reason);
}

}   // namespace

void MemoryStatsLogger::Install() {
    if (run->bootedAt) return;
    run->bootedAt = Stopwatch();
    BeginMirror();
    JudgeRunBefore();
    world().Persistent().Add("| MemoryStats |").Add<RunWatch>();
    DescribeDevice();
    LogPoint("boot");
}

// The lines keep their columns for a collected heap and for graphics memory, which nothing here measures.
void MemoryStatsLogger::LogPoint(std::string_view label) {
    HeapSize heap = MeasureHeap();
    run->peakAllocated = std::max(run->peakAllocated, heap.allocated);
    Emit(
        fmt::format("{} | t={:.2f}s | frame={} | allocMB={:.1f} | reservedMB={:.1f} | monoMB=0.0/0.0 | gfxMB=0.0 | "
                    "texMB=0.0 | gcMB=0.0 | peakAllocMB={:.1f} | lowMemCount={}",
                    label, SecondsSinceBoot(), clocks().FrameCount(), Megabytes(heap.allocated),
                    Megabytes(heap.reserved), Megabytes(run->peakAllocated), run->lowMemoryCount));
    std::string point = fmt::format("{} t={:.0f}s gcMB=0.0{}", label, SecondsSinceBoot(), ProcessMemoryText());
    Note(kPrefLastPoint, point);
    CrashReporter::Breadcrumb("mem", label, "", CrashReporter::Limit::Always);
    CrashReporter::SetKey("mem_last", point);
}

void MemoryStatsLogger::TryLogPoint(std::string_view label) try {
    LogPoint(label);
} catch (const std::exception& fault) {
    LogWarning("[MemStats] LogPoint failed: {}", fault.what());
}

MemoryStatsLogger::TimedSection::TimedSection(std::string label)
    : label(std::move(label)), startedAt(Stopwatch()), allocatedBefore(MeasureHeap().allocated) {}

MemoryStatsLogger::TimedSection::~TimedSection() {
    Emit(fmt::format("section:{} | ms={} | allocDeltaMB={:.1f} | gcDeltaMB=0.0", label, MillisecondsSince(startedAt),
                     Megabytes(MeasureHeap().allocated - allocatedBefore)));
}

void MemoryStatsLogger::SweepAndLog(std::string_view reason) {
    LogPoint(fmt::format("sweepBegin:{}", reason));
    int64_t before = MeasureHeap().allocated;
    double startedAt = Stopwatch();
    resources().UnloadUnused();
    malloc_trim(0);
    Emit(fmt::format("sweepEnd:{} | ms={} | freedAllocMB={:.1f} | freedGcMB=0.0", reason, MillisecondsSince(startedAt),
                     Megabytes(before - MeasureHeap().allocated)));
    LogPoint(fmt::format("postSweep:{}", reason));
}

void MemoryStatsLogger::DestroyAndSweepAfterFrame(SceneObject* target, std::string reason) {
    if (!target) return;
    target->Destroy();
    StartRoutine(SweepNextFrame(std::move(reason)));
}

void MemoryStatsLogger::TrySendPendingAnalytics() {
    if (!Telemetry::IsReady()) return;
    ExitInfoReporter::CheckOnce(run->prevState, run->prevLastPoint);
    if (run->pendingVerdict.empty()) return;
    std::string event = "memstats_" + std::exchange(run->pendingVerdict, "");
    std::string lastPoint(FirstCharacters(run->prevLastPoint, 100));
    if (Send(event, {{"low_mem_count", run->prevLowMemoryCount}, {"last_point", lastPoint}}) && Telemetry::Sink())
        Emit(fmt::format("sent {} (lowMem={})", event, run->prevLowMemoryCount));
}

void MemoryStatsLogger::WarnOfLowMemory() {
    PlayerPrefsUtil::SetInt(kPrefLowMem, ++run->lowMemoryCount);
    LogPoint("LOW_MEMORY");
    if (Telemetry::IsReady() && run->lowMemoryEventsSent < kMaxLiveLowMemEvents) {
        ++run->lowMemoryEventsSent;
        Send("memstats_low_memory",
             {{"count", run->lowMemoryCount}, {"seconds_since_boot", int64_t(SecondsSinceBoot())}});
    }
    OnLowMemory.Raise();
}

}   // namespace game
