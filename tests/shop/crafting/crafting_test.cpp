/*
 * Makes, gives away and previews things from blueprints, and checks materials, mail, money and
 * rest on the server's side. CraftWorld starts in the lobby with blueprints and materials; a test
 * opens a blueprint, picks a result and answers the question, after which the server decides and
 * the popup closes into the list. A made thing comes by mail, and some patterns then rest until
 * time passes or beat is paid. One test skips the screens and sends requests straight to the
 * server, to see that the rules hold there too.
 */
#include <gmock/gmock-matchers.h>

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "net/request/net_loading.h"
#include "platform/device/settings.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "requests/shop/net_component_create_item.h"
#include "server/shop/smithy.h"
#include "server/social/friends.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "shop/shop_world.h"
#include "support/wanderer.h"

using namespace Local::ThingKind;
using Local::Smithy;
using testing::ElementsAre;
using testing::Pair;

namespace {

// These number the blueprints, not what they make: blueprint 1 yields item 4302, and 4 yields
// 2010.
constexpr uint32_t SHIRT = 1, BAG = 3, WINGS = 4, HIS_COSTUME = 5, SHOES = 6;  // blueprints
constexpr uint32_t THREAD = 1, CLOTH = 2, LEATHER = 4;

// Luna in the lobby, with blueprints and what some of them take.
class CraftWorld : public LobbyWorld {
public:
    // The default covers the recipes made below: the shirt takes 3 thread and 2 cloth, the bag 4
    // leather.
    explicit CraftWorld(std::map<uint32_t, uint32_t> materials = {{THREAD, 20}, {CLOTH, 9}, {LEATHER, 4}})
        : LobbyWorld({.prepare = [&](LobbyWorld& world) {
              auto& own = world.Own<Local::Belongings>();
              for (uint32_t blueprint : {SHIRT, BAG, WINGS, HIS_COSTUME, SHOES}) own.Add(BLUEPRINT, blueprint);
              for (auto [id, count] : materials) own.Add(MATERIAL, id, count);
              // Jasper exists as a player but is no friend, so he can be given things by name yet
              // isn't among the friends below.
              Local::PenPal(world.servers, 1);                                                // Jasper
              world.Own<Local::Relations>().friends = {Local::PenPal(world.servers, 0).uid};  // Marigold
          }}) {}

    // Expects the lobby, where the blueprint button is. A failed ASSERT leaves only this method,
    // and the test goes on.
    void OpenBlueprint(const std::string& name) {
        Touch("BlueprintButton");
        ASSERT_TRUE(Shows("BLUEPRINT_MANAGER"));
        Touch(name);
        ASSERT_TRUE(Shows("What you need"));
        bench.Step(10);
    }
    void Pick(int result) { bench.Touch(fmt::format("Results/View/Slots/{}/Icon", result)); }
    bool Says(TextEnum text) { return Shows(TextManager::GetText(text), 5); }
    // Waits for the popup to be unloaded rather than hidden, with a longer limit than usual
    // because the closing show has to play out first.
    bool IsOver() {
        return bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::BLUEPRINT_POPUP); }, 200);
    }
    // A material that is used up may have no record left, which counts as 0.
    uint32_t CountOf(uint32_t material) {
        const Local::OwnedThing* owned = Own<Local::Belongings>().Find(MATERIAL, material);
        return owned ? owned->count : 0;
    }
    // The blueprint must be owned, since the result of Find is used unchecked.
    const Local::OwnedThing& Print(uint32_t id) { return *Own<Local::Belongings>().Find(BLUEPRINT, id); }
    std::vector<std::pair<std::string, uint32_t>> Mailed() {
        std::vector<std::pair<std::string, uint32_t>> things;
        for (const Local::Letter& letter : Own<Local::Mailbox>().letters) things.emplace_back(letter.sender, letter.id);
        return things;
    }
};

}  // namespace

TEST(Crafting, AShirtIsHammeredAndItsPatternPaidToBeReadyAgain) {
    CraftWorld world;
    Bench& bench = world.bench;
    world.Touch("BlueprintButton");
    ASSERT_TRUE(world.Shows("BLUEPRINT_MANAGER"));
    bench.Look("shop/crafting/list");
    world.Touch("Striped Shirt Blueprint");
    ASSERT_TRUE(world.Shows("What you need"));
    EXPECT_FALSE(bench.Shows("BLUEPRINT_MANAGER"));
    bench.Look("shop/crafting/blueprint", {"Shade"});

    // Nothing has been picked yet, so Make answers with a message instead of the question.
    bench.Touch("Window/Make");
    EXPECT_TRUE(world.Says(TextEnum::Blueprint_Error_NotSelect));
    bench.Touch("Materials/View/Slots/1/Icon");
    EXPECT_TRUE(bench.Shows("Soft and easy to sew."));
    bench.Touch("Materials/View/Slots/1/Icon");
    EXPECT_FALSE(bench.Shows("Soft and easy to sew."));
    world.Pick(0);
    bench.StepSeconds(3);
    bench.Look("shop/crafting/chosen", {"Shade"});
    bench.Touch("Window/Make");
    EXPECT_TRUE(world.Shows("Make Striped Shirt?"));
    bench.Look("shop/crafting/question");
    bench.Touch("Answers/Yes");
    ASSERT_TRUE(world.Shows("재료 확인 중"));
    // Taken while the hammering has the music turned down, to be compared once the popup is gone.
    float volume = SoundManager::Inst()->BGMVolume();
    for (int i = 0; i < 60; ++i) {
        bench.Touch("Work/Smelt");
        if (i == 20) bench.Look("shop/crafting/hammering");
    }
    // Sixty blows don't finish the work, and Escape can't cut it short. The cloth is still at 9
    // because nothing is paid before the last blow.
    bench.PressKey(Key::Escape);
    EXPECT_EQ(world.CountOf(CLOTH), 9u) << "the show comes first";
    while (bench.Shows("Work/Smelt")) bench.Touch("Work/Smelt");
    ASSERT_TRUE(world.Shows("Congratulations"));
    bench.StepSeconds(1.5);
    bench.Look("shop/crafting/made");
    EXPECT_TRUE(world.IsOver());
    // 20 less 3 thread and 9 less 2 cloth.
    EXPECT_EQ(std::pair(world.CountOf(THREAD), world.CountOf(CLOTH)), std::pair(17u, 7u));
    EXPECT_THAT(world.Mailed(), ElementsAre(Pair("The Tailor", 4302)));
    bench.StepSeconds(2);
    EXPECT_GT(SoundManager::Inst()->BGMVolume(), volume);
    ASSERT_TRUE(world.Shows("BLUEPRINT_MANAGER"));
    bench.Look("shop/crafting/list_resting");

    world.RestartServers();
    world.OpenBlueprint("Striped Shirt Blueprint");
    // The rest is kept by the server, so after a restart the blueprint still offers waiting in
    // place of Make.
    EXPECT_FALSE(bench.Shows("Window/Make"));
    EXPECT_EQ(bench.Get<Label>("Waiting/Time").Text(), "1 h 0 min");
    bench.Look("shop/crafting/resting", {"Shade"});
    bench.Touch("Waiting/Skip");
    bench.Look("shop/crafting/pay_off");
    bench.Touch("Reset/Window/Yes");
    EXPECT_TRUE(world.Shows("Window/Make"));
    // Skipping the rest costs 100 of 3000 beat. Server and client are both asked, since the client
    // keeps its own sum.
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 2900u);
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), 2900);
    // Escape goes back one screen at a time: from the blueprint to the list, then to the lobby.
    bench.PressKey(Key::Escape);
    EXPECT_TRUE(world.Shows("BLUEPRINT_MANAGER"));
    bench.PressKey(Key::Escape);
    EXPECT_TRUE(bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::BLUEPRINT_MANAGER); }));
    EXPECT_TRUE(world.IsInLobby());
}

TEST(Crafting, APaidPatternIsReadyHoweverLateTheAnswer) {
    CraftWorld world;
    // In steps of 100 nanoseconds, 18,000,000,000 is 1800 seconds.
    constexpr int64_t HALF_AN_HOUR = 18'000'000'000;
    world.Own<Local::Belongings>().Find(BLUEPRINT, SHIRT)->restsUntil =
        Local::DateText(world.servers.Now() + HALF_AN_HOUR);
    // The rest was written into the server's record, and the client learns of it by logging in
    // again.
    world.RestartServers();
    world.OpenBlueprint("Striped Shirt Blueprint");
    world.bench.Touch("Waiting/Skip");
    // Set only now, so that the log-in and the opening of the blueprint aren't slowed, just the
    // answer to the payment.
    world.servers.Misbehave(Trouble::Delay, 18);
    world.bench.Touch("Reset/Window/Yes");
    world.bench.StepSeconds(5);
    world.servers.Misbehave(Trouble::None);
    // Makes sure that the server has taken the money before asking whether the client noticed.
    // With half an hour left the price is the same 100 as for the full hour.
    ASSERT_EQ(world.Own<Local::Belongings>().beat, 2900u);
    EXPECT_TRUE(world.Shows("Window/Make"));
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), 2900);
}

TEST(Crafting, AGiftGoesToTheTickedFriendWithoutTheShow) {
    CraftWorld world;
    Bench& bench = world.bench;
    // Turns the hammering off, so Yes leads straight to the result.
    PlayerInfo::Inst()->m_CreateView = false;
    world.OpenBlueprint("Music Bag Blueprint");
    EXPECT_FALSE(bench.Shows("Choice/Gender")) << "a bag fits everybody";
    world.Pick(0);
    bench.Touch("Window/Give");
    bench.Touch("Answers/Yes");
    // A gift without a name is turned down and the question stays open, so the name can still be
    // filled in.
    EXPECT_TRUE(world.Says(TextEnum::Friend_ADD_Error_NameEmpty));
    for (const char* touched : {"Contacts/Toggle", "Sheet/Friends", "Marigold"}) world.Touch(touched);
    EXPECT_EQ(bench.Get<Label>("Sheet/Count").Text(), "1 / 1");
    // Ticking a friend in the sheet writes the name into the field that typing would fill.
    EXPECT_EQ(bench.Get<InputField>("Question/Name").Value(), "Marigold");
    bench.StepSeconds(3);
    bench.Look("shop/crafting/gift");
    bench.Touch("Answers/Yes");
    ASSERT_TRUE(world.Shows("Congratulations"));
    EXPECT_FALSE(bench.Shows("Work/Smelt"));
    EXPECT_TRUE(world.IsOver());
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Success_SendItem, "Marigold", "Music Bag")));
    EXPECT_EQ(world.CountOf(LEATHER), 0u);
    EXPECT_EQ(world.Print(BAG).restsUntil, "") << "it needs no rest";
    // The sheet remembers which tab was opened last, and the receiver joins the names used lately.
    EXPECT_EQ(Settings::GetInt("ConnectionsTap"), 1);
    EXPECT_EQ(PlayerInfo::Inst()->GetLastConnectUserList(), std::vector<std::string>{"Marigold"});
    EXPECT_TRUE(bench.StepUntil([&] { return !world.Mailed().empty(); })) << "her thanks";
}

TEST(Crafting, ClothesOfTheOtherGenderAreOnlyForOthers) {
    CraftWorld world;
    Bench& bench = world.bench;
    world.OpenBlueprint("Striped Shirt Blueprint");
    EXPECT_TRUE(bench.Shows("Results/View/Slots/2")) << "girl, kid, idol";
    world.Pick(0);
    // Changing the gender shows other results, so an earlier pick must not carry over to them.
    bench.Touch("Choice/Gender");
    bench.Touch("Window/Make");
    EXPECT_TRUE(world.Says(TextEnum::Blueprint_Error_NotSelect)) << "the choice is gone";
    world.Pick(0);
    bench.Touch("Window/Make");
    bench.Touch("Answers/Yes");
    // With the choice switched, the shirt no longer fits the player, who can't make it for
    // herself.
    EXPECT_TRUE(world.Says(TextEnum::Blueprint_Error_Gender));
    for (auto [receiver, text] :
         {std::pair("Marigold", TextEnum::Blueprint_Error_Gender), {"Nobody", TextEnum::User_Error_NotFind}}) {
        // Marigold's refusal uses the same words as the one before, so the old message has to go
        // first.
        bench.StepSeconds(4);
        bench.Touch("Window/Give");
        bench.Get<InputField>("Question/Name").SetValue(receiver);
        bench.Touch("Answers/Yes");
        EXPECT_TRUE(world.Says(text)) << receiver;
        // A refusal must also lift the loading screen, or the next tap would not get through.
        EXPECT_FALSE(NetLoading::m_isNowLoading);
    }
    bench.StepSeconds(4);
    bench.PressKey(Key::Escape);
    world.Touch("Window/Magic");
    world.Touch("Secret Costume for Him");
    ASSERT_TRUE(world.Shows("Bear Costume"));
    EXPECT_FALSE(bench.Shows("Choice/Gender")) << "a secret one is for one gender";
}

TEST(Crafting, ARefusalOrSilenceEndsInTheListWithNothingLost) {
    for (bool isSilent : {false, true}) {
        CraftWorld world;
        PlayerInfo::Inst()->m_CreateView = false;
        world.OpenBlueprint("Striped Shirt Blueprint");
        world.Pick(0);
        world.bench.Touch("Window/Make");
        // Takes the place of the smith's own handler. There are materials enough, so the client
        // sees nothing wrong and the refusal, or the silence, can come only from the server.
        world.servers.Game.On(376, [=](ServerSession& session, BodyReader) {
            constexpr uint8_t ANY_KIND = 2;
            if (!isSilent) session.Send(377, BodyWriter().U8(ANY_KIND).U8(Smithy::TOO_FEW_MATERIALS));
        });
        world.bench.Touch("Answers/Yes");
        // Without an answer the client gives up by itself and blames the network.
        EXPECT_TRUE(world.Shows(
            TextManager::GetText(isSilent ? TextEnum::Network_Slowness : TextEnum::Blueprint_Error_NotEnoughMaterial)));
        EXPECT_TRUE(world.IsOver());
        EXPECT_TRUE(world.Shows("BLUEPRINT_MANAGER"));
        EXPECT_FALSE(NetLoading::m_isNowLoading);
    }
}

TEST(Crafting, WithTooFewMaterialsNothingIsMade) {
    // Exactly enough thread but one cloth too few, so the one shortage alone must hold back the
    // question.
    CraftWorld world({{THREAD, 3}, {CLOTH, 1}});
    Bench& bench = world.bench;
    world.OpenBlueprint("Striped Shirt Blueprint");
    EXPECT_EQ(bench.Get<Label>("Materials/View/Slots/0/Count").Text(), "3 / 3");
    EXPECT_EQ(bench.Get<Label>("Materials/View/Slots/1/Count").Text(), "1 / 2");
    world.Pick(0);
    bench.Touch("Window/Make");
    EXPECT_FALSE(bench.Shows("Make Striped Shirt?"));
    bench.Look("shop/crafting/too_few", {"Shade"});
}

TEST(Crafting, TheShopShowsWhatABlueprintMakesAndTheClosetMakesIt) {
    ShopWorld world({.prepare = [](LobbyWorld& world) {
        auto& own = world.Own<Local::Belongings>();
        own.Add(BLUEPRINT, WINGS);
        for (auto [material, count] : {std::pair(6, 8), {5, 2}, {8, 1}}) own.Add(MATERIAL, material, count);
    }});
    Bench& bench = world.bench;
    PlayerInfo::Inst()->m_CreateView = false;
    auto search = [&](const std::string& name) {
        // The place is read once, before the menu moves, so both drags start from the same spot.
        // They bring the Prints row within reach.
        glm::vec2 menu = bench.PlaceOf("LeftMenu/View/Rows/Sets");
        for (int i = 0; i < 2; ++i) bench.Drag(menu, menu + glm::vec2(0, 330)), bench.StepSeconds(1);
        world.Search("Prints", name);
    };
    search("Wings");
    world.TouchCell("Paper Wings Blueprint");
    ASSERT_TRUE(world.Shows("What you need"));
    bench.Step(10);
    // In the shop the blueprint is only a preview, without the buttons for making, giving or
    // waiting.
    for (const char* button : {"Window/Make", "Window/Give", "Window/Waiting"}) EXPECT_FALSE(bench.Shows(button));
    bench.Look("shop/crafting/preview", {"Shade"});
    bench.PressKey(Key::Escape);

    world.Touch("InvenButton");
    bench.StepUntil([&] { return !world.Avatar().IsLoading() && TouchCtrl::IsOpen(); });
    search("Wings");
    world.TouchCell("Paper Wings Blueprint");
    ASSERT_TRUE(world.Shows("Window/Make"));
    bench.Touch("Results/View/Slots/0/Icon");
    bench.Touch("Window/Make");
    bench.Touch("Answers/Yes");
    ASSERT_TRUE(world.Shows("Congratulations"));
    EXPECT_TRUE(bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::BLUEPRINT_POPUP); }));
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Notice_ItemTake, "Luna", "Paper Wings"))) << "for everybody";
    EXPECT_EQ(world.Own<Local::Mailbox>().letters.at(0).id, 2010u);
    bench.StepSeconds(6);
    // The blueprint is still in the closet, but it rests now.
    world.TouchCell("Paper Wings Blueprint");
    EXPECT_TRUE(world.Shows("Window/Waiting"));
}

// The server trusts nothing that a client says.
TEST(Crafting, TheSmithChecksEverythingItself) {
    CraftWorld world({{THREAD, 9}, {CLOTH, 4}});
    // Calls the request directly, past the checks that the screens make first.
    auto net = MakeRequest<NetComponent_CreateItem>();
    auto result = [&](Reply reply) {
        // 0 stands for no answer yet, so it is also what comes back if the wait runs out.
        int result = 0;
        reply.Then(&*UIManager::Inst(), [&](Outcome& outcome) { result = outcome.Result; });
        world.bench.StepUntil([&] { return result != 0; });
        return result;
    };
    // Requests name a blueprint by its slot in the belongings, not by its number. 77 is a slot
    // that holds none.
    int shirt = int(world.Print(SHIRT).slot), bag = int(world.Print(BAG).slot), shoes = int(world.Print(SHOES).slot);
    EXPECT_EQ(result(net->Create(77, FIGURE::F2)), Smithy::NO_BLUEPRINT);
    EXPECT_EQ(result(net->Create(shirt, FIGURE::F1)), Smithy::NO_BLUEPRINT) << "it can't make that";
    // This world has no leather, which the bag needs.
    EXPECT_EQ(result(net->Create(bag, FIGURE::NONE)), Smithy::TOO_FEW_MATERIALS);
    EXPECT_EQ(result(net->Create(shirt, FIGURE::M1)), Smithy::OTHER_GENDER);
    EXPECT_EQ(result(net->Gift("Jasper", shirt, FIGURE::F2)), Smithy::OTHER_GENDER);
    EXPECT_EQ(result(net->Gift("Nobody", shirt, FIGURE::F2)), Smithy::NO_SUCH_PLAYER);
    EXPECT_EQ(result(net->Gift("Marigold", shoes, FIGURE::F2)), Local::REFUSED) << "not to be given away";
    EXPECT_EQ(result(net->ResetTimer(shirt, 100)), Smithy::NOT_RESTING);
    // None of the refusals above may have cost anything.
    EXPECT_EQ(world.CountOf(THREAD), 9u);

    // The same shirt that the player can't make for herself fits Jasper. It costs 3 of 9 thread,
    // and a gift starts the rest just as a shirt of one's own does.
    EXPECT_EQ(result(net->Gift("Jasper", shirt, FIGURE::M1)), Local::DONE);
    EXPECT_EQ(world.CountOf(THREAD), 6u);
    EXPECT_EQ(result(net->Create(shirt, FIGURE::F2)), Local::REFUSED) << "it rests";
    EXPECT_EQ(result(net->ResetTimer(shirt, 0)), Smithy::WRONG_PRICE);
    // One short of the price, so that the right sum of 100 is refused for want of money and not as
    // a wrong price.
    world.Own<Local::Belongings>().beat = 99;
    EXPECT_EQ(result(net->ResetTimer(shirt, 100)), Smithy::NOT_ENOUGH_MONEY);
    EXPECT_EQ(world.CountOf(THREAD), 6u);
}

// Starts with a blueprint open, so the wandering begins inside the popup.
WANDER(Crafting, CraftWorld, world.OpenBlueprint("Striped Shirt Blueprint"))
