#pragma once
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "support/lobby_world.h"

// What a stored cat is like.
struct StoredCat {
    std::string name = "Momo";
    int level = 1;
    std::vector<std::pair<int, int>> items = {{0, 1}};  // type and level
    bool isDead = false;
};

// A player in the lobby who opens the cat shooter by touch.
class ShooterWorld : public LobbyWorld {
public:
    explicit ShooterWorld(std::vector<StoredCat> cats = {});

    void Open();       // from the lobby to the title, or to the adoption
    void TouchGame();  // the same, without waiting for it
    void StartSong(const std::string& title);
    bool IsLobbyAsBefore();
    Spectrum_MusicPlayer& Player();
    Spectrum_Cat& Cat();
    // Picks up health on the way, when it is needed.
    bool FlyUntil(const std::function<bool()>& condition, double limit);
    void Hit(int damage);  // as soon as one counts
    bool Waits(double seconds, const std::function<bool()>& condition) { return bench.StepUntil(condition, seconds); }
};
