/*
 * Draws one player's row: name, score, rank, base and the marks laid over them. SetUser comes
 * first, as the pictures and the event filters depend on the user, team and slot that it stores.
 * Each report then goes through SetScore, which may put the player out, and RoundComplete brings
 * them back in. m_isOut is shared by all of these and selects the pictures in between.
 */
#include "modes/team/board/ts_score_slot.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/tables/table_manager.h"
#include "events/event_hub.h"
#include "modes/dj_types.h"
#include "modes/team/board/crazy_count.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/row/mode_row.h"
#include "shop/shop_records.h"

REFLECT(TS_Score_Slot, Component,
        FIELDS(UserNameLabel, ScoreLabel, RankSprite, BaseSprite, BombSprite, ForcusOnSprite, OutObj, ConnectErrorObj,
               m_DisObj, CrazyObj))

using TeamSprites = ResourcesFileDefine::InGame_TS_Classic;

void TS_Score_Slot::OnCreate() {
    // Has to be read before HasNoScore is asked below, which looks the mode up.
    m_mode = GAMEMODE(SceneManager::GameMode());
    for (const Ref<SceneObject>& mark : {OutObj, ConnectErrorObj, m_DisObj}) mark->SetActive(false);
    BombSprite->SetAlpha(0);
    if (ForcusOnSprite) {
        // MoveForcus brings the flame back to this place.
        m_forcusDefaultPos = ForcusOnSprite->Object().LocalPosition();
        ForcusOnSprite->SetAlpha(0);
    }
    ScoreLabel->Object().SetActive(!HasNoScore());
    EventHub::OnRoundComplete.Add(this, &TS_Score_Slot::RoundComplete);
    EventHub::OnRecvBombActiveOn.Add(this, &TS_Score_Slot::OnBombSprite);
    EventHub::OnRecvNPCMode_Forcus.Add(this, &TS_Score_Slot::ForcusOn);
}

void TS_Score_Slot::SetUser(std::shared_ptr<UserInfo> userInfo) {
    m_UserInfo = std::move(userInfo);
    m_Slot = m_UserInfo->m_SlotNum;
    m_Team = m_UserInfo->m_Team;
    UserNameLabel->SetText(m_UserInfo->NickName());
    // A counter that is given no slot keeps -1 and does not react to the hits of this player.
    if (!HasNoScore()) CrazyObj->SetSlot(m_Slot);  // there they fill the gauge
    if (m_Team == TEAM::TEAM_A) CrazyObj->GrowRight();
    ShowScore(0);
    // RankPicture reads the user, team and slot, so this cannot move above their assignment.
    if (IsDjShow(m_mode) || HasNoScore()) SetRank(1);
    if (!HasNoScore()) return;
    bool isRed = m_Team == TEAM::TEAM_A;
    ShowBase("Jelly_rank_red_base", "Jelly_rank_blue_base");
    BaseSprite->MakePixelPerfect();
    BaseSprite->Object().SetLocalPosition({isRed ? -42.5f : 42.5f, 0, 0});
}

// ---- Reports

bool TS_Score_Slot::HasNoScore() const {
    return !ModeRow::Of(m_mode).teams.hasScores;
}

int TS_Score_Slot::GetCrazyCount() const {
    return CrazyObj->GetCrazyCount();
}

void TS_Score_Slot::ShowScore(uint32_t score) {
    m_Score = score;
    ScoreLabel->SetText(std::to_string(score));
}

void TS_Score_Slot::SetScore(uint32_t score, bool isOut, bool isJudged) {
    if (IsDjShow(m_mode)) {
        // A report puts the flame out and brings back the rank that MoveForcus has hidden.
        if (ForcusOnSprite) ForcusOnSprite->SetAlpha(0);
        RankSprite->SetAlpha(1);
    }
    // A report with isOut false does not bring a player back; RoundComplete does that.
    if (isOut) SetOut();
    // Comes after SetOut, so that a player who has just gone out is not marked for a missing
    // judgement.
    ConnectErrorObj->SetActive(!isJudged && !m_isOut);
    ShowScore(score);
}

void TS_Score_Slot::Disconnect() {
    constexpr glm::vec3 FAR_AWAY{0, 5'000'000, 0};
    m_DisObj->SetActive(true);
    // The row is moved out of sight and not destroyed, because the team still reads its score and
    // user for the total and the result.
    Object().SetLocalPosition(FAR_AWAY);
}

// ---- In and out of the round

void TS_Score_Slot::ShowBase(const std::string& red, const std::string& blue) {
    // For a team other than these two the base stays as it is.
    if (m_Team == TEAM::TEAM_A) BaseSprite->SetSpriteName(red);
    if (m_Team == TEAM::TEAM_B) BaseSprite->SetSpriteName(blue);
}

void TS_Score_Slot::SetOut() {
    m_isOut = true;
    OutObj->SetActive(ModeRow::Of(m_mode).teams.marksWhoIsOut);
    m_DisObj->SetActive(false);
    ShowBase(TeamSprites::TeamA_Out, TeamSprites::TeamB_Out);
    // m_Rank is left alone, so RoundComplete can draw the rank again.
    if (IsDjShow(m_mode)) RankSprite->SetSpriteName("rank_survival_out");
}

void TS_Score_Slot::RoundComplete() {
    // Clears the flag and passes over those who were not out. It must be cleared before SetRank,
    // since RankPicture chooses by it.
    if (!std::exchange(m_isOut, false)) return;
    OutObj->SetActive(false);
    ShowBase(TeamSprites::TeamA_Base, TeamSprites::TeamB_Base);
    SetRank(m_Rank);
}

// ---- Its place

std::string TS_Score_Slot::RankPicture() const {
    constexpr const char* GRADES[] = {"S", "A", "B", "C", "D"};
    if (HasNoScore()) return ResourcesFileDefine::JellyRank(m_Rank, m_Team, m_isOut);
    // In a DJ show an NPC who is still in wears a grade instead of a place.
    if (IsDjShow(m_mode) && m_UserInfo && m_UserInfo->m_isNPC && !m_isOut) {
        auto dj = TableManager::GetNpcDjTable(m_Slot - FIRST_DJ_SLOT);
        // Rank 0 gives S and 4 gives D. Without a table entry, or with a rank outside the list,
        // the usual picture for the place is used.
        if (dj && dj->rank >= 0 && dj->rank < int(std::size(GRADES)))
            return fmt::format("TS_NPC_grade_{}_small", GRADES[dj->rank]);
    }
    return TeamSprites::Rank(m_Rank, m_Team, m_isOut);
}

void TS_Score_Slot::SetRank(int rank) {
    m_Rank = rank;
    RankSprite->SetSpriteName(RankPicture());
}

void TS_Score_Slot::SetPosition(float y) {
    glm::vec3 place = Object().LocalPosition();
    if (place.y != y) Object().SetLocalPosition({place.x, y, place.z});
}

// ---- The bomb, and the DJs' flame

void TS_Score_Slot::OnBombSprite(uint32_t uid, uint8_t bombLevel) {
    // Each row hears of each bomb. The one with this uid shows it and the others hide theirs, so
    // the mark passes from row to row.
    bool hasBomb = m_UserInfo && m_UserInfo->m_UID == uid;
    BombSprite->SetAlpha(hasBomb);
    // Another level leaves the previous bomb picture in place.
    if (hasBomb && bombLevel >= 1 && bombLevel <= 3) BombSprite->SetSpriteName(fmt::format("rank_tag_bomb{}", bombLevel));
}

void TS_Score_Slot::ForcusOn(int djID) {
    // The event goes to all rows; only the DJ with this number, if not out, lights up.
    if (!ForcusOnSprite || !m_UserInfo || !m_UserInfo->m_isNPC || m_isOut || m_Slot - FIRST_DJ_SLOT != djID) return;
    ForcusOnSprite->SetAlpha(1);
    ForcusOnSprite->SetSpriteName("TS_NPC_fire_small");
    ForcusOnSprite->MakePixelPerfect();
}

// Despite its name, `target` is where the flame starts. It is there at step 0 and 24/25 of the way
// home at step 24; the last line sets the exact place. The flight takes about half a second, 25
// times 0.02. The rank stays hidden afterwards until SetScore shows it in a DJ show.
Routine TS_Score_Slot::MoveForcus(glm::vec3 target) {
    constexpr int STEPS = 25;
    auto show = [this](const char* sprite) {
        ForcusOnSprite->SetSpriteName(sprite);
        ForcusOnSprite->MakePixelPerfect();
    };
    if (!ForcusOnSprite) co_return;
    RankSprite->SetAlpha(0);
    ForcusOnSprite->SetAlpha(1);
    show("TS_NPC_fire");
    for (int step = 0; step < STEPS; ++step) {
        ForcusOnSprite->Object().SetLocalPosition(glm::mix(target, m_forcusDefaultPos, float(step) / STEPS));
        co_await Seconds(0.02);
    }
    show("TS_NPC_fire_small");
    ForcusOnSprite->Object().SetLocalPosition(m_forcusDefaultPos);
}
