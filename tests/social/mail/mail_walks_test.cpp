/*
 * Walks through the mailbox from both sides: letters are delivered by the server's PostOffice or
 * written in the popup, and the results are read in the list, the popup, the alerts and the
 * accounts' Mailbox on the server. Tests name controls by path or text, touch them and let time
 * pass before they look. Many hold answers back, swallow them or drop the link, to see what
 * becomes of a draft, a gift being taken or a deletion. The later groups cover row texts, the
 * stack of alerts and invitations into rooms.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "app/server.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/time/time_manager.h"
#include "net/request/net_loading.h"
#include "platform/device/settings.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "server/items/belongings.h"
#include "server/social/friends.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "social/mail/mail_alert.h"
#include "social/mail/mail_list.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"
#include "support/song_world.h"
#include "support/wanderer.h"

using Local::Letter;
using testing::ElementsAre;

namespace {

// The two steps let the client receive the letter, so callers can look at the list or the alert at
// once.
int64_t Post(LobbyWorld& world, const Letter& letter) {
    int64_t uid = world.servers.Get<Local::PostOffice>().Deliver(world.Account(), letter);
    world.bench.Step(2);
    return uid;
}

Letter BeatGift(uint32_t amount) {
    return {Letter::GIFT, "Jasper", "For you", Local::Currency::BEAT, amount};
}

void OpenMailbox(LobbyWorld& world) {
    world.Touch("MailButton");
    world.bench.StepSeconds(0.4);
}

// The pause lets windows and lists settle before the next look or touch.
void TouchAndWait(LobbyWorld& world, const std::string& what) {
    world.Touch(what);
    world.bench.StepSeconds(0.4);
}

void Fill(Bench& bench, const std::string& field, const std::string& text) {
    bench.Get<InputField>("Writing/" + field).SetValue(text);
}

// ItemID is the amount for money and the item's number for things, so one list can tell both: 2010
// is the wings, while 5 means five beats.
std::vector<int> ShownAmounts() {
    std::vector<int> amounts;
    for (const MailRef& mail : MailManager::Inst()->MailListScript->Shown()) amounts.push_back(mail->ItemID);
    return amounts;
}

bool IsPopupOpen() {
    return MailManager::Inst()->MailPopupScript->IsOpen();
}

// Given as prepare, it makes the letters stored mail, which turns on the mailbox's mark but raises
// no alert.
void Welcome(LobbyWorld& world) {
    world.servers.Get<Local::PostOffice>().Welcome(world.Account());
}

TEST(MailWalk, GiftsAreTakenOneByOneOrAllAtOnce) {
    LobbyWorld world({.prepare = Welcome});
    Bench& bench = world.bench;
    EXPECT_TRUE(UIManager::Inst()->MailNotifyOn);
    EXPECT_FALSE(MailAlert::Inst()->CheckExistMail(1)) << "stored mail is no news";
    OpenMailbox(world);
    EXPECT_TRUE(bench.Shows("All-Channel Shout (x..."));
    bench.Look("social/mail/gifts");

    TouchAndWait(world, "TakeAll");
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 4000u);
    EXPECT_EQ(world.Own<Local::Belongings>().gold, 50u);
    EXPECT_EQ(world.Own<Local::Belongings>().Find(Local::ThingKind::ACCESSORY, 2010), nullptr) << "its week would run";
    EXPECT_TRUE(
        bench.Shows("The gifts that last only a few days are left. Open each one when you want its days to begin."));
    bench.Look("social/mail/left");
    TouchAndWait(world, "Popup_Ok/Close");
    EXPECT_TRUE(bench.Shows("4,000"));
    // Deletes the gifts that have been taken and spares the one that hasn't, the wings.
    TouchAndWait(world, "DeleteAll");
    TouchAndWait(world, "Popup_YesOrNo/Yes");
    EXPECT_THAT(ShownAmounts(), ElementsAre(2010));

    TouchAndWait(world, "Wings for a week. Tr...");
    bench.Look("social/mail/item_gift");
    // In a gift the Answer button takes what is inside, and the popup closes when that is done.
    TouchAndWait(world, "Reading/Answer");
    EXPECT_FALSE(IsPopupOpen());
    EXPECT_NE(world.Own<Local::Belongings>().Find(Local::ThingKind::ACCESSORY, 2010), nullptr);

    world.RestartServers();
    // The wings' gift is still there but taken, so no gift is new, while an unread letter still
    // is.
    EXPECT_EQ(MailManager::Inst()->Count(), 3);
    EXPECT_FALSE(MailManager::Inst()->IsContainNewItem(eMailType::Mail_Gift));
    EXPECT_TRUE(MailManager::Inst()->IsContainNewItem(eMailType::Mail_Letter));
}

TEST(MailWalk, NewGiftsComeFirstAndTheNewestOnTop) {
    LobbyWorld world;
    for (uint32_t amount = 1; amount <= 7; ++amount) {
        Letter gift = BeatGift(amount);
        // 3 and 6 are taken. The five others come first, from 7 down to 1, and the taken ones
        // follow, again with the newest on top.
        gift.isTaken = amount % 3 == 0;
        Post(world, gift);
    }
    OpenMailbox(world);
    EXPECT_THAT(ShownAmounts(), ElementsAre(7, 5, 4, 2, 1, 6, 3));
    glm::vec2 middle = world.bench.PlaceOf("MAIL_SYSTEM/Window/List");
    // Drags the list by 320 to its end, so that the tap near its lower edge hits the last row, the
    // gift of 3.
    world.bench.Drag(middle - glm::vec2(0, 150), middle + glm::vec2(0, 170));
    world.bench.StepSeconds(1.5);
    world.bench.Touch(middle - glm::vec2(0, 132));
    world.bench.Step(3);
    EXPECT_EQ(MailManager::Inst()->MailPopupScript->GetMailItemInfo()->ItemID, 3);
    world.bench.Look("social/mail/amount");
}

TEST(MailWalk, MoreTapsOnTakeAskForNothingMore) {
    LobbyWorld world({.prepare = Welcome});
    OpenMailbox(world);
    TouchAndWait(world, "Wings for a week. Tr...");
    world.servers.Misbehave(Trouble::Delay, 2);
    world.Touch("Reading/Answer");
    world.bench.StepSeconds(2.5);  // it is taken, and the closet on its way
    ASSERT_TRUE(IsPopupOpen());
    // 350 is the message that takes a gift. The popup stays open until the closet has arrived, and
    // a tap in that time must not send another.
    size_t asked = world.servers.Game.Received(350).size();
    world.Touch("Reading/Answer");
    EXPECT_TRUE(world.bench.StepUntil([] { return !IsPopupOpen(); }, 10));
    EXPECT_EQ(world.servers.Game.Received(350).size(), asked);
}

TEST(MailWalk, AWishIsGranted) {
    LobbyWorld world({.level = 5, .prepare = Welcome});
    OpenMailbox(world);
    TouchAndWait(world, "Wishes");
    TouchAndWait(world, "Would you get me one...");
    world.bench.Look("social/mail/wish");
    TouchAndWait(world, "Reading/Answer");
    world.bench.Look("social/mail/grant");
    TouchAndWait(world, "Writing/Send");
    EXPECT_TRUE(world.bench.Shows("Jasper will receive All-Channel Shout."));
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 2200u);
    EXPECT_FALSE(IsPopupOpen());

    // The letter stays in the list after the wish was granted, but its button is shown as disabled
    // and no longer opens the sheet for sending, so nobody pays twice.
    world.bench.StepSeconds(4);
    TouchAndWait(world, "Would you get me one...");
    EXPECT_EQ(world.bench.Get<Sprite>("Reading/Answer").SpriteName(), "mail_popup_btn_accept_disable");
    world.bench.Touch("Reading/Answer");
    EXPECT_FALSE(world.bench.Shows("Writing/Send"));
}

TEST(MailWalk, ALetterIsCheckedSentAndAnswered) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Local::PenPal(world.servers, 0);
    // A stored receiver that can't be read must not keep the writing sheet from opening.
    Settings::SetString("Addressee", "*damaged*");
    OpenMailbox(world);
    TouchAndWait(world, "NewLetter");
    // Exactly the nine lines that are allowed; with the tenth added the letter is refused, and
    // without it the same text goes out further down.
    const std::string nineLines = "[1\n2\n3\n4\n5\n6\n7\n8\n9";
    struct Case {
        std::string receiver, text, told;
    };
    // lUNA is the player's own name in other capitals, and a text of only a space and a line break
    // counts as empty. None of these cases closes the sheet, so the next one can fill it again.
    for (const Case& c : {Case{" ", "Hi", "Enter a name."}, Case{"lUNA", "Hi", "You can't write to yourself."},
                          Case{"Marigold", " \n", "Write something first."},
                          Case{"Marigold", nineLines + "\n10", "A letter can have nine lines at most."},
                          Case{"Nobody", "Hi", "There is no player with this name."}}) {
        Fill(bench, "Receiver", c.receiver);
        Fill(bench, "Message", c.text);
        world.Touch("Writing/Send");
        EXPECT_TRUE(world.Shows(c.told, 1));
        bench.StepSeconds(4);
    }
    Fill(bench, "Receiver", "Marigold");
    Fill(bench, "Message", nineLines);
    TouchAndWait(world, "Writing/Send");
    EXPECT_FALSE(IsPopupOpen());

    // Escape closes the mailbox. Marigold's answer then shows as an alert, and touching it opens
    // the letter directly, which also clears the mark for new mail.
    bench.PressKey(Key::Escape);
    ASSERT_TRUE(world.Shows("MAIL_ALERT/1", 4));
    bench.Look("social/mail/alert");
    TouchAndWait(world, "MAIL_ALERT/1");
    EXPECT_EQ(bench.Get<Label>("Reading/Sender").Text(), "Marigold");
    EXPECT_FALSE(UIManager::Inst()->MailNotifyOn);
    bench.Look("social/mail/letter");
    TouchAndWait(world, "Reading/Delete");
    TouchAndWait(world, "Popup_YesOrNo/Yes");
    EXPECT_TRUE(world.Own<Local::Mailbox>().letters.empty());
}

TEST(MailWalk, ALetterThatGetsLostWithTheLinkIsOfferedAgain) {
    // Runs once with a letter that was only begun and once with one sent into silence. In neither
    // case was its delivery confirmed, so the draft has to survive the new login.
    for (bool isSent : {false, true}) {
        SCOPED_TRACE(isSent);
        LobbyWorld world;
        Bench& bench = world.bench;
        Local::PenPal(world.servers, 0);
        OpenMailbox(world);
        TouchAndWait(world, "NewLetter");
        Fill(bench, "Receiver", "Marigold");
        Fill(bench, "Message", "Dear Marigold");
        // From here on the server gives no answer, so the letter is still pending when the link is
        // dropped. The trouble ends before the reconnection, which needs answers.
        world.servers.Game.Misbehave(Trouble::Silent);
        if (isSent) bench.Touch("Writing/Send");
        bench.Step(5);
        world.servers.Game.DropAll();
        world.servers.Game.Misbehave(Trouble::None);
        world.Touch("Lost/Reconnect");
        bench.StepUntil([] { return SceneManager::Inst()->Loading(); });
        world.GoToLobby();
        // A letter to somebody else starts empty and, closed again, doesn't use up the draft for
        // Marigold.
        MailManager::Inst()->MailPopupScript->SendMail("Jasper");
        EXPECT_EQ(bench.Get<InputField>("Writing/Message").Value(), "") << "it wasn't meant for him";
        MailManager::Inst()->MailPopupScript->Close();
        OpenMailbox(world);
        TouchAndWait(world, "NewLetter");
        EXPECT_EQ(bench.Get<InputField>("Writing/Message").Value(), "Dear Marigold");
        EXPECT_EQ(bench.Get<InputField>("Writing/Receiver").Value(), "Marigold");
        TouchAndWait(world, "Writing/Send");
        EXPECT_FALSE(IsPopupOpen());
        // Once the letter has been sent its draft is forgotten, and the next one starts empty.
        TouchAndWait(world, "NewLetter");
        EXPECT_EQ(bench.Get<InputField>("Writing/Message").Value(), "");
    }
}

TEST(MailWalk, ALetterOutlastsAGameButNotItsCross) {
    SongWorld world({}, SongWorld::Start::Later);
    MailPopup& letter = *MailManager::Inst()->MailPopupScript;
    auto begun = [&] { return world.bench.Get<InputField>("Writing/Message").Value(); };
    OpenMailbox(world);  // which closes as the game starts
    letter.SendMail("Marigold");
    Fill(world.bench, "Message", "Dear Marigold");
    // The cross gives the draft up, even for the same receiver. The start of a game further down
    // keeps it, because there the player didn't choose to stop writing.
    TouchAndWait(world, "MAIL_POPUP/Window/Close");
    letter.SendMail("Marigold");
    EXPECT_EQ(begun(), "");
    Fill(world.bench, "Message", "Dear Marigold");
    world.Launch();
    world.WaitForSong();
    letter.SendMail("Marigold");
    EXPECT_EQ(begun(), "Dear Marigold");
}

TEST(MailWalk, ALostLetterGoesOnlyToThoseWhomItHasNotReached) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        for (const char* name : {"Abe", "Bo", "Cleo"})
            world.Own<Local::Relations>().friends.push_back(world.servers.AddAccount(name, name, 2).uid);
    }});
    Bench& bench = world.bench;
    OpenMailbox(world);
    TouchAndWait(world, "NewLetter");
    TouchAndWait(world, "Contacts/Toggle");
    TouchAndWait(world, "Sheet/Friends");
    for (const char* name : {"Abe", "Bo", "Cleo"}) world.Touch(name);
    Fill(bench, "Message", "Party at eight");
    // The receivers are served one after another, each answer a second late, so at 1.5 seconds
    // Abe's letter is settled and Bo's isn't.
    world.servers.Game.Misbehave(Trouble::Delay, 1);
    world.Touch("Writing/Send");
    bench.StepSeconds(1.5);  // the first has it
    world.servers.Game.DropAll();
    world.servers.Game.Misbehave(Trouble::None);
    // Counts on the server, where a letter sent twice would show, whatever the client believes.
    auto has = [&](const char* name) {
        return world.servers.Of<Local::Mailbox>(*world.servers.FindByName(name)).letters.size();
    };
    world.Touch("Lost/Reconnect");
    bench.StepUntil([] { return SceneManager::Inst()->Loading(); });
    world.GoToLobby();
    OpenMailbox(world);
    TouchAndWait(world, "NewLetter");
    EXPECT_EQ(bench.Get<InputField>("Writing/Message").Value(), "Party at eight");
    // Bo and Cleo are left, shown as the first name and the number of the others.
    EXPECT_EQ(bench.Get<InputField>("Writing/Receiver").Value(), "Bo and 1 more");
    TouchAndWait(world, "Writing/Send");
    bench.StepSeconds(3);
    // A receiver list restored in full would have made this 2.
    EXPECT_EQ(has("Abe"), 1u);
}

TEST(MailWalk, ALetterThatWasDeletedAsTheLinkBrokeIsGone) {
    LobbyWorld world;
    Post(world, {Letter::PLAIN, "Jasper", "The first"});
    Post(world, {Letter::PLAIN, "Jasper", "The second"});
    ASSERT_EQ(MailManager::Inst()->Count(), 2);
    world.Own<Local::Mailbox>().letters.pop_back();  // as asked, but the answer never came
    world.servers.Game.DropAll();
    world.Touch("Lost/Reconnect");
    ASSERT_TRUE(world.bench.StepUntil([] { return SceneManager::Inst()->Loading(); }, 60));
    world.GoToLobby();
    // The client knew of two letters; after the new login the server's list counts, which no
    // longer has "The second".
    EXPECT_EQ(MailManager::Inst()->Count(), 1);
}

TEST(MailWalk, OnlyWhatWasMeantIsDeletedOrClosed) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Post(world, {Letter::GIFT, "Jasper", "For you", Local::ThingKind::GENERAL, 12});
    Post(world, {Letter::PLAIN, "Jasper", "An old letter"});
    OpenMailbox(world);
    TouchAndWait(world, "For you");
    // A gift that hasn't been taken gets a question of its own, and No has to leave it whole,
    // since it is taken next.
    TouchAndWait(world, "Reading/Delete");
    EXPECT_TRUE(bench.Shows("You haven't taken what is in it. Delete it for good?"));
    TouchAndWait(world, "Popup_YesOrNo/No");
    world.servers.Game.Misbehave(Trouble::Delay, 2);
    world.Touch("Reading/Answer");
    bench.StepSeconds(2.2);  // the present is there, and what the player owns now is on its way
    // Taking the gift isn't over yet. Its end would close the popup in which it began, but must
    // not close the new letter that the player has opened there meanwhile.
    bench.Touch("MAIL_POPUP/Window/Close");
    TouchAndWait(world, "NewLetter");
    EXPECT_TRUE(IsPopupOpen());
    bench.StepSeconds(5);
    EXPECT_TRUE(IsPopupOpen()) << "a letter that has been begun";
    world.servers.Game.Misbehave(Trouble::None);
    bench.PressKey(Key::Escape);

    TouchAndWait(world, "Letters");
    TouchAndWait(world, "DeleteAll");
    // Arrives while the question is open, so the player's yes can't mean it. The old letter goes;
    // the gift and this one are the two that stay.
    Post(world, {Letter::PLAIN, "Jasper", "Will you marry me?"});
    world.servers.Game.Misbehave(Trouble::Delay, 1);
    world.Touch("Popup_YesOrNo/Yes");
    bench.StepSeconds(0.5);
    EXPECT_TRUE(TouchCtrl::IsOpen()) << "whoever closes the list stops it";
    bench.StepSeconds(2);
    ASSERT_EQ(world.Own<Local::Mailbox>().letters.size(), 2u);
    EXPECT_EQ(world.Own<Local::Mailbox>().letters.back().text, "Will you marry me?");
}

TEST(MailWalk, OneReceiverWithTheSeparatorInTheNameStaysOne) {
    LobbyWorld world;
    world.servers.AddAccount("pair", "Suki&Emre", 2);
    OpenMailbox(world);
    TouchAndWait(world, "NewLetter");
    Fill(world.bench, "Receiver", "Suki&Emre");
    Fill(world.bench, "Message", "Hi");
    TouchAndWait(world, "Writing/Send");
    // The name holds the character that separates receivers in the stored text, so the names have
    // to be kept apart by a second setting.
    EXPECT_THAT(MailManager::LastReceivers(), ElementsAre("Suki&Emre"));
    // With only the joined text left, the & splits the one receiver into two.
    Settings::Delete("AddresseeNames");  // as older clients left it
    EXPECT_THAT(MailManager::LastReceivers(), ElementsAre("Suki", "Emre"));
}

TEST(MailWalk, FiveTickedFriendsGetALetterAndAreOfferedAgain) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        for (const char* name : {"Abe", "Bo", "Cleo", "Dax", "Eve", "Fay"})
            world.Own<Local::Relations>().friends.push_back(world.servers.AddAccount(name, name, 2).uid);
    }});
    Bench& bench = world.bench;
    OpenMailbox(world);
    TouchAndWait(world, "NewLetter");
    TouchAndWait(world, "Contacts/Toggle");
    TouchAndWait(world, "Sheet/Friends");
    // Fills all five places, the most that the sheet's count allows.
    for (const char* name : {"Abe", "Bo", "Cleo", "Dax", "Eve"}) world.Touch(name);
    Fill(bench, "Message", "Party at [eight]");
    bench.Look("social/mail/contacts");
    // Dragging the list brings Fay into reach. With no place left the tick isn't accepted, and the
    // count stays at 5 / 5.
    glm::vec2 list = bench.PlaceOf("Sheet/List");
    bench.Drag(list, list + glm::vec2(0, 120));
    bench.StepSeconds(1);
    world.Touch("Fay");
    EXPECT_EQ(bench.Get<Label>("Sheet/Count").Text(), "5 / 5");
    TouchAndWait(world, "Writing/Send");
    EXPECT_FALSE(IsPopupOpen());
    auto lettersOf = [&](const char* name) {
        return world.servers.Of<Local::Mailbox>(*world.servers.FindByName(name)).letters;
    };
    ASSERT_EQ(lettersOf("Eve").size(), 1u);
    // The opening bracket reaches the receiver in its full-width form.
    EXPECT_EQ(lettersOf("Eve")[0].text, "Party at ［eight]");
    EXPECT_TRUE(lettersOf("Fay").empty());

    world.RestartClient();
    EXPECT_EQ(Settings::GetInt("ConnectionsTap"), 1);
    OpenMailbox(world);
    TouchAndWait(world, "NewLetter");
    // One name and 4 more are the five of the last letter, remembered over the restart.
    EXPECT_EQ(bench.Get<InputField>("Writing/Receiver").Value(), "Abe and 4 more");
    TouchAndWait(world, "Contacts/Toggle");
    EXPECT_EQ(bench.Get<Label>("Sheet/Count").Text(), "5 / 5");
    // Typing into the receiver field replaces the ticked choice, so nobody is counted any more.
    Fill(bench, "Receiver", "Fa");
    EXPECT_EQ(bench.Get<Label>("Sheet/Count").Text(), "0 / 5");

    Settings::SetInt("AccountUID", int(world.Account().uid) + 1);  // as if somebody else had played last
    bench.Step();
    world.RestartClient();
    OpenMailbox(world);
    // The remembered receivers belong to the account that wrote to them and must not be offered to
    // another.
    TouchAndWait(world, "NewLetter");
    EXPECT_EQ(bench.Get<InputField>("Writing/Receiver").Value(), "");
}

TEST(MailWalk, WhoGotTheLetterDoesNotGetItTwice) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        for (const char* name : {"Abe", "Bo", "Cleo"})
            world.Own<Local::Relations>().friends.push_back(world.servers.AddAccount(name, name, 2).uid);
    }});
    OpenMailbox(world);
    TouchAndWait(world, "NewLetter");
    TouchAndWait(world, "Contacts/Toggle");
    TouchAndWait(world, "Sheet/Friends");
    for (const char* name : {"Abe", "Bo", "Cleo"}) world.Touch(name);
    Fill(world.bench, "Message", "Party at eight");
    GameAccount &bo = *world.servers.FindByName("Bo"), &abe = *world.servers.FindByName("Abe");
    // Renamed on the server behind the client's back, so the ticked name finds nobody there while
    // the other two get their letters.
    bo.name = "Beau";
    TouchAndWait(world, "Writing/Send");
    EXPECT_TRUE(world.Shows("Bo: There is no player with this name."));
    world.bench.Look("social/mail/refused");
    // The sheet stays open with only the refused receiver, so sending again can't reach Abe a
    // second time.
    EXPECT_EQ(world.bench.Get<InputField>("Writing/Receiver").Value(), "Bo");
    bo.name = "Bo";
    world.bench.StepSeconds(3);
    TouchAndWait(world, "Writing/Send");
    EXPECT_FALSE(IsPopupOpen());
    EXPECT_EQ(world.servers.Of<Local::Mailbox>(bo).letters.size(), 1u);
    EXPECT_EQ(world.servers.Of<Local::Mailbox>(abe).letters.size(), 1u);
}

TEST(MailWalk, ABlockedPlayersLetterGoesAndTakesNoOtherAlong) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        world.Own<Local::Relations>().blocks = {Local::PenPal(world.servers, 1).uid};
    }});
    Post(world, BeatGift(5));
    OpenMailbox(world);
    TouchAndWait(world, "For you");
    // The sender is recognised as blocked in spite of the capitals, and the letter goes from the
    // server as well. The open gift stays, though it too is from Jasper.
    Post(world, {Letter::PLAIN, "JASPER", "Let me in"});
    world.bench.Step(3);
    EXPECT_EQ(world.Own<Local::Mailbox>().letters.size(), 1u);
    EXPECT_EQ(MailManager::Inst()->Count(), 1);
    EXPECT_THAT(ShownAmounts(), ElementsAre(5));
    // This kind is exempt from blocking, because it tells the player something that has already
    // happened.
    Post(world, {Letter::PARTED, "JASPER"});
    world.bench.Step(3);
    EXPECT_EQ(MailManager::Inst()->Count(), 2) << "a blocked partner's farewell is read";
}

TEST(MailWalk, TakingAllEndsAsItselfOnABadDay) {
    LobbyWorld world;
    for (int gift = 0; gift < 3; ++gift) Post(world, BeatGift(100));
    OpenMailbox(world);
    world.servers.Misbehave(Trouble::Delay, 1);
    world.Touch("TakeAll");
    // The list is closed while the answer is still on its way, and the taking has to come to its
    // end without it. Taken gifts remain as letters, so there are still three.
    UIManager::Inst()->CloseSlideMenu();
    world.bench.StepSeconds(3);
    EXPECT_EQ(MailManager::Inst()->Count(), 3);
    EXPECT_TRUE(world.bench.Shows("3,100"));

    world.servers.Misbehave(Trouble::None);
    // Now no request to take a gift is answered. After some 10 seconds the player is asked, and 30
    // more without a choice end the link; neither the sequence nor the loading sign may stay
    // behind.
    world.servers.Game.On(350, [](ServerSession&, BodyReader) {});
    OpenMailbox(world);
    world.Touch("TakeAll");
    world.bench.StepSeconds(10.5);
    EXPECT_TRUE(UIManager::Inst()->IsAsking());
    world.bench.StepSeconds(30);  // the gift may have been given, so the link ends
    EXPECT_FALSE(MailManager::IsRunningSequence());
    EXPECT_FALSE(NetLoading::m_isNowLoading);
    world.Touch("Popup_Ok/Close");
    EXPECT_TRUE(world.bench.Shows("Lost/Reconnect"));
}

TEST(MailWalk, CouponsAndUnknownItemsShow) {
    LobbyWorld world;
    Post(world, {Letter::GIFT, "Jasper", "Half", 125, 2, 2});
    Post(world, {Letter::GIFT, "Jasper", "Unknown", Local::ThingKind::PART, 999999});
    // A letter of an unknown kind isn't counted, so three posts make two mails. An unknown item in
    // a known kind is counted and still has to open.
    Post(world, {77, "Jasper", "Of no kind"});
    EXPECT_EQ(MailManager::Inst()->Count(), 2);
    OpenMailbox(world);
    TouchAndWait(world, "Half");
    EXPECT_EQ(world.bench.Get<Sprite>("Coupon/Tens").SpriteName(), "item_popup_coupon_slot_num5");
    world.bench.Look("social/mail/coupon");
    world.bench.PressKey(Key::Escape);
    TouchAndWait(world, "Unknown");
    EXPECT_TRUE(world.bench.Shows("Item/Priceless"));
}

TEST(MailRows, PreviewAndTimeLeft) {
    LobbyWorld world;
    // 20 characters fit, and from the 21st on dots take their place. A line break ends the preview
    // too, however short the text.
    for (auto [text, shown] :
         {std::pair("12345678901234567890", "12345678901234567890"),
          std::pair("123456789012345678901", "12345678901234567890..."), std::pair("one\ntwo", "one...")})
        EXPECT_EQ(MailItem::Preview({.Context = text}), shown);
    // Units are rounded down: 30 hours are 1 day, 49 hours are 2, and 3599 seconds are 59 minutes.
    // So the moment that passes before the check changes none of the results.
    for (auto [seconds, shown] :
         {std::pair(30 * 3600, "1 day left"), std::pair(49 * 3600, "2 days left"), std::pair(3599, "59 minutes left"),
          std::pair(30, "Less than a minute"), std::pair(-5, "Expired")}) {
        DateTime end = TimeManager::GetDateTime().AddSeconds(seconds);
        EXPECT_EQ(MailItem::TimeLeft(fmt::format("{:04}-{:02}-{:02}-{:02}:{:02}:{:02}:000", end.Year(), end.Month(),
                                                 end.Day(), end.Hour(), end.Minute(), end.Second())),
                  shown);
    }
    // A time that can't be read counts as over.
    EXPECT_EQ(MailItem::TimeLeft("soon"), "Expired");
}

TEST(MailAlerts, EachOpensItsMail) {
    LobbyWorld world;
    struct Case {
        Letter letter;
        const char *sprite, *header;
    };
    // Alerts are numbered as they come and a number isn't used again, so each case, posting one
    // letter, finds its own under the next number.
    int number = 0;
    world.bench.StepSeconds(5);  // what comes earlier is stored mail
    for (const Case& one :
         {Case{{Letter::GIFT, "Jasper", "", Local::ThingKind::ACCESSORY, 2010}, "mail_instant_gift", "recieve_gift"},
          Case{{Letter::PRESENT_OF_THE_GAME, "Game", "", Local::Currency::EXP, 5}, "mail_instant_gift", "recieve_gift"},
          Case{{Letter::WISH, "Jasper", "", Local::ThingKind::GENERAL, 12}, "mail_instant_pester", "recieve_pester"},
          Case{{Letter::MARKET, "Market", "8/12/1", Local::Currency::GOLD, 50}, "mail_instant_market", "recieve_gift"},
          Case{{Letter::PLAIN, "Jasper", "Hi"}, "mail_instant_letter", "recieve_letter"}}) {
        Post(world, one.letter);
        std::string alert = "MAIL_ALERT/" + std::to_string(++number);
        EXPECT_EQ(world.bench.Get<Sprite>(alert).SpriteName(), one.sprite);
        TouchAndWait(world, alert);
        // The sprites' names are spelled "recieve", so correcting the word in the cases alone
        // would break the comparison.
        EXPECT_EQ(world.bench.Get<Sprite>("MAIL_POPUP/Window/Header").SpriteName(),
                  std::string("mail_popup_") + one.header);
        EXPECT_FALSE(world.bench.Shows(alert));
        MailManager::Inst()->MailPopupScript->Close();
        world.bench.Step();
    }
}

TEST(MailAlerts, TheStackKeepsThirtyInOnePlace) {
    LobbyWorld world;
    MailAlert& alerts = *MailAlert::Inst();
    // One more than the stack holds: the oldest goes, the count on top says 30, and the alerts
    // below the top one are hidden.
    for (int id = 1; id <= 31; ++id) alerts.AlertLetter(id, "Sender" + std::to_string(id));
    EXPECT_FALSE(alerts.CheckExistMail(1));
    EXPECT_EQ(world.bench.Get<Label>("MAIL_ALERT/31/Count/Text").Text(), "30");
    EXPECT_FALSE(world.bench.Get<Sprite>("MAIL_ALERT/30").IsVisible());
    alerts.CloseAlert(31);
    EXPECT_TRUE(world.bench.Get<Sprite>("MAIL_ALERT/30").IsVisible()) << "the next one has been there all the time";

    // Takes the place of the letter alert from the same sender, so 29 is no longer there.
    alerts.AlertDoggebi("Sender29", [] {});
    EXPECT_FALSE(alerts.CheckExistMail(29));
    alerts.AlertBreakup(40, "Ex");
    // Clears the letters' alerts away. Two alerts outlast this, and one of them is gone after a
    // minute.
    alerts.OptionDeleteAlert();
    world.bench.Step();
    EXPECT_EQ(alerts.Object().GetAllInChildren<AlertButton>().size(), 2u);
    world.bench.StepSeconds(60.1);
    EXPECT_EQ(alerts.Object().GetAllInChildren<AlertButton>().size(), 1u);
}

TEST(MailAlerts, ALetterHidesNoOfferThatSomebodyWaitsFor) {
    LobbyWorld world;
    MailAlert& alerts = *MailAlert::Inst();
    // The offer becomes alert 1 and the letter alert 2, although the mail's own id is 1. The offer
    // stays on top, and its count includes the letter beneath.
    alerts.AddTradeAlert({.Name = "Jasper"});
    alerts.AlertLetter(1, "Marigold");
    EXPECT_TRUE(world.bench.Get<Sprite>("MAIL_ALERT/1").IsVisible());
    EXPECT_FALSE(world.bench.Get<Sprite>("MAIL_ALERT/2").IsVisible());
    EXPECT_EQ(world.bench.Get<Label>("MAIL_ALERT/1/Count/Text").Text(), "2");
}

// Sends the invitation as the server would, naming a room that really exists, so that it can be
// followed. The fields have to be written in the order in which the client reads them. Kind 3 is
// the forced invitation, which takes the player along without being asked.
uint32_t InviteToARoom(LobbyWorld& world, uint8_t kind) {
    uint32_t room = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {.name = "Disco"}, 2).number;
    BodyWriter invitation;
    invitation.U8(kind).Text("Luna", 60).U32(1).U32(room).Text("", 20).CountedText("Come").Text("Jasper", 60);
    world.servers.Tell(world.Account(), 453, invitation);
    return room;
}

TEST(MailInvitations, OneIsFollowed) {
    LobbyWorld world;
    uint32_t room = InviteToARoom(world, 1);
    TouchAndWait(world, "MAIL_ALERT/1");
    world.bench.Look("social/mail/invitation");
    world.Touch("Reading/Answer");
    EXPECT_TRUE(world.bench.StepUntil([&] { return Server::Inst()->m_RoomNum == int(room); }));
}

TEST(MailInvitations, OnlyAFriendsEndsAndNotDuringAGame) {
    LobbyWorld world;
    MailAlert& alerts = *MailAlert::Inst();
    auto count = [&] { return alerts.Object().GetAllInChildren<AlertButton>().size(); };
    alerts.HideAlert();  // as a game does
    InviteToARoom(world, 1);
    InviteToARoom(world, 2);
    // The time during which the alerts are hidden doesn't count. Shown again, both last another
    // 299 seconds; 2 seconds later, past 300, one has run out.
    world.bench.StepSeconds(301);
    alerts.ShowAlert();
    world.bench.StepSeconds(299);
    EXPECT_EQ(count(), 2u);
    world.bench.StepSeconds(2);
    EXPECT_EQ(count(), 1u) << "the game's own stays";
}

TEST(MailInvitations, AForcedOneCountsDown) {
    LobbyWorld world;
    InviteToARoom(world, 3);
    for (const char* text : {"Come 5", "Come 4", "Come 3", "Come 2", "Come 1"}) EXPECT_TRUE(world.Shows(text, 1.2));
    // A change of scene during the countdown is turned down, so the player is still in the lobby
    // and is then led into the room.
    SceneManager::Inst()->LoadScene(SCENE::SERVER_SELECT, false, false);
    EXPECT_EQ(SceneManager::NowScene(), SCENE::LOBBY);
    EXPECT_TRUE(world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::WAITINGROOM; }));
}

TEST(MailInvitations, AForcedOneDoesNotHoldUpAReconnection) {
    LobbyWorld world;
    InviteToARoom(world, 3);
    ASSERT_TRUE(world.Shows("Come 5", 1.2));
    world.servers.Game.DropAll();
    world.Touch("Lost/Reconnect");
    ASSERT_TRUE(world.bench.StepUntil([] { return SceneManager::Inst()->Loading(); }, 60));
    world.GoToLobby();
    // Longer than the countdown from five: the invitation ended with the link and must not pull
    // the player into the room after the new login.
    world.bench.StepSeconds(10);
    EXPECT_EQ(SceneManager::NowScene(), SCENE::LOBBY);
}

TEST(MailInvitations, ARoomInvitesAFriend) {
    RoomWorld world({.player = {.prepare = [](LobbyWorld& world) {
                         world.Own<Local::Relations>().friends = {Local::PenPal(world.servers, 0).uid};
                     }}});
    OpenMailbox(world);
    world.bench.Look("social/mail/in_room", {"Drawer/Chat"});
    world.bench.PressKey(Key::Escape);
    // No receiver is given, so the player picks one from the contacts.
    MailManager::Inst()->MailPopupScript->Invite("");
    world.bench.StepSeconds(0.3);
    Fill(world.bench, "Message", "Join me");
    world.Touch("Marigold");
    world.bench.Look("social/mail/invite");
    TouchAndWait(world, "Writing/Send");
    EXPECT_FALSE(IsPopupOpen());
    // Marigold follows the invitation, which makes two with the player.
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.Room().members.size() == 2; }));
}

// The letters are delivered before the mailbox opens, so there is something in it to touch.
WANDER(Mailbox, LobbyWorld, Welcome(world), OpenMailbox(world))

}  // namespace
