#include <gtest/gtest.h>

#include "support/temp_folder.h"

// The graphics driver leaves a little memory behind, and is unloaded before leaks are looked for.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:<unknown module>\n";
}

int main(int count, char** values) {
    testing::InitGoogleTest(&count, values);
    TempFolder folder;
    return RUN_ALL_TESTS();
}
