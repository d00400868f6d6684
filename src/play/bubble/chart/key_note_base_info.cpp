/*
 * Makes the note object for a kind number and fills it in file order: the common fields first,
 * then what long and chain notes add. Nothing here stops at bad data, as the reader then gives
 * zeros; the caller has to ask it afterwards.
 */
#include "play/bubble/chart/key_note_base_info.h"

#include <algorithm>

#include "play/bubble/chart/chart_reader.h"

KeyNoteRecord KeyNoteBaseInfo::Create(int kind, float beatTime) {
    switch (eKeyNoteKind(kind)) {
        case eKeyNoteKind::Single:
            return std::make_shared<KeyNoteSingleInfo>(beatTime);
        case eKeyNoteKind::Long:
            return std::make_shared<KeyNoteLongInfo>(beatTime);
        case eKeyNoteKind::Chain:
            return std::make_shared<KeyNoteChainInfo>(beatTime);
    }
    return nullptr;
}

void KeyNoteBaseInfo::LoadFile(ChartReader& reader, float soundDelay) {
    _Time = reader.Real() + soundDelay;
    _Pos = reader.Place();
    _Beat = reader.Int();
    _Order = uint32_t(reader.Int());
    _ShowTime = reader.Flag();
}

// Every note is pressed once at least.
int KeyNoteBaseInfo::ReadBeats(ChartReader& reader) {
    // A count of 0 or less becomes 1, which keeps GetInterval from dividing by 0. One above 1000
    // spoils the reader.
    constexpr int MOST_BEATS = 1000;
    int beats = reader.Int();
    reader.Require(beats <= MOST_BEATS);
    return std::max(beats, 1);
}

// A long note of 3 beats at 0.25 seconds lasts 0.5.
float KeyNoteBaseInfo::GetDuration() const {
    return _eKind == eKeyNoteKind::Single ? 0 : _BeatTime * float(_TakeBeat - 1);
}

float KeyNoteBaseInfo::GetInterval() const {
    return _BeatTime * float(_TakeBeat - 1) / float(_HitBeat);
}

// A long note is judged once for each beat, a chain once for each tap.
int KeyNoteBaseInfo::GetJudgementCount() const {
    if (_eKind == eKeyNoteKind::Long) return _TakeBeat;
    return _eKind == eKeyNoteKind::Chain ? _HitBeat : 1;
}

void KeyNoteLongInfo::LoadFile(ChartReader& reader, float soundDelay) {
    KeyNoteBaseInfo::LoadFile(reader, soundDelay);
    _TakeBeat = ReadBeats(reader);
    _TargetPos = reader.Place();
    _PathObject.LoadFile(reader);
    // The path is worked out only from numbers that were really read.
    if (reader.IsGood()) _PathObject.ReLoad();
}

void KeyNoteChainInfo::LoadFile(ChartReader& reader, float soundDelay) {
    KeyNoteBaseInfo::LoadFile(reader, soundDelay);
    _TakeBeat = ReadBeats(reader);
    _HitBeat = ReadBeats(reader);
}
