/*
 * Ends a run and puts the screen back to the title. A death goes through GameOver and EndLost, a
 * finished song or endless run through ClearGame and EndCleared; both endings run as m_ending and
 * finish in ResetGame. GiveUp resets at once and does nothing while an ending is under way. The
 * selected cat's index must stay the same until ResetGame, because saving and reporting depend on
 * it.
 */
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/cat/spectrum_playerprefs.h"
#include "games/shooter/kit/foes.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/play/spectrum_bonus_phase.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "games/shooter/play/spectrum_result.h"
#include "games/shooter/play/spectrum_score.h"
#include "games/shooter/play/stage_dressing.h"
#include "net/link/network_manager.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"

using Define = Spectrum_Define;
using Store = Spectrum_Playerprefs;

void Spectrum_MusicPlayer::GameOver() {
    autoMoveButton->SetActive(false);
    // Comes before m_ending is set below, so it can't stop the ending that this method starts.
    StopRoutines();
    m_comment.Stop();
    m_bonusWindow->Hide();
    commentPanel->SetAlpha(0);
    m_music->Stop();
    PlaySE(5);
    if (m_patterns && m_patterns->IsActivePattern()) {
        m_patterns->StopPattern();
        m_patterns->ActivePattern(false);
    }
    m_background->StopStageBackground();
    m_cat->OffAutoMoving();
    m_cat->SaveItems();
    // ResetGame reads this mark later and then selects another cat for the title.
    Store::SetCatDead(Define::selectedCatIndex, true);
    Report(3);
    m_ending = EndLost();
}

Routine Spectrum_MusicPlayer::EndLost() {
    co_await m_result->PlayerCrush(isEndureMode);
    if (isEndureMode) {
        co_await AnimateClock();
        // Saves once more, for what was collected after the save in GameOver. False leaves out the
        // report of a clear, since GameOver has already reported 3.
        co_await Settle(false);
    }
    ResetGame();
}

void Spectrum_MusicPlayer::ClearGame() {
    autoMoveButton->SetActive(false);
    PlaySE(5);
    m_cat->MakeSafe();
    m_cat->OffAutoMoving();
    m_cat->StopBullet();
    m_ending = EndCleared();
}

// The player was asked, and the song may be over by the answer.
void Spectrum_MusicPlayer::GiveUp() {
    // ShowPlay turns the title background on whenever it hides the play, so an active one means
    // there is nothing to give up. A running ending will reset the game by itself.
    if (titleBackground->IsActive() || m_ending.IsRunning()) return;
    BreakOff();
    m_bonusWindow->Hide();
    m_cat->StopBullet();
    ResetGame();
}

Routine Spectrum_MusicPlayer::EndCleared() {
    if (isEndureMode)
        co_await AnimateClock();
    else
        co_await m_result->BossCrush();
    co_await Settle(true);
    ResetGame();
}

// The endless fight's result is the time of all its songs.
Routine Spectrum_MusicPlayer::AnimateClock() {
    constexpr Color GOLD{1, 0.8431f, 0, 1};
    constexpr int SIZE = 24, GROWTH = 40;
    SceneObject& clock = timeBarLabel->Object();
    // elapsedTotalTime is written each frame by RunTimeBar, so it is right even when the cat dies
    // in the middle of a song.
    SetTimeBarLabel(elapsedTotalTime);
    timeBarLabel->SetColor(GOLD);
    // For one second of real time the clock sinks by HALF_HEIGHT while its font grows from 24 to
    // 64; halfway it has size 44.
    for (double start = Time::RealSinceStart(); Since(start) < 1; co_await NextFrame()) {
        float part = Since(start);
        clock.SetLocalPosition({0, -Define::HALF_HEIGHT * part, 0});
        timeBarLabel->SetFontSize(SIZE + int(GROWTH * part));
    }
    // The loop leaves on the first frame past the second without drawing it, so the end values are
    // set exactly here.
    clock.SetLocalPosition({0, -Define::HALF_HEIGHT, 0});
    timeBarLabel->SetFontSize(SIZE + GROWTH);
    co_await RealSeconds(3);
    // The same label shows the time in the next run, so text, size, color and place all go back.
    timeBarLabel->SetText("");
    timeBarLabel->SetFontSize(SIZE);
    timeBarLabel->SetColor({});
    clock.SetLocalPosition({0, 0, 0});
}

// What still falls may be collected.
Routine Spectrum_MusicPlayer::Settle(bool isClear) {
    co_await Until([this] {
        // A missing box or item holder counts as empty. Control stays on during this wait, because
        // the cat has to move to collect.
        return !(m_boxes && m_boxes->CheckItemBox()) && !(m_splitItems && m_splitItems->CheckPowerupItem());
    });
    m_cat->SetControl(false);
    // What was picked up last may still be playing its upgrade, so the save waits for that.
    co_await Until([this] { return !m_cat->CheckUpgradeAnimation(); });
    m_cat->SaveItems();
    if (isClear) Report(2);
}

void Spectrum_MusicPlayer::ShowPlay(bool isShown) {
    scoreObject->SetActive(isShown);
    timeBarObject->SetActive(isShown);
    titleBackground->SetActive(!isShown);
}

void Spectrum_MusicPlayer::ResetGame() {
    if (m_boss) m_boss->Initialize();
    if (m_monsters) m_monsters->TakeBackAll();
    if (m_patterns) m_patterns->TakeBackAll();
    if (m_orbs) m_orbs->RestoreAllXPs();
    if (m_boxes) m_boxes->ClearItems();
    if (m_splitItems) m_splitItems->ClearItems();
    m_cat->SetEnableCollider(false);
    m_cat->SetPosition({0, Define::CUTLINE, 0});
    m_cat->SetAlpha(1);
    m_cat->SetScale(1);
    m_cat->ResetCat();
    m_background->ResetStageBackground();
    m_side->StopSideAnimation();

    // One full width to the left is where RunTimeBar has the bar at zero seconds.
    timebar->SetLocalPosition({-Define::FULL_WIDTH, 0, 0});
    // PlaceTimeline moves just as many markers as the next song needs; the others must already be
    // parked here.
    for (Ref<SceneObject> marker : timelines) marker->SetLocalPosition({-370, 0, 0});
    bonusPhaseSprite->SetWidth(10);
    bonusPhaseSprite->Object().SetLocalPosition({-370, 3, 0});
    timeBarLabel->SetText("");
    musicInfoPanel->SetActive(false);
    m_comment.Stop();
    commentPanel->SetAlpha(0);
    m_score->SetScore(0);
    m_side->DisappearSide();
    speakerObject->SetActive(false);
    autoMoveButton->SetActive(false);
    SetTitleMenu(true);
    ShowPlay(false);

    // The cat that has just died can't stay selected.
    if (Store::GetCatDead(Define::selectedCatIndex)) SelectLivingCat();
    SetTitle();
}

void Spectrum_MusicPlayer::SelectLivingCat() {
    Define::selectedCatIndex = Store::FirstLivingCat();
    Store::SetLastSelectedCatIndex(Define::selectedCatIndex);
}

void Spectrum_MusicPlayer::Report(int state) {
    // Reads the selection at the moment of the call, so a report on a dead cat has to go out
    // before SelectLivingCat. PlayGame sends state 1, a cleared run 2 and a death 3.
    int cat = Define::selectedCatIndex;
    if (NetworkManager::Inst())
        NetworkManager::Inst()->ReqRedizUridePunchChangeState(Store::GetCatName(cat), Store::GetCatType(cat),
                                                              Store::GetCatLevel(cat), state);
}
