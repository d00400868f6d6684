/*
 * Runs downloads and mail against small local servers. Http::Get and MailDelivery only begin a
 * transfer, which moves on as Engine::Step runs frames, so the tests step until IsDone. A download
 * to a file appears under its final name only when it is complete, and a failed or cancelled one
 * must leave no .part behind. HttpTest holds the clock by hand and gives the real one back.
 */
#include "platform/device/http.h"

#include <gtest/gtest.h>

#include "platform/device/files.h"
#include "platform/device/mail.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"
#include "server/content/file_server.h"
#include "support/mail_relay.h"
#include "support/temp_folder.h"

class HttpTest : public testing::Test {
protected:
    HttpTest() { Time::UseManualClock(0); }
    ~HttpTest() override { Time::UseRealClock(); }
};

static void WaitForEnd(const Transfer& transfer) {
    // At most 600 frames of 1/60, ten seconds of engine time, so a transfer that never ends fails
    // the test instead of hanging it.
    for (int frames = 0; frames < 600 && !transfer.IsDone(); ++frames) Engine::Step(1.0 / 60);
    // A failed ASSERT leaves only this helper; the caller goes on.
    ASSERT_TRUE(transfer.IsDone());
}

static std::unique_ptr<HttpRequest> Fetch(const std::string& url, HttpOptions options = {}) {
    auto request = Http::Get(url, std::move(options));
    EXPECT_FALSE(request->IsDone());
    WaitForEnd(*request);
    return request;
}

TEST_F(HttpTest, FetchesToMemoryAndToFilesWithProgress) {
    TempFolder temp;
    std::string content(3'000'000, 'x');
    // A zero byte in the middle would cut the body short if it were handled as a C string.
    content[1'500'000] = '\0';
    Files::Write(temp.File("www/a b/list.bytes"), content);
    FileServer server(temp.File("www"));

    auto request = Fetch(server.Url() + "/a%20b/list.bytes?v=1", {.headers = {{"X-Test", "yes"}}});
    EXPECT_EQ(request->Error(), "");
    EXPECT_EQ(request->Status(), 200);
    EXPECT_TRUE(request->Body() == content);
    EXPECT_EQ(server.LastHeaders()["x-test"], "yes");

    server.Misbehave("list", {.seconds = 0.2});
    std::string file = temp.File("new/list");
    request = Http::Get(server.Url() + "/a%20b/list.bytes", {.file = file});
    // Received is noted after each step, and the slow answer must be seen halfway, at 1,500,000
    // bytes.
    std::set<uint64_t> seen;
    while (!request->IsDone()) {
        Engine::Step(0.05);
        if (request->Total()) EXPECT_EQ(request->Total(), content.size());
        if (!request->IsDone()) EXPECT_FALSE(Files::Exists(file));
        seen.insert(request->Received());
    }
    EXPECT_TRUE(seen.contains(content.size() / 2));
    EXPECT_EQ(request->Progress(), 1);
    EXPECT_TRUE(Files::Read(file) == content);

    // Both ends of a range count, so these are two bytes: the last x before the zero, and the
    // zero.
    request = Fetch(server.Url() + "/a%20b/list.bytes", {.headers = {{"Range", "bytes=1499999-1500000"}}});
    EXPECT_EQ(request->Status(), 206);
    EXPECT_EQ(request->Body(), std::string("x\0", 2));
}

TEST_F(HttpTest, FailuresHaveATextAndLeaveNoFile) {
    TempFolder temp;
    FileServer server(temp.Path());
    server.Serve("/good", "good");
    server.Serve("/cut", "half of it");
    server.Serve("/silent", "");
    server.Misbehave("cut", {.isCutOff = true});
    server.Misbehave("silent", {.isSilent = true});
    // This is used up after one answer. The second request finds no such file and gets 404, so the
    // order of the two busy cases matters.
    server.Misbehave("busy", {.status = 503, .times = 1});
    server.Misbehave("moved", {.location = "/good"});
    server.Misbehave("stolen", {.location = "file://" + temp.File("secret")});
    Files::Write(temp.File("secret"), "secret");
    struct {
        std::string url;
        int status;
        std::string error, body;
    } cases[] = {
        {server.Url() + "/moved", 200, "", "good"},
        {server.Url() + "/none", 404, "404", ""},
        {server.Url() + "/busy", 503, "503", ""},
        {server.Url() + "/busy", 404, "404", ""},
        {server.Url() + "/cut", 200, "transfer closed", ""},
        {server.Url() + "/silent", 0, "timed out", ""},
        {server.Url() + "/stolen", 302, "rotocol", ""},
        {"file://" + temp.File("secret"), 0, "rotocol", ""},
        {"http://127.0.0.1:1/", 0, "connect", ""},
    };
    for (const auto& item : cases) {
        for (const std::string& file : {std::string(), temp.File("out")}) {
            // The round with a file would come after the single 503 was used up.
            if (item.url.ends_with("busy") && !file.empty()) continue;
            Files::Delete(temp.File("out"));
            auto request = Fetch(item.url, {.file = file, .timeout = item.error == "timed out" ? 0.1 : 10});
            EXPECT_EQ(request->Status(), item.status) << item.url;
            // An empty text is found in any string, so the next line also checks that an error is
            // there exactly when one is expected.
            EXPECT_NE(request->Error().find(item.error), std::string::npos) << item.url << ": " << request->Error();
            EXPECT_EQ(request->Error().empty(), item.error.empty()) << item.url;
            EXPECT_EQ(file.empty() ? request->Body() : Files::Read(file).value_or(""), item.body) << item.url;
            EXPECT_FALSE(Files::Exists(temp.File("out.part")));
        }
    }
    auto request = Http::Get(server.Url() + "/silent", {.file = temp.File("out")});
    // One poll without a frame gives the transfer a turn before it is cancelled.
    Transfer::PollAll();
    request->Cancel();
    EXPECT_EQ(request->Error(), "cancelled");
    EXPECT_FALSE(Files::Exists(temp.File("out.part")));
}

TEST(Mail, ReachesTheServerWithAllReceivers) {
    MailRelay relay;
    Mail mail{.host = "127.0.0.1", .port = relay.Port(), .isEncrypted = false};
    mail.sender = "dev@example.org";
    mail.senderName = "개발자";
    mail.receiver = "a@example.org";
    mail.copies = {"b@example.org"};
    // Put into the mail as it stands, this subject would add a header line of its own.
    mail.subject = "size\r\nX-Other: 1";
    mail.text = "500MB";
    {
        MailDelivery delivery(mail);
        WaitForEnd(delivery);
        EXPECT_EQ(delivery.Error(), "");
    }
    std::string heard = relay.Heard();
    mail.isEncrypted = true;
    mail.receiver = "a@example.org>\r\nRCPT TO:<c@example.org";
    // A line break in an address is refused at once: Error is read without a frame having run.
    EXPECT_NE(MailDelivery(mail).Error(), "");
    for (const char* part : {"MAIL FROM:<dev@example.org>", "RCPT TO:<a@example.org>", "RCPT TO:<b@example.org>",
                             "Cc: <b@example.org>", "From: =?UTF-8?B?6rCc67Cc7J6Q?= <dev@example.org>", "NTAwTUI="})
        EXPECT_NE(heard.find(part), std::string::npos) << part << "\n" << heard;
    EXPECT_EQ(heard.find("X-Other"), std::string::npos);
}
