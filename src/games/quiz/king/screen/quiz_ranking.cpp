/*
 * Fills the heading of the standings and the line with the current song. The heading has two forms
 * under one root object: two names with their gold on the plain title, or a team's coloured title
 * with the user part switched off. The song's line follows the juke box's event.
 */
#include "games/quiz/king/screen/quiz_ranking.h"

#include "core/sound/juke_box.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "core/widgets/move_label.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/room_types.h"

REFLECT(QuizRanking, Component, FIELDS(m_all, goUserInfo, spTitel, lbNameLeft, lbNameRight, lbGoldLeft, lbGoldRight))
REFLECT(QuizMusicInfo, Component, FIELDS(moveLabel))

// ---- Standings

void QuizRanking::SettingShow(const std::string& firstName, uint32_t firstGold, const std::string& secondName,
                              uint32_t secondGold) {
    m_all->SetActive(true);
    goUserInfo->SetActive(true);
    ShowTitle(strTitle_Base);
    lbNameLeft->SetText(firstName);
    lbNameRight->SetText(secondName);
    lbGoldLeft->SetText(Culture::Grouped(firstGold));
    lbGoldRight->SetText(Culture::Grouped(secondGold));
}

void QuizRanking::SettingShow(TEAM team) {
    m_all->SetActive(true);
    goUserInfo->SetActive(false);
    // Another value of `team` matches none of the three and leaves the title as it was.
    if (team == TEAM::TEAM_A) ShowTitle(strTitle_Red);
    if (team == TEAM::TEAM_B) ShowTitle(strTitle_Blue);
    if (team == TEAM::TEAM_C) ShowTitle(strTitle_Green);
}

void QuizRanking::ShowTitle(const std::string& name) {
    spTitel->SetSpriteName(name);
    spTitel->MakePixelPerfect();
}

void QuizRanking::Hide() {
    m_all->SetActive(false);
}

// ---- The song

void QuizMusicInfo::OnStart() {
    EventHub::OnPlayJukeBox.Add(this, &QuizMusicInfo::ShowSong);
    // A song that began before this listener was added sends no event to it, so the current one is
    // fetched once.
    if (JukeBox* box = SoundManager::JukeBox()) ShowSong(box->m_Now().get());
}

void QuizMusicInfo::ShowSong(MusicInfo* song) {
    // With nothing to name, the label keeps its former text.
    if (!song) return DEBUG::Log("Not MusicInfo!!");
    moveLabel->SetText(fmt::format("{} ({})", song->Title(), song->Singer()));
}
