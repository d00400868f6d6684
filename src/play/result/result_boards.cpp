/*
 * Fills the small boards, which hide or blank what has no data: a missing song, an unset level, a
 * label without a row. Result_Loading has an order of calls: StartTween slides it in, EndTween
 * plays the same tween back and reports its end, and SetSecondLoadingBar brings it in again with
 * another picture and a button.
 */
#include "play/result/result_boards.h"

#include "app/player_prefs_manager.h"
#include "app/resources_file_define.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/sound/music_records.h"
#include "core/widgets/move_label.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"
#include "play/launch/game_song.h"

REFLECT(Result_Music, Component, FIELDS(m_Title, m_Difficulty))
REFLECT(Result_ExplorerInfo, Component, FIELDS(StarSprite, StarLabel))
REFLECT(Result_PoolParty, Component, FIELDS(mainWidget, pointLabels, maskSprite))
REFLECT(Result_Loading, Component, FIELDS(LoadingBar, CloseButton, m_tween))

void Result_Music::OnStart() {
    GAMEMODE mode = GameSong::Mode();
    bool isQuiz = CustomFunction::GetModeType(mode) == GAMEMODE_TYPE::QUIZ;
    std::shared_ptr<MusicInfo> song = isQuiz ? nullptr : GameSong::Info(mode);
    if (!song) return Object().SetActive(false);
    m_Title->SetText(fmt::format("{} - {}", song->Title(), song->Singer()));
    m_Difficulty->SetSpriteName(ResourcesFileDefine::Ingame_Result::GetMusicLevelString(song->m_Level));
}

bool Result_ExplorerInfo::SetStar() {
    int level = PlayerPrefsManager::GetExplorerModeLevel();
    if (level == -1) return false;
    // Tested from the highest bound down, so level 26 fails 28, passes 25 and gives
    // "stargauge_star_hard".
    const char* kind = level >= 28 ? "extreme" : level >= 25 ? "hard" : level >= 20 ? "normal" : "easy";
    StarLabel->SetText(fmt::format("X {}", level));
    StarSprite->SetSpriteName(fmt::format("stargauge_star_{}", kind));
    Object().SetActive(true);
    return true;
}

void Result_PoolParty::SetPoint(const ResultRows& rows, const char* mask) {
    mainWidget->SetAlpha(1);
    // Labels beyond the rows are emptied and hidden; rows beyond the labels are not shown.
    for (size_t i = 0; i < pointLabels.size(); ++i) {
        pointLabels[i]->SetText(i < rows.size() ? std::to_string(rows[i]->GainBeat) : "");
        pointLabels[i]->Object().SetActive(i < rows.size());  // with its picture
    }
    maskSprite->SetSpriteName(mask);
}

void Result_Loading::StartTween() {
    m_tween->PlayForward();
}

void Result_Loading::EndTween(Callback<void()> finished) {
    m_tween->FinishedHandlers().Add(this, [finished] { finished(); });
    m_tween->PlayReverse();
}

void Result_Loading::SetSecondLoadingBar() {
    LoadingBar->SetSpriteName("result_loading_bar02");
    CloseButton->SetActive(true);
    // EndTween's handler sits on this same tween; left there, it could call `finished` again at
    // the end of this slide.
    m_tween->FinishedHandlers().Clear();
    m_tween->PlayForward();
}
