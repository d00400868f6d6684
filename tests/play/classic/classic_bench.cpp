/*
 * Sets up the classic loop for tests without a room or servers. A chart goes into the shared data
 * tables first, then the screens and the loop are created, and a start time sent through the
 * EventHub lets the music begin. From there the bench steps the loop's clock, sends keys and reads
 * sprites.
 */
#include "classic_bench.h"

#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/time/time_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/ui/sprite.h"
#include "play/classic/classic_scoring.h"

REFLECT(WatchedLoop, InGameManager_Classic)

// There are neither avatars nor requests to wait for.
Routine WatchedLoop::Load() {
    co_await LoadSong();
}

void WatchedLoop::SendEndRequest() {
    InGameManager_Classic::SendEndRequest();
    ++endRequests;
}

ClassicBench::ClassicBench(Bench::Options screen) : LoopBench(GAMEMODE::INDIVIDUAL_CLASSIC, screen) {}

void ClassicBench::SetChart(const std::vector<Slots>& missions) {
    auto chart = std::make_shared<Keynote_Classic>(
        Keynote_Classic{.Count = int(missions.size()), .ID = SONG, .BPM = 120, .StartDelay = 4});
    auto addRow = [](Slots::const_iterator first) {
        // Ids grow with the table: an empty one gives 100, then 101. Rows from earlier charts
        // stay, so each new row gets a higher id.
        int id = 100 + int(BinaryDataReader::dicMissionTable.size());
        BinaryDataReader::dicMissionTable[id] = Slots(first, first + CLASSIC_PLACES);
        return id;
    };
    for (const Slots& slots : missions) {
        chart->Length.push_back(16);
        chart->KeyPatternID.push_back(2);
        chart->MissionID1.push_back(addRow(slots.begin()));
        // Eight slots fill two rows of the table; with four there is no second row, which the id 0
        // stands for.
        chart->MissionID2.push_back(slots.size() == CLASSIC_SLOTS ? addRow(slots.begin() + CLASSIC_PLACES) : 0);
    }
    BinaryDataReader::dicKeynote_Classic[SONG] = chart;
}

WatchedLoop& ClassicBench::Create() {
    using enum UITYPE;
    Load({WOW_EFFECT1, CLASSIC_COMBO, CLASSIC_JUDGEEFFECT, CLASSIC_KEYNOTEBAR, CLASSIC_INPUT, FEVER_EFFECT});
    loop = Scene::Create("Classic_Manager").Add<WatchedLoop>();
    return *loop;
}

void ClassicBench::NameStart(double secondsAhead) {
    DateTime start = TimeManager::GetDateTime() + TimeSpan::FromSeconds(secondsAhead);
    // The milliseconds matter: without them the start could be almost a second off.
    EventHub::NotifyLatency(start.ToString("yyyy-MM-dd HH:mm:ss.fff"));
}

WatchedLoop& ClassicBench::Start(const std::vector<Slots>& missions) {
    // The chart has to be in the table before the loop is created and loads its song.
    SetChart(missions);
    Create();
    NameStart(1);
    bench.StepUntil([this] { return !loop->m_NowLoading; });
    return *loop;
}

void ClassicBench::StepTo(double playLength) {
    bench.StepUntil([&] { return loop->PlayLength() >= playLength; }, 200);
}

void ClassicBench::Press(INGAMECTRL_CLASSIC button) {
    bench.PressKey(button == INGAMECTRL_CLASSIC::LEFT ? Key::Left : Key::Right);
}

void ClassicBench::PressRightKey(const KeyPattern_Classic& pattern, int key) {
    // A key outside the pattern, or one without a button, throws here instead of pressing a wrong
    // key.
    Press(ClassicScoring::ButtonFor(pattern.Key.at(key)).value());
}

std::string ClassicBench::SpriteOf(std::string_view path) {
    // The first part is searched at any depth, the rest below it: "A/B/C" finds A, then its child
    // "B/C". Without a slash the whole path is the first part.
    Ref<SceneObject> screen = UIManager::Inst()->UIRoot().FindDeep(path.substr(0, path.find('/')));
    if (size_t slash = path.find('/'); slash != path.npos) screen = screen->FindChild(path.substr(slash + 1));
    Ref<Sprite> sprite = screen->Get<Sprite>();
    return sprite->IsVisible() ? sprite->SpriteName() : "";
}
