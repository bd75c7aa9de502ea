#include "engine/system/ReadAhead.h"

#include "engine/base/Clocks.h"
#include "engine/system/Application.h"
#include "engine/system/Worker.h"

namespace engine {

bool IsReadByCaller() { return clocks().IsWorkCounted() || application().frames; }

void AddToReader(std::function<void()> job) {
    static Worker& reader = *new Worker;   // never destroyed: its users may outlive the statics
    reader.Add(std::move(job));
}

}   // namespace engine
