/*
 * Turns the build's product name into an edition number; a name that matches none gives 0.
 */
#include "net/login/edition.h"

#include "app/game_define.h"

int Edition() {
    std::string_view name = PRODUCT_NAME;
    if (name == GameDefine::ProductNameSerenta) return 1;
    if (name == GameDefine::ProductNameOrivel) return 2;
    if (name == GameDefine::ProductNameBonkela) return 3;
    return 0;
}
