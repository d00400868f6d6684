#pragma once
#include "platform/scene/component.h"

class Texture;

// A picture that stands upright in the scene, and looks toward -z. Its material bears the object's name.
//   {"type": "PictureCard", "picture": "games/ruradivove/story/monster.png", "size": [1, 1]}
class PictureCard : public Component {
    COMPONENT(PictureCard)
public:
    void OnCreate() override;

private:
    std::shared_ptr<Texture> m_picture;
    glm::vec2 m_size{1, 1};
    glm::vec2 m_offset{0, 0};  // of its middle
    Color m_color;
    std::string m_shader = "Unlit/Transparent Color 2 side";
    int m_queue = 3000;
};
