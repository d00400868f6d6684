#pragma once
#include "net/request/event_component.h"
#include "requests/ladder/matching_screen.h"

class Label;
class NetComponent_GameRoomOptionChange;
class NetComponent_Ladder;
class NetComponent_NotifyUserList;
class NetComponent_Ready;
class Texture;
class TextureWidget;
enum class TextEnum : int;
struct UserInfo;

// Looks for an opponent. When there is one, the two players meet in a room while the lobby stays behind this popup, get
// the song and start the match.
class RankingMatchPopup : public MatchingScreen {
    COMPONENT(RankingMatchPopup)
public:
    void OnCreate() override;
    void OnDestroy() override;
    void SetNetLadder(Ref<NetComponent_Ladder> ladder);  // begins the search

    void CancelRankingMatch() override;
    void CreateRoom() override;
    void ChangeRoomOption(const GameRoomOption& option) override;
    void WaitForAnotherPlayer() override;
    void EnterAnotherPlayer(std::shared_ptr<ABInfo> song) override;
    void WaitForInvite() override;
    void StopWaitForInvite() override;
    void SetWaitForChannelShiftText() override;
    void EnterMatchingRoom(std::shared_ptr<ABInfo> song) override;

private:
    void ShowStatus(TextEnum text);    // at once, with no dot yet
    void ChangeStatus(TextEnum text);  // with the next dot
    void MoveDots();
    void CancelAnswered();

    Routine BreakWhenLate();
    Routine StartAsMaster(std::shared_ptr<ABInfo> song);
    Routine GetReadyAsGuest(std::shared_ptr<ABInfo> song);
    static double Patience();
    static Awaitable<bool> HasSong(std::shared_ptr<ABInfo> song);
    void ChangedRoomOption(const std::shared_ptr<GameRoomOption>& option);
    void LeaveMatch(int state);

    // The room's news
    void AddUser(const std::shared_ptr<UserInfo>& info);
    void RemoveUser(uint32_t uid);
    void Ready(uint32_t uid, bool isReady);
    void RecvGo(bool isSuccess);
    void StartGame();

    Ref<Label> MessageLabel;
    Ref<SceneObject> CancelButton;
    Ref<TextureWidget> Background;
    std::shared_ptr<Texture> BubbleTexture, ClassicTexture;

    Ref<NetComponent_Ladder> m_netLadder;  // the tile's, by which the player was registered
    Request<NetComponent_GameRoomOptionChange> m_netRoomOption;
    Request<NetComponent_Ready> m_netReady;
    Request<NetComponent_NotifyUserList> m_notifyUser;

    std::string m_msg;
    int m_count = 0;  // dots
    bool m_clicked = false;
    bool m_isMaster = false, m_isStarting = false;
    Routine m_waitForOther, m_sequence;
};
