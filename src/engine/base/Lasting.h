#pragma once

#include <atomic>

namespace engine {

class LastingBase {
public:
    // Gives every Lasting its first value again, as in a new run of the program. This happens between tests.
    static void ResetAll() {
        for (LastingBase* value = newest; value; value = value->next) value->Reset();
    }

protected:
    LastingBase() : next(newest.exchange(this)) {}
    ~LastingBase() = default;
    virtual void Reset() = 0;

private:
    // Each Lasting points to the one that was made before it.
    inline static constinit std::atomic<LastingBase*> newest = nullptr;
    LastingBase* next;
};

// A value that outlives every scene, for as long as the program runs. One stands at file scope or is static:
//
//     static Lasting<std::set<std::string>> reported;
//     if (reported->insert(id).second) LogWarning(...);
//
// Values that belong to the player stand in the save instead.
template <class T>
class Lasting final : public LastingBase {
public:
    template <class... Args>
        requires std::constructible_from<T, Args...> &&
                     (!std::derived_from<std::remove_cvref_t<Args>, LastingBase> && ...)
    Lasting(Args&&... args) : start(std::forward<Args>(args)...), value(start) {}
    Lasting(const Lasting&) = delete;
    Lasting& operator=(const Lasting& other) { return *this = other.value; }
    Lasting& operator=(T newValue) {
        value = std::move(newValue);
        return *this;
    }

    operator T&() { return value; }
    operator const T&() const { return value; }
    T& operator*() { return value; }
    T* operator->() { return &value; }

private:
    void Reset() override { value = start; }

    const T start;
    T value;
};

}   // namespace engine
