/*
 * Checks that callbacks are tied to the lifetime of their owner. A function that captures
 * something is accepted only together with an owner, and once that owner is gone, calling does
 * nothing and gives zero. This holds for a single callback, a list and handlers with arguments
 * alike.
 */
#include "platform/scene/callback.h"

#include <gtest/gtest.h>

#include "platform/scene/callbacks.h"
#include "platform/ui/handlers.h"

namespace {

struct Counter : Lifetime {
    int Add(int more) { return sum += more; }
    int sum = 0;
};

TEST(Callback, WhatCapturesNeedsAnOwner) {
    int calls = 0;
    auto captures = [&] { ++calls; };
    auto capturesNothing = [] {};
    struct Plain {
        void Act() {}
    };
    // These checks run at compile time. A std::function is refused because its type does not tell
    // whether it captures, and Plain because it is no Lifetime.
    static_assert(std::is_constructible_v<Callback<void()>, decltype(capturesNothing)>);
    static_assert(std::is_constructible_v<Callback<void()>, Counter*, decltype(captures)>);
    static_assert(!std::is_constructible_v<Callback<void()>, decltype(captures)>);
    static_assert(!std::is_constructible_v<Callback<void()>, std::function<void()>>);
    static_assert(!std::is_constructible_v<Callback<void()>, Plain*, decltype(captures)>);
}

TEST(Callback, NobodyIsCalledWhoIsGone) {
    int calls = 0;
    auto owner = std::make_unique<Counter>();
    Callback<int(int)> add = {owner.get(), &Counter::Add};
    CallbackList list;
    list.Set(*owner, [&] { calls += 1; });
    list.AddOnce(*owner, [&] { calls += 10; });
    Handlers<int> handlers;
    handlers.Add(*owner, [&](int more) { calls += more; });
    EXPECT_EQ(add(3), 3);
    handlers.Run(100);

    owner.reset();
    EXPECT_FALSE(add);
    EXPECT_EQ(add(4), 0);
    list.Run();
    handlers.Run(100);
    // The 100 comes from the run before the reset. Later calls would have added 1, 10 or 100, so
    // the sum would show which one got through.
    EXPECT_EQ(calls, 100);
}

TEST(Callback, MayReplaceItselfWhileItRuns) {
    Lifetime owner;
    auto kept = std::make_shared<int>();
    std::weak_ptr<int> watched = kept;
    bool wasAlive = false;
    Callback<void()> callback;
    // The function holds the only strong reference to kept, so watched tells whether the function
    // itself still exists.
    callback = {owner, [&, kept = std::move(kept)] {
                    callback = nullptr;
                    wasAlive = !watched.expired();
                }};
    callback();
    EXPECT_TRUE(wasAlive);
    EXPECT_TRUE(watched.expired());
}

}  // namespace
