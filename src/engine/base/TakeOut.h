#pragma once

namespace engine {

// Removes what the condition picks, and answers it. So the elements are destroyed only when the list is whole again:
// their last hooks may look at it.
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
