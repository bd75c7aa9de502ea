#pragma once

#include <cxxabi.h>

#include <typeinfo>

namespace engine {

// The name of a class as the code has it, without its namespace: for developers' tools.
inline std::string ClassName(const std::type_info& type) {
    std::unique_ptr<char, void (*)(void*)> readable(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                    std::free);
    std::string name = readable ? readable.get() : type.name();
    return name.substr(name.rfind(':') + 1);
}

}   // namespace engine
