#pragma once
#include "play/stage/light/stage_tint.h"

class UILabelMarkingTarget;
class UISpriteMarkingTarget;

// An avatar as the prison break moves it: from the cell to the square and out, and in the dark while a bomb is held
// back.
class Ingame_UserObject : public Component {
    COMPONENT(Ingame_UserObject)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void GotoTargetArea(glm::vec3 place, glm::vec3 degrees, double seconds);  // 0: at once
    void StandIn(const SceneObject& place) { GoTo(place, 0); }                // which looks away from the camera
    void GoTo(const SceneObject& place, double seconds);
    Ref<SceneObject> HeadForm() const;
    void ShowNameTag(bool isShown);  // the names of prisoners stand over their cells

    uint32_t UID = 0;
    int SlotNumber = 0;
    std::string NickName;
    Ref<UILabelMarkingTarget> CellName;
    Ref<UISpriteMarkingTarget> Marking;

private:
    Routine AnimateUser(glm::vec3 place, glm::vec3 degrees, double seconds);
    void OnDarknees(bool isDark);

    Routine m_way;
    std::optional<StageTint> m_dark;  // what has been darkened
};
