#pragma once
#include "avatar/wardrobe/saved_looks/coordination_slot.h"

class CharCtrl_Ingame;
struct UserInfo;

// The player's double, who slides into the picture when it is their turn to dance. It is made while the song loads.
class DanceFighter_DummyPlayer : public CoordinationCharSlot {
    COMPONENT(DanceFighter_DummyPlayer)
public:
    void Init(const UserInfo& user);
    bool Appear(const std::string& motion);  // false while it is still being dressed
    void Disappear();

protected:
    void AddMover(SceneObject& avatar) override;
    void OnDressed() override { Disappear(); }

private:
    Ref<CharCtrl_Ingame> m_charctrl;
    FIGURE m_figure{};
};
