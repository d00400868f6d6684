#pragma once
#include "platform/scene/scene_object.h"

// The cameras of the prison: one sees the player's own cell from within, the other everybody.
class ExplorerZodaRazo_CamManager : public Component {
    COMPONENT(ExplorerZodaRazo_CamManager)
public:
    enum View { OWN_CELL, OVERVIEW };
    void SetCamera(View view);
    Ref<SceneObject> Get(View view) const { return Scene.at(size_t(view)); }
    void Shake();
    void TurnGrey();  // for good: it goes with the cameras

private:
    std::vector<Ref<SceneObject>> Scene;
    View m_view = OVERVIEW;
};
