#include <gtest/gtest.h>
#include <unistd.h>

#include "platform/device/chance.h"
#include "support/crash_stack.h"
#include "support/temp_folder.h"
#include "support/this_test.h"

// The graphics driver leaves a little memory behind, and is unloaded before leaks are looked for.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:<unknown module>\n";
}

struct TestEnds : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override { EndThisTest(); }
};

// Every case meets the same chance in every run, and has so many seconds if TEST_SECONDS names any.
class CaseStart : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        Chance::Shared().SetSeed(1);
        Chance::Cosmetic().SetSeed(2);
        if (const char* seconds = std::getenv("TEST_SECONDS")) alarm(unsigned(std::atoi(seconds)));
    }
};

int main(int count, char** values) {
    TellWhereItCrashes();
    testing::InitGoogleTest(&count, values);
    testing::UnitTest::GetInstance()->listeners().Append(new TestEnds);
    testing::UnitTest::GetInstance()->listeners().Append(new CaseStart);
    TempFolder folder;
    return RUN_ALL_TESTS();
}
