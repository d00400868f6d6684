#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;
enum class GAMEMODE : int;
struct RoomInfo;

// The picture of a room's mode, on the picture widget beside it.
class RoomListModeTexture : public Component {
    COMPONENT(RoomListModeTexture)
public:
    void SetMode(GAMEMODE mode);  // a mode without a picture leaves the one before

private:
    std::optional<GAMEMODE> m_mode;
};

// A room's tile in the list.
class Room : public Component {
    COMPONENT(Room)
public:
    void OnCreate() override;
    void SetInfo(const std::shared_ptr<RoomInfo>& info);
    void OnClick();

private:
    void ShowName();
    void ShowUsers();
    void ShowState(bool isPremium);
    void SetWRSprite(uint32_t id);

    std::shared_ptr<RoomInfo> m_Info;
    Ref<Label> m_RoomName;
    Ref<Sprite> m_RoomNumber;  // marks a room of another server
    Ref<Sprite> m_Base, m_WaitingRoom, m_State;
    Ref<RoomListModeTexture> m_Mode;
    Ref<SceneObject> m_Lock;
    std::vector<Ref<Sprite>> m_User;
};
