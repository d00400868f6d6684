/*
 * Reads a chart into groups and one flat list of notes, and answers questions about its missions
 * by walking that list. Both loaders end in Parse, which drops the old notes, reads the header,
 * derives the beat time and lets each group read its own notes. A mission begins at a note whose
 * order isn't 0 and runs up to the next such note, so the list has to keep the order of the file.
 * The difficulty must be set before loading, as it chooses the file.
 */
#include "play/bubble/chart/key_note_info.h"

#include <algorithm>

#include "app/game_define.h"
#include "assets/bundle_loader.h"
#include "core/sound/sync_manager.h"
#include "platform/device/files.h"
#include "platform/scene/log.h"
#include "play/bubble/chart/chart_reader.h"

void KeyNoteInfoGroup::LoadFile(ChartReader& reader, float beatTime, float soundDelay) {
    _GroupIndex = reader.Int();
    _StartTime = reader.Real();
    _EndTime = reader.Real();
    int indexInMission = 0;
    for (int count = reader.Int(); count > 0 && reader.IsGood(); --count) {
        KeyNoteRecord note = KeyNoteBaseInfo::Create(reader.Int(), beatTime);
        if (!note) continue;
        note->LoadFile(reader, soundDelay);
        // Orders 1, 0, 0, 2, 0 give the indexes 0, 1, 2, 0, 1. The count also starts again with
        // each group.
        if (note->GetOrder() != 0) indexInMission = 0;
        note->SetIndexInMission(indexInMission++);
        _KeyNoteBaseInfoList.push_back(std::move(note));
    }
}

KeyNoteInfo& KeyNoteInfo::Inst() {
    static KeyNoteInfo chart;
    return chart;
}

static bool IsKnownDifficulty(eLevelOfDifficulty level) {
    // A negative level turns into a huge size_t, so the one comparison refuses both ends.
    return size_t(level) < std::size(GameDefine::LevelOfDifficultyString);
}

int KeyNoteInfo::LoadFile(const std::string& FileName) {
    _KeyNoteInfoName = FileName;
    // Dropped before anything can fail, so that a missing file doesn't leave the notes of the last
    // song.
    DropNotes();
    if (!IsKnownDifficulty(_LevelOfDifficulty)) return 0;
    std::optional<std::vector<uint8_t>> bytes = BundleLoader::LoadKeynoteFile(FileName, int(_LevelOfDifficulty));
    return bytes ? Parse(*bytes, SyncManager::SoundDelay()) : 0;
}

int KeyNoteInfo::LoadFileAtResourcesFolder(const std::string& FileName) {
    _KeyNoteInfoName = FileName;
    // Up to Parse only the name has changed; the notes loaded before are still there when this
    // returns 0.
    if (!IsKnownDifficulty(_LevelOfDifficulty)) return 0;
    std::optional<std::string> bytes = Files::ReadBuiltin(
        fmt::format("KeyNote/{}_{}.bytes", FileName, GameDefine::LevelOfDifficultyString[int(_LevelOfDifficulty)]));
    if (!bytes) return 0;
    return Parse({reinterpret_cast<const uint8_t*>(bytes->data()), bytes->size()}, SyncManager::SoundDelay());
}

int KeyNoteInfo::Parse(std::span<const uint8_t> bytes, float soundDelay) {
    DropNotes();
    ChartReader reader(bytes);
    _DeviceSoundDelay = soundDelay;
    _StartDelayTime = reader.Real() + soundDelay;
    _BPM = reader.Real();
    _BlockTime = reader.Real();
    _DivisionBeat = reader.Int();
    _NoteCircleSize = reader.Real();
    _NoteCircleDecreaseTime = reader.Real();
    _NoteDotInterval = reader.Real();
    // A block of 2 seconds in 8 divisions gives a step of 0.25. A division of 0 or less gives 0,
    // which the next line refuses.
    _BeatTime = _DivisionBeat > 0 ? _BlockTime / float(_DivisionBeat) : 0;
    reader.Require(_BeatTime > 0);

    // Asking the reader each time ends the loop soon when a damaged count is far larger than the
    // data.
    for (int count = reader.Int(); count > 0 && reader.IsGood(); --count) {
        KeyNoteInfoGroup& group = _KeyNoteInfoGroupList.emplace_back();
        group.LoadFile(reader, _BeatTime, soundDelay);
        // Both lists point to the same notes, so a change made through one shows in the other.
        std::ranges::copy(group._KeyNoteBaseInfoList, std::back_inserter(_TotalKeyNoteBaseInfoList));
    }
    // Groups read before the damage go as well, but the header values stay as they were read.
    if (!reader.IsGood()) DropNotes();
    return _TotalKeyNoteBaseInfoList.empty() ? 0 : 1;
}

void KeyNoteInfo::DropNotes() {
    _KeyNoteInfoGroupList.clear();
    _TotalKeyNoteBaseInfoList.clear();
}

KeyNoteRecord KeyNoteInfo::GetTotalkeyNoteBaseInfo(int index) const {
    return index >= 0 && index < GetKeyNoteBaseInfoCount() ? _TotalKeyNoteBaseInfoList[size_t(index)] : nullptr;
}

// Swaps x and y in place, so a second call would turn the notes back.
void KeyNoteInfo::SetFlyingPosition() {
    for (const KeyNoteRecord& note : _TotalKeyNoteBaseInfoList) note->SetFlyingPosition();
}

uint32_t KeyNoteInfo::GetTotalNotesCount() const {
    uint32_t count = 0;
    for (const KeyNoteRecord& note : _TotalKeyNoteBaseInfoList) count += uint32_t(note->GetJudgementCount());
    return count;
}

uint32_t KeyNoteInfo::GetRemainBeat(int lastPlayedBeat) const {
    return uint32_t(std::ranges::count_if(_TotalKeyNoteBaseInfoList,
                                          [&](const KeyNoteRecord& note) { return note->GetBeat() > lastPlayedBeat; }));
}

uint32_t KeyNoteInfo::GetSkipedBeat(int nextBeat, int currentBeat) const {
    return uint32_t(std::ranges::count_if(_TotalKeyNoteBaseInfoList, [&](const KeyNoteRecord& note) {
        return note->GetBeat() >= nextBeat && note->GetBeat() < currentBeat;
    }));
}

int KeyNoteInfo::GetFirstOrderIndex() const {
    // The order itself serves as the test, as any number but 0 is true. The result is 0 also when
    // no note has an order, so a caller has to look at that note again.
    auto first = std::ranges::find_if(_TotalKeyNoteBaseInfoList, &KeyNoteBaseInfo::GetOrder);
    return first == _TotalKeyNoteBaseInfoList.end() ? 0 : int(first - _TotalKeyNoteBaseInfoList.begin());
}

uint32_t KeyNoteInfo::GetLastOrder() const {
    uint32_t last = 0;
    for (const KeyNoteRecord& note : _TotalKeyNoteBaseInfoList) {
        // Orders have to grow. With 1, 3, 2 the last one is logged, and the result is still 3.
        if (note->GetOrder() != 0 && note->GetOrder() <= last) Log::Info("미션 번호 오류 {0}비트", note->GetBeat());
        last = std::max(last, note->GetOrder());
    }
    return last;
}

std::vector<int> KeyNoteInfo::GetMissionComboList() const {
    std::vector<int> counts;
    uint32_t mission = 0;
    for (const KeyNoteRecord& note : _TotalKeyNoteBaseInfoList) {
        // The first note opens an entry whatever its order is. A single note of order 1, a long
        // one of 3 beats and a single one of order 2 give 4 and 1.
        if (counts.empty() || note->GetOrder() > mission) counts.push_back(0);
        mission = std::max(mission, note->GetOrder());
        counts.back() += note->GetJudgementCount();
    }
    return counts;
}

std::vector<uint32_t> KeyNoteInfo::GetDanceTimeList() const {
    std::vector<uint32_t> missions;
    if (_TotalKeyNoteBaseInfoList.empty()) return missions;
    uint32_t mission = _TotalKeyNoteBaseInfoList.front()->GetOrder();
    for (const KeyNoteRecord& note : _TotalKeyNoteBaseInfoList) {
        // The flag on a mission's first note counts for the mission before.
        if (note->GetShowTime()) missions.push_back(mission);
        mission = std::max(mission, note->GetOrder());
    }
    return missions;
}

std::vector<float> KeyNoteInfo::GetMissionIntervalList(std::vector<float>* lastKeynoteTimeList) const {
    const std::vector<KeyNoteRecord>& notes = _TotalKeyNoteBaseInfoList;
    std::vector<float> spans, lastTimes;
    for (size_t first = 0, next = 1; next <= notes.size(); ++next) {
        // One step past the end closes the last mission. Notes at 1, 2 and 3 seconds with orders
        // 1, 0, 2 give the spans 1 and 0, and the last times 2 and 3.
        if (next < notes.size() && notes[next]->GetOrder() == 0) continue;
        lastTimes.push_back(notes[next - 1]->GetTime());
        spans.push_back(lastTimes.back() - notes[first]->GetTime());
        first = next;
    }
    if (lastKeynoteTimeList) *lastKeynoteTimeList = std::move(lastTimes);
    return spans;
}

// Take notes at 1, 3, 5 and 8 seconds, where those at 1 and 5 begin missions and the one at 3 has
// the show-time flag. The result is 2 and 3 with `endsAtShowTime`, and only 3 without it.
std::vector<float> KeyNoteInfo::MissionSpans(bool endsAtShowTime) const {
    std::span<const KeyNoteRecord> notes = _TotalKeyNoteBaseInfoList;
    std::vector<float> spans;
    if (notes.empty()) return spans;
    float start = 0, end = notes.back()->GetTime();
    // Notes before the first mission are left out. Without any order the one span runs from 0 to
    // the last note.
    if (size_t first = size_t(GetFirstOrderIndex()); notes[first]->GetOrder() != 0) {
        start = notes[first]->GetTime();
        notes = notes.subspan(first + 1);
    }
    bool hasShowTime = false;
    for (const KeyNoteRecord& note : notes) {
        if (note->GetOrder() != 0) {
            // The exchange also clears the flag, so a dance time holds back only the entry of its
            // own mission.
            if (!std::exchange(hasShowTime, false)) spans.push_back(note->GetTime() - start);
            start = note->GetTime();
        } else if (note->GetShowTime()) {
            hasShowTime = true;
            if (endsAtShowTime) spans.push_back(note->GetTime() - start);
        }
    }
    // The last mission has no next one to close it, so it ends at the last note, with a dance time
    // or without.
    spans.push_back(end - start);
    return spans;
}
