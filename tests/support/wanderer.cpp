/*
 * Lets a random player loose on the client and reports the first thing that goes wrong. RunSeeds
 * makes a wanderer for each seed; Run repeats the outing, which brings up a world and calls Roam,
 * until enough time has been roamed or m_fault is set. Each round of Roam looks for targets,
 * watches for faults, perhaps changes how the servers behave, and then acts. All of it ends up in
 * the diary, whose last steps are told with a fault or on a crash.
 */
#include "support/wanderer.h"

#include <csignal>

#include "app/scene_manager.h"
#include "core/screens/touch_ctrl.h"
#include "platform/device/chance.h"
#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"
#include "platform/ui/input_field.h"
#include "platform/ui/touch_box.h"
#include "support/controls.h"
#include "support/look.h"
#include "support/screen_places.h"

namespace {
namespace wandering {

constexpr uint32_t FIXED_SEEDS[] = {1, 2};
// Seconds of the client's time.
constexpr double SEED_LASTS = 120, LONGEST_STRAY = 20, LONGEST_WAIT = 60;

// Names that are fine, taken or too long, and what trips formats, markup, numbers and queries.
const std::string TEXTS[] = {"Luna", "Mika",        "a",     " ",    "루나",      "สวัสดี",    "0",
                             "-1",   "99999999999", "%s{0}", "[b]x", "'; --\"\\", "../../x", std::string(300, 'W')};

// Words for the diary, paired with what is handed to the server's Misbehave.
template <class How>
struct Mishap {
    const char* words;
    How how;
};
const Mishap<Trouble> GAME_MISHAPS[] = {{"silent", Trouble::Silent},
                                        {"late", Trouble::Delay},
                                        {"away", Trouble::Refuse},
                                        {"saying no", Trouble::Deny},
                                        {"repeating themselves", Trouble::Repeat}};
const Mishap<HttpTrouble> CONTENT_MISHAPS[] = {{"silent", {.isSilent = true}},
                                               {"late", {.seconds = 2}},
                                               {"refusing", {.status = 503}},
                                               {"breaking off", {.isCutOff = true}}};

// With these the client tells the truth about a content server that fails.
constexpr const char* FAILED_LOADS[] = {"can't be had", "Loading Failed", "has not opened within"};

// Claims to have opened the address, so a touch on a link goes on as usual without leaving the
// test.
class NoBrowser : public DeviceHost {
    bool OpenAddress(const std::string&) override { return true; }
};

double Now() {
    return Time::RealSinceStart();
}

constexpr int CRASHES[] = {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT};

// A client that crashes takes its wanderer with it, so the way there is told first.
class LastWords {
public:
    // A signal handler is given nothing but the signal, so the wanderer and the former handlers
    // are static. Only one of these may exist at a time, or the second would keep the first one's
    // handler as the former one.
    explicit LastWords(const Wanderer& wanderer) {
        s_wanderer = &wanderer;
        for (size_t i = 0; i < std::size(CRASHES); ++i) {
            struct sigaction tell {};
            tell.sa_handler = &Tell;
            sigaction(CRASHES[i], &tell, &s_former[i]);
        }
    }
    ~LastWords() { GiveBack(); }
    LastWords(const LastWords&) = delete;

private:
    static void GiveBack() {
        for (size_t i = 0; i < std::size(CRASHES); ++i) sigaction(CRASHES[i], &s_former[i], nullptr);
    }
    // The crash comes once more, for the system or a sanitizer. Nothing here may ask for memory.
    static void Tell(int signal) {
        // With the former handlers back in place, a bad memory access strikes again when this
        // returns, because the same instruction is run once more.
        GiveBack();
        std::fputs("The client crashes. The wanderer's last steps:\n", stderr);
        // LastSteps is a view into the diary and copies nothing, which keeps this loop free of
        // allocations.
        for (const std::string& step : s_wanderer->LastSteps()) {
            std::fputs("  ", stderr);
            std::fputs(step.c_str(), stderr);
            std::fputs("\n", stderr);
        }
        if (signal == SIGABRT) std::raise(signal);  // abort() does not come again
    }

    static inline const Wanderer* s_wanderer = nullptr;
    static inline struct sigaction s_former[std::size(CRASHES)];
};

}  // namespace wandering
}  // namespace

void Wanderer::RunSeeds(const std::string& name, const Outing& outing) {
    std::vector<uint32_t> seeds(std::begin(wandering::FIXED_SEEDS), std::end(wandering::FIXED_SEEDS));
    // A seed from the environment replaces the fixed ones, to repeat a single run. Text that isn't
    // a number makes stoul throw.
    if (const char* chosen = std::getenv("WANDER_SEED")) seeds = {uint32_t(std::stoul(chosen))};
    for (uint32_t seed : seeds) {
        std::string report = Wanderer(name, seed).Run(outing);
        // FAIL returns from the function, so the seeds after a failing one are not run.
        if (!report.empty()) FAIL() << report;
    }
}

std::span<const std::string> Wanderer::LastSteps() const {
    constexpr size_t TOLD = 25;
    // A diary of 10 steps is told whole; of 100, the last 25.
    return std::span(m_diary).last(std::min(m_diary.size(), TOLD));
}

std::string Wanderer::Run(const Outing& outing) {
    wandering::LastWords lastWords(*this);
    while (m_fault.empty() && m_roamed < wandering::SEED_LASTS) {
        // The client's own chance too, whatever has run before in this program.
        Chance::Shared().SetSeed(int(m_dice()));
        Chance::Cosmetic().SetSeed(int(m_dice()));
        double before = m_roamed;
        outing(*this);
        // An outing that adds no time has never really roamed. Without this check the loop would
        // try it again without end.
        if (m_fault.empty() && (testing::Test::HasFailure() || m_roamed == before))
            m_fault = "the way to the scene, or the client's end, has failed";
    }
    if (m_fault.empty()) return "";
    std::string report = "The wanderer's last steps:\n";
    for (const std::string& step : LastSteps()) report += "  " + step + "\n";
    return report + fmt::format(
                        "Then {0}.\nSee run/screens/wanderer/{1}.png; again with WANDER_SEED={2} and "
                        "--gtest_filter=Wanderer.{1}",
                        m_fault, m_name, m_seed);
}

// Roams the world until it is time for a new outing or a fault is found. The caller keeps the
// world, and m_world points to it only during this call.
void Wanderer::Roam(LoginWorld& world) {
    using namespace wandering;
    m_world = &world;
    Device::Use(std::make_unique<NoBrowser>());
    // The scene where the roaming begins is home; being away from it for too long ends the outing.
    const SCENE home = SceneManager::NowScene();
    // Only errors logged after this point count against the wanderer.
    const int errors = Phone().UnexpectedErrors();
    double lastAtHome = m_lastTouchable = Now();
    m_isTroubled = false;
    m_weatherEnds = Now() + Below(30);
    Note("comes to the scene");
    while (m_fault.empty()) {
        if (SceneManager::NowScene() == home) lastAtHome = Now();
        std::vector<Target> targets = Targets();
        Watch(!targets.empty());
        // It never leaves during a wait, which may be one without an end.
        if (!targets.empty() && (m_roamed >= SEED_LASTS || Now() - lastAtHome > LONGEST_STRAY)) break;
        if (!m_fault.empty()) break;
        double start = Now();
        if (Now() >= m_weatherEnds) ChangeWeather();
        Act(targets);
        // One act counts for 5 s at most. Otherwise a phone put away for 600 s would use up the
        // 120 s of a seed at once.
        m_roamed += std::min(Now() - start, 5.0);
        if (Phone().UnexpectedErrors() > errors) m_fault = "an error was logged";
        if (m_fault.empty() && Device::IsQuitting()) StartAgain();
    }
    // The picture is taken here, while the world that the fault happened in still exists.
    if (!m_fault.empty()) SaveScreen(Phone().Picture(), "wanderer/" + m_name);
    m_world = nullptr;
}

void Wanderer::Watch(bool canTouch) {
    if (canTouch) m_lastTouchable = wandering::Now();
    // The servers' own patience is added, as the client may rightly wait that long for an answer
    // that doesn't come.
    if (wandering::Now() - m_lastTouchable > wandering::LONGEST_WAIT + ServerHabits::PATIENCE)
        m_fault = "nothing took a touch for a minute";
    // What the wanderer typed may be shown anywhere.
    for (const std::string& fault : GlanceForFaults())
        if (fault.find("s{0}") == fault.npos) m_fault = "it saw " + fault;
}

std::vector<Wanderer::Target> Wanderer::Targets() {
    std::vector<Target> targets;
    // While touches are shut off there are no targets, and the time counts as waiting.
    if (!TouchCtrl::IsOpen()) return targets;
    // A box is a target only if its control works and some place on the screen reaches it.
    for (Ref<TouchBox> box : Controls::All())
        if (Controls::Works(box->Object()))
            if (std::optional<glm::vec2> place = ScreenPlaces::WhereToTouch(*box)) targets.push_back({box, *place});
    return targets;
}

// Of two, the one that it knows less: so it gets to the end of long ways too.
const Wanderer::Target& Wanderer::Choose(std::span<const Target> targets) {
    const Target& first = targets[Below(int(targets.size()))];
    const Target& second = targets[Below(int(targets.size()))];
    // Touches are counted by path, so a control that is built anew keeps its count. If the first
    // has 3 touches and the second 1, the second is chosen and now has 2. On a tie the first wins,
    // also when both draws hit the same target.
    int &firstCount = m_touches[first.box->Object().Path()], &secondCount = m_touches[second.box->Object().Path()];
    bool isFirst = firstCount <= secondCount;
    ++(isFirst ? firstCount : secondCount);
    return isFirst ? first : second;
}

glm::vec2 Wanderer::Anywhere() {
    int x = Below(ScreenSize().x);
    return {x, Below(ScreenSize().y)};
}

void Wanderer::Note(const std::string& what) {
    // m_roamed grows only after an act, so all notes of one act bear the same time.
    m_diary.push_back(fmt::format("{:6.1f} s, {}: {}", m_roamed, EnumName(SceneManager::NowScene()), what));
}

// ---- What a player does

void Wanderer::Act(std::span<const Target> targets) {
    // One roll picks the act, and the limits below split it up: 0 to 7 presses back, 8 to 13 drags
    // from anywhere, and so on, up to 47 to 99 for a plain tap, the most frequent act.
    int chance = Below(100);
    // Without targets the rolls from 20 on end here. The branches that call Choose, which needs at
    // least one target, are therefore never reached with none.
    if (targets.empty() && chance >= 20) return Phone().Step(20);  // mostly it waits, too
    // A selected input field gets text half of the time, whatever the roll was.
    if (InputField::Selection() && Below(2)) {
        Type();
    } else if (chance < 8) {
        PressBack();
    } else if (chance < 14) {
        Drag(Anywhere());
    } else if (chance < 20) {
        glm::vec2 place = Anywhere();
        Note(fmt::format("taps at {}, {}", place.x, place.y));
        Phone().Touch(place);
    } else if (chance < 21) {
        PutPhoneAway();
    } else if (const Target& target = Choose(targets); chance < 27) {
        Drag(target.place);
    } else if (chance < 30) {
        Hold(target);
    } else if (chance < 37) {
        TapTwo(target, Choose(targets));
    } else if (chance < 47) {
        TapTwice(target);
    } else {
        Tap(target);
    }
    // Pauses from one frame to ninety let the next act fall both into the middle of a change and
    // after it.
    Phone().Step(OneOf({1, 1, 5, 10, 20, 20, 40, 90}));
}

void Wanderer::Tap(const Target& target) {
    Note("taps " + target.box->Object().Path());
    Phone().Touch(target.place);
}

void Wanderer::TapTwice(const Target& target) {
    Note("taps twice " + target.box->Object().Path());
    Phone().Touch(target.place);
    Phone().Touch(target.place);
}

// Both fingers are lifted within one frame.
void Wanderer::TapTwo(const Target& first, const Target& second) {
    Note(fmt::format("taps {} and {} at once", first.box->Object().Path(), second.box->Object().Path()));
    Phone().Press(first.place, 0);
    Phone().Press(second.place, 1);
    // Pushed to the window directly, with no step of the phone before the second finger's release.
    Window::Current()->Push(InputEvent::Touch(0, TouchPhase::Ended, first.place));
    Phone().Release(second.place, 1);
}

void Wanderer::Hold(const Target& target) {
    Note("holds " + target.box->Object().Path());
    // The finger stays down for a second before it is lifted at the same place.
    Phone().Press(target.place);
    Phone().StepSeconds(1);
    Phone().Release(target.place);
}

void Wanderer::Drag(glm::vec2 from) {
    glm::vec2 to = Anywhere();
    Note(fmt::format("drags from {:.0f}, {:.0f} to {}, {}", from.x, from.y, to.x, to.y));
    Phone().Drag(from, to, OneOf({0.05, 0.3}));
}

void Wanderer::Type() {
    const std::string& text = OneOf(wandering::TEXTS);
    // None is listed twice, so about half of the texts are followed by no key.
    Key key = OneOf({Key::None, Key::None, Key::Return, Key::Backspace});
    // The diary shows 20 characters at most, which keeps the text of 300 letters short.
    Note(fmt::format("types \"{:.20}\", then {}", text, EnumName(key)));
    Phone().Type(text);
    if (key != Key::None) Phone().PressKey(key);
}

void Wanderer::PressBack() {
    Note("presses back");
    Phone().PressKey(Key::Escape);
}

void Wanderer::PutPhoneAway() {
    int seconds = OneOf({3, 600});
    Note(fmt::format("puts the phone away for {} s", seconds));
    // Like a client in the background: it is paused, its settings are saved, the clock jumps
    // ahead, and it resumes.
    Engine::SetPaused(true);
    Settings::SaveForGood();
    Time::Advance(seconds);
    Engine::SetPaused(false);
    // The time away is no wait of the client's. Without this, 600 s would look like a screen that
    // took no touch.
    m_lastTouchable = wandering::Now();
}

void Wanderer::StartAgain() {
    Note("starts the client again, which has quit");
    m_world->Quit();
    // The device is reset between the old client's end and the new one's start, so the host
    // without a browser has to be put in again.
    Device::Reset();
    Device::Use(std::make_unique<wandering::NoBrowser>());
    m_world->Start();
    // The wait for something to touch starts afresh with the new client.
    m_lastTouchable = wandering::Now();
}

// ---- What the servers do

void Wanderer::ChangeWeather() {
    // Roam begins with servers that are well, so the first change brings trouble, and from then on
    // the two take turns. Trouble lasts 1 to 25 s, the calm between 5 and 30 s.
    m_isTroubled = !m_isTroubled;
    m_weatherEnds = wandering::Now() + (m_isTroubled ? OneOf({1, 3, 8, 25}) : OneOf({5, 15, 30}));
    if (m_isTroubled) return Misbehave();
    Note("the servers are well again");
    // Both kinds of servers are set right, as it isn't kept which of them was in trouble.
    m_world->servers.Misbehave(Trouble::None);
    m_world->content->Behave();
}

void Wanderer::Misbehave() {
    // One time in four it is the content server, otherwise the game's servers.
    if (Below(4) == 0) {
        const auto& mishap = OneOf(wandering::CONTENT_MISHAPS);
        Note(fmt::format("the content server is {}", mishap.words));
        // A failing content server makes the client log these errors. They are allowed beforehand,
        // or Roam would take them for a fault.
        for (const char* part : wandering::FAILED_LOADS) Phone().AllowErrors(part);
        return m_world->content->Misbehave("", mishap.how);
    }
    const auto& mishap = OneOf(wandering::GAME_MISHAPS);
    // Only lateness takes a delay; for the other mishaps it is 0, and the diary then leaves it
    // out.
    int delay = mishap.how == Trouble::Delay ? OneOf({1, 4, 20}) : 0;
    Note(fmt::format("the game's servers are {}{}", mishap.words, delay ? fmt::format(" by {} s", delay) : ""));
    m_world->servers.Misbehave(mishap.how, delay);
}
