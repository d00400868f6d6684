// The whole way from the logo to the lobby, by touch alone, against servers that were written apart from the client.
#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/time/time_manager.h"
#include "core/waiting/long_wait.h"
#include "lobby/login/login_text.h"
#include "net/link/network_manager.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/device/local_sign_in.h"
#include "platform/device/settings.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"
#include "support/login_world.h"

namespace {

int CountLogOuts(GameWorld& servers) {
    int count = 0;
    // The first byte of a 301 tells its kind: 3 is counted as a log-out, while the first test
    // below takes a 2 as the sign of life. Each comparison adds 0 or 1.
    for (const auto& body : servers.Game.Received(301)) count += body.at(0) == 3;
    return count;
}

bool HasFetchedABundleTwice(const LoginWorld& world) {
    std::set<std::string> fetched;
    return std::ranges::any_of(world.content->Requests(), [&](const std::string& request) {
        // insert reports false for a path that is in the set already, so the requests a, b, a are
        // caught at the third. The list covers every client of this world, so a bundle that a
        // restarted client fetches again counts too.
        return request.ends_with(".abpack") && !fetched.insert(request).second;
    });
}

}  // namespace

TEST(LogIn, ANewPlayerGetsFromTheLogoToTheLobbyAndBackAgain) {
    LoginWorld world;
    world.Start();
    EXPECT_TRUE(world.bench.StepUntil([] { return Scene::Current() == "Main"; }, 4)) << "the logo takes 3 s";
    world.SignInAsGuest();
    world.Touch("Popup_YesOrNo/Yes");  // the download
    ASSERT_TRUE(world.Shows("CREATE_CHARACTER"));
    world.CreateCharacter("Luna");
    ASSERT_TRUE(world.IsInLobby());
    ASSERT_EQ(world.servers.Accounts.size(), 1u);
    EXPECT_EQ(world.servers.Accounts[0]->name, "Luna");
    EXPECT_EQ(world.servers.Accounts[0]->gender, 3);
    // The session is kept alive and knows the server's time.
    EXPECT_TRUE(world.bench.StepUntil(
        [&] {
            auto bodies = world.servers.Game.Received(301);
            return std::ranges::any_of(bodies, [](const auto& body) { return body.at(0) == 2; });
        },
        11));
    EXPECT_FALSE(TimeManager::NowLoading());
    // Reads the file itself, past Settings, to compare what lies on the disk with the identifier
    // that Settings gives back.
    std::string settings = Files::Read(Files::DataFolder() + "/settings.txt").value_or("");
    std::string identity = Settings::GetString("UniqueIdentifier");
    EXPECT_FALSE(identity.empty());
    EXPECT_EQ(settings.find(identity), settings.npos) << "the account's identifier lies open on the device";

    // The client is killed. The next one logs the old session out, and needs no touch, nor what it has.
    world.Kill();
    // The record is emptied after the kill, so the one log-out counted below must come from the
    // next client, on behalf of the session that was left open.
    world.servers.Game.Forget();
    world.Start();
    ASSERT_TRUE(world.IsInLobby());
    EXPECT_EQ(CountLogOuts(world.servers), 1);
    EXPECT_FALSE(HasFetchedABundleTwice(world));
    EXPECT_EQ(world.servers.Accounts.size(), 1u);

    // One that quits logs out by itself.
    world.servers.Game.Forget();
    world.Quit();
    EXPECT_EQ(CountLogOuts(world.servers), 1);
}

// A phone does as it likes. Whatever happens between two touches, the player gets on.
TEST(LogIn, TurningAndPausingThePhoneAtEveryStepChangesNothing) {
    LoginWorld world;
    world.disturb = [&] {
        world.bench.Turn(false);
        world.bench.Step(2);
        Engine::SetPaused(true);
        Settings::SaveForGood();
        // The clock moves on while the engine stands still, so the client meets a gap of five
        // seconds at once when it resumes.
        Time::Advance(5);
        Engine::SetPaused(false);
        world.bench.Turn(true);
        world.bench.Step(2);
    };
    world.Start();
    world.SignInAsGuest();
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.Shows("CREATE_CHARACTER"));
    world.CreateCharacter("Luna");
    EXPECT_TRUE(world.IsInLobby());
}

TEST(LogIn, ItsScreensCanBeRead) {
    LoginWorld world;
    // Waits for a screen, gives it half a second to settle and takes its picture. The ASSERT_TRUE
    // leaves only the lambda, so the test goes on to the next screen when one is missing.
    auto look = [&](const std::string& what, const std::string& picture) {
        ASSERT_TRUE(world.Shows(what));
        world.bench.StepSeconds(0.5);
        world.bench.Look("lobby/login/" + picture);
    };
    // The master server is silent before the client starts, so that the warning is the first
    // screen. It answers again before Retry is touched, and the rest of the pictures come from the
    // same run.
    world.servers.Master.Misbehave(Trouble::Silent);
    world.Start();
    look("LoginWarningWindow/Retry", "no_server");
    world.servers.Master.Misbehave(Trouble::None);
    world.Touch("LoginWarningWindow/Retry");
    look("Play as a guest", "log_in");
    world.Touch("Play as a guest");
    look("Popup_YesOrNo/Yes", "guest");
    world.Touch("Popup_YesOrNo/Yes");
    look("ContractPopup", "terms");
    world.Touch("ContractPopup/Game/Agree");
    world.Touch("ContractPopup/Collect/Agree");
    look("Popup_YesOrNo/Yes", "download");
    world.Touch("Popup_YesOrNo/Yes");
    look("CREATE_CHARACTER", "new_character");
    world.CreateCharacter("Luna");
    ASSERT_TRUE(world.IsInLobby());
    world.bench.StepSeconds(1);
    world.bench.Look("lobby/first_visit");
}

TEST(LogIn, AComputersLocalAccountIsNoGuest) {
    LoginWorld world;
    // The sign-in is swapped before the client starts, so the log-in screen finds this one when it
    // is built.
    Device::Use(std::make_unique<LocalSignIn>());
    world.Start();
    world.Touch("Sign in with Google");
    world.Touch("ContractPopup/Game/Agree");
    world.Touch("ContractPopup/Collect/Agree");
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.Shows("CREATE_CHARACTER"));
    std::string identity = world.servers.Accounts.back()->identity;
    EXPECT_TRUE(identity.starts_with("Google/local-player")) << identity;
}

// The account that a phone keeps for its player.
class PhoneAccount : public SignInService {
public:
    // Signed in from the start and with the same id each time. That lets the account linked by the
    // guest and the later sign-in on the "other phone" be the same player.
    bool IsAuthenticated() const override { return true; }
    std::string PlayerId() const override { return "g-77"; }
};

TEST(LogIn, AGuestWhoLinksTheAccountFindsTheCharacterOnAnotherPhone) {
    LoginWorld world;
    world.Start();
    world.SignInAsGuest();
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.Shows("CREATE_CHARACTER"));
    world.CreateCharacter("Luna");
    ASSERT_TRUE(world.IsInLobby());
    std::string guest = world.servers.Accounts[0]->identity;
    // The device gets its account only after the guest has a character, so there is something to
    // link when the account screen opens.
    Device::Use(std::make_unique<PhoneAccount>());
    UIManager::Inst()->PopupUI(UITYPE::ACCOUNT_UI);
    ASSERT_TRUE(world.Shows("ACCOUNT_UI"));
    world.bench.Look("app/account");
    world.Touch("ACCOUNT_UI/Google");
    ASSERT_TRUE(world.Shows("Popup_YesOrNo/Yes"));
    world.bench.Look("app/account_question");
    world.Touch("Popup_YesOrNo/Yes");
    // The screen closes by itself once the link is made, so the new log-in type is read only after
    // that.
    ASSERT_TRUE(world.bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::ACCOUNT_UI); }));
    EXPECT_EQ(Settings::GetInt("LoginType"), int(LOGIN_TYPE::GOOGLE));

    // Makes the same device pass for another phone: it forgets the way to log in, the agreed terms
    // and the last live time, and saves that before the next start. "UniqueIdentifier" is left
    // alone, which is what the last check of this test depends on.
    auto startAnew = [&] {
        world.Quit();
        for (const char* key : {"LoginType", "Contract", "Network_LastLiveTime"}) Settings::Delete(key);
        Settings::SaveForGood();
        world.Start();
    };
    startAnew();
    world.Touch("Sign in with Google");
    world.Touch("ContractPopup/Game/Agree");
    world.Touch("ContractPopup/Collect/Agree");
    // The lobby comes without a new character, and the count below stays at one: the sign-in has
    // found the guest's account.
    EXPECT_TRUE(world.IsInLobby());
    EXPECT_EQ(world.servers.Accounts.size(), 1u);

    startAnew();  // for somebody else, who has got the old phone
    world.SignInAsGuest();
    // The identifier is the same as the first guest's but the character is not. The linked one now
    // goes by the Google account, so this guest begins with a new one.
    EXPECT_TRUE(world.Shows("CREATE_CHARACTER"));
    EXPECT_EQ(world.servers.Accounts.back()->identity, guest) << "a phone's guest keeps the identifier";
}

TEST(LogIn, ABeginnerGetsToTheBeginnersServerWhenTheOthersAreFull) {
    LoginWorld world;
    // Each server except number 100 gets 200 users, which counts as full here, so 100 with its 10
    // is the one that has room.
    for (GameServerInfo& server : world.servers.Servers) server.users = server.number == 100 ? 10 : 200;
    world.Start();
    world.SignInAsGuest();
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.Shows("CREATE_CHARACTER"));
    EXPECT_EQ(Server::Inst()->m_NowServer->UID, 100u);
}

TEST(LogIn, ABannedPlayerIsToldWhy) {
    LoginWorld world;
    // Result 6 is itself the refusal, so the window offers only the way out. The blocked chat in
    // the next test comes with result 1, which lets the player in.
    world.servers.Rules.gameResult = 6;
    world.servers.Rules.restriction = 2;
    world.servers.Rules.restrictionReason = "cheating";
    world.Start();
    world.SignInAsGuest();
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.Shows("LoginWarningWindow/Exit"));
    world.bench.Look("lobby/login/banned");
    world.Touch("LoginWarningWindow/Exit");
    EXPECT_TRUE(world.bench.StepUntil(Device::IsQuitting));
}

TEST(LogIn, ABlockedChatIsToldAndLeadsOn) {
    LoginWorld world;
    world.servers.Rules.gameResult = 1;
    world.servers.Rules.restriction = 6;
    world.servers.Rules.restrictionReason = "noise";
    world.Start();
    world.SignInAsGuest();
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.Shows("Chat blocked"));
    world.bench.Look("lobby/login/chat_blocked");
    // The block is a notice and not a refusal: Commit leads on to the lobby, and the flag in
    // PlayerInfo is what remains of it.
    world.Touch("LoginWarningWindow/Commit");
    ASSERT_TRUE(world.IsInLobby());
    EXPECT_TRUE(PlayerInfo::Inst()->m_isBlockChatting);
}

// ---- Bad days

namespace {

// The first of each pair becomes the end of a test's name in the suite below, so it must be unique
// and made of letters, digits or underscores.
const std::pair<const char*, Trouble> TROUBLES[] = {{"Silent", Trouble::Silent},
                                                    {"Refusing", Trouble::Refuse},
                                                    {"Closing", Trouble::CloseMidMessage},
                                                    {"Garbage", Trouble::Garbage}};

class BadDay : public testing::TestWithParam<std::pair<const char*, Trouble>> {
protected:
    // The player is told, and gets back to the logo by the button.
    void ExpectWayBack() {
        world.Touch("Popup_Ok/Close");
        EXPECT_TRUE(world.bench.StepUntil([] { return Scene::Current() == "Logo"; }));
    }
    // All is well again: the way leads to the end, with the same account.
    void ExpectGoodEnd() {
        // Nothing is touched before this. From the logo the client finds its own way to the new
        // character, with the guest remembered, and that takes longer than a single screen; hence
        // the 40 s.
        ASSERT_TRUE(world.Shows("CREATE_CHARACTER", 40));
        world.CreateCharacter("Luna");
        EXPECT_TRUE(world.IsInLobby());
        EXPECT_EQ(world.servers.Accounts.size(), 1u);
    }
    // A member, so that the two helpers act on the same world as the test's body. GoogleTest makes
    // a new fixture for each test and trouble, so no trouble carries over.
    LoginWorld world;
};
INSTANTIATE_TEST_SUITE_P(Server, BadDay, testing::ValuesIn(TROUBLES),
                         [](const auto& info) { return std::string(info.param.first); });

}  // namespace

TEST_P(BadDay, WithoutTheMasterServerThePlayerMayTryAgain) {
    Settings::SetInt("LoginType", int(LOGIN_TYPE::GUEST));  // a remembered account stays out as well
    Settings::SaveForGood();
    world.servers.Master.Misbehave(GetParam().second);
    world.Start();
    if (GetParam().second == Trouble::CloseMidMessage) {  // only once: the second request goes through by itself
        EXPECT_TRUE(world.Shows("ContractPopup"));
        return;
    }
    ASSERT_TRUE(world.Shows("LoginWarningWindow/Retry"));
    world.bench.StepSeconds(3);
    // After three seconds with the warning on the screen no 101 has come, so the remembered guest
    // is not logged in behind it.
    EXPECT_TRUE(world.servers.Login.Received(101).empty());
    // With the server still silent, Retry has to end in the same window once more and not in an
    // endless wait.
    if (GetParam().second == Trouble::Silent) {
        world.Touch("LoginWarningWindow/Retry");
        ASSERT_TRUE(world.Shows("LoginWarningWindow/Retry")) << "still no server";
    }
    world.servers.Master.Misbehave(Trouble::None);
    world.Touch("LoginWarningWindow/Retry");
    // The terms come without a touch on the guest's button, because the way to log in is
    // remembered while no agreement has been stored.
    EXPECT_TRUE(world.Shows("ContractPopup"));
    EXPECT_EQ(Settings::GetInt("LoginType"), int(LOGIN_TYPE::GUEST));
}

TEST_P(BadDay, WithoutTheLogInServerThePlayerStartsAnew) {
    world.servers.Login.Misbehave(GetParam().second);
    world.Start();
    world.SignInAsGuest();
    EXPECT_TRUE(world.Shows("LoginWindow/Waiting")) << "something moves";
    ExpectWayBack();
}

TEST_P(BadDay, WithoutTheGameServerThePlayerStartsAnew) {
    world.servers.Game.Misbehave(GetParam().second);
    world.Start();
    world.SignInAsGuest();
    world.Touch("Popup_YesOrNo/Yes");
    if (GetParam().second == Trouble::CloseMidMessage) {  // only once: the next server takes the player
        EXPECT_TRUE(world.Shows("CREATE_CHARACTER", LONGEST_ANSWER + 20));
        return;
    }
    // The servers are tried one after another, so the wait grows with their number: four of them
    // add 100 s to LONGEST_ANSWER.
    ASSERT_TRUE(world.Shows("Popup_Ok/Close", LONGEST_ANSWER + 25 * double(world.servers.Servers.size())));
    ExpectWayBack();
    // The trouble ends only when the player is back at the logo, so the good end is reached by the
    // same client that failed before.
    world.servers.Game.Misbehave(Trouble::None);
    ExpectGoodEnd();
}

TEST(LogIn, TheContentServersAddressesAreWaitedForAsLongAsTheLogIn) {
    LoginWorld world;
    world.servers.Login.Watch([&](uint16_t type, BodyReader) {
        // The delay starts when 107 arrives, so 101 has been answered at once and the 30 s fall on
        // the addresses. After a lost link they get only half as long, as the lobby's tests show.
        if (type == 107) world.servers.Login.Misbehave(Trouble::Delay, 30);
    });
    world.Start();
    world.SignInAsGuest();
    EXPECT_TRUE(world.Shows("Popup_YesOrNo/Yes", 70));  // the download
}

TEST(LogIn, OneServerThatIsDownKeepsNobodyFromTheOthers) {
    LoginWorld world;
    // Points the first server of the list to a port where none of this world's servers listens.
    // The client has to move on, and the check below expects the very next one.
    world.servers.Servers.front().port = 1;
    world.Start();
    world.SignInAsGuest();
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.Shows("CREATE_CHARACTER"));
    EXPECT_EQ(Server::Inst()->m_NowServer->UID, world.servers.Servers.at(1).number);
}

TEST(LogIn, AContentServerThatGoesAwayHalfwayIsAskedAgain) {
    LoginWorld world;
    for (const char* bundle : {"/create_character.abpack", "/popup_message.abpack", "/notice.abpack"}) {
        world.content->Misbehave(bundle, {.isCutOff = true});
        // Each broken bundle logs an error, which is announced here because it belongs to the
        // test.
        world.bench.ExpectError(fmt::format("{} Loading Failed", bundle));
    }
    world.Start();
    world.SignInAsGuest();
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.Shows("Popup_YesOrNo"));  // try again?
    world.bench.Look("lobby/login/download_failed");
    // The content server is put right before the touch, as this Yes starts the download again.
    world.content->Behave();
    world.Touch("Popup_YesOrNo/Yes");
    EXPECT_TRUE(world.Shows("CREATE_CHARACTER"));
}

TEST(LogIn, TheTermsCanBePutAwayAndComeBack) {
    LoginWorld world;
    world.Start();
    world.Touch("Play as a guest");
    world.Touch("Popup_YesOrNo/No");
    world.Touch("Play as a guest");
    world.Touch("Popup_YesOrNo/Yes");
    world.Touch("ContractPopup/Game/Agree");
    // One of the two terms is agreed to when the window closes. That is neither stored nor
    // remembered: in the next window the other one alone is not enough, and the first has to be
    // touched again.
    world.Touch("ContractPopup/Window/Close");
    EXPECT_FALSE(Settings::Has("Contract"));
    world.Touch("Play as a guest");
    world.Touch("Popup_YesOrNo/Yes");
    world.Touch("ContractPopup/Collect/Agree");
    world.bench.Step(5);
    EXPECT_TRUE(world.bench.Shows("ContractPopup")) << "one of two is not enough";
    world.Touch("ContractPopup/Game/Agree");
    EXPECT_TRUE(world.bench.StepUntil([] { return Settings::Has("Contract"); }));
}

// A phone that was set up with a sign-in that this one lacks.
TEST(LogIn, AForgottenWayOfSigningInLeadsBackToTheButtons) {
    LoginWorld world;
    Settings::SetInt("LoginType", int(LOGIN_TYPE::GAMECENTER));
    // The terms count as agreed, so nothing but the sign-in itself can stop this client on its
    // way, and the buttons below are the answer to that.
    Settings::SetInt("Contract", 1);
    Settings::SaveForGood();
    world.bench.ExpectError("can't sign in by GAMECENTER");
    world.Start();
    EXPECT_TRUE(world.Shows("Play as a guest"));
}

TEST(LogIn, AContentServerThatStallsEndsInAQuestion) {
    for (const char* stalled : {"", ".abpack"}) {
        SCOPED_TRACE(stalled);
        LoginWorld world;
        world.content->Misbehave(stalled, {.isSilent = true});
        world.Start();
        world.SignInAsGuest();
        // A stall is told in two steps: a sign that asks for patience within 10 s, and then the
        // question within a further 65 s.
        EXPECT_TRUE(world.Shows("LoginWindow/Waiting/Patience", 10));
        world.bench.Look("app/slow_content");
        ASSERT_TRUE(world.Shows(LoginText::GetText(LoginTextEnum::Table_Error_UpdateInfo), 65));
        world.content->Behave();
        // This Yes answers the question whether to try again, and the next one agrees to the
        // download that follows.
        world.Touch("Popup_YesOrNo/Yes");
        world.Touch("Popup_YesOrNo/Yes");  // the download
        EXPECT_TRUE(world.Shows("CREATE_CHARACTER"));
    }
}

TEST(LogIn, AStallInTheMiddleOfTheDownloadDoesntTryEveryOtherFileFirst) {
    LoginWorld world;
    world.Start();
    world.SignInAsGuest();
    ASSERT_TRUE(world.Shows("Popup_YesOrNo/Yes"));
    // The stall begins once the question about the download is up, so what comes before it has
    // been fetched and the download itself is hit.
    world.content->Misbehave("", {.isSilent = true});
    constexpr int AT_A_TIME = 10;
    // One error is expected for each of the ten files that are under way together. If the client
    // went on to the remaining files, each batch would wait out its own stall, and the question
    // would not come within the 65 s below.
    for (int i = 0; i < AT_A_TIME; ++i) world.bench.ExpectError("Loading Failed");
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.Shows(LoginText::GetText(LoginTextEnum::Table_Error_UpdateInfo), 65));
    world.content->Behave();
    world.Touch("Popup_YesOrNo/Yes");
    EXPECT_TRUE(world.Shows("CREATE_CHARACTER"));
}

TEST(LogIn, AnswersThatComeTwiceUpdateTheContentOnce) {
    LoginWorld world;
    world.servers.Login.Misbehave(Trouble::Repeat);
    world.Start();
    world.SignInAsGuest();
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.Shows("CREATE_CHARACTER"));
    // An answer makes the client send its next request, so one that was taken twice would show
    // here as a second 107 or 103.
    EXPECT_EQ(world.servers.Login.Received(107).size(), 1u);
    EXPECT_EQ(world.servers.Login.Received(103).size(), 1u);
}

TEST(LogIn, WhoQuitsBeforeALinkHasItsKeysSendsNothingInTheLastLinksCipher) {
    LoginWorld world;
    world.servers.Login.Misbehave(Trouble::Silent);
    world.Start();
    world.SignInAsGuest();
    // The 903 has arrived but gets no answer, so the link is still without keys when the client
    // quits. The log-out that a quitting client sends otherwise, a 301, must not go out at this
    // point.
    ASSERT_TRUE(world.bench.StepUntil([&] { return !world.servers.Login.Received(903).empty(); }));
    world.Quit();
    EXPECT_TRUE(world.servers.Login.Received(301).empty());
}

TEST(LogIn, ARefusalOfTheGameServerIsNotBlamedOnTheNetwork) {
    using Text = LoginTextEnum;
    // Only result 4 has a text of its own; 3 and 77 share the one for an unknown error. Each runs
    // in a new world, since a refusal ends the log-in.
    for (auto [result, reason] :
         {std::pair(3, Text::UnKnown_Error), {4, Text::Version_Error}, {77, Text::UnKnown_Error}}) {
        LoginWorld world;
        world.servers.Rules.gameResult = uint8_t(result);
        world.Start();
        world.SignInAsGuest();
        world.Touch("Popup_YesOrNo/Yes");
        EXPECT_TRUE(world.Shows(LoginText::GetText(reason))) << result;
    }
}

TEST(LogIn, ResultZeroOfTheLogInServerIsNoSilence) {
    LoginWorld world;
    // Replaces the server's answer to 101 with one whose second byte, the result, is 0. The client
    // must show that number and not take it for an answer still to come, so the limit below is 5
    // s, far less than a silent server is given.
    world.servers.Login.On(101,
                           [](ServerSession& session, BodyReader) { session.Send(102, BodyWriter().U8(2).U8(0)); });
    world.Start();
    world.SignInAsGuest();
    EXPECT_TRUE(world.Shows(LoginText::GetText(LoginTextEnum::UnKnown_Error) + " : 0", 5));
}

TEST(LogIn, ALiveClientShowsNoVersionError) {
    for (bool isLive : {false, true}) {
        LoginWorld world;
        world.servers.Rules.masterList = "30000/127.0.0.1/live";
        world.Start();
        // The client makes PlayerInfo while it starts, so the flag can be set only once there is
        // an instance.
        ASSERT_TRUE(world.bench.StepUntil([] { return PlayerInfo::Inst() != nullptr; }));
        PlayerInfo::Inst()->m_isLive = isLive;
        world.bench.StepSeconds(2);
        // A client that isn't live shows the version's popup within 2 s, and after 14 s still no
        // warning over it. A live one does the opposite: no popup at first, and the warning by the
        // end.
        EXPECT_EQ(world.bench.Shows("Popup_Ok"), !isLive);
        world.bench.StepSeconds(12);
        EXPECT_EQ(world.bench.Shows("LoginWarningWindow"), isLive) << "nothing covers the version's message";
    }
}

TEST(LogIn, AGuestWhoseSecretCantBeReadGetsNoNewAccountUnasked) {
    LoginWorld world;
    world.Start();
    world.SignInAsGuest();
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.Shows("CREATE_CHARACTER"));
    world.CreateCharacter("Luna");
    ASSERT_TRUE(world.IsInLobby());
    world.Quit();

    std::string keyFile = Files::DataFolder() + "/device.key", key = *Files::Read(keyFile);
    // The false key has the length of the true one, so the file looks whole but doesn't open the
    // guest's stored secret.
    Files::Write(keyFile, std::string(key.size(), 'k'));
    // Settings must read the file again under the false key. Without this the test would go on
    // with the values already in memory.
    Settings::Reload();
    world.Start();
    ASSERT_TRUE(world.Shows("Popup_YesOrNo/No"));
    world.bench.Look("lobby/login/guest_unreadable");
    world.Touch("Popup_YesOrNo/No");
    // With the true key back, the same guest gets into the lobby. That works only if neither the
    // failed reading nor the No has written over the stored secret, and the count of one account
    // shows that no other was made.
    Files::Write(keyFile, key);
    world.Touch("Play as a guest");
    world.Touch("Popup_YesOrNo/Yes");
    EXPECT_TRUE(world.IsInLobby());
    EXPECT_EQ(world.servers.Accounts.size(), 1u);
}
