/*
 * Tests the window in which a player puts together a play list: what it shows, how it sorts,
 * filters and moves songs, how it plays a tapped one and what it stores. The fixture fills the
 * static song tables and marks the songs as downloaded; Open then loads the window and fetches its
 * two parts, and the tests tap buttons by their paths. Results are read from the list as song ids,
 * from the stored preference string, from the sound manager and from the number of loaded bundles.
 * Preferences have to be set before Open for the window to show them.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "assets/bundle_data_manager.h"
#include "assets/my_asset_bundle_manager.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/juke_box.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/widgets/play_list_rows.h"
#include "core/widgets/play_list_window.h"
#include "core/widgets/play_list_wrap.h"
#include "data/tables/binary_data_reader.h"
#include "net/request/net_loading.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/frame_loop.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "support/game_bench.h"
#include "support/played_mode.h"

using Reader = BinaryDataReader;
using testing::ElementsAre;
using testing::SizeIs;

class PlayListTest : public testing::Test {
protected:
    struct SongRow {
        const char* title;
        const char* singer;
        int seconds;
        int bpm;
        const char* label;
    };
    // A song's id is its place here counted from 1, so "Starlight Parade" is 1 and "Zero Gravity"
    // is 8. The expected orders in the tests follow from these values; changing a title, time, bpm
    // or label changes them.
    static constexpr SongRow SONGS[] = {
        {"Starlight Parade", "Mina", 3, 128, "NEW"},
        {"Blue Comet", "The Owls", 5, 140, ""},
        {"Cherry Soda", "Juno & Friends", 2, 95, "HOT"},
        {"Midnight Train to the Harbour of a Thousand Lanterns", "Owl City Lights", 4, 110, ""},
        {"Arcade Heart", "Pixel", 6, 150, "NEW"},
        {"Velvet Steps", "Mina", 3, 88, ""},
        {"Sunday Bike", "Ray", 4, 120, "EVENT"},
        {"Zero Gravity", "Luna", 5, 174, ""}};

    static GameBench::Options Sounds() {
        GameBench::Options options;
        // Half a second of sound for each song, under the asset names that the tables use.
        for (int i = 1; i <= int(std::size(SONGS)); ++i) options.sounds[fmt::format("song{}", i)] = 0.5f;
        return options;
    }
    PlayListTest() {
        auto addSong = [](int id, const char* label, int bpm) {
            auto song = std::make_shared<MusicInfo>();
            song->SetInfo(id, 3, bpm, "", 0, 1000, label, 10, fmt::format("song{}", id));
            Reader::dicMusicInfo_TableClassic[id] = Reader::dicMusicInfo_TableBubble[id] = song;
        };
        // Id 0 has a row in the music tables but none in the base table. No expected list contains
        // it.
        addSong(0, "", 0);
        for (int id = 1; const SongRow& row : SONGS) {
            std::string asset = fmt::format("song{}", id);
            auto base = std::make_shared<MusicBaseInfo>();
            base->SetInfo(row.title, row.singer, row.seconds, world.Picture(asset), true, false);
            base->Index = id;
            Reader::dicMusicListTable_Base[asset] = base;
            // The id is raised only here, after the base row has taken its index; addSong still
            // gets the old value.
            addSong(id++, row.label, row.bpm);
        }
        // Each text is the name of its own id, so a test can look for "Error_NoneSelect" on the
        // screen.
        for (TextEnum id : {TextEnum::Error_NoneSelect, TextEnum::CantnotUse_Ingame, TextEnum::ExistNotDownloadedMusic})
            Reader::dicTextTable[int(id)] = EnumName(id);
        Reader::dicTextTable[int(TextEnum::Ingame_Cutline)] =
            "1|2|3|4|5|6|7|8|9|10|11|12|13|14|15|16|17|18|19|20|21|22|23|24";
        sound = &Scene::Create("SoundManager").Add<SoundManager>();
        PlayerPrefsManager::SetShufflePlayList(0);
        // This runs before the constructor of a derived fixture, which may then put a fresh bundle
        // manager in place.
        HaveSongs();
    }
    ~PlayListTest() override {
        // The scene is cleared before the tables that the window was filled from. These are static
        // and would otherwise carry their songs into the next test.
        Engine::Clear();
        Reader::dicTextTable.clear();
        Reader::dicMusicListTable_Base.clear();
        Reader::dicMusicInfo_TableClassic.clear();
        Reader::dicMusicInfo_TableBubble.clear();
    }

    // The songs that are on the device.
    static void HaveSongs() {
        for (const auto& [name, base] : Reader::dicMusicListTable_Base)
            MyAssetBundleManager::Inst()->LoadedAssetbundle(base->m_ABInfo);
    }
    // Can be called again after the window was closed: window and list are fetched anew each time,
    // as the old ones belong to the closed window.
    void Open() {
        SceneManager::Inst()->CreateUI_AddScene(UITYPE::PLAYLIST_UI);
        ASSERT_TRUE(world.WaitFor(UITYPE::PLAYLIST_UI));
        bench.Step(3);
        Ref<SceneObject> object = ui.UIObj(UITYPE::PLAYLIST_UI);
        window = object->Get<PlayListWindow>();
        list = object->GetInChildren<PlayListWrap>();
    }
    // Steps two frames first, so that a closing just asked for can take effect. It tells whether
    // the window is loaded, not whether it is visible.
    bool IsOpen() {
        bench.Step(2);
        return ui.Loaded(UITYPE::PLAYLIST_UI);
    }
    // Reads the ids from the list's data, so songs that are scrolled out of sight count too.
    std::vector<int> Shown() const {
        std::vector<int> ids;
        for (const auto& song : list->Shown()) ids.push_back(song->m_ID);
        return ids;
    }
    // By the names of its parts, in the row that is so far down.
    std::string Row(int row, const std::string& part = "") const {
        // Rows count from 0: Row(3) ends in "Rows/3/Song" and Row(0, "Check") in
        // "Rows/0/Song/Check".
        return fmt::format("PLAYLIST_UI/MusicList/Holder/Scroll/Rows/{}/Song{}{}", row, part.empty() ? "" : "/", part);
    }
    void Tap(const std::string& button) {
        bench.Touch("PLAYLIST_UI/" + button);
        bench.Step(2);  // a list that is filled anew is out of sight for a moment
    }
    // "none" stands for a preference that was never written, which an empty list would not give.
    std::string Stored() const { return PlayerPrefsManager::GetPlayListData().value_or("none"); }

    GameBench world{Sounds()};
    Bench& bench = world.bench;
    UIManager& ui = *UIManager::Inst();
    SoundManager* sound = nullptr;
    Ref<PlayListWindow> window;
    Ref<PlayListWrap> list;
};

TEST_F(PlayListTest, ItShowsTheListAndAllSongs) {
    // Pairs of song id and position. Sorted by position they give 4, 3, 7, 2, 1, 5: the unknown 99
    // is dropped, the second entry for 3 is ignored, and the gap at 7 does no harm.
    PlayerPrefsManager::SetPlayListData("3:2,4:1,3:9,7:3,99:4,2:5,1:6,5:8");
    Open();
    EXPECT_THAT(Shown(), ElementsAre(4, 3, 7, 2, 1, 5));
    bench.StepSeconds(0.5);
    Tap("MusicList/Holder/Scroll/Rows/1");
    bench.Look("core/widgets/play_list");
    Tap("MusicListTap");
    EXPECT_THAT(Shown(), ElementsAre(8, 7, 6, 5, 4, 3, 2, 1));
    Tap("MusicList/Label/Title");
    bench.StepSeconds(0.5);
    bench.Look("core/widgets/music_list");
}

TEST_F(PlayListTest, WithoutAListEverySongThatIsHereIsOnIt) {
    PlayerPrefsManager::SetPlayListData("77:1");  // no such song any more
    Open();
    // No stored id is known, so the window falls back to the songs on the device, highest id
    // first.
    EXPECT_THAT(Shown(), ElementsAre(8, 7, 6, 5, 4, 3, 2, 1));
    Tap("MusicListTap");
    bench.Touch(Row(0, "Check"));
    EXPECT_FALSE(list->Shown()[0]->m_isSelectedMusic);
    bench.Touch(Row(0, "Check"));
    Tap("PlayListTap");
    // Song 8 was in row 0. Unchecking took it off the list and checking it again put it at the
    // end.
    EXPECT_THAT(Shown(), ElementsAre(7, 6, 5, 4, 3, 2, 1, 8)) << "chosen last, it plays last";
}

TEST_F(PlayListTest, ColumnsSortBothWays) {
    Open();
    Tap("MusicListTap");
    struct {
        const char* head;
        std::vector<int> once, twice;
    } cases[] = {{"Title", {5, 2, 3, 4, 1, 7, 6, 8}, {8, 6, 7, 1, 4, 3, 2, 5}},
                 {"Time", {5, 8, 2, 7, 4, 6, 1, 3}, {3, 6, 1, 7, 4, 8, 2, 5}},
                 {"BPM", {8, 5, 2, 1, 7, 4, 3, 6}, {6, 3, 4, 7, 1, 2, 5, 8}}};
    for (const auto& [head, once, twice] : cases) {
        std::string path = std::string("PLAYLIST_UI/MusicList/Label/") + head;
        // The window stays open between the columns, so a new column must begin with its own first
        // direction, although the one before was left in its second.
        bench.Touch(path);
        EXPECT_EQ(Shown(), once) << head;
        EXPECT_EQ(bench.Get<Sprite>("PLAYLIST_UI/MusicList/Label/Arrow").SpriteName(), "wsetting_music_category_down");
        bench.Touch(path);
        EXPECT_EQ(Shown(), twice) << head;
        EXPECT_EQ(bench.Get<Sprite>("PLAYLIST_UI/MusicList/Label/Arrow").SpriteName(), "wsetting_music_category_up");
    }
}

TEST_F(PlayListTest, SearchAndFilters) {
    Open();
    Tap("MusicListTap");
    Tap("Search");  // asks for the text
    bench.Type("owl");
    bench.PressKey(Key::Return);
    // The search ignores case and looks at singers too: "owl" is in "Owl City Lights" (4) and "The
    // Owls" (2), but in neither title.
    EXPECT_THAT(Shown(), ElementsAre(4, 2));
    EXPECT_EQ(bench.Get<Button>("PLAYLIST_UI/Search").NormalSprite(), "wsetting_song_tab_01search_on");
    // With a search in force the same button ends it instead of asking for another text.
    Tap("Search");
    EXPECT_THAT(Shown(), SizeIs(8));
    Tap("New");
    EXPECT_THAT(Shown(), ElementsAre(5, 1));
    // Acts on the filtered songs alone, here 5 and 1. As both were chosen it takes both off, and
    // the play list below lacks just these two.
    Tap("All");  // they were all chosen
    Tap("New");
    EXPECT_THAT(Shown(), SizeIs(8));
    Tap("PlayListTap");
    EXPECT_THAT(Shown(), ElementsAre(8, 7, 6, 4, 3, 2));
}

TEST_F(PlayListTest, SongsMoveAndTheListFollows) {
    Open();
    auto scrolled = [&] { return bench.Find("PLAYLIST_UI/MusicList/Holder/Scroll").LocalPosition().y; };
    // Row 3 holds song 5. It keeps the focus while it moves, so the taps that follow need no new
    // touch.
    bench.Touch(Row(3));
    Tap("Up");
    EXPECT_THAT(Shown(), ElementsAre(8, 7, 5, 6, 4, 3, 2, 1));
    for (int i = 0; i < 4; ++i) Tap("Down");
    EXPECT_THAT(Shown(), ElementsAre(8, 7, 6, 4, 3, 2, 5, 1));
    // The song has gone from row 2 to row 6, and the list has scrolled two rows to keep it in
    // view.
    EXPECT_EQ(scrolled(), 2 * list->ItemSize());
    EXPECT_EQ(bench.Get<Sprite>(Row(6)).SpriteName(), "wsetting_music_slot_focus");
    // Six taps bring it from row 6 to the top; the other three must change nothing.
    for (int i = 0; i < 9; ++i) Tap("Up");
    EXPECT_THAT(Shown(), ElementsAre(5, 8, 7, 6, 4, 3, 2, 1));
    EXPECT_EQ(scrolled(), 0);
    Tap("Delete");
    Tap("Delete");  // nothing is in focus now
    EXPECT_THAT(Shown(), ElementsAre(8, 7, 6, 4, 3, 2, 1));
    // Songs with the same number, as partial selections leave them.
    Tap("MusicListTap");
    // The filter shows 5 and 1, of which 5 has just been deleted and 1 is still chosen.
    Tap("New");
    Tap("All");
    Tap("PlayListTap");
    std::vector<int> before = Shown();
    bench.Touch(Row(1));
    Tap("Up");
    // The expected order is made from what was shown, so the test holds wherever the reselected
    // songs were placed. One tap must change places with the neighbour above, even when both carry
    // the same number.
    std::swap(before[0], before[1]);
    EXPECT_EQ(Shown(), before);
}

TEST_F(PlayListTest, ATappedSongIsHeard) {
    sound->SetOptionBGMVolume(0.3f);
    Open();
    AudioSource& audio = *window->Object().Get<AudioSource>();
    bench.Touch(Row(0));
    // The background music is silenced as soon as a row is touched, before the song itself has
    // loaded.
    EXPECT_EQ(sound->BGMVolume(), 0);
    ASSERT_TRUE(bench.StepUntil([&] { return audio.IsPlaying(); }));
    EXPECT_EQ(audio.Volume(), 0.3f) << "as the player wants all music";
    EXPECT_EQ(BundleDataManager::Inst()->BundleCount(), 2u) << "the window's and the song's";
    // Another one is on its way when the player comes back to the first: it isn't wanted any more.
    window->SelectMusic(list->Shown()[1]);
    window->SelectMusic(list->Shown()[0]);
    // Gives the unwanted bundle time to arrive. Without the wait the count might still be 2
    // because it had not come yet.
    bench.StepSeconds(1);
    ASSERT_TRUE(bench.StepUntil([&] { return BundleDataManager::Inst()->BundleCount() == 2; }));
    EXPECT_EQ(window->FocusedMusic(), list->Shown()[0]);
    // A game keeps its windows: closed there, it only goes out of sight.
    window->Object().SetActive(false);
    // Checked without a step: hiding the window must bring the music back at once.
    EXPECT_EQ(sound->BGMVolume(), 0.3f);
    EXPECT_FALSE(audio.IsPlaying());
    window->Object().SetActive(true);
    bench.Touch(Row(0));
    EXPECT_EQ(sound->BGMVolume(), 0);
    Tap("Cancel");
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(sound->BGMVolume(), 0.3f);
    EXPECT_TRUE(bench.StepUntil([&] { return BundleDataManager::Inst()->BundleCount() == 0; }));
    // Cancelling does not store the list that the window made up for itself.
    EXPECT_EQ(Stored(), "none");
}

TEST_F(PlayListTest, ConfirmingStoresAChangedList) {
    PlayerPrefsManager::SetPlayListData("1:1,2:2");
    Open();
    Tap("Confirm");
    EXPECT_FALSE(IsOpen());
    EXPECT_NE(sound->JukeBox()->JukeBoxState(), JukeBox::eJukeBoxState::Play) << "nothing has changed";
    Open();
    bench.Touch(Row(1));
    Tap("Up");
    Tap("Shuffle");
    Tap("Confirm");
    EXPECT_FALSE(IsOpen());
    // Stored in order of id, each with its position: song 1 is now second and song 2 first.
    EXPECT_EQ(Stored(), "1:2,2:1");
    EXPECT_EQ(PlayerPrefsManager::GetShufflePlayListFlag(), 1);
    Open();
    // No row has been touched since the window opened, so there is nothing to delete yet. The two
    // songs then need a touch each, as deleting clears the focus.
    Tap("Delete");
    bench.Touch(Row(0));
    Tap("Delete");
    bench.Touch(Row(0));
    Tap("Delete");
    Tap("Confirm");
    ASSERT_TRUE(world.WaitFor(UITYPE::POPUP_MESSAGE));
    bench.Step(2);
    EXPECT_TRUE(bench.Shows("Error_NoneSelect"));
    // An empty list is refused with a message, and the window stays for another choice.
    EXPECT_TRUE(IsOpen());
}

TEST_F(PlayListTest, InAGameNothingIsStored) {
    Open();
    SetPlayedMode(GAMEMODE::QUIZ_YUT_GOLD);
    Tap("Confirm");
    EXPECT_TRUE(IsOpen()) << "the board game keeps it";
    // Loaded but hidden: in this mode confirming puts the window out of sight without unloading
    // it.
    EXPECT_FALSE(window->Object().IsActive());
    EXPECT_EQ(Stored(), "none");
}

class PlayListDownload : public PlayListTest {
protected:
    PlayListDownload() {
        // The base constructor has already marked the songs as downloaded in the earlier manager;
        // adding this one afterwards makes them missing again.
        Scene::Create("AssetBundleManager").Add<MyAssetBundleManager>();  // which knows of none yet
        PlayerPrefsManager::SetPlayListData("1:1,2:2");
    }
    void ConfirmDownload() {
        Open();
        // Makes the list a changed one, so that confirming has something to store.
        Tap("Shuffle");
        Tap("Confirm");
        bench.Touch("Popup_YesOrNo/Yes");
        EXPECT_TRUE(NetLoading::m_isNowLoading);
    }
};

TEST_F(PlayListDownload, MissingSongsComeFirst) {
    ConfirmDownload();
    // Asks for the loaded state directly, since StepUntil does the stepping that IsOpen would add.
    ASSERT_TRUE(bench.StepUntil([&] { return !ui.Loaded(UITYPE::PLAYLIST_UI); }));
    EXPECT_EQ(Stored(), "1:1,2:2");
    EXPECT_FALSE(NetLoading::m_isNowLoading);
    EXPECT_TRUE(MyAssetBundleManager::Inst()->CheckDownloaded(world.Picture("song2")));
}

TEST_F(PlayListDownload, ASongThatNeverComesEndsTheWait) {
    world.server.Misbehave("song1", {.isSilent = true});
    ConfirmDownload();
    bench.ExpectError("no byte for 30 s");
    // More than twice the 30 s of silence that the expected error names. After it the waiting sign
    // must be gone, a popup must tell the player, and the window must still be there.
    bench.StepSeconds(61);
    EXPECT_FALSE(NetLoading::m_isNowLoading);
    EXPECT_TRUE(ui.IsPopupOpen());
    EXPECT_TRUE(IsOpen());
}
