/*
 * Declares a slot that holds its user, null while empty, and redraws itself from what SlotUI
 * passes in.
 */
#pragma once
#include "platform/scene/component.h"

class Button;
class Label;
struct UserInfo;

// One slot of the top strip.
class PlayerSlot : public Component {
    COMPONENT(PlayerSlot)
public:
    // Both the labels' rise and the height of SlotUI's community panel use it, so they move
    // together.
    static constexpr float REDUCED_BY = 50;

    void OnCreate() override;

    const std::shared_ptr<UserInfo>& User() const { return m_user; }
    void SetData(std::shared_ptr<UserInfo> user);
    void SlotEmpty();
    void SetReady(bool isReady);
    void CommunityActive(bool isActive);
    void OnCommunity();

private:
    void OnReduceSlot(bool isReduced);

    Ref<Label> m_NameLabel, m_LevelLabel;
    Ref<SceneObject> m_ReadySprite, m_MasterSprite, m_LargePanel, m_SmallPanel;
    Ref<Button> m_CommunityButton;

    int m_SlotID = 0;
    std::shared_ptr<UserInfo> m_user;
};
