// Feeds the reader of web replies with bytes that no service wrote. Whatever they are, it ends with a value or with
// none; a value can be asked for anything, and is the same after it was written and read again.
//
//     scripts/build default fuzz-replies && build/default/fuzz-replies -max_total_time=600 fuzz/replies
#include "engine/net/Json.h"

using engine::Json;

static void Try(auto read) {
    try {
        read();
    } catch (const engine::JsonError&) {
    }
}

static void ReadAsAnything(const Json& value) {
    Try([&] { value.Int(); });
    Try([&] { value.Number(); });
    Try([&] { value.Text(); });
    Try([&] { value["data"].Bool(); });
    Try([&] { std::ranges::for_each(value.Elements(), ReadAsAnything); });
    Try([&] { std::ranges::for_each(value.Members(), ReadAsAnything, &Json::Object::value_type::second); });
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    std::optional<Json> value = Json::Parse({reinterpret_cast<const char*>(data), size});
    if (!value) return 0;
    ReadAsAnything(*value);
    // The first writing may change the form of a number: -0.0 becomes 0.
    std::string written = Json::Parse(value->ToString()).value().ToString();
    if (Json::Parse(written).value().ToString() != written) __builtin_trap();
    return 0;
}
