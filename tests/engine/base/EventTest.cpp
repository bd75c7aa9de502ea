#include "engine/base/Event.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

struct Owner : Mortal {};

}   // namespace

TEST(Event, ListenersMayComeAndGoWhileItIsRaised) {
    Event<int> event;
    std::vector<int> heard;
    Connection second;
    event.Connect([&](int) {
        heard.push_back(1);
        second.Disconnect();
        event.Connect([&](int) { heard.push_back(4); });
    });
    second = event.Connect([&](int) { heard.push_back(2); });
    event.Connect([&](int value) { heard.push_back(value); });
    event.Raise(3);
    EXPECT_THAT(heard, ElementsAre(1, 3));
    heard.clear();
    event.Raise(3);
    EXPECT_THAT(heard, ElementsAre(1, 3, 4));
}

TEST(Event, EndsWithEitherSide) {
    auto owner = std::make_unique<Owner>();
    auto event = std::make_unique<Event<>>();
    int heard = 0;
    Connection connection = event->Connect(owner.get(), [&] {
        ++heard;
        event.reset();
    });
    Event<> other;
    other.Connect(owner.get(), [&] { ++heard; });
    owner.reset();
    other.Raise();
    EXPECT_EQ(heard, 0);

    owner = std::make_unique<Owner>();
    event->Connect(owner.get(), [&] {
        ++heard;
        event.reset();
    });
    event->Connect(owner.get(), [&] { ++heard; });
    event->Raise();
    EXPECT_EQ(heard, 1) << "the event died with its first listener";
    EXPECT_FALSE(connection.IsConnected());
}
