#pragma once
#include <span>
#include <string>
#include <vector>

#include "play/bubble/chart/key_note_base_info.h"

enum class eLevelOfDifficulty : int;

// One block of a chart.
struct KeyNoteInfoGroup {
    int _GroupIndex = 0;
    float _StartTime = 0, _EndTime = 0;  // without the sound delay
    std::vector<KeyNoteRecord> _KeyNoteBaseInfoList;

    void LoadFile(ChartReader& reader, float beatTime, float soundDelay);
};

// The chart of a Bubble song: when and where each note is hit, and the missions that the notes form.
class KeyNoteInfo {
public:
    static KeyNoteInfo& Inst();  // the one that is played

    // These give 1 for a chart that can be played. One that is missing, damaged or without a note gives 0 and leaves
    // no notes, but for a missing built-in one, which changes nothing.
    void SetLevelOfDifficulty(eLevelOfDifficulty level) { _LevelOfDifficulty = level; }
    int LoadFile(const std::string& FileName);
    int LoadFileAtResourcesFolder(const std::string& FileName);
    int Parse(std::span<const uint8_t> bytes, float soundDelay);
    void Clear() { *this = {}; }

    const std::string& GetKeyNoteInfoName() const { return _KeyNoteInfoName; }
    float GetBPM() const { return _BPM; }
    float GetBlockTime() const { return _BlockTime; }
    int GetDivisionBeat() const { return _DivisionBeat; }
    float GetBeatTime() const { return _BeatTime; }  // the step in which long notes are counted
    float GetStartDelayTime() const { return _StartDelayTime; }
    float GetNoteCircleSize() const { return _NoteCircleSize; }
    float GetNoteCircleDecreaseTime() const { return _NoteCircleDecreaseTime; }
    float GetNoteDotInterval() const { return _NoteDotInterval; }
    float GetDeviceSoundDelay() const { return _DeviceSoundDelay; }

    const std::vector<KeyNoteInfoGroup>& GetKeyNoteGroupList() const { return _KeyNoteInfoGroupList; }
    const std::vector<KeyNoteRecord>& GetKeyNoteBaseInfoList() const { return _TotalKeyNoteBaseInfoList; }
    int GetKeyNoteBaseInfoCount() const { return int(_TotalKeyNoteBaseInfoList.size()); }
    KeyNoteRecord GetTotalkeyNoteBaseInfo(int index) const;  // none out of range
    void SetFlyingPosition();

    uint32_t GetTotalNotesCount() const;                          // judgements
    uint32_t GetRemainBeat(int lastPlayedBeat) const;             // notes after it
    uint32_t GetSkipedBeat(int nextBeat, int currentBeat) const;  // notes from the one up to, but not, the other
    int GetFirstOrderIndex() const;
    uint32_t GetLastOrder() const;

    // One entry for each mission.
    std::vector<int> GetMissionComboList() const;  // the judgements of a full combo
    std::vector<float> GetMissionIntervalList(std::vector<float>* lastKeynoteTimeList = nullptr) const;
    // From a mission's first note to the next one's. A mission with a dance time has no entry in the one list; in the
    // other it ends at each of its show-time notes.
    std::vector<float> GetMissionIntervalList2() const { return MissionSpans(false); }
    std::vector<float> GetMissionIntervalList3() const { return MissionSpans(true); }
    std::vector<uint32_t> GetDanceTimeList() const;  // the mission of each show-time note

private:
    void DropNotes();
    std::vector<float> MissionSpans(bool endsAtShowTime) const;

    std::string _KeyNoteInfoName;
    float _BPM = 120;
    float _BlockTime = 0;
    int _DivisionBeat = 8;
    float _BeatTime = 0;
    float _StartDelayTime = 0;
    float _NoteCircleSize = 380;
    float _NoteCircleDecreaseTime = 2;
    float _NoteDotInterval = 1;
    float _DeviceSoundDelay = 0.1f;
    eLevelOfDifficulty _LevelOfDifficulty{};
    std::vector<KeyNoteInfoGroup> _KeyNoteInfoGroupList;
    std::vector<KeyNoteRecord> _TotalKeyNoteBaseInfoList;
};
