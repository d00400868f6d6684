#pragma once
#include <gtest/gtest.h>

#include "server/content/file_server.h"
#include "server/world/game_world.h"
#include "support/bench.h"

// An empty device, the game's servers, and a content server with the whole sample world. The client starts as
// the program does and is led by touches.
//
//     LoginWorld world;
//     world.Start();
//     world.SignInAsGuest();
class LoginWorld {
public:
    explicit LoginWorld(const Bench::Options& screen = {});
    ~LoginWorld();

    void Start();
    // What the next start finds is what a client left that quit, or one that the system ended without a word.
    void Quit();
    void Kill();

    // Waits until the screen shows this text or object, and touches it.
    void Touch(const std::string& what);
    bool Shows(const std::string& what, double limit = 60);
    // From the log-in screen to the first wait for the content.
    void SignInAsGuest();
    void CreateCharacter(const std::string& name);
    bool IsInLobby();

    Bench bench;
    GameWorld servers;
    std::unique_ptr<FileServer> content;

    // Called whenever the walk is about to touch something.
    std::function<void()> disturb;
};
