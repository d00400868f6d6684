/*
 * Plays the first 30 seconds of a song with six players and samples where their name plates and
 * the song board fall on the screen. Both are projected to screen rectangles, each through its own
 * camera, and the overlaps are counted over all samples.
 */
#include <gtest/gtest.h>

#include "avatar/tags/char_name_tag.h"
#include "core/rules/game_mode.h"
#include "platform/render/camera.h"
#include "platform/ui/sprite.h"
#include "server/social/fam_office.h"
#include "support/song_world.h"

static Rect OnScreen(const Sprite& sprite, const Camera& camera) {
    auto corners = sprite.WorldCorners();
    glm::vec2 low(camera.WorldToScreen(corners[0])), high(camera.WorldToScreen(corners[2]));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// With their fam's name below, six names have no room beside each other.
static void JoinOneFam(RoomWorld& world) {
    Local::Fam& fam = world.servers.Shared<Local::Fams>().all.emplace_back(
        Local::Fam{.uid = 7, .name = "MidnightOwls", .masterUid = world.Account().uid, .founded = world.servers.Now()});
    for (Local::Member* member : world.Room().Players())
        world.servers.Get<Local::FamOffice>().Join(member->account, fam);
}

// Gives the shared area as a part of the smaller rectangle. Two 100 by 20 plates shifted by 50
// share 50 * 20 of 2000, so 0.5. Clamping each side to 0 keeps two negative gaps from multiplying
// into a positive area.
static float Overlap(const Rect& a, const Rect& b) {
    float width = std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x);
    float height = std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y);
    return std::max(width, 0.f) * std::max(height, 0.f) / std::min(a.width * a.height, b.width * b.height);
}

class NamesOnStage : public testing::TestWithParam<bool> {};
INSTANTIATE_TEST_SUITE_P(OfTheMasterAndAGuest, NamesOnStage, testing::Bool());

TEST_P(NamesOnStage, LieUnderNoBoardAndHideNoneHoweverManyThereAre) {
    SongWorld world({.computers = 5,
                     .mode = GAMEMODE::INDIVIDUAL_CLASSIC,
                     .isMaster = GetParam(),  // who has the first place
                     .beforeScene = JoinOneFam,
                     .player = {.name = "Wilhelminadances"}});
    const Sprite& board = world.bench.Get<Sprite>("CLASSIC_MUSICINFO/Song");
    int seen = 0, covered = 0, hidden = 0;
    for (; SongWorld::PlayLength() < 30; world.bench.Step(6)) {
        Rect plate = OnScreen(board, *Camera::ForLayer(board.Object().Layer()));
        std::vector<Rect> names;
        for (const Ref<CharNameTag>& tag : Scene::FindAll<CharNameTag>()) {
            Rect name = OnScreen(*tag->Object().FindDeep("NamePlate")->Get<Sprite>(), *Camera::Main());
            bool isBeside = name.x + name.width < plate.x || plate.x + plate.width < name.x;
            // The top quarter of a name may reach under the board. With y 80 and height 20 the
            // tested edge is 95, so a board starting at 90 covers the name and one starting at 96
            // does not.
            covered += !isBeside && name.y + name.height * 0.75f > plate.y;
            // Only names already met in this sample are compared, so a pair is counted once.
            hidden += std::ranges::any_of(names, [&](const Rect& other) { return Overlap(name, other) > 0.4f; });
            names.push_back(name);
            ++seen;
        }
    }
    // Without enough samples the one percent limits below would mean little.
    EXPECT_GT(seen, 500);
    EXPECT_LT(covered, seen / 100) << "while the camera moves";
    EXPECT_LT(hidden, seen / 100);
}
