/*
 * Checks what a PlayerInfo keeps about money, the fam, rankers and titles, and how a UserInfo
 * chooses the name it shows. The fixture builds an EventHub and a PlayerInfo in an empty engine
 * and clears it afterwards. Changes of money are told through EventHub, where a Heard collects
 * them from the moment it is made. A UserInfo has no link to the player in these tests, yet its
 * name follows the room flags of the PlayerInfo that exists at the time.
 */
#include "avatar/model/player_info.h"

#include <gtest/gtest.h>

#include "avatar/model/avatar_records.h"
#include "avatar/model/user_info.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "net/link/packet.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "support/heard.h"

class PlayerInfoTest : public testing::Test {
protected:
    PlayerInfoTest() {
        Engine::Clear();
        Scene::Create("EventHub").Add<EventHub>();
        player = &Scene::Create("PlayerInfo").Add<PlayerInfo>();
    }
    ~PlayerInfoTest() override { Engine::Clear(); }

    PlayerInfo* player;
};

TEST_F(PlayerInfoTest, BonusCashIsSpentFirst) {
    player->SetSubCash(20);
    player->SetCash(100);
    // The listeners are made after the opening amounts are set, so those are not among what they
    // hear.
    Heard sub(EventHub::OnChangeSubCash);
    Heard cash(EventHub::OnChangeCash);
    using Amounts = std::vector<std::tuple<int>>;

    player->TotalCashMin(5);
    EXPECT_EQ(sub.All(), (Amounts{{15}}));
    EXPECT_EQ(cash.Count(), 0);

    sub.Forget();
    // Of the 25, the 15 left in bonus cash go first. The balance is told as -10, then put right to
    // 0, and the missing 10 come out of the cash, which leaves 90. Listeners have to expect the
    // negative amount in between.
    player->TotalCashMin(25);
    EXPECT_EQ(sub.All(), (Amounts{{-10}, {0}}));
    EXPECT_EQ(cash.All(), (Amounts{{90}}));
    EXPECT_EQ(player->TotalCash(), 90);

    player->SetCash(90);
    EXPECT_EQ(cash.Count(), 2);  // told also when it stays the same
}

TEST_F(PlayerInfoTest, OnlyTheOwnFamIsRenamed) {
    player->SetFam(FamTie::Member, 7, "옛 이름");
    player->ChangeFamName(8, "남의 팸");
    EXPECT_EQ(player->m_FamName, "옛 이름");
    player->ChangeFamName(7, "우리 팸");
    EXPECT_EQ(player->m_FamName, "우리 팸");
}

// An applicant is told the fam's number and name, and is no member of it.
TEST_F(PlayerInfoTest, AGradeLastsAsLongAsTheMembership) {
    // Plays the server's answer. The flag, the number and the name have to be written in the order
    // in which ReadFam takes them, and BeginRead has to come before the reading.
    auto read = [&](bool isMember, uint32_t uid, const char* name) {
        Packet answer(PacketType::SC_ANS_GUILD2, false);
        answer.Write(isMember);
        answer.Write(uid);
        answer.Write(std::string_view(name), 60);
        answer.BeginRead();
        player->ReadFam(answer);
    };
    // A number without membership means an application; no number and no membership means no tie
    // at all.
    read(false, 7, "우리 팸");
    EXPECT_EQ(player->TieToFam(), FamTie::Applied);
    EXPECT_FALSE(player->m_IsFam);
    EXPECT_EQ(player->m_FamUID, 7u);
    read(true, 7, "우리 팸");
    EXPECT_EQ(player->TieToFam(), FamTie::Member);
    player->SetFamGrade(FamGrade::SUBMASTER);
    // The same membership told again must not reset the grade. Only losing the membership brings
    // it back to NORMAL.
    read(true, 7, "우리 팸");
    EXPECT_EQ(player->m_FamGrade, FamGrade::SUBMASTER);
    read(false, 0, "");
    EXPECT_EQ(player->TieToFam(), FamTie::None);
    EXPECT_EQ(player->m_FamGrade, FamGrade::NORMAL);
}

// An avatar's tag would show the fam as the player's own.
TEST_F(PlayerInfoTest, OnlyAMemberIsKnownByTheFam) {
    for (auto [tie, uid, name] : {std::tuple(FamTie::Applied, 0u, ""), {FamTie::Member, 7u, "우리 팸"}}) {
        player->SetFam(tie, 7, "우리 팸");
        EXPECT_EQ(player->GetUserInfo()->FamUID, uid);
        EXPECT_EQ(player->GetUserInfo()->FamName, name);
    }
}

TEST_F(PlayerInfoTest, ARankerIsAnnouncedOnce) {
    EXPECT_TRUE(player->AddExplorerRanker(3));
    EXPECT_FALSE(player->AddExplorerRanker(3));
    player->RemoveExplorerRanker(3);
    // Once removed, the ranker counts as new again.
    EXPECT_TRUE(player->AddExplorerRanker(3));
}

TEST_F(PlayerInfoTest, UsersGoByRoomNamesInAnonymousRooms) {
    UserInfo user;
    user.SetNickName("누리");
    user.MeetingNickName = "남자 1호";
    EXPECT_EQ(user.NickName(), "누리");
    player->InMeetingRoom = true;
    EXPECT_EQ(user.NickName(), "남자 1호");
    player->InMeetingRoom = false;
    player->InRotationRoom = true;
    // The rotation room shows no name at all, although both names are set. OriginalNickName does
    // not look at the room.
    EXPECT_EQ(user.NickName(), "");
    EXPECT_EQ(user.OriginalNickName(), "누리");

    // The object is gone only after a frame. Without a PlayerInfo the plain name comes back, even
    // though the rotation flag was still set.
    Scene::Destroy(&player->Object());
    Engine::Step(0.02);
    EXPECT_EQ(user.NickName(), "누리");
}

TEST(UserInfo, AParticleIsTakenOnce) {
    UserInfo user;
    user.SetParticleType(PARTICLE_TYPE::SuccessLove);
    // Reading the particle also resets it, so a second reader gets NONE.
    EXPECT_EQ(user.GetParticleType(), PARTICLE_TYPE::SuccessLove);
    EXPECT_EQ(user.GetParticleType(), PARTICLE_TYPE::NONE);
}

TEST_F(PlayerInfoTest, TitlesReadAsOneName) {
    BinaryDataReader::dicTitleList.clear();
    for (int id : {4, 9}) {
        auto title = std::make_shared<TitleInfo>();
        title->m_Style = id == 9 ? TitleStyle::BAD : TitleStyle::GOOD;
        title->m_Front = "front" + std::to_string(id);
        title->m_Back = "back" + std::to_string(id);
        BinaryDataReader::dicTitleList[id] = title;
    }
    // The last title gives its back and the one before it its front, each coloured by its style;
    // the trailing 0 is not counted.
    player->SetTitleID(false, 4, 9, 0);
    EXPECT_EQ(player->m_TitleCount, 2);
    EXPECT_EQ(player->m_Title1_Str, "[0d49ff]front4[-]");
    EXPECT_EQ(player->m_Title2_Str, "[e52222]back9[-]");
    // A zero in first place ends the list, so the 4 and the 9 behind it do not count.
    player->SetTitleID(true, 0, 4, 9);
    EXPECT_EQ(player->m_TitleCount, 0);
    EXPECT_EQ(player->m_Title2_Str, "");
    // The table is static and would carry these two titles into later tests.
    BinaryDataReader::dicTitleList.clear();
}
