// The shared services among the client's other managers: what they say to the player, and what the scene changes.
#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/popups/ok_popup.h"
#include "core/rules/custom_function_ui.h"
#include "core/rules/game_mode.h"
#include "core/screens/error_popup.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/settings.h"
#include "support/game_bench.h"

// m_isLive is still unset when the test begins, which is the state in which error popups appear.
// It is set as late as possible, because nothing could be shown after that and the first check
// would have no meaning.
TEST(InTheGameTest, ErrorsAreShownToTestersOnly) {
    GameBench world;
    // The popup is closed and two frames run after the text has been looked for, so that one
    // message cannot still stand on the screen when the next is checked.
    auto shown = [&](const std::string& text) {
        bool isShown = world.bench.Shows(text);
        UIManager::Inst()->PopupClose(UITYPE::POPUP_OK);
        world.bench.Step(2);
        return isShown;
    };
    // The file name, cut from the end of the address, goes in front of the message with no space
    // between, which gives "files.bytesis damaged".
    ErrorPopup::PopupWWW("is damaged", "http://server/lists/files.bytes");
    EXPECT_TRUE(shown("files.bytesis damaged"));
    // A message about a time-out stays hidden even while other errors are shown, and the mixed
    // capitals do not bring it back.
    ErrorPopup::Popup("The request TimeD Out");
    EXPECT_FALSE(shown("The request TimeD Out"));
    PlayerInfo::Inst()->m_isLive = true;
    ErrorPopup::Popup("no such chart");
    EXPECT_FALSE(shown("no such chart"));
}

TEST(InTheGameTest, PopupsStandOnTheInterfaceThatIsOnTop) {
    GameBench world;
    Ref<UIManager> ui = UIManager::Inst();
    ui->SetState(MenuState::RANKING_LIST);
    ui->Popup_OK("above");
    // The reference is taken once and used again after the popup has been closed and reopened, so
    // the test also relies on the popup object outliving PopupClose.
    SceneObject& popup = ui->GetOkPopup()->Object();
    EXPECT_EQ(popup.Parent()->Name(), "UpperUI Root");
    // Parent and layer must change together: a popup under one root but on the other root's layer
    // would be drawn with the wrong interface.
    EXPECT_EQ(popup.Layer(), Layers::Index("UpperUI"));
    ui->PopupClose(UITYPE::POPUP_OK);
    ui->SetState(MenuState::MAIL);
    ui->Popup_OK("below");
    EXPECT_EQ(popup.Parent()->Name(), "UI Root");
    EXPECT_EQ(popup.Layer(), Layers::Index("LowerUI"));
    // Parent and layer are right as soon as Popup_OK returns, but the text is looked for only
    // after a frame has run.
    world.bench.Step();
    EXPECT_TRUE(world.bench.Shows("below"));
}

TEST(InTheGameTest, ThePlayersVolumeIsTheMost) {
    GameBench world;
    // The setting is in percent: 70 becomes a volume of 0.7. It is stored before the manager is
    // created, so that the first check already sees it.
    Settings::SetInt("SoundBGMVolume", 70);
    SoundManager* sound = &Scene::Create("SoundManager").Add<SoundManager>();
    EXPECT_FLOAT_EQ(sound->BGMVolume(), 0.7f);
    sound->BGMVolume(0.5f);
    EXPECT_FLOAT_EQ(sound->BGMVolume(), 0.5f);
    // The setting is a ceiling and not a factor. Asking for 0.5 gave 0.5 and not 0.35, and asking
    // for 1 gives 0.7.
    sound->BGMVolume(1);
    EXPECT_FLOAT_EQ(sound->BGMVolume(), 0.7f);

    sound->FadeOutBGM();
    world.bench.Step();
    // One frame in, the volume must have left 0.7 without jumping to the end; the tolerance admits
    // about 0.64 to 0.68.
    EXPECT_NEAR(sound->BGMVolume(), 0.66f, 0.021f);
    world.bench.Step(30);
    // Fading out stops at 0.5 and does not go on to silence.
    EXPECT_FLOAT_EQ(sound->BGMVolume(), 0.5f);
    sound->FadeInBGM();
    world.bench.Step(30);
    EXPECT_FLOAT_EQ(sound->BGMVolume(), 0.7f);
    sound->SetBGMVolume(0.2f);
    world.bench.Step();
    EXPECT_FLOAT_EQ(sound->BGMVolume(), 0.2f);  // no fade goes on

    // Being muted means something else in each scene. In SHOP the request is ignored and 0.2 stays
    // from before, in LOBBY the volume drops to 0, and in WAITINGROOM the music plays at the
    // ceiling of 0.7.
    sound->m_isMute = true;
    SceneManager::SetNowScene(SCENE::SHOP);
    sound->BGMVolume(1);
    EXPECT_FLOAT_EQ(sound->BGMVolume(), 0.2f);
    SceneManager::SetNowScene(SCENE::LOBBY);
    sound->BGMVolume(1);
    EXPECT_EQ(sound->BGMVolume(), 0);
    SceneManager::SetNowScene(SCENE::WAITINGROOM);
    sound->BGMVolume(1);
    EXPECT_FLOAT_EQ(sound->BGMVolume(), 0.7f);
}

TEST(InTheGameTest, PlayersHearWhyNoRandomSongFits) {
    GameBench world;
    // The three reasons take text ids that follow each other from ModeSetting_RandomMusic_Error1,
    // so the number in the shown text tells which one was picked.
    for (int i = 1; i <= 3; ++i)
        BinaryDataReader::dicTextTable[int(TextEnum::ModeSetting_RandomMusic_Error1) + i - 1] =
            fmt::format("reason {}", i);
    for (auto [id, level, bpm] : {std::tuple(0, 0, 0), {1, 1, 80}, {2, 5, 210}}) {
        auto song = std::make_shared<MusicInfo>();
        song->SetInfo(id, level, bpm, "", 0, 0, "", 0, "");
        BinaryDataReader::dicMusicInfo_TableClassic[id] = song;
    }
    Scene::Create("SoundManager").Add<SoundManager>();
    // Gives the number of the reason on the screen, or 0 if there is none. It waits for the
    // message popup except in the one case where a song fits, since no popup comes then.
    auto answer = [&](MusicBPMSection bpm, LevelSection level) {
        SoundManager::MusicInfoTable()->CheckSection(GAMEMODE::TEAM_CLASSIC, bpm, level);
        if (bpm != MusicBPMSection::BPM60_90 || level != LevelSection::Level1) world.WaitFor(UITYPE::POPUP_MESSAGE);
        world.bench.Step(3);
        for (int i = 1; i <= 3; ++i)
            if (world.bench.Shows(fmt::format("reason {}", i))) return i;
        return 0;
    };
    EXPECT_EQ(answer(MusicBPMSection::BPM60_90, LevelSection::Level1), 0);
    // Song 1 has the tempo and song 2 the level, but no song has both: reason 1. With a tempo of
    // 90 to 110 no song has the tempo, which is reason 2, and with Level6 neither filter finds a
    // song, which is reason 3.
    EXPECT_EQ(answer(MusicBPMSection::BPM60_90, LevelSection::Level5), 1);
    EXPECT_EQ(answer(MusicBPMSection::BPM90_110, LevelSection::Level5), 2);
    EXPECT_EQ(answer(MusicBPMSection::BPM90_110, LevelSection::Level6), 3);
    // These tables are static and outlive the test, so rows left here would be seen by the tests
    // that run later.
    BinaryDataReader::dicMusicInfo_TableClassic.clear();
    BinaryDataReader::dicTextTable.clear();
}
