#pragma once
#include "lobby/rooms/room_info.h"
#include "platform/scene/component.h"

class Button;
class Label;
class ObserverListItem;
class PlayerSlot_DownIcon;
class Sprite;
enum class ENTER_TYPE : int;
struct UserInfo;

// A row for each spectator's slot. All eight are in view at once.
class ObserverList : public Component {
    COMPONENT(ObserverList)
public:
    using Spectators = std::map<int, std::shared_ptr<UserInfo>>;  // by slot

    void OnCreate() override;
    void SetState(const std::vector<SlotState>& states);
    void SetInfo(Spectators spectators);
    void Focus(int slot);
    // Touches are off until the answer: a second command would meet whoever has the slot by then.
    void Lock(bool isLock, int slot);
    void Kick(int slot);

private:
    Ref<ObserverListItem> Row(int slot) const;
    void OnChangeSlot(int type, int slotNumber, ENTER_TYPE enterType);

    std::vector<Ref<ObserverListItem>> m_ItemList;
    Ref<SceneObject> m_Focus;
    Spectators m_InfoDic;
};

class ObserverListItem : public Component {
    COMPONENT(ObserverListItem)
public:
    void OnCreate() override;
    void Show(const UserInfo* spectator);  // none: the slot is free
    void SetState(SlotState state);
    void OnClick();
    void KickButton();

    int SlotNum = -1;

private:
    void SetInfo(const UserInfo& spectator);
    void Empty();
    bool IsFree() const { return m_NowState == SlotState::Open || m_NowState == SlotState::Close; }
    void ChangeKickButton();
    void DownloadMusic_Ani(uint32_t uid, bool isStart);

    Ref<Label> m_NameLabel;
    Ref<Sprite> m_Gender, m_SlotBG;
    Ref<PlayerSlot_DownIcon> m_Down;
    Ref<Button> m_KickButton;
    uint32_t m_UID = 0;
    SlotState m_NowState = SlotState::Open;
};
