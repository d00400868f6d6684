/*
 * Builds a bridge room whose number of rounds a test can choose, and plays it through the client's
 * interface. The constructor hooks the server's room table before anything launches. AnswerAll
 * then alternates between testing a condition, asking IsAsked whether a question is open, and
 * letting Answer touch in the number that the server's own game holds.
 */
#include "bridge_world.h"

#include "core/rules/game_mode.h"
#include "games/bridge/ingame_manager_rudeva_bridge.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "server/rooms/rooms.h"

// The base is told to start later whatever the caller wants, because makeGame has to be replaced
// before the launch. The caller's wish is honoured in the last line.
BridgeWorld::BridgeWorld(Options options, Start start, uint8_t mostRounds)
    : SongWorld(ForTheBridge(std::move(options)), Start::Later) {
    uint32_t mode = uint32_t(GAMEMODE::QUIZ_RUDEVABRIDGE);
    servers.Get<Local::Rooms>().Modes.at(mode).makeGame = [mostRounds](Local::Room& room) {
        auto game = std::make_shared<Local::BridgeGame>(room);
        game->mostRounds = mostRounds;
        return game;
    };
    if (start == Start::AtOnce) Launch();
}

SongWorld::Options BridgeWorld::ForTheBridge(Options options) {
    options.mode = GAMEMODE::QUIZ_RUDEVABRIDGE;
    return options;
}

int BridgeWorld::RoundShown() {
    Ref<InGameManager_RudevaBridge> game = InGameManager_RudevaBridge::instance();
    return game ? game->QuizCount : 0;
}

bool BridgeWorld::IsAsked(Bench& bench) {
    bool isAnswered = bench.Shows("Question/Answer") && !bench.Get<Label>("Question/Answer").Text().empty();
    // A box that is shown at a height of 600 or more doesn't count yet.
    return !isAnswered && bench.Shows("Question/Box") && !bench.Shows("Intro/Waiting") &&
           bench.PlaceOf("Question/Box").y < 600;
}

void BridgeWorld::Answer(SongWorld& world, const std::string& answer) {
    world.bench.Touch("Question/Box");
    world.bench.StepSeconds(0.5);
    for (char digit : answer) {
        for (Ref<SceneObject> key : world.bench.Find("Answers/Subjective/Keys").Children()) {
            bool fits = key->FindChild("Label")->Get<Label>()->Text() == std::string(1, digit);
            // A digit without an interactive key is passed over silently.
            if (!fits || !key->Get<Button>()->IsInteractive()) continue;
            world.bench.Touch(glm::vec2(Camera::ForLayer(key->Layer())->WorldToScreen(key->Position())));
            break;
        }
    }
    world.bench.Touch("Answers/Subjective/Accept");
    world.bench.StepSeconds(0.5);
}

bool BridgeWorld::AnswerAll(SongWorld& world, const std::function<bool()>& condition, double limit) {
    // The limit counts these quarter seconds alone: the full second that an Answer takes comes on
    // top.
    for (double passed = 0; passed < limit; passed += 0.25) {
        if (condition()) return true;
        if (IsAsked(world.bench)) {
            auto game = std::dynamic_pointer_cast<Local::BridgeGame>(world.Room().game);
            if (game) Answer(world, std::to_string(game->round.answer));
        }
        world.bench.StepSeconds(0.25);
    }
    return condition();
}
