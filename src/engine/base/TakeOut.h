#pragma once

namespace engine {

// Removes the elements that meet the condition, and answers them. They are destroyed only when the list is whole again,
// because their last hooks may look at the list.
template <class T, class Condition>
std::vector<T> TakeOut(std::vector<T>& list, Condition condition) {
    std::vector<T> taken;
    auto end = list.begin();
    for (T& each : list) {
        if (condition(each)) {
            taken.push_back(std::move(each));
        } else if (&*end != &each) {
            *end++ = std::move(each);
        } else {
            ++end;
        }
    }
    list.erase(end, list.end());
    return taken;
}

}   // namespace engine
