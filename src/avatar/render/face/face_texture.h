#pragma once
#include "avatar/model/look_types.h"
#include "platform/scene/component.h"

class Material;

// The drawings of a face.
class FaceTexture : public Component {
    COMPONENT(FaceTexture)
public:
    void SetFacial(const std::string& faceName, FIGURE figure);
    void SetTexture(const std::string& faceName);
    void PlayAni(const std::string& frame);
    const std::string& NowFacial() const { return m_NowFacial; }

private:
    std::string m_NowFacial = "normal";
};
