/*
 * Compares the rooms' messages with the exact bytes expected, in both directions. Outgoing ones
 * are caused by calling the net components or PlayerInfo and read back with Sent; incoming ones
 * are pushed with Tell, after which the events heard, the stored settings or the text on screen
 * are checked. Since the server does not answer room messages in the lobby, a test decides alone
 * which reply comes and when. One test uses a real room instead, because its song depends on the
 * level of the players there.
 */
#include <gmock/gmock.h>

#include "app/player_prefs_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/touch_ctrl.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"
#include "play/stage_records.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_char_move.h"
#include "requests/rooms/net_component_chatting.h"
#include "requests/rooms/net_component_emotion.h"
#include "requests/rooms/net_component_game_room_option_change.h"
#include "requests/rooms/net_component_notify_user_list.h"
#include "requests/rooms/net_component_ready.h"
#include "requests/rooms/net_scenario_waiting_room_notify.h"
#include "room/state/waitingroom_state.h"
#include "support/heard.h"
#include "support/room_world.h"

using testing::AllOf;
using testing::Ge;
using testing::Le;

// The rooms' messages byte by byte. The player is in the lobby, where the server answers none of them.
class RoomMessages : public testing::Test {
protected:
    using Bytes = std::vector<uint8_t>;

    // What has been sent of this type since the last look, without the keys.
    std::vector<Bytes> Sent(uint16_t type) {
        // Two steps let a message just sent arrive before the log is read. The log is then
        // cleared, so the next call returns only what was sent later.
        world.bench.Step(2);
        std::vector<Bytes> bodies = world.servers.Game.Received(type);
        world.servers.Game.Forget();
        // The first eight bytes are the key.
        for (Bytes& body : bodies) body.erase(body.begin(), body.begin() + 8);
        return bodies;
    }
    void Tell(uint16_t type, const BodyWriter& body) {
        world.servers.Game.SendAll(type, body);
        world.bench.Step(2);
    }
    bool Says(const std::string& text) { return world.Shows(text, 20); }
    bool Says(TextEnum text) { return Says(TextManager::GetText(text)); }

    LobbyWorld world;
    // Initialised from world, so it has to be declared after it.
    const uint32_t own = world.Account().uid;
};

// ---- Options

struct SentOption {
    uint32_t stage, song;
    std::vector<uint8_t> chance;

    explicit SentOption(const std::vector<uint8_t>& body) {
        // Skips the kind (1), the name (60), the password's flag and text (1 + 20) and two
        // numbers, the room type and the mode (4 + 4): 90 bytes in all. Stage and song follow, and
        // whatever is left after them goes into chance.
        BodyReader read(std::span(body).subspan(1 + 60 + 1 + 20 + 4 + 4));
        stage = read.U32(), song = read.U32();
        chance.assign(body.end() - read.Left(), body.end());
    }
};

TEST_F(RoomMessages, OptionsGoOutFieldByField) {
    auto net = MakeRequest<NetComponent_GameRoomOptionChange>();
    GameRoomOption option;
    option.m_Mode = GAMEMODE::TEAM_CLASSIC;
    // The two song ids differ so that the message shows which was taken: a classic mode has to
    // send 7, not 9.
    option.m_WRType = 501, option.m_Stage = 4, option.m_MusicID_Classic = 7, option.m_MusicID_Bubble = 9;
    option.m_isRandomStage = true, option.m_RandomMusic = MusicOption::Random_New;
    option.m_LevelSection = LevelSection::NONE, option.m_MusicBPMSection = MusicBPMSection::BPM90_110;
    option.m_ItemType = 8, option.m_ItemNumber = 77, option.m_ItemUseType = 4;
    net->ChangeOption(option, "Disco", "  ");
    net->ChangeRoomOptionRuraDivove(GAMEMODE::QVE_RAID, "Run", "", 5);
    net->ReqRoomOption();

    BodyWriter first, runner;
    first.U8(1).Text("Disco", 60).U8(1).Text("  ", 20).U32(501).U32(3).U32(4).U32(7).Raw(Bytes{1, 2, 4, 255, 2});
    // This call sends room type 0 and stage 1 by itself, and its message ends after the five bytes
    // of chance, with no item fields.
    runner.U8(1).Text("Run", 60).U8(1).Text("", 20).U32(0).U32(75).U32(1).U32(5).Raw(Bytes{1, 1, 1, 0, 0});
    // The third message, which only asks for the options, is the single byte 2.
    EXPECT_EQ(Sent(337), (std::vector{first.U8(8).U32(77).U8(4).Bytes(), runner.Bytes(), Bytes{2}}));
}

TEST_F(RoomMessages, ModesBringTheirOwnStagesAndChance) {
    using enum GAMEMODE;
    auto net = MakeRequest<NetComponent_GameRoomOptionChange>();
    auto send = [&](GAMEMODE mode, int stage, int song = 3) {
        net->ChangeOption(GameRoomOption(), mode, stage, true, song, false, LevelSection::Level2,
                          MusicBPMSection::BPM60_90, 0);
        return SentOption(Sent(337).at(0));
    };
    // The first two bytes stand for a random stage and random music, 1 for yes and 2 for no; the
    // last two are the level and tempo bands. The wish below is a random stage, a fixed song,
    // Level2 and BPM60_90, hence 1, 2, 1, 2, 1. With anySong the stage is fixed, the music random
    // and both bands are 0.
    const Bytes asWished{1, 2, 1, 2, 1}, ownStage{1, 1, 1, 2, 1}, anySong{2, 1, 1, 0, 0};
    const std::tuple<GAMEMODE, StageType, Bytes> cases[] = {
        {ZOMBIE_BUBBLE, StageType::ZOMBIE, asWished},
        {MONSTER_CLASSIC, StageType::MONSTER, anySong},
        {EXPLORER_BUBBLE, StageType::EXPLORER, ownStage},
        {EXPLORER_RUZIZOZ_CLASSIC, StageType::RUZIZOZ, ownStage},
        {EXPLORER_ZODARAZO_BUBBLE, StageType::PRISON, ownStage},
        {FROZEN_WORLD_BUBBLE, StageType::FROZEN, anySong},
        {FIGURE_CLASSIC, StageType::FIGURE, anySong},
        {DANGEROUS_POOL_CLASSIC, StageType::POOL, anySong},
        {QUIZ_LIAR_GOLD, StageType::LIAR, anySong},
        {WINTER_SURVIVAL_BUBBLE, StageType::WINTER_SURVIVAL, anySong}};
    for (const auto& [mode, type, chance] : cases) {
        SCOPED_TRACE(EnumName(mode));
        int stage = StageLoader::Inst()->GetStageID(type);
        // Keeps the modes' own stages apart from the ordinary ones, 1 to 12, which the check at
        // the end of the loop relies on.
        ASSERT_GT(stage, 100);
        SentOption sent = send(mode, 2);
        EXPECT_EQ(int(sent.stage), stage);
        EXPECT_EQ(sent.chance, chance);
        // The other way round, a stage that belongs to a special mode is replaced when an ordinary
        // mode wishes for it.
        EXPECT_THAT(send(INDIVIDUAL_CLASSIC, stage).stage, AllOf(Ge(1u), Le(12u)));
    }
    EXPECT_EQ(send(INDIVIDUAL_CLASSIC, 2).stage, 2u);
    EXPECT_NE(send(INDIVIDUAL_CLASSIC, 0).stage, 0u);
    EXPECT_EQ(send(INDIVIDUAL_CLASSIC, 2, 0).song, 2u);  // the only one of level 2 below 90 beats
}

TEST(RoomSongs, ThePoolsSongSuitsTheBestPlayer) {
    RoomWorld world;
    auto net = MakeRequest<NetComponent_GameRoomOptionChange>();
    auto songFor = [&](uint8_t best) {
        // The choice goes by the highest level in the room, which is set directly here.
        Waitingroom_State::Inst()->RoomMaxLevel = best;
        world.servers.Game.Forget();
        net->ChangeOption(GameRoomOption(), GAMEMODE::DANGEROUS_POOL_BUBBLE, 1, false, 1, false, {}, {}, 0);
        world.bench.Step(2);
        std::vector<uint8_t> body = world.servers.Game.Received(337).at(0);
        return SentOption({body.begin() + 8, body.end()}).song;
    };
    // Keeps the server from acting on the requests, so the room stays as it is between the
    // choices.
    world.servers.Game.On(337, [](ServerSession&, BodyReader) {});
    // Each entry is the best player's level and the lowest and highest song level allowed. A best
    // level of 3 gives songs of level 4 to 5, 4 and 6 give 6 to 7, and 7 and 10 give 8 to 10.
    for (auto [best, easiest, hardest] : {std::tuple(3, 4, 5), {4, 6, 7}, {6, 6, 7}, {7, 8, 10}, {10, 8, 10}}) {
        const Local::Row* song = world.servers.Tables.Find("musiclisttable_bubble", "ID", songFor(best));
        ASSERT_TRUE(song);
        EXPECT_THAT(song->Number("Level"), AllOf(Ge(easiest), Le(hardest))) << best;
    }
    // Above level 10 no band applies and song 1, the one passed in, goes out.
    EXPECT_EQ(songFor(11), 1u);
}

TEST_F(RoomMessages, OptionsComeInUnlessTheirCountsAreFalse) {
    auto net = MakeRequest<NetComponent_GameRoomOptionChange>();
    Heard heard(EventHub::OnChangeGameRoomOption);
    BodyWriter head;
    head.Text("Disco", 60).U8(1).Text("12", 20).U32(502).U32(9).U32(4).U32(7).Raw(Bytes{2, 1, 3, 255, 5});
    // Announces over four billion slots but brings one byte. The copy leaves head as it is for the
    // two messages after it.
    Tell(338, BodyWriter(head).U32(0xFFFFFFFF).U8(4));
    // Ends before the first count, so it is dropped as well.
    Tell(338, head);
    EXPECT_EQ(heard.Count(), 0);

    // Each list starts with its count: 2 is followed by the slot states 3 and 5, and near the end
    // another 2 by the VIP entries 0 and 1234.
    Tell(338, head.U32(2).U8(3).U8(5).U32(1).U8(4).U32(0).U32(2).U32(0).U32(1234));
    ASSERT_EQ(heard.Count(), 1);
    const GameRoomOption& option = *std::get<0>(heard.Last());
    // The message has one song field; mode 9 puts it into the bubble id and leaves the classic id
    // at 0.
    EXPECT_EQ(std::tuple(option.m_MusicID_Bubble, option.m_MusicID_Classic, option.m_Stage), std::tuple(7, 0, 4));
    EXPECT_TRUE(option.m_isSecret && option.m_isRandomMusic && !option.m_isRandomStage);
    EXPECT_EQ(int(option.m_LevelSection), 255);
    EXPECT_EQ(option.m_SlotState, (std::vector{SlotState::Female, SlotState::Close}));
    EXPECT_EQ(option.m_VIPSlotState, (std::vector<uint32_t>{0, 1234}));
    EXPECT_EQ(std::pair(option.m_UserCount, option.m_ObserverCount), std::pair(0, 1));
    EXPECT_EQ(Server::Inst()->m_RoomName + Server::Inst()->m_RoomPassword, "Disco12");
}

TEST_F(RoomMessages, TheNextRoomStartsFromTheLastChoices) {
    GameRoomOption chosen, next;
    chosen.m_Mode = GAMEMODE::TEAM_CLASSIC;
    chosen.m_Stage = 5, chosen.m_MusicID_Classic = 3, chosen.m_LevelSection = LevelSection::Level5_6;
    chosen.SaveOption();
    // Saving in these modes must leave the stored mode alone, so loading still brings back
    // TEAM_CLASSIC.
    for (GAMEMODE notMeantToLast : {GAMEMODE::ROOM_PUNCHING, GAMEMODE::TALKROOM}) {
        chosen.m_Mode = notMeantToLast;
        chosen.SaveOption();
    }
    next.LoadOption();
    EXPECT_EQ(std::tuple(next.m_Mode, next.m_Stage, next.m_MusicID(), next.m_LevelSection, next.m_isRandomMusic),
              std::tuple(GAMEMODE::TEAM_CLASSIC, 5, 3, LevelSection::Level5_6, false));

    // In a rotation room, loading picks random music and fills only the bubble id. Saving
    // afterwards must not replace the stored mode.
    PlayerInfo::Inst()->InRotationRoom = true;
    next.m_Mode = GAMEMODE::ROTATION_TEAM_BUBBLE;
    next.LoadOption();
    next.SaveOption();
    EXPECT_TRUE(next.m_isRandomMusic && next.m_MusicID_Bubble != 0 && next.m_MusicID_Classic == 0);
    EXPECT_EQ(PlayerPrefsManager::GetSettingGameMode(), GAMEMODE::TEAM_CLASSIC);

    // The stored mode stays the same in both rounds. What is read back depends on the tie at that
    // moment: without a Fam, INDIVIDUAL_BUBBLE is returned instead.
    PlayerPrefsManager::SetSettingGameMode(GAMEMODE::FAMBOMB_CLASSIC);
    for (auto [tie, mode] :
         {std::pair(FamTie::Member, GAMEMODE::FAMBOMB_CLASSIC), {FamTie::None, GAMEMODE::INDIVIDUAL_BUBBLE}}) {
        PlayerInfo::Inst()->SetFam(tie);
        EXPECT_EQ(PlayerPrefsManager::GetSettingGameMode(), mode);
    }
}

TEST_F(RoomMessages, AStoredChoiceThatIsGoneGivesWayAndTheModeStays) {
    // A stage that exists but belongs to another mode, so checking that the id is known would not
    // be enough.
    const int figures = StageLoader::Inst()->GetStageID(StageType::FIGURE);
    struct Case {
        const char* what;
        std::map<std::string, int> stored;
    };
    const Case cases[] = {{"only a mode, as after a quick join", {}},
                          {"bands of an older version", {{"Setting_LevelSection", 255}, {"Setting_BPMSection", 255}}},
                          {"a song and a stage that are gone", {{"Setting_MusicID", 999}, {"Setting_Stage", 999}}},
                          {"another mode's stage", {{"Setting_Stage", figures}}}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // Settings outlast a round of the loop, so they are deleted first; otherwise a case would
        // inherit the values of the one before.
        for (const char* key : {"Setting_LevelSection", "Setting_BPMSection", "Setting_MusicID", "Setting_Stage",
                                "Setting_Random_Music", "Setting_Random_Stage"})
            Settings::Delete(key);
        for (const auto& [key, value] : c.stored) Settings::SetInt(key, value);
        PlayerPrefsManager::SetSettingGameMode(GAMEMODE::TEAM_CLASSIC);
        GameRoomOption next;
        next.LoadOption();
        EXPECT_EQ(next.m_Mode, GAMEMODE::TEAM_CLASSIC);
        EXPECT_FALSE(next.m_isRandomMusic || next.m_isRandomStage);
        EXPECT_EQ(std::pair(next.m_LevelSection, next.m_MusicBPMSection),
                  std::pair(LevelSection::RANDOM, MusicBPMSection::RANDOM));
        // The first stage is promised only if none was stored. For a stored one that does not fit,
        // any stage the player may select will do.
        if (!c.stored.contains("Setting_Stage")) EXPECT_EQ(next.m_Stage, 1);
        EXPECT_TRUE(StageLoader::Inst()->isSelectStage(next.m_Stage));
        EXPECT_TRUE(SoundManager::MusicInfoTable()->CheckMusicList(next.m_MusicID_Classic, GAMEMODE::TEAM_CLASSIC));
    }
}

// ---- Users

static BodyWriter UserRecord(uint32_t body, uint32_t hair, uint32_t tunic, uint32_t set, uint8_t meetingGender) {
    BodyWriter record;
    // User 5 in slot 4, ready but with the song not yet loaded.
    record.U32(5).Text("Milo", 60).U8(2).U32(9).Bool(false).U8(1).U32(4).U8(2).U8(1).U8(1).U32(0).Text("", 60).U32(1);
    // The pieces worn, in order: body, hair, face, tunic, two more and the set. -1 means that
    // nothing is given, so the face is always missing here.
    record.U32(body).U32(hair).I32(-1).U32(tunic).I32(-1).I32(-1).U32(set).U8(0).U8(0);
    return record.U32(0).U32(0).U32(0).U32(1).U8(meetingGender).U32(80).U32(2).U32(3).Text("Rex", 60);
}

TEST_F(RoomMessages, AUsersLookIsRepairedOrTheUserDropped) {
    auto net = MakeRequest<NetComponent_NotifyUserList>();
    Heard added(net->OnAddUser);
    // An unknown body cannot be repaired, so the whole user is dropped, just like the record below
    // that ends after the name.
    Tell(314, UserRecord(9999, 1201, 1301, 0, 0));
    Tell(314, BodyWriter().U32(5).Text("Cut short", 60));
    EXPECT_EQ(added.Count(), 0);

    PlayerInfo::Inst()->InMeetingRoom = true;
    // The errors have to be announced before the message that causes them.
    world.bench.ExpectError("CheckError Hair not found! = 4242");
    world.bench.ExpectError("CheckError Set not found! = 4343");
    Tell(314, UserRecord(302, 4242, 1302, 4343, 2));  // a woman in a man's shirt
    ASSERT_EQ(added.Count(), 1);
    UserInfo& user = *std::get<0>(added.Last());
    FigureChar usual = PlayerInfo::Inst()->GetFigureChar();
    // Unknown hair, the missing face and the tunic that does not suit the body are replaced by the
    // usual ones. An unknown set is simply taken off.
    EXPECT_EQ(std::tuple(user.Hair(), user.Face(), user.Tunic(), user.Set()),
              std::tuple(usual.m_Hair, usual.m_Face, usual.m_Tunic, -1));
    EXPECT_TRUE(user.m_isReady && !user.m_isDownComplete);
    EXPECT_EQ(std::tuple(user.IQ, user.m_Icon, user.m_petLevel, user.m_petName), std::tuple(80, 2, 3, "Rex"));
    EXPECT_THAT(user.MeetingNickName, testing::EndsWith(" Lady"));
    // Only the player's own record may set SlotNumber; this one, with slot 4, is someone else's.
    EXPECT_NE(PlayerInfo::Inst()->SlotNumber, 4);

    // The same shirt stays on when the body is 301. Without a meeting gender there is no meeting
    // name, even though the player is still in a meeting room.
    Tell(314, UserRecord(301, 0, 1302, 0, 0));
    EXPECT_EQ(std::get<0>(added.Last())->Tunic(), 1302);
    EXPECT_EQ(std::get<0>(added.Last())->MeetingNickName, "");
}

TEST_F(RoomMessages, OnlyARoleThatExistsIsAskedFor) {
    auto net = MakeRequest<NetComponent_NotifyUserList>();
    // Role 0 must send nothing: the list below holds only the observer's request, a single byte 2.
    EXPECT_FALSE(net->AlterRoom(ENTER_TYPE(0)).IsWaiting());
    net->AlterRoom(ENTER_TYPE::OBSERVER);
    EXPECT_EQ(Sent(408), std::vector<Bytes>{{2}});
    // A refusal also has to end the loading, or the client would go on waiting.
    Tell(409, BodyWriter().U8(5));
    EXPECT_FALSE(net->m_AlterLoading());
    EXPECT_TRUE(Says(TextEnum::EnterRoom_Error_4));
}

// ---- Starting and slots

TEST_F(RoomMessages, AStartGoesOutOnceUntilItIsRefused) {
    auto net = MakeRequest<NetComponent_Ready>();
    Heard went(EventHub::OnGo);
    net->Go(), net->Go();
    EXPECT_EQ(Sent(320).size(), 1u);
    // The refusal releases the lock that held back the second Go, so the next one is sent again.
    Tell(321, BodyWriter().U8(2));
    EXPECT_TRUE(Says(TextEnum::StartGame_Error_Condition));
    net->Go();
    EXPECT_EQ(Sent(320).size(), 1u);

    // A late answer still counts: the game may run by then.
    world.bench.StepSeconds(16);
    // After the refusal and 16 seconds without an answer, one event has been heard, with false,
    // and touches are still locked. The late consent and the start message then bring true and
    // unlock them.
    EXPECT_EQ(went.Count(), 1);
    EXPECT_FALSE(TouchCtrl::EnableUI());
    Tell(321, BodyWriter().U8(1));
    Tell(322, BodyWriter().Text("2026/12/28-12:00:00:000", 60).U32(0).U32(7));
    EXPECT_EQ(went.All(), (std::vector<std::tuple<bool>>{{false}, {true}}));
    EXPECT_TRUE(TouchCtrl::EnableUI());
}

TEST_F(RoomMessages, SlotRefusalsAreToldAndEveryNewsFreesTheSlots) {
    PlayerInfo& player = *PlayerInfo::Inst();
    player.InitWaitingRoomSlot();
    Heard freed(EventHub::OnReactiveSlot);
    // The bytes are the command, 1 for locking or 2 for unlocking, and the slot: unlocking
    // observer slot 7 becomes 2, 2, 7. Kicking and passing on the master's role send 1 in the
    // middle.
    player.SlotLock_Observer(false, 7), player.KickUser(2), player.MasterChange(1);
    Reply answer = player.SlotLock(true, 3, true);
    EXPECT_EQ(Sent(339), (std::vector<Bytes>{{2, 2, 7}, {3, 1, 2}, {4, 1, 1}, {1, 1, 3}}));
    EXPECT_TRUE(answer.IsWaiting());
    EXPECT_FALSE(player.IsRequstReady());
    // The very bytes that show a text in the first case below. Here they answer the lock made with
    // true as its last argument, so no popup may appear, but the slots become free all the same.
    Tell(340, BodyWriter().Raw(Bytes{1, 2, 1, 3}));
    world.bench.StepSeconds(0.5);
    EXPECT_FALSE(world.bench.Shows("POPUP_MESSAGE"));
    EXPECT_FALSE(answer.IsWaiting());
    EXPECT_TRUE(player.IsRequstReady());

    std::string unknown = TextManager::GetText(TextEnum::WaitingRoom_Error_SlotUnknown);
    const std::tuple<uint8_t, uint8_t, std::string> cases[] = {
        {1, 2, TextManager::GetText(TextEnum::WaitingRoom_Error_SlotClose)},
        {3, 2, TextManager::GetText(TextEnum::WaitingRoom_Error_SlotKick)},
        {9, 2, unknown + " type - 9"},
        {1, 3, unknown + " result - 3"}};
    for (const auto& [command, result, text] : cases) {
        Tell(340, BodyWriter().U8(command).U8(result).U8(1).U8(3));
        EXPECT_TRUE(Says(text)) << text;
    }
    // One for the silent refusal and one for each of the four cases.
    EXPECT_EQ(freed.Count(), 5);
}

// ---- Talk

TEST_F(RoomMessages, ChatIsCutAndNotForGuestsInTheLobby) {
    auto net = MakeRequest<NetComponent_Chatting>();
    net->InputChat("Hello");
    EXPECT_TRUE(Says(TextEnum::Chat_Error_Guest));
    PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::GOOGLE;
    PlayerInfo::Inst()->m_isBlockChatting = true;
    // With a real login the guest rule no longer applies, so the block on chatting is what stops
    // this line. Neither attempt may reach the server.
    net->InputChat("Hello");
    EXPECT_TRUE(Says(TextEnum::BlockChatting));
    EXPECT_TRUE(Sent(333).empty());

    PlayerInfo::Inst()->m_isBlockChatting = false;
    Heard lines(EventHub::OnChat);
    net->InputChat("춤" + std::string(59, 'a'));
    world.bench.Step(3);
    ASSERT_GE(lines.Count(), 1);
    EXPECT_EQ(std::get<0>(lines.Last()), "Luna");
    // Of the 60 characters typed, the first 41 are left; the cut must not split the Korean one,
    // which takes several bytes.
    EXPECT_EQ(std::get<1>(lines.Last()), "춤" + std::string(40, 'a'));
}

TEST_F(RoomMessages, OwnStepsComeBackOnlyAsPlaces) {
    auto net = MakeRequest<NetComponent_CharMove>();
    // Only x and z of the position and of the direction are sent; the 9 in the middle of each is
    // left out.
    net->ReLoad({1, 9, 2}, {3, 9, 4});
    EXPECT_EQ(Sent(335), std::vector<Bytes>{BodyWriter().U8(2).F32(1).F32(2).F32(3).F32(4).I64(0).Bytes()});

    Heard moves(net->OnCharMove);
    Heard places(EventHub::OnSetPlayerPos);
    auto of = [](uint32_t uid, float x = 1) { return BodyWriter().U32(uid).F32(x).F32(2).F32(0).F32(1).I64(77); };
    // The player's own step of kind 1 is ignored, and so is another user's step with a coordinate
    // that is not a number.
    Tell(336, BodyWriter().U8(1).Raw(of(own)));
    Tell(336, BodyWriter().U8(1).Raw(of(5, NAN)));
    EXPECT_EQ(moves.Count(), 0);
    // Kind 3 has a count, here 200 with only two records behind it. The two are used, the player's
    // own included, and reading stops where the data ends.
    Tell(336, BodyWriter().U8(3).U8(200).Raw(of(own)).Raw(of(5)));
    EXPECT_EQ(moves.Count(), 2);
    EXPECT_EQ(moves.Last(), std::tuple(3, 5u, glm::vec3(1, 0, 2), glm::vec3(0, 0, 1), int64_t(77)));
    // An own step of kind 2 is passed on as well, which makes three moves; the player's place was
    // set just once in the whole test.
    Tell(336, BodyWriter().U8(2).Raw(of(own)));
    EXPECT_EQ(std::pair(moves.Count(), places.Count()), std::pair(3, 1));
}

TEST_F(RoomMessages, EmotesAndRidesGoOutFieldByField) {
    auto net = MakeRequest<NetComponent_Emotion>();
    net->SetEmotion(70, 5);
    net->SendGroupEmotionProposal(5, 70);
    net->SendGroupEmotionResponse(5, 70, false);
    net->SendGroupEmotionPlay(5, 6, {70, 71});
    net->SendDualRide_Suggestion(70);
    net->SendDualRide_Answer(70, true);
    net->SendDualRide_Ride(70, 71, 3);
    net->SendDualRide_Unload(70, 3);
    net->SendDualRide_Unload2(71, 3);
    net->SendDualRideInfo();
    net->SetAction(5);
    // The first byte numbers the messages from 1 to 11 in the order of the calls above. Answers go
    // out as 1 for yes and 2 for no, so the refused group emotion ends in 2 and the accepted ride
    // in 1.
    auto kind = [](uint8_t kind) { return BodyWriter().U8(kind); };
    std::vector<Bytes> expected;
    for (const BodyWriter& body :
         {kind(1).U32(5).U32(70), kind(2).U32(5).U32(70), kind(3).U32(5).U32(70).U8(2),
          kind(4).U32(5).U32(6).U8(2).U32(70).U32(71), kind(5).U32(70), kind(6).U32(70).U8(1),
          kind(7).U32(70).U32(71).U8(3), kind(8).U32(70).U8(3), kind(9).U32(71).U8(3), kind(10), kind(11).U32(5)})
        expected.push_back(body.Bytes());
    EXPECT_EQ(Sent(367), expected);
}

TEST_F(RoomMessages, NoticesReachWhomTheyAreFor) {
    auto& notices = Scene::Create("notices").Add<NetScenario_WaitingRoomNotify>();
    EventHub::SendWaitingRoomMessage(std::string(200, 'a'), "");
    // Text takes two bytes a character and its length has to fit in one byte. Of the 200
    // characters 127 are kept, which makes 254 bytes; the final 0 is the length of the empty
    // target.
    EXPECT_EQ(Sent(417), std::vector<Bytes>{BodyWriter().U8(4).U8(254).Text(std::string(127, 'a'), 254).U8(0).Bytes()});

    Heard messages(EventHub::OnRecvWaitingRoomMessage);
    // Heard are the message to the player's exact name and the one without a target. "luna" is
    // someone else, since case matters.
    for (std::string target : {"Luna", "luna", ""})
        Tell(418, BodyWriter().U32(5).U8(4).U8(4).Text("Hi", 4).U8(2 * target.size()).Text(target, 2 * target.size()));
    EXPECT_EQ(messages.All(), (std::vector<std::tuple<std::string>>{{"Hi"}, {"Hi"}}));

    // The player's own request and the second one from user 5 are left out, so 5, own, 6, 5
    // becomes 5, 6. Reading the list also empties it.
    for (uint32_t asker : {5u, own, 6u, 5u}) Tell(418, BodyWriter().U32(asker).U8(5));
    EXPECT_EQ(notices.GetRequestRankingRoomTimeUserList(), (std::vector<uint32_t>{5, 6}));
    EXPECT_TRUE(notices.GetRequestRankingRoomTimeUserList().empty());

    Heard times(EventHub::OnChangeRankingRoomTime);
    Heard titles(EventHub::OnChangeTitle);
    // A list of one user and then a number. The message the player sent is ignored, so only the
    // one from user 5 is heard.
    for (uint32_t sender : {own, 5u}) Tell(418, BodyWriter().U32(sender).U8(6).U8(1).U32(own).U32(sender));
    Tell(418, BodyWriter().U32(5).U8(3).U32(1).U32(2).U32(3));
    EXPECT_EQ(times.All(), (std::vector{std::tuple(std::vector{own}, 5u)}));
    EXPECT_EQ(titles.All(), (std::vector{std::tuple(5u, 1, 2, 3)}));
}
