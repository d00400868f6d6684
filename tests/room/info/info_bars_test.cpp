/*
 * Drives the GameInfoBar of a scripted waiting room and compares its labels and sprites for a
 * random song, a premium room and an event pot. Each test enters the room before it fetches the
 * bar. Values then reach the bar by a direct call or as message 437 from the scripted server.
 */
#include "avatar/model/player_info.h"
#include "core/sound/music_info_table.h"
#include "events/event_hub.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/info/game_info_bar.h"
#include "support/scripted_room.h"

TEST(InfoBar, NamesTheBandsOfARandomSong) {
    struct Case {
        int bpm, level;
        const char *title, *stars;
    };
    ScriptedRoom room;
    room.Enter();
    GameInfoBar& bar = room.bench.Get<GameInfoBar>("GameInfoBar");
    // Both 7 and 255 read "BPM 200~", and levels 14 and 255 both end in star910, so a value far
    // too high is shown as the top band.
    for (Case c : {Case{0, 0, "Random", "00"}, Case{1, 10, "BPM 60~90", "10"}, Case{7, 14, "BPM 200~", "910"},
                   Case{255, 255, "BPM 200~", "910"}, Case{4, 11, "BPM 130~150", "34"}}) {
        bar.SetMusicRandom(MusicBPMSection(c.bpm), LevelSection(c.level));
        EXPECT_EQ(room.bench.Get<Label>("Music/Title").Text(), c.title);
        EXPECT_EQ(room.bench.Get<Sprite>("Music/Level").SpriteName(), fmt::format("wait_option_star{}", c.stars));
    }
}

TEST(InfoBar, ShowsTheBonusesOfAPremiumRoom) {
    ScriptedRoom room;
    room.Enter();
    GameInfoBar& bar = room.bench.Get<GameInfoBar>("GameInfoBar");
    bar.SetVIPWaitingRoom(502);
    EXPECT_EQ(room.bench.Get<Label>("Bonus/exp_value").Text(), "[ffea00] +20%");
    EXPECT_EQ(room.bench.Get<Label>("Bonus/couple_value").Text(), "[ffea00] + 2pt");
    room.bench.Look("room/bonuses");
    bar.SetNormalWaitingRoom();
    EXPECT_FALSE(room.bench.Shows("GameInfoBar/Bonus"));
}

TEST(InfoBar, CountsThePotUpAndPaysTheMaster) {
    // The order of the calls is the layout of the message. State 2 only reports the pot, and state
    // 1 pays it out.
    auto news = [](uint32_t pot, uint8_t state) { return BodyWriter().U8(2).U32(pot).U8(state).U32(0).Text("", 60); };
    ScriptedRoom room;
    room.Enter();
    // The amount has to be kept while nothing shows it, because the bar opens with 30 and no
    // second message comes.
    room.Send(437, news(30, 2));  // while the bar is hidden
    room.bench.Get<GameInfoBar>("GameInfoBar").SetEventWaitingRoom(0);
    Label& pot = room.bench.Get<Label>("EventBar/Text");
    EXPECT_EQ(pot.Text(), "In the pot: 30 beat");

    room.servers.Tell(room.Account(), 437, news(1030, 2));
    // From 30 the label passes 51 and 72. After 47 steps it stands at 1017, so the last step has
    // to be cut to 13 to end on 1030.
    room.bench.StepUntil([&] { return pot.Text() == "In the pot: 72 beat"; });  // in steps of 21
    room.bench.StepUntil([&] { return pot.Text() == "In the pot: 1030 beat"; });
    room.bench.Look("room/pot");
    // A smaller pot is shown at once, without counting down.
    room.Send(437, news(5, 2));
    EXPECT_EQ(pot.Text(), "In the pot: 5 beat");

    // Clears what was sent so far, so that the one request 337 found below belongs to the payment.
    room.servers.Game.Forget();
    room.Send(437, news(5, 1));
    EXPECT_TRUE(room.Shows("You have won 5 beat!", 1));
    EXPECT_EQ(room.Heard(337), std::vector<std::vector<uint8_t>>{{2}});
}
