#pragma once
#include "avatar/model/look_types.h"
#include "platform/scene/component.h"

// A second picture of a dressed avatar, such as a panel shows beside the stage. It has the models, the skeleton with
// its animator and a face of its own, but no name tag and nothing that dresses or moves an avatar. It holds none of the
// first one's bundles, so its end releases none.
class DisplayCopy : public Component {
    COMPONENT(DisplayCopy)
public:
    static DisplayCopy& Make(const SceneObject& avatar);  // switched off

    // The face's drawings are loaded at the first call. A face with one drawing keeps it.
    void PlayFacialAni(const std::string& name, bool isLoop, float speed);

private:
    FIGURE m_figure = FIGURE::NONE;
    bool m_hasDrawings = false;
};
