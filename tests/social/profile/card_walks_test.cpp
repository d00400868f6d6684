/*
 * Drives the profile card as a player would, touching named objects on a LobbyWorld's screen, and
 * then compares the widgets with what the servers hold. Each test builds its own world, sometimes
 * with belongings prepared before the client starts, and goes through the shared helpers to touch,
 * open and wait. Time passes only when the bench is stepped, so an expectation that depends on an
 * answer or a slide needs enough stepping before it. Several tests restart the servers or let them
 * misbehave, to see what is kept and how the card recovers. The last three tests take the note
 * list, the decoration carousel and the name rules by themselves.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "assets/bundle_data_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/name_rules.h"
#include "core/texts/text_enum.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "events/event_hub.h"
#include "net/request/net_loading.h"
#include "platform/program/on_screen.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/popup_list.h"
#include "platform/ui/sprite.h"
#include "server/items/belongings.h"
#include "server/rooms/computer_players.h"
#include "server/rooms/room_messages.h"
#include "server/social/cards.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "server/wardrobe/wardrobe.h"
#include "social/notes/board_notes.h"
#include "social/notes/talk_sorting.h"
#include "social/notes/talk_speech_balloon.h"
#include "social/profile/character_info_ui.h"
#include "social/profile/character_infomation.h"
#include "support/lobby_world.h"

using Local::GuestBooks;

namespace {

void Settle(LobbyWorld& world) {
    world.bench.StepSeconds(1);
}

// Half a second is enough for a reaction on the same page. Where a window has to slide in or the
// servers have to answer, the callers add Settle, which makes it one and a half.
void TouchAndWait(LobbyWorld& world, const std::string& what) {
    world.Touch(what);
    world.bench.StepSeconds(0.5);
}

// Calls Open directly, so a card can be asked for by uid without a button that leads to it. A card
// that never opens isn't reported here; the expectations of the caller have to notice it.
void OpenCard(LobbyWorld& world, uint32_t uid) {
    CharacterInfo_UI::Inst()->Open(uid);
    world.bench.StepUntil([] { return CharacterInfo_UI::Inst()->IsOpen(); });
    Settle(world);
}

// Gives the balloons from the top of the list to the bottom, judged by where they stand and not by
// their order among the children. That is why front() can be taken as the topmost note.
std::vector<Ref<GuestBook_Talk>> Balloons(Bench& bench) {
    std::vector<Ref<GuestBook_Talk>> balloons =
        bench.Get<TalkSorting>("List/View/Notes").Object().GetAllInChildren<GuestBook_Talk>();
    std::ranges::sort(balloons, std::greater(), [](auto& balloon) { return balloon->Object().LocalPosition().y; });
    return balloons;
}

// The books are shared by all accounts and not kept per account; boards is keyed by the uid of the
// one whose book it is, not of the writer.
GuestBooks& Books(LobbyWorld& world) {
    return world.servers.Shared<GuestBooks>();
}

TEST(CardWalk, OwnCardFromItsIntroductionToTheEmptiedGuestBook) {
    LobbyWorld world({.level = 3});
    Bench& bench = world.bench;
    uint32_t self = world.Account().uid, pal = Local::PenPal(world.servers, 0).uid;
    // The writers take turns by i % 3: note 1 is from the pen pal, note 2 from uid 0, note 3 from
    // the player, and so on to note 12, which is the player's own. Each kind of writer gets four
    // notes, and twelve are more than the list shows at first.
    for (int i = 1; i <= 12; ++i)
        Books(world).Write(world.servers, self, std::array{self, pal, 0u}[size_t(i % 3)],
                           fmt::format("Note {} [b]", i));
    TouchAndWait(world, "NameTag");
    Settle(world);
    EXPECT_EQ(bench.Get<Label>("Who/Level").Text(), "Lv.3");
    bench.Look("social/profile/own");

    TouchAndWait(world, "Introduction/Text");
    // Only the opening bracket is exchanged for its full-width form; the closing one is kept. The
    // same holds for the notes below, so "[b]" has to be looked for as "［b]".
    bench.Type("I love [Classic]");
    TouchAndWait(world, "Introduction/Edit");
    EXPECT_EQ(world.Own<Local::Card>().introduction, "I love ［Classic]");

    TouchAndWait(world, "Newest");
    bench.Look("social/profile/guest_book");
    // A reference into the server's own board, so the size read after the touch is the current one
    // and needs no second lookup.
    auto& notes = Books(world).boards[self];
    // Several balloons have a child called Delete, so the button is reached through the topmost
    // balloon and touched by position. A path by name alone wouldn't say which note is meant.
    bench.Touch(OnScreen::Middle(*Balloons(bench).front()->Object().FindChild("Delete")));
    Settle(world);
    EXPECT_EQ(notes.size(), 11u);
    // Four drags of 300 each push the list past its end, and the second after them leaves time for
    // the older page to be read. The walk does this twice, because the first round may end where
    // the new page begins.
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
    // The introduction is looked for again after the restart, so it has to come from what the
    // servers stored and not from what the client or a running server remembered.
    world.RestartServers();
    TouchAndWait(world, "NameTag");
    Settle(world);
    EXPECT_TRUE(bench.Shows("I love ［Classic]"));
}

TEST(CardWalk, ThreeDecorationsAreTriedOnBoughtAndWorn) {
    // The cash pays for three purchases, one of each kind. Level 2 matters as well: it allows the
    // middle decoration but not the one for level 3, which is tried at the end.
    LobbyWorld world({.level = 2, .prepare = [](LobbyWorld& world) { world.Own<Local::Belongings>().cash = 1000; }});
    Bench& bench = world.bench;
    TouchAndWait(world, "NameTag");
    Settle(world);
    TouchAndWait(world, "Decorate");
    // The sprite of a card's button tells the state of its decoration, so comparing names is
    // enough to follow it from "buynow" through "equip" to "equipped", or to see that it is held
    // back by "grade".
    auto button = [&](const char* card) {
        return bench.Get<Sprite>(std::string("Window/Cards/") + card + "/Button").SpriteName();
    };
    EXPECT_EQ(button("One"), "cha_item_btn_equipped");
    EXPECT_TRUE(bench.Shows("Friendly Greeting"));

    bench.PressKey(Key::Escape);
    Settle(world);
    EXPECT_FALSE(bench.Shows("Decorations/Window"));
    EXPECT_TRUE(CharacterInfo_UI::Inst()->IsOpen()) << "the key closes what is on top";
    TouchAndWait(world, "Beside/Decorate");
    Settle(world);

    // What is sold at this level stands between what everybody has and what is for level 3.
    const char *now = "One", *next = "Two";
    // Two card objects take turns at the front, so each turn of the carousel swaps the names.
    // Starting from One, the pose is bought on Two, the skin on One and the background on Two; the
    // step back at the end lands on One again. The swap has to follow every turn, or the button of
    // the hidden card would be read.
    for (const char* kind : {"Pose", "Skin", "Background"}) {
        TouchAndWait(world, std::string("Decorations/Window/") + kind);
        TouchAndWait(world, "Window/Next");
        std::swap(now, next);
        Settle(world);
        bench.Look(fmt::format("social/profile/decorate_{}", kind));
        EXPECT_EQ(button(now), "cha_item_btn_buynow");
        TouchAndWait(world, fmt::format("Window/Cards/{}/Button", now));
        Settle(world);
        TouchAndWait(world, "BUYINGOPTION_COMMON/Window/Buy");
        Settle(world);
        // Buying doesn't put a decoration on. The button first offers to equip it, and only the
        // second touch wears it.
        EXPECT_EQ(button(now), "cha_item_btn_equip");
        TouchAndWait(world, fmt::format("Window/Cards/{}/Button", now));
        EXPECT_EQ(button(now), "cha_item_btn_equipped");
        bench.StepSeconds(3);
    }
    TouchAndWait(world, "Decorations/Window/Pose");
    TouchAndWait(world, "Window/Previous");
    std::swap(now, next);
    EXPECT_EQ(button(now), "cha_item_btn_grade");
    // A decoration that is held back by level must not lead to the buying window, although the
    // same touch opened it for the others.
    TouchAndWait(world, fmt::format("Window/Cards/{}/Button", now));
    EXPECT_FALSE(bench.Shows("BUYINGOPTION_COMMON"));

    // The three ids are those just bought, read from a card that is loaded anew. The usual ones
    // would be 1, 3 and 2, so a choice that was lost in the restart can't pass.
    world.RestartServers();
    OpenCard(world, world.Account().uid);
    auto info = CharacterInfo_UI::Inst()->Info();
    EXPECT_THAT((std::array{info->Pose, info->Skin, info->Background}), testing::ElementsAre(4u, 12u, 9u));
}

// The aura's show plays first, and the worn pose follows it.
TEST(CardWalk, APoseChosenDuringTheShowStays) {
    // The pose is both owned and set on the card, and the aura is worn. Both are needed: without
    // the aura there is no show, and without a worn pose nothing would follow it that could push
    // the new choice aside.
    constexpr uint32_t MOON_AURA = 2042, COOL_LEAN = 4;
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        world.Own<Local::Belongings>().Add(Local::ThingKind::ACCESSORY, MOON_AURA).isUsed = true;
        world.Own<Local::Belongings>().Add(Local::ThingKind::PROFILE, COOL_LEAN);
        world.Own<Local::Card>().pose = COOL_LEAN;
    }});
    OpenCard(world, world.Account().uid);
    CharInfo& avatar = world.bench.Get<CharInfo>("Info_Char");
    // An assertion and not an expectation, because the choice has to fall into the running show;
    // otherwise the rest would pass without testing anything.
    ASSERT_TRUE(world.bench.StepUntil([&] { return avatar.IsPlayRareAni(); }));
    TouchAndWait(world, "Decorate");
    TouchAndWait(world, "Window/Next");
    // Five seconds let the show run out. The worn pose would come next at this point, so finding
    // the chosen one proves that the choice replaced it.
    world.bench.StepSeconds(5);
    EXPECT_FALSE(avatar.IsRareAni());
    EXPECT_EQ(avatar.GetCharAni()->currentEmotionName, "profile_heart_hands");
}

TEST(CardWalk, LapsedDecorationsGiveWayToTheUsual) {
    LobbyWorld world;
    // The reference points at the server's record, so after the card is opened it shows what the
    // servers have made of the three values. No belongings are added for them: 4 is a pose the
    // player doesn't own, and as a skin it is of the wrong kind besides.
    Local::Card& card = world.Own<Local::Card>();
    card.pose = 4;
    card.skin = 4;  // a pose
    card.background = 987;
    OpenCard(world, world.Account().uid);
    auto info = CharacterInfo_UI::Inst()->Info();
    EXPECT_THAT((std::array{info->Pose, info->Skin, info->Background}), testing::ElementsAre(1u, 3u, 2u));
    // The player sees the usual decorations while the record goes back to 0, which stands for no
    // choice. The ids of the usual ones aren't written into it.
    EXPECT_THAT((std::array{card.pose, card.skin, card.background}), testing::Each(0u));
}

TEST(CardWalk, PicturesThatNeverLoadDontHoldTheCardUp) {
    LobbyWorld world;
    uint32_t other = Local::PenPal(world.servers, 0).uid;
    // From here on the content gives no answer, so neither card gets its pictures and each has to
    // give up waiting by itself.
    world.content->Misbehave("", {.isSilent = true});
    CharacterInfo_UI::Inst()->Open(other);
    world.bench.StepSeconds(4);
    // The first card has had four seconds when the second is asked for, and the answer for the
    // second comes three seconds late. The two waits overlap, and the end of the older one must
    // neither show its player nor leave the loading sign on.
    world.servers.Misbehave(Trouble::Delay, 3);
    CharacterInfo_UI::Inst()->Open(world.Account().uid);
    world.bench.StepSeconds(17);
    EXPECT_EQ(world.bench.Get<Label>("Who/Name").Text(), "Luna") << "the one who was asked for last";
    EXPECT_FALSE(NetLoading::m_isNowLoading);
}

TEST(CardWalk, TheLookOfAPieceIsShownAndPutOn) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        // Three parts that together complete one collection, which gives the "(3/3)" below. They
        // are owned but not worn, so wearing one later is a change that can be seen.
        for (uint32_t part : {4302, 4402, 4502}) world.Own<Local::Belongings>().Add(Local::ThingKind::PART, part);
    }});
    Bench& bench = world.bench;
    TouchAndWait(world, "NameTag");
    Settle(world);
    TouchAndWait(world, "Tabs/Collection");
    Settle(world);
    EXPECT_TRUE(bench.Shows("Everyday Hero (3/3)"));
    EXPECT_EQ(bench.Get<Label>("Collection/Bonus/Text").Text(), "Experience +2% ");
    TouchAndWait(world, "Collection1/Pieces/Piece0");
    EXPECT_FALSE(bench.Shows("Collection1/Pieces/Piece0/Focus")) << "it is still to be found";
    // Piece1 is the pants, part 4402. Touching a piece only marks and shows it; it is put on by
    // Confirm, which is checked both in the server's belongings and in the client's own info.
    TouchAndWait(world, "Collection0/Pieces/Piece1");
    Settle(world);
    bench.Look("social/profile/collections");
    EXPECT_TRUE(bench.Shows("Collection0/Pieces/Piece1/Focus"));

    TouchAndWait(world, "Collection/Confirm");
    Settle(world);
    EXPECT_TRUE(world.Own<Local::Belongings>().Find(Local::ThingKind::PART, 4402)->isUsed);
    EXPECT_EQ(CharacterInfo_UI::Inst()->Info()->Char.m_Pants, 4402);

    // "Started" leaves out the collection that is complete. The season is chosen while this still
    // stands, so the second choice narrows a list that is already filtered.
    bench.Get<PopupList>("Collection/States").Set("Started");
    Settle(world);
    EXPECT_FALSE(bench.Shows("Everyday Hero (3/3)"));
    EXPECT_TRUE(bench.Shows("Bear Family (0/2)"));
    bench.Get<PopupList>("Collection/Seasons").Set("Spring");
    Settle(world);
    EXPECT_FALSE(bench.Shows("Bear Family (0/2)"));
}

// The first of January, by the clock of the tests.
TEST(CardWalk, TheWalletLeadsToWhereCoinsAreSpent) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        // The first amount has four digits so that the label has to group them: 1234 is shown as
        // "1,234".
        world.Own<Local::Belongings>().coins = {{10, 1234}, {14, 7}};
    }});
    Bench& bench = world.bench;
    // Opens the card again when it is closed, because most of the places the wallet leads to close
    // it. The pet's coin only brings a message, so after it the card may still be there.
    auto spend = [&](const std::string& coin) {
        if (!CharacterInfo_UI::Inst()->IsOpen()) OpenCard(world, world.Account().uid);
        TouchAndWait(world, "Tabs/Wallet");
        TouchAndWait(world, "Card/Wallet/" + coin + "/Button");
        Settle(world);
    };
    OpenCard(world, world.Account().uid);
    TouchAndWait(world, "Tabs/Wallet");
    EXPECT_EQ(bench.Get<Label>("Wallet/Recycle/CoinCount").Text(), "1,234");
    bench.Look("social/profile/wallet");

    spend("Pet");
    EXPECT_TRUE(bench.Shows("You have no pet with you."));
    for (auto [coin, window] : {std::pair("Whale", UITYPE::PAPERDRAW_UI), std::pair("Monthly", UITYPE::MONTHSHOP_UI),
                                std::pair("Npc", UITYPE::MONTHSHOP_UI)}) {
        spend(coin);
        EXPECT_TRUE(UIManager::Inst()->Loaded(window)) << coin;
        EXPECT_FALSE(CharacterInfo_UI::Inst()->IsOpen()) << coin;
        // Two coins in a row lead to the month shop. Without removing the window in between, the
        // second would find it loaded by the first and prove nothing.
        UIManager::Inst()->Remove(window);
        Settle(world);
    }
    spend("Arcade");
    EXPECT_TRUE(UIManager::Inst()->Loaded(UITYPE::BUYINGOPTION_COMMON)) << "they are sold to who has none";
}

TEST(CardWalk, ANewNameTakesATicket) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) { world.Own<Local::Belongings>().cash = 1000; }});
    Bench& bench = world.bench;
    OpenCard(world, world.Account().uid);
    TouchAndWait(world, "Option");
    Settle(world);
    bench.Look("social/profile/options");
    // The same button has two meanings. Without a ticket it opens the buying window; once one is
    // bought its sprite changes, and the next touch leads to the field for the name.
    TouchAndWait(world, "Window/NickName");
    Settle(world);
    TouchAndWait(world, "BUYINGOPTION_COMMON/Window/Buy");
    Settle(world);
    EXPECT_EQ(bench.Get<Sprite>("Window/NickName").SpriteName(), "cha_popup_option_slot_change");
    bench.StepSeconds(4);
    TouchAndWait(world, "Window/NickName");
    Settle(world);
    bench.Look("social/profile/new_name");
    // Only whether the second text is empty is used, not its words: a name with a fault must not
    // bring the question, and a good one must. "Sol" comes last because its question is still open
    // after the loop and is answered with Yes there.
    for (auto [name, told] : {std::pair("Lu na", "no blanks"), std::pair("Sol", "")}) {
        bench.Get<InputField>("NICKNAME_CHANGE/Window/Input").SetValue(name);
        TouchAndWait(world, "Buttons/Confirm");
        EXPECT_EQ(bench.Shows("Popup_YesOrNo"), !*told);
        bench.StepSeconds(3);
    }
    TouchAndWait(world, "Popup_YesOrNo/Yes");
    Settle(world);
    EXPECT_EQ(world.Account().name, "Sol");
    EXPECT_EQ(bench.Get<Label>("Banner/Name").Text(), "Sol");
    EXPECT_FALSE(bench.Shows("NICKNAME_CHANGE"));
}

TEST(CardWalk, ANoteInAnothersGuestBookBringsALetter) {
    LobbyWorld world;
    Bench& bench = world.bench;
    GameAccount& bo = world.servers.AddAccount("phone-2", "Bo", GameAccount::MALE);
    // The introduction is written straight into Bo's card on the server, so his page has a text to
    // show without his ever having played.
    world.servers.Of<Local::Card>(bo).introduction = "Ask me about [songs]";
    OpenCard(world, bo.uid);
    bench.Look("social/profile/anothers");
    TouchAndWait(world, "Tabs/Guest");
    // Clearing a guest book is for its owner, so the button that the own card offers is absent
    // here.
    EXPECT_FALSE(bench.Shows("Guest/DeleteAll"));
    InputField& field = bench.Get<InputField>("Guest/Comment");
    // Blanks alone count as nothing written. The message is looked for right after the touch,
    // without the usual wait in between.
    field.SetValue("  ");
    world.Touch("Guest/Send");
    EXPECT_TRUE(world.Shows("Write something first.", 1));
    field.SetValue("Hi [you]");
    // While the servers refuse, the field keeps its text and no letter is sent. The same text is
    // then sent a second time without being typed again, which works only because it was kept.
    world.servers.Misbehave(Trouble::Deny);
    TouchAndWait(world, "Guest/Send");
    EXPECT_EQ(field.Value(), "Hi [you]") << "a note that is refused needn't be written again";
    EXPECT_TRUE(world.servers.Of<Local::Mailbox>(bo).letters.empty());
    world.servers.Misbehave(Trouble::None);
    bench.StepSeconds(4);
    TouchAndWait(world, "Guest/Send");
    EXPECT_EQ(field.Value(), "");
    EXPECT_TRUE(bench.Shows("Hi ［you]"));
    EXPECT_EQ(Books(world).boards[bo.uid].back().text, "Hi ［you]");
    // The letter is compared by its end alone, since the note stands behind other words. The
    // bracket is exchanged in it just as in the book.
    EXPECT_THAT(world.servers.Of<Local::Mailbox>(bo).letters.back().text, testing::EndsWith("Hi ［you]"));
}

TEST(CardWalk, AnothersLooksGoIntoTheCart) {
    constexpr uint32_t TUNIC = 4302, PANTS = 4402;
    LobbyWorld world;
    Bench& bench = world.bench;
    GameAccount& ann = world.servers.AddAccount("phone-2", "Ann", GameAccount::FEMALE);
    auto& clothes = world.servers.Of<Local::Belongings>(ann);
    // Wears a part in place of the usual one. Both must be among the belongings, as the result of
    // Find is used without a check; a new account has to own its usual clothes already.
    auto wear = [&](uint32_t part, uint32_t usual) {
        clothes.Add(Local::ThingKind::PART, part).isUsed = true;
        clothes.Find(Local::ThingKind::PART, usual)->isUsed = false;
    };
    wear(TUNIC, 4301);
    // The look is written down while the tunic is worn with the usual pants, and only then are the
    // clothes changed. So the tunic is only in the collected look and the pants 4402 only in what
    // she wears now, and the cart shows which of the two was taken.
    world.servers.Of<Local::CollectionBook>(ann).looks[1][0] = Local::LookText(world.servers, ann);
    clothes.Find(Local::ThingKind::PART, TUNIC)->isUsed = false;
    clothes.Find(Local::ThingKind::PART, 4301)->isUsed = true;
    wear(PANTS, 4401);
    auto isInCart = [](uint32_t part) {
        return std::ranges::any_of(ItemManager::Cart()->GetItemList(),
                                   [&](auto& entry) { return entry->ID == int(part); });
    };

    OpenCard(world, ann.uid);
    TouchAndWait(world, "Beside/Outfit");
    EXPECT_TRUE(bench.StepUntil([&] { return isInCart(PANTS); }));
    // The outfit button takes what she has on at the moment, not the look kept in her collection.
    EXPECT_FALSE(isInCart(TUNIC));
    Settle(world);
    bench.Look("social/profile/anothers_look_in_cart");

    // Now from the shop itself, where it is in the cart already.
    TouchAndWait(world, "Places/InvenButton");
    EXPECT_TRUE(bench.Shows("M_Closet_bg"));
    OpenCard(world, ann.uid);
    TouchAndWait(world, "Beside/Outfit");
    EXPECT_TRUE(bench.Shows("M_Shop_bg")) << "the cart belongs to the catalogue";
    Settle(world);

    OpenCard(world, ann.uid);
    TouchAndWait(world, "Tabs/Collection");
    Settle(world);
    bench.Look("social/profile/anothers_collections");
    // On another's card, Confirm puts the shown look into the cart instead of wearing it. This is
    // the look from before, so now the tunic has to arrive, and the card closes to make way for
    // the cart.
    TouchAndWait(world, "Collection0/Pieces/Piece0");
    Settle(world);
    TouchAndWait(world, "Collection/Confirm");
    Settle(world);
    EXPECT_TRUE(isInCart(TUNIC));
    EXPECT_FALSE(CharacterInfo_UI::Inst()->IsOpen());
}

TEST(CardWalk, WhoeverIsAskedForLastIsShown) {
    LobbyWorld world;
    GameAccount &ann = world.servers.AddAccount("phone-2", "Ann", GameAccount::FEMALE),
                &bo = world.servers.AddAccount("phone-3", "Bo", GameAccount::MALE);
    // A note only for Ann. If her guest book were read for Bo's card, "Newest/Empty" would not be
    // shown, so the check covers the notes as well as the name.
    Books(world).Write(world.servers, ann.uid, 0, "Ann's");
    auto shown = [&] { return world.bench.Get<Label>("Who/Name").Text(); };
    CharacterInfo_UI* card = CharacterInfo_UI::Inst().Get();
    // Both are asked for without a step between them, so two answers are under way at once and the
    // one for Ann must not win.
    card->Open(ann.uid);
    card->Open(bo.uid);
    Settle(world);
    EXPECT_EQ(shown(), "Bo");
    EXPECT_TRUE(world.bench.Shows("Newest/Empty"));

    OpenCard(world, ann.uid);  // over the other one's card
    EXPECT_EQ(shown(), "Ann");
    card->Close();
    // Five steps are too few for the card to finish sliding out. The end of that slide must not
    // close the new card or leave touches switched off, which the last expectation checks.
    world.bench.Step(5);
    OpenCard(world, bo.uid);  // while that one slides out
    EXPECT_EQ(shown(), "Bo");
    EXPECT_TRUE(TouchCtrl::EnableUI());
}

TEST(CardWalk, NobodyIsLeftWaiting) {
    LobbyWorld world;
    CharacterInfo_UI& card = *CharacterInfo_UI::Inst();
    // Three things can be left behind by a card that didn't open: the loading sign, touches
    // switched off, and a card that counts as open. Each of the cases below has to clear them all.
    auto isFree = [&] { return !NetLoading::m_isNowLoading && TouchCtrl::EnableUI() && !card.IsOpen(); };
    // There is no account with this uid, so the servers do answer but without a player. The popup
    // has to be closed before the next case, or it would lie over it.
    card.Open(999'999);
    Settle(world);
    EXPECT_TRUE(isFree());
    EXPECT_TRUE(world.bench.Shows("The player could not be loaded."));
    TouchAndWait(world, "Popup_Ok/Close");

    // No card opens during a dance. The flag is static and outlives this world, so it is set back
    // before the next case.
    UIManager::IngamePlaying = true;
    card.Open(world.Account().uid);
    Settle(world);
    EXPECT_TRUE(isFree());
    UIManager::IngamePlaying = false;

    // Here no answer comes at all. The wait has to end by itself within ten and a half seconds and
    // tell the player so in a popup.
    world.servers.Misbehave(Trouble::Silent);
    card.Open(world.Account().uid);
    world.bench.StepSeconds(10.5);
    EXPECT_TRUE(isFree() && UIManager::Inst()->IsAsking());
    TouchAndWait(world, "Popup_Ok/Close");
}

TEST(CardWalk, TheNextSceneFindsItClosed) {
    LobbyWorld world;
    // The first round leaves the lobby for the shop with the card fully open. The second goes back
    // to the lobby while the card is still loading, which is why it calls Open without waiting.
    for (bool isStillOpening : {false, true}) {
        SCOPED_TRACE(isStillOpening);
        SCENE next = isStillOpening ? SCENE::LOBBY : SCENE::SHOP;
        isStillOpening ? CharacterInfo_UI::Inst()->Open(world.Account().uid) : OpenCard(world, world.Account().uid);
        SceneManager::Inst()->LoadScene(next, true, false);
        EXPECT_TRUE(world.bench.StepUntil([&] { return SceneManager::NowScene() == next; }));
        // Leaves time for an answer that was asked for in the old scene. It must not bring the
        // card up in the new one.
        world.bench.StepSeconds(8);
        EXPECT_FALSE(world.bench.Shows("CHARACTERINFO"));
        EXPECT_TRUE(TouchCtrl::EnableUI());
        EXPECT_FALSE(NetLoading::m_isNowLoading);
    }
}

TEST(CardWalk, VisitsLeaveNothingBehind) {
    LobbyWorld world;
    auto visit = [&](size_t which) {
        OpenCard(world, world.servers.Get<Local::ComputerPlayers>().Regular(which % 2 ? 2 : 3, which).uid);
        CharacterInfo_UI::Inst()->Close();
        Settle(world);
    };
    // The first visit isn't counted, since it also loads what is kept from then on. After it the
    // number of bundles must stand still through 49 more visits, each to a different player.
    visit(0);
    size_t held = BundleDataManager::Inst()->BundleCount();
    for (size_t which = 1; which < 50; ++which) visit(which);
    EXPECT_EQ(BundleDataManager::Inst()->BundleCount(), held);
}

// ---- The pieces that other pages share

TEST(NoteList, TheNewestStandOnTopAndOlderOnesAreOfferedFromTenOn) {
    LobbyWorld world;
    Bench& bench = world.bench;
    OpenCard(world, world.Account().uid);
    TouchAndWait(world, "Tabs/Guest");
    // Notes are sent through the event hub as if they had just come in, without the servers, so
    // their uids and days can be chosen freely.
    auto add = [&](uint64_t uid, const char* day, const char* text) {
        EventHub::AddGuestBookTalk(std::make_shared<TalkInfo>(
            TalkInfo{.TalkUID = uid, .GuestBook_User_UID = world.Account().uid, .Day = day, .Talk = text}));
    };
    TalkSorting& list = bench.Get<TalkSorting>("List/View/Notes");
    auto texts = [&] {
        std::string all;
        for (const auto& note : list.Notes()) all += note->Talk;
        return all;
    };
    // The newest day stands on top, and on the same day the lower uid stays above: a from the 3rd,
    // then b and c from the 2nd, then d from the 1st. The last entry repeats uid 2 and is dropped,
    // although its day is newer. The later x goes above them all, which gives "xabcd".
    for (auto [uid, day, text] :
         {std::tuple(1, "26/01/02", "b"), std::tuple(2, "26/01/02", "c"), std::tuple(3, "26/01/03", "a"),
          std::tuple(4, "26/01/01", "d"), std::tuple(2, "26/01/09", "again")})
        add(uint64_t(uid), day, text);
    add(5, "26/01/09", "x");
    EXPECT_EQ(texts(), "xabcd");

    // A balloon is 70 higher than its text; they are 5 apart, below 620.
    auto balloons = Balloons(bench);
    ASSERT_EQ(balloons.size(), 5u);
    float height = float(balloons[0]->Object().FindChild("Body/Talk")->Get<Label>()->Height() + 70);
    auto yOf = [&](size_t index) { return balloons[index]->Object().LocalPosition().y; };
    // A balloon's position is its middle, hence half the height. With a text 30 high, a balloon is
    // 100 high, the first stands at 620 - 5 - 50 = 565 and the second 105 lower at 460. The texts
    // are one letter each, so one height serves for all.
    EXPECT_FLOAT_EQ(yOf(0), 620 - 5 - height / 2);
    EXPECT_FLOAT_EQ(yOf(0) - yOf(1), height + 5);

    // Five notes are there already, so these four make nine and the button stays hidden. The tenth
    // brings it out.
    for (uint64_t uid = 6; uid <= 9; ++uid) add(uid, "26/01/01", "e");
    EXPECT_FALSE(bench.Shows("Notes/Older"));
    add(10, "26/01/01", "e");
    Ref<SceneObject> older = list.Object().FindChild("Older");
    EXPECT_TRUE(older->IsSelfActive());
    list.RemoveInfo(10);
    bench.StepSeconds(0.2);
    EXPECT_EQ(list.Notes().size(), 9u);
}

TEST(DecorationCarousel, TurnsAfterASwipeOfItsReach) {
    LobbyWorld world;
    Bench& bench = world.bench;
    OpenCard(world, world.Account().uid);
    TouchAndWait(world, "Decorate");
    // A swipe of 24 springs back and one of 25 turns. A positive way drags to the left and brings
    // the next card. The carousel has no end: going back from Friendly Greeting leads to Heart
    // Hands and then Jump.
    for (auto [way, shown] : {std::pair(24, "Friendly Greeting"),
                              {-24, "Friendly Greeting"},
                              {25, "Cool Lean"},
                              {-25, "Friendly Greeting"},
                              {-25, "Heart Hands"},
                              {-25, "Jump"},
                              {25, "Heart Hands"}}) {
        glm::vec2 from = bench.PlaceOf("Window/Cards");
        bench.Drag(from, from - glm::vec2(way, 0));
        Settle(world);
        EXPECT_TRUE(bench.Shows(shown)) << way;
    }
    // The carousel stands at Heart Hands, so one turn ends at Friendly Greeting. If the second tap
    // counted too, it would end at Cool Lean.
    for (int tap = 0; tap < 2; ++tap) {
        bench.Touch("Next");
        bench.Step(5);  // the card is still on its way
    }
    Settle(world);
    EXPECT_TRUE(bench.Shows("Friendly Greeting")) << "the second tap is ignored";
}

TEST(NewName, FollowsTheRules) {
    LobbyWorld world;
    using enum TextEnum;
    // Stands for a name without a fault, so that one comparison serves both kinds of rows. It
    // works as long as none of the faults listed has the value zero.
    constexpr TextEnum NONE{};
    // A Korean syllable counts as two letters: eight make 16 and pass, nine make 18 and don't,
    // just as 17 Latin letters don't. Too short and too long share one text. A single blank is
    // reported as a blank and not as too short, so that rule comes before the length.
    for (auto [name, fault] : {std::pair("Lu na", String_Error_Space),
                               {" ", String_Error_Space},
                               {"", ChangeNick_Error01},
                               {"L", CreateCharacter_OverName},
                               {"Lu", NONE},
                               {"SixteenLettersAA", NONE},
                               {"SeventeenLettersA", CreateCharacter_OverName},
                               {"가나다라마바사아", NONE},
                               {"가나다라마바사아자", CreateCharacter_OverName},
                               {"admin", String_Error_Unserviceability}})
        EXPECT_EQ(NameRules::NicknameFault(name).value_or(NONE), fault) << name;
}

}  // namespace
