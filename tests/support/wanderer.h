#pragma once
#include <gtest/gtest.h>

#include <random>

#include "support/login_world.h"

class TouchBox;

// Gives a scene its wanderer: the test's name, a LoginWorld or a kind of it, and what leads that `world` to the scene.
//
//     WANDER(Shop, LobbyWorld, world.Touch("Shop"))
#define WANDER(name, World, ...)                                    \
    TEST(Wanderer, name) {                                          \
        Wanderer::RunSeeds(#name, [](Wanderer& wanderer) {          \
            World world;                                            \
            __VA_ARGS__;                                            \
            if (!testing::Test::HasFailure()) wanderer.Roam(world); \
        });                                                         \
    }

// A player without a plan: touches, drags, types and presses back by chance, while the servers now and then misbehave.
// No error may be logged, and within a minute there is always something that takes a touch. The same seed takes the
// same way.
class Wanderer {
public:
    Wanderer(std::string name, uint32_t seed) : m_name(std::move(name)), m_seed(seed), m_dice(seed) {}

    // An outing makes a new world and has the wanderer roam it. They follow each other until its time is up.
    using Outing = std::function<void(Wanderer&)>;
    // With the fixed seeds, or with the one in WANDER_SEED. A fault fails the test.
    static void RunSeeds(const std::string& name, const Outing& outing);
    // What went wrong and how it came about; empty when nothing did.
    std::string Run(const Outing& outing);

    // Until a fault, the end of its time, or until it has strayed from the scene for a while.
    void Roam(LoginWorld& world);

    const std::vector<std::string>& Diary() const { return m_diary; }
    std::span<const std::string> LastSteps() const;

private:
    struct Target {
        Ref<TouchBox> box;
        glm::vec2 place;
    };

    void Act(std::span<const Target> targets);
    void Tap(const Target& target);
    void TapTwice(const Target& target);
    void TapTwo(const Target& first, const Target& second);
    void Hold(const Target& target);
    void Drag(glm::vec2 from);
    void Type();
    void PressBack();
    void PutPhoneAway();
    void StartAgain();
    void ChangeWeather();
    void Misbehave();
    void Watch(bool canTouch);

    static std::vector<Target> Targets();
    const Target& Choose(std::span<const Target> targets);
    glm::vec2 Anywhere();
    int Below(int count) { return int(m_dice() % uint32_t(count)); }
    template <class T, size_t N>
    const T& OneOf(const T (&choices)[N]) {
        return choices[Below(N)];
    }
    Bench& Phone() const { return m_world->bench; }
    void Note(const std::string& what);

    std::string m_name;
    uint32_t m_seed;
    std::mt19937 m_dice;
    std::map<std::string, int> m_touches;  // by path
    std::vector<std::string> m_diary;
    std::string m_fault;
    double m_roamed = 0;  // seconds

    // Of the outing.
    LoginWorld* m_world = nullptr;
    double m_lastTouchable = 0, m_weatherEnds = 0;
    bool m_isTroubled = false;
};
