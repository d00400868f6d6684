#include <gtest/gtest.h>

#include "support/temp_folder.h"

int main(int count, char** values) {
    testing::InitGoogleTest(&count, values);
    TempFolder folder;
    return RUN_ALL_TESTS();
}
