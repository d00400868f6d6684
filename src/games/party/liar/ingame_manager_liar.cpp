/*
 * Runs the liars' game by turning the server's messages into calls on the screen. Load gathers the
 * screen, avatars and stage, registers the handlers and agrees on the start; then comes the wait
 * for the vote time, the intro and the rounds. Messages that move the game on pass through
 * NoteTime, which sets the screen's clock and tells WatchSilence that the server is still there.
 * The receive flags record what has been asked for or announced, and a round start or bet that
 * comes without its forerunner breaks the connection.
 */
#include "games/party/liar/ingame_manager_liar.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_texts.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "games/party/liar/char_manager_liar.h"
#include "games/party/liar/ingame_ui_manager_liar.h"
#include "games/party/liar/stage_manager_liar.h"
#include "games/quiz/quiz_result_data.h"
#include "platform/scene/scene.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/result/result_keeper.h"

REFLECT(IngameManager_Liar, GameLoop)

static bool IsWatching() {
    return PlayerInfo::Inst()->IsObserver();
}

// ---- Loading

void IngameManager_Liar::OnCreate() {
    GameLoop::OnCreate();
    EventHub::OnReqVote.Add(this, &IngameManager_Liar::OnReqVote);
    Load();
}

// The screen may outlast the game by some frames, and must not ask it for anything then.
void IngameManager_Liar::OnDestroy() {
    if (m_uiMgr) m_uiMgr->Object().SetActive(false);
    Ref<SoundManager> sound = SoundManager::Inst();
    if (!sound) return;
    sound->StopSE(LiarSounds::MUSIC, false);
    // Resumes only music that PlayMusic itself has paused; music that was silent before the game
    // stays silent.
    if (m_hasPausedMusic) sound->PauseBGM(false);
}

NetComponent_Liar& IngameManager_Liar::Liar() const {
    return m_Net->Channel<NetComponent_Liar>();
}

Routine IngameManager_Liar::Load() {
    // Everything below talks over m_Net, which may not be set yet when OnCreate starts this
    // routine.
    co_await Until([this] { return bool(m_Net); });
    m_uiMgr = UIManager::Inst()->UIObj(UITYPE::LIAR_UI)->Get<IngameUIManager_Liar>();
    m_charMgr = CharManager_Liar::Find();
    m_stageMgr = Scene::FindFirst<StageManager_Liar>();
    if (!m_uiMgr->HasTopics() || !m_stageMgr) {
        GiveUp(TextEnum::UnKnown_Error);
        co_return;
    }
    m_charMgr->InitializeCharacter();
    co_await Until([this] { return !m_charMgr->Loading; });
    m_uiMgr->OnInitialize(m_charMgr, this);
    // The handlers call m_uiMgr, so they are registered after its seats are filled, yet before the
    // start is agreed on, when the server's messages begin to matter.
    Listen();
    co_await AgreeOnStart();
    WatchSilence();
}

void IngameManager_Liar::NoteTime(DateTime time) {
    m_hasNews = true;
    m_uiMgr->SetTime(time);
}

// Every phase ends with the server's word.
Routine IngameManager_Liar::WatchSilence() {
    constexpr double PATIENCE = 60;
    while (!HasEnded()) {
        m_hasNews = false;
        // The vote's length is added because the server may rightly be silent while players think:
        // with a VoteTime() of 30 the wait allows 90 before giving up. News restarts the wait from
        // the top, where the flag is cleared.
        if (co_await Within(PATIENCE + m_uiMgr->VoteTime(), [this] { return m_hasNews || HasEnded(); })) continue;
        GiveUp(TextEnum::Network_Slowness);
    }
}

void IngameManager_Liar::Listen() {
    NetComponent_Liar& liar = Liar();
    liar.VoteTime = {this, &IngameManager_Liar::VoteTime};
    liar.RoundInitialization = {this, &IngameManager_Liar::RoundInitialize};
    liar.RoundStart = {this, &IngameManager_Liar::RoundStart};
    liar.Betting = {this, &IngameManager_Liar::Betting};
    liar.Explain = {this, &IngameManager_Liar::Explain};
    liar.Vote = {this, &IngameManager_Liar::Vote};
    liar.RoundResult = {this, &IngameManager_Liar::RoundResult};
    liar.RoomState = {this, &IngameManager_Liar::RoomState};
}

// ---- The start

void IngameManager_Liar::PlayMusic() {
    SoundManager& sound = *SoundManager::Inst();
    m_hasPausedMusic = sound.isPlaying();
    if (m_hasPausedMusic) sound.PauseBGM(true);
    sound.PlaySeAssetBundle(eSoundEffect::Liar_bgm, true, LiarSounds::MUSIC, false);
}

Routine IngameManager_Liar::OnStartTimeKnown() {
    PlayMusic();
    m_charMgr->PlayIdle();
    m_charMgr->ImplementRemoveUser();
    m_stageMgr->SetLayer();
    // Kept in a member so that VoteTime can see whether the wait still runs and stop it.
    m_startWait = WaitForVoteTime();
    co_return;
}

// The server says how long votes take, or nobody has chosen in time.
Routine IngameManager_Liar::WaitForVoteTime() {
    DateTime start = CustomFunction::ConvertServerTimeToDateTime(m_latency);
    m_uiMgr->SetTime(start);
    GameCast::User own = m_charMgr->UserOf(PlayerInfo::Inst()->m_UID);
    if (m_Net->m_isMaster || (own && own->m_isMaster))  // perhaps only since the others have left
        m_uiMgr->OnVoteTimeSetting();
    else
        m_uiMgr->OnWaitForVoteTimeSetting();
    // The member serves as the deadline here: a start at 12:00:00 ends the choice at 12:00:15.
    // After that the intro is timed from the same value.
    m_currentTime = start.AddSeconds(LONGEST_CHOICE);
    co_await Until([this] { return TimeManager::GetDateTime() >= m_currentTime; });
    StartIntro({this, [this] {
                    Liar().ReqRoundInitialization();
                    if (IsWatching()) WaitForStart();
                }});
}

void IngameManager_Liar::StartIntro(Callback<void()> next) {
    m_stageMgr->OnIntro();
    m_uiMgr->SetTime(m_currentTime);
    m_uiMgr->OnIntro(next);
}

void IngameManager_Liar::VoteTime(DateTime time, uint32_t milliseconds) {
    m_currentTime = time;
    m_hasNews = true;
    m_uiMgr->SetVoteTime(milliseconds);
    // Once the wait has run out by itself, the intro is already under way, so a late message
    // changes the stored times but must not start a second intro.
    if (!m_startWait.IsRunning()) return;
    m_startWait.Stop();
    if (IsWatching())
        StartIntro({this, [this] { WaitForStart(); }});
    else
        StartIntro({this, [this] { Liar().ReqRoundInitialization(); }});
}

Routine IngameManager_Liar::WaitForStart() {
    // The flag may already be up when the intro ends, as the first RoundStart can arrive during
    // it; the round then starts without further delay.
    co_await Until([this] { return m_receiveFirstRoundStart; });
    StartRound();
}

// ---- Rounds

void IngameManager_Liar::BreakLink() {
    EventHub::NetConnect(false);
}

// Only stores the round. Nothing is shown until RoundStart, which compares its own time with the
// one kept here.
void IngameManager_Liar::RoundInitialize(DateTime time, const LiarRound& round) {
    m_currentTime = time;
    m_round = round;
    m_receiveRoundInitialize = true;
}

void IngameManager_Liar::RoundStart(DateTime time) {
    // MinValue means that the server has named no time yet, and a start earlier than the last
    // known time means that messages have come out of order.
    if (m_currentTime == DateTime::MinValue() || m_currentTime > time) return BreakLink();
    NoteTime(time);
    if (IsWatching()) {
        // The exchange returns the old value: a spectator's first start only raises the flag and
        // leaves the showing to WaitForStart, which may still be behind the intro. From the second
        // start on, the round is shown directly.
        if (std::exchange(m_receiveFirstRoundStart, true)) StartRound();
        return;
    }
    // Reading the flag also lowers it, so each start needs a RoundInitialize of its own.
    if (!std::exchange(m_receiveRoundInitialize, false)) return BreakLink();
    StartRound();
}

void IngameManager_Liar::StartRound() {
    m_uiMgr->OnRound(m_round);
}

void IngameManager_Liar::ReqBetting(LiarBet bettingType) {
    Liar().ReqBetting(bettingType);
    m_receiveBetting = true;
}

void IngameManager_Liar::Betting(DateTime time, LiarBet bettingType, bool isAllin, uint32_t bettingMoney) {
    // A player's client accepts one bet for each ReqBetting, as the flag falls below. A spectator
    // never asks, and is let through without it.
    if (!IsWatching() && !m_receiveBetting) return BreakLink();
    m_receiveBetting = false;
    NoteTime(time);
    m_uiMgr->OnRoundSecondHalf(m_round.number, bettingType, isAllin, bettingMoney);
}

void IngameManager_Liar::Explain(DateTime time, bool isDone, const std::string& talk, int order) {
    // Talk that is still going on is shown, but neither moves the shared time nor counts as news
    // for WatchSilence.
    if (isDone) NoteTime(time);
    m_uiMgr->OnExplain(isDone, talk, order);
}

void IngameManager_Liar::Vote(DateTime time, uint32_t voter, uint32_t suspect) {
    NoteTime(time);
    EventHub::RecvVote(voter, suspect);
}

void IngameManager_Liar::RoundResult(DateTime time, const LiarRoundResult& result) {
    NoteTime(time);
    m_uiMgr->OnRoundResult(result);
}

void IngameManager_Liar::RoomState(DateTime time, const LiarRoomState& state) {
    NoteTime(time);
    // The checks are ranked: the end of the game outweighs a restart, and a restart outweighs a
    // change of talker. With talkerChange set, a talker of 0 leads to the vote.
    if (state.endGame) return m_uiMgr->OnEndGame();
    if (state.restartRound) return m_uiMgr->OnRestartRound();
    if (!state.talkerChange) return;
    if (state.talker != 0)
        m_uiMgr->OnNextTalker(state.talker);
    else
        m_uiMgr->OnGotoVote();
}

// ---- The end

void IngameManager_Liar::StopGame() {
    EndPlay(EndRequest::Now);
}

void IngameManager_Liar::OnPlayEnds() {
    // Play can end before Load has found the screen.
    if (m_uiMgr) m_uiMgr->StopAll();
}

void IngameManager_Liar::FillResult(GameResult& screen) {
    QuizResultData own{.nowGameMode = m_Mode, .goodsType = DiceGoodsType::Gold};
    const ResultRows& rows = ResultKeeper::Find()->m_Result;
    // Without a row marked IsPlayer, diceTotal keeps its default.
    for (const std::shared_ptr<ResultSlot>& row : rows)
        if (row->IsPlayer) own.diceTotal = row->Gold;
    screen.Setting(rows, own, false);
}
