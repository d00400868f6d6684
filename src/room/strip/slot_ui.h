#pragma once
#include "platform/scene/component.h"

class Camera;
class PlayerSlot;
struct UserInfo;

// The slots as a strip along the top: the column's other form. It shows what the column is told.
class SlotUI : public Component {
    COMPONENT(SlotUI)
public:
    void OnCreate() override;

    void SetSlot(int slot, const std::shared_ptr<UserInfo>& user);
    void EmptySlot(int slot);
    void SetReady(int slot, bool isReady);
    void SetPlayer(int slot);  // the local player's, which is marked

    void PopCommunityPanel(int slot);
    void CloseCommunutyPanel();
    void OnEmotion();  // towards the player whose panel is open

private:
    Ref<PlayerSlot> SlotAt(int slot) const;
    void OnReduceSlot(bool isReduced);

    std::vector<Ref<PlayerSlot>> m_PlyerSlots;
    Ref<SceneObject> m_Community, m_Focus;
    Ref<Camera> m_Cam;
    int m_ActiveCommunitySlot = -1;
    int m_playersSlot = -1;
};
