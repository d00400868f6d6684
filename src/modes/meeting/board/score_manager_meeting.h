#pragma once
#include "modes/meeting_types.h"
#include "play/stage/board/score_classic.h"
#include "play/stage/board/score_manager_classic.h"

// A row: whether the player is with this one now takes the place of a rank.
class ScoreSlot_Meeting : public Score_Classic {
    COMPONENT(ScoreSlot_Meeting)
public:
    void OnStart() override;
    void SetRole(MeetingGenderType type);
    MeetingGenderType Role() const { return m_Type; }
    void SetRank(int rank) override { m_Rank = rank; }
    // The men stand above the women, whatever they score.
    uint32_t Order() const { return uint32_t(MeetingGenderType::None) - uint32_t(m_Type); }

private:
    void RecvPartnerScore(uint32_t targetUID, uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge);
    void MeetingChangePartner(MeetingGenderType type);

    Ref<SceneObject> m_Partner;
    MeetingGenderType m_Type = MeetingGenderType::None;
};

// The six in the order of their roles.
class ScoreManager_Meeting : public ScoreManager_Classic {
    COMPONENT(ScoreManager_Meeting)
public:
    void OnStart() override;
    std::vector<int> GetWinnerSlot() const;  // the best man's and the best woman's; -1 where there is none
    void UpdateTopSlot() override {}

protected:
    void Disconnect(int slotNum) override;
    uint32_t RankedBy(const Score_Classic& row) const override;
    void RecvCheck() override;

private:
    void Init();
};
