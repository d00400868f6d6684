/*
 * Checks the player's tag in the lobby: name, level or IQ, fam and wallet. The first test fills
 * the account on the server before the lobby opens and reads the labels. The second changes the
 * client's player and raises events by hand, since the tag redraws itself when told and has to
 * ignore news about others.
 */
#include "lobby/tag/lobby_tag.h"

#include "app/server.h"
#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "support/lobby_world.h"

static std::string TagText(Bench& bench, const std::string& label) {
    return bench.Get<Label>("LOBBY_TAG/" + label).Text();
}

TEST(LobbyTag, ShowsThePlayerAndAWalletThatUnfolds) {
    LobbyWorld world({.level = 12, .prepare = [](LobbyWorld& world) {
                          Local::Belongings& own = world.Own<Local::Belongings>();
                          // Cash and bonus cash differ so that their sum of 120 in the folded
                          // wallet cannot be mistaken for either. The larger amounts test the
                          // commas, and the zero must still be written out.
                          own.cash = 100, own.bonusCash = 20, own.beat = 1234567, own.gold = 4500, own.luckyCoins = 0;
                      }});
    Bench& bench = world.bench;
    EXPECT_EQ(TagText(bench, "NameTag/NameLabel"), "Luna");
    EXPECT_EQ(TagText(bench, "NameTag/LevelLabel"), "Level.12");
    EXPECT_EQ(TagText(bench, "Wallet/Cash/CashLabel"), "120");
    EXPECT_EQ(TagText(bench, "Wallet/Cash/GameMoneyLabel"), "1,234,567");
    // The player has no fam in this test, so its part of the tag stays hidden.
    EXPECT_FALSE(bench.Shows("FamBase"));
    bench.Look("lobby/lobby");

    world.Touch("Wallet/Cash");
    // The spellings of these labels are the names of the objects in the scene, and the lookup
    // depends on them as they are.
    for (auto [label, amount] : {std::pair("ExtendCashLabel", "120"),
                                 {"ExtendDefaultCashLebel", "100"},
                                 {"ExtendBonusCashLebel", "20"},
                                 {"ExtendGameMoneyLabel", "1,234,567"},
                                 {"ExtendGoldLabel", "4,500"},
                                 {"ExtendLuckyCoinLabel", "0"}})
        EXPECT_EQ(TagText(bench, std::string("Wallet/ExtendCash/") + label), amount) << label;
    bench.Look("lobby/tag/wallet");

    world.Touch("BonusHelp");
    bench.Look("lobby/tag/bonus_help");
    world.Touch("MoreMenuButton");
    EXPECT_FALSE(bench.Shows("BonusHelpTexture")) << "the menu bar's buttons take it away";
}

TEST(LobbyTag, FollowsWhatConcernsThePlayerAndNobodyElse) {
    LobbyWorld world;
    Bench& bench = world.bench;
    PlayerInfo& player = *PlayerInfo::Inst();
    player.SetFam(FamTie::Member, 7, "Night Owls");
    player.m_currntIQ = 88;
    Server::Inst()->m_NowServer->Type = ServerType::Quiz;
    // The fields above were written directly, and this event makes the tag read them again. On a
    // quiz server it shows the IQ in place of the level.
    EventHub::ChangePlayerInfo();
    EXPECT_EQ(TagText(bench, "NameTag/LevelLabel"), "IQ.88");
    bench.Look("lobby/tag/with_fam");

    // The next user id and fam 8 belong to somebody else, so neither name may reach the tag.
    EventHub::ChangeNickName(player.m_UID + 1, "Stranger");
    EventHub::ChangeFamName(8, "Others");
    EXPECT_EQ(TagText(bench, "NameTag/NameLabel"), "Luna");
    EXPECT_TRUE(bench.Shows("Night Owls"));

    EventHub::ChangeNickName(player.m_UID, "Stella");
    EventHub::ChangeFamName(7, "Larks");
    // The level from the event takes the place of the IQ that was shown before.
    EventHub::LevelUp(player.m_UID, "Stella", 2);
    // No event is raised by hand after this one: setting the cash has to refresh the wallet by
    // itself.
    player.SetSubCash(5000);
    EXPECT_EQ(TagText(bench, "NameTag/NameLabel"), "Stella");
    EXPECT_TRUE(bench.Shows("Larks"));
    EXPECT_EQ(TagText(bench, "NameTag/LevelLabel"), "Level.2");
    EXPECT_EQ(TagText(bench, "Wallet/Cash/CashLabel"), "5,000");
}
