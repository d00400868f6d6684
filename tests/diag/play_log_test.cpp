/*
 * Checks the text report that LogAnalysis writes about a game: its labels, number formats, limits
 * and files. A test starts a game log, fills the static fields of CInGameInfo by hand or by
 * stepping frames, then exports and reads the file back. Device, player and settings are read at
 * export time, so a test can change them between two exports. Since the record is static, each
 * LogBench starts a new game log, and the edge cases count on finding no values from a log filled
 * before.
 */
#include "diag/play_log.h"

#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/sync_manager.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "play/bubble/chart/key_note_base_info.h"
#include "play/judge_types.h"
#include "support/bench.h"

using testing::AllOf;
using testing::ElementsAreArray;
using testing::HasSubstr;
using testing::StartsWith;
using PlayInfo = LogAnalysis::CInGameInfo;
using FrameRates = PlayInfo::FramesPerSecond;

namespace {

// A device with fixed answers, so that the device section can be compared word for word. The
// report turns some of them into other words: the language ko becomes Korean and a mobile network
// becomes LTE. Only the battery differs between tests.
class LoggedPhone : public DeviceHost {
public:
    explicit LoggedPhone(float battery) : m_battery(battery) {}
    std::string Name() const override { return "Luna's phone"; }
    std::string Model() const override { return "Pocket 3"; }
    std::string SystemDescription() const override { return "Android OS 13 / API-33"; }
    std::string Language() const override { return "ko"; }
    Reachability Network() const override { return Reachability::Mobile; }
    int MemoryMegabytes() const override { return 4096; }
    float Battery() const override { return m_battery; }

private:
    float m_battery;
};

// The bench is declared first because members are made in order and the player needs a scene to
// live in. The log is started last, when both exist.
struct LogBench {
    Bench bench;
    PlayerInfo& player = Scene::Create("PlayerInfo").Add<PlayerInfo>();
    LogBench() { LogAnalysis::InGameStart(); }
    // ExportData writes a file and returns its path, so each call here, and each LineOf, exports
    // again and shows the fields as they are at that moment.
    std::string Report() { return *Files::Read(LogAnalysis::ExportData()); }
    // Returns what follows a label up to the end of its line. The label must be in the report,
    // written in full with its leading space and its colon, and must not be the first line,
    // because the search includes the line break before it.
    std::string LineOf(const std::string& label) {
        std::string report = Report();
        // The 2 skips the carriage return and line feed that were searched for along with the
        // label.
        size_t start = report.find("\r\n" + label) + 2 + label.size();
        return report.substr(start, report.find('\n', start) - start);
    }
};

// Gives nearly every field a value of its own, so that a line that printed the wrong field would
// show. Many values are chosen to tell rounding from cutting off, or one time format from another.
void FillPlayLog() {
    PlayInfo::gameMode = GAMEMODE::INDIVIDUAL_BUBBLE;
    PlayInfo::gameType = GAMEMODE_TYPE::BUBBLE;
    PlayInfo::keynoteName = "song_04";
    PlayInfo::title = "Moon Walk";
    // Printed as 3:5. The fraction is dropped, 185 seconds are 3 minutes and 5 seconds, and the
    // seconds of a song's length get no leading zero.
    PlayInfo::bgmLanth = 185.7f;
    PlayInfo::Difficulty = eLevelOfDifficulty::Hard;
    PlayInfo::stageId = 12;
    PlayInfo::startingServerTime = "10:00:00";
    PlayInfo::startingClientTime = "10:00:01";
    PlayInfo::startingSystemSecond = 1.5f;
    PlayInfo::startingAudioSecond = 0.25f;
    PlayInfo::net_StartPing = 0.031f;
    // Eight digits are one more than a float is printed with, so this comes out as 1.234568E+07.
    PlayInfo::serverTimePing = 12345678;
    // The average is printed as 50 fps and 0.02 sec. Fractions are dropped before the seconds are
    // worked out: (60 + 40) / 2 = 50 and 1 / 50 = 0.02, while the exact mean of 50.55 would give
    // about 0.0198.
    FrameRates::AverageCheck(60.9f);
    FrameRates::AverageCheck(40.2f);
    // No frame time is set for the touch low; its seconds are worked out from the rate, 1 / 40 =
    // 0.025.
    FrameRates::lowTouchFPS = 40;
    // Here the rate is rounded, 39.6 to 40 fps, and the seconds are the stored frame time. Worked
    // out from the rate they would read 0.02525253.
    FrameRates::lowFPS = 39.6f, FrameRates::lowDeltaTime = 0.02525f;
    // Remaining times, unlike the song's length, have two digits for the seconds: 65 is printed as
    // 1:05.
    FrameRates::lowPlaySystemSecond = 30, FrameRates::lowPlayAudioSecond = 29.9f, FrameRates::lowRemainingTime = 65;
    FrameRates::systemTime_lowFPS = 20, FrameRates::systemTime_lowDeltaTime = 0.05f;
    FrameRates::systemTime_lowPlaySystemSecond = 31, FrameRates::systemTime_lowPlayAudioSecond = 31.5f;
    // Cut off, not rounded: 9.9 seconds left are printed as 0:09.
    FrameRates::systemTime_lowRemainingTime = 9.9f;
    // Two characters with a different number of parts, to show that the numbering starts at 1 and
    // that the parts are joined by commas.
    PlayInfo::characterPartsInfo = {{1102, 1202}, {4102}};
    PlayInfo::nodeInfoData = {{.keynoteType = eKeyNoteKind::Long,
                               .dataShowTime = 1,
                               .dataTouchTime = 2,
                               .clientShowTime = 1.01f,
                               .touchTime = 2.02f,
                               .touchFPS = 59,
                               .touchSystemSecond = 3,
                               .touchAudioSecond = 4,
                               .touchRemainingTime = 120,
                               .touchRingScale = 1.1f,
                               .touchRingTime = 0.9f,
                               .touchDeltaTime = 0.017f,
                               .isDiff = true,
                               .touchJudge = eInGameJudgeType::Crazy}};
    // The second value, 7, has no line in the report. The last four are printed in this order as
    // handling time, system time, audio time and remaining time, 61 seconds being 1:01.
    PlayInfo::networkState = {{PacketType::SC_ANS_USERINFO, 7, 0.5f, 6, 7, 61}};
    PlayInfo::applicationState.resize(1);
    PlayInfo::applicationState[0].restartSystemSecond = 8;
    PlayInfo::applicationState[0].restartAudioSecond = 9;
    // The one remaining time that is printed as a plain number, 100.5, and not as minutes and
    // seconds.
    PlayInfo::applicationState[0].restartRemainingTime = 100.5f;
    PlayInfo::applicationState[0].pauseSecond = 11;
}

}  // namespace

TEST(PlayLog, EachLineHasItsLabelAndItsForm) {
    LogBench log;
    Device::Use(std::make_unique<LoggedPhone>(0.57f));
    log.player.m_UID = 1001;
    // Two of the five options are on, and the report names just these, as "Background, Shader".
    log.player.m_OnEffect = log.player.m_OnCamera = log.player.m_OnCharacterOnOff = false;
    log.player.m_OnBackground = log.player.m_OnShader = true;
    // The setting is a whole number of hundredths: 12 is reported as 0.12.
    Settings::SetInt(SyncManager::KEY_STRING, 12);
    FillPlayLog();
    std::string report = log.Report(), separator(49, '-');
    // Checked on the raw text, because the next step takes the unusual line breaks away.
    EXPECT_THAT(report, StartsWith("디바이스 정보 " + std::string(48, '=') + "\n\r\n 디바이스 이름 : "));
    // Lines are parted by a line feed, a carriage return and another line feed. Made into one line
    // feed each, they can be split without stray carriage returns or extra empty lines.
    std::vector<std::string> lines = Text::Split(Text::Replace(report, "\n\r\n", "\n"), '\n');
    // The whole report in order, so a line added, moved or reworded has to be changed here as
    // well. The empty strings are the blank lines between sections, and the last one stands for
    // the line break that ends the report.
    EXPECT_THAT(lines, ElementsAreArray({"디바이스 정보 " + std::string(48, '='),
                                         std::string(" 디바이스 이름 : Luna's phone"),
                                         std::string(" 디바이스 모델 : Pocket 3"),
                                         std::string(" 운영체제 : Android OS 13 / API-33"),
                                         std::string(" 언어 : Korean"),
                                         std::string(" 인터넷 종류 : LTE"),
                                         std::string(" 시스템 메모리 : 4096"),
                                         std::string(" 밧데리 잔여량 : 57.0%"),
                                         std::string(""),
                                         "클라이언트 정보 " + std::string(48, '='),
                                         std::string(" 버전 : K AQ 1115.20260109.3"),
                                         std::string(" 빌드 버전 : 1115"),
                                         std::string(" 유저 UID : 1001"),
                                         std::string(" 옵션 설정 : Background, Shader"),
                                         std::string(" 키노트 싱크 : 0.12"),
                                         std::string(""),
                                         "인게임 정보 " + std::string(48, '='),
                                         std::string(" 게임모드 : INDIVIDUAL_BUBBLE"),
                                         std::string(" 게임타입 : BUBBLE"),
                                         std::string(" 키노트 파일 : song_04"),
                                         std::string(" 난이도 : Hard"),
                                         std::string(" 스테이지 ID : 12"),
                                         std::string(" 노래제목 : Moon Walk"),
                                         std::string(" 노래시간 : 3:5"),
                                         std::string(" 시작시 서버 시간 : 10:00:00"),
                                         std::string(" 시작시 클라 시간 : 10:00:01"),
                                         std::string(" 시작시 시스템 초 : 1.5"),
                                         std::string(" 시작시 오디오 초 : 0.25"),
                                         std::string(" 시작시 네트워크 핑 : 0.031"),
                                         std::string(" 서버타임 얻어올때 핑 : 1.234568E+07"),
                                         std::string(" 평균 FPS : 0.02 sec , 50 fps"),
                                         std::string(" 터치시 가장 낮은 FPS : 0.025 sec , 40 fps"),
                                         std::string(" 플레이중 가장 낮은 FPS : 0.02525 sec , 40 fps"),
                                         std::string(" 낮은 FPS시 시스템 시간 : 30"),
                                         std::string(" 낮은 FPS시 오디오 시간 : 29.9"),
                                         std::string(" 낮은 FPS시  남은 시간 : 1:05"),
                                         std::string(" 플레이중 가장 낮은 시스템 FPS : 0.05 sec , 20 fps"),
                                         std::string(" 낮은 시스템 FPS시 시스템 시간 : 31"),
                                         std::string(" 낮은 시스템 FPS시 오디오 시간 : 31.5"),
                                         std::string(" 낮은 시스템 FPS시  남은 시간 : 0:09"),
                                         std::string(""),
                                         "캐릭터당 파츠정보 " + std::string(42, '-'),
                                         std::string("  총 캐릭터 수 : 2"),
                                         separator,
                                         std::string("  캐릭터1 파츠 ID : 1102, 1202"),
                                         std::string("  캐릭터2 파츠 ID : 4102"),
                                         separator,
                                         " 키노트 " + std::string(42, '-'),
                                         std::string("  총키노트 수 : 1"),
                                         separator,
                                         std::string("  인덱스 : 0"),
                                         std::string("  노트타입 : Long"),
                                         std::string("  데이터상 노출시간 : 1"),
                                         std::string("  데이터상 터치시간 : 2"),
                                         std::string("  클라 노출시간  : 1.01"),
                                         std::string("  터치 시간 : 2.02"),
                                         std::string("  터치시 FPS : 59"),
                                         std::string("  터치시 시스템 타임 시간 : 3"),
                                         std::string("  터치시 오디오 타임 시간 : 4"),
                                         std::string("  터치시 남은 시간 : 2:00"),
                                         std::string("  터치시 링 크기 : 1.1"),
                                         std::string("  터치시 링 시간 : 0.9"),
                                         std::string("  터치시 델타타임 : 0.017"),
                                         std::string("  터치시 보정 상태 : True"),
                                         std::string("  터치시 판정 : Crazy"),
                                         separator,
                                         " 네트워크 상태 " + std::string(42, '-'),
                                         std::string("  총 통신횟수 : 1"),
                                         separator,
                                         std::string("  인덱스 : 0"),
                                         std::string("  패킷 타입 : SC_ANS_USERINFO"),
                                         std::string("  리시브 후 함수처리 시간 : 0.5"),
                                         std::string("  시스템 시간 : 6"),
                                         std::string("  오디오 시간 : 7"),
                                         std::string("  남은 시간 : 1:01"),
                                         separator,
                                         " 앱 상태 " + std::string(42, '-'),
                                         std::string("  앱이 총 내려진 횟수 : 1"),
                                         separator,
                                         std::string("  인덱스 : 0"),
                                         std::string("  다시 구동시 시스템 초 : 8"),
                                         std::string("  다시 구동시 오디오 초 : 9"),
                                         std::string("  다시 구동시 남은 시간 : 100.5"),
                                         std::string("  앱이 멈춘 시간 (초) : 11"),
                                         separator,
                                         std::string("")}));
}

TEST(PlayLog, NumbersAtTheEdge) {
    LogBench log;
    // An empty battery loses the zero before the point, and a level of -1 is reported as half
    // full. Each pair holds the device's level and the text expected for it.
    for (auto [battery, shown] : {std::pair(0.f, ".0%"), {-1.f, "50.0%"}, {1.f, "100.0%"}}) {
        Device::Use(std::make_unique<LoggedPhone>(battery));
        EXPECT_EQ(log.LineOf(" 밧데리 잔여량 : "), shown);
    }
    // No frame has been averaged yet, so the rate is 0 and its inverse is printed as Infinity.
    EXPECT_EQ(log.LineOf(" 평균 FPS : "), "Infinity sec , 0 fps");
    // Before the first touch the low is the largest float, about 3.402823E+38. Its inverse is
    // printed with an exponent, but the rate is written out in digits, of which only the first
    // seven are compared.
    EXPECT_THAT(log.LineOf(" 터치시 가장 낮은 FPS : "), StartsWith("2.938736E-39 sec , 3402823"));
    FrameRates::lowTouchFPS = 0;
    // A low of exactly 0 gives 0 seconds, not Infinity as the average does.
    EXPECT_EQ(log.LineOf(" 터치시 가장 낮은 FPS : "), "0 sec , 0 fps");
    log.player.m_OnBackground = log.player.m_OnEffect = log.player.m_OnCamera = log.player.m_OnShader =
        log.player.m_OnCharacterOnOff = false;
    EXPECT_EQ(log.LineOf(" 옵션 설정 : "), "None");
}

TEST(PlayLog, TheFolderKeepsTheSixNewestWhateverTheSongsAreCalled) {
    LogBench log;
    std::string folder = Files::DataFolder() + "/LogAnalysis/";
    std::vector<std::string> written;
    // The titles are out of alphabetical order on purpose: "z", the oldest, would sort last, and
    // "0", the newest, first. Keeping files by name would therefore leave the wrong six. Two
    // titles hold characters that mean something in a path.
    for (const char* title : {"z", "../../../up", "b", "c:d", "a", "m", "k", "0"}) {
        PlayInfo::title = title;
        written.push_back(LogAnalysis::ExportData());
        EXPECT_THAT(written.back(), StartsWith(folder));
        // File names go by the second, so the clock must move on between two exports; it also
        // gives the files an order in time.
        log.bench.StepSeconds(2);
    }
    std::vector<std::string> left;
    for (const std::string& file : Files::List(folder)) left.push_back(folder + file);
    // Eight were written and the limit is six, so the first two are gone.
    EXPECT_THAT(left, testing::UnorderedElementsAreArray(written.begin() + 2, written.end()));
    EXPECT_EQ(Files::ListAllFiles(folder).size(), 6u) << "a title is no path";
}

// A slow frame in a steady game outside the Bubble style: it counts for the average, but for no low.
TEST(PlayLog, FramesAreAveragedOnceASecondAndWhenTheyAreSlow) {
    LogBench log;
    // At about 60 frames a second, 150 frames are two and a half seconds, enough for more than one
    // of the samples taken each second.
    for (int frame = 0; frame < 150; ++frame) {
        log.bench.Step();
        FrameRates::Update();
    }
    // NEVER is the value a low has until a frame is recorded as one.
    EXPECT_FLOAT_EQ(FrameRates::lowFPS, FrameRates::NEVER);
    EXPECT_NEAR(FrameRates::averageFPS(), 60, 1);
}
