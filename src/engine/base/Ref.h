#pragma once

namespace engine {

// The base of everything that others may keep a reference to and that can die before them. Only for the main thread.
class Mortal {
public:
    Mortal() = default;
    Mortal(const Mortal&) {}   // references to the original don't lead to the copy
    Mortal& operator=(const Mortal&) { return *this; }
    virtual ~Mortal() {
        if (!life) return;
        life->ended = true;
        life->Release();
    }

private:
    template <class T>
    friend class Ref;

    // Outlives the object for as long as somebody refers to it. It is made for the first reference.
    struct Life {
        int holders = 1;
        bool ended = false;
        void Release() {
            if (--holders == 0) delete this;
        }
    };
    Life* Hold() const {
        if (!life) life = new Life;
        ++life->holders;
        return life;
    }

    mutable Life* life = nullptr;
};

// A reference to something that can die: it reads as null once the thing is gone. `T` may be any interface of it.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : target(target) {
        if (target) life = MortalOf(target)->Hold();
    }
    Ref(T& target) : Ref(&target) {}
    Ref(const Ref& other) : target(other.target), life(other.life) {
        if (life) ++life->holders;
    }
    Ref(Ref&& other) noexcept
        : target(std::exchange(other.target, nullptr)), life(std::exchange(other.life, nullptr)) {}
    template <class Derived>
        requires std::is_convertible_v<Derived*, T*>
    Ref(const Ref<Derived>& other) : Ref(static_cast<T*>(other.Get())) {}
    ~Ref() {
        if (life) life->Release();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(target, other.target);
        std::swap(life, other.life);
        return *this;
    }

    T* Get() const { return life && !life->ended ? target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
    static const Mortal* MortalOf(T* target) {
        if constexpr (std::is_convertible_v<T*, const Mortal*>) {
            return target;
        } else {
            return dynamic_cast<const Mortal*>(target);
        }
    }

    T* target = nullptr;
    Mortal::Life* life = nullptr;
};

}   // namespace engine
