/*
 * Declares a row that holds a player's score, rank and state in the round along with the sprites
 * that show them. The owner gives it a user first, then feeds it scores and ranks. Derived rows
 * can change how a rank, going out and coming back look.
 */
#pragma once
#include "platform/scene/scene_object.h"
#include "room/room_types.h"

class CrazyCount;
class Label;
class Sprite;
enum class GAMEMODE : int;
struct UserInfo;

// One player's row on the board of their team.
class TS_Score_Slot : public Component {
    COMPONENT(TS_Score_Slot)
public:
    void OnCreate() override;

    void SetUser(std::shared_ptr<UserInfo> userInfo);
    // Null in a row that no player has been given.
    const std::shared_ptr<UserInfo>& User() const { return m_UserInfo; }
    int Slot() const { return m_Slot; }
    TEAM Team() const { return m_Team; }
    // True from SetOut until RoundComplete.
    bool Out() const { return m_isOut; }
    uint32_t Score() const { return m_Score; }
    bool HasNoScore() const;  // the mode counts none: each has a rank of their own
    int Rank() const { return m_Rank; }
    int GetCrazyCount() const;

    void SetScore(uint32_t score, bool isOut, bool isJudged);
    virtual void SetRank(int rank);
    void SetPosition(float y);
    void Disconnect();  // it leaves the board
    Routine MoveForcus(glm::vec3 target);  // the flame comes from there

protected:
    // m_isOut is private, so an override must call this one for the flag to be set; the same goes
    // for clearing it in RoundComplete.
    virtual void SetOut();
    virtual void RoundComplete();
    void ShowScore(uint32_t score);
    void ShowBase(const std::string& red, const std::string& blue);

    Ref<Sprite> RankSprite, BaseSprite;

private:
    void OnBombSprite(uint32_t uid, uint8_t bombLevel);
    void ForcusOn(int djID);
    std::string RankPicture() const;

    Ref<Label> UserNameLabel, ScoreLabel;
    Ref<Sprite> BombSprite, ForcusOnSprite;
    Ref<SceneObject> OutObj, ConnectErrorObj, m_DisObj;
    Ref<CrazyCount> CrazyObj;

    std::shared_ptr<UserInfo> m_UserInfo;
    GAMEMODE m_mode{};
    TEAM m_Team{};
    int m_Slot = -1;
    // Kept while the player is out, to be drawn again afterwards.
    int m_Rank = 1;
    uint32_t m_Score = 0;
    bool m_isOut = false;
    // The flame's local resting place, taken in OnCreate.
    glm::vec3 m_forcusDefaultPos{0};
};
