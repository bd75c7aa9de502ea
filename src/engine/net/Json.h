#pragma once

namespace engine {

// Thrown when a value is of another kind than the caller asked for.
struct JsonError : std::runtime_error {
    using runtime_error::runtime_error;
};

// A JSON value. Members keep their order.
//
//     Json body = Json::Object{{"code", code}, {"tries", 3}};
//     int reward = reply["reward"].Int();
class Json {
public:
    using Array = std::vector<Json>;
    using Object = std::vector<std::pair<std::string, Json>>;

    static constexpr size_t MAX_DEPTH = 64;

    Json() = default;   // null
    Json(bool truth) : value(truth) {}
    Json(int number) : value(int64_t(number)) {}
    Json(int64_t number) : value(number) {}
    Json(double number) : value(number) {}
    Json(const char* text) : value(std::string(text)) {}
    Json(std::string text) : value(std::move(text)) {}
    Json(Array elements) : value(std::move(elements)) {}
    Json(Object members) : value(std::move(members)) {}

    // None for a text that is no JSON, no UTF-8, or nested too deeply.
    static std::optional<Json> Parse(std::string_view text);
    std::string ToString() const;
    // For files that people read and compare: each member and element on a line of its own.
    std::string ToIndentedString() const;

    bool IsNull() const { return value.index() == 0; }

    // Null reads as false, 0 or empty. A value of another kind, or beyond the range, throws a JsonError.
    bool Bool() const;
    int Int() const;
    int64_t Int64() const;
    double Number() const;
    std::string Text() const;   // a number or a truth value is turned into a text, too
    const Array& Elements() const;
    const Object& Members() const;
    const Json& operator[](std::string_view name) const;   // a member, whatever the name's case; null if missing

private:
    template <class Kind>
    const Kind& As(const char* kind) const;

    std::variant<std::monostate, bool, int64_t, double, std::string, Array, Object> value;
};

}   // namespace engine
