/*
 * Sends awkward names and lines through a room's chat, the labels over the heads, the lobby's list
 * of rooms and the mailbox. One table feeds both tests. The room test gives each pair to a
 * computer player, tells the client by events and then searches the labels, while the lobby test
 * leaves the judging to its looks.
 */
#include <gmock/gmock.h>

#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "server/rooms/computer_players.h"
#include "server/social/post_office.h"
#include "support/room_world.h"

using testing::HasSubstr;

// What players call themselves and say, wherever others read it. The look finds letters that no font has, and what is
// cut off or runs into something else.
namespace {

struct Words {
    const char *name, *line;
};
constexpr Words WORDS[] = {
    {"สมชาย", "สวัสดีครับ hello 123"},
    {"Nguyễn Ánh", "Khiêu vũ cùng bạn bè, 같이 춤춰요!"},
    {"준호", "좋아요 👍🏽 C:\\dance"},
    {"سلام", "مرحبا 12 صديقي ok"},
    {"Mia😀", "❤️🎵 5 😀"},
    {"Theo[b]", "[b]bold[/b] [ff0000]red"},
    {"][", "][ %s | #@BC#@"},
    {"Suki&Emre", "e\u0301\u0301\u0301\u0301\u0301\u0301\u0301 & <b>"},
};

}  // namespace

TEST(WrittenWords, ReadTheSameInTheChatAndOverTheHead) {
    RoomWorld world({.computers = 3});
    world.bench.StepSeconds(3);
    size_t number = 0;
    for (const Words& words : WORDS) {
        // Three computer players take turns: entries 1 to 8 go to players 0, 1, 2, 0, 1, 2, 0, 1.
        // The name has to change both on the server and, through the event, in the client.
        GameAccount& speaker = world.Computer(int(number++ % 3)).account;
        speaker.name = words.name;
        EventHub::ChangeNickName(speaker.uid, words.name);
        world.Room().Say(*world.Room().Find(speaker.uid), words.line);
        EventHub::LoginFriend(words.name, true);
        world.bench.StepSeconds(1);
        // The number is already raised here, so the looks come after the third and the sixth
        // entry, when all three heads have new words.
        if (number % 3 == 0) world.bench.Look(fmt::format("social/chat/heads_{}", number / 3));
        bool isOverHead = false;
        // A label that reads markup doesn't count, since it could swallow the [b] of Theo[b]. Nor
        // does one with the bare name, without two spaces before it.
        for (Ref<Label> label : Scene::FindAll<Label>())
            isOverHead |=
                !label->HasMarkup() && label->Text().find(std::string("  ") + words.name) != std::string::npos;
        EXPECT_TRUE(isOverHead) << words.name;
    }
    world.Touch("Write");
    world.bench.StepSeconds(1);
    world.bench.Look("social/chat/scripts");
}

TEST(WrittenWords, ReadTheSameInTheListOfRoomsAndInLetters) {
    LobbyWorld world;
    for (const Words& words : WORDS) {
        world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {.name = words.name}, 2, {.starts = false});
        world.servers.Get<Local::PostOffice>().Deliver(world.Account(), {Local::Letter::PLAIN, words.name, words.line});
    }
    world.bench.StepSeconds(6);
    world.bench.Look("lobby/rooms/scripts");
    world.Touch("MailButton");
    world.bench.StepSeconds(0.5);
    world.Touch("Letters");
    world.bench.StepSeconds(0.5);
    world.bench.Look("social/mail/scripts");
}
