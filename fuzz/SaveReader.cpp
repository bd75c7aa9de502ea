// Feeds the reader of saves with bytes that nobody wrote. Whatever they are, it ends with a record or a clear error; a
// record that was read is written and read again without a change.
//
//     scripts/build default fuzz-saves && build/default/fuzz-saves -max_total_time=600 fuzz/saves
#include "save/Serializer.h"

using namespace Quillon::Serializer;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    std::string written;
    try {
        written = ToByteArray(FromByteArray({reinterpret_cast<const char*>(data), size}));
    } catch (const std::runtime_error&) {
        return 0;
    }
    if (ToByteArray(FromByteArray(written)) != written) __builtin_trap();
    return 0;
}
