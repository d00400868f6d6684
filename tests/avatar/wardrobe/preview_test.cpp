/*
 * Dresses a Preview avatar as the shop and the closet do, and checks what it wears after pieces
 * are put on, taken off, pushed out or refused. The fixture fills the player's inventory and look,
 * and Open then makes an avatar from that look, so a test calls Own before Open. In the shop a
 * piece is known by its id, in the closet by its id and slot. A preview keeps a separate look for
 * each gender, and several tests switch bodies to see what comes along.
 */
#include "avatar/wardrobe/preview.h"

#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "avatar/wardrobe/quiz_desk.h"
#include "core/rules/custom_function_looks.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "shop/shop_state.h"
#include "support/avatar_bench.h"
#include "support/heard.h"

// The player is an M1 in the second hair, from slot 20, and the usual rest. The usual parts lie in the slots 1 to 5.
class TryOn : public testing::Test {
protected:
    static constexpr int USUAL_HAIR = 1201, WORN_HAIR = 1202, OTHER_HAIR = 1203, GIRLS_HAIR = 6202;
    static constexpr int HAT = 2001, WINGS = 2010, SCOOTER = 2032, TANDEM = 2033, SKIN = 2034, DESK = 2611;

    // This is the table's own entry, so a change to it holds for whoever looks the id up
    // afterwards. Tests that need a further item copy the entry and give the copy a new ID.
    static PartsInfo& Part(int id) { return *ItemManager::Item()->GetPartsItem(id); }
    static AccessoryInfo& Accessory(int id) { return *ItemManager::Item()->GetAccItem(id); }
    // Takes the first set made for M1 and gives it the type that the test needs, in the table
    // itself. Without such a set it throws, so the test can't go on with a wrong one.
    static SetInfo& SetOf(SET_TYPE type) {
        for (const auto& [id, set] : ItemManager::Item()->GetSetItem())
            if (set->Figure == FIGURE::M1) return set->Type = type, *set;
        throw Error("no set");
    }
    // A worn piece has to be entered twice, in the inventory and in the player's look. Slots up to
    // 5 are marked as default belongings, the rest as unlimited.
    static void Own(TABLE_TYPE type, int id, int slot, bool isWorn) {
        auto copy = std::make_shared<ItemTableClass>(type, id, int(isWorn));
        copy->Expiration = slot <= 5 ? ItemTableClass::Default : ItemTableClass::Unlimited;
        ItemManager::Inventory()->AddInven(copy, slot);
        if (!isWorn) return;
        FigureChar look = PlayerInfo::Inst()->GetFigureChar();
        type == TABLE_TYPE::PARTS ? look.SetPart(id) : type == TABLE_TYPE::SET ? look.SetSet(id) : look.AddAcc(id);
        PlayerInfo::Inst()->SetFigureChar(look);
    }

    TryOn() {
        PlayerInfo::Inst()->m_Figure = FIGURE::M1;
        int slot = 0;
        // The slots count up from 1, so the usual hair lies in slot 2 without being worn. Taking
        // off the hair from slot 20 therefore has to lead to slot 2.
        for (int id : {1101, USUAL_HAIR, 1301, 1401, 1501}) Own(TABLE_TYPE::PARTS, id, ++slot, id != USUAL_HAIR);
        Own(TABLE_TYPE::PARTS, WORN_HAIR, 20, true);
    }
    Preview& Open(NOWSHOPSTATE panel) {
        Preview& preview = stage.Add(PlayerInfo::Inst()->GetFigureChar()).Object().Add<Preview>();
        // The panel is set before the avatar is dressed, by InvenChar for the closet and by
        // OnShopButton for the others.
        preview.m_ShopState = std::make_shared<NOWSHOPSTATE>(panel);
        panel == NOWSHOPSTATE::INVEN ? preview.InvenChar() : preview.OnShopButton();
        return preview;
    }
    // What the avatar wears once it is dressed.
    FigureChar Seen(Preview& preview) {
        // The avatar changes its clothes over some frames and has to settle before its look is
        // read. IsUsed asks the preview instead and needs no such wait.
        stage.Settle();
        return preview.GetCharInfo()->GetFigureChar();
    }

    AvatarBench stage;
};

TEST_F(TryOn, TakingOffGoesBackToTheWornPartAndThenToTheUsual) {
    Preview& shop = Open(NOWSHOPSTATE::SHOP);
    shop.Equip(Part(OTHER_HAIR));
    EXPECT_EQ(Seen(shop).m_Hair, OTHER_HAIR);
    EXPECT_TRUE(shop.IsUsed(Part(OTHER_HAIR)));
    shop.Unequip(Part(OTHER_HAIR));
    EXPECT_EQ(Seen(shop).m_Hair, WORN_HAIR);
    // The hair that the player owns and wears can also be taken off. Then nothing is left to go
    // back to but the usual one.
    shop.Unequip(Part(WORN_HAIR));
    EXPECT_EQ(Seen(shop).m_Hair, USUAL_HAIR);

    // In the closet the slot tells a second copy from the worn one.
    Preview& closet = Open(NOWSHOPSTATE::INVEN);
    // This is a second copy of the worn hair, with the same id but in slot 21. Slot 20 therefore
    // no longer counts as used until the copy comes off.
    closet.EquipSlot(Part(WORN_HAIR), 21);
    EXPECT_FALSE(closet.IsUsed(Part(WORN_HAIR), 20));
    closet.UnequipSlot(Part(WORN_HAIR), 21);
    EXPECT_EQ(closet.GetFigureSlot().m_HairSlot, 20);
    closet.UnequipSlot(Part(WORN_HAIR), 20);
    EXPECT_EQ(closet.GetFigureSlot().m_HairSlot, 2);
    EXPECT_EQ(Seen(closet).m_Hair, USUAL_HAIR);
}

TEST_F(TryOn, APartPushesOutTheSetThatCoversIt) {
    SetInfo& hood = SetOf(SET_TYPE::HAIR_TOP);
    Preview& closet = Open(NOWSHOPSTATE::INVEN);
    closet.EquipSlot(hood, 7);
    EXPECT_FALSE(closet.IsUsed(Part(WORN_HAIR), 20));
    // This part isn't covered by a set of hair and top, so the set must stay on.
    closet.EquipSlot(Part(1402), 30);
    EXPECT_TRUE(closet.IsUsed(hood, 7));
    // Leaves a gap under the set. When the new hair pushes the set out, the tunic comes into view
    // as well and must be filled with the usual 1301.
    closet.GetNowFigure()->m_Tunic = -1;
    closet.EquipSlot(Part(OTHER_HAIR), 31);
    EXPECT_EQ(Seen(closet).m_Set, -1);
    EXPECT_EQ(Seen(closet).m_Tunic, 1301);
    EXPECT_EQ(closet.GetFigureSlot().m_SetSlot, -1);
}

// Taking off a set that the player really wears leaves slot 0, while a set that was pushed out
// leaves -1. The hair returns to the usual one in slot 2, not to the one from slot 20.
TEST_F(TryOn, TakingOffTheWornSetLeavesTheUsualPartsAndSlotZero) {
    SetInfo& suit = SetOf(SET_TYPE::TOP_BOTTOM);
    Own(TABLE_TYPE::SET, suit.ID, 7, true);
    Preview& closet = Open(NOWSHOPSTATE::INVEN);
    closet.UnequipSlot(suit, 7);
    EXPECT_TRUE(CustomFunction::CheckEqual(Seen(closet), AvatarBench::UsualLook(FIGURE::M1)));
    EXPECT_EQ(closet.GetFigureSlot().m_SetSlot, 0);
    EXPECT_EQ(closet.GetFigureSlot().m_HairSlot, 2);
}

TEST_F(TryOn, OneRideAndOnePremiumAccessoryAreWorn) {
    // The premium wings are a copy with an id of their own, while the lines below change the
    // table's entries. Both rides are made plain so that they don't count as the one premium
    // accessory.
    AccessoryInfo premiumWings = Accessory(WINGS);
    premiumWings.ID = 2999, premiumWings.Premium = 1;
    Accessory(HAT).Premium = 1;
    Accessory(SCOOTER).Premium = Accessory(TANDEM).Premium = 0;
    Preview& closet = Open(NOWSHOPSTATE::INVEN);
    auto slots = [&] {
        std::vector<int> all;
        for (const auto& [type, slot] : closet.GetFocusingSlot()->m_Acc) all.push_back(slot);
        return all;
    };
    closet.EquipSlot(Accessory(SCOOTER), 1);
    closet.EquipSlot(Accessory(TANDEM), 2);
    closet.EquipSlot(Accessory(HAT), 3);
    closet.EquipSlot(premiumWings, 4);
    // The tandem pushed out the scooter of slot 1, and the premium wings pushed out the premium
    // hat of slot 3. That leaves 2 and 4.
    EXPECT_EQ(slots(), (std::vector{2, 4}));

    // Plain wings over premium ones are not pushed out by the next premium accessory.
    closet.EquipSlot(Accessory(WINGS), 5);
    closet.EquipSlot(Accessory(HAT), 3);
    // The plain wings had replaced the premium ones of slot 4, so the hat meets no other premium
    // piece and joins at the end of the list.
    EXPECT_EQ(slots(), (std::vector{2, 5, 3}));
    EXPECT_EQ(Seen(closet).GetAll_AccID(), (std::vector{TANDEM, WINGS, HAT}));
}

TEST_F(TryOn, TheWornAccessoryComesBack) {
    AccessoryInfo otherHat = Accessory(HAT);
    otherHat.ID = 2999;
    Own(TABLE_TYPE::ACCESSORY, HAT, 8, true);
    // The same round trip is made with a hat for one body and with a hat for all bodies. In both
    // cases the player's own hat has to return, in the closet together with its slot 8.
    for (FIGURE fits : {FIGURE::M1, FIGURE::COMMON}) {
        otherHat.Figure = fits;
        Preview& closet = Open(NOWSHOPSTATE::INVEN);
        closet.EquipSlot(otherHat, 9);
        closet.UnequipSlot(otherHat, 9);
        EXPECT_TRUE(closet.IsUsed(Accessory(HAT), 8));
        EXPECT_EQ(Seen(closet).AccCount(), 1);

        Preview& shop = Open(NOWSHOPSTATE::SHOP);
        shop.Equip(otherHat);
        shop.Unequip(otherHat);
        EXPECT_TRUE(shop.IsUsed(Accessory(HAT)));
        shop.InvenChar();
        EXPECT_TRUE(shop.IsUsed(Accessory(HAT), 8)) << "also in the closet";
    }

    Preview& closet = Open(NOWSHOPSTATE::INVEN);
    // The girl's hair changes the body. By now otherHat fits all bodies, as the loop left it, so
    // taking it off here must also bring the own hat back on M1.
    closet.EquipSlot(Part(GIRLS_HAIR), 40);
    closet.EquipSlot(otherHat, 9);
    closet.UnequipSlot(otherHat, 9);
    closet.ChangeFigure(FIGURE::M1);
    EXPECT_TRUE(closet.IsUsed(Accessory(HAT), 8)) << "also when another one is taken off another body";
}

// A ride pushes out the other kind of ride, and a premium accessory the one that is worn elsewhere.
TEST_F(TryOn, AllThatWasPushedOutComesBack) {
    Accessory(SCOOTER).Premium = Accessory(TANDEM).Premium = 0;
    AccessoryInfo wand = Accessory(HAT), premiumWings = Accessory(WINGS), otherWings = Accessory(WINGS);
    AccessoryInfo hat = Accessory(HAT);
    hat.ID = 2996, wand.ID = 2997, premiumWings.ID = 2998, otherWings.ID = 2999;
    wand.Premium = premiumWings.Premium = 1;
    Own(TABLE_TYPE::ACCESSORY, SCOOTER, 8, true);
    Own(TABLE_TYPE::ACCESSORY, WINGS, 9, true);
    FigureChar look = PlayerInfo::Inst()->GetFigureChar();
    // The wand is passed as a whole entry because its new id is not in the table. It is worn
    // without lying in an inventory slot.
    look.AddAcc(wand);
    PlayerInfo::Inst()->SetFigureChar(look);
    Preview& shop = Open(NOWSHOPSTATE::SHOP);
    auto expectOwn = [&](const char* after) {
        for (const AccessoryInfo* worn : {&Accessory(SCOOTER), &Accessory(WINGS), &wand})
            EXPECT_TRUE(shop.IsUsed(*worn)) << worn->ID << " after " << after;
    };
    shop.Equip(Accessory(TANDEM));
    shop.Unequip(Accessory(TANDEM));
    expectOwn("another ride");
    // These wings push out two pieces at once: the own wings, which sit in the same place, and the
    // wand, which is premium too. Both have to come back.
    shop.Equip(premiumWings);
    shop.Unequip(premiumWings);
    expectOwn("a premium accessory");
    shop.Equip(premiumWings);
    // The plain wings replace the premium ones, which had themselves pushed out two pieces. Taking
    // off the last in this chain must bring back the player's own, not the premium wings.
    shop.Equip(otherWings);
    shop.Unequip(otherWings);
    expectOwn("one that took the place of a premium one");
    shop.Equip(hat);
    shop.Equip(premiumWings);
    // There is no separate call to take off the premium wings that were put on after the hat. Even
    // so, all three own pieces must be worn again.
    shop.Unequip(hat);
    expectOwn("one that had made way for a premium one");
    shop.InvenChar();
    EXPECT_TRUE(shop.IsUsed(Accessory(SCOOTER), 8)) << "also in the closet";
}

// The first hat fits all bodies and so is on both M1 and F3. Another hat that is put on and taken
// off in the closet must clear it from both, and nothing returns because the player owns no hat
// here.
TEST_F(TryOn, WhatFitsEveryBodyComesOffAllOfThem) {
    AccessoryInfo otherHat = Accessory(HAT);
    otherHat.ID = 2999;
    Preview& preview = Open(NOWSHOPSTATE::SHOP);
    preview.Equip(Accessory(HAT));
    preview.Equip(Part(GIRLS_HAIR));
    preview.m_ShopState = std::make_shared<NOWSHOPSTATE>(NOWSHOPSTATE::INVEN);
    preview.InvenChar();
    preview.EquipSlot(otherHat, 9);
    preview.UnequipSlot(otherHat, 9);
    preview.m_ShopState = std::make_shared<NOWSHOPSTATE>(NOWSHOPSTATE::SHOP);
    for (FIGURE figure : {FIGURE::M1, FIGURE::F3}) {
        preview.ChangeFigure(figure);
        EXPECT_FALSE(preview.IsUsed(Accessory(HAT))) << int(figure);
    }
}

TEST_F(TryOn, ASkinNeedsAFaceInItsTone) {
    Heard refusals(EventHub::OnNotifyOkPopup);
    Preview& shop = Open(NOWSHOPSTATE::SHOP);
    stage.Settle();
    PartsInfo& face = Part(1101);
    // Gives the face in the table another picture name and keeps the real one, so that the second
    // attempt can run with the face as it was.
    SharedText pictures = std::exchange(face.AniFilename, "drawn_in_one_tone");
    shop.Equip(Accessory(SKIN));
    EXPECT_EQ(refusals.Count(), 1);
    EXPECT_FALSE(shop.IsUsed(Accessory(SKIN)));

    face.AniFilename = pictures;
    shop.Equip(Accessory(SKIN));
    EXPECT_TRUE(shop.IsUsed(Accessory(SKIN)));
    EXPECT_EQ(shop.GetCharInfo()->SkinBlendValue, Accessory(SKIN).SkinBlendValue);
    // Now the other way round: the skin is already on and a face without its tone is tried. It is
    // refused with a second message, and face 1101 stays.
    Part(1102).AniFilename = "drawn_in_one_tone";
    shop.Equip(Part(1102));
    EXPECT_EQ(refusals.Count(), 2);
    EXPECT_EQ(Seen(shop).m_Face, 1101);
}

// These two kinds aren't put on the avatar. The preview announces a sample instead, balloon 6003
// as style 3 and the brooch under its full id, and the number of accessories stays 0.
TEST_F(TryOn, BalloonsAndBroochesAreShownAsSamples) {
    Heard balloons(EventHub::OnBalloon_Shop);
    Heard brooches(EventHub::OnBrooch_Shop);
    Preview& shop = Open(NOWSHOPSTATE::SHOP);
    shop.Equip(Accessory(6003));
    shop.Equip(Accessory(9000002));
    EXPECT_EQ(balloons.All(), (std::vector{std::tuple(3)}));
    EXPECT_EQ(brooches.All(), (std::vector{std::tuple(9000002)}));
    EXPECT_EQ(Seen(shop).AccCount(), 0);
}

TEST_F(TryOn, EachGenderKeepsItsBodyAndCommonThingsComeAlong) {
    Preview& shop = Open(NOWSHOPSTATE::SHOP);
    // Bound to M1, the wings must stay behind when the girl's hair changes the body, while the hat
    // comes along. Back on the male body both are worn.
    Accessory(WINGS).Figure = FIGURE::M1;
    shop.Equip(Part(OTHER_HAIR));
    shop.Equip(Accessory(HAT));
    shop.Equip(Accessory(WINGS));
    shop.Equip(Part(GIRLS_HAIR));
    EXPECT_EQ(Seen(shop).m_Figure, FIGURE::F3);
    EXPECT_EQ(Seen(shop).GetAll_AccID(), std::vector{HAT});
    EXPECT_EQ(PlayerInfo::Inst()->PreviewGender(), GENDER::FEMALE);
    stage.Save("try_on_other_figure");

    EventHub::ChangeGenderButton(GENDER::MALE);
    EXPECT_EQ(Seen(shop).m_Hair, OTHER_HAIR);
    EXPECT_EQ(Seen(shop).AccCount(), 2);
    EventHub::ChangeGenderButton(GENDER::FEMALE);
    EXPECT_EQ(Seen(shop).m_Hair, GIRLS_HAIR);

    // A reset concerns the body that is shown. The female one falls back to its usual look. The
    // male one still has to be reset on its own and returns to the hair that the player wears.
    EventHub::PreviewDefult();
    EXPECT_TRUE(CustomFunction::CheckEqual(Seen(shop), AvatarBench::UsualLook(FIGURE::F3)));
    EventHub::ChangeGenderButton(GENDER::MALE);
    EventHub::PreviewDefult();
    EXPECT_EQ(Seen(shop).m_Hair, WORN_HAIR);
    EventHub::ChangeGenderButton(GENDER::FEMALE);
    EXPECT_EQ(Seen(shop).AccCount(), 0) << "what a reset took off must not come along later";
}

TEST_F(TryOn, InTheClosetSlotsComeAlongAndADeletedCopyGoes) {
    Preview& closet = Open(NOWSHOPSTATE::INVEN);
    closet.EquipSlot(Accessory(HAT), 8);
    closet.EquipSlot(Part(7202), 40);
    EXPECT_EQ(closet.GetFigureSlot().m_Figure, FIGURE::M4);
    EXPECT_TRUE(closet.IsUsed(Accessory(HAT), 8));
    // The inventory can move a copy to another slot while it is worn. The preview has to follow,
    // or it would no longer know the piece in slot 41.
    closet.ChangeSlotIndex(Part(7202), 41);
    EXPECT_TRUE(closet.IsUsed(Part(7202), 41));

    // A deleted copy comes off only if the slot matches too. The hair has moved from 40 to 41 and
    // the hat lies in 8, so neither of these two calls may change anything.
    closet.UnWear(Part(7202), 40);
    closet.UnWear(Accessory(HAT), 9);
    EXPECT_TRUE(closet.IsUsed(Part(7202)) && closet.IsUsed(Accessory(HAT)));
    closet.UnWear(Part(7202), 41);
    // The player owns no hair for this body, so its usual hair 7201 steps in.
    EXPECT_EQ(closet.GetNowFigure()->m_Hair, 7201);

    closet.Default();
    EXPECT_TRUE(CustomFunction::CheckEqual(Seen(closet), PlayerInfo::Inst()->GetFigureChar()));
    EXPECT_FALSE(closet.IsUsed(Accessory(HAT), 8));
}

TEST_F(TryOn, ALookGoesOutAsAListAndComesBack) {
    Preview &shop = Open(NOWSHOPSTATE::SHOP), &other = Open(NOWSHOPSTATE::CART);
    // Seven entries come even without accessories: five parts, the set and the body. The set's
    // place is then filled by an entry with ID -1, and accessories begin at index 7.
    EXPECT_EQ(shop.GetAllEquip().size(), 7u);
    shop.Equip(Part(GIRLS_HAIR));
    shop.Equip(Accessory(HAT));
    Preview::ItemList list = shop.GetAllEquip();
    EXPECT_EQ(list.at(0)->ID, GIRLS_HAIR);
    EXPECT_EQ(list.at(5)->ID, -1);
    EXPECT_EQ(list.at(7)->ID, HAT);
    EXPECT_EQ(other.Figure(), FIGURE::M1) << "each has its own avatar";

    other.SetAllEquip(list);
    EXPECT_TRUE(CustomFunction::CheckEqual(Seen(other), Seen(shop)));
    // Taking over a list also turns the panel, here from the cart to the shop.
    EXPECT_EQ(*other.m_ShopState, NOWSHOPSTATE::SHOP);
}

TEST_F(TryOn, AKidStandsHigherBehindAQuizDeskUntilItGoes) {
    Preview& shop = Open(NOWSHOPSTATE::SHOP);
    SceneObject& avatar = shop.Object();
    QuizDesk& desk = *avatar.Get<QuizDesk>();
    // The desk's frame is loaded after the call and counts as ready once it stands at x = 0. The
    // heights are measured after that.
    auto waitForDesk = [&] { stage.bench.StepUntil([&] { return desk.Frame() && desk.Frame()->Position().x == 0; }); };
    shop.Equip(Accessory(SCOOTER));
    shop.Equip(Accessory(DESK));
    waitForDesk();
    // The desk pushes out the scooter as if it were a ride. The scooter returns when the desk
    // comes off at the end, by then on the girl's body.
    EXPECT_EQ(Seen(shop).GetRideID(), -1);
    EXPECT_FLOAT_EQ(avatar.Position().y, 0.05f);
    stage.Save("quiz_desk");

    shop.Equip(Part(GIRLS_HAIR));
    shop.Equip(Accessory(DESK));
    waitForDesk();
    // The smaller body is raised to 0.7, while M1 stays at 0.05. Without the desk it must come
    // down again.
    EXPECT_FLOAT_EQ(avatar.Position().y, 0.7f);
    stage.Settle();
    stage.Save("quiz_desk_kid");

    shop.Unequip(Accessory(DESK));
    EXPECT_EQ(Seen(shop).GetAll_AccID(), std::vector{SCOOTER});
    EXPECT_FALSE(Scene::Find("Table_Frame"));
    EXPECT_FLOAT_EQ(avatar.Position().y, 0.05f);
}

TEST_F(TryOn, AQuizDeskThatIsTakenOffWhileItLoadsNeverComes) {
    Preview& shop = Open(NOWSHOPSTATE::SHOP);
    // Takes the desk off 0 to 11 frames after it was put on, to meet the loading at different
    // stages. The 5 frames after settling give a late arrival time to show itself.
    for (int frames = 0; frames < 12; ++frames) {
        shop.Equip(Accessory(DESK));
        stage.bench.Step(frames);
        shop.Unequip(Accessory(DESK));
        stage.Settle();
        stage.bench.Step(5);
        EXPECT_FALSE(Scene::Find("Table_Frame") || shop.GetCharInfo()->isQuizTabeState) << frames;
    }
}
