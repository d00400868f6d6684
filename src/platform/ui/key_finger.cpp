/*
 * Finds the screen point where a key's finger lands: on the first active finger that answers to
 * the key and lies on a layer some camera draws.
 */
#include "platform/ui/key_finger.h"

#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/ui_input.h"

REFLECT(KeyFinger, Component, FIELDS(m_key))

std::optional<glm::vec2> KeyFinger::PlaceOf(Key key) {
    for (Ref<KeyFinger> finger : Scene::FindAll<KeyFinger>()) {
        bool isMeant = finger->m_key == key || (finger->m_key == Key::None && key != Key::Escape);
        if (!isMeant || !finger->IsActive()) continue;
        for (const Camera* camera : Camera::All()) {
            if (!(camera->LayerMask() >> finger->Object().Layer() & 1)) continue;
            glm::vec2 place = camera->WorldToScreen(finger->Object().Position());
            // Where something else covers the object, this finger doesn't count.
            if (UiInput::ObjectAt(place).object == &finger->Object()) return place;
        }
    }
    return std::nullopt;
}
