/*
 * Turns the server's bomb events into what the player sees and hears. AskForBomb requests the
 * opening data and waits; Init_Bomb checks it and either fills the board or refuses it, and
 * EndIntro then opens play. From there SetJudge handles each judgement: it moves the bomb, plays
 * its sound and passes both lives to SetLife, which sets m_endBombLife when a team has none left.
 * Index 0 is red and 1 is blue in all the lists by team. The siren depends on m_nextBombUserUID,
 * so that is stored before Warn or Calm is chosen.
 */
#include "modes/bomb/hud/bomb_manager.h"

#include "avatar/model/user_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "modes/bomb/bomb_ceremonies.h"
#include "modes/bomb/bomb_channel.h"
#include "modes/bomb/bomb_team_info.h"
#include "modes/bomb/hud/fam_names.h"
#include "modes/bomb/ingame_manager_bomb_classic.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/screen_frame.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(BombManager, Component,
        FIELDS(m_TeamLabel, m_HpGage, m_BackGage, m_Heart, m_Board, Ingame, Outro, Bomb, BombArrow, TeamSave, BombTeam,
               BombResult, ToSomeoneLabel, WinTeamLabel, DangerEffect, DangerEffectTweenAlpha))

Ref<BombManager> BombManager::Find() {
    return Scene::FindFirst<BombManager>();
}

void BombManager::OnCreate() {
    EventHub::OnRecvInit_Bomb.Add(this, &BombManager::Init_Bomb);
    EventHub::OnRecvScoreBoardData_Bomb.Add(this, &BombManager::SetJudge);
    EventHub::OnWinnerTeam.Add(this, &BombManager::WinTeam);
    // Both sprites stay invisible until Burst raises their alpha to 1.
    for (const Ref<Sprite>& sprite : {Bomb, TeamSave}) sprite->SetAlpha(0);
    Outro->SetActive(false);
    Calm();
}

// ---- The start

Routine BombManager::AskForBomb(Ref<PlayLoop> loop, Ref<NetScenario_Ingame> net) {
    if (BombCeremonies::IsFamMatch()) ShowGame(false);
    net->Channel<BombChannel>().ReqInit();
    // A refusal ends the wait too. It has already shown its own popup, so only a wait that ran out
    // makes the loop give up for a slow network; both cases then reach Abandon.
    bool isAnswered =
        co_await Within(LONGEST_WAIT, [=, this] { return m_loadedIntro || m_isRefused || loop->HasEnded(); });
    if (m_loadedIntro || loop->HasEnded()) co_return;
    if (!isAnswered) loop->GiveUp(TextEnum::Network_Slowness);
    co_await Abandon();
}

void BombManager::Refuse(TextEnum why) {
    m_isRefused = true;
    UIManager::Inst()->Popup_OK(why, [] { CustomFunction::GotoLogo(); });
}

// Checks the whole message before it changes anything, so a refused one leaves board and lives
// untouched. The first message that is accepted or refused settles the matter, and later ones are
// ignored.
void BombManager::Init_Bomb(TEAM bombTeam, const std::vector<BombTeamInfo>& teams) {
    if (m_loadedIntro || m_isRefused) return;
    if (teams.size() != m_life.size()) return Refuse(TextEnum::Bomb_Error1);
    if (bombTeam == TEAM::NONE || bombTeam == TEAM::TEAM_C) return Refuse(TextEnum::Bomb_Error2);
    auto beginner = std::ranges::find(teams, bombTeam, &BombTeamInfo::team);
    if (beginner == teams.end()) return Refuse(TextEnum::Bomb_Error3);
    // Lives, gauges and labels are addressed by index, so the list has to come as red, then blue.
    // SetJudge relies on this when it gives redLife to 0 and blueLife to 1.
    if (teams[0].team != TEAM::TEAM_A || teams[1].team != TEAM::TEAM_B) return Refuse(TextEnum::Bomb_Error4);
    for (size_t i = 0; i < teams.size(); ++i) {
        m_life[i].full = m_life[i].now = teams[i].life;
        m_TeamLabel[i]->SetText(BombTeamName(teams[i].team));
    }
    // The bomb starts with the first user listed for the beginning team, at level 1.
    m_nextBombUserUID = beginner->users[0];
    HangBomb(bombTeam, 1);
    // Set last, since it releases AskForBomb and lets SetJudge through: by then lives, names and
    // holder are in place.
    m_loadedIntro = true;
}

bool BombManager::EndIntro() {
    // The exchange gives the old value, so the first call goes on and later ones return false
    // without a second siren.
    if (std::exchange(m_endIntro, true)) return false;
    ShowGame(true);
    EventHub::RecvBombActiveOn(m_nextBombUserUID, 1);
    if (IsOwnUid(m_nextBombUserUID)) Warn();
    return true;
}

void BombManager::ShowGame(bool isShown) {
    Ingame->SetActive(isShown);
    for (const Ref<SceneObject>& board : m_Board) board->SetActive(isShown);
}

// ---- Judgements

void BombManager::WinTeam(TEAM winner) {
    // The winner is kept in the score manager on the same object, where GetWinner reads it back,
    // and not in a copy here.
    Object().Get<ScoreManager_Classic_TS>()->m_WinnerTeam = winner;
}

TEAM BombManager::GetWinner() const {
    return Object().Get<ScoreManager_Classic_TS>()->m_WinnerTeam;
}

void BombManager::SetJudge(uint8_t result, uint32_t, TEAM, uint8_t, uint32_t nextUser, TEAM nextTeam, uint8_t nextLevel,
                           uint32_t redLife, uint32_t blueLife) {
    // Judgements count only between the accepted opening data and the first team without life; a
    // late one can't revive a gauge or end the loop twice.
    if (!m_loadedIntro || m_endBombLife) return;
    m_nextBombUserUID = nextUser;
    m_preJudge = result;
    // A new judgement allows PlayNext its siren again.
    m_playedNext = false;
    // After an explosion the next mission brings the new bomb.
    bool isThere = result != BombChannel::EXPLODED || InGameManager_BombClassic::IsPlayingMission();
    // An explosion outside a mission gives no siren here, even if the player is next; PlayNext
    // makes up for it when the next mission begins. In a dance time PauseDangerEffect does so at
    // its end.
    if (!IsOwnUid(nextUser))
        Calm();
    else if (isThere && !m_nowDanceTime)
        Warn();

    auto play = [](eSoundEffect sound) { SoundManager::Inst()->PlaySE(sound); };
    if (result == BombChannel::PASSED) ThrowBomb(nextUser, nextTeam, nextLevel);
    if (result == BombChannel::EXPLODED) {
        play(eSoundEffect::SE_BS_Bomb);
        HangBomb(nextTeam, 1);
    }
    if (result == BombChannel::SAVED) {
        play(eSoundEffect::SE_BS_Save);
        HangBomb(nextTeam, nextLevel);
        // The earlier Burst has to stop first, or two of them would move and fade the same sprite.
        m_shield.Stop();
        m_shield = Burst(TeamSave);
    }
    SetLife(0, redLife);
    SetLife(1, blueLife);
    // The guard at the top let only a game with life on both sides through, so a set flag means
    // that this very judgement took the last life. Calm then ends a siren that may have begun a
    // moment ago.
    if (!m_endBombLife) return;
    Calm();
    if (auto loop = Scene::FindFirst<PlayLoop>()) loop->EndEarly();
}

void BombManager::HangBomb(TEAM team, uint8_t level) {
    constexpr glm::vec3 BOMB_RED{-266, 304, 0}, BOMB_BLUE{266, 304, 0};
    // A level outside 1 to 3 keeps the sprite shown before, and a team other than A or B keeps the
    // bomb where it hangs.
    if (level >= 1 && level <= 3) BombTeam->SetSpriteName(fmt::format("bomb_scoreboard_bomb_d{}", level));
    // Beside the boards, which keep to the edges of a wide device.
    Ref<ScreenFrame> screen = Object().GetInParents<ScreenFrame>(true);
    SceneObject& bomb = BombTeam->Object();
    // Half of the width beyond 1280, divided by the parent's scale to give local units. With a
    // width of 1600 and a scale of 1 it is 160, so red hangs at -266 - 160 = -426 and blue at 426.
    // Without a screen frame nothing is added.
    glm::vec3 aside{screen ? (screen->Room().x - 1280) / 2 / bomb.Parent()->LocalScale().x : 0, 0, 0};
    if (team == TEAM::TEAM_A) bomb.SetLocalPosition(BOMB_RED - aside);
    if (team == TEAM::TEAM_B) bomb.SetLocalPosition(BOMB_BLUE + aside);
}

void BombManager::ThrowBomb(uint32_t nextUser, TEAM nextTeam, uint8_t level) {
    constexpr float BOMB_INIT = 150;
    HangBomb(nextTeam, level);
    if (level >= 1 && level <= 3) Bomb->SetSpriteName(fmt::format("bomb_dmg{}", level));
    if (nextTeam == TEAM::TEAM_A || nextTeam == TEAM::TEAM_B) {
        // The bomb starts on the side opposite to the receiving team's board: at +150 for red, at
        // -150 for blue. Burst brings it to the middle from there.
        float side = nextTeam == TEAM::TEAM_A ? 1.f : -1.f;
        Bomb->Object().SetLocalPosition({side * BOMB_INIT, Bomb->Object().LocalPosition().y, 0});
        BombArrow->Object().SetLocalPosition({side * 1.5f, -96, 0});
        BombArrow->SetSpriteName(nextTeam == TEAM::TEAM_A ? "bomb_arrow_red" : "bomb_arrow_blue");
    }
    // If no dancer has this UID, the label keeps the name it had.
    for (const auto& user : CharManager_Ingame::Find()->Info())
        if (user->m_UID == nextUser) ToSomeoneLabel->SetText(user->NickName());
    m_flight.Stop();
    m_flight = Burst(Bomb);
}

// In the middle for a while, where one that is thrown arrives first. Then it fades.
Routine BombManager::Burst(Ref<Sprite> sprite) {
    constexpr int FRAMES_OF_FLIGHT = 15, FRAMES_SHOWN = 50;
    constexpr float STEP = 10, FADING = 0.02f;
    sprite->MakePixelPerfect();
    sprite->SetAlpha(1);
    glm::vec3 place = sprite->Object().LocalPosition();
    // The step points to the middle. From x = 150 it is -10, and 15 frames of it end exactly at 0;
    // a sprite that starts at 0 stays there.
    float step = place.x == 0 ? 0 : place.x < 0 ? STEP : -STEP;
    for (int frame = 1; frame <= FRAMES_SHOWN; ++frame) {
        co_await EndOfFrame();
        // The remaining 35 of the 50 frames only hold the sprite in view.
        if (frame > FRAMES_OF_FLIGHT) continue;
        place.x += step;
        sprite->Object().SetLocalPosition(place);
    }
    while (sprite->Alpha() > 0) {
        co_await EndOfFrame();
        // From full alpha, steps of 0.02 take about 50 frames. The lower bound of 0 ends the loop
        // whatever rounding has left.
        sprite->SetAlpha(std::max(sprite->Alpha() - FADING, 0.f));
    }
}

// ---- Lives

void BombManager::SetLife(size_t team, uint32_t life) {
    Life& own = m_life[team];
    // An unchanged life leaves gauge, heart and a running drain alone.
    if (std::exchange(own.now, life) == life) return;
    // 30 of 120 gives 0.25. The comparison with full comes before the division, so a full life of
    // 0 is never divided by, and a life above full shows as 1.
    float part = life == 0 ? 0 : life < own.full ? float(life) / float(own.full) : 1;
    m_HpGage[team]->SetFillAmount(part);
    if (life == 0) {
        m_Heart[team]->SetSpriteName("bomb_score_heart_disable");
        m_endBombLife = true;
    }
    // The front gauge has jumped to its new value already; the one behind it follows from wherever
    // the stopped drain left it.
    own.draining.Stop();
    own.draining = Drain(team, part);
}

// What was lost shows for a moment behind the gauge.
Routine BombManager::Drain(size_t team, float target) {
    constexpr float STEP = 0.01f;
    Ref<Sprite> gauge = m_BackGage[team];
    // A fall from 1 to 0.25 takes about 75 steps of 0.05 seconds, nearly four seconds.
    while (gauge->FillAmount() > target) {
        co_await Seconds(0.05);
        gauge->SetFillAmount(gauge->FillAmount() - STEP);
    }
    // Evens out the last step, which may go below the target, and raises the gauge if the target
    // was higher from the start.
    gauge->SetFillAmount(target);
}

// ---- Danger

void BombManager::Warn() {
    auto loop = Scene::FindFirst<PlayLoop>();
    if (loop && loop->HasEnded()) return;
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_BS_Siren);
    // Rewinds the tween, so that a siren during an earlier one starts its flashing afresh.
    DangerEffectTweenAlpha->ResetToBeginning();
    DangerEffectTweenAlpha->SetEnabled(true);
}

void BombManager::Calm() {
    DangerEffectTweenAlpha->SetEnabled(false);
    // Disabling the tween alone would leave the effect at whatever alpha it had reached.
    DangerEffect->SetAlpha(0);
}

void BombManager::PauseDangerEffect(bool isPaused) {
    // Stored before anything else, because SetJudge and PlayNext read it to hold back the siren
    // during a dance time.
    m_nowDanceTime = isPaused;
    if (isPaused) return Calm();
    if (!IsOwnUid(m_nextBombUserUID)) return;
    Warn();
    // Without this mark, PlayNext would sound the siren a second time for the same bomb after an
    // explosion.
    m_playedNext = true;
}

void BombManager::PlayNext() {
    // Only an explosion leaves a siren open for the next mission; for other results SetJudge or
    // the end of the dance time has dealt with it.
    if (m_preJudge == BombChannel::EXPLODED && IsOwnUid(m_nextBombUserUID) && !m_playedNext && !m_nowDanceTime) Warn();
}

// ---- The end

void BombManager::StartOutro() {
    TEAM winner = GetWinner();
    // Any other value counts as a draw, which has its own sprite and position and no team name.
    bool hasWinner = winner == TEAM::TEAM_A || winner == TEAM::TEAM_B;
    WinTeamLabel->SetText(hasWinner ? BombTeamName(winner) : "");
    BombResult->SetSpriteName(hasWinner ? "bomb_result_base" : "rank_result_draw");
    BombResult->Object().SetLocalPosition({0, hasWinner ? -278.f : -230.f, 0});
    BombResult->MakePixelPerfect();
    ShowGame(false);
    Outro->SetActive(true);
}
