/*
 * Plays the pet window from the closet by touches and typing, and checks the server's records
 * beside what the screen shows. PetWorld takes a callback that fills the server's records, opens
 * the closet and offers the steps the tests share. Requests, animations and the loading of models
 * overlap, so the steps wait for a text or for IsIdle before they go on. A test that changes the
 * server's pet or belongings directly asks for them anew before the client has to know of it.
 */
#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/custom_ui_input.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "server/items/belongings.h"
#include "server/social/kennel.h"
#include "shop/shop_world.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_card_model.h"
#include "social/pets/pet_data.h"
#include "social/pets/pet_system.h"
#include "support/wanderer.h"

using namespace Local::ThingKind;

namespace {

// Three forms of one pet in the order it grows, the second from level 10 and the third from level
// 20.
constexpr uint32_t KITTEN_EGG = 7001, KITTEN = 7002, YOUNG_CAT = 7003;

// In the closet, with pets.
class PetWorld : public ShopWorld {
public:
    // The callback runs before the closet opens, so it may fill the server's records but must not
    // touch the screen.
    explicit PetWorld(std::function<void(PetWorld&)> prepare)
        : ShopWorld(
              LobbyWorld::Options{.prepare = [&](LobbyWorld& world) { prepare(static_cast<PetWorld&>(world)); }}) {
        OpenCloset();
    }
    void OpenCloset() {
        Touch("InvenButton");
        // Goes on once the avatar has loaded and touches are accepted again, so that the next
        // touch isn't lost.
        bench.StepUntil([&] { return !Avatar().IsLoading() && TouchCtrl::IsOpen(); });
    }
    // By the mark on its cell, or by the whole cell while it has no name.
    void OpenPet(const std::string& cell, bool isNamed = true) {
        Search("Pets", "");
        bench.StepUntil([&] { return bench.Shows(cell); });
        std::string path = CellOf(cell).Object().Path();
        bench.Touch(path + (isNamed ? "/Pet" : "/Icon"));
        WaitForWindow();
    }
    // Gives the first cell with a label of exactly this text and throws if there is none, so call
    // it once the text is on the screen. The reference is good only as long as the cell is.
    ItemSlot& CellOf(const std::string& shown) {
        for (Ref<ItemSlot> cell : Scene::FindAll<ItemSlot>())
            for (Ref<Label> label : cell->Object().GetAllInChildren<Label>())
                if (label->Text() == shown) return *cell;
        throw Error("no cell shows " + shown);
    }
    void WaitForWindow() {
        bench.StepUntil(
            [&] {
                // The order matters: IsIdle reads the window without asking whether there is one,
                // so that has to be settled first. An open window may still show no page, hence
                // the check of GetUIOpen.
                return Window() && Window()->GetUIOpen() != PetSystem::UI_Open::NONE && !Window()->IsLoading() &&
                       IsIdle();
            },
            20);
        bench.StepSeconds(1.2);  // the spinner lingers
    }
    // Call it only while the window is open. Idle means that the window does nothing, no answer is
    // awaited and touches are accepted; a touch made earlier could meet a locked screen.
    bool IsIdle() { return !Window()->IsBusy() && !NetComponent_Pet::OfPlayer()->Send() && TouchCtrl::IsOpen(); }
    Ref<PetSystem> Window() { return Scene::FindFirst<PetSystem>(); }
    void Write(const std::string& field, const std::string& text) {
        bench.Touch(field);
        // Sixty presses empty the field, as the longest text typed here has 41 letters. Typing
        // would otherwise add to what is there.
        for (int i = 0; i < 60; ++i) bench.PressKey(Key::Backspace);
        bench.Type(text);
        bench.Step(2);
    }
    bool Says(TextEnum text, const std::string& first = "", const std::string& second = "") {
        bool says = Shows(TextManager::GetText(text, first, second), 20);
        // Waits for the message to go, so that a later call can't take it for a new one. The
        // result was taken before the wait.
        bench.StepSeconds(3);
        return says;
    }
    std::string TextOf(const std::string& what) { return bench.Get<Label>("PetInfo/" + what).Text(); }
    Local::Kennel& Kennel() { return servers.Get<Local::Kennel>(); }
    // Counts in the order the pets came to the server and throws for an index that isn't there.
    Local::Pet& Pet(size_t index = 0) { return Own<Local::Pets>().all.at(index); }
    Local::Belongings& Things() { return Own<Local::Belongings>(); }
};

}  // namespace

TEST(PetWindow, ANewPetGetsAGoodNameAndACard) {
    PetWorld world([](PetWorld& world) {
        // An egg without a pet behind it, which is what makes the window ask for a name, and a
        // named pet whose name can be taken.
        world.Things().Add(ACCESSORY, KITTEN_EGG);
        world.Kennel().GiveTo(world.Account(), KITTEN, "Mimi");
    });
    Bench& bench = world.bench;
    world.OpenPet("Kitten Egg", false);
    bench.Look("social/pets/naming");
    // Clears the field before typing, so the names are tried one after another in the same window,
    // which has to stay open after each refusal.
    auto give = [&](const std::string& name) {
        world.Write("Naming/Page/Name", name);
        bench.Touch("Naming/Page/Done");
    };
    bench.Touch("Naming/Page/Done");
    EXPECT_TRUE(world.Says(TextEnum::Pet_NameSetting_Empty));
    // Ten letters, where 1 to 8 are allowed.
    give("Maximilian");
    EXPECT_TRUE(world.Says(TextEnum::Pet_String_Length, "1", "8"));
    give("Mimi");
    EXPECT_TRUE(world.Says(TextEnum::Pet_NameSetting_Equle));
    give("nitwit");
    EXPECT_TRUE(world.Says(TextEnum::String_Error_Unserviceability));
    // The blanks inside and around the name are dropped before it is kept, so the card and the
    // server both have "Mochi".
    give(" Mo chi ");
    EXPECT_TRUE(world.Says(TextEnum::Pet_NameSuccess));
    EXPECT_EQ(world.TextOf("Main/Card/Name/Text"), "Mochi");
    EXPECT_EQ(world.Pet(1).name, "Mochi");
    // A new pet begins with the last three of its lines, from index 8, already filled with ready
    // texts.
    std::vector<std::string> said(world.Pet(1).lines.begin() + 8, world.Pet(1).lines.end());
    EXPECT_EQ(said, (std::vector<std::string>{TextManager::GetText(TextEnum::Pet_Petster_Playing_Empty),
                                              TextManager::GetText(TextEnum::Pet_Petster_Praise_Empty),
                                              TextManager::GetText(TextEnum::Pet_Petster_Fail_Empty)}));
    bench.Look("social/pets/card");

    PetCardModel& model = bench.Get<PetCardModel>("Base/Card/Model");
    float before = model.Model()->LocalEuler().y;
    glm::vec2 middle = bench.PlaceOf("Base/Card/Model");
    bench.Drag(middle, middle + glm::vec2(80, 0));
    // A drag of 80 to the side has to turn the model by more than 40 degrees; which way it turns
    // is left open.
    EXPECT_GT(std::abs(model.Model()->LocalEuler().y - before), 40);
    bench.Touch("Main/Page/Close");
    EXPECT_TRUE(bench.StepUntil([&] { return !world.Window(); }));
    EXPECT_TRUE(bench.Shows("Mochi")) << "on its cell";

    // After a restart the name can only come from what the server kept.
    world.RestartServers();
    world.Touch("Shop");
    WaitForShop(world);
    world.OpenCloset();
    world.OpenPet("Mochi");
    EXPECT_EQ(world.TextOf("Main/Card/Name/Text"), "Mochi");
}

TEST(PetWindow, FoodAndBathsFloatUpAndHelp) {
    PetWorld world([](PetWorld& world) {
        Local::Pet& pet = world.Kennel().GiveTo(world.Account(), KITTEN, "Mimi");
        // Values for the colours of the card: 25 is shown in red, 40 in yellow. The bonus of 7 is
        // halved to 3.5 and shown rounded up, as 4.
        pet.hunger = 25, pet.clean = 40, pet.bonusExp = 7, pet.bonusBeat = 10;
        world.Things().Add(GENERAL, 1421, 2);
        world.Things().beat = 5000;
    });
    Bench& bench = world.bench;
    world.OpenPet("Mimi");
    EXPECT_EQ(world.TextOf("Main/Card/Hunger/Text"), "[FF0000]25[FFFFFF]/100");
    EXPECT_EQ(world.TextOf("Main/Card/Clean/Text"), "[FFFF00]40[FFFFFF]/100");
    EXPECT_EQ(world.TextOf("Main/Card/Exp/Text"), "[FFFF00]+4%") << "half of 7";
    bench.Look("social/pets/hungry");

    world.Touch("Main/Page/Feed");
    ASSERT_TRUE(world.Shows("Pet Biscuit"));
    bench.Look("social/pets/food");
    bench.Touch("Use");
    ASSERT_TRUE(world.Shows("[F9FF00]+10"));
    bench.SavePicture("screens/social/pets/fed");
    EXPECT_EQ(world.Pet().hunger, 35);
    // The number floats up while the window is still busy, so the card's text is read only after
    // that: 25 and 10 make 35.
    bench.StepUntil([&] { return world.IsIdle(); });
    EXPECT_EQ(world.TextOf("Main/Card/Hunger/Text"), "[FFFF00]35[FFFFFF]/100");

    // Changed behind the client's back, so a listing is asked for; the full pet is then refused
    // and the second biscuit stays.
    world.Pet().hunger = 100;
    NetComponent_Pet::OfPlayer()->ReqInfo(0);
    bench.StepUntil([&] { return world.IsIdle(); });
    world.Touch("Main/Page/Feed");
    EXPECT_TRUE(world.Says(TextEnum::Pet_Feed_Full));
    EXPECT_EQ(world.Things().Find(GENERAL, 1421)->count, 1u);
}

TEST(PetWindow, LinesAreWrittenAndALateNameTakesATag) {
    PetWorld world([](PetWorld& world) {
        Local::Pet& pet = world.Kennel().GiveTo(world.Account(), KITTEN, "Mimi");
        // Eleven lines, with one at the very end, to show that saving a few leaves the others in
        // place.
        pet.lines = {"Yum", "Brr", "", "Again!", "", "", "", "", "", "", "Oh"};
    });
    Bench& bench = world.bench;
    world.OpenPet("Mimi");
    world.Touch("Main/Page/Lines");
    bench.Look("social/pets/lines");
    bench.Touch("Messages/Window/Line5/Lock");
    EXPECT_TRUE(world.Says(TextEnum::Pet_Touch_MessagePenel, "Lv.25"));
    // One good line, one of 41 letters where 40 are allowed, and one emptied. The long one is
    // reported and keeps its old text, while the other two are saved: a bad line doesn't hold back
    // the good ones.
    world.Write("Messages/Window/Line1/Input", "So good!");
    world.Write("Messages/Window/Line2/Input", std::string(41, 'a'));
    world.Write("Messages/Window/Line4/Input", "");
    bench.Touch("Messages/Window/Done");
    EXPECT_TRUE(world.Says(TextEnum::Pet_String_Length, "0", "40"));
    bench.StepUntil([&] { return bench.Shows("Main/Card/Name"); });
    EXPECT_EQ(world.Pet().lines, (std::vector<std::string>{"So good!", "Brr", "", "", "", "", "", "", "", "", "Oh"}));

    world.Touch("Main/Card/Name");
    bench.Look("social/pets/rename");
    world.Write("Rename/Page/Name", "Momo");
    bench.Touch("Rename/Page/Done");
    EXPECT_TRUE(world.Shows("Pet Name Tag")) << "one is offered";
    // Closes the offer and goes back to the naming page, where the typed "Momo" still stands; it
    // isn't written again below.
    bench.PressKey(Key::Escape);
    world.Things().Add(GENERAL, 1427);
    // The tag was added on the server alone, so the client has to fetch it, or it would offer one
    // again.
    ItemManager::UpdateUserInfo(USERINFO_TYPE::GENERAL_INVEN, false);
    bench.StepSeconds(1);
    world.Touch("Rename/Page/Done");
    EXPECT_TRUE(world.Shows("Momo"));
    bench.StepUntil([&] { return bench.Shows("Main/Card/Name"); });
    EXPECT_EQ(world.Pet().name, "Momo");
    // The rename used up the single tag, so its record is gone, not left with a count of 0.
    EXPECT_FALSE(world.Things().Find(GENERAL, 1427));
}

TEST(PetWindow, ItGrowsIntoNewLooksAndMayWearTheOldOnes) {
    PetWorld world([](PetWorld& world) {
        // At level 20 with no growth made yet, both the first and the second are due, one after
        // the other.
        world.Kennel().GiveTo(world.Account(), KITTEN_EGG, "Mimi").level = 20;
        world.Things().Add(GENERAL, 1429, 2);
        world.Things().Add(GENERAL, 1428, 2);
    });
    Bench& bench = world.bench;
    // Takes the worn id from the client and looks it up among the server's things, so a null tells
    // that the two disagree. A pet must be worn when it is called.
    auto form = [&] {
        return world.Things().Find(ACCESSORY, uint32_t(PlayerInfo::Inst()->GetAcc(ACCESSORY_TYPE::PET)->ID));
    };
    world.OpenPet("Mimi");
    for (uint32_t next : {KITTEN, YOUNG_CAT}) {
        world.Touch("Main/Card/Event");
        // The server's record comes before the show in the window; the short wait puts the picture
        // in the middle of it, and idle comes when it is over.
        ASSERT_TRUE(bench.StepUntil([&] { return world.Things().Find(ACCESSORY, next); }));
        bench.StepSeconds(2.2);
        bench.SavePicture(fmt::format("screens/social/pets/evolving_{}", next));
        ASSERT_TRUE(bench.StepUntil([&] { return world.IsIdle(); }, 30));
        EXPECT_TRUE(form() && form()->id == next && form()->isUsed) << "worn again";
    }
    // The third growth is due at level 30, so a pet of level 20 has nothing more to be touched
    // for.
    EXPECT_FALSE(bench.Shows("Main/Card/Event"));
    bench.Look("social/pets/grown");

    world.Touch("Main/Page/Look");
    bench.StepUntil([&] { return TouchCtrl::IsOpen() && !bench.Shows("Loading"); });
    bench.StepSeconds(2);
    bench.Look("social/pets/looks");
    // One step back from the young cat is the kitten, which the pet has already been.
    bench.Touch("Looks/Window/Previous");
    bench.StepSeconds(1);
    bench.Touch("Looks/Window/Done");
    EXPECT_TRUE(world.Says(TextEnum::Pet_StylingSuccess));
    EXPECT_TRUE(world.Things().Find(ACCESSORY, KITTEN)->isUsed);
    EXPECT_EQ(world.Things().Find(GENERAL, 1428)->count, 1u);
}

TEST(PetWindow, ItsNewPictureMayComeLater) {
    PetWorld world([](PetWorld& world) {
        world.Kennel().GiveTo(world.Account(), KITTEN_EGG, "Mimi").level = 20;
        world.Things().Add(GENERAL, 1429);
    });
    world.OpenPet("Mimi");
    // The content server stops answering, so the model of the new form can't be loaded.
    world.content->Misbehave("", {.isSilent = true});
    world.Touch("Main/Card/Event");
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Things().Find(ACCESSORY, KITTEN); }));
    // Growing must end without the picture; a window that waited for it would stay locked.
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.IsIdle(); }, 45));
    world.content->Behave();
    Ref<PetCardModel> picture = world.Window()->Object().GetInChildren<PetCardModel>(true);
    // Makes sure that no model came by another way, so that the one below is known to have been
    // loaded afterwards.
    EXPECT_FALSE(picture->Model());
    EXPECT_TRUE(world.bench.StepUntil([&] { return bool(picture->Model()); }, 90));
}

TEST(PetWindow, StonesBoostWithLuck) {
    PetWorld world([](PetWorld& world) {
        // Level 5 is enough to boost experience and beat, but not couple. The single stone is
        // spent on the first try, won or lost.
        world.Kennel().GiveTo(world.Account(), KITTEN, "Mimi").level = 5;
        world.Things().Add(MATERIAL, 430, 1);
    });
    Bench& bench = world.bench;
    world.OpenPet("Mimi");
    uint32_t before = world.Pet().bonusExp;
    world.Touch("Main/Card/Exp");
    bench.Look("social/pets/boost");
    bench.Touch("Grade/Page/Info/Confirm");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Grade/Page/Result"); }));
    bench.Look("social/pets/boosted");
    // Luck decides, so either end is accepted, but the picture has to fit what the server
    // recorded.
    bool isBoosted = world.Pet().bonusExp != before;
    EXPECT_EQ(bench.Get<Sprite>("Grade/Page/Result/Picture").SpriteName(),
              isBoosted ? "Pet_reinforce_success" : "Pet_reinforce_fail");
    bench.Touch("Grade/Page/Result/On");
    bench.StepSeconds(0.5);
    // After a success, experience might be refused for the pet's level. Beat has no grade yet, so
    // the missing stone is what stops it.
    if (isBoosted) world.Touch("Main/Card/Beat");
    bench.Touch("Grade/Page/Info/Confirm");
    EXPECT_TRUE(world.Says(TextEnum::Pet_Grade_Empty));
    world.Touch("Grade/Page/Close");
    world.Touch("Main/Card/Couple");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Pet_GradeMax))) << "from level 10";
}

TEST(PetWindow, AMuchLovedPetBringsPresents) {
    PetWorld world([](PetWorld& world) {
        Local::Pet& pet = world.Kennel().GiveTo(world.Account(), YOUNG_CAT, "Mimi");
        // Love for exactly two presents, with all three growths made (7 << 2 sets bits 2 to 4) so
        // that growing doesn't come first. A cleanliness of 100 makes the first present certain.
        pet.level = 30, pet.love = 43500 + 2 * 18000, pet.progress = 7 << 2, pet.clean = 100;
    });
    Bench& bench = world.bench;
    world.OpenPet("Mimi");
    bench.Look("social/pets/loved");
    world.Touch("Main/Page/Present/Look");
    bench.StepSeconds(2);
    bench.Look("social/pets/box");
    bench.PressKey(Key::Escape);
    bench.StepSeconds(1);
    world.Touch("Main/Card/Event");
    bench.Look("social/pets/present");
    bench.Touch("Reward/Window/Info/Go");
    ASSERT_TRUE(world.Shows("Reward/Window/Success"));
    bench.Look("social/pets/present_success");
    EXPECT_TRUE(world.Things().Find(GENERAL, 601));
    bench.StepSeconds(2);
    bench.Touch("Reward/Window/Success/Thanks");
    // At 0 the chance is 0 as well, so the second try is sure to fail. The server's pet was
    // changed directly, hence the new listing.
    world.Pet().clean = 0;
    NetComponent_Pet::OfPlayer()->ReqInfo(0);
    bench.StepSeconds(1);
    world.Touch("Main/Card/Event");
    // The bracket that ends the colour mark is part of the search, so that 100% or 50% wouldn't
    // pass for 0%.
    EXPECT_THAT(bench.Get<Label>("Reward/Window/Info/Chance").Text(), testing::HasSubstr("]0%"))
        << "a dirty one may try";
    world.Touch("Reward/Window/Info/Go");
    ASSERT_TRUE(world.Shows("Reward/Window/Fail"));
    bench.Look("social/pets/present_fail");
    bench.StepSeconds(2);
    bench.Touch("Reward/Window/Fail/Comfort");
    // Two tries took 18000 each, the failed one too, and left 43500, the mere start of level 30.
    EXPECT_FALSE(bench.Shows("Main/Card/Event")) << "its love is used up";
    world.Touch("Main/Page/Draw");
    EXPECT_TRUE(world.Shows("Pet Board"));
}

// A pet at its best and one without a name, with all that can be done to them.
class PetOwnersCloset : public PetWorld {
public:
    PetOwnersCloset()
        : PetWorld([](PetWorld& world) {
              Local::Pet& pet = world.Kennel().GiveTo(world.Account(), YOUNG_CAT, "Mimi");
              // With 3 << 2 the first two growths are made and the third is due at level 30; the
              // love is enough for three presents.
              pet.level = 30, pet.love = 43500 + 3 * 18000, pet.progress = 3 << 2;
              world.Things().Add(ACCESSORY, KITTEN_EGG);
              // Twenty of each care item from 1421 to 1429, so feeding, bathing, renaming, growing
              // and restyling don't soon run out.
              for (uint32_t care = 1421; care <= 1429; ++care) world.Things().Add(GENERAL, care, 20);
              world.Things().Add(MATERIAL, 430, 20);
          }) {
        // Begins with the window open on the named pet; the egg without a name stays in the
        // closet.
        OpenPet("Mimi");
    }
};
WANDER(PetWindow, PetOwnersCloset, )
