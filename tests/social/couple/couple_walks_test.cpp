/*
 * Plays through the couple's page, proposals and partings as a player would, by touches and typing
 * against local servers. A test seeds the servers, often with MakeCouple before the scene starts,
 * walks through the screens with TouchAndWait, OpenPage and Write, and compares what is shown with
 * the couple that Own finds on the server. Changes from the other side come through CoupleNews,
 * Matchmaking or a direct write to the server's data. The waits between touches let answers and
 * sliding windows arrive, so they are part of the walk.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "net/request/net_loading.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/emotes/picker/emotion_ui.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"
#include "server/items/belongings.h"
#include "server/rooms/computer_players.h"
#include "server/shop/goods.h"
#include "server/shop/till.h"
#include "server/social/couples.h"
#include "server/social/matchmaking.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "social/couple/couple_manager.h"
#include "social/couple/couple_popups.h"
#include "social/couple/couple_ui.h"
#include "social/mail/mail_item_info.h"
#include "social/profile/character_info_ui.h"
#include "support/song_world.h"

using Local::Couple;
using Local::Couples;
using Local::Letter;

namespace {

void TouchAndWait(LoginWorld& world, const std::string& what, double seconds = 1) {
    world.Touch(what);
    world.bench.StepSeconds(seconds);
}

// The player and Jasper, since yesterday.
void MakeCouple(LobbyWorld& world) {
    // Server time counts in units of 100 nanoseconds. A day is 864,000,000,000 of them, too many
    // for 32 bits, hence the LL. With a start yesterday the page says day 2, and the 500 + 250 =
    // 750 points below appear there as 150/600 of level 3.
    int64_t day = 24LL * 60 * 60 * 10'000'000;
    // The assignment replaces the whole list, so another couple must be added after this call, and
    // a pointer from Own must not be kept across it. The boards of notes are looked up by the uid
    // 7.
    world.servers.Shared<Couples>().all = {{.uid = 7,
                                            .senderUid = world.Account().uid,
                                            .receiverUid = Local::PenPal(world.servers, 1).uid,
                                            .senderPoints = 500,
                                            .receiverPoints = 250,
                                            .since = world.servers.Now() - day}};
}

// Null means that the player has no couple. Otherwise the result is the server's own entry:
// writing through it changes the server's data without telling the client. Ask again after a
// parting instead of keeping the pointer.
Couple* Own(LobbyWorld& world) {
    return world.servers.Shared<Couples>().Of(world.Account().uid);
}

// The card has to show after a tenth of a second already, while IsOpen may take longer. The last
// four seconds let the page fill before a test touches it.
void OpenPage(LobbyWorld& world) {
    TouchAndWait(world, "CoupleButton", 0.1);
    EXPECT_TRUE(world.Shows("COUPLE_UI/Slide/Card"));
    world.bench.StepUntil([] { return Scene::FindFirst<CoupleUI>()->IsOpen(); });
    world.bench.StepSeconds(4);
}

// The board's name is part of both paths, so that the note of the other board isn't filled or sent
// by mistake.
void Write(LobbyWorld& world, const std::string& board, const std::string& text) {
    world.bench.Get<InputField>(board + "/Note").SetValue(text);
    TouchAndWait(world, board + "/Send");
}

TEST(CoupleWalk, ACardLeadsToItsOwnCouple) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        MakeCouple(world);
        GameAccount& partner = world.servers.AccountOfIdentity("Nora");
        partner.name = "Nora";
        world.servers.Get<Local::ComputerPlayers>().Dress(partner);
        world.servers.Shared<Couples>().all.push_back({.uid = 8,
                                                       .senderUid = Local::PenPal(world.servers, 0).uid,
                                                       .receiverUid = partner.uid,
                                                       .since = world.servers.Now()});
    }});
    uint32_t other = Local::PenPal(world.servers, 0).uid;
    CharacterInfo_UI::Inst()->Open(other);
    world.bench.StepSeconds(5);
    // The news concerns couple 7 while the card shows somebody of couple 8. If the record that it
    // brings replaced the card's couple, the touch below would open the page of 7.
    Local::CoupleNews::TellChange(world.servers, world.Account().uid);  // the partner changes their page
    world.bench.StepSeconds(1);
    world.Touch("CHARACTERINFO/Slide/Beside/Couple");
    world.bench.StepSeconds(5);
    EXPECT_EQ(CoupleManager::Inst()->GetCoupleData()->CoupleUID, 8u);
    EXPECT_TRUE(world.bench.Shows("COUPLE_UI/Slide/Card"));
    EXPECT_TRUE(world.bench.Shows(Local::PenPal(world.servers, 0).name));
}

TEST(CoupleWalk, ProposalsAreRefusedAndAcceptedOnEitherSide) {
    RoomWorld world({.beforeScene = [](RoomWorld& world) {
        for (int i = 0; i < 2; ++i) world.AddComputer({}, Local::Role::Player, GameAccount::MALE);
    }});
    Bench& bench = world.bench;
    bench.StepUntil([] { return UserInfo_Room::Inst()->IsLoadingComplete(); });
    bench.StepSeconds(2.5);
    auto& matches = world.servers.Get<Local::Matchmaking>();
    // The comparison serves as an index: it is 1 if computer 0 is the loner and 0 otherwise, so
    // the other is whichever of the two isn't the loner. That needs the loner to be in this room,
    // which the next line makes sure of.
    GameAccount &loner = matches.Loner(), &other = world.Computer(&world.Computer(0).account == &loner).account;
    ASSERT_NE(world.Room().Find(loner.uid), nullptr);

    // The avatar is touched where the camera projects it at that moment, so the walk doesn't
    // depend on where it stands. From there the way leads through the Function tab to Propose and
    // to a question that needs a yes.
    auto propose = [&](const GameAccount& to) {
        auto avatar = Waitingroom_State::Inst()->GetCharInfo(to.uid);
        bench.Touch(glm::vec2(Camera::Main()->WorldToScreen(avatar->GetCharRnd()->GetBip()->Position())));
        bench.StepUntil([] { return EmotionUI::Loaded()->IsOpen(); }, 1);
        bench.Touch("Tabs/Function");
        bench.StepSeconds(1.6);
        bench.Touch("Propose");
        TouchAndWait(world, "Popup_YesOrNo/Yes", 1);
    };
    // The loner refuses and the other accepts further down, so both outcomes of a proposal by the
    // player are seen in one room.
    propose(loner);
    EXPECT_TRUE(world.Shows("Luna, it was a no this time.", 3));
    EXPECT_EQ(Own(world), nullptr);
    bench.StepSeconds(5);

    TouchAndWait(world, "MailButton");
    matches.Propose(other, world.Account());
    EXPECT_TRUE(world.Shows("POPUP_COUPLE", 3)) << "over an open window";
    // The touch lands on Yes just after the window has appeared and must not be taken as an
    // answer. Own is still null further down, after Escape has closed the window.
    bench.Touch(bench.PlaceOf("POPUP_COUPLE/Window/Buttons/Yes"));  // meant for what lay there before
    bench.StepSeconds(0.5);
    bench.Look("social/couple/proposal");
    bench.PressKey(Key::Escape);
    bench.StepSeconds(1);
    EXPECT_FALSE(bench.Shows("POPUP_COUPLE"));
    EXPECT_EQ(Own(world), nullptr);
    // The first Escape took only the proposal away. This one is for the mail window beneath it,
    // which would otherwise lie over the avatar that is touched next.
    bench.PressKey(Key::Escape);
    bench.StepSeconds(1);

    propose(other);
    bench.StepSeconds(6);
    ASSERT_NE(Own(world), nullptr);
    EXPECT_TRUE(Own(world)->Has(other.uid));
    EXPECT_NE(CoupleManager::Inst()->GetOwnCoupleUID(), 0u);
    world.RestartServers();
    EXPECT_NE(CoupleManager::Inst()->GetOwnCoupleUID(), 0u) << "their channel is open again";
}

TEST(CoupleWalk, ComputerPlayersProposeAfterASong) {
    // Start::Later leaves the launch to the loop, which plays up to eight songs and stops at the
    // first proposal. The test thus doesn't depend on which song brings it.
    SongWorld world(
        {.beforeScene = [](RoomWorld& world) { world.AddComputer({}, Local::Role::Player, GameAccount::MALE); }},
        SongWorld::Start::Later);
    world.servers.Get<Local::Matchmaking>().KeepCourting();
    bool isAsked = false;
    for (int song = 0; song < 8 && !isAsked; ++song) {
        world.Launch();
        world.WaitForSong();
        world.WaitForResult();
        world.CloseResult();
        isAsked = world.Shows("POPUP_COUPLE", 0.5);
    }
    EXPECT_TRUE(isAsked);
    world.bench.Look("social/couple/proposal_after_song");
}

TEST(CoupleWalk, APageShowsWhatIsPublished) {
    LobbyWorld world({.prepare = MakeCouple});
    auto written = [&] { return world.bench.Get<InputField>("Introduction/Text").Value(); };
    OpenPage(world);
    // The first text is turned down, and the field goes back to what is published, here nothing.
    // The second is typed but never sent, so closing the page has to drop it.
    TouchAndWait(world, "Introduction/Text");
    world.bench.Type("Two nitwits");
    TouchAndWait(world, "Introduction/Edit");
    EXPECT_EQ(written(), "");
    TouchAndWait(world, "Introduction/Text");
    world.bench.Type("Two hearts");
    TouchAndWait(world, "COUPLE_UI/Slide/Tabs/Close", 2);
    OpenPage(world);
    // The sum is empty only if both the field and the server's text are.
    EXPECT_EQ(written() + Own(world)->about, "");
}

TEST(CoupleWalk, WhatIsRefusedErasesNothing) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) { MakeCouple(world), Own(world)->about = "Two hearts"; }});
    OpenPage(world);
    TouchAndWait(world, "Introduction/Text");
    // The field already holds the published text, and the word is added to it. The refusal
    // concerns the whole text, so the server must still have the old one at the end.
    world.bench.Type(" nitwit");
    TouchAndWait(world, "Introduction/Edit");
    EXPECT_TRUE(world.bench.Shows(TextManager::GetText(TextEnum::String_Error_Unserviceability)));

    // From here on the server denies what is asked. A note may leave its field only after the
    // server has taken it, or the player would have to type it again.
    world.servers.Misbehave(Trouble::Deny);
    for (const char* board : {"Guest", "Talk"}) {
        TouchAndWait(world, std::string("Tabs/") + board);
        Write(world, board, "Good night");
        EXPECT_EQ(world.bench.Get<InputField>(std::string(board) + "/Note").Value(), "Good night") << board;
    }
    world.servers.Misbehave(Trouble::None);
    TouchAndWait(world, "COUPLE_UI/Slide/Tabs/Close", 2);
    EXPECT_EQ(Own(world)->about, "Two hearts");
}

TEST(CoupleWalk, ThePageKeepsWhatTheTwoWrite) {
    LobbyWorld world({.prepare = MakeCouple});
    Bench& bench = world.bench;
    OpenPage(world);
    EXPECT_TRUE(Scene::Find("Couple_Sender") && Scene::Find("Couple_Receiver"));
    EXPECT_EQ(bench.Get<Label>("Couple/Points/Text").Text(), "Level 3 150/600");
    EXPECT_EQ(bench.Get<Sprite>("Card/Couple/Sender").Width(), 273);
    bench.Look("social/couple/page");

    TouchAndWait(world, "Introduction/Text");
    bench.Type("Two [b]hearts");
    // A fresh record comes while the text is unfinished. The check on the icon shows that the edit
    // is still open, and the touch after it must send the typed text and not bring back the
    // record's.
    CoupleManager::Inst()->ReqCoupleData(world.Account().uid);  // as a letter of his does
    bench.StepSeconds(0.5);
    EXPECT_EQ(bench.Get<Sprite>("Introduction/Edit/Icon").SpriteName(), "check");
    bench.Touch("Introduction/Edit");
    bench.StepSeconds(1);
    // The opening bracket is turned into its full-width form, so that a label can't read [b] as
    // markup. The closing one starts nothing by itself and stays.
    EXPECT_EQ(Own(world)->about, "Two ［b]hearts");
    EXPECT_TRUE(bench.Shows("Two ［b]hearts"));

    TouchAndWait(world, "Tabs/Guest");
    // Spaces alone count as nothing written. The board's size of 1 after the next note shows that
    // they were not stored.
    Write(world, "Guest", "  ");
    EXPECT_TRUE(bench.Shows("Write something first."));
    Write(world, "Guest", "Welcome!");
    EXPECT_EQ(world.servers.Shared<Local::CoupleGuestBooks>().boards[7].size(), 1u);
    EXPECT_TRUE(bench.Shows("Welcome!"));
    bench.Look("social/couple/guest_book");

    TouchAndWait(world, "Tabs/Talk");
    EXPECT_FALSE(bench.Shows("Welcome!")) << "each list keeps its own kind";
    Write(world, "Talk", "Good [night]");
    // The wait gives Jasper time to answer. His note must come second, after the player's, and
    // appear without another touch.
    bench.StepSeconds(4);
    const auto& talk = world.servers.Shared<Local::CoupleTalks>().boards[7];
    ASSERT_EQ(talk.size(), 2u) << "he has answered";
    EXPECT_EQ(talk[0].text, "Good ［night]");
    EXPECT_TRUE(bench.Shows(talk[1].text)) << "his note comes by itself";
    bench.Look("social/couple/talk");

    TouchAndWait(world, "Beside/Letter");
    EXPECT_EQ(bench.Get<InputField>("MAIL_POPUP/Writing/Receiver").Value(), "Jasper");
    TouchAndWait(world, "MAIL_POPUP/Window/Close");
    TouchAndWait(world, "Beside/About");
    bench.Look("social/couple/help");
    TouchAndWait(world, "Help/Done");
    TouchAndWait(world, "COUPLE_UI/Slide/Tabs/Close");
    EXPECT_FALSE(bench.Shows("COUPLE_UI"));
}

TEST(CoupleWalk, ThePageIsDecoratedWithWhatTheCoupleMayBuy) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        MakeCouple(world);
        world.Own<Local::Belongings>().cash = 1000;
        world.servers.Habits.stowsForCouplesLate = true;
    }});
    Bench& bench = world.bench;
    OpenPage(world);
    // Two cards take turns as the list moves on, so the names are swapped with each move: Two for
    // the flower, One for the pose, Two for the background and One for the page. The lambdas
    // capture the names by reference and so follow the swap.
    const char *now = "One", *next = "Two";
    auto button = [&] { return std::string("Items/Cards/") + now + "/Button"; };
    auto look = [&] { return bench.Get<Sprite>(button()).SpriteName(); };
    EXPECT_EQ(look(), "couple_item_btn_equipped");
    // At level 3 one of each kind but the page is for sale, next to what everybody has.
    for (const char* kind : {"Flower", "Pose", "Background"}) {
        TouchAndWait(world, std::string("Items/") + kind);
        // A drag of 120 to the left brings the next item. For the page the Next button is used
        // instead, so both ways are walked.
        glm::vec2 area = bench.PlaceOf("Items/Cards/Area");
        bench.Drag(area + glm::vec2(60, 0), area - glm::vec2(60, 0));
        std::swap(now, next);
        bench.StepSeconds(3);
        bench.Look(fmt::format("social/couple/items_{}", kind));
        // The button passes through three looks: buynow, then equip once paid, then equipped after
        // one more touch. Buying alone doesn't put an item on.
        EXPECT_EQ(look(), "couple_item_btn_buynow") << kind;
        TouchAndWait(world, button());
        TouchAndWait(world, "BUYINGOPTION_COMMON/Window/Buy", 2);
        EXPECT_EQ(look(), "couple_item_btn_equip") << kind;
        TouchAndWait(world, button());
        EXPECT_EQ(look(), "couple_item_btn_equipped") << kind;
        bench.StepSeconds(3);
    }
    TouchAndWait(world, "Items/Skin");
    TouchAndWait(world, "Items/Next");
    std::swap(now, next);
    // The next page design can't be bought at this level. The skin therefore stays at 4 below,
    // beside the new flower 5, pose 7 and background 6.
    EXPECT_EQ(look(), "couple_item_btn_grade");
    const Couple& couple = *Own(world);
    EXPECT_THAT((std::array{couple.flower, couple.pose, couple.background, couple.skin}),
                testing::ElementsAre(5u, 7u, 6u, 4u));
}

TEST(CoupleWalk, WhatOneHasBoughtIsNotSoldToTheOther) {
    constexpr uint32_t FLOWER = 5;
    LobbyWorld world({.prepare = MakeCouple});
    const Local::Goods flower = *Local::Goods::Find(world.servers, Local::ThingKind::COUPLE, FLOWER);
    Local::Till& till = world.servers.Get<Local::Till>();
    EXPECT_EQ(till.CheckBuyer(world.Account(), flower), Local::DONE);
    // Only the partner's belongings change between the two checks. The account itself still lacks
    // the flower, so the till has to look at the things of both.
    world.servers.Of<Local::Belongings>(Local::PenPal(world.servers, 1)).Add(Local::ThingKind::COUPLE, FLOWER);
    EXPECT_EQ(till.CheckBuyer(world.Account(), flower), Local::Till::OWNED_ALREADY);
}

TEST(CoupleWalk, WhatEitherHasChangedStaysChanged) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        MakeCouple(world);
        // Items 5, 6 and 7 are a flower, a background and a pose. Owning them from the start lets
        // the test put them on without the shop.
        for (uint32_t item : {5, 6, 7}) world.Own<Local::Belongings>().Add(Local::ThingKind::COUPLE, item);
    }});
    Bench& bench = world.bench;
    OpenPage(world);
    CoupleUI& page = *Scene::FindFirst<CoupleUI>();
    const Couple& couple = *Own(world);
    // Before the first answer has come.
    page.EquipCoupleItem(COUPLE_TYPE::Flower, 5);
    // This change is made while the flower's is still unanswered. If it were built from the last
    // record alone, it would put the old flower back.
    page.EquipCoupleItem(COUPLE_TYPE::Pose, 7);
    bench.StepSeconds(1);
    EXPECT_EQ(std::pair(couple.flower, couple.pose), std::pair(5u, 7u));

    // Typed text is kept when a fresh record comes, but a field that is merely selected takes the
    // new text. The change of background that follows must then leave Jasper's words and flower 5
    // as they are, and not send older values.
    TouchAndWait(world, "Introduction/Text");  // a cursor changes nothing yet
    Own(world)->about = "Written by Jasper";
    Local::CoupleNews::TellChange(world.servers, world.Account().uid);
    bench.StepSeconds(1);
    EXPECT_TRUE(bench.Shows("Written by Jasper"));
    page.EquipCoupleItem(COUPLE_TYPE::Background, 6);
    bench.StepSeconds(1);
    EXPECT_EQ(std::tuple(couple.about, couple.background, couple.flower), std::tuple("Written by Jasper", 6u, 5u));
}

TEST(CoupleWalk, VisitorsOnlyReadAndLeaveANote) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        GameAccount &her = Local::PenPal(world.servers, 0), &him = Local::PenPal(world.servers, 1);
        // Couple 9 consists of the two pen pals, so the player is a visitor. Her talk is stored
        // only to check at the end that a visitor doesn't see it.
        world.servers.Shared<Couples>().all = {
            {.uid = 9, .senderUid = her.uid, .receiverUid = him.uid, .since = world.servers.Now(), .about = "Hello!"}};
        world.servers.Shared<Local::CoupleTalks>().Write(world.servers, 9, her.uid, "Only for you");
    }});
    Bench& bench = world.bench;
    CharacterInfo_UI::Inst()->Open(Local::PenPal(world.servers, 0).uid);
    bench.StepUntil([] { return CharacterInfo_UI::Inst()->IsOpen(); });
    bench.StepSeconds(1);
    TouchAndWait(world, "Beside/Couple", 7);
    EXPECT_FALSE(CharacterInfo_UI::Inst()->IsOpen());
    bench.Look("social/couple/anothers");
    for (const char* own : {"Tabs/Talk", "Beside/Letter", "Beside/Breakup", "Introduction/Edit", "Items/Next"})
        EXPECT_FALSE(bench.Shows(own)) << own;
    EXPECT_EQ(bench.Get<Sprite>("Items/Cards/One/Button").SpriteName(), "couple_item_btn_equipped");
    // Visitors read the introduction in the same field that the couple writes in, so the touch
    // must not select it.
    bench.Touch("Introduction/Text");
    EXPECT_FALSE(bench.Get<InputField>("Introduction/Text").IsSelected());
    TouchAndWait(world, "COUPLE_UI/Slide/Tabs/Guest");
    Write(world, "Card/Guest", "Lovely page");
    EXPECT_TRUE(bench.Shows("Lovely page"));
    EXPECT_FALSE(bench.Shows("Only for you"));
}

TEST(CoupleWalk, PartingByConsentAndAtOnce) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        MakeCouple(world);
        world.Own<Local::Belongings>().cash = 1000;
    }});
    Bench& bench = world.bench;
    OpenPage(world);
    TouchAndWait(world, "Beside/Breakup", 2);
    // Parting at once takes a thing, number 48, which the player doesn't have yet, so this button
    // offers to buy it. Suggest asks the partner for consent instead.
    EXPECT_EQ(bench.Get<Sprite>("BREAKUP_POPUP/Window/Notify").SpriteName(), "farewell_btn_buying");
    bench.Look("social/couple/part");
    TouchAndWait(world, "BREAKUP_POPUP/Window/Suggest");
    TouchAndWait(world, "Popup_YesOrNo/Yes", 2);
    EXPECT_TRUE(bench.Shows("Beside/Parting"));
    TouchAndWait(world, "Beside/Breakup", 2);
    // While the partner hasn't answered, the button for suggesting is closed, so a second wish
    // can't be sent on top of the first.
    EXPECT_EQ(bench.Get<Sprite>("BREAKUP_POPUP/Window/Suggest").SpriteName(), "farewell_btn_farewell_closed");
    TouchAndWait(world, "BREAKUP_POPUP/Window/Close", 3);
    EXPECT_FALSE(bench.Shows("Beside/Parting")) << "he has said no meanwhile";
    TouchAndWait(world, "COUPLE_UI/Slide/Tabs/Close");

    // He wants to stay at first, and then asks himself.
    bench.StepSeconds(40);
    // The letter is touched by its place, at a fixed offset within the list, so the wish to part
    // has to lie in that row.
    auto openLetter = [&] {
        TouchAndWait(world, "MailButton", 2);
        TouchAndWait(world, "MAIL_SYSTEM/Window/Letters");
        bench.Touch(bench.PlaceOf("MAIL_SYSTEM/Window/List") + glm::vec2(-60, 130));
        bench.StepSeconds(1);
        EXPECT_TRUE(bench.Shows("Jasper would like to break up with you. Do you agree?"));
    };
    openLetter();
    bench.Look("social/couple/wish_to_part");
    // Escape closes the letter without answering it, so the same touch must open it again. A no
    // leaves the couple as it is, and a yes ends it and puts a PARTED letter last in the player's
    // mailbox.
    bench.PressKey(Key::Escape);
    bench.StepSeconds(1);
    EXPECT_FALSE(bench.Shows("COUPLE_MAIL_POPUP"));
    bench.Touch(bench.PlaceOf("MAIL_SYSTEM/Window/List") + glm::vec2(-60, 130));
    bench.StepSeconds(1);
    TouchAndWait(world, "COUPLE_MAIL_POPUP/Window/Buttons/No");
    ASSERT_NE(Own(world), nullptr);
    bench.Touch(bench.PlaceOf("MAIL_SYSTEM/Window/List") + glm::vec2(-60, 130));
    bench.StepSeconds(1);
    TouchAndWait(world, "COUPLE_MAIL_POPUP/Window/Buttons/Yes", 3);
    EXPECT_EQ(Own(world), nullptr);
    EXPECT_EQ(world.Own<Local::Mailbox>().letters.back().kind, Letter::PARTED);
    EXPECT_EQ(CoupleManager::Inst()->GetOwnCoupleUID(), 0u);

    // The second way to part needs a couple again. It is put straight into the server's data, and
    // the page has to find it although the client has just learned of the parting.
    MakeCouple(world);
    TouchAndWait(world, "MAIL_SYSTEM/Window/Close", 2);
    OpenPage(world);
    TouchAndWait(world, "Beside/Breakup", 2);
    TouchAndWait(world, "BREAKUP_POPUP/Window/Notify", 2);
    bench.Look("social/couple/farewell_letter");
    TouchAndWait(world, "BUYINGOPTION_COMMON/Window/Buy", 3);
    EXPECT_EQ(bench.Get<Sprite>("BREAKUP_POPUP/Window/Notify").SpriteName(), "farewell_btn_farewell");
    // The same button now parts instead of selling. The thing is used up by it, which is why Find
    // gives null below.
    TouchAndWait(world, "BREAKUP_POPUP/Window/Notify");
    TouchAndWait(world, "Popup_YesOrNo/Yes", 3);
    EXPECT_EQ(Own(world), nullptr);
    EXPECT_EQ(world.Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, 48), nullptr);
    EXPECT_FALSE(bench.Shows("COUPLE_UI"));
    TouchAndWait(world, "CoupleButton", 0.5);
    EXPECT_TRUE(bench.Shows(TextManager::GetText(TextEnum::Couple_IsNotCouple)));
    bench.Look("social/couple/none");
    EXPECT_FALSE(NetLoading::m_isNowLoading);
}

TEST(CoupleWalk, MissingPicturesAndASilentServerHoldNobodyUp) {
    LobbyWorld world({.prepare = MakeCouple});
    Bench& bench = world.bench;
    // Paths with /couple/ get no answer, so the page's pictures never come. The player turns to
    // the mail while the page is waiting, and the page must not take over later. When asked for
    // again, it has to open without the pictures.
    world.content->Misbehave("/couple/", {.isSilent = true});
    TouchAndWait(world, "CoupleButton");
    TouchAndWait(world, "MailButton", 6);
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::MAIL) << "the player has gone on";
    TouchAndWait(world, "MailButton");
    OpenPage(world);
    EXPECT_TRUE(bench.Shows("Day 2 together"));
    bench.StepSeconds(3);
    EXPECT_FALSE(NetLoading::m_isNowLoading);

    world.servers.Misbehave(Trouble::Silent);
    // Thirteen seconds must outlast the wait for the server's answer. By then loading has to be
    // over, or the player would be held up, and the window must not stand there without an answer.
    TouchAndWait(world, "Beside/Breakup", 13);
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::BREAKUP_POPUP));
    EXPECT_FALSE(NetLoading::m_isNowLoading);
}

TEST(CoupleWalk, ASongThatStartsTakesThePageAway) {
    // The player isn't the room's master, so the start further down comes from the server while
    // the page is open, and not from a touch.
    RoomWorld world({.computers = 1, .isMaster = false, .player = {.prepare = MakeCouple}});
    CharacterInfo_UI::Inst()->Open(world.Account().uid);
    world.bench.StepUntil([] { return CharacterInfo_UI::Inst()->IsOpen(); });
    world.bench.StepSeconds(1);
    TouchAndWait(world, "Beside/Couple", 5);
    world.bench.Look("social/couple/in_a_room");
    EXPECT_TRUE(UIManager::Inst()->Loaded(UITYPE::COUPLE_UI));
    // An empty letter is enough, since only its window matters here: with it there are two layers
    // for the song to close.
    auto letter = UIManager::Inst()->UIObj(UITYPE::COUPLE_MAIL_POPUP)->Get<CoupleMailPopup>();
    letter->Open(std::make_shared<MailItemInfo>());
    world.bench.StepSeconds(1);
    EXPECT_TRUE(world.bench.Shows("COUPLE_MAIL_POPUP"));
    world.Room().Start();
    world.bench.StepUntil([] { return SceneManager::IsIngame(); }, 60);
    world.bench.StepSeconds(5);
    EXPECT_FALSE(world.bench.Shows("COUPLE_MAIL_POPUP"));
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::COUPLE_UI));
    // The page's figures are searched for on their own, so that a page which closes but leaves
    // them in the scene is noticed.
    EXPECT_FALSE(Scene::Find("Couple_Sender"));
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
}

}  // namespace
