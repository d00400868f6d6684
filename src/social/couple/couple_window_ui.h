#pragma once
#include "platform/scene/component.h"

class Camera;
class CharInfo;
struct CoupleInfo;
struct FigureChar;

// Shows a couple in its pose, within a screen. Its template is the part "social/couple/view".
class CoupleWindowUI : public Component {
    COMPONENT(CoupleWindowUI)
public:
    void OnCreate() override;
    void OnDestroy() override;
    void Rendering(const FigureChar& sender, const FigureChar& receiver, const CoupleInfo& pose);
    void Close();

private:
    Routine Show(FigureChar sender, FigureChar receiver, int pose);
    static Ref<CharInfo> MakePartner(const char* name, bool isSender, const FigureChar& look, const FigureChar& other,
                                     int pose);
    void RemovePartners();

    Ref<SceneObject> m_Cam;
    Ref<CharInfo> m_senderInfo, m_receiverInfo;
};
