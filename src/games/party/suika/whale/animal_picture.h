#pragma once
#include "platform/scene/component.h"

class Sprite;

// An animal on a sprite of its own. The small ones have their faces in the picture; the others' eyes are a second
// sprite.
class AnimalPicture : public Component {
    COMPONENT(AnimalPicture)
public:
    enum Face { RESTING = 1, SHAKEN = 3 };

    void Show(int type);  // in its natural size; 0 is the nail
    void ShowFace(int type, Face face);
    void Hide();
    const Ref<Sprite>& Body() const { return m_body; }

private:
    Ref<Sprite> m_body, m_eyes;
};
