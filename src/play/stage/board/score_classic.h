/*
 * Holds what the board must know of one player, the slot, the score and the rank, beside
 * references to the sprites and labels of the row. The board reads the score to order its rows and
 * gives the outcome back through SetRank and SetPos. The public fields are shared state:
 * ScoreManager_Classic writes ScoreManager and m_isRecvScore from outside.
 */
#pragma once
#include "platform/scene/scene_object.h"

class Label;
class Score_ComboCount;
class ScoreManager_Classic;
class ScoreSlot;
class Sprite;
enum class MISSION_JUDGE : int;
struct UserInfo;

// One row of the scoreboard: rank, name, score, fever gauge and combo. It hears its player's reports by itself.
class Score_Classic : public Component {
    COMPONENT(Score_Classic)
public:
    static constexpr int OBSERVER_SLOT = 99;

    void OnCreate() override;
    void OnStart() override;

    void SetInfo(std::shared_ptr<UserInfo> user);
    virtual void SetObserver();
    bool IsOf(int slot) const { return m_UserInfo && slot == m_Slot; }  // a spectator's row is nobody's
    bool m_isPlayer() const;
    // Lifts survivors above zombies in one descending sort: a survivor with 20,000 counts as
    // 100,020,000 and so beats a zombie with 5,000,000. This holds while a zombie's own score
    // stays below 100,000,000.
    uint32_t m_ZombieModeScore() const { return m_IsZombie ? m_Score : m_Score + 100'000'000; }

    int Rank() const { return m_Rank; }
    virtual void SetRank(int rank);
    void SetPos(float y);
    void Move(float localPosY);  // from there
    void Disconnect();
    bool m_isDisconnet() const { return m_Dis->IsSelfActive(); }
    void ScoreUpdate();
    void SetScoreInMole(uint32_t score, int slot);
    void SetObserverScoreInMole(uint32_t score);

    std::shared_ptr<UserInfo> m_UserInfo;
    Ref<ScoreManager_Classic> ScoreManager;
    uint32_t m_Score = 0;
    int m_Slot = 0;
    // The board sets this at a report and clears it for the next round. A second report while it
    // is still set opens a new round.
    bool m_isRecvScore = false;  // in this round of reports
    bool m_IsZombie = false;

protected:
    virtual void SetPlayer();
    virtual void ChangeScore(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge, int feverCount,
                             uint32_t combo);
    virtual void SendScore_Observer(uint32_t mission, uint32_t score, MISSION_JUDGE judge, int feverCount,
                                    uint32_t comboCount);
    virtual Routine FeverGaugeFill(float target);
    void FeverTime(bool isFever);
    Ref<Sprite> SpriteOf(const char* child) const;

    Ref<Label> m_NameLabel;
    Ref<Sprite> m_RankSprite, m_BaseSprite, m_FeverGauge, m_FeverIcon;
    Ref<ScoreSlot> m_ScoreSlot;
    Ref<Score_ComboCount> m_Combo;  // none in scenes that count no combos
    Ref<SceneObject> m_Dis;
    int m_Rank = 1;
    bool m_isFever = false;

private:
    void ShowFeverAndCombo(int feverCount, uint32_t combo);
    void ChangeScore_Bead(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge, int feverCount,
                          uint32_t combo, uint32_t bead);
    void OnZombie(int slot, bool isZombie);

    float m_restingY = 0;
};
