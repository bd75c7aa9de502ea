#include "engine/net/Json.h"

#include <nlohmann/json.hpp>

#include "engine/base/Text.h"

namespace engine {

namespace {

// Builds values as the parser reads them, and stops the parser where they are nested too deeply.
class Builder : public nlohmann::json_sax<nlohmann::json> {
public:
    Json result;

    bool null() override { return Add({}); }
    bool boolean(bool truth) override { return Add(truth); }
    bool number_integer(int64_t number) override { return Add(number); }
    bool number_unsigned(uint64_t number) override {
        return std::in_range<int64_t>(number) ? Add(int64_t(number)) : Add(double(number));
    }
    bool number_float(double number, const std::string&) override { return Add(number); }
    bool string(std::string& text) override { return Add(std::move(text)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(size_t) override { return Open(Json::Object()); }
    bool start_array(size_t) override { return Open(Json::Array()); }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    bool key(std::string& name) override {
        std::get<Json::Object>(open.back()).emplace_back(std::move(name), Json());
        return true;
    }
    bool parse_error(size_t, const std::string&, const nlohmann::json::exception&) override { return false; }

private:
    using Container = std::variant<Json::Array, Json::Object>;

    bool Add(Json value) {
        if (open.empty()) result = std::move(value);
        else if (auto* elements = std::get_if<Json::Array>(&open.back())) elements->push_back(std::move(value));
        else std::get<Json::Object>(open.back()).back().second = std::move(value);
        return true;
    }
    bool Open(Container container) {
        open.push_back(std::move(container));
        return open.size() <= Json::MAX_DEPTH;
    }
    bool Close() {
        Json closed = std::visit([](auto& container) { return Json(std::move(container)); }, open.back());
        open.pop_back();
        return Add(std::move(closed));
    }

    std::vector<Container> open;
};

std::string Quoted(const std::string& text) {
    return nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

struct JsonWriter {
    std::string operator()(std::monostate) const { return "null"; }
    std::string operator()(bool truth) const { return truth ? "true" : "false"; }
    std::string operator()(int64_t number) const { return std::to_string(number); }
    std::string operator()(double number) const { return std::isfinite(number) ? fmt::format("{}", number) : "null"; }
    std::string operator()(const std::string& text) const { return Quoted(text); }
    std::string operator()(const Json::Array& elements) const {
        std::vector<std::string> parts;
        for (const Json& element : elements) parts.push_back(element.ToString());
        return fmt::format("[{}]", fmt::join(parts, ","));
    }
    std::string operator()(const Json::Object& members) const {
        std::vector<std::string> parts;
        for (const auto& [name, member] : members) parts.push_back(Quoted(name) + ":" + member.ToString());
        return fmt::format("{{{}}}", fmt::join(parts, ","));
    }
};

}   // namespace

std::optional<Json> Json::Parse(std::string_view text) {
    Builder builder;
    if (!nlohmann::json::sax_parse(text, &builder)) return {};
    return std::move(builder.result);
}

std::string Json::ToString() const { return std::visit(JsonWriter(), value); }

std::string Json::ToIndentedString() const { return nlohmann::ordered_json::parse(ToString()).dump(2) + "\n"; }

template <class Kind>
const Kind& Json::As(const char* kind) const {
    static const Kind none{};
    if (const Kind* held = std::get_if<Kind>(&value)) return *held;
    if (IsNull()) return none;
    throw JsonError(fmt::format("a value is not {}", kind));
}

bool Json::Bool() const { return As<bool>("true or false"); }
const Json::Array& Json::Elements() const { return As<Array>("an array"); }
const Json::Object& Json::Members() const { return As<Object>("an object"); }

int64_t Json::Int64() const {
    const double* number = std::get_if<double>(&value);
    if (number && std::trunc(*number) == *number && std::abs(*number) < 9e18) return int64_t(*number);
    return As<int64_t>("a whole number");
}

int Json::Int() const {
    int64_t number = Int64();
    if (!std::in_range<int>(number)) throw JsonError("a number is too large");
    return int(number);
}

double Json::Number() const {
    const int64_t* whole = std::get_if<int64_t>(&value);
    return whole ? double(*whole) : As<double>("a number");
}

std::string Json::Text() const {
    bool isPlain = std::get_if<bool>(&value) || std::get_if<int64_t>(&value) || std::get_if<double>(&value);
    return isPlain ? ToString() : As<std::string>("a text");
}

const Json& Json::operator[](std::string_view name) const {
    static const Json missing;
    for (const auto& [memberName, member] : Members()) {
        if (EqualsIgnoringCase(memberName, name)) return member;
    }
    return missing;
}

}   // namespace engine
