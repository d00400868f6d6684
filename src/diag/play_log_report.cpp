/*
 * Builds a text report about one play session and writes it to a file of its own. Tables of Line
 * entries pair a label with a function that fetches a value and turns it into text by one of the
 * Form overloads; Report walks those tables, over globals or over lists of records, and gathers
 * everything in one string. ExportData drives it all: it thins out the folder, names the file
 * after song and time, has Compose build the text and writes it. The values are read while
 * composing, so the report shows the state at the moment of the export.
 */
#include "app/version.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/sync_manager.h"
#include "diag/play_log.h"
#include "platform/device/culture.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "play/bubble/chart/key_note_base_info.h"
#include "play/judge_types.h"

namespace {
namespace play_log {

using Info = LogAnalysis::CInGameInfo;
using Frames = Info::FramesPerSecond;

// ---- Forms of numbers

std::string Form(const std::string& text) {
    return text;
}
// A bare char pointer would land here as well, because pointer to bool is a built-in conversion
// and beats the one to std::string, and any text would read "True". That is why the tables wrap
// literals in std::string before they reach Form.
std::string Form(bool value) {
    return value ? "True" : "False";
}
std::string Form(float value) {
    // Infinity is spelled out here and doesn't depend on the culture's formatting. NaN isn't
    // infinite and goes on to Culture::ToString.
    return std::isinf(value) ? (value < 0 ? "-Infinity" : "Infinity") : Culture::ToString(value);
}
// bool is integral too, but the plain overload above wins over a template on an equal match, so
// flags still read "True" or "False".
template <std::integral T>
std::string Form(T value) {
    return std::to_string(value);
}
template <NamedEnum T>
std::string Form(T value) {
    return EnumName(value);
}
std::string Form(eKeyNoteKind kind) {
    constexpr const char* NAMES[] = {"Single", "Long", "Chain"};
    // A kind beyond the table is written as its number. A negative one turns into a huge size_t
    // and fails the same bound check.
    return size_t(kind) < std::size(NAMES) ? NAMES[size_t(kind)] : std::to_string(int(kind));
}

std::string MinutesAndSeconds(float seconds) {
    // Seconds are cut, not rounded, and get no leading zero: 125 gives "2:5", where Clock gives
    // "2:05".
    return fmt::format("{}:{}", int(seconds / 60), int(seconds) % 60);
}
std::string Clock(float seconds) {
    return fmt::format("{}:{:02}", int(seconds / 60), int(seconds) % 60);
}
std::string FrameRate(float seconds, float rate) {
    // std::round takes halves away from zero, while the format alone would take them to the even
    // neighbour: 30.5 is written as 31, not 30. A rate that isn't finite goes through Form
    // instead.
    std::string whole = std::isfinite(rate) ? fmt::format("{:.0f}", std::round(rate)) : Form(rate);
    return fmt::format("{} sec , {} fps", Form(seconds), whole);
}
std::string TouchFrameRate() {
    // Zero is handled first because the frame time is derived as the reciprocal of the rate.
    return Frames::lowTouchFPS == 0 ? "0 sec , 0 fps" : FrameRate(1 / Frames::lowTouchFPS, Frames::lowTouchFPS);
}

template <class List>
std::string Joined(const List& list) {
    return fmt::format("{}", fmt::join(list, ", "));
}

// ---- What the device and the client say of themselves

// As the platform's list of languages calls them.
std::string SystemLanguage() {
    static const std::map<std::string, std::string> NAMES = {
        {"ko", "Korean"},     {"en", "English"},    {"th", "Thai"},       {"ja", "Japanese"},
        {"zh", "Chinese"},    {"vi", "Vietnamese"}, {"id", "Indonesian"}, {"es", "Spanish"},
        {"pt", "Portuguese"}, {"de", "German"},     {"fr", "French"},     {"ru", "Russian"}};
    // The code has to match a key in full; whatever the table lacks reads "Unknown".
    auto name = NAMES.find(Device::Language());
    return name == NAMES.end() ? "Unknown" : name->second;
}

std::string Battery() {
    std::string percent = fmt::format("{:.1f}", LogAnalysis::GetBatteryLevel());
    // A leading zero before the point is dropped: 0.5 becomes ".5%" and 0 becomes ".0%", while 10
    // stays "10.0%" since it starts with "1".
    return (percent.starts_with("0.") ? percent.substr(1) : percent) + "%";
}

std::string Options() {
    using Option = LogAnalysis::CClientInfo::EOption;
    const PlayerInfo& player = *PlayerInfo::Inst();
    std::vector<std::string> names;
    // The order of these pairs is the order of the names in the report.
    for (auto [isOn, option] :
         {std::pair(player.m_OnBackground, Option::Background), std::pair(player.m_OnEffect, Option::Effect),
          std::pair(player.m_OnCamera, Option::Camera), std::pair(player.m_OnShader, Option::Shader),
          std::pair(player.m_OnCharacterOnOff, Option::CharacterOnOff)})
        if (isOn) names.push_back(EnumName(option));
    return names.empty() ? EnumName(Option::None) : Joined(names);
}

float KeyNoteSync() {
    // Setting and default are whole numbers in hundredths of the reported value: 25 is reported as
    // 0.25. A new default has to keep to that unit.
    return float(Settings::GetInt(SyncManager::KEY_STRING, SyncManager::DefaultDelay())) * 0.01f;
}

// ---- The report's lines

template <class... Record>
struct Line {
    const char* label;
    // A plain function pointer lets the tables be constexpr, and a lambda converts to it only
    // while it captures nothing. Record is empty for lines about globals and a single type for
    // lines about a record.
    std::string (*value)(const Record&...) = nullptr;  // none: the label alone
};
// The field's type picks the Form overload at compile time, so a field that changes its type
// changes its look in the report without an edit here.
#define FIELD_LINE(label, Record, field) {label, [](const Record& record) { return Form(record.field); }}
// The expression is pasted into the lambda's body and evaluated anew at each call, which is how a
// constant table can show changing globals. Commas in it must stand inside parentheses, as in the
// calls of FrameRate, or the macro sees too many arguments.
#define VALUE_LINE(label, value) {label, [] { return Form(value); }}

std::string Heading() {
    return std::string(48, '=');
}
std::string SmallHeading() {
    return std::string(42, '-');
}

// The entries appear in the file in this order, and an entry with an empty label makes a blank
// line. The last two open the section on characters, whose lines Compose adds right after, so they
// have to stay at the end.
constexpr Line<> OVERVIEW[] = {
    {"디바이스 정보 ", Heading},
    VALUE_LINE(" 디바이스 이름 : ", Device::Name()),
    VALUE_LINE(" 디바이스 모델 : ", Device::Model()),
    VALUE_LINE(" 운영체제 : ", Device::SystemDescription()),
    {" 언어 : ", SystemLanguage},
    VALUE_LINE(" 인터넷 종류 : ", std::string(Device::Network() == Reachability::Local ? "Wifi" : "LTE")),
    VALUE_LINE(" 시스템 메모리 : ", Device::MemoryMegabytes()),
    {" 밧데리 잔여량 : ", Battery},
    {""},
    {"클라이언트 정보 ", Heading},
    VALUE_LINE(" 버전 : ", std::string(Version::m_Version)),
    VALUE_LINE(" 빌드 버전 : ", Version::BuildVersion),
    VALUE_LINE(" 유저 UID : ", PlayerInfo::Inst()->m_UID),
    {" 옵션 설정 : ", Options},
    VALUE_LINE(" 키노트 싱크 : ", KeyNoteSync()),
    {""},
    {"인게임 정보 ", Heading},
    VALUE_LINE(" 게임모드 : ", Info::gameMode),
    VALUE_LINE(" 게임타입 : ", Info::gameType),
    VALUE_LINE(" 키노트 파일 : ", Info::keynoteName),
    VALUE_LINE(" 난이도 : ", Info::Difficulty),
    VALUE_LINE(" 스테이지 ID : ", Info::stageId),
    VALUE_LINE(" 노래제목 : ", Info::title),
    VALUE_LINE(" 노래시간 : ", MinutesAndSeconds(Info::bgmLanth)),
    VALUE_LINE(" 시작시 서버 시간 : ", Info::startingServerTime),
    VALUE_LINE(" 시작시 클라 시간 : ", Info::startingClientTime),
    VALUE_LINE(" 시작시 시스템 초 : ", Info::startingSystemSecond),
    VALUE_LINE(" 시작시 오디오 초 : ", Info::startingAudioSecond),
    VALUE_LINE(" 시작시 네트워크 핑 : ", Info::net_StartPing),
    VALUE_LINE(" 서버타임 얻어올때 핑 : ", Info::serverTimePing),
    VALUE_LINE(" 평균 FPS : ", FrameRate(Frames::averageDeltaTime(), Frames::averageFPS())),
    {" 터치시 가장 낮은 FPS : ", TouchFrameRate},
    VALUE_LINE(" 플레이중 가장 낮은 FPS : ", FrameRate(Frames::lowDeltaTime, Frames::lowFPS)),
    VALUE_LINE(" 낮은 FPS시 시스템 시간 : ", Frames::lowPlaySystemSecond),
    VALUE_LINE(" 낮은 FPS시 오디오 시간 : ", Frames::lowPlayAudioSecond),
    VALUE_LINE(" 낮은 FPS시  남은 시간 : ", Clock(Frames::lowRemainingTime)),
    VALUE_LINE(" 플레이중 가장 낮은 시스템 FPS : ",
               FrameRate(Frames::systemTime_lowDeltaTime, Frames::systemTime_lowFPS)),
    VALUE_LINE(" 낮은 시스템 FPS시 시스템 시간 : ", Frames::systemTime_lowPlaySystemSecond),
    VALUE_LINE(" 낮은 시스템 FPS시 오디오 시간 : ", Frames::systemTime_lowPlayAudioSecond),
    VALUE_LINE(" 낮은 시스템 FPS시  남은 시간 : ", Clock(Frames::systemTime_lowRemainingTime)),
    {""},
    {"캐릭터당 파츠정보 ", SmallHeading},
    VALUE_LINE("  총 캐릭터 수 : ", Info::characterPartsInfo.size()),
};

using Note = Info::CNoteInfo;
// The remaining time has its own lambda because Form would write bare seconds instead of minutes
// and seconds.
constexpr Line<Note> NOTE[] = {
    FIELD_LINE("  노트타입 : ", Note, keynoteType),
    FIELD_LINE("  데이터상 노출시간 : ", Note, dataShowTime),
    FIELD_LINE("  데이터상 터치시간 : ", Note, dataTouchTime),
    FIELD_LINE("  클라 노출시간  : ", Note, clientShowTime),
    FIELD_LINE("  터치 시간 : ", Note, touchTime),
    FIELD_LINE("  터치시 FPS : ", Note, touchFPS),
    FIELD_LINE("  터치시 시스템 타임 시간 : ", Note, touchSystemSecond),
    FIELD_LINE("  터치시 오디오 타임 시간 : ", Note, touchAudioSecond),
    {"  터치시 남은 시간 : ", [](const Note& note) { return Clock(note.touchRemainingTime); }},
    FIELD_LINE("  터치시 링 크기 : ", Note, touchRingScale),
    FIELD_LINE("  터치시 링 시간 : ", Note, touchRingTime),
    FIELD_LINE("  터치시 델타타임 : ", Note, touchDeltaTime),
    FIELD_LINE("  터치시 보정 상태 : ", Note, isDiff),
    FIELD_LINE("  터치시 판정 : ", Note, touchJudge),
};

using Network = Info::CNetworkInfo;
constexpr Line<Network> NETWORK[] = {
    FIELD_LINE("  패킷 타입 : ", Network, packetType),
    FIELD_LINE("  리시브 후 함수처리 시간 : ", Network, recvProcessingTime),
    FIELD_LINE("  시스템 시간 : ", Network, systemSecond),
    FIELD_LINE("  오디오 시간 : ", Network, audioSecond),
    {"  남은 시간 : ", [](const Network& message) { return Clock(message.remainingTime); }},
};

using Pause = Info::CApplicationPauseInfo;
constexpr Line<Pause> PAUSE[] = {
    FIELD_LINE("  다시 구동시 시스템 초 : ", Pause, restartSystemSecond),
    FIELD_LINE("  다시 구동시 오디오 초 : ", Pause, restartAudioSecond),
    FIELD_LINE("  다시 구동시 남은 시간 : ", Pause, restartRemainingTime),
    FIELD_LINE("  앱이 멈춘 시간 (초) : ", Pause, pauseSecond),
};

// Whoever reads it expects both kinds of line ends, each in its place.
class Report {
public:
    // The break goes before each entry but the first, and each entry also ends in its own "\n":
    // "a" and then "b" give "a\n\r\nb\n".
    void Add(const std::string& entry) { m_text += (m_text.empty() ? "" : "\r\n") + entry + "\n"; }
    void AddSeparator() { Add(std::string(49, '-')); }

    // COUNT comes from the array itself, so a table needs no end mark. Record is deduced from both
    // the table and the argument, so a table used with the wrong kind of record doesn't compile.
    template <size_t COUNT, class... Record>
    void Add(const Line<Record...> (&lines)[COUNT], const Record&... record) {
        for (const Line<Record...>& line : lines) Add(line.label + (line.value ? line.value(record...) : ""));
    }

    // Title, total and separator are written for an empty list too, so a reader can tell "none"
    // from a section left out.
    template <class Record, size_t COUNT>
    void AddRecords(const char* title, const char* total, const std::vector<Record>& records,
                    const Line<Record> (&lines)[COUNT]) {
        Add(title + SmallHeading());
        Add(total + std::to_string(records.size()));
        AddSeparator();
        for (size_t i = 0; i < records.size(); ++i) {
            Add("  인덱스 : " + std::to_string(i));
            Add(lines, records[i]);
            AddSeparator();
        }
    }

    const std::string& Text() const { return m_text; }

private:
    std::string m_text;
};

std::string Compose() {
    Report report;
    report.Add(OVERVIEW);
    report.AddSeparator();
    // Characters are numbered from 1, unlike the records below, whose index starts at 0.
    for (size_t i = 0; i < Info::characterPartsInfo.size(); ++i)
        report.Add(fmt::format("  캐릭터{} 파츠 ID : {}", i + 1, Joined(Info::characterPartsInfo[i])));
    report.AddSeparator();
    report.AddRecords(" 키노트 ", "  총키노트 수 : ", Info::nodeInfoData, NOTE);
    report.AddRecords(" 네트워크 상태 ", "  총 통신횟수 : ", Info::networkState, NETWORK);
    report.AddRecords(" 앱 상태 ", "  앱이 총 내려진 횟수 : ", Info::applicationState, PAUSE);
    return report.Text();
}

// ---- Its file

constexpr const char* FILE_DATE = "yyyy-MM-dd_HH-mm-ss-tt";

// A song may be called anything, "../" too.
std::string FileNameOf(std::string_view title) {
    constexpr size_t LONGEST = 60;
    std::string name = Text::Part(title, 0, LONGEST);
    // The cast matters: where char is signed, the bytes of Korean letters are negative and would
    // count as control characters. Each bad byte is replaced by one "_", so "../a:b" becomes
    // ".._a_b" and can't lead out of the folder.
    for (char& letter : name)
        if (uint8_t(letter) < ' ' || std::string_view("/\\:*?\"<>|").find(letter) != std::string_view::npos)
            letter = '_';
    return name;
}

// Removes one file at most, and only if more than KEPT are there: six become five, and the export
// that follows makes them six again. The folder must end in a slash, as names are appended to it
// directly.
void DeleteOldest(const std::string& folder) {
    // The sample must have the same length as FILE_DATE's output plus the extension, here 26
    // characters. A change to the date format or to the file name's ending has to be made here
    // too.
    constexpr size_t KEPT = 5, DATE_LENGTH = std::string_view("2026-01-31_23-59-59-PM.txt").size();
    std::vector<std::string> files = Files::List(folder);
    if (files.size() <= KEPT) return;
    // Only the end of the name is compared, so the song's title plays no part. Year to second in
    // fixed widths sort as text in order of time. The std::min keeps a shorter name from
    // underflowing the position; it is compared whole.
    auto date = [=](const std::string& file) { return file.substr(file.size() - std::min(file.size(), DATE_LENGTH)); };
    std::string oldest = *std::ranges::min_element(files, {}, date);
    if (!Files::Delete(folder + oldest)) throw Error(folder + oldest + " can't be deleted");
}

}  // namespace play_log
}  // namespace

float LogAnalysis::GetBatteryLevel() {
    if (!Device::SystemDescription().starts_with("Android")) return 0;
    float level = Device::Battery();
    // A negative reading is replaced by 50; others are scaled from a fraction to percent, 0.25 to
    // 25.
    return level < 0 ? 50 : level * 100;
}

std::string LogAnalysis::ExportData() {
    std::string folder = Files::DataFolder() + "/LogAnalysis/";
    // Comes before the new file is written, so that one can't be chosen for deletion. If deleting
    // fails, the Error ends the export and nothing is written.
    play_log::DeleteOldest(folder);
    // The date must stay last, right before the extension, since DeleteOldest finds it by counting
    // from the end. Two exports of one song within the same second get the same path.
    std::string path = fmt::format("{}{}_{}.txt", folder, play_log::FileNameOf(CInGameInfo::title),
                                   DateTime::Now().ToString(play_log::FILE_DATE));
    if (!Files::Write(path, play_log::Compose())) throw Error(path + " can't be written");
    return path;
}

#undef FIELD_LINE
#undef VALUE_LINE
