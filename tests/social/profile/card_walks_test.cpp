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

TEST(CardWalk, OwnCardFromItsIntroductionToTheEmptiedGuestBook) {
    LobbyWorld world({.level = 3});
    Bench& bench = world.bench;
    uint32_t self = world.Account().uid, pal = Local::PenPal(world.servers, 0).uid;
    for (int i = 1; i <= 12; ++i)
        Books(world).Write(world.servers, self, std::array{self, pal, 0u}[size_t(i % 3)],
                           fmt::format("Note {} [b]", i));
    TouchAndWait(world, "NameTag");
    Settle(world);
    EXPECT_EQ(bench.Get<Label>("Who/Level").Text(), "Lv.3");
    bench.Look("social/profile/own");

    TouchAndWait(world, "Introduction/Edit");
    bench.Type("I love [Classic]");
    TouchAndWait(world, "Introduction/Edit");
    EXPECT_EQ(world.Own<Local::Card>().introduction, "I love ［Classic]");

    TouchAndWait(world, "Newest");
    bench.Look("social/profile/guest_book");
    auto pullUp = [&] {
        glm::vec2 list = bench.PlaceOf("Guest/List");
        for (int pull = 0; pull < 4; ++pull) bench.Drag(list - glm::vec2(0, 150), list + glm::vec2(0, 150));
        bench.StepSeconds(1);
    };
    pullUp();
    pullUp();
    EXPECT_TRUE(bench.Shows("Note 1 ［b]")) << "pulled beyond its end, the list reads the older page";

    TouchAndWait(world, "DeleteAll");
    TouchAndWait(world, "Popup_YesOrNo/Yes");
    EXPECT_TRUE(Books(world).boards[self].empty());
    TouchAndWait(world, "Tabs/Profile");
    EXPECT_TRUE(bench.Shows("Newest/Empty"));

    TouchAndWait(world, "Slide/Tabs/Close");
    EXPECT_FALSE(bench.Shows("CHARACTERINFO"));
    world.RestartServers();
    TouchAndWait(world, "NameTag");
    Settle(world);
    EXPECT_TRUE(bench.Shows("I love ［Classic]"));
}

TEST(CardWalk, ThreeDecorationsAreTriedOnBoughtAndWorn) {
    LobbyWorld world({.level = 2, .prepare = [](LobbyWorld& world) { world.Own<Local::Belongings>().cash = 1000; }});
    Bench& bench = world.bench;
    TouchAndWait(world, "NameTag");
    Settle(world);
    TouchAndWait(world, "Decorate");
    auto button = [&](const char* card) {
        return bench.Get<Sprite>(std::string("Window/Cards/") + card + "/Button").SpriteName();
    };
    EXPECT_EQ(button("One"), "cha_item_btn_equipped");
    EXPECT_TRUE(bench.Shows("Friendly Greeting"));

    // The pose that is sold at this level, in turn with the one that everybody has and the one for level 3.
    TouchAndWait(world, "Window/Next");
    bench.Look("social/profile/decorate_pose");
    EXPECT_EQ(button("Two"), "cha_item_btn_buynow");
    TouchAndWait(world, "Window/Cards/Two/Button");
    Settle(world);
    TouchAndWait(world, "BUYINGOPTION_COMMON/Window/Buy");
    Settle(world);
    EXPECT_EQ(button("Two"), "cha_item_btn_equip");
    TouchAndWait(world, "Window/Cards/Two/Button");
    EXPECT_EQ(button("Two"), "cha_item_btn_equipped");
    EXPECT_EQ(world.Own<Local::Card>().pose, 4u);
    TouchAndWait(world, "Window/Next");
    EXPECT_EQ(button("One"), "cha_item_btn_grade");
    TouchAndWait(world, "Window/Cards/One/Button");
    EXPECT_FALSE(bench.Shows("BUYINGOPTION_COMMON"));

    for (const char* kind : {"Skin", "Background"}) {
        TouchAndWait(world, std::string("Decorations/Window/") + kind);
        TouchAndWait(world, "Window/Next");
        Settle(world);
        bench.Look(fmt::format("social/profile/decorate_{}", kind));
    }
}

TEST(CardWalk, TheLookOfAPieceIsShownAndPutOn) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        world.Own<Local::Belongings>().Add(Local::ThingKind::PART, 4302);
        world.Own<Local::Belongings>().Add(Local::ThingKind::PART, 4402);
        world.Own<Local::Belongings>().Add(Local::ThingKind::PART, 4502);
    }});
    Bench& bench = world.bench;
    TouchAndWait(world, "NameTag");
    Settle(world);
    TouchAndWait(world, "Tabs/Collection");
    Settle(world);
    bench.Look("social/profile/collections");
}

TEST(CardWalk, TheWalletLeadsToWhereCoinsAreSpent) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        world.Own<Local::Belongings>().coins = {{10, 1234}, {14, 7}};
    }});
    Bench& bench = world.bench;
    TouchAndWait(world, "NameTag");
    Settle(world);
    TouchAndWait(world, "Tabs/Wallet");
    bench.Look("social/profile/wallet");
}

TEST(CardWalk, ANewNameTakesATicket) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) { world.Own<Local::Belongings>().beat = 5'000'000; }});
    Bench& bench = world.bench;
    TouchAndWait(world, "NameTag");
    Settle(world);
    TouchAndWait(world, "Option");
    Settle(world);
    bench.Look("social/profile/options");
    TouchAndWait(world, "Window/NickName");
    Settle(world);
    bench.Look("social/profile/ticket");
}

TEST(CardWalk, ANoteInAnothersGuestBookBringsALetter) {
    LobbyWorld world;
    Bench& bench = world.bench;
    GameAccount& bo = world.servers.AddAccount("phone-2", "Bo", GameAccount::MALE);
    world.servers.Of<Local::Card>(bo).introduction = "Ask me about [songs]";
    OpenCard(world, bo.uid);
    bench.Look("social/profile/anothers");
    TouchAndWait(world, "Tabs/Guest");
    EXPECT_FALSE(bench.Shows("Guest/DeleteAll"));
    for (auto [text, told] : {std::pair("  ", "Write something first."), std::pair("Hi [you]", "")}) {
        bench.Get<InputField>("Guest/Comment").SetValue(text);
        world.Touch("Guest/Send");
        if (*told) EXPECT_TRUE(world.Shows(told, 1));
    }
    bench.StepSeconds(0.5);
    EXPECT_TRUE(bench.Shows("Hi ［you]"));
    EXPECT_EQ(Books(world).boards[bo.uid].back().text, "Hi ［you]");
    EXPECT_THAT(world.servers.Of<Local::Mailbox>(bo).letters.back().text, testing::EndsWith("Hi ［you]"));
}

}  // namespace
