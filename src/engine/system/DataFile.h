#pragma once

#include "engine/base/EnumNames.h"

namespace engine {

// One line of a content file, with the lines that are indented below it.
//
//     # a comment: a line that starts with "#", or the rest of a line after "# "
//     item a_dna
//     	cost A 15
//     	color #ffeb04
//     	text "Words with spaces stand in quotes; \" and \n work in them."
//
// Lines are indented with tabs. The first word of a line is its key.
class DataNode {
public:
    const std::string& Key() const { return Word(0); }
    size_t Size() const { return words.size(); }
    bool Has(size_t index) const { return index < words.size(); }

    // The words after the key count from 1. A missing word is ""; one that is no number is reported and reads 0.
    const std::string& Word(size_t index) const;
    double Number(size_t index, double missing = 0) const;
    int Int(size_t index, int missing = 0) const;

    // The member of an enumeration; none, with a report, for a word that names no member.
    template <typename Enum>
    std::optional<Enum> Member(size_t index) const {
        std::optional<Enum> member = MemberNamed<Enum>(Word(index));
        if (!member) Report(fmt::format("{}: there is none called \"{}\"", Key(), Word(index)));
        return member;
    }

    const std::vector<DataNode>& Children() const { return children; }
    const DataNode* Find(std::string_view key) const;   // the first child with this key, or null

    // Logs a fault of the content with its file, its line and the entry that the line belongs to:
    //     items/main.txt:212: item a_dna: "five" is not a number
    void Report(std::string_view fault) const;

private:
    friend class DataFile;
    struct Source;

    std::vector<std::string> words;
    std::vector<DataNode> children;
    const Source* source = nullptr;
    int line = 0;
};

struct DataNode::Source {
    std::string file;
    DataNode root;   // its children are the lines that are not indented
};

class DataFile {
public:
    // A file that can't be read is reported and has no nodes.
    static DataFile Load(const std::filesystem::path& path);
    static DataFile Parse(std::string_view text, std::string name);

    const std::vector<DataNode>& Nodes() const { return source->root.children; }
    auto begin() const { return Nodes().begin(); }
    auto end() const { return Nodes().end(); }

    // How many faults of content were reported since the program started: a check compares it before and after.
    static int FaultCount();

private:
    std::unique_ptr<DataNode::Source> source;
};

}   // namespace engine
