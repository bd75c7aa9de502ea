/*
 * Reads comma-separated tables into typed values. ReadRows cuts the text into numbered lines
 * without the header, LoadDataSource makes a RowDataResolveHelper for each, and a record asks it
 * for values in the order of the columns. One flag carries errors: after the first bad value each
 * later request yields a default, so a record can read everything and test IsGood() once at the
 * end.
 */
#include "gallery/rules/RowData.h"

#include "core/ParseNumbers.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/system/Files.h"
#include "gallery/rules/SpareNumbers.h"

namespace Quill::Util {

std::vector<engine::Ref<engine::SceneObject>> ResolveSoftReference(std::string_view id) {
    std::vector<engine::Ref<engine::SceneObject>> found;
    auto add = [&](engine::SceneObject* object) {
        if (object && std::ranges::find(found, object) == found.end()) found.emplace_back(object);
    };
    for (const auto& scene : engine::world().Scenes()) {
        for (const auto& top : scene->Objects()) {
            for (auto* target : top->GetAllInChildren<GameObjectSoftReferenceTarget>(engine::Inactive::Include)) {
                if (target->id != id) continue;
                for (const auto& object : target->targets) add(object.Get());
                if (target->autoTarget) add(&target->object());
            }
        }
    }
    return found;
}

RowDataResolveHelper::RowDataResolveHelper(std::string_view line) : values(engine::Split(line, ',')) {}

std::optional<std::string> RowDataResolveHelper::ResolveHelper() {
    // `next` moves only past a value that exists, so it never exceeds the size. CheckLengthAvail
    // relies on this for its unsigned subtraction.
    isGood = isGood && !IsEOR();
    if (isGood) return std::string(engine::Trim(values[next++]));
    RowError();
    return {};
}

template <class Value>
Value RowDataResolveHelper::Resolve(std::optional<Value> (*parse)(std::string_view)) {
    std::optional<std::string> text = ResolveHelper();
    if (!text) RowError();
    std::optional<Value> value = text ? parse(*text) : std::nullopt;
    // No text means no value, so an earlier error can't be cleared here. A default such as 0 looks
    // like a real value; only IsGood() tells them apart.
    isGood = value.has_value();
    return value.value_or(Value());
}

void RowDataResolveHelper::RowError() const { engine::LogError("error: index={}", next); }

double RowDataResolveHelper::ResolveDouble() { return Resolve(Mathd::TryParseInvariant); }
int RowDataResolveHelper::ResolveInt() { return Resolve(Tarn::Util::StringUtil::TryParseIntInvariant); }

bool RowDataResolveHelper::ResolveBool() {
    return Resolve<bool>([](std::string_view value) -> std::optional<bool> {
        std::string text = engine::ToLower(value);
        if (text == "t" || text == "true") return true;
        return text == "f" || text == "false" ? std::optional(false) : std::nullopt;
    });
}

std::vector<engine::Ref<engine::SceneObject>> RowDataResolveHelper::ResolveSoftReference() {
    // An id without targets gives an empty list and still counts as good.
    return Resolve<std::vector<engine::Ref<engine::SceneObject>>>(
        [](std::string_view id) { return std::optional(Util::ResolveSoftReference(id)); });
}

DVector3 RowDataResolveHelper::ResolveDVector3() {
    if (!CheckLengthAvail(3)) {
        RowError();
        isGood = false;
        return DVector3::Zero;
    }
    // The declarators run from left to right, so x, y and z take their columns in that order.
    // "1,abc,3" gives {1, 0, 0} and a bad row.
    double x = ResolveDouble(), y = ResolveDouble(), z = ResolveDouble();
    if (!isGood) RowError();
    return {x, y, z};
}

std::vector<std::pair<int, std::string>> ReadRows(std::string_view context, std::string_view text) {
    std::vector<std::pair<int, std::string>> rows;
    // "\r\n" turns into two breaks, and the empty line between them is dropped. The header has
    // number 1, so the first record has 2, even after blank lines.
    for (std::string& line : engine::Split(engine::ReplaceAll(std::string(text), "\r", "\n"), '\n')) {
        if (!line.empty()) rows.emplace_back(int(rows.size()) + 1, std::move(line));
    }
    if (rows.empty()) {
        engine::LogError("zero rows in {}", context);
    } else {
        rows.erase(rows.begin());   // removes the headers
    }
    return rows;
}

std::optional<std::string> ReadTable(const std::filesystem::path& fname) {
    std::optional<std::string> text = engine::ReadFile(fname);
    if (!text) engine::LogError("LoadDataSourceFile: {} can't be read", fname.string());
    return text;
}

void ReportBadRow(int number, std::string_view line) { engine::LogError("error bad row, line {}: '{}'", number, line); }

}   // namespace Quill::Util
