/*
 * Runs one dancer's row on the score board: name, rank, score, fever gauge and combo or bead
 * count. SetInfo or SetObserver decides whose row it is, and OnStart subscribes to the kind of
 * score report that the mode's rules call for. Reports carry a slot, and a row drops those that
 * IsOf rejects; the observer's own reports have none. An accepted report stores the score before
 * the display is refreshed, and some then notify ScoreManager.
 */
#include "play/stage/board/score_classic.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/loop/loop_rules.h"
#include "play/result/score_slot.h"
#include "play/stage/board/score_combo_count.h"
#include "play/stage/board/score_manager_classic.h"

REFLECT(Score_Classic, Component, FIELDS(m_NameLabel))

namespace {

using RowSprites = ResourcesFileDefine::InGame_Classic;

// The fever count at which the gauge is full and fever begins; a count of 25 fills half.
constexpr int FULL_FEVER_GAUGE = 50;

const LoopRules& Rules() {
    return LoopRules::Of(GAMEMODE(SceneManager::GameMode()));
}

void LayOutInRow(Widget& widget, int width, int height, float x, float y = 0) {
    widget.SetSize(width, height);
    widget.Object().SetLocalPosition({x, y, 0});
}

}  // namespace

// Gives null for a missing child, so a template may lack one as long as nothing uses it.
Ref<Sprite> Score_Classic::SpriteOf(const char* child) const {
    Ref<SceneObject> object = Object().FindChild(child);
    return object ? object->Get<Sprite>() : nullptr;
}

void Score_Classic::OnCreate() {
    m_RankSprite = SpriteOf("Rank");
    m_BaseSprite = SpriteOf("Base");
    m_FeverGauge = SpriteOf("FeverGauge");
    m_FeverIcon = SpriteOf("FeverIcon");
    m_ScoreSlot = Object().FindChild("Score")->Get<ScoreSlot>();
    // Stays null in modes without a counter, which is why later uses check it first.
    if (Rules().boardCounter != BoardCounter::None) m_Combo = Object().FindChild("Combo")->Get<Score_ComboCount>();
    m_Dis = Object().FindChild("Disconnect");
    m_Dis->SetActive(false);
    m_restingY = Object().LocalPosition().y;
}

void Score_Classic::OnStart() {
    EventHub::OnZombie.Add(this, &Score_Classic::OnZombie);
    // A row listens to one kind of report, never both. For beads m_Combo must exist, and OnCreate
    // has looked it up because the counter isn't None.
    if (Rules().boardCounter != BoardCounter::Beads) {
        EventHub::OnRecvScore.Add(this, &Score_Classic::ChangeScore);
        return;
    }
    EventHub::OnRecvScore_Bead.Add(this, &Score_Classic::ChangeScore_Bead);
    m_Combo->CountBeads();
}

// ---- Whose it is

bool Score_Classic::m_isPlayer() const {
    return m_UserInfo && m_UserInfo->IsPlayer();
}

// The user must not be null, as it is read at once. A level of 0 marks an NPC, whose name is
// yellow.
void Score_Classic::SetInfo(std::shared_ptr<UserInfo> user) {
    m_UserInfo = std::move(user);
    m_Slot = m_UserInfo->m_SlotNum;
    constexpr Color NPC_NAME{1, 1, 0, 1};
    m_NameLabel->SetText(m_UserInfo->NickName());
    m_NameLabel->SetColor(m_UserInfo->Level == 0 ? NPC_NAME : Color());
    if (m_isPlayer()) SetPlayer();
}

void Score_Classic::SetPlayer() {
    // Only the player's own row hears this event; the others learn of fever from the count in
    // their score reports.
    EventHub::OnFeverTime.Add(this, &Score_Classic::FeverTime);
    m_BaseSprite->SetSpriteName(RowSprites::PlayerScoreBase);
    m_FeverGauge->SetSpriteName(RowSprites::PlayerScoreFeverGauge);
    m_FeverIcon->SetSpriteName(RowSprites::PlayerScoreFeverIcon);
    m_NameLabel->SetFontSize(20);
    LayOutInRow(*m_BaseSprite, 322, 46, 25);
    LayOutInRow(*m_NameLabel, 173, 30, -96, -1);
    LayOutInRow(*m_RankSprite, 34, 34, -114);
    LayOutInRow(*m_FeverGauge, 180, 34, -9);
    LayOutInRow(*m_FeverIcon, 74, 42, 223);
    m_ScoreSlot->SetPlayerSlot();
    m_ScoreSlot->Object().SetLocalPosition({180, 0, 0});
    if (!m_Combo) return;
    m_Combo->Object().SetLocalScale(glm::vec3(1.2f));
    m_Combo->Object().SetLocalPosition({200, 0, 0});
}

// Sets no m_UserInfo, so this alone doesn't make the row count as the player's, and it keeps the
// ordinary layout.
void Score_Classic::SetObserver() {
    m_Slot = OBSERVER_SLOT;
    m_NameLabel->SetText(PlayerInfo::Inst()->m_Nickname);
    m_RankSprite->SetSpriteName(RowSprites::Rank(OBSERVER_SLOT));
    EventHub::OnSendScore_Observer.Add(this, &Score_Classic::SendScore_Observer);
}

// ---- Its place

void Score_Classic::SetRank(int rank) {
    if (std::exchange(m_Rank, rank) != rank) m_RankSprite->SetSpriteName(RowSprites::Rank(rank));
}

void Score_Classic::SetPos(float y) {
    // Stored even if the row is already there, because Move measures from it.
    m_restingY = y;
    glm::vec3 place = Object().LocalPosition();
    if (place.y != y) Object().SetLocalPosition({place.x, y, place.z});
}

void Score_Classic::Move(float localPosY) {
    constexpr float HIGHEST_OWN_ROW = 321;
    glm::vec3 place = Object().LocalPosition();
    // Offsets don't add up: with a resting height of 100, Move(20) and then Move(30) end at 130.
    // The player's own row stops at 321, so 310 with an offset of 20 gives 321, not 330.
    place.y = m_restingY + localPosY;
    if (m_isPlayer()) place.y = std::min(place.y, HIGHEST_OWN_ROW);
    Object().SetLocalPosition(place);
}

void Score_Classic::Disconnect() {
    m_Dis->SetActive(true);
    // Only the stored score is reset here; the number on show changes with the next ScoreUpdate.
    m_Score = 0;
}

// ---- Reports

void Score_Classic::ScoreUpdate() {
    m_ScoreSlot->SetScore(m_Score);
}

void Score_Classic::ChangeScore(uint32_t, uint32_t score, int slot, MISSION_JUDGE, int feverCount, uint32_t combo) {
    if (!IsOf(slot)) return;
    m_Score = score;
    // Ends a gauge fill that is still running from the last report, so that two don't write to the
    // gauge at once. It must come before ShowFeverAndCombo, which starts the new one.
    StopRoutines();
    ShowFeverAndCombo(feverCount, combo);
    ScoreUpdate();
    // Comes last, when the row already holds its new score.
    ScoreManager->ChangeScore();
}

void Score_Classic::SendScore_Observer(uint32_t, uint32_t score, MISSION_JUDGE, int feverCount, uint32_t comboCount) {
    m_Score = score;
    ShowFeverAndCombo(feverCount, comboCount);
    ScoreUpdate();
}

void Score_Classic::ChangeScore_Bead(uint32_t, uint32_t score, int slot, MISSION_JUDGE, int, uint32_t, uint32_t bead) {
    if (!IsOf(slot)) return;
    m_Score = score;
    StopRoutines();
    // The bead count takes the place of the combo, and the fever count is ignored.
    if (m_Combo && slot != OBSERVER_SLOT) m_Combo->SetCombo(bead);
    ScoreUpdate();
}

void Score_Classic::SetScoreInMole(uint32_t score, int slot) {
    if (!IsOf(slot)) return;
    m_Score = score;
    StopRoutines();
    ScoreUpdate();
    ScoreManager->ChangeScore();
}

void Score_Classic::SetObserverScoreInMole(uint32_t score) {
    PlayerInfo::Inst()->ObserverScore = m_Score = score;
    ScoreUpdate();
}

void Score_Classic::ShowFeverAndCombo(int feverCount, uint32_t combo) {
    // Goes before the fill because the end of fever empties the gauge. If fever ends with a count
    // of 10, the gauge drops to 0 and then climbs to 0.2. The fill isn't awaited and runs on by
    // itself.
    FeverTime(feverCount >= FULL_FEVER_GAUGE);
    FeverGaugeFill(float(feverCount) / FULL_FEVER_GAUGE);
    if (m_Combo) m_Combo->SetCombo(combo);
}

Routine Score_Classic::FeverGaugeFill(float target) {
    target = std::clamp(target, 0.f, 1.f);  // or a gauge that is more than full would never get there
    // A lower target is reached from below: from 0.8 to 0.2 the gauge jumps to 0 and climbs in
    // about 20 steps.
    if (m_FeverGauge->FillAmount() > target) m_FeverGauge->SetFillAmount(0);
    while (m_FeverGauge->FillAmount() < target) {
        m_FeverGauge->SetFillAmount(m_FeverGauge->FillAmount() + 0.01f);
        co_await Seconds(0.01);
    }
    // The steps of 0.01 may overshoot, so the exact value is set at the end.
    m_FeverGauge->SetFillAmount(target);
}

void Score_Classic::FeverTime(bool isFever) {
    // Every fever report lands here, so all but real changes are dropped; otherwise each report
    // outside fever would empty the gauge.
    if (std::exchange(m_isFever, isFever) == isFever) return;
    if (m_Combo) m_Combo->FeverTime(isFever);
    m_FeverIcon->SetAlpha(isFever);
    if (!isFever) m_FeverGauge->SetFillAmount(0);
}

void Score_Classic::OnZombie(int slot, bool isZombie) {
    // Works once and one way: a report of false is ignored. The flag is exchanged last, so that
    // another slot's report can't set it.
    if (!IsOf(slot) || !isZombie || std::exchange(m_IsZombie, true)) return;
    Ref<Sprite> mark = SpriteOf("Zombie");
    mark->SetAlpha(1);
    if (m_isPlayer()) mark->Object().SetLocalPosition({215, 0, 0});
    // Reads the mark's place, so it must follow the move above. In the player's row a mark 40 wide
    // puts the counter at 255.
    if (m_Combo) m_Combo->Object().SetLocalPosition(mark->Object().LocalPosition() + glm::vec3(mark->Width(), 0, 0));
    if (!Rules().isIcy) return;
    Ref<Sprite> ice = SpriteOf("Base Cover");
    ice->SetSpriteName(m_isPlayer() ? "rank_me_freezed" : "rank_other_freezed");
    // Size and place are copied from the base, so the ice covers the player's larger row as well
    // as the others.
    ice->SetSize(m_BaseSprite->Width(), m_BaseSprite->Height());
    ice->Object().SetLocalPosition(m_BaseSprite->Object().LocalPosition());
    ice->SetAlpha(1);
}
