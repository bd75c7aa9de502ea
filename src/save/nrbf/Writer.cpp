#include "save/nrbf/Writer.h"

#include <atomic>

namespace game::nrbf {

void Writer::Begin() {
    PutRecord(RecordType::StreamHeader);
    Put(ROOT_ID);
    Put(int32_t(-1));   // no header
    Put(int32_t(1));    // version 1.0 of the format
    Put(int32_t(0));
    PutRecord(RecordType::BinaryLibrary);
    Put(LIBRARY_ID);
    PutText("DeepTime, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null");
}

void Writer::PutText(std::string_view text) {
    // The length goes in groups of seven bits, the lowest first.
    size_t length = text.size();
    for (; length > 0x7f; length >>= 7) Put(uint8_t(length | 0x80));
    Put(uint8_t(length));
    out += text;
}

void Writer::Member(const std::string& text) {
    PutRecord(RecordType::ObjectString);
    Put(++lastId);
    PutText(text);
}

size_t Writer::NextClassNumber() {
    static std::atomic<size_t> last = 0;
    return last++;
}

}   // namespace game::nrbf
