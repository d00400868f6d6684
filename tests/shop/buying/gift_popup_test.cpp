/*
 * Writes gifts and wishes in the mail popup and checks which are refused, whom they reach and what
 * they cost. GiverWithFriends provides the money and two friends, and OpenGiftPopup goes from the
 * search to the popup with seven days chosen. Saved receivers have to be set before the popup
 * opens, as it fills in its receiver from them.
 */
#include "avatar/model/player_info.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "server/social/friends.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "shop/shop_world.h"

namespace {

constexpr const char* WARE = "Moonlight Hair";

LobbyWorld::Options GiverWithFriends() {
    return {.level = 5, .prepare = [](LobbyWorld& world) {
                Local::Belongings& own = world.Own<Local::Belongings>();
                own.cash = 500, own.bonusCash = 30;
                world.Own<Local::Relations>().friends = {Local::PenPal(world.servers, 0).uid,
                                                         Local::PenPal(world.servers, 1).uid};
            }};
}

void OpenGiftPopup(ShopWorld& world, const std::string& action) {
    world.Search("Hair", WARE);
    world.bench.StepUntil([] { return TouchCtrl::IsOpen(); });
    world.bench.Touch(world.Cell(WARE).Object().Path() + "/Buy");
    ASSERT_TRUE(world.Shows("BUYINGOPTION"));
    world.bench.Touch("Day7");
    world.bench.Touch("Actions/" + action);
    ASSERT_TRUE(world.Shows("MailPopup_Shop"));
}

TEST(GiftPopup, WhatIsRefusedStaysWritten) {
    ShopWorld world(GiverWithFriends());
    Bench& bench = world.bench;
    Settings::SetString("Addressee", Text::ToBase64("Marigold&Jasper"));
    OpenGiftPopup(world, "Give");
    auto &receiver = bench.Get<InputField>("Writing/Receiver"), &message = bench.Get<InputField>("Writing/Message");
    EXPECT_EQ(receiver.Value(), "Marigold") << "the first of the last receivers";
    const std::string nineLines = "1\n2\n3\n4\n5\n6\n7\n8\n9";
    // A blank counts as no name, and the player's own name is known in other letter case too. Ten
    // lines are refused even for a valid receiver, while nine pass and fail only on the unknown
    // name. Those nine lines stay in the field, so the last sending needs just a new name.
    struct Case {
        std::string name, text, told;
    };
    for (const Case& c : {Case{" ", "", "Enter a name."}, Case{"lUNA", "", "You can't write to yourself."},
                          Case{"Marigold", nineLines + "\n10", "메시지는 9줄을 넘을 수 없습니다."},
                          Case{"Nobody", nineLines, "There is no player with this name."}}) {
        receiver.SetValue(c.name);
        message.SetValue(c.text);
        world.Touch("Writing/Send");
        EXPECT_TRUE(world.Shows(c.told, 1));
        EXPECT_EQ(message.Value(), c.text);
        bench.StepSeconds(4);
    }
    receiver.SetValue("Marigold");
    world.Touch("Writing/Send");
    EXPECT_TRUE(bench.StepUntil([&] { return !bench.Shows("BUYINGOPTION"); }));
    // Seven days cost 49: the 30 of bonus go first and the other 19 come from the 500 cash,
    // leaving 481.
    EXPECT_EQ(PlayerInfo::Inst()->SubCash(), 0) << "the bonus is spent first";
    EXPECT_EQ(uint32_t(PlayerInfo::Inst()->Cash()), world.Own<Local::Belongings>().cash);
}

TEST(GiftPopup, AWishGoesToTheTickedFriendAlone) {
    ShopWorld world(GiverWithFriends());
    OpenGiftPopup(world, "Wish");
    // Only one friend can be ticked: Jasper, touched last, takes Marigold's place, so the count
    // stays at 1 / 1 and the letter comes from Jasper.
    for (const char* touched : {"Contacts/Toggle", "Sheet/Friends", "Marigold", "Jasper"}) world.Touch(touched);
    EXPECT_EQ(world.bench.Get<Label>("Sheet/Count").Text(), "1 / 1");
    world.bench.Look("shop/buying/wish_contacts");
    world.Touch("Writing/Send");
    EXPECT_TRUE(world.bench.StepUntil([&] { return !world.Own<Local::Mailbox>().letters.empty(); }));
    EXPECT_EQ(world.Own<Local::Mailbox>().letters[0].sender, "Jasper") << "who grants it";
    EXPECT_EQ(Settings::GetInt("ConnectionsTap"), 1);
    EXPECT_EQ(PlayerInfo::Inst()->TotalCash(), 530) << "asking costs nothing";
}

}  // namespace
