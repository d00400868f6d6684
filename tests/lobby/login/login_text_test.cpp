/*
 * Goes through the whole enum of login texts and checks that each id has a real text.
 */
#include "lobby/login/login_text.h"

#include <gtest/gtest.h>

#include "platform/scene/scene.h"

TEST(LoginText, EveryIdHasItsText) {
    Scene::Create("Texts").Add<LoginText>().Init();
    for (const EnumEntry& id : EnumInfoOf(LoginTextEnum()).entries) {
        std::string text = LoginText::GetText(LoginTextEnum(id.value));
        EXPECT_FALSE(text.empty() || text == "알수없는 문자") << id.name;
        EXPECT_EQ(text.find("SOI_"), text.npos) << text;
    }
    // An id outside the enum gives the placeholder and not an error.
    EXPECT_EQ(LoginText::GetText(LoginTextEnum(43)), "알수없는 문자");
}
