/*
 * Ranks the dancers by score, places their rows and settles who leads. Reports reach it in one of
 * two ways, chosen by ranksAtEachScore: ChangeScore ranks at once, while OnRecvScore gathers
 * reports into rounds and ranks after a short delay. Both end in SettleLeader and TopCheck, which
 * tell the spotlight and the stage. m_ScoreSorting holds the rows in play, and its front counts as
 * the leader only after UpdateScore; m_ScoreScript keeps the leavers' rows too, for the result.
 */
#include "play/stage/board/score_manager_classic.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "platform/ui/panel.h"
#include "play/bubble/bubble_manager.h"
#include "play/stage/board/dense_rank.h"
#include "play/stage/board/score_classic.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(ScoreManager_Classic, ResultKeeper)

namespace {

constexpr size_t BOARD_ROWS = 6;

float HeightOnBoard(size_t place) {
    // Rows are 36 apart from the top down: place 0 is at 326, place 1 at 290, place 5 at 146.
    return 326 - 36 * float(place);
}

bool IsSpotlightOn() {
    return SpotlightManager::Inst() && SpotlightManager::Inst()->IsTurnOn();
}

}  // namespace

void ScoreManager_Classic::OnStart() {
    m_rules = LoopRules::Of(GAMEMODE(SceneManager::GameMode()));
    m_isSingleMode = HasShadowPlayer();
    if (m_rules.ranksAtEachScore) {
        EventHub::OnSetOwnSlotNumber.Add(this, &ScoreManager_Classic::SetOwnSlotNumber);
        EventHub::OnSetEnemySlotNumber.Add(this, &ScoreManager_Classic::SetEnemySlotNumber);
    }
    EventHub::OnDisconnectUser.Add(this, &ScoreManager_Classic::Disconnect);
    EventHub::OnRecvScore.Add(this, &ScoreManager_Classic::OnRecvScore);
    BindRows();
    UpdatePos();
    // This comes after BindRows, because Disconnect finds a leaver's row through m_SlotScore.
    for (int slot : TakeEarlyLeavers()) Disconnect(slot);
}

std::vector<std::shared_ptr<UserInfo>> ScoreManager_Classic::Players() const {
    Ref<GameCast> cast = GameCast::Find();
    return cast ? cast->GetUserInfo() : GameCast::Users();
}

std::vector<int> ScoreManager_Classic::TakeEarlyLeavers() {
    Ref<GameCast> cast = GameCast::Find();
    return cast ? cast->TakeDisconnectArray() : std::vector<int>();
}

void ScoreManager_Classic::BindRows() {
    std::vector<std::shared_ptr<UserInfo>> players = Players();
    for (size_t i = 0; i < BOARD_ROWS; ++i) {
        Ref<Score_Classic> row = m_ScoreScript.emplace_back(Object().Child(i).Get<Score_Classic>());
        row->ScoreManager = this;
        // A row is used only if there is a player for it and the slot is new to the map. A second
        // player with the same slot number leaves the row switched off.
        bool isUsed = i < players.size() && m_SlotScore.emplace(players[i]->m_SlotNum, row).second;
        row->Object().SetActive(isUsed);
        if (!isUsed) continue;
        row->SetInfo(players[i]);
        m_ScoreSorting.push_back(row);
    }
    // Before the first score the order is by slot, and the lowest slot holds the top. The stable
    // sort in UpdateScore keeps this order among equal scores.
    std::ranges::sort(m_ScoreSorting, {}, [](const Ref<Score_Classic>& row) { return row->m_Slot; });
    if (!m_ScoreSorting.empty()) m_TopSlot = m_ScoreSorting.front()->m_Slot;

    SceneObject& observerRow = Object().Child(BOARD_ROWS);
    observerRow.SetActive(PlayerInfo::Inst()->IsObserver());
    if (!observerRow.IsSelfActive()) return;
    m_Observer_Score = observerRow.Get<Score_Classic>();
    m_Observer_Score->SetObserver();
}

void ScoreManager_Classic::SetVisible(bool isVisible) {
    Object().Get<Panel>()->SetAlpha(isVisible);
}

uint32_t ScoreManager_Classic::GetScore(int slot) const {
    Ref<Score_Classic> row = m_SlotScore.get(slot);
    return row ? row->m_Score : 0;
}

// ---- Ranks and places

uint32_t ScoreManager_Classic::RankedBy(const Score_Classic& row) const {
    // rankedBy points to a method of the row, which the rules may leave null; then the plain score
    // counts.
    return m_rules.rankedBy ? (row.*m_rules.rankedBy)() : row.m_Score;
}

void ScoreManager_Classic::UpdateScore() {
    auto key = [this](const Ref<Score_Classic>& row) { return RankedBy(*row); };
    // Stable, so that a tie does not change the leader: whoever was ahead stays ahead. The ranks
    // are dealt afterwards because DenseRank takes the keys in sorted order.
    std::ranges::stable_sort(m_ScoreSorting, std::greater(), key);
    DenseRank rank;
    for (const Ref<Score_Classic>& row : m_ScoreSorting) row->SetRank(rank.Next(key(row)));
}

void ScoreManager_Classic::UpdatePos() {
    constexpr float OWN_ROW_MARGIN = 5;  // it is taller than the others
    float lowered = 0;
    for (size_t place = 0; place < m_ScoreSorting.size(); ++place) {
        float margin = m_ScoreSorting[place]->m_isPlayer() ? OWN_ROW_MARGIN : 0;
        m_ScoreSorting[place]->SetPos(HeightOnBoard(place) - lowered - margin);
        // The margin is needed above and below the player's row. If that row is second, the places
        // are 326, 285 and 244: it sinks by 5 itself, and those below it by 10.
        lowered += 2 * margin;
    }
    if (m_Observer_Score) m_Observer_Score->SetPos(HeightOnBoard(m_ScoreSorting.size()));
}

void ScoreManager_Classic::Disconnect(int slotNum) {
    if (Ref<Score_Classic> row = m_SlotScore.get(slotNum)) {
        // The row is moved far away but stays in m_ScoreScript with its user, so UserOf still
        // finds the leaver. Out of m_ScoreSorting, it no longer holds up a round; out of
        // m_SlotScore, GetScore gives 0 for it.
        row->Object().SetLocalPosition({0, 5'000'000, 0});
        std::erase(m_ScoreSorting, row);
        m_SlotScore.erase(slotNum);
        UpdateScore();
        UpdatePos();
    }
    EventHub::ChangeGraveStone(-1);
}

// ---- Rounds of reports

void ScoreManager_Classic::OnRecvScore(uint32_t, uint32_t, int slot, MISSION_JUDGE, int, uint32_t) {
    if (!m_rules.ranksAtEachScore) NoteReport(slot);
}

void ScoreManager_Classic::NoteReport(int slot) {
    if (Ref<Score_Classic> reporter = m_SlotScore.get(slot)) {
        // A second report from the same player means that a new round has begun, even if someone's
        // report in the last one did not come. Without this the old marks would mix with the new.
        if (reporter->m_isRecvScore) BeginRound();
        reporter->m_isRecvScore = true;
    }
    ScoreUp();
}

void ScoreManager_Classic::BeginRound() {
    for (const Ref<Score_Classic>& row : m_ScoreSorting) row->m_isRecvScore = false;
}

Routine ScoreManager_Classic::ScoreUp() {
    co_await Seconds(0.3);
    UpdateScore();
    UpdatePos();
    RecvCheck();
}

void ScoreManager_Classic::RecvCheck() {
    if (!std::ranges::all_of(m_ScoreSorting, [](const Ref<Score_Classic>& row) { return row->m_isRecvScore; })) return;
    BeginRound();
    SettleLeader();
}

void ScoreManager_Classic::StartRecvScore() {
    // The routine is kept so that SettleLeader can stop it when the scores are complete before the
    // two seconds are over.
    m_waitForScores = WaitForRecvScore();
}

Routine ScoreManager_Classic::WaitForRecvScore() {
    co_await Seconds(2);
    TopCheck();
}

void ScoreManager_Classic::ChangeScore() {
    if (!m_rules.ranksAtEachScore) return;
    UpdateScore();
    UpdatePos();
    if (m_SlotScore.contains(m_ownSlotNumber) && m_SlotScore.contains(m_enemySlotNumber)) {
        // The unsigned difference wraps and the cast gives it its sign back: 300 against 500
        // becomes -200. The callback hears only of changes, so a tie at the start, equal to the
        // initial 0, is not told.
        auto difference = int32_t(GetScore(m_ownSlotNumber) - GetScore(m_enemySlotNumber));
        if (std::exchange(m_scoreDiff, difference) != difference) m_soloRank(difference);
    }
    SettleLeader();
}

void ScoreManager_Classic::SetScoreInMole(uint32_t score, int slot) {
    for (const Ref<Score_Classic>& row : m_ScoreScript) row->SetScoreInMole(score, slot);
    NoteReport(slot);
}

void ScoreManager_Classic::SetObserverScoreInMole(uint32_t score) {
    if (m_Observer_Score) m_Observer_Score->SetObserverScoreInMole(score);
}

// ---- The leader

void ScoreManager_Classic::SettleLeader() {
    // With the light on, the leader is left alone and a pending wait goes on; it calls TopCheck
    // directly when its time is up.
    if (IsSpotlightOn()) return;
    m_waitForScores.Stop();
    TopCheck();
}

void ScoreManager_Classic::TopCheck() {
    if (m_ScoreSorting.empty()) return;
    // The front of the list is the leader only after this sort; the wait may come here without
    // one.
    UpdateScore();
    int leader = m_ScoreSorting.front()->m_Slot;
    if (SpotlightManager::Inst()) SpotlightManager::Inst()->SetTopUserSlot(leader);
    // A score may still come when the song is over. What follows has places and a light of its own.
    Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>();
    if (loop && loop->HasEnded()) return;

    if (m_rules.leaderLight != LeaderLight::Off)
        ShowLeader(leader, m_isSingleMode || m_rules.leaderLight == LeaderLight::InFront);
    // Two dancers side by side never change places.
    if (m_isSingleMode || !m_rules.leaderTakesTheTop) return;
    // m_TopSlot is who stands on the top spot, not simply who leads: it changes only here,
    // together with the dancers. The returns above leave it as it was.
    if (leader != m_TopSlot) EventHub::ChangeTop(m_TopSlot, leader);
    m_TopSlot = leader;
}

void ScoreManager_Classic::ShowLeader(int slot, bool comesToFront) {
    if (!BubbleManager::Inst() || !BubbleManager::Inst()->IsDanceTime()) return;
    // The dancer comes to the front even in a scene without a spotlight.
    if (comesToFront) EventHub::MoveTop(slot, false);
    Ref<SpotlightManager> spotlight = SpotlightManager::Inst();
    if (!spotlight) return;
    spotlight->SetSpotlightUserSlot(slot);
    spotlight->OnSpotLight();
}

void ScoreManager_Classic::UpdateTopSlot() {
    if (m_ScoreSorting.empty()) return;
    // Renews the slots that the spotlight keeps, without turning it on or moving a dancer.
    // m_TopSlot stays, so the next TopCheck can still report the change.
    UpdateScore();
    Ref<SpotlightManager> spotlight = SpotlightManager::Inst();
    if (!spotlight) return;
    int leader = m_ScoreSorting.front()->m_Slot;
    spotlight->SetTopUserSlot(leader);
    if (m_rules.leaderLight != LeaderLight::Off) spotlight->SetSpotlightUserSlot(leader);
}

// ---- The result

std::shared_ptr<UserInfo> ScoreManager_Classic::UserOf(int slot) const {
    for (const Ref<Score_Classic>& row : m_ScoreScript)
        if (row->IsOf(slot)) return row->m_UserInfo;
    return nullptr;
}
