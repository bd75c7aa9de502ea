#pragma once

#include <filesystem>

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
    bool CheckLength(size_t required) const { return values.size() == required; }
    bool CheckLengthAvail(size_t minRemain) const { return values.size() - next >= minRemain; }

    std::string ResolveString() { return ResolveHelper().value_or(""); }
    double ResolveDouble();
    float ResolveFloat() { return float(ResolveDouble()); }
    int ResolveInt();
    bool ResolveBool();   // t, true, f or false
    DVector3 ResolveDVector3();
    std::vector<engine::Ref<engine::SceneObject>> ResolveSoftReference();

private:
    std::optional<std::string> ResolveHelper();   // none after a bad value, and behind the last one
    template <class Value>
    Value Resolve(std::optional<Value> (*parse)(std::string_view));
    void RowError() const;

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

// The same for the table in this file.
std::optional<std::string> ReadTable(const std::filesystem::path& fname);
template <class Record>
std::vector<Record> LoadDataSourceFile(const std::filesystem::path& fname) {
    std::optional<std::string> text = ReadTable(fname);
    return text ? LoadDataSource<Record>(fname.string(), *text) : std::vector<Record>();
}

}   // namespace Quill::Util
