/*
 * Checks that impatient tapping never pays twice, for every kind of payment in the PAYMENTS table.
 * Each entry opens a world with enough money, lists the controls that lead to the paying button,
 * and tells how to see that the goods have arrived. One parameterised test walks that way, delays
 * the server's answer to the payment, taps the same place again and again, and then counts the
 * requests the server received. A new payment therefore needs only a new entry, as long as its
 * last step is the tap that pays.
 */
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "server/quests/quest_books.h"
#include "server/rooms/punching.h"
#include "server/rooms/rooms.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "shop/shop_world.h"
#include "social/profile/character_info_ui.h"
#include "support/room_world.h"

using namespace Local::ThingKind;

namespace {

// Types of the paying requests. Each entry names one, which picks both the answer to delay and the
// requests to count.
constexpr uint16_t BUY = 326, MAIL = 350, SHOUT = 369, ATTENDANCE = 383, USE = 385, FAM = 387, TOWER = 434,
                   PUNCHING = 436, BOOK = 454;

using World = std::unique_ptr<LobbyWorld>;

// Something that costs, and how a player comes there.
struct Payment {
    const char* name;
    uint16_t request;
    std::function<World()> open;
    // A step of the form "Field=text" fills in an input field; any other step is a touch.
    std::vector<std::string> way;  // what is touched; the last one pays
    // Has to be false until the payment is answered, since the wait for it ends at the first true.
    std::function<bool(LobbyWorld&)> isThere;
};

// The purse is filled on the server's side while the world is being prepared. The extra step runs
// after that, so it can add belongings or change the amounts.
LobbyWorld::Options With(std::function<void(LobbyWorld&)> more = [](LobbyWorld&) {}) {
    return {.level = 5, .prepare = [more](LobbyWorld& world) {
                auto& own = world.Own<Local::Belongings>();
                own.cash = 2000, own.beat = 1'000'000, own.gold = 1000, own.stamps = 45;
                more(world);
            }};
}

LobbyWorld::Options Owning(uint32_t kind, uint32_t thing) {
    // Kind and thing are captured by value, because the function runs later, when the world is
    // built.
    return With([=](LobbyWorld& world) { world.Own<Local::Belongings>().Add(kind, thing); });
}

World Lobby(const LobbyWorld::Options& options = With()) {
    auto world = std::make_unique<LobbyWorld>(options);
    PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::GOOGLE;
    return world;
}

World Shop() {
    return std::make_unique<ShopWorld>(With());
}

// With one thing listed, and chosen.
World ShopWith(const std::string& kind, const std::string& name, const LobbyWorld::Options& options = With(),
               bool isInCloset = false) {
    auto world = std::make_unique<ShopWorld>(options);
    // Used before the search and again after the choice: the avatar must have finished loading and
    // touches must be accepted, or the next touch could be lost.
    auto wait = [&] {
        world->bench.StepUntil([&] { return !world->Avatar().IsLoading() && TouchCtrl::IsOpen(); });
        world->bench.StepSeconds(0.5);
    };
    // Opening the closet first makes the search run among the player's own things instead of the
    // goods for sale.
    if (isInCloset) world->Touch("InvenButton");
    wait();
    world->Search(kind, name);
    world->TouchCell(name);
    wait();
    return world;
}

// A label that isn't shown gives an empty text, so a condition asked on every step is simply false
// until the label appears.
std::string TextOf(LobbyWorld& world, const std::string& label) {
    return world.bench.Shows(label) ? world.bench.Get<Label>(label).Text() : "";
}

std::function<bool(LobbyWorld&)> IsGone(const std::string& window) {
    return [window](LobbyWorld& world) { return !world.bench.Shows(window); };
}
std::function<bool(LobbyWorld&)> Shows(const std::string& what) {
    return [what](LobbyWorld& world) { return world.bench.Shows(what); };
}

// The worlds are made inside functions, so filling this table at program start builds none of
// them; each is opened when its test runs. The names become part of the test names and must
// therefore be unique and made of letters, digits or underscores.
const Payment PAYMENTS[] = {
    {"MoreCloset",
     USE,
     [] { return Shop(); },
     {"InvenButton", "Extend", "Yes"},
     [](LobbyWorld& world) { return TextOf(world, "Room/Extend/Level") == "1/5"; }},
    {"AnotherWarehouse",
     USE,
     [] { return Shop(); },
     {"InvenButton", "OpenWareHouse", "Warehouse/List/Window/List/View/Rows/Add", "Yes"},
     Shows("Warehouse/List/Window/List/View/Rows/2")},
    {"MoreLines",
     USE,
     [] { return World(new RoomWorld({.player = With()})); },
     {"Macro", "MACRO_WINDOW/Window/Add", "Popup_YesOrNo/Yes"},
     Shows("MACRO_WINDOW/Window/2")},
    {"MoreLooks", USE, [] { return Lobby(); }, {"Looks", "Window/AddSlot", "Yes"}, Shows("11 - 15")},
    {"AGift",
     MAIL,
     [] {
         World world = ShopWith("Hair", "Moonlight Hair");
         Local::PenPal(world->servers, 0);  // Marigold
         // The cast holds because ShopWith() always builds a ShopWorld, even though it returns it
         // as a LobbyWorld.
         ItemSlot& cell = static_cast<ShopWorld&>(*world).Cell("Moonlight Hair");
         world->bench.Touch(cell.Object().Path() + "/Buy");
         return world;
     },
     {"Actions/Give", "Writing/Receiver=Marigold", "Writing/Send"},
     IsGone("BUYINGOPTION")},
    {"TheCart",
     BUY,
     [] { return ShopWith("Tops", "Striped Shirt"); },
     {"SHOP_TAG/Purchase", "Purchase", "Yes"},
     [](LobbyWorld&) { return ItemManager::Cart()->ItemCount() == 0; }},
    {"TheCommonWindow",
     BUY,
     [] { return Lobby(); },
     {"CHAT_WINDOW/Chat/Shout", "ToChannel/Button", "BUYINGOPTION_COMMON/Window/Buy"},
     IsGone("BUYINGOPTION_COMMON")},
    {"AShout",
     SHOUT,
     [] { return Lobby(Owning(GENERAL, 21)); },
     {"CHAT_WINDOW/Chat/Shout", "Preview/Text=Hello", "ToChannel/Button"},
     IsGone("SHOUT_WINDOW")},
    {"Stamps",
     ATTENDANCE,
     [] { return Lobby(); },
     {"MoreMenuButton", "AttendanceButton", "Twenty/Trade", "Popup_YesOrNo/Yes"},
     [](LobbyWorld&) { return PlayerInfo::Inst()->Stamp() < 45; }},
    {"ABook",
     BOOK,
     [] { return Lobby(With([](LobbyWorld& world) { world.Own<Local::QuestBooks>().Add(world.servers, 2, 102); })); },
     {"QuestBookButton", "Window/Clear", "Popup_YesOrNo/Yes"},
     Shows("100%")},
    {"AFam",
     FAM,
     [] { return Lobby(Owning(GENERAL, 1)); },
     {"FamButton", "POPUP_FAM_CREATE/Window/Name=Wrens", "POPUP_FAM_CREATE/Window/Create"},
     IsGone("POPUP_FAM_CREATE")},
    {"ABox",
     USE,
     [] { return ShopWith("Items", "Starter Package", Owning(GENERAL, 602), true); },
     {"BOX_PREVIEW/Content/Window/Buttons/Open"},
     IsGone("BOX_PREVIEW/Content/Window/Buttons/Open")},
    {"ANickname",
     USE,
     [] {
         // The profile opened is the player's own, found by the account's uid; the nickname is
         // changed from there.
         World world = Lobby(Owning(GENERAL, 8));
         CharacterInfo_UI::Inst()->Open(world->Account().uid);
         return world;
     },
     {"Option", "Window/NickName", "NICKNAME_CHANGE/Window/Input=Sol", "Buttons/Confirm", "Popup_YesOrNo/Yes"},
     [](LobbyWorld&) { return PlayerInfo::Inst()->m_Nickname == "Sol"; }},
    {"AGuess",
     PUNCHING,
     [] {
         World world = Lobby();
         // The guess is sent as it stands, 0000, and the password is 1029. The guess is wrong, but
         // the hint that begins with "0000:" is what was paid for.
         Local::RoomOptions safe{.name = "Safe", .isSecret = true, .password = "1029", .mode = Local::Mode::PUNCHING};
         world->servers.Get<Local::ComputerPlayers>().OpenRoom(1, safe, 1, {.starts = false}).prize = {GENERAL, 8};
         return world;
     },
     {"Talk rooms", "1. Safe", "Guess"},
     [](LobbyWorld& world) { return TextOf(world, "Hints/Text").starts_with("0000:"); }},
    {"AGiftThatIsTaken",
     MAIL,
     [] {
         // The letter is delivered during preparation, so it is already in the post office when
         // the player's way to the mailbox begins.
         return Lobby(With([](LobbyWorld& world) {
             Local::Letter gift{Local::Letter::GIFT, "Jasper", "For you", ACCESSORY, 2010};
             world.servers.Get<Local::PostOffice>().Deliver(world.Account(), gift);
         }));
     },
     {"MailButton", "For you", "Reading/Answer"},
     IsGone("Reading/Answer")},
    {"TheTower",
     TOWER,
     [] {
         auto world = std::make_unique<LobbyWorld>(With());
         // The tower is reached from the quiz menu, so the player changes to the quiz server
         // before the first step.
         world->ChangeServer(Local::Rooms::QUIZ_SERVER);
         return World(std::move(world));
     },
     {"QuizMenu/IQTower", "Card/Challenge"},
     Shows("Challenge/O")},
};

class PaidOnce : public testing::TestWithParam<Payment> {};

}  // namespace

// Whoever taps twice, and once more after reading that the connection is slow, pays once and gets what they paid for.
TEST_P(PaidOnce, HoweverLateTheAnswerAndHoweverManyTheTaps) {
    constexpr double LATE = 18;
    const Payment& payment = GetParam();
    World world = payment.open();
    Bench& bench = world->bench;
    for (const std::string& step : payment.way) {
        size_t text = step.find('=');
        ASSERT_TRUE(world->Shows(step.substr(0, text))) << step;
        // Touches may be blocked while a scene loads or a window opens, so every step waits for
        // both, up to 60 seconds.
        bench.StepUntil([] { return TouchCtrl::IsOpen() && !SceneManager::Inst()->Loading(); }, 60);
        bench.StepSeconds(1);
        if (text != std::string::npos)
            bench.Get<InputField>(step.substr(0, text)).SetValue(step.substr(text + 1));
        else if (&step != &payment.way.back())
            bench.Touch(step);
    }
    LocalServer& server = world->servers.Game;
    // Reaching the button may already have sent requests of this type, so only the difference is
    // counted at the end.
    size_t before = server.Received(payment.request).size();
    // The delay is chosen anew for each request: 18 seconds for the payment and none for others,
    // so the rest of the game goes on as usual.
    server.Watch([&](uint16_t type, BodyReader) {
        server.Misbehave(type == payment.request ? Trouble::Delay : Trouble::None, LATE);
    });
    // The place is kept because the button may disappear after the first tap. Later taps still
    // land on the same point, as a finger would, whatever lies there by then.
    glm::vec2 place = bench.PlaceOf(payment.way.back());
    // Taps fall at 0, 0.1 and 2.1 seconds: a double tap and then an impatient one, all well before
    // the answer.
    for (double pause : {0.1, 2., 0.}) {
        bench.Touch(place);
        bench.StepSeconds(pause);
    }
    ASSERT_TRUE(world->Shows("Popup_Ok/Close", LATE));
    bench.Touch("Popup_Ok/Close");
    // The fourth tap comes after the warning is closed, while the first payment is still
    // unanswered.
    bench.Touch(place);
    EXPECT_TRUE(bench.StepUntil([&] { return payment.isThere(*world); }, LATE));
    // Counted after the goods have arrived: exactly one request, so neither a lost payment nor a
    // repeated one passes.
    EXPECT_EQ(server.Received(payment.request).size() - before, 1u);
}

// The empty first argument leaves out the prefix, so a test is called by its entry's name alone,
// such as MoreCloset.
INSTANTIATE_TEST_SUITE_P(, PaidOnce, testing::ValuesIn(PAYMENTS), [](const auto& test) { return test.param.name; });
