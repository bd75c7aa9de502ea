#include "engine/system/DataFile.h"

#include <atomic>
#include <charconv>

#include "engine/base/Log.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

std::atomic<int> faults = 0;   // threads read files, too

// Takes the next word off the line; none at its end or where a comment begins.
std::optional<std::string> TakeWord(std::string_view& line, bool& closed) {
    size_t start = line.find_first_not_of(" \t\r");
    if (start == std::string_view::npos) return std::nullopt;
    line.remove_prefix(start);
    if (line == "#" || line.starts_with("# ")) return std::nullopt;

    if (line.front() != '"') {
        std::string word(line.substr(0, line.find_first_of(" \t\r")));
        line.remove_prefix(word.size());
        return word;
    }
    std::string word;
    for (size_t i = 1; i < line.size(); ++i) {
        if (line[i] == '"') {
            line.remove_prefix(i + 1);
            return word;
        }
        if (line[i] == '\\' && i + 1 < line.size()) {
            ++i;
            word += line[i] == 'n' ? '\n' : line[i];
        } else {
            word += line[i];
        }
    }
    closed = false;
    line = {};
    return word;
}

}   // namespace

const std::string& DataNode::Word(size_t index) const {
    static const std::string none;
    return index < words.size() ? words[index] : none;
}

double DataNode::Number(size_t index, double missing) const {
    if (!Has(index)) return missing;
    const std::string& word = words[index];
    double value = 0;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    if (error == std::errc() && end == word.data() + word.size()) return value;
    Report(fmt::format("\"{}\" is not a number", word));
    return 0;
}

int DataNode::Int(size_t index, int missing) const {
    double value = Number(index, missing);
    using Limits = std::numeric_limits<int>;
    if (value == std::floor(value) && value >= Limits::min() && value <= Limits::max()) return static_cast<int>(value);
    Report(fmt::format("\"{}\" is not a whole number", Word(index)));
    return 0;
}

const DataNode* DataNode::Find(std::string_view key) const {
    auto found =
        std::find_if(children.begin(), children.end(), [&](const DataNode& child) { return child.Key() == key; });
    return found == children.end() ? nullptr : &*found;
}

void DataNode::Report(std::string_view fault) const {
    ++faults;
    if (!source) return LogError("content: {}", fault);
    std::string owner;
    const std::vector<DataNode>& headings = source->root.children;
    auto next = std::ranges::upper_bound(headings, line, {}, &DataNode::line);
    if (next != headings.begin() && next[-1].line != line) owner = fmt::format("{}: ", fmt::join(next[-1].words, " "));
    LogError("{}:{}: {}{}", source->file, line, owner, fault);
}

int DataFile::FaultCount() { return faults; }

DataFile DataFile::Load(const std::filesystem::path& path) {
    std::optional<std::string> text = ReadFile(path);
    if (!text) {
        ++faults;
        LogError("{} can't be read; it counts as empty", path.string());
    }
    return Parse(text.value_or(""), path.string());
}

DataFile DataFile::Parse(std::string_view text, std::string name) {
    DataFile result;
    result.source = std::make_unique<DataNode::Source>(std::move(name));

    std::vector<DataNode*> open{&result.source->root};   // the last line of each depth
    for (int number = 1; !text.empty(); ++number) {
        std::string_view line = text.substr(0, text.find('\n'));
        text.remove_prefix(std::min(text.size(), line.size() + 1));
        if (line.starts_with("#")) continue;

        DataNode node;
        node.source = result.source.get();
        node.line = number;
        size_t depth = std::min(line.find_first_not_of('\t'), line.size());
        bool closed = true;
        while (auto word = TakeWord(line, closed)) node.words.push_back(std::move(*word));
        if (node.words.empty()) continue;
        if (depth >= open.size()) {
            node.Report("indented deeper than the line it could belong to");
            depth = open.size() - 1;
        }
        open.resize(depth + 1);
        open.push_back(&open.back()->children.emplace_back(std::move(node)));
        if (!closed) open.back()->Report("the quotes are not closed");
    }
    return result;
}

}   // namespace engine
