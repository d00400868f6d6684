#pragma once
#include "avatar/tags/over_head.h"
#include "platform/device/date_time.h"

class ExplorerZodaRazo_JudgeTimeSpriteName;
class Label;
class Sprite;

// A mark on an interface in space that stands where something in the scene is.
class UIMarkingTarget : public Component {
    COMPONENT(UIMarkingTarget)
public:
    void OnStart() override;
    void OnFrame() override;

    // Fixed: it stays where the target is now. A billboard always faces the camera.
    void OnInitialize(Ref<SceneObject> target, bool isFixedPosition, bool isBillBoard, Ref<SceneObject> billBoardCam);
    void SetBillBoardCam(Ref<SceneObject> camera) { billBoardCam = camera; }

protected:
    void Reposition();

    Ref<SceneObject> uiRoot, target, billBoardCam;
    bool isInitialized = false;
    bool isFixedPosition = false;
    bool isBillBoard = false;
    glm::vec3 offset{0}, addPos{0};
};

class UILabelMarkingTarget : public UIMarkingTarget {
    COMPONENT(UILabelMarkingTarget)
public:
    void OnInitialize(const std::string& name, Ref<SceneObject> target, bool isFixedPosition, bool isBillBoard,
                      Ref<SceneObject> billBoardCam);
    void OnLateFrame() override;

private:
    Ref<Label> label;
    SignOverHead m_place;
};

// Shows for a moment over a player how the bomb's time changed by what that player did.
class UISpriteMarkingTarget : public UIMarkingTarget {
    COMPONENT(UISpriteMarkingTarget)
public:
    void OnStart() override;
    void OnInitialize(uint32_t uid, Ref<SceneObject> target, bool isFixedPosition, glm::vec3 offset, bool isBillBoard,
                      Ref<SceneObject> billBoardCam);
    void ChangeTarget(Ref<SceneObject> target, glm::vec3 offset, Ref<SceneObject> billBoardCam);

private:
    using Users = const std::vector<uint32_t>&;
    using Bytes = const std::vector<uint8_t>&;
    void Judged(uint32_t nextMission, DateTime, uint8_t, uint8_t, Users uids, Bytes states, Bytes judges, Bytes);
    void HitTimeCame(uint32_t nextMission, DateTime, uint8_t, uint8_t, Users uids, Bytes states, Bytes, Bytes);
    // This player's place among them, or none.
    std::optional<size_t> OwnPlace(Users uids, Bytes states) const;
    void Show(const std::string& name);
    Routine View(double duration);

    Ref<Sprite> sprite;
    Ref<ExplorerZodaRazo_JudgeTimeSpriteName> spriteName;
    uint8_t state = 0;
    uint32_t uid = 0;
    Routine m_view;
};
