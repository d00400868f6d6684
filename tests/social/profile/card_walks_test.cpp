#include <gmock/gmock.h>

#include "core/screens/ui_manager.h"
#include "net/request/net_loading.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "server/items/belongings.h"
#include "server/rooms/badges.h"
#include "server/social/cards.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "social/profile/character_info_ui.h"
#include "social/profile/character_infomation.h"
#include "support/lobby_world.h"

using Local::GuestBooks;

namespace {

void Settle(LobbyWorld& world) {
    world.bench.StepSeconds(1);
}

void TouchAndWait(LobbyWorld& world, const std::string& what) {
    world.Touch(what);
    world.bench.StepSeconds(0.5);
}

void OpenCard(LobbyWorld& world, uint32_t uid) {
    CharacterInfo_UI::Inst()->Open(uid);
    world.bench.StepUntil([] { return CharacterInfo_UI::Inst()->IsOpen(); });
    Settle(world);
}

GuestBooks& Books(LobbyWorld& world) {
    return world.servers.Shared<GuestBooks>();
}

TEST(CardWalk, OwnCardFromItsIntroductionToTheGuestBook) {
    LobbyWorld world({.level = 3});
    Bench& bench = world.bench;
    uint32_t self = world.Account().uid;
    for (int i = 1; i <= 12; ++i)
        Books(world).Write(world.servers, self, i % 3 == 0 ? 0 : i % 3 == 1 ? self : Local::PenPal(world.servers, 0).uid,
                           fmt::format("Note {} [b]", i));
    TouchAndWait(world, "NameTag");
    Settle(world);
    bench.Look("social/profile/own");
    EXPECT_EQ(bench.Get<Label>("Who/Level").Text(), "Lv.3");

    TouchAndWait(world, "Introduction/Edit");
    bench.Type("I love [Classic]");
    TouchAndWait(world, "Introduction/Edit");
    EXPECT_EQ(world.Own<Local::Card>().introduction, "I love ［Classic]");

    TouchAndWait(world, "Newest");
    bench.Look("social/profile/guest_book");
    EXPECT_TRUE(bench.Shows("Note 3 ［b]"));
}

TEST(CardWalk, AnothersCard) {
    LobbyWorld world;
    GameAccount& pal = Local::PenPal(world.servers, 0);
    OpenCard(world, pal.uid);
    world.bench.Look("social/profile/anothers");
}

}  // namespace
