#pragma once
#include "platform/scene/scene_object.h"

class Button;
class Label;
class MenuBar_Waitingroom;
class PlayerSlot_DownIcon;
class RoomTimeWatchUI;
class StartButtonUI;
class TextureAsset;
class Waitingroom_State;
enum class GAMEMODE : int;

// The board of a room that runs itself: it takes the place of the room's controls, gets ready for the player, and as
// the master starts the game when the room is full. The scene adds it, or a subclass, to the screen ROTATION_ROOM_UI.
class RotationRoomUI : public Component {
    COMPONENT(RotationRoomUI)
public:
    void OnCreate() override;
    void OnFrame() override;

    void OnChattingToggleButton();
    void OnMacroToggleButton();
    void OnExitButton();
    void Help();
    void CloseHelp();

    // Both are hidden, and it works them from then on.
    Ref<StartButtonUI> m_startButton;
    Ref<MenuBar_Waitingroom> m_menuBar;

protected:
    virtual void OnAddUser(int gender, uint32_t uid);
    virtual void OnRemoveUser(int gender);
    virtual void SetUserCount();
    virtual bool HasEnoughPlayers(const Waitingroom_State& room) const;

    template <class T>
    Ref<T> Part(const char* name) const {
        return Object().FindDeep(name)->Get<T>();
    }
    void ShowTitle(GAMEMODE mode);
    void DownloadingAnimation();
    void UpdateRank();
    static void ShowCount(Label& label, int count);

    Ref<Label> m_leftCountLabel, m_rightCountLabel;
    Ref<RoomTimeWatchUI> m_timeWatchUI;

private:
    Routine RefreshRankHourly();
    void ShowDownloads(const Waitingroom_State& room);
    void StartWhenFull(Waitingroom_State& room);
    void GetReady(const Waitingroom_State& room);
    void SetTeam(GAMEMODE mode, int slot);
    void UserCame(int gender, uint32_t uid);
    void UserLeft(int gender);
    void OnGo(bool isSuccess) { m_isStartAccepted |= isSuccess; }

    Ref<PlayerSlot_DownIcon> m_download;
    Ref<Button> m_macroToggleButton;
    Ref<SceneObject> m_objRanking;
    Ref<TextureAsset> m_helpTexture;
    int m_userCount = 0;
    bool m_sendReady = false, m_sendStart = false, m_isStartAccepted = false;
    bool m_nowDownloading = false;
    bool m_refreshRoomOption = false;
};

// Starts with fewer than six when its three minutes are over, and shows the player's rank.
class RankingMatchRoomUI : public RotationRoomUI {
    COMPONENT(RankingMatchRoomUI)
public:
    void OnCreate() override;

private:
    bool HasEnoughPlayers(const Waitingroom_State& room) const override;
};

// Counts men and women apart, and sends away whoever has come as neither.
class MeetingRoomUI : public RotationRoomUI {
    COMPONENT(MeetingRoomUI)
public:
    void OnCreate() override;

private:
    void OnAddUser(int gender, uint32_t uid) override;
    void OnRemoveUser(int gender) override;
    void SetUserCount() override;
    void Count(int gender, int change);
    Routine iKickUser(uint32_t uid);

    int m_maleCount = 0, m_femaleCount = 0;
};
