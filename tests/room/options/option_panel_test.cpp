/*
 * Works the ModeSetting panel as a player does and compares its choices with the options that the
 * room holds on the test's server. Modes, stages, songs and filters are first chosen in the panel,
 * and Apply sends them to the room. OpenSongs, ListedSongs and ApplyOptions wrap the steps that
 * recur, with short waits for the list and for the server. Other tests let the room or its master
 * change while the panel is open, or try modes that restrict the choice.
 */
#include "core/rules/game_mode.h"
#include "core/sound/juke_box.h"
#include "core/sound/sound_manager.h"
#include "platform/audio/audio_source.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/options/mode_setting.h"
#include "room/options/music_list_wrap.h"
#include "room/state/waitingroom_state.h"
#include "server/rooms/rooms.h"
#include "support/room_world.h"

// Reads the list anew on each call, in the order of the rows, so an index here is also the number
// in "Rows/2/Song". Entry 0 is the random one.
static MusicListWrap::Songs ListedSongs() {
    return ModeSetting::Inst()->Object().GetInChildren<MusicListWrap>()->Shown();
}

static void OpenSongs(RoomWorld& world) {
    world.Touch("Song/Music");
    world.bench.StepSeconds(0.1);
}

// The half second lets the request reach the server and the answer come back before a test looks
// at the room.
static void ApplyOptions(RoomWorld& world) {
    world.Touch("Apply");
    world.bench.StepSeconds(0.5);
}

TEST(OptionPanel, TheMasterChoosesModeSongAndStage) {
    RoomWorld world({.computers = 1});
    Bench& bench = world.bench;
    world.Touch("Choices/Mode");
    world.Touch("Mode 1");
    bench.StepSeconds(1);
    bench.Look("room/options_modes");
    world.Touch("StageButton");
    world.Touch("Stage 3");
    bench.StepSeconds(1);
    bench.Look("room/options_stages");

    // The preview is expected to play at this option volume, while the background music has a
    // volume of its own that is noted below.
    SoundManager::Inst()->SetOptionBGMVolume(0.3f);
    world.Touch("MusicButton");
    bench.StepSeconds(0.1);
    float volume = SoundManager::Inst()->BGMVolume();
    // If the music were silent already, neither its muting nor its return could be seen.
    ASSERT_GT(volume, 0);
    // Taken before the touch, so that the song found in the room later can be compared with the
    // one in row 2.
    auto song = ListedSongs().at(2);
    world.Touch("Rows/2/Song");
    Ref<AudioSource> preview = ModeSetting::Inst()->Object().Get<AudioSource>();
    bench.StepUntil([&] { return preview->IsPlaying(); });
    EXPECT_EQ(preview->Volume(), 0.3f);
    EXPECT_EQ(SoundManager::Inst()->BGMVolume(), 0);
    bench.Look("room/options_songs");

    ApplyOptions(world);
    // Applying ends the preview and gives the background music the volume it had before.
    EXPECT_FALSE(preview->IsPlaying());
    EXPECT_EQ(SoundManager::Inst()->BGMVolume(), volume);
    const Local::RoomOptions& options = world.Room().options;
    EXPECT_EQ(options.mode, 1u);
    EXPECT_EQ(options.stage, 3u);
    EXPECT_EQ(int(options.song), song->m_ID);
    EXPECT_FALSE(options.isRandomSong || options.isRandomStage);
    EXPECT_EQ(bench.Get<Label>("Song/Music/Title").Text(), song->Title());
    bench.Look("room/options_applied", {"runs into"});
}

TEST(OptionPanel, SortsSearchesAndFiltersBelowTheRandomEntry) {
    RoomWorld world;
    OpenSongs(world);
    // Checks that the random entry, with number 0, is still on top and then removes it, because it
    // would upset the comparisons of order and label. Each call fetches the list again and so sees
    // the effect of the last touch.
    auto realSongs = [] {
        auto songs = ListedSongs();
        EXPECT_EQ(songs.at(0)->m_ID, 0);
        songs.erase(songs.begin());
        return songs;
    };
    size_t all = realSongs().size();
    EXPECT_TRUE(std::ranges::is_sorted(realSongs(), std::greater(), &MusicInfo::m_ID));
    // The first touch on a heading sorts downwards and the second one upwards.
    world.Touch("Heads/BPM");
    EXPECT_TRUE(std::ranges::is_sorted(realSongs(), std::greater(), &MusicInfo::m_BPM));
    world.Touch("Heads/BPM");
    EXPECT_TRUE(std::ranges::is_sorted(realSongs(), std::less(), &MusicInfo::m_BPM));

    world.Touch("MusicTap/New");
    // The loop below would pass on an empty list without checking a single song.
    ASSERT_FALSE(realSongs().empty());
    for (auto& song : realSongs()) EXPECT_EQ(song->m_Label, "NEW");
    world.Touch("MusicTap/All");
    EXPECT_EQ(realSongs().size(), all);
    world.Touch("MusicTap/Record");
    world.bench.Look("room/options_records");

    // The search runs while the Record list is open, so the title is taken from that list. The
    // last song is used, and it must be the only one left.
    auto wanted = realSongs().back();
    world.Touch("MusicTap/Input");
    world.bench.Type(wanted->Title());
    world.Touch("MusicTap/Search");
    EXPECT_THAT(realSongs(), testing::ElementsAre(wanted));
}

TEST(OptionPanel, ASongIsDownloadedFromTheListAndTheOthersSeeIt) {
    RoomWorld world({.computers = 1});
    Bench& bench = world.bench;
    OpenSongs(world);
    auto songs = ListedSongs();
    // The random entry is left out, since it stands for no song of its own.
    auto isMissing = [](const auto& song) { return song->m_ID != 0 && !JukeBox::IsDownloaded(*song); };
    auto wanted = std::ranges::find_if(songs, isMissing);
    ASSERT_NE(wanted, songs.end());
    // The distance from the start is the row number: the third entry gives "Rows/2/Song".
    std::string row = fmt::format("Rows/{}/Song", wanted - songs.begin());
    auto mark = [&] {
        return std::pair(bench.Get<Sprite>(row + "/Down").SpriteName(), bench.Get<Sprite>(row + "/Down").Alpha());
    };
    EXPECT_EQ(mark(), std::pair(std::string("wait_slot_music_down01"), 1.f));

    // The delay of four seconds has to be set before the touch. About one and a half pass until
    // the options are applied, so the download is still running then.
    world.content->Misbehave("/music/", {.seconds = 4});
    world.Touch(row);
    bench.StepSeconds(1);
    // While loading, the mark runs through pictures 02 to 08; 01 was the resting one.
    EXPECT_THAT(mark().first, testing::MatchesRegex("wait_slot_music_down0[2-8]"));
    bench.Look("room/options_downloading");
    ApplyOptions(world);
    // The server's record of the player says so too, which is how the others in the room learn of
    // it.
    EXPECT_TRUE(world.Me().isDownloading);
    EXPECT_EQ(bench.Get<Sprite>("START_BUTTON/Start").SpriteName(), "wait_btn_start_off");
    bench.Look("room/downloading", {"runs into"});
    bench.StepUntil([&] { return !world.Me().isDownloading; });
    EXPECT_TRUE(JukeBox::IsDownloaded(**wanted));
    // The button follows the server's word with some delay, so it gets a wait of its own.
    bench.StepUntil([&] { return bench.Get<Sprite>("START_BUTTON/Start").SpriteName() == "wait_btn_start_on"; });
}

TEST(OptionPanel, ABandCutsTheListAndMakesTheSongRandom) {
    RoomWorld world;
    OpenSongs(world);
    world.Touch("Bands/Levels");
    world.bench.Look("room/options_levels");
    // Opening one band panel closes the other. Escape then closes only the band panel, as the
    // options must still be there for the next touch.
    world.Touch("Bands/Tempos");
    EXPECT_FALSE(world.bench.Shows("LevelPanel"));
    world.bench.Look("room/options_tempos");
    world.bench.PressKey(Key::Escape);
    EXPECT_FALSE(world.bench.Shows("BPMPanel"));
    world.Touch("Bands/Tempos");
    world.Touch("BPM110_130");
    // More than one entry means that at least one real song is checked besides the random one.
    ASSERT_GT(ListedSongs().size(), 1u);
    // The band leaves out its upper end: 129 still belongs to it, 130 does not.
    for (auto& song : ListedSongs()) EXPECT_TRUE(song->m_ID == 0 || (song->m_BPM >= 110 && song->m_BPM <= 129));

    ApplyOptions(world);
    // No row was touched, so the band alone makes the song random. The room still has a definite
    // song, and it must lie within the band.
    EXPECT_TRUE(world.Room().options.isRandomSong);
    EXPECT_THAT(Waitingroom_State::Inst()->m_SelectMusic()->m_BPM, testing::AllOf(testing::Ge(110), testing::Le(129)));
    EXPECT_TRUE(world.bench.Shows("BPM 110~130"));
}

TEST(OptionPanel, OffersOnlyModesThatARoomCanStart) {
    RoomWorld world({.computers = 1});
    world.Touch("Choices/Mode");
    world.bench.StepSeconds(0.1);
    using enum GAMEMODE;
    // Each pair gives a mode and whether its button is expected. The buttons are named by the
    // number of the mode, hence the cast.
    for (auto [mode, isOffered] : {std::pair(INDIVIDUAL_CLASSIC, true),
                                   {TALKROOM, true},
                                   {ROOM_PUNCHING, true},
                                   {RANK_CLASSIC, false},
                                   {CHALLENGE_BUBBLE, false},
                                   {MEETING_CLASSIC, false},
                                   {ROTATION_INDIVIDUAL_BUBBLE, false},
                                   {RANK_INDIVIDUAL_CLASSIC, false}})
        EXPECT_EQ(world.bench.Shows(fmt::format("Mode {}", int(mode))), isOffered) << EnumName(mode);
}

TEST(OptionPanel, FollowsTheRoomWhileTheMasterBrowses) {
    RoomWorld world;
    const ModeSetting& panel = *ModeSetting::Inst();
    world.Room().SetOptions({.mode = 1, .stage = 3});
    world.Touch("Choices/Stage");
    world.Touch("Stage 0");
    // Stage 0 is the random entry, chosen here but not yet applied.
    EXPECT_TRUE(panel.m_TempRandomStage);
    // New options from the server win over the master's unapplied choice, so the panel goes from
    // random to stage 4 while it is open.
    world.Room().SetOptions({.mode = 1, .stage = 4});
    world.bench.StepSeconds(0.5);
    EXPECT_EQ(std::pair(panel.m_TempRandomStage, panel.m_TempSelectStage), std::pair(false, 4));
}

TEST(OptionPanel, WhoBecomesMasterInItCanApplyIt) {
    RoomWorld world({.computers = 1, .isMaster = false});
    world.Touch("Choices/Mode");
    world.Touch("Mode 1");
    // Computer 0 is the master until now. Its leaving hands the room to the player, whose earlier
    // choice of mode 1 must have survived in the open panel.
    world.servers.Get<Local::Rooms>().Leave(world.Computer(0).account);
    world.bench.StepSeconds(1);
    world.Touch("Apply");
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.Room().options.mode, 1u);
}

// The room's "Mode" button lies under "Apply".
TEST(OptionPanel, ASecondTapDoesNotUndoTheFirst) {
    RoomWorld world;
    glm::vec2 mode = world.bench.PlaceOf("Choices/Mode");
    for (bool isOpen : {true, false}) {
        // Apply can only be located while the panel is open, which the first round sees to. In
        // that round the second tap must not apply, and in the next one it must not open the panel
        // again.
        glm::vec2 place = isOpen ? mode : world.bench.PlaceOf("Apply");
        world.bench.TouchTwice(place);
        EXPECT_EQ(ModeSetting::Inst()->m_isOpen, isOpen);
        world.bench.StepSeconds(0.5);
    }
}

TEST(OptionPanel, AGuestOnlyBrowses) {
    RoomWorld world({.computers = 1, .isMaster = false});
    world.Touch("Macro");
    ASSERT_TRUE(world.Shows("Quick chat"));
    world.Touch("Choices/Mode");
    // Opening the options closes the quick chat that was open before.
    EXPECT_FALSE(world.bench.Shows("Quick chat"));
    world.Touch("Mode 1");
    world.bench.Touch(world.bench.PlaceOf("Apply"));
    // For a guest Apply does nothing and the panel stays open. Cancel then drops the mode that was
    // only looked at and returns to the room's own.
    EXPECT_TRUE(ModeSetting::Inst()->m_isOpen);
    world.Touch("Cancel");
    EXPECT_EQ(ModeSetting::Inst()->m_TempSelectMode, GAMEMODE::INDIVIDUAL_BUBBLE);
}

TEST(OptionPanel, ModesSayWhatTheyDoNotAllow) {
    RoomWorld world({.computers = 3});
    world.Touch("Choices/Mode");
    ModeSetting& panel = *ModeSetting::Inst();
    panel.SelectMode(GAMEMODE::TEAM_NPC_CLASSIC);
    panel.Confirm();
    EXPECT_TRUE(panel.m_isOpen);  // four players are one too many

    // The stage cannot be chosen in this mode, and without a choice of song the room gets the last
    // one of the music table instead of a random one.
    panel.SelectMode(GAMEMODE::EXPLORER_CLASSIC);
    panel.TapButton(TAPTYPE::Stage);
    EXPECT_TRUE(world.Shows("This mode brings its own stage."));
    panel.Confirm();
    world.bench.StepSeconds(0.5);
    EXPECT_FALSE(world.Room().options.isRandomSong);
    EXPECT_EQ(int(world.Room().options.song), SoundManager::MusicInfoTable()->GetLastMusicInfo(false)->m_ID);
}
