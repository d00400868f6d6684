/*
 * Leads a title match from the wheel through the song to the vote and the winner's ceremony.
 * SpinStart ends in StartGame; StartVote closes the song, gathers votes, waits for m_Winner and
 * ends in Congratulate. Two bead counts run side by side: m_touchBeadCount falls as soon as the
 * player votes, m_HadBeadCount when the server reports that vote back.
 */
#include "modes/title_match/hud/ingame_title_mode_manager.h"

#include "avatar/model/avatar_records.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/title_manager.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_stage.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "modes/outcome/song_screens.h"
#include "modes/title_match/hud/spin_title.h"
#include "modes/title_match/hud/title_match_vote.h"
#include "modes/title_match/title_channel.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/light/stage_tint.h"

REFLECT(Ingame_TitleModeManager, Component,
        FIELDS(m_Spin, m_BeadGauge, m_Congratulation, m_CongratulationLabel, m_CongratulationLabel2, m_TitlePrint,
               m_VoteScript))

Ref<Ingame_TitleModeManager> Ingame_TitleModeManager::Find() {
    return Scene::FindFirst<Ingame_TitleModeManager>();
}

void Ingame_TitleModeManager::OnCreate() {
    EventHub::OnRecvScore_Bead.Add(this, &Ingame_TitleModeManager::Inst_OnRecvScore_Bead);
    EventHub::OnRemoveUser.Add(this, &Ingame_TitleModeManager::OnRemoveUser);
}

void Ingame_TitleModeManager::OnDisable() {
    if (Ref<SoundManager> sound = SoundManager::Inst()) sound->StopSE(false, false);
}

// ---- Before the song

std::shared_ptr<TitleInfo> Ingame_TitleModeManager::m_Title() const {
    // Looked up anew at each call, and it may be null: StartGame and Honour test it before they
    // read it.
    return TitleManager::GetTitleInfo(m_TitleID);
}

static void FixCamera() {
    if (auto camera = Scene::FindFirst<CameraCtrl_Base>()) camera->FixedCamera();
}

Routine Ingame_TitleModeManager::SpinStart() {
    FixCamera();
    m_Spin->Object().SetActive(true);
    co_await m_Spin->Play(m_Title());
    StartGame();
}

void Ingame_TitleModeManager::StartGame() {
    // Only the first call counts. StartVote calls this too, and if the wheel is still turning
    // then, the later call from SpinStart must not bring the gauge back or mark the song as
    // running again.
    if (std::exchange(m_hasBegun, true)) return;
    m_isIngamePlaying = true;
    m_Spin->Object().SetActive(false);
    m_BeadGauge->SetActive(true);
    m_TitlePrint->Object().SetActive(true);
    if (auto title = m_Title()) m_TitlePrint->SetTitle(*title);
}

// ---- The song

void Ingame_TitleModeManager::Inst_OnRecvScore_Bead(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge,
                                                    int feverCount, uint32_t combo, uint32_t beadCount) {
    // The server's figure replaces both counts while the song runs. Once the vote has begun it is
    // ignored, or a late score would give back beads already spent.
    if (m_isIngamePlaying && IsOwnSlot(slot)) m_touchBeadCount = m_HadBeadCount = beadCount;
    // The score goes on for every slot as an ordinary one, without the beads.
    EventHub::RecvScore(mission, score, slot, judge, feverCount, combo);
}

void Ingame_TitleModeManager::OnRemoveUser(uint32_t uid) {
    m_VoteScript->RemoveUser(uid);
}

// ---- The vote

Routine Ingame_TitleModeManager::StartVote() {
    StartGame();  // the song may never have begun
    m_isIngamePlaying = false;
    SetStage();
    // The server may have named the winner already; then there is nothing to vote on and the
    // ceremony follows at once.
    if (!m_Winner) {
        TitleMatch_Vote::Avatars avatars;
        for (const auto& [slot, dancer] : CharManager_Ingame::Find()->GetCharCtrl()) avatars.push_back(dancer->m_Info);
        // The vote gets the dancers by slot number, whatever order GetCharCtrl hands them out in.
        std::ranges::sort(avatars, {}, [](const Ref<CharInfo>& looks) { return looks->m_SlotNum; });
        m_VoteScript->StartVote(avatars, {this, &Ingame_TitleModeManager::Vote});
        co_await AwaitWinner();
    }
    co_await Congratulate();
}

void Ingame_TitleModeManager::SetStage() {
    m_VoteScript->SetTotalBead(m_HadBeadCount);
    m_VoteScript->Object().SetActive(true);
    m_BeadGauge->SetActive(false);
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    dancers->ChangeAnimationController(true);
    dancers->FootHoldActive(false);
    FixCamera();
    if (auto board = Scene::FindFirst<ScoreManager_Classic>()) board->SetVisible(false);
    ShowSongScreens(false);
}

// Anybody may have them, the player too, and one may have them all.
void Ingame_TitleModeManager::Vote(uint32_t uid) {
    // The sound answers every call, even one that sends no vote.
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Title_Vote);
    Ref<NetScenario_Ingame> net = Scene::FindFirst<NetScenario_Ingame>();
    if (!m_VoteScript->IsVoting() || m_touchBeadCount == 0 || !net) return;
    net->Channel<TitleChannel>().Vote(uid);
    // Counted down at once and not when the answer comes, so quick taps cannot send more votes
    // than there are beads: with 2 beads a third tap sends nothing.
    --m_touchBeadCount;
}

void Ingame_TitleModeManager::RecvVote(uint32_t voter, uint32_t target) {
    // Everybody's votes count for their target, but only the player's own lower the total below.
    m_VoteScript->SetSlotBead(++m_votes[target], target);
    // The test for 0 keeps the total from being counted down past nothing.
    if (voter != PlayerInfo::Inst()->m_UID || m_HadBeadCount == 0) return;
    m_VoteScript->SetTotalBead(--m_HadBeadCount);
}

// The server may name the winner before the time is over.
Routine Ingame_TitleModeManager::AwaitWinner() {
    constexpr double PATIENCE = 10;
    co_await Until([this] { return m_Winner || !m_VoteScript->IsVoting(); });
    // If the vote is still open here, the winner came early, so it has to be closed from outside.
    if (m_VoteScript->IsVoting()) m_VoteScript->EndVoteUISetting();
    if (m_Winner) co_return;
    if (Ref<NetScenario_Ingame> net = Scene::FindFirst<NetScenario_Ingame>())
        net->Channel<TitleChannel>().ReqVoteResult();
    // If no answer comes within 10 seconds, m_Winner stays empty and Congratulate returns without
    // a ceremony.
    co_await Within(PATIENCE, [this] { return m_Winner.has_value(); });
}

void Ingame_TitleModeManager::RecvWinner(uint32_t uid) {
    // The first name stands. The server may name the winner early and again when asked, and
    // UpdateTitle must not run twice for that.
    if (m_Winner) return;
    m_Winner = uid;
    if (uid == PlayerInfo::Inst()->m_UID && !PlayerInfo::Inst()->IsObserver()) TitleManager::UpdateTitle();
}

// ---- The ceremony

Routine Ingame_TitleModeManager::Congratulate() {
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    if (!m_Winner || !dancers->DancerOf(*m_Winner)) {
        // A winner who is no longer among the dancers still takes 8 seconds, the same 3 + 5 as the
        // full ceremony below. Without any winner there is no wait.
        co_await Seconds(m_Winner ? 8 : 0);
        co_return;
    }
    co_await Seconds(3);
    Honour(*m_Winner);
    co_await Seconds(5);
    m_Congratulation->SetActive(false);
}

void Ingame_TitleModeManager::Honour(uint32_t winner) {
    constexpr glm::vec3 IN_FRONT{0, 0, -1}, AWAY{500'000, -50'000, 0};
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    auto title = m_Title();
    // This text stays if the winner has left during the three seconds since Congratulate looked;
    // the light then goes to the origin.
    std::string name = TextManager::GetText(TextEnum::TitleMatch_Unknown);
    for (const auto& [slot, dancer] : dancers->GetCharCtrl()) {
        bool isWinner = dancer->UID() == winner;
        // The others are not switched off, only moved far away from the stage.
        dancer->Object().SetPosition(isWinner ? IN_FRONT : AWAY);
        if (!isWinner) continue;
        dancer->PlayAni("Win", false, false);
        if (title) dancer->m_Info->AddTitle(*title);
        name = dancer->NickName();
    }
    m_VoteScript->Object().SetActive(false);
    m_Congratulation->SetActive(true);
    m_CongratulationLabel->SetText(TextManager::GetText(TextEnum::TitleMatch_Congratulation, name));
    // Without a title the colour is the one for a title that is not good, and the title's text is
    // empty.
    const char* color = title && title->IsGoodTitle() ? "00c0ff" : "e52222";
    m_CongratulationLabel2->SetText(
        TextManager::GetText(TextEnum::TitleMatch_Congratulation2, color, title ? title->m_Back : ""));
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Title_Applause);
    DarkChangeStage(true);
    LightWinner(dancers->DancerOf(winner) ? IN_FRONT : glm::vec3(0));
}

void Ingame_TitleModeManager::DarkChangeStage(bool isDark) {
    // Leaves the stage's brightness alone unless both settings are on.
    if (PlayerInfo::Inst()->m_OnCamera && PlayerInfo::Inst()->m_OnBackground)
        StageTint(StageLoader::Inst()->m_Obj).SetBrightness(isDark ? StageTint::DARK : StageTint::BRIGHT);
}

void Ingame_TitleModeManager::LightWinner(glm::vec3 place) {
    Ref<SceneObject> spot = UIManager::Inst()->UIObj(UITYPE::WIN_SPOT);
    // Without this screen object the ceremony simply goes on without its light.
    if (!spot) return;
    spot->SetActive(true);
    CustomFunction::RefreshShader(*spot);
    spot->SetPosition(place);
}
