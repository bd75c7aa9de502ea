#include "gallery/rules/RowData.h"

#include "core/ParseNumbers.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"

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

template <class Value>
Value RowDataResolveHelper::Take(std::optional<Value> value) {
    if (!value) isGood = false;
    return value.value_or(Value());
}

std::string RowDataResolveHelper::ResolveString() {
    if (isGood && !IsEOR()) return std::string(engine::Trim(values[next++]));
    RowError();
    return "";
}

void RowDataResolveHelper::RowError() {
    engine::LogError("error: index={}", next);
    isGood = false;
}

double RowDataResolveHelper::ResolveDouble() {
    return Take(Tarn::Util::StringUtil::TryParseDoubleInvariant(ResolveString()));
}
int RowDataResolveHelper::ResolveInt() { return Take(Tarn::Util::StringUtil::TryParseIntInvariant(ResolveString())); }

bool RowDataResolveHelper::ResolveBool() {
    std::string text = engine::ToLower(ResolveString());
    if (text == "t" || text == "true") return true;
    return Take(text == "f" || text == "false" ? std::optional(false) : std::nullopt);
}

DVector3 RowDataResolveHelper::ResolveDVector3() {
    if (values.size() - next < 3) {
        RowError();
        return DVector3::Zero;
    }
    double x = ResolveDouble(), y = ResolveDouble(), z = ResolveDouble();
    return {x, y, z};
}

std::vector<std::pair<int, std::string>> ReadRows(std::string_view context, std::string_view text) {
    std::vector<std::pair<int, std::string>> rows;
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

void ReportBadRow(int number, std::string_view line) { engine::LogError("error bad row, line {}: '{}'", number, line); }

}   // namespace Quill::Util
