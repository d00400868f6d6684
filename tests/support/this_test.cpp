/*
 * Hands out one lifetime per test, made when first asked for.
 */
#include "support/this_test.h"

static std::optional<Lifetime> s_runningTest;

Ref<Entity> ThisTest() {
    if (!s_runningTest) s_runningTest.emplace();
    return *s_runningTest;
}

void EndThisTest() {
    s_runningTest.reset();
}
