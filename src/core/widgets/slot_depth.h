#pragma once
#include "platform/scene/component.h"

// Raises what its object draws above its neighbours and puts it back.
class SlotDepth : public Component {
    COMPONENT(SlotDepth)
public:
    void OnStart() override;
    void AddDepth(int add) { SetDepth(PrevDepth + add); }
    void Default();

private:
    void SetDepth(int depth);

    int PrevDepth = 0;
    std::string type;  // which of the things on the object it is: "sprite", "panel", "texture" or "label"
};
