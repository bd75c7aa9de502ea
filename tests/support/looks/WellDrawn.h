#pragma once

namespace engine {
class SceneObject;
}

namespace game {

class UIDecisionPanel;

// Fails the test for what no screen should show at rest: texts that something covers, or that stick out of what they
// stand on; icons without a picture; bars that belie their figures or their list; panels that let presses through; and
// whatever answers presses unseen.
void ExpectToBeWellDrawn();

// Fails the test for a panel that says what belongs to another title, or in its title.
void ExpectTextOfItsTitle(const UIDecisionPanel& panel);

// Whether neither the window nor a list cuts the object off at this place of the screen.
bool IsInSight(const engine::SceneObject& object, engine::Vector2 place);

// Fails the test for figures with holes: where one sees a surface from outside, its light comes from there, too.
void ExpectWholeSurfaces();

// How strongly the groups around an object let it be seen, from 0 to 1.
float AlphaOf(const engine::SceneObject& object);

// Where an object is found, such as: panel > row d_archosaur > buy > text.
std::string PathOf(const engine::SceneObject& object);

}   // namespace game
