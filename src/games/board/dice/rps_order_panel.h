/*
 * Holds the state of the dice pick: which slot belongs to whom, who still has to choose, and
 * whether a pick may still be sent. Initialize has to come before Show, which reads the m_isSelect
 * that it sets.
 */
#pragma once
#include "data/tables/ordered_map.h"
#include "games/board/dice/dice_channel.h"
#include "platform/scene/scene_object.h"

class Button;
class Label;
class Sprite;
class SpriteAnimation;
class UICountDown;
struct RPSPlayer;

// Everybody picks one of the dice, which lie face down. The highest number begins.
class RPS_OrderPanel : public Component {
    COMPONENT(RPS_OrderPanel)
public:
    void OnCreate() override;
    void OnFrame() override;

    void Initialize(const std::vector<std::shared_ptr<RPSPlayer>>& players);
    void Show();
    void Hide();
    void OnClickSlot(int slot);
    void SendRandom();
    void ResetSelect() { m_isSelect = false; }  // the server has refused the pick
    void UserSelectSlot(int slot, uint32_t uid);
    void OrderResult(const std::vector<RPSOrderInfo>& order);

private:
    struct SlotInfo {
        Ref<Button> die;
        Ref<Sprite> spDice;
        Ref<SpriteAnimation> spAnim;
        Ref<Label> lbNicName;
        // 0 while nobody has the die; FreeSlots and OrderResult search by it.
        uint32_t selectUID = 0;
    };
    std::vector<int> FreeSlots() const;
    void Send(int slot);
    void ShowFace(const SlotInfo& slot, int face) const;

    std::vector<Ref<SceneObject>> m_items;
    Ref<SceneObject> m_goSelectGuidance, m_goFirstIcon;
    Ref<UICountDown> m_countDown;

    std::vector<SlotInfo> m_slotInfos;
    // Nicknames by UID of those without a die.
    OrderedMap<uint32_t, std::string> m_unselectedUser;
    // m_isDone starts as true, so OnFrame sends nothing until Show clears it.
    bool m_isSelect = false, m_isDone = true;
};
