/*
 * Loads the chart of each song in the music table, except those with the ID 0, and writes reports
 * on its walls and its best score. CalculateKeynotes empties the reports, has CalculateMaxScore
 * add to them song by song, and logs them at the end. CalculateMaxScore reads the list that
 * KeyNoteInfo holds, so the chart has to be loaded before it is called.
 */
#include "games/ruradivove/story/test_keynote.h"

#include "core/sound/music_records.h"
#include "data/tables/binary_data_reader.h"
#include "platform/scene/log.h"
#include "play/bubble/chart/key_note_info.h"

REFLECT(TestKeynote, Component, METHODS(CalculateKeynotes))

void TestKeynote::CalculateKeynotes() {
    builder0.clear();
    builder1.clear();
    builder2.clear();
    for (const auto& [id, song] : BinaryDataReader::dicMusicInfo_TableBubble) {
        if (song->m_ID == 0) continue;
        KeyNoteInfo::Inst().SetLevelOfDifficulty(song->m_Difficulty);
        KeyNoteInfo::Inst().LoadFile(song->m_Keynote);
        CalculateMaxScore(*song);
    }
    for (const std::string& report : {builder0, builder1, builder2}) Log::Warning("{}", report);
}

bool TestKeynote::CalculateMaxScore(MusicInfo& value) {
    const StoryRules::Notes& notes = KeyNoteInfo::Inst().GetKeyNoteBaseInfoList();
    // The same speed as an enemy's over the whole way: at 120 bpm 4.5 / 2 = 2.25 units a second.
    float speed = StoryRules::LONG_RUN / StoryRules::BaseTime(value.m_BPM);
    std::string cut, kept;
    // The last note is left out, since it has no next one to run into.
    for (size_t i = 0; i + 1 < notes.size(); ++i) {
        if (notes[i]->GetKeyNoteKind() != eKeyNoteKind::Long) continue;
        auto barrier = StoryRules::Barrier::Of(*notes[i], notes[i + 1].get(), speed);
        if (!barrier.isCrowded) continue;
        // A wall of one rock cannot be shortened, so only the next note could give way.
        if (barrier.length <= 1) {
            cut += "Must Remove Next Keynote?\n";
            continue;
        }
        // Plays just the notes before this one, which gives the combo at which the wall is met.
        // Below, 3.5 rocks that stand as 4 count as kept, and 3.1 that stand as 3 as cut.
        int before = StoryRules::PerfectRun({notes.begin(), notes.begin() + std::ptrdiff_t(i)}, speed).combo;
        (barrier.pieces > int(barrier.length) ? kept : cut) +=
            fmt::format("Length : {}, Size : {}, Movement : {}, Count : {}, Combo : {}, Time(min) : {}\n",
                        notes[i]->GetPathObject()->GetEntireTime(), notes[i]->GetTakeBeat(), barrier.length,
                        barrier.pieces, before, notes[i]->GetTime() / 60);
    }
    StoryRules::PerfectRun run(notes, speed);
    std::string summary =
        fmt::format("{}. {} LV{} : {}Combo, {}\n", value.m_ID, value.Title(), value.m_Level, run.combo, run.score);
    std::string end = summary + std::string(84, '=') + "\n";
    if (!cut.empty()) builder0 += cut + end;
    if (!kept.empty()) builder1 += kept + end;
    builder2 += summary;
    return !kept.empty();
}
