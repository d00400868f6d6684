#pragma once
#include "games/board/dice/dice_channel.h"
#include "games/common/emoting_cast.h"

class CharAni;
class InGameManager_RPS;

// A player of the dice game, as of the server's last word.
struct RPSPlayer {
    GameCast::User userInfo;
    Ref<SceneObject> charObj;
    Ref<CharInfo> charInfo;
    int order = 0;  // of turns, from 1
    int previousTile = 0, nowTile = 0;
    int increaseMoney = 0, acquireMoney = 0;
    int outSlot = 0;  // where a bankrupt one stands, from 1
    bool isNowEmotion = true;

    uint32_t UID() const;
    CharAni& Ani() const;
    bool IsOut() const { return acquireMoney <= 0; }
};

// The players of the dice game, and how each roll is played out on the board.
class CharManager_RPS : public EmotingCast {
    COMPONENT(CharManager_RPS)
public:
    using Player = std::shared_ptr<RPSPlayer>;

    void Build();

    Player GetCharacterData(uint32_t uid) const;  // none for one who has left
    const std::vector<Player>& rankSort() const { return m_rankSort; }
    bool CheckGamePlayEnd() const;  // nobody has anything left

    void SetOrder(const std::vector<RPSOrderInfo>& order);
    void SetUserState(const std::vector<RPSRoundUserInfo>& users);
    void SetUserDataState(bool isAllReset);  // everybody where the server says, at once
    void SetCameraTarget(uint32_t uid);

    // Jump, walk, ladder or snake, swap, and what the tile brings. Then the turn passes on.
    void CharacterMove(uint32_t uid, int startTile, int endTile, float delayTime);
    bool IsMoving() const { return m_ieCharacterMove.IsRunning(); }
    void EndingWinnerEvent();

protected:
    void OnUserLeaves(const UserInfo& user) override;
    void OnCastChanged() override;
    void Emotion(int emotionID, uint32_t playUser, uint32_t targetUser) override;

private:
    Routine AwaitEverybody();

    // ---- Steps of a move
    Routine MoveProcess(Player mover, int startTile, int endTile, float delayTime);
    Routine Run(Player mover, int from, int to, bool isStraight);
    Routine SwapPlaces(Player mover, Player other, int startTile);
    Routine TaxUp(Player mover);
    Routine ShowGain(Player mover);
    Routine Fall(Player player, float seconds);
    Routine OutSlot(Player player);
    Routine GoldProcess(glm::vec3 at, int change);
    void FaceCamera(const RPSPlayer& player) const;
    void StepAside(const RPSPlayer& player) const;  // off the board

    std::vector<Player> m_rankSort;
    uint32_t m_moveUserUID = 0, m_targetHoleUserUID = 0, m_outUserUID = 0;
    int m_lastTile = 0, m_nowTexLevel = 1;
    Routine m_ieCharacterMove, m_ieOutSlot, m_ieTexEffect;
};
