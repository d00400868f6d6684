#include <gtest/gtest.h>

#include "support/temp_folder.h"
#include "support/this_test.h"

// The graphics driver leaves a little memory behind, and is unloaded before leaks are looked for.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:<unknown module>\n";
}

struct TestEnds : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override { EndThisTest(); }
};

int main(int count, char** values) {
    testing::InitGoogleTest(&count, values);
    testing::UnitTest::GetInstance()->listeners().Append(new TestEnds);
    TempFolder folder;
    return RUN_ALL_TESTS();
}
