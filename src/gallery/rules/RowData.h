#pragma once

#include "core/DVector3.h"
#include "engine/scene/SceneObject.h"

namespace Quill::Util {

// Puts objects of a scene under a name, which tables can use.
class GameObjectSoftReferenceTarget final : public engine::Component {
public:
    std::string id;
    std::vector<engine::Ref<engine::SceneObject>> targets;
    bool autoTarget = true;   // the component's own object is one of them, too
};

// All objects of the loaded scenes under this name, each once.
std::vector<engine::Ref<engine::SceneObject>> ResolveSoftReference(std::string_view id);

// Hands out the values of one row from left to right. After the first bad value IsGood() stays false.
class RowDataResolveHelper {
public:
    explicit RowDataResolveHelper(std::string_view line);

    bool IsGood() const { return isGood; }
    bool IsEOR() const { return next >= values.size(); }

    std::string ResolveString();
    double ResolveDouble();
    int ResolveInt();
    bool ResolveBool();   // t, true, f or false
    DVector3 ResolveDVector3();
    std::vector<engine::Ref<engine::SceneObject>> ResolveSoftReference() {
        return Util::ResolveSoftReference(ResolveString());
    }

private:
    template <class Value>
    Value Take(std::optional<Value> value);
    void RowError();

    std::vector<std::string> values;
    size_t next = 0;
    bool isGood = true;
};

// The lines of a table below its headers, each with its number. Empty lines are left out and not counted.
std::vector<std::pair<int, std::string>> ReadRows(std::string_view context, std::string_view text);
void ReportBadRow(int number, std::string_view line);

// One record for each row of a table; bad rows are reported and left out. A record is filled by its own
//     bool InitFromData(RowDataResolveHelper& row)
template <class Record>
std::vector<Record> LoadDataSource(std::string_view context, std::string_view text) {
    std::vector<Record> records;
    for (const auto& [number, line] : ReadRows(context, text)) {
        RowDataResolveHelper row(line);
        Record record;
        if (record.InitFromData(row)) {
            records.push_back(std::move(record));
        } else {
            ReportBadRow(number, line);
        }
    }
    return records;
}

}   // namespace Quill::Util
