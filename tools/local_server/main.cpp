#include <unistd.h>

#include <csignal>
#include <iostream>

#include <nlohmann/json.hpp>

#include "platform/device/files.h"
#include "support/file_server.h"
#include "support/game_server.h"
#include "support/item_server.h"

// The servers that the client needs, on this computer: master, log-in, game and content servers on the addresses
// 127.0.0.1 to 127.0.0.6.
//   local_server CONTENT ACCOUNTS [DEV|RC|LIVE]
// CONTENT is a folder that the packer has written. ACCOUNTS is a file that keeps the accounts and their characters from
// run to run. The last word says what kind of server the client takes it for; a development server shows more and asks
// more. It runs until it is told to end.

static void ReadAccounts(GameWorld& world, const std::string& file) {
    std::optional<std::string> text = Files::Read(file);
    if (!text) return;
    for (const nlohmann::json& entry : nlohmann::json::parse(*text)) {
        GameAccount& account = *world.Accounts.emplace_back(std::make_unique<GameAccount>());
        account.uid = entry.at("uid");
        account.identity = entry.at("identity");
        account.level = entry.at("level");
        account.name = entry.at("name");
        account.gender = entry.at("gender");
    }
}

static std::string WriteAccounts(const GameWorld& world) {
    nlohmann::json all = nlohmann::json::array();
    for (const auto& account : world.Accounts)
        all.push_back({{"uid", account->uid},
                       {"identity", account->identity},
                       {"level", account->level},
                       {"name", account->name},
                       {"gender", account->gender}});
    return all.dump(2) + "\n";
}

static volatile std::sig_atomic_t s_isTold = 0;

int main(int count, char** values) {
    std::string type = count == 4 ? values[3] : "LIVE";
    if (count < 3 || count > 4 || !Files::IsFolder(values[1])) {
        std::cerr << "usage: local_server CONTENT ACCOUNTS [DEV|RC|LIVE]\n";
        return 2;
    }
    std::string accounts = values[2];
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, [](int) { s_isTold = 1; });
    try {
        GameWorld world("127.0.0");
        ItemServer items(world);  // keeps what players own until it ends
        FileServer content(values[1]);
        std::string stored;
        ServerThread::Run([&] {
            world.Rules.contentServers = content.Url();
            world.Rules.masterList = fmt::format("1/{}/{};", world.LoginAddress(), type);
            ReadAccounts(world, accounts);
            stored = WriteAccounts(world);
        });
        std::cout << "The servers are ready." << std::endl;
        while (true) {
            bool isLast = s_isTold;
            std::string now;
            ServerThread::Run([&] { now = WriteAccounts(world); });
            if (now != stored && Files::Write(accounts, now, Files::Access::OwnerOnly)) stored = now;
            if (isLast) return 0;
            usleep(200'000);
        }
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
