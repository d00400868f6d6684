/*
 * Runs a duel between two teams: the server's first message fixes the order in which each team
 * dances, and each later score message may end a round, bring in the next dancers and refresh the
 * counters. Scores count only between a successful RecvInit and the start of Ending. OnRecvScore
 * swaps the new record into m_RecvScore first, because the judging, the change of dancers and the
 * board all read it from there. A change for the local player is only flagged at the end of a
 * round; the next MissinStart plays it. Arrays by team hold TEAM_A at 0 and TEAM_B at 1.
 */
#include "modes/fighter/hud/dance_fighter_manager.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/rules/custom_function_stage.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_format.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "modes/fighter/board/ts_score_dancefighter.h"
#include "modes/fighter/dancers/fighter_stage.h"
#include "modes/fighter/fighter_channel.h"
#include "modes/fighter/hud/dance_fighter_add_score.h"
#include "modes/fighter/hud/dance_fighter_dummy_player.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "modes/team/judged_player.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "play/bubble/bubble_manager.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(DanceFighterManager, Component,
        FIELDS(m_Intro, m_InGame, m_BlackScreen, m_Punch, m_Outro, m_RoundScore, m_KeyNoteScore, m_Trophy,
               m_CharChange))

using enum TEAM;

static constexpr TEAM TEAMS[] = {TEAM_A, TEAM_B};

static void Play(eSoundEffect sound) {
    SoundManager::Inst()->PlaySE(sound);
}

static void Show(UITYPE type, bool isShown) {
    // A screen that the manager does not have is passed over.
    if (Ref<SceneObject> screen = UIManager::Inst()->UIObj(type)) screen->SetActive(isShown);
}

static Ref<FighterStage> Stage() {
    return Scene::FindFirst<FighterStage>();
}

Ref<DanceFighterManager> DanceFighterManager::Find() {
    return Scene::FindFirst<DanceFighterManager>();
}

void DanceFighterManager::OnCreate() {
    EventHub::OnRecvInit_DanceFighter.Add(this, &DanceFighterManager::RecvInit);
    EventHub::OnRecvScore_DanceFighter.Add(this, &DanceFighterManager::OnRecvScore);
    // An empty record stands in until the first round, so the methods that dereference m_RecvScore
    // have one from the start. Drawn against itself, it shows no change.
    m_RecvScore = std::make_shared<DanceFighter_RecvScore>();
    UpdateDisPlay(*m_RecvScore);
    for (const Ref<SceneObject>& group : {m_Intro, m_InGame, Ref<SceneObject>(m_Outro->Object())})
        group->SetActive(false);
}

float DanceFighterManager::GetJudgeSpeed() const {
    constexpr float USUAL_BPM = 128, FASTEST_BPM = 384;
    // The clamp keeps the result between 1 and a third, and the divisor away from zero while m_bpm
    // is still unset. At 192 BPM it gives 128 / 192, about 0.67.
    return USUAL_BPM / std::clamp(m_bpm, USUAL_BPM, FASTEST_BPM);
}

// ---- The teams

Routine DanceFighterManager::AskForTeams(Ref<PlayLoop> loop, Ref<NetScenario_Ingame> net, float bpm) {
    m_bpm = bpm;
    net->Channel<FighterChannel>().ReqMode_Init();
    // A refusal ends the wait just as an answer does, so only a real timeout leaves isAnswered
    // false.
    bool isAnswered =
        co_await Within(LONGEST_WAIT, [=, this] { return m_isRecvInit || m_isRefused || loop->HasEnded(); });
    if (m_isRecvInit || loop->HasEnded()) co_return;
    // After a refusal the player has already been told why by Refuse, so the message about the
    // network is kept for silence from the server.
    if (!isAnswered) loop->GiveUp(TextEnum::Network_Slowness);
    co_await Abandon();
}

void DanceFighterManager::Refuse(TextEnum why) {
    m_isRefused = true;
    UIManager::Inst()->Popup_OK(why, [] { CustomFunction::GotoLogo(); });
}

void DanceFighterManager::RecvInit(const Users& users) {
    // Only the first answer counts. A second one would append the same slots to m_order again.
    if (m_isRecvInit || m_isRefused) return;
    std::set<TEAM> teams;
    for (const auto& user : users) teams.insert(user->team);
    // The number of distinct teams is checked before which ones they are: an empty list or a
    // single team ends here, while two teams other than A and B get the second message.
    if (teams.size() != std::size(TEAMS)) return Refuse(TextEnum::Bomb_Error1);
    if (teams != std::set<TEAM>(std::begin(TEAMS), std::end(TEAMS))) return Refuse(TextEnum::Bomb_Error2);
    OrderedMap<int, std::shared_ptr<UserInfo>> cast = CharManager_Ingame::Find()->GetUserInfoList();
    for (const auto& user : users) {
        // Users whose slot is not in the cast are left out of the order, since the UID is read
        // from their entry below.
        if (!cast.contains(user->slot)) continue;
        size_t team = user->team == TEAM_B;
        // Whoever is listed first for a team opens for it, and the order of the message becomes
        // the order of turns.
        if (m_order[team].empty()) m_teamCurUID[team] = cast[user->slot]->m_UID;
        m_order[team].push_back(user->slot);
    }
    for (const auto& board : Object().GetAllInChildren<TS_Score_Dancefighter>())
        board->SetOrder(m_order[board->IsBlue()], users.size());
    Stage()->SetGamePos();
    DressDouble();
    // Set last, when order, boards and double are ready: it releases AskForTeams and lets
    // OnRecvScore accept rounds.
    m_isRecvInit = true;
}

// Turns a copy of the team's order until its dancer is in front, then pulls the dancer named by
// the server into second place. With slots 0, 2, 4, 6, slot 2 dancing and 0 named next, the queue
// becomes 2, 4, 6, 0 and then 2, 0, 4, 6, so slot 4 gets 2.
int DanceFighterManager::TurnNumber(const UserInfo& user) const {
    size_t team = user.m_Team != TEAM_A;
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    std::vector<int> queue = m_order[team];
    auto placeOf = [&](uint32_t uid) {
        Ref<CharCtrl_Ingame> dancer = dancers->DancerOf(uid);
        return dancer ? std::ranges::find(queue, dancer->SlotNum()) : queue.end();
    };
    auto current = placeOf(m_teamCurUID[team]);
    if (current == queue.end()) return -1;
    std::ranges::rotate(queue, current);
    // Looked up only after the rotation, which has moved the slots to other places.
    auto next = placeOf(m_RecvScore->nextPlayerUID[team]);
    // If the next dancer is unknown or already the one in front, the plain order stands.
    if (next != queue.begin() && next != queue.end()) std::rotate(queue.begin() + 1, next, next + 1);
    auto place = std::ranges::find(queue, user.m_SlotNum);
    return place == queue.end() ? -1 : int(place - queue.begin());
}

bool DanceFighterManager::IsOnTurn() const {
    // A spectator is never on turn, whatever the UIDs say.
    return !PlayerInfo::Inst()->IsObserver() && std::ranges::count(m_teamCurUID, PlayerInfo::Inst()->m_UID) > 0;
}

// ---- The opening

void DanceFighterManager::Opening() {
    m_Intro->SetActive(true);
    m_InGame->SetActive(true);
    Play(eSoundEffect::SE_BS_Intro);
    Stage()->Opening();
    Show(UITYPE::INGAME_SHORTCUT, false);
    // Not awaited, so Opening returns while the punch is still to come.
    Punch();
}

Routine DanceFighterManager::Punch() {
    co_await Seconds(1);
    for (const Ref<Tween>& tween : m_Punch) {
        tween->ResetToBeginning();
        tween->PlayForward();
    }
    // The delay of the last tween in the list times the bell, so the order of m_Punch matters and
    // the list needs at least one entry.
    co_await Seconds(m_Punch.back()->Delay());
    Play(eSoundEffect::DF_Ring);
}

void DanceFighterManager::EndIntro() {
    m_Intro->SetActive(false);
    Show(UITYPE::INGAME_SHORTCUT, true);
    Stage()->SetGamePos();
    if (IsOnTurn()) Play(eSoundEffect::SE_BS_Siren);
}

// ---- Missions

void DanceFighterManager::MissinStart() {
    constexpr float TO_TAKE_IN_THE_ROUND = 0.5f;
    // The exchange is true for the first mission only, which closes the intro and then starts
    // without the pause.
    bool isFirst = !std::exchange(m_endIntro, true);
    if (isFirst) EndIntro();
    // A start still waiting from the mission before would otherwise reset the dancers a second
    // time.
    m_missionStart.Stop();
    m_missionStart = Co_MissionStart(isFirst ? 0 : TO_TAKE_IN_THE_ROUND);
}

Routine DanceFighterManager::Co_MissionStart(float delay) {
    co_await Seconds(delay);
    Stage()->ResetDance();
    Stage()->SetPosition(*m_RecvScore);
    // Reading the flag also clears it, so one change of dancers brings one tag-in.
    if (!std::exchange(m_isTaggedIn, false)) co_return;
    m_tagIn.Stop();
    m_tagIn = TagIn();
}

// ---- Rounds

void DanceFighterManager::OnRecvScore(const std::shared_ptr<DanceFighter_RecvScore>& score) {
    if (!m_isRecvInit || m_isEnding) return;
    // From here on m_RecvScore is the new round; the old one is kept to work out what each team
    // has gained.
    std::shared_ptr<DanceFighter_RecvScore> before = std::exchange(m_RecvScore, score);
    // The totals run through the whole game, so a round is the difference between two records.
    // From 3:2 to 5:2 the gains are 2 and 0, the lead is 2, and TEAM_A wins by 2.
    auto gain = [&](size_t team) { return int64_t(score->roundScore[team]) - before->roundScore[team]; };
    int64_t lead = gain(0) - gain(1);
    // Cleared for each round, so a draw or a narrow win leaves no wide winner behind.
    m_wideWinner = NONE;
    if (lead != 0)
        EndRound(lead > 0 ? TEAM_A : TEAM_B, int(std::min<int64_t>(std::abs(lead), 99)));
    else
        PlayJudgeUI();
    // Takes the old record so that the round counters can go from the former value to the new one.
    UpdateDisPlay(*before);
    TellBoard();
    Stage()->Judge(*score);
    Ref<BubbleManager> loop = BubbleManager::Inst();
    if (loop && loop->IsDanceTime() && !loop->HasEnded()) Stage()->BeginShow(GameWinnerTeam());
}

// The order matters: SetWin and PlayJudgeUI need the UIDs of those who have just danced, and
// ChangeDancers overwrites them.
void DanceFighterManager::EndRound(TEAM winner, int margin) {
    constexpr int WIDE = 2;
    Stage()->SetWin(GetCurTeamUID(winner), GetCurTeamUID(winner == TEAM_A ? TEAM_B : TEAM_A));
    PlayJudgeUI();
    std::vector<uint32_t> changed = ChangeDancers();
    m_isTaggedIn = std::ranges::count(changed, PlayerInfo::Inst()->m_UID) > 0;
    Play(eSoundEffect::DF_Ring);
    Play(eSoundEffect::SE_SMTB_Win);
    // A win by one is announced plainly. A wider one is also remembered and sends the margin less
    // one, so a win by 3 sends 2.
    if (margin < WIDE) return EventHub::WinnerTeam(winner);
    m_wideWinner = winner;
    EventHub::TeamJudgeCount(winner, margin - 1, changed);
}

std::vector<uint32_t> DanceFighterManager::ChangeDancers() {
    std::vector<uint32_t> changed;
    for (size_t team = 0; team < m_teamCurUID.size(); ++team) {
        uint32_t next = m_RecvScore->nextPlayerUID[team];
        // A team keeps its dancer when the one named next has no character here or is dancing
        // already.
        if (!CharManager_Ingame::Find()->DancerOf(next) || m_teamCurUID[team] == next) continue;
        changed.push_back(m_teamCurUID[team] = next);
    }
    return changed;
}

// Goes from each current UID to the dancer's slot and from there to the row with the grade.
void DanceFighterManager::PlayJudgeUI() const {
    if (!IsClassicDuel()) return;
    std::vector<MISSION_JUDGE> grades;
    for (uint32_t uid : m_teamCurUID) {
        Ref<CharCtrl_Ingame> dancer = CharManager_Ingame::Find()->DancerOf(uid);
        auto row = std::ranges::find(m_RecvScore->user, dancer ? dancer->SlotNum() : -1, &DanceFighter_RecvUser::slot);
        if (row != m_RecvScore->user.end()) grades.push_back(row->judge);
    }
    // The two grades are told apart by position alone, so if either is missing nothing is shown.
    if (grades.size() == m_teamCurUID.size()) EventHub::TeamJudgeWow(grades[0], grades[1]);
}

// As after a mission of any team song.
void DanceFighterManager::TellBoard() const {
    const DanceFighter_RecvScore& now = *m_RecvScore;
    EventHub::RecvTeamScore_TS(false, {now.keynoteScore[0], now.keynoteScore[1], now.roundScore[0], now.roundScore[1],
                                       now.crazyScore[0], now.crazyScore[1]});
    std::vector<JudgedPlayer> players;
    for (const DanceFighter_RecvUser& user : now.user)
        players.push_back(
            {.slot = uint8_t(user.slot), .score = user.score, .judge = user.judge, .isJudged = user.judgeCheck});
    EventHub::RecvScore_TS(true, players);
    // Sent after both score events, so the round is declared complete once the figures are out.
    EventHub::RoundComplete();
}

void DanceFighterManager::UpdateDisPlay(const DanceFighter_RecvScore& before) {
    const auto& rounds = m_RecvScore->roundScore;
    for (size_t team = 0; team < rounds.size(); ++team) {
        m_RoundScore[team]->SetScore(before.roundScore[team], rounds[team]);
        m_KeyNoteScore[team]->SetText(FillText("{0:#,##0}", m_RecvScore->keynoteScore[team]));
        // The index 1 - team relies on there being exactly two teams. On a tie neither trophy
        // shows.
        m_Trophy[team]->SetActive(rounds[team] > rounds[1 - team]);
    }
}

TEAM DanceFighterManager::GameWinnerTeam() const {
    return Object().Get<ScoreManager_Classic_TS>()->m_WinnerTeam;
}

// ---- The player's double. Nobody sees those of the others.

void DanceFighterManager::DressDouble() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    // Spectators, and players without an entry among the characters, get no double.
    auto user = player.IsObserver() ? nullptr : CharManager_Ingame::Find()->UserOf(player.m_UID);
    if (!user) return;
    SceneObject& panel = *m_CharChange[user->m_Team == TEAM_B];
    panel.SetActive(true);
    panel.FindDeep("Name")->Get<Label>()->SetText(user->NickName());
    panel.GetInChildren<DanceFighter_DummyPlayer>()->Init(*user);
}

Routine DanceFighterManager::TagIn() {
    // ChangeDancers has already stored the new UID, so the side can be read from it.
    bool isBlue = m_teamCurUID[1] == PlayerInfo::Inst()->m_UID;
    Ref<DanceFighter_DummyPlayer> twin = m_CharChange[isBlue]->GetInChildren<DanceFighter_DummyPlayer>();
    Ref<TweenPosition> slide = m_CharChange[isBlue]->GetInChildren<TweenPosition>();
    // Up to 128 BPM the panel slides for 0.75 s each way and stays for 1 s, 2.5 s in all; at 256
    // BPM everything takes half as long.
    float slides = 0.75f * GetJudgeSpeed(), stays = GetJudgeSpeed();
    if (!twin->Appear(isBlue ? "DF_Tag_L" : "DF_Tag_R")) co_return;
    slide->SetDuration(slides);
    slide->PlayForward();
    co_await Seconds(slides + stays);
    slide->PlayReverse();
    co_await Seconds(slides);
    // The double goes only once its panel has slid back.
    twin->Disappear();
}

// ---- The ending

Routine DanceFighterManager::Ending(Ref<CameraCtrl_Base> camera) {
    constexpr float FADES = 1, IS_BLACK = 1, STAYS = 8.5f;
    TEAM winner = GameWinnerTeam();
    Ref<ScoreManager_Classic_TS> score = Object().Get<ScoreManager_Classic_TS>();
    // Left before anything is hidden or m_isEnding is set, so without winners the screen stays as
    // it was.
    if (winner == NONE || score->GetWinnerSlot(winner).empty()) co_return;  // or they have all left
    // From here on OnRecvScore drops what still arrives, so no late round disturbs the ending.
    m_isEnding = true;
    // A pending start would put the dancers back in their places for a mission.
    m_missionStart.Stop();
    for (const Ref<SceneObject>& group : {m_Intro, m_InGame}) group->SetActive(false);
    for (const Ref<SceneObject>& panel : m_CharChange) panel->SetActive(false);
    for (const auto& board : Object().GetAllInChildren<TS_Score_Dancefighter>()) board->Object().SetActive(false);
    for (UITYPE screen : {UITYPE::INGAME_SHORTCUT, UITYPE::CLASSIC_MUSICINFO, UITYPE::CLASSIC_INPUT})
        Show(screen, false);
    // Made transparent before it is switched on, so the fade starts from a clear picture.
    m_BlackScreen->SetAlpha(0);
    m_BlackScreen->Object().SetActive(true);
    TweenAlpha::Begin(m_BlackScreen->Object(), FADES, 1);
    // One second of fading and one of black: the stage, camera and lights change below while the
    // screen is covered.
    co_await Seconds(FADES + IS_BLACK);

    CustomFunction::DarkChangeStage(true);
    Stage()->Ending(winner);
    if (camera) camera->EndingCam();
    if (Ref<SpotlightManager> light = SpotlightManager::Inst()) {
        light->SetSpotlightUserSlots(score->GetWinnerSlot(winner));
        light->OnSpotLightNotDance();
    }
    Play(eSoundEffect::SE_BS_Outro);
    Play(eSoundEffect::SE_SMTB_End);
    m_Outro->SetSpriteName(winner == TEAM_A ? "fighter_win_red" : "fighter_win_blue");
    m_Outro->Object().SetActive(true);
    TweenAlpha::Begin(m_BlackScreen->Object(), FADES, 0);
    // The 8.5 seconds include the second in which the black fades away.
    co_await Seconds(STAYS);
}
