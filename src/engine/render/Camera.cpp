#include "engine/render/Camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/base/Lasting.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {
std::vector<Camera*>& Cameras() {
    static std::vector<Camera*> cameras;
    return cameras;
}
std::vector<Light*>& Lights() {
    static std::vector<Light*> lights;
    return lights;
}
std::vector<PointLight*>& PointLights() {
    static std::vector<PointLight*> lights;
    return lights;
}

template <class Counts>
Light* LastLight(Counts counts) {
    auto found =
        std::find_if(Lights().rbegin(), Lights().rend(), [&](Light* light) { return counts(light->object()); });
    return found == Lights().rend() ? nullptr : *found;
}
}   // namespace

bool ScreenEffects::Any() const {
    return bloom.strength > 0 || vignette.strength > 0 || vignette.aberration != 0 || blur.size > 0 ||
           depthOfField.size > 0 || fisheye.strength != Vector2(0) || vortex.angle != 0 || glitch.strength > 0 ||
           fade.a > 0 || inversion > 0;
}

void Camera::OnEnable() { Cameras().push_back(this); }
void Camera::OnDisable() { std::erase(Cameras(), this); }

Camera* Camera::Main() {
    auto& all = Cameras();
    auto found = std::find_if(all.rbegin(), all.rend(), [](Camera* camera) { return !camera->target; });
    return found == all.rend() ? nullptr : *found;
}

std::vector<Camera*> Camera::InOrder() {
    std::vector<Camera*> sorted = Cameras();
    std::ranges::stable_sort(sorted, {}, &Camera::order);
    return sorted;
}

bool Camera::SharesWorldWith(const SceneObject& object) const {
    return stage ? object.IsChildOf(*stage) : object.Layer() != STAGE_LAYER;
}

Vector2 Camera::PictureSize() const {
    Vector2 whole = target ? Vector2(target->Width(), target->Height()) : Vector2(screen().width, screen().height);
    return glm::max(whole * area.Size(), Vector2(1));
}

Vector2 Camera::DrawnSize() const { return PictureSize() * (target ? 1 : screen().worldScale); }

float Camera::Aspect() const {
    Vector2 size = PictureSize();
    return size.x / size.y;
}

Matrix Camera::View() const {
    // The camera's object may be scaled, but that changes nothing about the picture.
    return glm::mat4_cast(glm::conjugate(object().WorldRotation())) *
           glm::translate(Matrix(1), -object().WorldPosition());
}

Matrix Camera::Projection() const {
    if (ownProjection) return *ownProjection;
    Matrix projection(0);
    if (hasPerspective) {
        float scale = 1 / std::tan(glm::radians(fieldOfView) * 0.5f);
        projection[0][0] = scale / Aspect();
        projection[1][1] = scale;
        projection[2] = {-2 * lensShift.x, -2 * lensShift.y, 0, 1};
        projection[3][2] = near;
    } else {
        constexpr float FAR = 100'000;
        projection[0][0] = 1 / (halfHeight * Aspect());
        projection[1][1] = 1 / halfHeight;
        projection[2][2] = -1 / FAR;
        projection[3] = {-2 * lensShift.x, -2 * lensShift.y, 1 + near / FAR, 1};
    }
    return projection;
}

Vector3 Camera::WorldToScreen(const Vector3& point) const {
    Vector4 seen = View() * Vector4(point, 1);
    Vector4 clip = Projection() * seen;
    Vector2 part = (Vector2(clip) / clip.w + 1.f) * 0.5f;
    return {area.min * PictureSize() / area.Size() + part * PictureSize(), seen.z};
}

Vector3 Camera::ScreenToWorld(const Vector3& point) const {
    Ray ray = ScreenToRay(Vector2(point));
    float forward = glm::dot(ray.direction, object().WorldRotation() * Vector3(0, 0, 1));
    return ray.At(point.z / forward);
}

Ray Camera::ScreenToRay(Vector2 point) const {
    Vector2 size = PictureSize();
    Vector2 clip = (point - area.min * size / area.Size()) / size * 2.f - 1.f;
    Matrix projection = Projection();
    Vector2 slope{(clip.x - projection[3][0] - projection[2][0]) / projection[0][0],
                  (clip.y - projection[3][1] - projection[2][1]) / projection[1][1]};
    glm::quat rotation = object().WorldRotation();
    Vector3 place = object().WorldPosition();
    if (hasPerspective) return {place, rotation * glm::normalize(Vector3(slope, 1))};
    return {place + rotation * Vector3(slope, 0), rotation * Vector3(0, 0, 1)};
}

void Light::OnEnable() { Lights().push_back(this); }
void Light::OnDisable() { std::erase(Lights(), this); }

Light* Light::Sun() {
    return LastLight([](const SceneObject& object) { return object.Layer() != Camera::STAGE_LAYER; });
}

Light* Light::SunOf(const Camera& camera) {
    return LastLight([&](const SceneObject& object) { return camera.SharesWorldWith(object); });
}

void PointLight::OnEnable() { PointLights().push_back(this); }
void PointLight::OnDisable() { std::erase(PointLights(), this); }
const std::vector<PointLight*>& PointLight::All() { return PointLights(); }

Surroundings& surroundings() {
    static Lasting<Surroundings> surroundings;
    return surroundings;
}

}   // namespace engine
