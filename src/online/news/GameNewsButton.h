#pragma once

namespace engine {
class SceneObject;
}

namespace game {

// The two ways to the news. Each tells how many stories are unread, and whether a gift is among them.

void AddNewsButton(engine::SceneObject& hudRow);   // hidden unless the news call for attention
void AddNewsEntry(engine::SceneObject& list);      // in the settings; none in a simulation without news

}   // namespace game
